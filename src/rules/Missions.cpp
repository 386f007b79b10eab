/*
 * Works out what a player may play, whether a party may join, and what a mission costs and pays.
 * An area opens by its conditions and dates, a stage or mission by its dates and the clearing of
 * the sibling before it. Clearing is worked out upwards, from the records that `played` hands over
 * to missions, then stages, then areas. Joining conditions, stamina and rewards stand apart from
 * MissionMap and take what they need as arguments, such as the row that `campaign` finds.
 */
#include "rules/Missions.h"

#include <algorithm>
#include <cmath>

#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_MissionAreaCondition.h"
#include "tables/rows/M_MissionWave.h"

namespace rules {
namespace {

using namespace Table;

// The rows below a row, in their order: `below(tables.Mission, &M_MissionRow::mission_stage_id, stage_id,
// ...)`.
template <class Rows, class Link, class Number>
auto below(const Rows& rows, Link Rows::Param::*link, std::uint16_t id, Number Rows::Param::*number) {
  std::vector<const typename Rows::Param*> found;
  for (const auto& row : rows)
    if (row.*link == id) found.push_back(&row);
  // Rows with the same number keep the table's order, so the sibling before a row is the same on
  // each call.
  std::ranges::stable_sort(found, {}, [&](const auto* row) { return row->*number; });
  return found;
}

// The first of its row is open, each other one when the one before is cleared.
bool isNext(const MissionMap& map, const auto& row, const auto& siblings) {
  // Compares addresses, so `row` has to be the table's own: a copy isn't found and counts as open,
  // like the first.
  const auto at = std::ranges::find(siblings, &row);
  return at == siblings.end() || at == siblings.begin() || map.isClear(*at[-1]);
}

constexpr std::uint8_t normal = eM_MissionWaveMissonDiff::eNormal, hard = eM_MissionWaveMissonDiff::eHard;

// What a condition asks for; nothing when it asks for what doesn't exist.
bool isMet(const MissionMap& map, const M_MissionAreaConditionRow& condition) {
  using Type = eM_MissionAreaConditionConditionType;
  auto cleared = [&](const auto& table) {
    // A number without a row gives null and leaves the condition unmet, which in `closes` keeps an
    // eAppear area shut.
    const auto* row = table.Item(condition.condition_value);
    return row && map.isClear(*row);
  };
  switch (condition.condition_type) {
    case Type::eClearArea:
      return cleared(map.tables.MissionArea);
    case Type::eClearStage:
      return cleared(map.tables.MissionStage);
    case Type::eClearMission:
      return cleared(map.tables.Mission);
    // Any other type is a rank to reach; `closes` has already sorted out eClearCount and the types
    // outside its range.
    default:
      return map.player_rank >= condition.condition_value;
  }
}

bool closes(const MissionMap& map, const M_MissionAreaRow& area, const M_MissionAreaConditionRow& condition) {
  using Type = eM_MissionAreaConditionConditionType;
  // Here the count is a limit, whatever condition_identification says: with a value of 3, the
  // third clear shuts the area.
  if (condition.condition_type == Type::eClearCount) return map.clearCnt(area) >= condition.condition_value;
  if (condition.condition_type < Type::eClearArea || condition.condition_type > Type::eClearCount)
    return false;
  const bool appears = condition.condition_identification == eM_MissionAreaConditionidType::eAppear;
  // eAppear shuts the area until the condition is met, any other identification from then on. When
  // rank 10 is asked for, eAppear shuts out rank 9, and the others shut out rank 10.
  return isMet(map, condition) != appears;
}

bool judge(const M_MissionJoinConditionsRow& condition, std::int64_t measured) {
  using Judge = eM_MissionJoinConditionsJudgeType;
  const std::int64_t value = condition.judge_value;
  switch (condition.join_condition_judge_type) {
    // These three compare alike; whether one member or the whole party has to match is settled in
    // `breaks` and `holds`.
    case Judge::eEqual:
    case Judge::eOnly:
    case Judge::eInclude:
      return measured == value;
    case Judge::eGreaterEqual:
      return measured >= value;
    case Judge::eLessEqual:
      return measured <= value;
    case Judge::eGreater:
      return measured > value;
    case Judge::eLess:
      return measured < value;
    case Judge::eExclusion:
      return measured != value;
    default:
      return false;
  }
}

// What a condition for each companion looks at; nothing for one that looks at the party.
std::optional<std::int64_t> measure(const M_MissionJoinConditionsRow& condition, const Member& member) {
  using Join = eM_MissionJoinConditionsJoinType;
  switch (condition.join_condition_type) {
    case Join::eUnitID:
      return member.unit_id;
    case Join::eAtkAttr:
      return member.atk_attr;
    case Join::eRare:
      return member.rarity;
    default:
      return {};
  }
}

std::uint32_t times(std::uint32_t value, float factor) { return static_cast<std::uint32_t>(value * factor); }
// `add` is a factor, not a summand: 2 doubles the value, while 0, 1 and negative numbers leave it
// as it is.
std::uint32_t bonus(std::uint32_t value, int add) { return value * std::max(add, 1); }

}  // namespace

// Walks the whole table and builds a new list on each call; the pointers lead into the table
// itself.
std::vector<const M_MissionStageRow*> stagesOf(const gdTable& tables, std::uint16_t area) {
  return below(tables.MissionStage, &M_MissionStageRow::mission_area_id, area, &M_MissionStageRow::stage_num);
}
std::vector<const M_MissionRow*> missionsOf(const gdTable& tables, std::uint16_t stage) {
  return below(tables.Mission, &M_MissionRow::mission_stage_id, stage, &M_MissionRow::mission_num);
}

bool MissionMap::isOpen(const M_MissionAreaRow& area) const {
  for (const auto& row : tables.MissionAreaCondition)
    if (row.mission_area_id == area.mission_area_id && closes(*this, area, row)) return false;
  return isBetween(area.disp_op_date, area.disp_ed_date, now);
}
bool MissionMap::isOpen(const M_MissionStageRow& stage) const {
  return isBetween(stage.disp_op_date, stage.disp_ed_date, now) &&
         isNext(*this, stage, stagesOf(tables, stage.mission_area_id));
}
bool MissionMap::isOpen(const M_MissionRow& mission) const {
  return isBetween(mission.disp_op_date, mission.disp_ed_date, now) &&
         isNext(*this, mission, missionsOf(tables, mission.mission_stage_id));
}
bool MissionMap::isOpen(const M_MissionRow& mission, std::uint8_t difficulty) const {
  // Doesn't ask for the mission before this one, as the overload without a difficulty does. Beyond
  // the dates, normal needs nothing, and any other difficulty needs a clear on normal.
  return isBetween(mission.disp_op_date, mission.disp_ed_date, now) &&
         (difficulty == normal || isClear(mission, normal));
}

bool MissionMap::isClear(const M_MissionAreaRow& area) const {
  // When several stages carry the flag, one cleared is enough; with none flagged the area never
  // counts as cleared.
  return std::ranges::any_of(stagesOf(tables, area.mission_area_id), [&](const auto* stage) {
    return stage->last_stage_flag == 1 && isClear(*stage);
  });
}
bool MissionMap::isClear(const M_MissionStageRow& stage) const {
  return std::ranges::any_of(missionsOf(tables, stage.mission_stage_id), [&](const auto* mission) {
    return mission->last_mission_flag == 1 && isClear(*mission);
  });
}
bool MissionMap::isClear(const M_MissionRow& mission) const {
  return isClear(mission, normal) || isClear(mission, hard);
}
bool MissionMap::isClear(const M_MissionRow& mission, std::uint8_t difficulty) const {
  const auto* record = played(mission.mission_id, difficulty);
  // Having played isn't enough: a record with any other status counts as not cleared.
  return record && record->clear_status == 2;
}

std::uint32_t MissionMap::clearCnt(const M_MissionAreaRow& area) const {
  // Repeats count, on both difficulties and whatever clear_status says: 2 on normal and 1 on hard
  // make 3.
  std::uint32_t count = 0;
  for (const auto* stage : stagesOf(tables, area.mission_area_id))
    for (const auto* mission : missionsOf(tables, stage->mission_stage_id))
      for (std::uint8_t difficulty : {normal, hard})
        if (const auto* record = played(mission->mission_id, difficulty)) count += record->clear_cnt;
  return count;
}

const M_MissionStageCampaignRow* MissionMap::campaign(std::uint16_t mission_stage_id) const {
  // When several run at once, the first in the table's order wins.
  for (const auto& row : tables.MissionStageCampaign)
    if (row.mission_stage_id == mission_stage_id && isBetween(row.op_date, row.ed_date, now)) return &row;
  return nullptr;
}

bool breaks(const M_MissionJoinConditionsRow& condition, const Member& member) {
  const auto measured = measure(condition, member);
  // eInclude wants just one fitting member, so nobody breaks it by being different.
  return measured && condition.join_condition_judge_type != eM_MissionJoinConditionsJudgeType::eInclude &&
         !judge(condition, *measured);
}

bool holds(const M_MissionJoinConditionsRow& condition, std::span<const Member> party,
           std::uint32_t avatar_btl_power) {
  using Join = eM_MissionJoinConditionsJoinType;
  auto sum = [&](auto of) {
    std::int64_t total = 0;
    for (const Member& member : party) total += of(member);
    return total;
  };
  switch (condition.join_condition_type) {
    // `*measure` needs a value, so a type added to these cases has to be added to `measure` too.
    // An empty party fails eInclude but passes the other judge types.
    case Join::eUnitID:
    case Join::eAtkAttr:
    case Join::eRare:
      if (condition.join_condition_judge_type == eM_MissionJoinConditionsJudgeType::eInclude)
        return std::ranges::any_of(party,
                                   [&](const Member& m) { return judge(condition, *measure(condition, m)); });
      return std::ranges::none_of(party, [&](const Member& m) { return breaks(condition, m); });
    case Join::eSupporterNum:
      return judge(condition,
                   sum([](const Member& m) { return m.btl_type == eM_UnitBattleType::eBT_SupportChara; }));
    case Join::ePartyCost:
      return judge(condition, sum([](const Member& m) { return m.cost; }));
    case Join::eBtlPow:
      return judge(condition, avatar_btl_power);
    default:
      return false;
  }
}

std::uint32_t staminaCost(std::uint32_t base, int consume_type, const M_MissionStageCampaignRow* campaign) {
  // Multiplies first and rounds down last: base 25 at consume type 3 with a cost_cut of 2 is 75 /
  // 2 = 37. A cost_cut of 0 counts as 1.
  return base * consume_type / (campaign ? std::max<int>(campaign->cost_cut, 1) : 1);
}

int treasureCount(int consume_type, const M_MissionStageCampaignRow* campaign) {
  const int count =
      static_cast<int>(MissionRewordMagnification::drop[MissionRewordMagnification::row(consume_type)]);
  return campaign ? count * std::max<int>(campaign->get_treasure_add, 1) : count;
}

MissionGains missionGains(const gdTable& tables, std::span<const std::uint32_t> mission_wave_ids,
                          int consume_type, const M_MissionStageCampaignRow* campaign) {
  MissionGains gains;
  for (const std::uint32_t id : mission_wave_ids) {
    const auto* wave = tables.MissionWave.Item(id);
    // An unknown wave is left out; an id that comes twice is paid twice.
    if (!wave) continue;
    gains.player_exp += wave->get_player_exp;
    gains.unit_exp += wave->get_unit_exp;
    gains.skillblock_exp += wave->get_skillblock_exp;
    gains.friendly += wave->get_friendly;
    gains.dovin += wave->get_dovin;
  }
  const int row = MissionRewordMagnification::row(consume_type);
  // skillblock_exp and friendly don't grow with the consume type, only with a campaign.
  for (std::uint32_t* exp : {&gains.player_exp, &gains.unit_exp})
    *exp = times(*exp, MissionRewordMagnification::exp[row]);
  gains.dovin = times(gains.dovin, MissionRewordMagnification::dovin[row]);
  // Comes after the rounding above: unit_exp 15 at consume type 2 is 22, and a get_exp_add of 2
  // makes it 44, not 45.
  if (campaign) {
    for (std::uint32_t* exp : {&gains.player_exp, &gains.unit_exp, &gains.skillblock_exp})
      *exp = bonus(*exp, campaign->get_exp_add);
    gains.friendly = bonus(gains.friendly, campaign->get_friendly_add);
    gains.dovin = bonus(gains.dovin, campaign->get_dovin_add);
  }
  return gains;
}

}  // namespace rules
