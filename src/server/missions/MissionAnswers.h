#pragma once
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"

namespace server {

// What a player has played: `call.own<Missions>()`
struct Missions {
  static constexpr const char* kind = "missions";
  std::vector<bsNetResCommonMission> u_mission;
  std::optional<MissionStartRequestBody> mission;  // that was started and has no result yet
  std::vector<bsNetResCommonWave> wave_list;
  std::optional<MissionResultRequestBody> result_of;  // the last result, and what it brought
  MissionResultResultProtocol::BODY result;
  RECORD(Missions, u_mission, mission, wave_list, result_of, result)
};

}  // namespace server
