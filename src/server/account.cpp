/*
 * Ties players to devices by two keys, a uuid and a backup id, and answers login, registration,
 * save choices and moves by code. The handlers look the caller up in world.players with here and
 * kept, and change either call.player or a copy that they save themselves. When the two keys lead
 * to different players, Auth refuses, and the SaveData requests then make the choice through
 * settle. A transfer goes from publishing a code over confirming it, which yields a token, to the
 * input that ends in settle as well.
 */
#include "protocol/Account.h"

#include "engine/base/Text.h"
#include "server/Call.h"
#include "server/Rewards.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/DialogInputTable.h"

// Players and their devices.
namespace server {

using namespace eStatusCodeTable;

// At least one character must be something other than an ASCII or ideographic space, so an empty
// name fails too. Control characters below U+0020 are refused. The limit counts UTF-16 units, so a
// character beyond U+FFFF takes two.
void checkName(const Call& call, const std::string& name, int dialog_input) {
  const auto& dialog = known(call.tables.DialogInput, dialog_input);
  const std::u32string letters = charactersOf(name);
  require(std::ranges::any_of(letters, [](char32_t c) { return c != U' ' && c != U'\u3000'; }) &&
          std::ranges::none_of(letters, [](char32_t c) { return c < U' '; }) &&
          utf16Length(name) <= static_cast<std::size_t>(dialog.char_limit));
  // A plain substring search: a listed word also matches inside a longer one, and case matters.
  for (const std::string& word : call.world.content.ng_words)
    require(name.find(word) == name.npos, SC_ContainedNgwordPlayerName);
}

namespace {

const Player* here(const Call& call) { return call.world.players.find(&Player::uuid, call.uuid); }
const Player* kept(const Call& call) { return call.world.players.find(&Player::backup_id, call.backup_id); }

// From now on the device and its backups belong to this player, and to nobody else. The player is saved last:
// when that is cut off, it can be asked for once more.
void settle(Call& call, const Player* found) {
  require(found);
  // Copied before the loop saves anything, since found may point into the same table.
  Player chosen = *found;
  // Walks a copy of the table, so that saving does not disturb the iteration.
  for (const auto& [id, player] : std::map(call.world.players.all())) {
    if (id == chosen.player_id) continue;
    Player other = player;
    if (other.uuid == call.uuid) other.uuid.clear();
    if (other.backup_id == call.backup_id) other.backup_id.clear();
    call.world.players.save(other);
  }
  chosen.uuid = call.uuid;
  // A call without a backup id leaves the player's old one in place.
  if (!call.backup_id.empty()) chosen.backup_id = call.backup_id;
  call.world.players.save(chosen);
}

// The braces fill by position, so Data must begin with name, rank and last login date in this
// order.
template <class Data>
Data summaryOf(const Player& player) {
  return {player.player_name, player.u_status.player_rank, player.last_login_date};
}

std::uint64_t newPublicId(World& world) {
  std::uniform_int_distribution<std::uint64_t> twelveDigits(100'000'000'000, 999'999'999'999);
  for (;;) {
    const std::uint64_t id = twelveDigits(world.chance);
    if (std::ranges::none_of(world.players.all(),
                             [&](const auto& entry) { return entry.second.public_id == id; }))
      return id;
  }
}

// A wrong code and a wrong public id give the same status. The callers copy the result before they
// change it.
const Player& transferred(const Call& call, std::uint64_t public_id, const std::string& transfer_code) {
  const Player* player = call.world.players.find(&Player::transfer_code, transfer_code);
  require(player && player->public_id == public_id, SC_NoDataTransferCode);
  require(player->uuid != call.uuid, SC_DeniedSelfTransferCode);
  return *player;
}

}  // namespace

ANSWER(Auth) {
  const Player *own = here(call), *backup = kept(call);
  if (backup && backup != own) {
    if (own) body.savedata_uuid = summaryOf<AuthResultProtocol::SaveData>(*own);
    body.savedata_backupid = summaryOf<AuthResultProtocol::SaveData>(*backup);
    require(false, own ? SC_DataSelectedUuidOrBackupID : SC_DataSelectedNewOrBackupID);
  }
  require(own, SC_RequiredPlayerInfo);
  // Here backup is null or own. What remains to refuse is a player bound to "mine" whose device
  // now sends "other", which leads to nobody.
  require(backup || own->backup_id.empty() || call.backup_id.empty(), SC_BackupIDChanged);
  // Comes first, since the whole copy would overwrite the two fields set below.
  call.player = *own;
  if (!call.backup_id.empty()) call.player.backup_id = call.backup_id;
  call.player.last_login_date = call.now;
}

ANSWER(Regist) {
  // All checks come before nextId, so a refused registration takes no id.
  require(!call.uuid.empty());
  require(!here(call), SC_Conflict);
  checkName(call, sent.player_name, Table::eDialogInputTable::NEWPLAYERNAME);

  const Content& content = call.world.content;
  Player& player = call.player;
  player.player_id = call.world.players.nextId();
  player.public_id = newPublicId(call.world);
  player.uuid = call.uuid;
  player.backup_id = call.backup_id;
  player.player_name = sent.player_name;
  player.u_status = content.u_status;
  player.u_party = content.u_party;
  if (!player.u_party.empty()) player.u_active_party.party_id = player.u_party.front().party_id;
  // Must follow the assignment of u_status, which replaces the rank along with the rest.
  setRank(call, 1);
  for (const auto& reward : content.rewards) give(call, reward);
  for (const auto& gift : content.u_box) post(call, gift, gift.box_message);
}

ANSWER(Player) { call.everything = true; }

ANSWER(PlayerName) {
  checkName(call, sent.player_name, Table::eDialogInputTable::PLAYERNAME);
  call.player.player_name = sent.player_name;
}

ANSWER(PlayerStatus) {
  require(sent.time_grp <= 3 && sent.open_range <= 4);
  call.player.u_status.time_grp = sent.time_grp;
  call.player.u_status.open_range = sent.open_range;
}

ANSWER(PlayerTutorial) {
  call.player.tutorial_init = sent.tutorial_init;
  call.player.tutorial_scene = sent.tutorial_scene;
  call.player.tutorial_step = sent.tutorial_step;
}

// The device's own data, or those of its backups?
ANSWER(SaveDataPlayerSelect) {
  require(sent.savedata_type == 1 || sent.savedata_type == 2);
  settle(call, sent.savedata_type == 1 ? here(call) : kept(call));
}

// Go on with those of the backups, or begin anew?
ANSWER(SaveDataContinueSelect) {
  require(sent.savedata_type == 0 || sent.savedata_type == 2);
  const Player* backup = kept(call);
  require(backup);
  // With 0 the backup id is taken off its player, so that it no longer stops the next login.
  if (sent.savedata_type == 2) return settle(call, backup);
  Player left = *backup;
  left.backup_id.clear();
  call.world.players.save(left);
}

ANSWER(SaveDataChange) { settle(call, here(call)); }

ANSWER(TransferPublish) { call.player.transfer_code = call.world.code(16); }

ANSWER(TransferConfirm) {
  Player found = transferred(call, sent.public_id, sent.transfer_code);
  body.savedata_transfer_code = summaryOf<TransferConfirmResultProtocol::SavedataTransferCode>(found);
  // Confirming again replaces the token, and the earlier one stops working.
  body.token = found.token = call.world.code(32);
  call.world.players.save(found);
}

ANSWER(TransferInput) {
  Player found = transferred(call, sent.public_id, sent.transfer_code);
  // Without the first test an empty token would fit a player whose transfer nobody has confirmed.
  require(!found.token.empty() && found.token == sent.token);
  // Cleared on the copy that settle saves, so code and token vanish in the same save that sets the
  // new uuid.
  found.transfer_code.clear();
  found.token.clear();
  settle(call, &found);
}

}  // namespace server
