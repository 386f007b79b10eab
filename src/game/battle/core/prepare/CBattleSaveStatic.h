#pragma once
#include "protocol/MissionStart.h"

namespace btl {

// What a battle that was cut off is prepared from once more. It is saved as JSON.
struct CBattleSaveStatic {
  std::string url, hash, master;
  MissionStartRequestBody missionStartRequest;
  std::int32_t mission_id = 0;
  std::vector<std::uint32_t> mission_wave_ids;
  std::int32_t startWave = 0;
  bool IsNormalMission = true;
  std::uint8_t difficult = 0;
  bool isAutoMode = false;
  std::int32_t ExitBattleNextViewId = 0;
  RECORD(CBattleSaveStatic, url, hash, master, missionStartRequest, mission_id, mission_wave_ids, startWave,
         IsNormalMission, difficult, isAutoMode, ExitBattleNextViewId)
};

}  // namespace btl
