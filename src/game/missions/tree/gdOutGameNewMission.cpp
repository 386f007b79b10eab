/*
 * Decides which missions count as new or finished from clear counts, play counts, the order of the
 * tables and the display windows of the areas. missionsOf lists the missions of a node and gives
 * nothing for an area outside its window, and the other helpers build on that list. An area is
 * first tested against its conditions, then its missions are cut after the first uncleared one,
 * and the public checks look for an unplayed mission or a position in what remains.
 */
#include "game/missions/tree/gdOutGameNewMission.h"

#include <algorithm>

#include "app/bsServerTime.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "game/missions/tree/MissionTree.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_MissionAreaCondition.h"

namespace {

using Area = gdOutGameMissionArea;
using Stage = gdOutGameMissionStage;
using Set = gdOutGameMissionSet;

bool isKnown(Area area) {
  if (!area.Master()) return false;
  const auto &from = area.Master()->disp_op_date.time(), &to = area.Master()->disp_ed_date.time();
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  // Both ends must be set, and both belong to the window: at the very second of disp_ed_date the
  // area is still known.
  return from && to && *from <= now && now <= *to;
}

// In the order in which they are unlocked; none of what is unknown.
std::vector<Set> missionsOf(Set mission) {
  return isKnown(mission.Parent().Parent()) ? std::vector{mission} : std::vector<Set>{};
}
std::vector<Set> missionsOf(Stage stage) {
  return isKnown(stage.Parent()) ? stage.missions() : std::vector<Set>{};
}
std::vector<Set> missionsOf(Area area) {
  std::vector<Set> all;
  // Stage after stage, so the result is in the order that unlockedOf cuts by. The window is tested
  // in the call for each stage.
  for (const Stage stage : area.stages()) std::ranges::copy(missionsOf(stage), std::back_inserter(all));
  return all;
}

// The larger count, not the sum: 1 at normal and 1 at hard make 1, while 0 and 2 make 2.
std::uint32_t clears(Set mission) {
  const auto [normal, hard] = mission.list();
  return std::max(normal.ClearCnt(), hard.ClearCnt());
}
// The count itself serves as the test, 0 being false. An empty list passes, so a condition on an
// area outside its window holds.
bool isCleared(auto node) { return std::ranges::all_of(missionsOf(node), clears); }

bool holds(const Table::M_MissionAreaConditionRow& condition) {
  using Type = Table::eM_MissionAreaConditionConditionType;
  const auto id = static_cast<std::uint16_t>(condition.condition_value);
  switch (condition.condition_type) {
    case Type::eClearArea:
      return isCleared(Area{id});
    case Type::eClearStage:
      return isCleared(Stage{id});
    case Type::eClearMission:
      return isCleared(Set{id});
    case Type::ePlayerRank:
      return gdUserData::General().PlayerRank() >= condition.condition_value;
    // A count can't keep an area from appearing; it matters only for disappearing. Each mission
    // adds its larger count, so 4 at normal and 1 at hard add 4.
    case Type::eClearCount: {
      std::uint32_t total = 0;
      for (const Set mission : missionsOf(Area{condition.mission_area_id})) total += clears(mission);
      return condition.condition_identification == Table::eM_MissionAreaConditionidType::eAppear ||
             total >= condition.condition_value;
    }
    default:
      return true;
  }
}

// It appears when all conditions for that hold, and disappears when all those for that do.
bool isUnlocked(Area area) {
  using Kind = Table::eM_MissionAreaConditionidType;
  // Empty until a row for disappearing is met, which tells "no such rows" from "all of them hold".
  // Of two rows, one that holds and one that doesn't leave the area in place.
  std::optional<bool> hasGone;
  for (const auto& row : gdTable::Instance()->MissionAreaCondition) {
    if (row.mission_area_id != area.id) continue;
    if (row.condition_identification == Kind::eAppear && !holds(row)) return false;
    if (row.condition_identification == Kind::eDisappear) hasGone = hasGone.value_or(true) && holds(row);
  }
  return !hasGone.value_or(false);
}

// Up to the first one that isn't cleared.
std::vector<Set> unlockedOf(Area area) {
  if (!isUnlocked(area)) return {};
  auto missions = missionsOf(area);
  // With clears of 1, 1, 0, 0 the first three stay: the third is the one to play next. If all are
  // cleared there is nothing to cut, and last + 1 would lie past the end.
  const auto last = std::ranges::find(missions, 0u, clears);
  if (last != missions.end()) missions.erase(last + 1, missions.end());
  return missions;
}

}  // namespace

bool gdOutGameNewMission::CheckNewMission(bool bEvent) {
  using Type = Table::eM_MissionAreaMissionType;
  for (const auto& row : gdTable::Instance()->MissionArea) {
    const Area area{row.mission_area_id};
    if (row.type == (bEvent ? Type::eEvent : Type::eCommon) &&
        std::ranges::any_of(unlockedOf(area), [](Set mission) { return mission.PlayCnt() == 0; }))
      return true;
  }
  return false;
}

bool gdOutGameNewMission::CheckClearedMission(std::uint16_t missionId) {
  return isKnown(Set{missionId}.Parent().Parent()) && clears({missionId}) > 1;
}

bool gdOutGameNewMission::CheckStageLastMission(std::uint16_t missionId) {
  const auto missions = missionsOf(Set{missionId}.Parent());
  return !missions.empty() && missions.back().id == missionId;
}

bool gdOutGameNewMission::CheckAreaLastStage(std::uint16_t stageId) {
  const Area area = Stage{stageId}.Parent();
  // isKnown has to come first: for a stage without a row the area is 0, and back() isn't reached.
  return isKnown(area) && area.stages().back().id == stageId;
}

bool gdOutGameNewMission::CheckStageNewNextMission(std::uint16_t missionId) {
  const Stage stage = Set{missionId}.Parent();
  const auto missions = missionsOf(stage);
  const auto at = std::ranges::find(missions, missionId, &Set::id);
  // Exactly one clear, so the answer is yes only after the first win; a mission that ends its
  // stage has no next one.
  if (at == missions.end() || at + 1 == missions.end() || clears(*at) != 1) return false;
  const Set next = at[1];
  // Being next in the stage isn't enough: an uncleared mission earlier in the area still locks it.
  return next.PlayCnt() == 0 && std::ranges::count(unlockedOf(stage.Parent()), next.id, &Set::id) > 0;
}
