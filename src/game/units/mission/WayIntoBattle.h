#pragma once
#include <optional>

#include "app/ClassWide.h"
#include "engine/task/Task.h"
#include "protocol/MissionStart.h"

// From the start request of a mission to the battle scene. The view on which it runs should refuse to be left
// meanwhile, or what was paid is lost.
//
//   const int status = co_await way_.MissionStart(WayIntoBattle::Request(party_id, 1));
//   if (status == SC_StaminaShortage) offerStamina();
//
// It ends only when it has failed: once the battle has been asked for, it goes on until the scene has gone.
class WayIntoBattle {
 public:
  // For the mission that is chosen in gdOutGame::Temp.
  static MissionStartRequestBody Request(std::uint8_t party_id, std::uint8_t consume_type);

  // The status of the server's reply. With 200 the player has been told that the battle can't be prepared.
  Task<int> MissionStart(MissionStartRequestBody request);

  // The server has said yes to this one and takes nothing for it again, also after the screen was left.
  static bool IsPaid(const MissionStartRequestBody& request);

 private:
  static inline auto& paid_ = ClassWide::ofPlayer<std::optional<MissionStartRequestBody>>();
  bool hasAnswer_ = false;  // only the preparation is left to be tried again
};
