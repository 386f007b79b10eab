/*
 * Turns what the proxy reports into stored chat lines and log turns, then raises the matching
 * event. Chat goes through lineOfChat, which drops what can't be shown, and receive, which stores
 * the line and hands phrases and stamps to the balloons. Log turns go to log_ as JSON text. What
 * the player says is merely sent; it is stored by the same path as other lines, once the proxy
 * reports it.
 */
#include "game/battle/board/BBS.h"

#include "assets/sound/gsSound.h"
#include "engine/base/Format.h"
#include "game/battle/board/SimpleChat.h"
#include "game/battle/board/Tweet.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/rows/M_FixedMessage.h"

namespace btl {
namespace {

// "2026-01-01 12:00:00.250"; the fraction may be missing.
std::optional<DateTime> dateOfChat(std::string_view text) {
  const std::size_t point = text.find('.');
  const auto date = DateTime::parse(text.substr(0, point));
  if (!date || point == text.npos) return date;
  // The point stays in the parsed text, so ".250" adds a quarter of a second. A fraction that
  // can't be read makes the whole date unknown.
  const auto fraction = parseNumber<double>(text.substr(point));
  return fraction && *fraction < 1 ? std::optional(*date + TimeSpan::seconds(*fraction)) : std::nullopt;
}

// Nothing for what can't be shown: an unknown kind, or a phrase that the table lacks.
std::optional<BBSLogData::ChatLog> lineOfChat(const CBattleProxy::CChatLog& said) {
  constexpr std::uint32_t usualStamp = 130001;
  BBSLogData::ChatLog line{said.chat_no, dateOfChat(said.say_date), said.source, said.say};
  const auto code = parseNumber<std::uint16_t>(said.say);
  const auto* row = code ? gdTable::Instance()->FixedMessage.Item(*code) : nullptr;
  switch (said.kind) {
    using enum CBattleProxy::EChatKind;
    case eSystemInfomation:
      line.avatarID = 0;
      return line;
    case eText:
      return line;
    case eFixedPhrase:
      if (!row) return {};
      line.text = row->message;
      return line;
    case eStamp:
      // A row without a picture counts as no row, which gives the usual stamp and an empty
      // caption.
      if (row && !row->stamp_img) row = nullptr;
      line.stampID = row ? row->stamp_img : usualStamp;
      line.text = row ? std::string(row->message) : "";
      return line;
    default:
      return {};
  }
}

}  // namespace

void BBS::Listen(CBattleProxy& proxy) {
  uiSimpleChat = object()->getOrAdd<BBSSimpleChat>();

  proxy.onChat.subscribe(this, [this](const CBattleProxy::CChatLog& said) {
    receive(said);
    onChat();
    if (said.source != BattleData::UserAvatarID) InGame::UI->tweet->OnTweet(chatLastText);
    gsSound::PlaySE(SE::SE_CHAT_IN);
  });
  // The lines are all stored before the events, which are raised once for the whole answer. An
  // empty answer raises them too, so whoever waits for it can go on.
  proxy.onGetChatLog.subscribe(this, [this](const std::vector<CBattleProxy::CChatLog>& lines) {
    for (const auto& said : lines) receive(said);
    onChat();
    onChatLog();
    gsSound::PlaySE(SE::SE_CHAT_IN);
  });

  proxy.onBattleLog.subscribe(this, [this](const CBattleProxy::CBattleLog& turn) {
    log_.AddJSON(turn.log);
    onNewTurn();
  });
  proxy.onGetBattleLog.subscribe(this, [this](const std::vector<CBattleProxy::CBattleLog>& turns) {
    std::vector<std::string> texts;
    for (const auto& turn : turns) texts.push_back(turn.log);
    log_.AddJSONs(texts);
    onEarlierTurns();
  });
}

void BBS::receive(const CBattleProxy::CChatLog& said) {
  using enum CBattleProxy::EChatKind;
  const auto line = lineOfChat(said);
  if (!line) return;
  // This has to come before AddChatLog, which may raise GetChatNum(). With 45 as the highest
  // number, a fetched page of 6 to 25 leaves the last text alone.
  if (line->chat_no > chat_.GetChatNum() && !line->text.empty()) chatLastText = line->text;
  chat_.AddChatLog(*line);
  if (said.kind == eFixedPhrase || said.kind == eStamp) uiSimpleChat->SetChatData(*line);
}

void BBS::NoticeDeleteChat(int chat_no) {
  chat_.DeleteChatLog(chat_no);
  onChat();
}

void BBS::Say(CBattleProxy::EChatKind kind, const std::string& say) {
  InGame::getProxy()->chat(BattleData::UserAvatarID, kind, say);
  gsSound::PlaySE(SE::SE_CHAT_OUT);
}

}  // namespace btl
