/*
 * Links devices, backups and public ids to players as names in the store, and answers login,
 * registration and save choices by them. here and kept turn the caller's names into player ids,
 * with 0 for nobody, and settle binds the names anew. addPlayer leaves the new player without a
 * device, so Regist has to settle it afterwards. Work on a player other than the caller's goes
 * through call.as.
 */
#include "server/account/AccountAnswers.h"

#include "entities/gdValues.h"
#include "protocol/Account.h"
#include "protocol/Session.h"
#include "server/Rewards.h"
#include "server/battle/Hall.h"
#include "tables/ids/eDialogInputTable.h"

namespace server {
namespace {

using namespace eStatusCodeTable;

// The kinds of names that lead to a player.
constexpr std::string_view devices = "device", backups = "backup", publicIds = "public id";

std::uint64_t here(const Call& call) { return playerOn(call.store, call.caller.uuid); }
std::uint64_t kept(const Call& call) { return call.store.named(backups, call.caller.backup_id); }

// The lower bound gives each id twelve digits without a leading zero. A number is taken only once
// addPlayer has set it as a name, so that follows at once.
std::uint64_t newPublicId(const Call& call) {
  std::uniform_int_distribution<std::uint64_t> twelveDigits(100'000'000'000, 999'999'999'999);
  for (;;)
    if (const std::uint64_t id = twelveDigits(call.world.chance); !playerCalled(call.store, id)) return id;
}

}  // namespace

std::uint64_t playerOn(Transaction& store, std::string_view uuid) { return store.named(devices, uuid); }

std::uint64_t playerCalled(Transaction& store, std::uint64_t public_id) {
  return store.named(publicIds, std::to_string(public_id));
}

void settle(const Call& call, const Caller& device, std::uint64_t player_id) {
  // An id of 0 comes from a lookup that found nobody, so callers may pass one on unchecked.
  require(player_id && !device.uuid.empty());
  Transaction& store = call.store;
  // The former player is read before setName rebinds the device. An ordinary login finds former
  // equal to player_id and dismisses nobody; on a fresh device former is 0.
  if (const std::uint64_t former = playerOn(store, device.uuid); former != player_id)
    for (const std::uint64_t id : {former, player_id}) HeldHall(call)->dismiss(id);
  store.setName(devices, player_id, device.uuid);
  if (!device.backup_id.empty()) store.setName(backups, player_id, device.backup_id);
}

std::uint64_t addPlayer(const Call& call, const std::string& player_name, bool skipsTutorial) {
  const NewPlayer& start = call.content<NewPlayer>();
  const std::uint64_t id = call.store.newId();
  Player& player = call.store.get<Player>(id);
  player.player_id = id;
  // The rank, the rewards and the welcomes are meant for the new player, so they take own, while
  // call still stands for whoever asked.
  Call own = call.as(id);

  player.public_id = newPublicId(call);
  call.store.setName(publicIds, id, std::to_string(player.public_id));
  player.player_name = player_name;
  player.last_login_date = call.now;
  if (skipsTutorial) player.tutorial_init = PlayerTutorialRequestBody::FirstTutorialLastStep;
  player.u_status = start.u_status;
  player.u_party = start.u_party;
  if (!player.u_party.empty()) player.u_active_party.party_id = player.u_party.front().party_id;
  setRank(own, 1);
  for (const auto& reward : start.rewards) give(own, reward);
  // Comes last, because the play record's welcome wipes the day and week counts that the rewards
  // above have raised.
  for (const auto& welcome : answering::welcomes()) welcome.run(own);
  return id;
}

ANSWER(Auth) {
  const std::uint64_t own = here(call), backup = kept(call);
  if (backup && backup != own) {
    // On a new device own is 0; then the backup's summary goes out alone, and the status says New
    // instead of Uuid.
    if (own) body.savedata_uuid = summaryOf<AuthResultProtocol::SaveData>(call.as(own).player);
    body.savedata_backupid = summaryOf<AuthResultProtocol::SaveData>(call.as(backup).player);
    require(false, own ? SC_DataSelectedUuidOrBackupID : SC_DataSelectedNewOrBackupID);
  }
  require(own, SC_RequiredPlayerInfo);
  // At this point backup is 0 or own. A player bound to "mine" is refused when the device sends
  // "other", which leads to nobody.
  require(backup || call.caller.backup_id.empty() || call.store.nameOf(backups, own).empty(),
          SC_BackupIDChanged);
  // Binds a backup id to a player who had none yet. The device keeps its player, so no battle link
  // is cut.
  settle(call, call.caller, own);
  Player& player = call.as(own).player;
  player.last_login_date = call.now;
  // Who has never chosen would be closed even to their mates.
  if (!player.u_status.open_range) player.u_status.open_range = EAvatarOpenRange::ePublic;
  body.player_id = own;
}

ANSWER(Regist) {
  // When the reply gets lost, the registration comes once more.
  if (const std::uint64_t own = here(call))
    return require(call.as(own).player.player_name == sent.player_name, SC_Conflict);
  checkName(call, sent.player_name, Table::eDialogInputTable::NEWPLAYERNAME);
  // The name has passed its check before anything is created, and the device is bound within the
  // same answer, so a repeat finds the player above.
  settle(call, call.caller, addPlayer(call, sent.player_name, call.content<NewPlayer>().skip_tutorial));
}

ANSWER(Player) { call.everything = true; }

ANSWER(PlayerName) {
  checkName(call, sent.player_name, Table::eDialogInputTable::NEWPLAYERNAME);
  call.player.player_name = sent.player_name;
}

ANSWER(PlayerStatus) {
  require(sent.time_grp <= 3 && sent.open_range <= 4);
  call.player.u_status.time_grp = sent.time_grp;
  call.player.u_status.open_range = sent.open_range;
}

ANSWER(PlayerTutorial) {
  // The first tutorial may go back by steps, but once it is over it stays so.
  if (call.player.tutorial_init < PlayerTutorialRequestBody::FirstTutorialLastStep)
    call.player.tutorial_init = sent.tutorial_init;
  // Scene and step are taken even when the first tutorial is over and a lower tutorial_init was
  // ignored.
  call.player.tutorial_scene = sent.tutorial_scene;
  call.player.tutorial_step = sent.tutorial_step;
}

// The device's own data, or those of its backups?
ANSWER(SaveDataPlayerSelect) {
  require(sent.savedata_type == 1 || sent.savedata_type == 2);
  // Once settled, both names lead to the chosen player, so a repeat of the same choice changes
  // nothing.
  settle(call, call.caller, sent.savedata_type == 1 ? here(call) : kept(call));
}

// Go on with those of the backups, or begin anew?
ANSWER(SaveDataContinueSelect) {
  const std::uint64_t backup = kept(call);
  if (!backup && sent.savedata_type == 0) return;  // the reply got lost, and the choice comes once more
  require(backup && (sent.savedata_type == 0 || sent.savedata_type == 2));
  // With 0 the player stays in the store and on their device, and loses just the backup name.
  if (sent.savedata_type == 2)
    settle(call, call.caller, backup);
  else
    call.store.setName(backups, backup, "");
}

ANSWER(SaveDataChange) { settle(call, call.caller, here(call)); }

}  // namespace server
