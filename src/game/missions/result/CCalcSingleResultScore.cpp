/*
 * Turns the outcome of a mission's battle into the request for the server, and keeps the score,
 * the assessment row and the won waves beside it. The constructor works in a fixed order: the ids,
 * the party's summed statistics, whether the mission is cleared, then score and rank, and last the
 * grades of the waves and the beaten enemies. Later steps rest on earlier ones, as the waves'
 * grades need the mission's rank. The background is looked up afterwards from the mission id in
 * the request.
 */
#include "game/missions/result/CCalcSingleResultScore.h"

#include "data/gdParty.h"
#include "entities/CMissionManager.h"
#include "entities/MissionScore.h"
#include "entities/gdAvatar.h"
#include "entities/gdValues.h"
#include "protocol/Mission.h"
#include "tables/ResourceId.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_MissionStage.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_Unit.h"

namespace {

using namespace btl;
using enum EAggregateIndex;
using Battle = BattlePrepare::SingleBattleResult;
using Rank = EMissionClearRank;

// Sent as result_status, running from 1 for Cleared to 4 for Lost, so the order of the names is
// part of what the server receives.
enum ResultStatus : std::uint8_t { Cleared = 1, Left, TimeUp, Lost };

// An id without statistics gives a default SAggregate, so callers can add up members without
// testing for them.
SAggregate statisticsOf(const Battle& battle, std::int64_t id) {
  const auto found = battle.aggs.find(id);
  return found == battle.aggs.end() ? SAggregate() : found->second;
}

// One entry for the player's avatar, then one for each of the party's units that has a row.
// Entries of the same type aren't merged here. Without an avatar the list is empty.
std::vector<QelHits> hitsOfParty(const Battle& battle, const SAggregate& own) {
  const gdAvatar* avatar = battle.GetAvatar();
  if (!avatar) return {};
  const int team = battle.playerTeam == ETeamID::eRed ? 0 : 1;
  std::vector<QelHits> party{{avatar->avatar_qel_type_id, own[ePlayerTotalHit]}};
  for (const std::uint16_t unit_id : battle.GetParty()->unit_id)
    if (const auto* unit = gdTable::Instance()->Unit.Item(unit_id)) {
      // A unit's statistics aren't filed under its unit_id but under an id made from it and the
      // team's number, 0 for red and 1 otherwise.
      const std::int64_t id = CMissionManager::battleIdOfUnit(unit_id, team);
      party.push_back({unit->qel_type, statisticsOf(battle, id)[ePlayerTotalHit]});
    }
  return party;
}

void addToTotals(MissionResultRequestBody& request, const SAggregate& member) {
  request.mission_atk += member[ePlayerSkillAttackCommand];
  request.mission_heal += member[ePlayerSkillRecoverCommand];
  request.mission_support += member[ePlayerSkillSupportCommand];
  request.mission_cmd += member[ePlayerSkillCommandCommand];
  request.mission_extra += member[ePlayerSkillExtraCommand];
  request.mission_enemy_kill += member[ePlayerKills];
  // The counts above add up, but this is the highest single value: members with 500 and 800 leave
  // 800.
  request.mission_max_dmg = std::max<std::int64_t>(request.mission_max_dmg, member[ePlayerMaxDamage]);
}

// All who stood in these waves count as beaten.
std::vector<MissionResultRequestBody::EnemyKill> enemiesOf(std::span<const std::uint32_t> waves) {
  const gdTable& tables = *gdTable::Instance();
  std::vector<MissionResultRequestBody::EnemyKill> kills;
  for (const std::uint32_t id : waves)
    if (const auto* wave = tables.MissionWave.Item(id))
      for (const auto& enemy : tables.MissionEnemy) {
        if (enemy.enemy_grp_id != wave->enemy_set_id) continue;
        // Kills are gathered by unit_id across all the waves: two of a unit in one wave and one in
        // the next become a single entry with cnt 3. Waves without a row add nothing.
        const auto known = std::ranges::find(kills, enemy.unit_id, [](auto& kill) { return kill.unit_id; });
        if (known == kills.end())
          kills.push_back({enemy.unit_id, 1});
        else
          ++known->cnt;
      }
  return kills;
}

}  // namespace

