/*
 * Answers what areas, stages, missions and difficulties are open, new, cleared or complete by
 * looking up a node's row and handing it to the shared rules. Nothing is stored between calls:
 * map() gathers the tables, the progress lookup, the player's rank and the server's time afresh.
 * Newness and completeness are rolled up here instead, from difficulty to mission to stage to
 * area. Parent climbs the other way, and an id without a row yields a parent with id 0, whose
 * Master is null, so a chain of Parent calls needs no checks in between.
 */
#include "game/missions/tree/MissionTree.h"

#include <algorithm>

#include "app/bsServerTime.h"
#include "data/gdOutGame.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"
#include "entities/gdUnit.h"
#include "rules/Missions.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"
#include "tables/ids/Values.h"
#include "ui/common/RewardCategory.h"
#include "ui/dialog/UIDialogHolder.h"

namespace {

using Area = gdOutGameMissionArea;
using Stage = gdOutGameMissionStage;
using Set = gdOutGameMissionSet;
using Difficult = gdOutGameMissionDifficult;

const gdTable& tables() { return *gdTable::Instance(); }

// The server goes by the same rules.
rules::MissionMap map() {
  // Rank and time are fixed when the map is made, so it is built for each question and not kept.
  return {tables(), [](auto id, auto difficulty) { return gdUserData::Mission().GetMission(id, difficulty); },
          gdUserData::General().PlayerRank(), bsServerTime::get().GetDataTimeNow()};
}

bool isShown(const auto* row) { return row && isBetween(row->disp_op_date, row->disp_ed_date, map().now); }

// Both tests are needed: a mission that was never played counts as new even while it is closed,
// and that mustn't put a mark on its parent.
bool hasNew(const auto& nodes) {
  return std::ranges::any_of(nodes, [](auto node) { return node.IsOpen() && node.IsNew(); });
}

void FailedJoinDialog(const std::vector<std::uint16_t>& failedUnits) {
  std::string names;
  for (const auto unit_id : failedUnits)
    names += "\n" + RewardCategory::GetName(RewardCategory::RC_Character, unit_id, -1);
  // An empty list means that no single unit is to blame, so the dialog speaks of the party as a
  // whole.
  if (failedUnits.empty())
    UIDialogHolder::Open(Dialog::MISSION_JOIN_ERROR_PARTY);
  else
    UIDialogHolder::Open({Dialog::MISSION_JOIN_ERROR_UNIT, {names}});
}

}  // namespace

// ---- a mission at one difficulty

Difficult Difficult::Chosen() {
  const gdOutGameTemp& chosen = gdOutGame::Instance()->Temp;
  return {chosen.mission, chosen.difficult};
}

const Table::M_MissionRow* Difficult::Master() const { return Parent().Master(); }
Set Difficult::Parent() const { return {id}; }
const gdMission* Difficult::data() const { return gdUserData::Mission().GetMission(id, difficult); }

std::vector<const Table::M_MissionWaveRow*> Difficult::Waves() const {
  std::vector<const Table::M_MissionWaveRow*> waves;
  for (const auto& row : tables().MissionWave)
    if (row.mission_id == id && row.difficulty == difficult) waves.push_back(&row);
  // The rows are collected in the table's order, which needn't be that of the waves. Equal numbers
  // keep the table's order.
  std::ranges::stable_sort(waves, {}, &Table::M_MissionWaveRow::wave_num);
  return waves;
}

bool Difficult::IsOpen() const { return Master() && map().isOpen(*Master(), difficult); }
// A record alone doesn't end this: its clear_status must differ from 0, too. Whether the mission
// is open isn't asked here, so hasNew checks that as well.
bool Difficult::IsNew() const { return !data() || data()->clear_status == 0; }
bool Difficult::IsClear() const { return Master() && map().isClear(*Master(), difficult); }
std::uint32_t Difficult::ClearCnt() const { return data() ? data()->clear_cnt : 0; }
std::uint32_t Difficult::PlayCnt() const { return data() ? data()->play_cnt : 0; }
std::uint32_t Difficult::MaxClearRank() const { return data() ? data()->max_clear_rank : 0; }

// ---- a mission

const Table::M_MissionRow* Set::Master() const { return id ? tables().Mission.Item(id) : nullptr; }
Stage Set::Parent() const { return Master() ? Stage{Master()->mission_stage_id} : Stage{}; }
std::array<Difficult, 2> Set::list() const {
  return {at(EMissionDifficult::eNormal), at(EMissionDifficult::eHard)};
}

