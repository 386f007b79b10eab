/*
 * Describes the start of a mission: the request names the mission, party and stamina, and the
 * reply gives the tables' address and hash, the player's status and the waves. Event missions
 * build on both types, so changes here reach them as well.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/PlayerRecords.h"

struct MissionStartRequestBody {
  std::uint16_t mission_area_id = 0, mission_stage_id = 0, mission_id = 0;
  std::uint8_t difficulty = 0, party_id = 0;
  std::uint16_t mission_stage_campaign_id = 0;
  // A start at 3 costs three times the stamina. The default 0 would be no times at all, so the
  // caller has to set it.
  std::uint8_t consume_type = 0;  // how many times the stamina
  std::string master_hash;
  RECORD(MissionStartRequestBody, mission_area_id, mission_stage_id, mission_id, difficulty, party_id,
         mission_stage_campaign_id, consume_type, master_hash)
};
struct MissionStartResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string master_url, master_hash;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonMission> u_mission;
    OptionalList<bsNetResCommonWave> wave_list;
    RECORD_EXTENDS(BODY, CommonBody, master_url, master_hash, u_status, u_mission, wave_list)
  };
  BODY body;
};
ENDPOINT(MissionStart, "api/mission/start.json")
