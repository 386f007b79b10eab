/*
 * Runs both halves of an arena match. In the lobby, entry announces the player and waits until
 * onMatching has filled in the opponent. In the match, ready sends the deck, onReady builds the
 * battle from both decks, and each exchange reports a turn and waits for the server's answer, on
 * which onTurn runs it. The hash of the last turn goes out with the next report. At the end
 * syncBattleEnd settles the winner, updates the records in the shared info and waits a limited
 * time for the server's key.
 */
#include "game/battle/online/CBattleProxy_PvP.h"

#include "entities/CMissionManager.h"
#include "entities/Deck.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "gvg/CGvG.h"

namespace btl {
namespace {

// Places in teamInfo, not colours: the player comes first even when playing blue, and team_id
// holds the colour.
constexpr int ownEntry = 0, opponentsEntry = 1;

// Losses travel only within the total: 3 wins, 2 losses and 1 draw are sent as 3, 1 and 6.
CUser lobbyUserOf(const CMatchingTeamInfo& side) {
  const bsNetResCommonAvatarIcon& icon = side.avatarIcon;
  return {side.playerID,
          side.playerName,
          side.win,
          side.draw,
          side.win + side.lose + side.draw,
          {icon.body, icon.face, icon.hair, icon.hair_color, icon.eyes_color,
           static_cast<std::int64_t>(icon.equip_id2), static_cast<std::int64_t>(icon.equip_id3)}};
}

CMatchingTeamInfo matchingSideOf(const CUser& user, int team) {
  const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
  const CAvatar& look = user.avatar;
  return {team,
          user.id,
          user.name,
          user.win,
          user.lose(),
          user.draw,
          {byte(look.body), byte(look.face), byte(look.hair), byte(look.hair_color), byte(look.eyes_color),
           static_cast<std::uint64_t>(look.equip2), static_cast<std::uint64_t>(look.equip3)}};
}

}  // namespace

CBattleProxy_PvP::CBattleProxy_PvP(std::shared_ptr<CMatchingInfo> match) : info(std::move(match)) {
  on<CPacket_pvp_s2c_matching>([this](const auto& packet) { onMatching(packet); });
  on(PacketType::misMatching, [this] {
    // Only a search that is still running can fail this way; an opponent already found stays.
    if (info->status == CMatchingInfo::eMatching) info->status = CMatchingInfo::eFail;
  });
  on(PacketType::nobody, [this] {
    // Makes getWinTeam report no winner, where the failure that follows would otherwise count as a
    // defeat.
    fNoContest = true;
    fail(EResult::eError_PvP_MatchingNoBody);
  });
  on<CPacket_pvp_s2c_ready>([this](const auto& packet) { onReady(packet); });
  on<CPacket_pvp_s2c_turn>([this](const auto& packet) { onTurn(packet); });
  on(PacketType::escapeWin, [this] { onEscape(teamOf(ownEntry)); });
  on(PacketType::escapeLose, [this] { onEscape(teamOf(opponentsEntry)); });
  on<CPacket_pvp_s2c_end>([this](const auto& packet) {
    require(!packet.pairkey.empty(), EResult::eError_DataError_JSON);
    if (battleContext) pairkey = packet.pairkey;
  });
  for (const std::string_view type : {PacketType::connectionTimeout, PacketType::sendingData,
                                      PacketType::linkFailed, PacketType::linkClosed})
    onLinkError(type, [this](const std::string& detail) { onLinkEnd(detail); });
}

void CBattleProxy_PvP::connect(const std::string& serverURL) {
  CBattleProxy_Net::connect(serverURL);
  onPrepare();
}

// ---- the lobby

Task<> CBattleProxy_PvP::entry() {
  using enum CMatchingInfo::EMatchingStatus;
  // An info serves for one try; a second call on it does nothing.
  if (info->status != eNone) co_return;
  info->status = eMatching;
  if (!co_await waitInLobby([this] { return isOpen(); })) co_return;
  sendBinary(CPacket_pvp_c2s_entry{lobbyUserOf(info->teamInfo[ownEntry])});
  co_await waitInLobby([this] { return info->status != eMatching; });
  if (info->status != eMatchingDone) co_return;
  // The opponent stays on show as eMatchingDone for three seconds before the status becomes final.
  co_await seconds(3);
  info->status = eSuccess;
}

// False when the matching has failed or was cancelled first.
Task<bool> CBattleProxy_PvP::waitInLobby(std::function<bool()> isDone) {
  using enum CMatchingInfo::EMatchingStatus;
  // Drives the link itself, frame by frame. The cancel request is read before the update and
  // isDone right after it, so an opponent found in this frame wins over a request made later.
  while (!isNetError() && !info->cancelRequest) {
    update();
    if (isDone()) co_return true;
    co_await nextFrame();
  }
  if (isNetError()) {
    info->status = eFail;
    co_return false;
  }
  closeLink();  // at once, or somebody might still be paired with a player who is leaving
  info->status = eMatchingCancel;
  co_await seconds(1);
  info->status = eCancel;
  co_return false;
}

void CBattleProxy_PvP::onMatching(const CPacket_pvp_s2c_matching& packet) {
  if (info->status != CMatchingInfo::eMatching) return;
  // A missing user makes value() throw, which hear turns into a failure of the link.
  const std::array users{packet.red_user.value(), packet.blue_user.value()};
  // If the red user has the player's id, the player is team 0 and the opponent 1; otherwise it is
  // the other way round.
  const int team = users[0].id == info->teamInfo[ownEntry].playerID ? 0 : 1;
  info->teamInfo = {matchingSideOf(users[team], team), matchingSideOf(users[1 - team], 1 - team)};
  info->roundServerURL = packet.round_url;
  info->status = CMatchingInfo::eMatchingDone;
  // Stored already now, so a match that never gets going leaves a result too.
  keepResult(ArenaResultType::NoContest);
}

// ---- before the first turn

void CBattleProxy_PvP::enter(int missionID, std::span<const SBattleAvatar>) {
  mission_id = missionID;
  tasks_.run(ready());
}

Task<> CBattleProxy_PvP::ready() {
  co_await until([this] { return isOpen() || isNetError(); });
  const auto deck = CMissionManager::createSingleBattleAvatas(&info->party, info->teamInfo[ownEntry].team_id);
  deck ? sendBinary(CPacket_pvp_c2s_ready{deckOf(*deck)})
       : fail(EResult::eError_client_Internal, deck.error());
  if (!isNetError()) co_await seconds(2);
  // The battle appears when onReady has handled the server's answer, which also fills the avatars
  // whose resources are loaded next.
  co_await until([this] { return battleContext || isNetError(); });

  if (!isNetError()) {
    CBattleResourceInfo resources;
    resources.add(BattlePrepare::I().avatars);
    co_await resources.download();
    until_start_milli_seconds = CGvG::queryInfo_cs2(0, EQueryInfo::ePvPStartWaitTime);
  }
  // After a failure the player must close the dialog before the entry is reported as failed.
  co_await untilAnswered();
  onEnter(isNetError() ? EResult::eFail : EResult::eSuccess);
}

void CBattleProxy_PvP::onReady(const CPacket_pvp_s2c_ready& packet) {
  // The battle is built once, and only for a match whose lobby part succeeded.
  if (battleContext || info->status != CMatchingInfo::eSuccess) return;
  const auto battle = std::make_unique<SBattleContext>();
  CGvG::initializeBattleContext(*battle, mission_id);
  battle->rSeed = packet.seed.value_or(battle->rSeed);
  // Red is added before blue whichever side the player is on, so both devices build the same
  // battle from the same seed.
  for (const CDeck* deck : {&packet.red_deck, &packet.blue_deck}) {
    const auto fighters = fightersOf(*deck);
    if (!fighters) return fail(EResult::eError_client_Internal, fighters.error());
    for (const SBattleAvatar& fighter : *fighters)
      if (!CGvG::addBattleAvatar(*battle, fighter))
        return fail(EResult::eError_client_Internal, "a team is too large");
  }
  if (!createBattle(*battle)) return fail(EResult::eError_initializeError);
  CGvG::applyAllAvatarPassiveEffect_cs2(gvg::bothTeams);
  // Copied after the passive effects, so that slots 1 and 2 start out with them as well.
  CGvG::battleCopy(1, 0);
  CGvG::battleCopy(2, 0);
  BattlePrepare::I().avatars.assign(battle->fighters().begin(), battle->fighters().end());
}

// The server counts the match from its answer on.
Task<> CBattleProxy_PvP::syncCountDownStart() { return exchange(CPacket_pvp_c2s_turn::countDownStart); }

// ---- turns

// A link that has closed tells so within a frame, so this ends one way or the other.
Task<> CBattleProxy_PvP::exchange(int turn) {
  // Forgets the previous answer first, so only one that comes after this report can end the wait.
  // If the match is cut short, nothing is sent and the wait ends at once.
  fRecieveTurn.reset();
  if (!isCutShort()) sendBinary(CPacket_pvp_c2s_turn{turn, preHash});
  co_await until([this, turn] { return fRecieveTurn == turn || isCutShort(); });
  co_await untilAnswered();
}

void CBattleProxy_PvP::onTurn(const CPacket_pvp_s2c_turn& packet) {
  if (!battleContext) return;
  // From this answer on the match counts as held, and a lost link becomes a defeat instead of no
  // contest.
  if (packet.red_turn == CPacket_pvp_c2s_turn::countDownStart) fNoContest = false;
  // A turn runs only when both sides report a number of 0 or more; other answers merely end the
  // wait. It runs before the answer is noted, so whoever waits finds it done.
  if (packet.red_turn >= 0 && packet.blue_turn >= 0) {
    executeTurn();
    preHash = CGvG::battleGetBattleContextHash(0);
  }
  fRecieveTurn = packet.red_turn;
}

// A phrase or stamp may come as a command, with its kind in the place of the turn.
void CBattleProxy_PvP::onAddBattleCommand(const CPacketCommand& given, int turn) {
  constexpr int firstChatCode = 256;
  // From 256 on, the code is a phrase or stamp and bypasses the engine: 260 becomes the text "4",
  // of the kind given in turn.
  if (given.command < firstChatCode) return CBattleProxy_Net::onAddBattleCommand(given, turn);
  if (!onChat.empty())
    onChat(
        chatLineOf(chat_no++, given.source, EChatKind{turn}, std::to_string(given.command - firstChatCode)));
}

// ---- the end

void CBattleProxy_PvP::onEscape(ETeamID winner) {
  // An escape after the end changes nothing. Before it, the stored winner cuts the match short,
  // which also releases a waiting exchange.
  if (!isBattleFinished()) escapeWinner = winner;
}

void CBattleProxy_PvP::onLinkEnd(const std::string& detail) {
  if (!battleContext || !isBattleFinished()) fail(EResult::eError_WebSocket_unknown, detail);
}

bool CBattleProxy_PvP::isBattleFinished() const {
  // An open error dialog holds back the end even when the match has been cut short.
  return !isWaitUserResponse() && (isCutShort() || CBattleProxy::isBattleFinished());
}

ETeamID CBattleProxy_PvP::getWinTeam() const {
  // The order decides: an escape outranks everything, then a match not yet held has no winner, and
  // only after that does a failed link count as the opponent's win.
  if (escapeWinner) return *escapeWinner;
  if (fNoContest) return ETeamID::eUnknown;
  return isNetError() ? teamOf(opponentsEntry) : CBattleProxy::getWinTeam();
}

Task<> CBattleProxy_PvP::syncBattleEnd(bool fExit) {
  constexpr double patience = 30;
  // Leaving early gives the win to the opponent. This also sets the result that the next packet
  // reports.
  setBattleResult(fExit ? teamOf(opponentsEntry) : getWinTeam());
  // Cleared before the report goes out, so that only a key arriving afterwards ends the wait.
  pairkey.clear();
  sendBinary(CPacket_pvp_c2s_end{result->Result});
  const double end = Clock::get().realTime() + patience;
  const auto waits = [this] { return pairkey.empty() && isOpen(); };
  co_await until([&] { return !waits() || Clock::get().realTime() >= end; });
  // True only if 30 seconds of real time have passed with the link still open. The key then stays
  // empty in the result, as it does when the link closes first.
  if (waits()) onLinkEnd("The server doesn't answer the end");
  result->pairkey = pairkey;
}

// Call once per match, as each call counts it again. The records change before they are kept, so a
// win takes 3 wins in 6 battles to 4 in 7. No contest leaves them alone.
void CBattleProxy_PvP::setBattleResult(ETeamID winner) {
  auto& [own, opponent] = info->teamInfo;
  if (winner == teamOf(ownEntry)) {
    ++own.win, ++opponent.lose;
    keepResult(ArenaResultType::AllyWin);
  } else if (winner == teamOf(opponentsEntry)) {
    ++own.lose, ++opponent.win;
    keepResult(ArenaResultType::EnemyWin);
  } else if (!fNoContest) {
    ++own.draw, ++opponent.draw;
    keepResult(ArenaResultType::Draw);
  } else {
    keepResult(ArenaResultType::NoContest);
  }
}

void CBattleProxy_PvP::keepResult(int outcome) const {
  const auto shown = [](const CMatchingTeamInfo& side) {
    return ArenaResultPlayerDispData{side.playerName, side.win + side.lose + side.draw, side.win,
                                     side.avatarIcon};
  };
  result = {outcome, shown(info->teamInfo[ownEntry]), shown(info->teamInfo[opponentsEntry]), "",
            info->pvp_id};
}

}  // namespace btl
