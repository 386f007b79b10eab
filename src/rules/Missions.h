#pragma once
#include <functional>
#include <span>

#include "engine/base/DateTime.h"
#include "protocol/common/MissionRecords.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionArea.h"
#include "tables/rows/M_MissionJoinConditions.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/M_MissionStageCampaign.h"

class gdTable;

namespace rules {

// In the order in which they are played.
std::vector<const Table::M_MissionStageRow*> stagesOf(const gdTable& tables, std::uint16_t mission_area_id);
std::vector<const Table::M_MissionRow*> missionsOf(const gdTable& tables, std::uint16_t mission_stage_id);

// What the player may play now, by what was cleared before.
struct MissionMap {
  const gdTable& tables;
  // How far the player has come with a mission at a difficulty; null when it was never played.
  std::function<const bsNetResCommonMission*(std::uint16_t mission_id, std::uint8_t difficulty)> played;
  std::uint32_t player_rank;
  DateTime now;

  // Each looks at itself only: a mission can be open in a stage that is not.
  bool isOpen(const Table::M_MissionAreaRow& area) const;
  bool isOpen(const Table::M_MissionStageRow& stage) const;
  bool isOpen(const Table::M_MissionRow& mission) const;
  bool isOpen(const Table::M_MissionRow& mission, std::uint8_t difficulty) const;

  bool isClear(const Table::M_MissionAreaRow& area) const;
  bool isClear(const Table::M_MissionStageRow& stage) const;
  bool isClear(const Table::M_MissionRow& mission) const;
  bool isClear(const Table::M_MissionRow& mission, std::uint8_t difficulty) const;
  std::uint32_t clearCnt(const Table::M_MissionAreaRow& area) const;

  // The stage's campaign that runs now, or null.
  const Table::M_MissionStageCampaignRow* campaign(std::uint16_t mission_stage_id) const;
};

// One of the party as conditions for joining look at it.
struct Member {
  std::uint16_t unit_id;
  std::uint8_t atk_attr, rarity, btl_type;
  std::uint32_t cost;
};
bool holds(const Table::M_MissionJoinConditionsRow& condition, std::span<const Member> party,
           std::uint32_t avatar_btl_power);
// Whether this one alone breaks it; a condition for the party as a whole is broken by nobody.
bool breaks(const Table::M_MissionJoinConditionsRow& condition, const Member& member);

// What a mission pays more when it is played for twice or three times the stamina.
struct MissionRewordMagnification {
  static constexpr float drop[] = {1, 2, 3}, dovin[] = {1, 1.5f, 2}, exp[] = {1, 1.5f, 2};
  static constexpr const char *drop_text[] = {"1", "2", "3"}, *dovin_text[] = {"1", "1.5", "2"},
                              *exp_text[] = {"1", "1.5", "2"};
  static constexpr int row(int consume_type) { return consume_type < 2 ? 0 : consume_type == 2 ? 1 : 2; }
};

// The stamina that it costs: `base` is the cost of the party's companions and the mission's own.
std::uint32_t staminaCost(std::uint32_t base, int consume_type,
                          const Table::M_MissionStageCampaignRow* campaign);

// How many treasures a wave has.
int treasureCount(int consume_type, const Table::M_MissionStageCampaignRow* campaign);

// What cleared waves bring the player, each of the party and each active block.
struct MissionGains {
  std::uint32_t player_exp = 0, unit_exp = 0, skillblock_exp = 0, friendly = 0, dovin = 0;
};
MissionGains missionGains(const gdTable& tables, std::span<const std::uint32_t> mission_wave_ids,
                          int consume_type, const Table::M_MissionStageCampaignRow* campaign);

}  // namespace rules
