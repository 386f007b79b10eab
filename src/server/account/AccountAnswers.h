#pragma once
#include "server/Call.h"

// Players and their devices.
namespace server {

// What is there from the start; features add theirs by ON_NEW_PLAYER.
struct NewPlayer {
  bool skip_tutorial = false;     // begins after the first tutorial, with an avatar and the lesson's reward
  bsNetResCommonStatus u_status;  // the holding limits
  std::vector<bsNetResCommonReward> rewards;
  std::vector<bsNetResCommonUParty> u_party;
  RECORD(NewPlayer, skip_tutorial, u_status, rewards, u_party)
};
// Its id. It is on no device yet.
std::uint64_t addPlayer(const Call& call, const std::string& player_name, bool skipsTutorial);

// Their ids, or 0.
std::uint64_t playerOn(Transaction& store, std::string_view uuid);
std::uint64_t playerCalled(Transaction& store, std::uint64_t public_id);

// From now on the device and its backups belong to this player, and to nobody else. Whoever loses a device by
// it loses their links to battles.
void settle(const Call& call, const Caller& device, std::uint64_t player_id);

// What tells a player which data these are.
template <class Data>
Data summaryOf(const Player& player) {
  return {player.player_name, player.u_status.player_rank, player.last_login_date};
}

}  // namespace server
