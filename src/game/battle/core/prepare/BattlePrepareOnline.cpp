// The ways into a guild battle and into the arena.
#include "app/scene/bsSceneManager.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "data/gdMission.h"
#include "data/gdUserDataGuild.h"
#include "engine/data/Cipher.h"
#include "engine/task/Beside.h"
#include "game/Screens.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/online/CBattleProxy_PvP.h"
#include "gvg/CGvG.h"
#include "protocol/GuildBattle.h"
#include "protocol/PvP.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/StatusCodeTable.h"
#include "ui/common/cmnNetworkIndicator.h"

namespace btl {
namespace {

using GuildStart = GuildBtlStartResultProtocol;

// Both the guild battle and the arena test this one flag, so a start of either kind keeps out a
// second start of both kinds.
bool& reenter = ClassWide::ofGame(false);  // a start is under way

// The caller keeps the token as a local, so the flag stays up across each co_await and falls on
// whichever co_return ends the coroutine.
Token holdReenter() {
  reenter = true;
  return Token([] { reenter = false; });
}

std::string startCodeText(int code) { return "result_code:" + std::to_string(code); }

// Without the zeros that filled the cipher's last block. Empty when it can't be deciphered.
std::string decipheredContext(std::string_view download, const GuildStart::BODY& start) {
  const auto bytes = fromBase64(download);
  if (!bytes) return {};
  const auto plain = bsAssetEncryption::DecryptAES(*bytes, start.context_key, start.context_iv);
  if (!plain) return {};
  const std::string_view text = textOf(*plain);
  // The text ends with its last brace: of `{"a":1}` and three zero bytes, rfind gives 6 and 7
  // characters stay. Without a brace, npos + 1 wraps round to 0 and the result is empty, which the
  // caller takes for a failure.
  return std::string(text.substr(0, text.rfind('}') + 1));
}

// Everything that the reply names comes to the device.
Task<BattlePrepare::Failed> loadGuildBattle(GuildStart::BODY start) {
  // These two codes are made here and not sent by the server, but they take the same
  // `result_code:` form, so the dialog shows both kinds alike.
  constexpr int noServer = 100, unreadable = 300;
  if (start.battle_url.empty()) co_return startCodeText(noServer);

  std::string master, context;
  for (const auto& [url, file] : {std::pair(&start.master_url, &master), {&start.context_url, &context}}) {
    // A string that stays empty tells setupGuildMission to keep what the last start has left.
    if (url->empty()) continue;
    auto downloaded = co_await BattlePrepare::download(*url);
    // Nothing in BattlePrepare has been touched yet, so a download that fails leaves the earlier
    // preparation whole.
    if (!downloaded) co_return downloaded.error();
    *file = *std::move(downloaded);
  }
  // Without both key and vector the context is used as it was downloaded. The lambda owns the file
  // and a copy of the reply, so it borrows nothing from this coroutine.
  if (!start.context_key.empty() && !start.context_iv.empty())
    context = co_await beside([file = std::move(context), start] { return decipheredContext(file, start); });

  BattlePrepare& prepare = BattlePrepare::I();
  // A context that was named but is empty must stop here. setupGuildMission would read the empty
  // text as "keep the last one" and prepare the battle from an old state.
  if ((context.empty() && !start.context_url.empty()) ||
      !prepare.setupGuildMission(start.battle_url, {std::move(master), start.master_hash, start.master_url},
                                 context, start.context_hash))
    co_return startCodeText(unreadable);
  // This comes after the setup because setupGuildMission fills the list from the fighters of the
  // new context.
  co_await prepare.getBattleResourceInfo().download();
  co_return std::nullopt;
}

// The guild's home still shows one that is the player's no more, and loads anew.
Task<> leaveLostGuild(int status) {
  using namespace eStatusCodeTable;
  // A guild that isn't found is explained in a dialog before the way home, a mismatch leads home
  // at once, and any other status ends here without a word.
  if (status == SC_NotFoundOwnGuild) {  // of which the request says nothing
    const auto* row = gdTable::Instance()->StatusCode.Item(SC_NotFoundOwnGuild);
    const DialogReplaceText report{Dialog::GUILD_GUILD_BATTLE__ERROR, {row ? "\n" + row->msg2 : ""}};
    co_await UIDialogHolder::Open(report);
  } else if (status != SC_GuildMismatch) {
    co_return;
  }
  UIViewHolder::defaultView = View::UIGuildHomeView;
  bsSceneManager::Instance()->Request(bsScene::HOME);
}

}  // namespace

// ---- guild battles

Task<> BattlePrepare::coGuildBtlStart(Ref<UIViewHolder> viewHolder) {
  // No co_await stands between this test and the raised flag, so a second tap can't slip in
  // between them.
  if (reenter) co_return;
  const Token alone = holdReenter();
  const std::uint64_t guild_id = gdUserData::Guild().GuildId();
  if (!guild_id) {
    co_await UIDialogHolder::Open(Dialog::GUILD_GUILD_BATTLE__ERROR_NOT_BELONG_TO_GUILD);
    co_return;
  }

  Token busy = cmnNetworkIndicator::Display();
  // The two hashes name the master and the context that the device holds. A reply that leaves one
  // of the URLs empty is taken to mean that the held one stays.
  const GuildBtlStartRequestBody request{guild_id, gvg::engineVersion, I().master_hash(), I().context_hash_};
  const auto reply = co_await netSeqGuildBtlStart::Ask(request);
  if (!reply) {
    busy.drop();
    co_await leaveLostGuild(reply.StatusCode());
    co_return;
  }
  const int code = reply->body.result_code;
  // Every code counts as a failure until ResultCodeOK lets the loading decide. If the loading then
  // fails with 300, `code` is still OK, so the branches for single codes are passed over and the
  // last dialog shows `result_code:300`.
  Failed failed = startCodeText(code);
  if (code == GuildStart::ResultCodeOK) failed = co_await loadGuildBattle(reply->body);
  // The indicator goes before a dialog or another view comes up.
  busy.drop();

  if (!failed) {
    bsSceneManager::Instance()->Request(bsScene::BATTLE);
  } else if (code == GuildStart::ResultCodeFail) {
    co_await UIDialogHolder::Open(Dialog::GUILD_GUILD_BATTLE__ERROR_MATCHING);
  } else if (code == GuildStart::ResultCodeDontStart || code == GuildStart::ResultCodeClose) {
    // The holder is tested only now, after the waits. When it is null, the start ends without a
    // change of view.
    if (viewHolder)
      viewHolder->ChangeView(code == GuildStart::ResultCodeClose ? View::UIGvGResultView
                                                                 : View::UIGuildMatchingView);
  } else {
    const DialogReplaceText report{Dialog::GUILD_GUILD_BATTLE__ERROR, {"\n" + *failed}};
    co_await UIDialogHolder::Open(report);
  }
}

bool BattlePrepare::setupGuildMission(std::string battle_url, Master master, std::string_view context,
                                      std::string context_hash) {
  // The reader fills up arrays that the text has cut short, and refuses those that are too long.
  auto read = context.empty() ? nullptr : std::make_unique<SBattleContext>();
  // The text is read into an object of its own, so a refused context never touches the held one.
  // Without a text there must be a held context to fall back on.
  if (read ? !json::read(context, records::typeOf<SBattleContext>, read.get()).empty() ||
                 gvg::checkContext(*read)
           : !fixedBattleContext)
    return false;
  // This check stands last because setMaster is the first step that changes anything. After it
  // nothing can refuse, which keeps the promise that false means no change.
  if (master.bytes.empty() ? master_.bytes.empty() : !setMaster(std::move(master))) return false;

  // Init must leave fixedBattleContext alone: when no context was given, the held one that was
  // tested above is dereferenced below.
  Init();
  webSocketServerURL = std::move(battle_url);
  BattleData::BattleMode = EBattleMode::eGuildBattle;
  if (read) fixedBattleContext = std::move(read);
  // coGuildBtlStart sends this hash with the next start request.
  context_hash_ = std::move(context_hash);
  resources_ = {};
  resources_.add(fixedBattleContext->fighters());
  return true;
}

// ---- the arena

Task<> BattlePrepare::coPvPMatching(std::shared_ptr<CMatchingInfo> match) {
  constexpr int firstServiceError = 5000;
  const PvPStartRequestBody request{match->pvp_id, match->party.party_id, gvg::engineVersion,
                                    I().master_hash()};
  const auto reply = co_await netSeqPvPStart::Ask(request);
  if (!reply) {
    // 4999 still gives eFail, 5000 and above eServiceUnavailablePartially.
    match->status = reply.StatusCode() >= firstServiceError ? CMatchingInfo::eServiceUnavailablePartially
                                                            : CMatchingInfo::eFail;
    co_return;
  }
  // The match carries these values from here to coPvPBtlStart, which prepares the battle with the
  // same master.
  match->matchingServerURL = reply->body.lobby_url;
  match->masterHash = reply->body.master_hash;
  match->masterURL = reply->body.master_url;

  // This proxy serves the lobby only and ends with the coroutine, so whatever the battle needs
  // later has to be in the shared match.
  CBattleProxy_PvP lobby(match);
  lobby.connect(match->matchingServerURL);
  co_await lobby.entry();
  lobby.disconnect();
}

Task<> BattlePrepare::coPvPBtlStart(Ref<UIViewHolder> viewHolder, std::shared_ptr<CMatchingInfo> match) {
  if (reenter) co_return;
  const Token alone = holdReenter();
  BattlePrepare& prepare = I();

  // The arena is prepared like a mission, of which the server knows nothing.
  const MissionStartRequestBody request{.mission_area_id = arenaMission,
                                        .mission_stage_id = arenaMission,
                                        .mission_id = arenaMission,
                                        .difficulty = 1,
                                        .party_id = match->party.party_id,
                                        .consume_type = 1,
                                        .master_hash = prepare.master_hash()};
  // The reply of a mission start is made up by hand: the arena's number is both the mission and
  // its only wave.
  gdMissionStart start;
  start.mission_id = arenaMission;
  start.wave_list = {arenaMission};
  start.master_url = match->masterURL;
  start.master_hash = match->masterHash;
  if (const Failed failed = co_await prepare.setupSingleMission(request, start)) {
    Log::warning("the arena can't be prepared: " + *failed);
    match->status = CMatchingInfo::eInternalError;
    // The dialog isn't awaited, so this coroutine ends while it is open. The button's function
    // therefore holds its own copy of the view holder.
    UIDialogHolder::Open(Dialog::ARENA_MATCHING_ERROR, {.center = [viewHolder] {
                           if (viewHolder) viewHolder->ChangeView(View::UIHomeView);
                         }});
    co_return;
  }
  // The URL is read before `match` is moved away, and the scene is asked for last, since
  // CBattleProxyFactory gives no proxy for the arena while matchingInfo is null.
  prepare.webSocketServerURL = match->roundServerURL;
  prepare.matchingInfo = std::move(match);
  bsSceneManager::Instance()->Request(bsScene::BATTLE);
}

}  // namespace btl
