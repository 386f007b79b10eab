/*
 * Carries a mission from its start to its result. A start checks that the player may go, charges
 * stamina, draws the waves and keeps the party, the battle version and the highest possible damage
 * in the player's Missions record. Restart and card requests only look at that record, apart from
 * ending a battle whose tables or engine have changed. A result is checked against the record,
 * ends the mission, and then hands out experience, friendship, skill blocks, chests and rewards
 * and adds to the play record. The first tutorial's lesson is free, and its reply is kept so that
 * a repeat shows the same gains without giving them again.
 */
#include "server/missions/MissionAnswers.h"

#include "gvg/MostDamage.h"
#include "protocol/Account.h"
#include "rules/Growth.h"
#include "rules/Missions.h"
#include "rules/SameStart.h"
#include "server/Rewards.h"
#include "server/Stamina.h"
#include "server/Texts.h"
#include "server/account/PlayRecord.h"
#include "server/battle/Opponents.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionAreaCondition.h"
#include "tables/rows/M_MissionEnemy.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"

namespace server {
namespace {

using namespace eStatusCodeTable;
using Party = bsNetResCommonUParty;
using Unit = bsNetResCommonUnit;
using Rank = Table::eM_MissionClearRewardResultRank;

constexpr int firstLessonArea = 2;

// Null means that this mission was never started at this difficulty. The pointer goes into
// u_mission, so it is good only until an entry is added there.
bsNetResCommonMission* played(Missions& missions, std::uint16_t mission_id, std::uint8_t difficulty) {
  const auto at = std::ranges::find_if(missions.u_mission, [&](const auto& mission) {
    return mission.mission_id == mission_id && mission.difficulty == difficulty;
  });
  return at == missions.u_mission.end() ? nullptr : &*at;
}

// Empty places are skipped, so the result may be shorter than the party; whoever needs a full
// party must check the slots first. The pointers lead to the player's own units, and changes
// through them last.
std::vector<Unit*> unitsOf(Call& call, const Party& party) {
  std::vector<Unit*> units;
  for (const auto slot : Party::unit_id)
    if (party.*slot) units.push_back(&owned(call.player.u_unit, party.*slot));
  return units;
}

// One wave for each place; where there are several, chance has a say.
std::vector<bsNetResCommonWave> wavesOf(Call& call, std::uint16_t mission_id, std::uint8_t difficulty) {
  // The map is ordered by wave_num, so the waves come out in the order of play however the table
  // is sorted. wonWaves later relies on this order.
  std::map<int, std::vector<Table::M_MissionWave::Param>> places;
  for (const auto& wave : call.tables.MissionWave)
    if (wave.mission_id == mission_id && wave.difficulty == difficulty) places[wave.wave_num].push_back(wave);
  std::vector<bsNetResCommonWave> waves;
  for (const auto& [place, choice] : places) {
    const auto* wave = pick(choice, &Table::M_MissionWave::Param::weight, call.world.chance);
    // If the draw yields no row, the first one stands in, so a place never goes without a wave. A
    // choice can't be empty, as its place exists only because a row was pushed.
    waves.push_back({(wave ? wave : &choice.front())->mission_wave_id});
  }
  return waves;
}

std::uint32_t treasureGroup(const Table::M_MissionWave::Param& wave, int rank) {
  return rank == Rank::eRankS   ? wave.result_reward_grp_id_s
         : rank == Rank::eRankA ? wave.result_reward_grp_id_a
         : rank == Rank::eRankB ? wave.result_reward_grp_id_b
                                : wave.result_reward_grp_id_c;
}

// A skill block that is awakened to the end brings nothing more.
bool isSpent(const Call& call, std::uint32_t skillblock_id) {
  const auto* block = find(call.player.u_skill_block, skillblock_id);
  return block && block->awake_cnt >= known(call.tables.SkillBlock, skillblock_id).awake_max;
}

// Each wave has its treasures, the better the higher the rank.
void findTreasures(Call& call, std::uint32_t mission_wave_id, int rank, int times,
                   std::vector<bsNetResCommonMissionTreasure>& found) {
  const auto& wave = known(call.tables.MissionWave, mission_wave_id);
  std::vector<Table::M_MissionTreasure::Param> chest;
  // Group 0 means no treasure for that rank. Without the first test, a wave with group 0 would
  // match the rows that have 0 too.
  for (const auto& row : call.tables.MissionTreasure)
    if (row.result_reward_grp_id && row.result_reward_grp_id == treasureGroup(wave, rank))
      chest.push_back(row);
  // The chest is sifted again before each draw, because the draw before may have awakened a block
  // to its end. With three draws, a block that the first one finishes is gone from the second and
  // third.
  for (; times > 0; --times) {
    std::erase_if(chest, [&](const auto& treasure) {
      return treasure.type == Table::eID_ResourceCategory::eSkillBlock && isSpent(call, treasure.value);
    });
    const auto* row = pick(chest, &Table::M_MissionTreasure::Param::weight, call.world.chance);
    // Nothing is left to draw, so the remaining times are dropped too.
    if (!row) return;
    auto& treasure = found.emplace_back();
    static_cast<bsNetResCommonReward&>(treasure) = rewardOf(*row);
    treasure.mission_treasure_id = row->mission_treasure_id;
    treasure.result_reward_grp_id = row->result_reward_grp_id;
    treasure.wave = wave.wave_num;
    // This gives the treasure at once, which is what the next round's isSpent has to see.
    giveOrPost(call, treasure, row->box_message);
  }
}

// Whether its isle drifts on after some wins.
bool driftsOn(const gdTable& tables, std::uint16_t mission_id) {
  using Type = Table::eM_MissionAreaConditionConditionType;
  const auto& stage = known(tables.MissionStage, known(tables.Mission, mission_id).mission_stage_id);
  for (const auto& row : tables.MissionAreaCondition)
    if (row.mission_area_id == stage.mission_area_id && row.condition_type == Type::eClearCount) return true;
  return false;
}

// A companion who is close enough to the player may teach the next of its skill blocks, or nearly does.
void inspire(Call& call, Unit& unit, std::vector<bsNetResCommonGetSkillBlock>& taught) {
  int number = 0;
  for (const auto& row : call.tables.AwakeGetSkillBlock) {
    // Thanks to the short circuit, number counts only the rows of this unit, and get_num says how
    // many of them are done. With get_num 1, the first row has number 0 and is passed over, and
    // the second has number 1 and is tried.
    if (row.unit_id != unit.unit_id || number++ != unit.get_num) continue;
    // The rows are taken strictly in turn: a companion that isn't awakened enough for the next one
    // doesn't skip to a later one.
    if (unit.awake_cnt < row.awake_cnt) return;
    if (isSpent(call, row.skillblock_id)) {
      // The block counts as done without being taught. Both counters have now moved on by one, so
      // the unit's next row is tried in the same call.
      ++unit.get_num;
      continue;
    }
    const double rate =
        rules::inspire(row, unit.friendly, known(call.tables.Unit, unit.unit_id).friendly_max);
    const double luck = std::uniform_real_distribution<>()(call.world.chance);
    // One draw decides between three outcomes. With a rate of 0.2, a luck of 0.1 teaches the
    // block, 0.3 is reported as a near miss, and 0.5 leaves no trace. A near miss keeps get_num,
    // so the same block is tried again next time.
    if (luck >= 2 * rate) return;
    taught.push_back({unit.unit_id, row.skillblock_id, luck < rate});
    if (luck >= rate) return;
    ++unit.get_num;
    give(call, {.type = Table::eID_ResourceCategory::eSkillBlock, .value = row.skillblock_id, .num = 1});
    return;
  }
}

void befriend(Call& call, Unit& unit, std::uint32_t friendly,
              std::vector<Table::M_UnitReward::Param>& rewards) {
  const std::uint32_t most = known(call.tables.Unit, unit.unit_id).friendly_max;
  // A friendship that is already full ends here, so the rewards below come once, in the call that
  // fills it. With a most of 20, going from 15 by 10 stops at 20 and brings them; the next call
  // brings nothing.
  if (unit.friendly >= most) return;
  unit.friendly = std::min(unit.friendly + friendly, most);
  if (unit.friendly < most) return;
  for (const auto& row : call.tables.UnitReward)
    if (row.unit_id == unit.unit_id && row.category == Table::eM_UnitRewardRewardCategory::eFriendlyReward)
      rewards.push_back(row);
}

// For a better rank than ever before, and for the times that it was cleared.
void rewardClear(Call& call, bsNetResCommonMission& mission, std::uint32_t rank,
                 std::vector<Table::M_MissionClearReward::Param>& rewards) {
  // Raised before the loop, so that a reward for clear_cnt 1 falls due with the first clear.
  ++mission.clear_cnt;
  for (const auto& row : call.tables.MissionClearReward) {
    if (row.mission_id != mission.mission_id || row.difficulty != mission.difficulty) continue;
    // Rank rewards are due for each rank above the old best up to the new one. With a best of 3
    // and a result of 5, the rows for 4 and 5 are due; another 5 brings none. Rewards for a number
    // of clears need that exact number.
    const bool due = row.assessment_rank == Rank::eClearCount
                         ? row.clear_cnt == mission.clear_cnt
                         : row.assessment_rank > mission.max_clear_rank && row.assessment_rank <= rank;
    if (due) rewards.push_back(row);
  }
  mission.clear_status = 2;
  // This has to follow the loop, which compares with the best rank from before this clear.
  mission.max_clear_rank = std::max(mission.max_clear_rank, rank);
}

void refuseWhoMayNotGo(Call& call, const Party& party, std::uint16_t mission_stage_id) {
  const auto& tables = call.tables;
  const auto& avatar = owned(call.player.u_avatar, party.avatar_no);
  std::vector<rules::Member> members;
  // unitsOf leaves out empty places, so a party with a gap would otherwise pass and be cheaper as
  // well.
  for (const auto slot : Party::unit_id) require(party.*slot != 0);
  for (const Unit* unit : unitsOf(call, party)) {
    require(!isAway(call.player, unit->unit_id), SC_ContainedRequestingUnit);
    const auto& row = known(tables.Unit, unit->unit_id);
    members.push_back({row.unit_id, row.atk_attr, row.rarity, row.btl_type, row.cost});
  }
  // Only conditions of this stage whose dates include now are asked, and the party has to meet
  // each of them.
  for (const auto& row : tables.MissionJoinConditions)
    if (row.mission_stage_id == mission_stage_id && isBetween(row.op_date, row.ed_date, call.now))
      require(rules::holds(row, members, avatar.btl_power), SC_NotSatisfyJoinConditions);
}

// Adds the mission's own stamina and the cost of each unit, then lets the rules apply the consume
// type and the campaign. The cost therefore depends on the party, which is why a start that is
// tried anew may become dearer.
std::uint32_t staminaFor(Call& call, const MissionStartRequestBody& start, const Party& party) {
  std::uint32_t cost = known(call.tables.Mission, start.mission_id).add_stamina;
  for (const Unit* unit : unitsOf(call, party)) cost += known(call.tables.Unit, unit->unit_id).cost;
  return rules::staminaCost(cost, start.consume_type,
                            call.tables.MissionStageCampaign.Item(start.mission_stage_campaign_id));
}

// The waves that were won, if the result can be that of the mission.
std::vector<std::uint32_t> wonWaves(const Missions& missions, const MissionResultRequestBody& result) {
  const auto& waves = result.wave_assessment_list;
  require(missions.mission && missions.mission->mission_id == result.mission_id &&
              missions.mission->difficulty == result.difficulty && waves.size() == missions.wave_list.size(),
          SC_CheatedMission);
  std::vector<std::uint32_t> won;
  for (std::size_t i = 0; i < waves.size(); ++i) {
    require(waves[i].mission_wave_id == missions.wave_list[i].mission_wave_id, SC_CheatedMission);
    if (waves[i].assessment_rank > Rank::eRankD) won.push_back(waves[i].mission_wave_id);
  }
  // A cleared mission needs all its waves won. Of two waves with ranks 5 and 1, only the first is
  // won, so the whole can be no more than rank D; the won wave is still returned and pays.
  require(result.assessment_rank == Rank::eRankD || won.size() == waves.size(), SC_CheatedMission);
  require(result.assessment_rank <= Rank::eRankS, SC_CheatedMission);
  return won;
}

// The blocks that an avatar fights with are the first three active ones on its board.
void growBlocks(Call& call, const bsNetResCommonAvatar& avatar, std::uint32_t exp) {
  int count = 0;
  for (const auto& position : avatar.u_skillblock_position) {
    const bool active = known(call.tables.SkillBlock, position.skillblock_id).type ==
                        Table::eM_SkillBlockBlockType::eBlockType_Active;
    // The count rises only for an active block on the board in use, because the tests before it
    // cut the condition short. Passive blocks and those of other boards take up none of the three
    // places.
    if (!active || position.am_no != avatar.am_no_single || ++count > 3) continue;
    rules::addExp(call.tables, owned(call.player.u_skill_block, position.skillblock_id), exp);
  }
}

// The party's arms and levels are those of the start.
std::uint32_t mostDamageOf(Call& call, const Party& party, const Missions& missions) {
  using btl::CMissionManager;
  CMissionManager::Fighters foes;
  for (const bsNetResCommonWave& wave : missions.wave_list)
    if (auto list =
            CMissionManager::createMisionEnemyListFromMissionWaveID(call.tables, wave.mission_wave_id, 0))
      std::ranges::move(*list, std::back_inserter(foes));
  return gvg::mostDamage(*call.world.battle.rules(), missions.mission->mission_id,
                         fightersOf(call, call.player, party, 1, party.spcard_id), foes);
}

// The device reckons the deeds, so only those count for which the mission has room.
struct DeedLimits {
  std::uint32_t kills = 0, commands = 0, damage = 0;
};
DeedLimits deedLimitsOf(const gdTable& tables, const Missions& missions, std::uint16_t mission_id) {
  constexpr std::uint32_t mostTurns = 100, turnsOfAContinue = 10, fighters = 5, engineLimit = 9'999'999;
  DeedLimits limits;
  for (const bsNetResCommonWave& one : missions.wave_list)
    if (const auto* wave = tables.MissionWave.Item(one.mission_wave_id))
      for (const auto& enemy : tables.MissionEnemy) limits.kills += enemy.enemy_grp_id == wave->enemy_set_id;
  // A mission that gives no turn limit is counted with mostTurns.
  const auto* mission = tables.Mission.Item(mission_id);
  // Missions from before the figure was kept fall back on the engine's limit.
  limits.damage = missions.most_damage.value_or(engineLimit);
  // With 12 turns this makes (12 + 10) * 5 = 110 commands, and without a turn limit (100 + 10) * 5
  // = 550.
  limits.commands = ((mission && mission->turn ? mission->turn : mostTurns) + turnsOfAContinue) * fighters;
  return limits;
}

// Adds a result to the play record. The yes-or-no values go in as 1 or 0, so a lost mission still
// counts its kills and commands but no clear. Each reported deed is cut to its limit: 500 heals
// where 110 commands fit count as 110.
void countResult(Call& call, const MissionResultRequestBody& result, const DeedLimits& limits) {
  const bool won = result.assessment_rank > Rank::eRankD;
  count(call, &Play::mission_clear, won);
  count(call, result.difficulty == 1 ? &Play::mission_normal_clear : &Play::mission_hard_clear, won);
  count(call, &Play::mission_s_comp, result.assessment_rank == Rank::eRankS);
  count(call, &Play::mission_enemy_kill, std::min(result.mission_enemy_kill, limits.kills));
  count(call, &Play::mission_skill_finish, std::min(result.mission_skill_finish, limits.kills));
  count(call, &Play::mission_atk, std::min(result.mission_atk, limits.commands));
  count(call, &Play::mission_heal, std::min(result.mission_heal, limits.commands));
  count(call, &Play::mission_support, std::min(result.mission_support, limits.commands));
  count(call, &Play::mission_cmd, std::min(result.mission_cmd, limits.commands));
  count(call, &Play::mission_extra, std::min(result.mission_extra, limits.commands));
  count(call, &Play::mission_max_dmg, std::min(result.mission_max_dmg, limits.damage));
}

// The party of the mission that is under way, as it set out; null without a mission.
const Party* partyOnItsWay(Call& call) {
  const Missions& missions = call.own<Missions>();
  if (!missions.mission) return nullptr;
  // Only missions that began before parties were kept have none.
  return missions.party ? &*missions.party : find(call.player.u_party, missions.mission->party_id);
}

// The party may have changed since it set out, so the card is taken wherever it is by now.
void playCardOf(Call& call, std::uint8_t party_id, std::uint16_t spcard_id) {
  auto& parties = call.player.u_party;
  Party* carrier = find(parties, party_id);
  // The party that set out is tried first; if it has another card by now, the first party that has
  // this card is taken.
  if (!carrier || carrier->spcard_id != spcard_id) {
    const auto other = std::ranges::find(parties, spcard_id, &Party::spcard_id);
    carrier = other == parties.end() ? nullptr : &*other;
  }
  // Without a carrier the local copy is passed, and no party is touched.
  playCard(call, carrier ? carrier->spcard_id : spcard_id);
}

// What a battle needs to go on.
std::string battleVersion(const Call& call) {
  return call.world.battle.hash() + " " + std::to_string(gvg::engineVersion);
}

// A battle goes on only with its own tables and engine, so for newer ones its stamina comes back.
void endOutdated(Call& call) {
  Missions& missions = call.own<Missions>();
  const Party* party = partyOnItsWay(call);
  if (!party || missions.battle_version == battleVersion(call)) return;
  addStamina(call.player.u_status,
             missions.stamina ? *missions.stamina : staminaFor(call, *missions.mission, *party), call.now);
  missions.mission.reset();
}

}  // namespace

// Whoever skips the first tutorial has what its lesson gives.
ON_NEW_PLAYER {
  if (call.player.tutorial_init == 0) return;
  for (const auto& row : call.tables.MissionClearReward) {
    const auto& mission = known(call.tables.Mission, row.mission_id);
    if (known(call.tables.MissionStage, mission.mission_stage_id).mission_area_id == firstLessonArea)
      give(call, rewardOf(row));
  }
}

ANSWER(MissionStart) {
  Player& player = call.player;
  Missions& missions = call.own<Missions>();
  const auto& mission = known(call.tables.Mission, sent.mission_id);
  const auto& stage = known(call.tables.MissionStage, mission.mission_stage_id);
  const auto& area = known(call.tables.MissionArea, stage.mission_area_id);
  require(sent.difficulty == 1 || sent.difficulty == 2);
  require(sent.consume_type >= 1 && sent.consume_type <= 3);

  const rules::MissionMap map{call.tables,
                              [&](auto id, auto difficulty) { return played(missions, id, difficulty); },
                              player.u_status.player_rank, call.now};
  const bool open =
      map.isOpen(area) && map.isOpen(stage) && map.isOpen(mission) && map.isOpen(mission, sent.difficulty);
  require(open, SC_NotSatisfyAreaConditions);
  // Spending more for better pay is open only where this difficulty was cleared before.
  require(sent.consume_type == 1 || map.isClear(mission, sent.difficulty));
  const auto* campaign = sent.mission_stage_campaign_id ? map.campaign(stage.mission_stage_id) : nullptr;
  // A start without a campaign passes even while one is running. One that names a campaign has to
  // name the one that the map finds for this stage now.
  require(sent.mission_stage_campaign_id == (campaign ? campaign->mission_stage_campaign_id : 0),
          SC_ClosedCampaign);
  // There has to be room for at least one more piece: with 100 of 100 the start is refused.
  require(player.u_equip.size() < player.u_status.equip_max, SC_ExceedEquipLimit);
  require(player.u_inchip.size() < player.u_status.inchip_max, SC_ExceedInchipLimit);

  const Party& party = owned(player.u_party, sent.party_id);
  refuseWhoMayNotGo(call, party, stage.mission_stage_id);
  // This has to come before isTriedAnew is worked out. It clears an outdated mission, so the same
  // request then counts as a new start with new waves, and the stamina it brings back can pay for
  // it.
  endOutdated(call);
  // Every restart during the first tutorial plays its lesson again.
  const bool isLesson = area.mission_area_id == firstLessonArea &&
                        player.tutorial_init < PlayerTutorialRequestBody::FirstTutorialLastStep;
  const bool isTriedAnew = missions.mission && rules::isSameStart(*missions.mission, sent);
  // A repeat stays free or paid as it began, even if the tutorial has moved on in between.
  const bool isFree = isTriedAnew ? missions.is_lesson : isLesson;
  // A start that is tried anew is paid once, but a dearer party pays the difference.
  const std::uint32_t cost = isFree ? 0 : staminaFor(call, sent, party);
  // Where an older mission has no figure, the present cost is taken as already paid.
  const std::uint32_t paid = isTriedAnew ? missions.stamina.value_or(cost) : 0;
  // Taking the greater one first keeps the difference from falling below zero. After 13 was paid,
  // a party for 20 pays 7 more; going back to the one for 13 pays nothing, and the figure stays
  // 20, so the dearer party isn't charged twice.
  require(spendStamina(player.u_status, std::max(cost, paid) - paid, call.now), SC_StaminaShortage);
  missions.stamina = std::max(cost, paid);
  if (!isTriedAnew) {
    auto* record = played(missions, sent.mission_id, sent.difficulty);
    // A lesson that is played over and over counts as one play in the play record.
    if (!isFree || !record) count(call, &Play::mission_play);
    if (!record)
      record = &missions.u_mission.emplace_back(bsNetResCommonMission{sent.mission_id, sent.difficulty, 1});
    ++record->play_cnt;
    missions.mission = sent;
    missions.is_lesson = isFree;
    // The 0 marks the figure as known, so the step below works it out; a mission that lacks it
    // stays without.
    missions.most_damage = 0;
    // The waves are drawn for a new start only. A repeat gets the same ones, so trying anew can't
    // be used to draw others.
    missions.wave_list = wavesOf(call, sent.mission_id, sent.difficulty);
  }

  // One that is tried anew may bring others, other arms and newer tables.
  missions.party = party;
  missions.battle_version = battleVersion(call);
  if (missions.most_damage)
    missions.most_damage = std::max(*missions.most_damage, mostDamageOf(call, *missions.party, missions));

  body.wave_list = missions.wave_list;
  call.world.battle.tell(call.world.address, sent.master_hash, body.master_hash, body.master_url);
}

ANSWER(MissionRestart) {
  Missions& missions = call.own<Missions>();
  body.master_hash = call.world.battle.hash();
  endOutdated(call);
  // After endOutdated a remaining mission fits the server's tables and engine, so only the
  // device's own hash is left to compare.
  body.is_match = sent.master_hash == body.master_hash && missions.mission;
}

// It only says whether the card may be played; the result takes it.
ANSWER(MissionSpcard) {
  const Party* party = partyOnItsWay(call);
  // The second test refuses card 0, which would otherwise match a party without a card.
  require(party && party->spcard_id && party->spcard_id == sent.spcard_id, SC_CheatedMission);
}

ANSWER(MissionResult) {
  Player& player = call.player;
  Missions& missions = call.own<Missions>();
  const std::vector<std::uint32_t> won = wonWaves(missions, sent);
  // Asked while the mission is still set, as the next steps clear it.
  const Party* const onItsWay = partyOnItsWay(call);
  require(onItsWay);
  // A copy, because playing the card may change the player's party, while the units and the card
  // of the start are still needed.
  const Party party = *onItsWay;
  // From here on no mission is under way, so the same result sent as a new request is refused by
  // wonWaves.
  const MissionStartRequestBody start = *std::exchange(missions.mission, {});
  auto* record = played(missions, start.mission_id, start.difficulty);
  require(record, SC_CheatedMission);
  // Looked up by the id that the start recorded, without asking again whether the campaign is
  // open, so one that ends during the battle still counts.
  const auto* campaign = call.tables.MissionStageCampaign.Item(start.mission_stage_campaign_id);
  const rules::MissionGains gains = rules::missionGains(call.tables, won, start.consume_type, campaign);
  const bool clear = sent.assessment_rank > Rank::eRankD;

  auto& treasures = body.m_mission_treasure.emplace();
  auto& clearRewards = body.m_mission_clear_reward.emplace();
  auto& unitRewards = body.m_unit_reward.emplace();
  auto& taught = body.get_skillblock_list.emplace();

  // The first tutorial may begin anew at any time, but what its lesson gives is given once. Who cleared it
  // before that was kept has got it too.
  if (missions.is_lesson && (missions.lesson || record->clear_cnt || !clear)) {
    if (missions.lesson) body = *missions.lesson;
    return;
  }
  auto& avatar = owned(player.u_avatar, party.avatar_no);
  // The row itself isn't used; the lookup refuses an avatar whose type the tables don't have
  // before anything is given. The lookup for each unit below does the same.
  known(call.tables.AvatarQelType, avatar.avatar_qel_type_id);
  addPlayerExp(call, gains.player_exp);
  giveOrPost(call, {.type = Table::eID_ResourceCategory::eDovin, .num = gains.dovin},
             say(call.tables, Text::GIFTBOX_SURPLUS));
  rules::addExp(call.tables, avatar, gains.unit_exp);
  growBlocks(call, avatar, gains.skillblock_exp);
  for (Unit* unit : unitsOf(call, party)) {
    known(call.tables.Unit, unit->unit_id);
    rules::addExp(call.tables, *unit, gains.unit_exp);
    befriend(call, *unit, gains.friendly, unitRewards);
    // After befriend, so the friendship that this mission brought already counts for the chance.
    if (clear) inspire(call, *unit, taught);
  }
  if (sent.spcard_flag && party.spcard_id) playCardOf(call, start.party_id, party.spcard_id);

  // The waves that were won in a lost mission pay as for rank C.
  const int rank = clear ? sent.assessment_rank : Rank::eRankC;
  // Who leaves the last battle doesn't make an isle drift on, and would find its chests for ever.
  if (clear || !driftsOn(call.tables, start.mission_id))
    for (const std::uint32_t wave : won)
      findTreasures(call, wave, rank, rules::treasureCount(start.consume_type, campaign), treasures);
  // Only gathers the rewards and updates the record; they are given below, together with those for
  // friendship.
  if (clear) rewardClear(call, *record, sent.assessment_rank, clearRewards);
  for (const auto& reward : clearRewards) giveOrPost(call, rewardOf(reward), reward.box_message);
  for (const auto& reward : unitRewards) giveOrPost(call, rewardOf(reward), reward.box_message);

  countResult(call, sent, deedLimitsOf(call.tables, missions, start.mission_id));

  if (missions.is_lesson) {
    // Only the first clear of a lesson gets this far. The awakenings are in call.brought and not
    // yet in the body, so they are added to let a repeat show them as well.
    missions.lesson = body;
    missions.lesson->awake_list = call.brought.awake_list;
    missions.lesson->awake_skillblock_list = call.brought.awake_skillblock_list;
  }
}

}  // namespace server
