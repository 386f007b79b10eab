#pragma once
#include "engine/task/Task.h"
#include "protocol/MissionStart.h"

// From the start request of a mission to the battle scene. The view on which it runs should refuse to be left
// meanwhile.
//
//   const int status = co_await WayIntoBattle::MissionStart(WayIntoBattle::Request(party_id, 1));
//   if (status == SC_StaminaShortage) offerStamina();
//
// It ends only when it has failed: once the battle has been asked for, it goes on until the scene has gone.
class WayIntoBattle {
 public:
  // For the mission that is chosen in gdOutGame::Temp.
  static MissionStartRequestBody Request(std::uint8_t party_id, std::uint8_t consume_type);

  // The status of the server's reply. With 200 the player has been told that the battle can't be prepared.
  static Task<int> MissionStart(MissionStartRequestBody request);

  // The server has said yes to this one, but its battle couldn't begin. It takes nothing for it again, or the
  // difference for a dearer party.
  static bool IsPaid(const MissionStartRequestBody& request);
};