bool Set::IsOpen() const { return Master() && map().isOpen(*Master()); }
// One difficulty that is no longer new ends it: with normal cleared and hard untouched the mission
// isn't new, though hard by itself still is.
bool Set::IsNew() const { return std::ranges::all_of(list(), &Difficult::IsNew); }
bool Set::IsClear() const { return Master() && map().isClear(*Master()); }
bool Set::IsComplete() const {
  return std::ranges::all_of(list(), [](Difficult node) {
    return node.IsClear() && node.MaxClearRank() == EMissionClearRank::eRankS;
  });
}
std::uint32_t Set::PlayCnt() const {
  const auto [normal, hard] = list();
  return normal.PlayCnt() + hard.PlayCnt();
}

// ---- a stage

const Table::M_MissionStageRow* Stage::Master() const {
  return id ? tables().MissionStage.Item(id) : nullptr;
}
Area Stage::Parent() const { return Master() ? Area{Master()->mission_area_id} : Area{}; }
std::vector<Set> Stage::missions() const {
  std::vector<Set> sets;
  for (const auto* row : rules::missionsOf(tables(), id)) sets.push_back({row->mission_id});
  return sets;
}

bool Stage::IsOpen() const { return Master() && map().isOpen(*Master()); }
bool Stage::IsNew() const { return hasNew(missions()); }
bool Stage::IsClear() const { return Master() && map().isClear(*Master()); }
// With no missions this is true, as all_of holds for an empty list.
bool Stage::IsComplete() const { return std::ranges::all_of(missions(), &Set::IsComplete); }
bool Stage::IsInSeason() const { return isShown(Master()) && isShown(Parent().Master()); }

const Table::M_MissionStageCampaignRow* Stage::Campaign() const { return map().campaign(id); }

Stage::JoinConditions Stage::Joins() const {
  JoinConditions joins;
  for (const auto& row : tables().MissionJoinConditions)
    if (row.mission_stage_id == id && isBetween(row.op_date, row.ed_date, map().now)) joins.push_back(&row);
  return joins;
}

// Starts from the conditions in force and drops those that hold, so what is left is what the party
// breaks. The dialog names the units that break one by themselves; when a condition fails because
// someone is missing, no member is at fault and the list of names stays empty.
Stage::JoinConditions Stage::FailedJoinCondition(const bsNetResCommonUParty& party) const {
  std::vector<rules::Member> members;
  // A slot with 0, or with a unit that has no row, adds no member, so gaps between the slots don't
  // matter.
  for (const auto slot : bsNetResCommonUParty::unit_id)
    if (const auto* row = party.*slot ? tables().Unit.Item(party.*slot) : nullptr)
      members.push_back({row->unit_id, row->atk_attr, row->rarity, row->btl_type, row->cost});
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(party.avatar_no);

  JoinConditions failed = Joins();
  // A party whose avatar isn't found is judged with a power of 0.
  std::erase_if(failed,
                [&](auto* row) { return rules::holds(*row, members, avatar ? avatar->btl_power : 0); });

  // A unit that breaks two conditions is still named once.
  std::vector<std::uint16_t> failedUnits;
  for (const auto* row : failed)
    for (const rules::Member& member : members)
      if (rules::breaks(*row, member) && !std::ranges::count(failedUnits, member.unit_id))
        failedUnits.push_back(member.unit_id);
  if (!failed.empty()) FailedJoinDialog(failedUnits);
  return failed;
}

// ---- an area

std::vector<Area> Area::OfMode() {
  using Type = Table::eM_MissionAreaMissionType;
  const auto type = gdOutGame::Instance()->IsNormalMission ? Type::eCommon : Type::eEvent;
  std::vector<Area> areas;
  // Area 0 must be left out: Master gives null for id 0, and the sort below reads sort_no without
  // a check.
  for (const auto& row : tables().MissionArea)
    if (row.mission_area_id != 0 && row.type == type) areas.push_back({row.mission_area_id});
  std::ranges::stable_sort(areas, {}, [](Area area) { return area.Master()->sort_no; });
  return areas;
}

const Table::M_MissionAreaRow* Area::Master() const { return id ? tables().MissionArea.Item(id) : nullptr; }
std::vector<Stage> Area::stages() const {
  std::vector<Stage> stages;
  for (const auto* row : rules::stagesOf(tables(), id)) stages.push_back({row->mission_stage_id});
  return stages;
}

bool Area::IsOpen() const { return Master() && map().isOpen(*Master()); }
// Only open stages count, so a new mission in a closed stage doesn't mark the area.
bool Area::IsNew() const { return hasNew(stages()); }
bool Area::IsClear() const { return Master() && map().isClear(*Master()); }
bool Area::IsComplete() const { return std::ranges::all_of(stages(), &Stage::IsComplete); }