CCalcSingleResultScore::CCalcSingleResultScore(const Battle& battle) {
  const gdTable& tables = *gdTable::Instance();
  const auto& waves = battle.mission_wave_ids;
  const auto* mission = tables.Mission.Item(battle.singleMissionID);
  const auto* stage = mission ? tables.MissionStage.Item(mission->mission_stage_id) : nullptr;
  request.mission_id = battle.singleMissionID;
  // The table's rows come first; the battle's own info steps in when the mission or its stage has
  // no row.
  request.mission_stage_id = stage ? stage->mission_stage_id : battle.singleMissionInfo.mission_stage_id;
  request.mission_area_id = stage ? stage->mission_area_id : battle.singleMissionInfo.mission_area_id;
  request.difficulty = battle.singleMissionInfo.difficulty;
  request.spcard_flag = battle.useSpacialCard > 0;

  const std::int64_t myAvatarId = battle.GetAvatar() ? battle.GetAvatar()->btl_avatar_id() : 0;
  const SAggregate own = statisticsOf(battle, myAvatarId);
  // Set once from the player's own statistics and kept out of addToTotals, which runs for every
  // member.
  request.mission_skill_finish = own[ePartySkillFinish];
  addToTotals(request, own);
  if (const auto team = battle.teamAvatarID.find(battle.playerTeam); team != battle.teamAvatarID.end())
    for (const std::int64_t id : team->second)
      if (id != myAvatarId) addToTotals(request, statisticsOf(battle, id));

  if (mission)
    missionAssessment = tables.MissionAssessment.Item(request.difficulty == EMissionDifficult::eHard
                                                          ? mission->hard_assessment_id
                                                          : mission->normal_assessment_id);
  // Clearing takes both a finished battle and every wave: finished after 2 of 3 waves counts as
  // Lost. Time running out matters only if the battle didn't finish.
  MissionClear = battle.isBattleFinised && std::ssize(waves) == battle.clearWave;
  request.assessment_rank = MissionClear ? Rank::eRankC : Rank::eRankD;
  request.result_status = MissionClear             ? Cleared
                          : battle.isBattleFinised ? Lost
                          : battle.isTimeUp        ? TimeUp
                                                   : Left;
  // The assessment row is looked up only when there is a mission, so mission can be used here.
  // Without that row a cleared mission keeps rank C and a score of 0.
  if (MissionClear && missionAssessment) {
    score = missionScore(*missionAssessment, mission->turn, own, hitsOfParty(battle, own));
    request.assessment_rank = clearRank(*missionAssessment, score);
  }

  // Won waves share the mission's rank if it was cleared and get C otherwise; the rest get D. One
  // won wave out of three gives C, D, D.
  const std::uint8_t ofWonWave = MissionClear ? request.assessment_rank : Rank::eRankC;
  for (const std::uint32_t id : waves) {
    // wonWaves grows as the loop runs, so exactly the first clearWave ids count as won.
    const bool isWon = std::ssize(wonWaves) < battle.clearWave;
    if (isWon) wonWaves.push_back(id);
    request.wave_assessment_list.push_back({id, isWon ? ofWonWave : std::uint8_t{Rank::eRankD}});
  }
  request.enemy_kill_list = enemiesOf(wonWaves);
}

// It has the number of the battle's place.
std::uint32_t CCalcSingleResultScore::GetBgResourceId() const {
  const auto* mission = gdTable::Instance()->Mission.Item(request.mission_id);
  const std::uint32_t place = mission ? mission->background : 0;
  // Unsigned, so a place below the first map's id, such as 0 for an unknown mission, wraps to a
  // huge number. The range test below then chooses background 1, as it does for 0 or 24.
  const std::uint32_t number = place - Table::resourceId("bg_map_###", 0);
  return Table::resourceId("single_result_bg###", number >= 1 && number <= 23 ? number : 1);
}
