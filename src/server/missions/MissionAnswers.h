#pragma once
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"

namespace server {

// What a player has played: `call.own<Missions>()`
struct Missions {
  static constexpr const char* kind = "missions";
  std::vector<bsNetResCommonMission> u_mission;
  std::optional<MissionStartRequestBody> mission;  // that was started and has no result yet
  std::optional<bsNetResCommonUParty> party;       // as it set out
  bool is_lesson = false;                          // it was free, as in the first tutorial
  std::optional<std::uint32_t> stamina;            // that was paid; missing from older missions
  std::string battle_version;                      // of its tables and its engine; likewise
  std::vector<bsNetResCommonWave> wave_list;
  std::optional<std::uint32_t> most_damage;  // that a strike can deal; missing from older missions
  std::optional<MissionResultResultProtocol::BODY> lesson;  // what the first tutorial's lesson has brought
  RECORD(Missions, u_mission, mission, party, is_lesson, stamina, battle_version, wave_list, most_damage, lesson)
};

}  // namespace server
