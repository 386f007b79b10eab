/*
 * Describes what follows the start of a mission: checking the tables on a restart, choosing a
 * special card and reporting the result, with twins for event missions. The event calls have paths
 * of their own but take most of their types from the ordinary ones, so a change to a shared body
 * touches both. MissionStart.h is needed in full here, since its types serve as a base class and a
 * template argument. The two result calls are the ones marked Endpoint::OffersRetry.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/MissionStart.h"
#include "protocol/Reply.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"
#include "protocol/common/RewardRecords.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_UnitReward.h"

struct MissionRestartRequestBody {
  std::string master_hash;
  RECORD(MissionRestartRequestBody, master_hash)
};
struct MissionRestartResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    /* Starts as false, so a body that was not filled in does not pass for a match of the tables. */
    bool is_match = false;
    std::string master_hash;
    RECORD_EXTENDS(BODY, CommonBody, is_match, master_hash)
  };
  BODY body;
};
ENDPOINT(MissionRestart, "api/mission/restart.json")

struct MissionResultRequestBody {
  /* One entry for each wave that was rated, apart from assessment_rank in the request, which rates
     the whole mission. */
  struct WaveAssessment {
    std::uint32_t mission_wave_id = 0;
    std::uint8_t assessment_rank = 0;
    RECORD(WaveAssessment, mission_wave_id, assessment_rank)
  };
  /* Kills are counted by unit: five of unit 30 are one entry {30, 5} and not five entries. */
  struct EnemyKill {
    std::uint32_t unit_id = 0, cnt = 0;
    RECORD(EnemyKill, unit_id, cnt)
  };
  std::uint16_t mission_area_id = 0, mission_stage_id = 0, mission_id = 0;
  /* Four single bytes, each with its own = 0. An initialiser covers only the name before it, so a
     member added without one would start undefined. */
  std::uint8_t difficulty = 0, spcard_flag = 0, assessment_rank = 0, result_status = 0;
  /* These totals have 32 bits, where the ids above have 16, so a sum such as the damage can pass
     65535 without wrapping. */
  std::uint32_t mission_atk_combo = 0, mission_team_combo = 0, mission_skill_finish = 0, mission_max_dmg = 0,
                mission_atk = 0, mission_heal = 0, mission_support = 0, mission_cmd = 0, mission_extra = 0,
                mission_enemy_kill = 0;
  std::vector<WaveAssessment> wave_assessment_list;
  std::vector<EnemyKill> enemy_kill_list;
  RECORD(MissionResultRequestBody, mission_area_id, mission_stage_id, mission_id, difficulty, spcard_flag,
         assessment_rank, result_status, mission_atk_combo, mission_team_combo, mission_skill_finish,
         mission_max_dmg, mission_atk, mission_heal, mission_support, mission_cmd, mission_extra,
         mission_enemy_kill, wave_assessment_list, enemy_kill_list)
};
struct MissionResultResultProtocol : BaseResultProtocol {
  /* One reply gathers all that a mission can change. The u_ members are records of what the player
     has, while the lists of awakenings, treasures and rewards tell what to show for it. Each may
     be missing, so every one has to be tested by itself. */
  struct BODY : CommonBody {
    std::string box_hash;
    std::uint16_t box_count = 0;
    OptionalList<bsNetResCommonAwakeUnit> awake_list;
    OptionalList<bsNetResCommonAwakeSkillBlock> awake_skillblock_list;
    OptionalList<bsNetResCommonGetSkillBlock> get_skillblock_list;
    OptionalList<bsNetResCommonMissionTreasure> m_mission_treasure;
    /* Uses the row type of the table itself, so a column added to that table changes this reply as
       well. */
    OptionalList<Table::M_MissionClearReward::Param> m_mission_clear_reward;
    OptionalList<Table::M_UnitReward::Param> m_unit_reward;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonAvatar> u_avatar;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonSpcard> u_spcard;
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    OptionalList<bsNetResCommonInchip> u_inchip;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonCode> u_code;
    OptionalList<bsNetResCommonMission> u_mission;
    OptionalList<bsNetResCommonUParty> u_party;
    RECORD_EXTENDS(BODY, CommonBody, box_hash, box_count, awake_list, awake_skillblock_list,
                   get_skillblock_list, m_mission_treasure, m_mission_clear_reward, m_unit_reward, u_status,
                   u_avatar, u_equip, u_unit, u_spcard, u_skill_block, u_inchip, u_item, u_code, u_mission,
                   u_party)
  };
  BODY body;
};
ENDPOINT(MissionResult, "api/mission/result.json", Endpoint::OffersRetry)

struct MissionSpcardRequestBody {
  std::uint16_t spcard_id = 0;
  RECORD(MissionSpcardRequestBody, spcard_id)
};
/* Brings no card records back, so the caller's own count of cards is not renewed by this call. */
struct MissionSpcardResultProtocol : EmptyResult {};
ENDPOINT(MissionSpcard, "api/mission/spcard.json")

struct EventMissionStartRequestBody : MissionStartRequestBody {};
struct EventMissionStartResultProtocol : ResultOf<MissionStartResultProtocol::BODY> {};
ENDPOINT(EventMissionStart, "api/eventmission/start.json")

struct EventMissionResultRequestBody {
  using WaveAssessment = MissionResultRequestBody::WaveAssessment;
  using EnemyKill = MissionResultRequestBody::EnemyKill;
  /* The members are written out again because this request has no result_status; deriving from
     MissionResultRequestBody would bring it in. A member added to one of the two has to be added
     to the other by hand if both need it. */
  std::uint16_t mission_area_id = 0, mission_stage_id = 0, mission_id = 0;
  std::uint8_t difficulty = 0, spcard_flag = 0, assessment_rank = 0;
  std::uint32_t mission_atk_combo = 0, mission_team_combo = 0, mission_skill_finish = 0, mission_max_dmg = 0,
                mission_atk = 0, mission_heal = 0, mission_support = 0, mission_cmd = 0, mission_extra = 0,
                mission_enemy_kill = 0;
  std::vector<WaveAssessment> wave_assessment_list;
  std::vector<EnemyKill> enemy_kill_list;
  RECORD(EventMissionResultRequestBody, mission_area_id, mission_stage_id, mission_id, difficulty,
         spcard_flag, assessment_rank, mission_atk_combo, mission_team_combo, mission_skill_finish,
         mission_max_dmg, mission_atk, mission_heal, mission_support, mission_cmd, mission_extra,
         mission_enemy_kill, wave_assessment_list, enemy_kill_list)
};
/* The body is the same type as for an ordinary mission, so one function can take in the rewards of
   both. */
struct EventMissionResultResultProtocol : ResultOf<MissionResultResultProtocol::BODY> {};
ENDPOINT(EventMissionResult, "api/eventmission/result.json", Endpoint::OffersRetry)
