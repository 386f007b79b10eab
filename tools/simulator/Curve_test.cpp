// The game's own missions, played on auto against the game's own server.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "protocol/Account.h"
#include "rules/AuraBoard.h"
#include "rules/Growth.h"
#include "rules/Missions.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Mission.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tables/rows/M_MissionWave.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tools/simulator/Halt.h"

namespace simulator {
namespace {

using namespace testing;
using Rank = Table::eM_MissionClearRewardResultRank;

// Each island holds six missions with ids in a row, and the sixth is its ruler's: 10011 to 10016,
// then 10017 to 10022, up to 10040. The loops below count on these ids having no gaps.
constexpr int firstLesson = 2, firstMission = 10011, firstRuler = 10016, thirdRuler = 10028,
              lastRuler = 10040, islandSize = 6;

// Built at the first call and shared by all tests here, so it's handed out as const.
const Campaign& campaign() {
  static const Campaign one;
  return one;
}

// How often each rank comes of so many battles; the first is held against the invariants too.
std::array<int, Rank::eRankS + 1> ranksOf(int mission_id, int difficulty, const Fighters& party,
                                          int battles) {
  // A rank is itself the index, hence the size of `eRankS + 1`. Ranks that never come up stay 0,
  // and the counts add up to `battles`.
  std::array<int, Rank::eRankS + 1> ranks{};
  for (int seed = 1; seed <= battles; ++seed) {
    Plan plan = campaign().plan(mission_id, difficulty, party, seed);
    // `checks` gives the fight a twin engine and has each turn's log replayed, so only seed 1 pays
    // for it.
    plan.checks = seed == 1;
    const Outcome outcome = fight(plan);
    EXPECT_EQ(outcome.fault, "") << "simulate --missions " << mission_id << " --difficulty " << difficulty;
    ++ranks[campaign().assess(plan, difficulty, outcome).rank];
  }
  return ranks;
}

// For ids from `firstMission` on. 10016, 10022 and 10040 all leave 2 when divided by 6, while
// 10017 leaves 3. Ids after `lastRuler` are no rulers, whatever they leave.
bool isRuler(int mission_id) {
  return mission_id <= lastRuler && mission_id % islandSize == firstRuler % islandSize;
}

// Somebody who makes the most of what the islands have given until this level. For levels beyond that,
// companions have awakened twice.
Fighters preparedParty(int level, const std::vector<int>& companions) {
  // An empty entry means that this party hasn't been made yet. The reference stays good while
  // other parties are added, since a map doesn't move its elements.
  static std::map<std::pair<int, std::vector<int>>, Fighters> known;
  Fighters& party = known[{level, companions}];
  if (!party.empty()) return party;
  // One journey with seed 1 serves all levels. It's played to the end at the first call, which
  // makes that call by far the slowest.
  static Traveller traveller(campaign(), 1);
  static const std::vector<server::Player> stops = [] {
    // The first stop is the player before any mission, and one more follows each win: 31 stops for
    // 30 missions. As the avatar's level rises along them, the first match below is the earliest.
    std::vector<server::Player> all{traveller.now()};
    for (std::uint16_t id = firstMission; id <= lastRuler; ++id) {
      win(campaign(), traveller, id);
      all.push_back(traveller.now());
    }
    return all;
  }();
  const gdTable& tables = campaign().tables();
  // Adds only the experience that is lacking, so whoever is already beyond the level keeps what
  // they have. `lv_type` picks the curve, as avatar and companions each have their own.
  const auto raise = [&](auto& one, int lv_type) {
    const std::uint64_t exp = rules::levelRow(tables, lv_type, level)->total_exp;
    if (exp > one.exp) rules::addExp(tables, one, exp - one.exp);
  };
  const auto stop = std::ranges::find_if(
      stops, [&](const server::Player& player) { return player.u_avatar.front().lv >= level; });
  // A copy, so the stops remain as they were for the next level or other companions.
  server::Player player = stop == stops.end() ? stops.back() : *stop;
  raise(player.u_avatar.front(), Table::eID_LvType::eLGCID_Avatar);
  // Puts new companions in place of all that the player owned. They start at the level of the
  // former first one, and the loop below raises them further.
  bring(tables, player, std::vector<std::uint16_t>(companions.begin(), companions.end()));
  for (auto& unit : player.u_unit) {
    const auto& row = *tables.Unit.Item(unit.unit_id);
    // Only for levels that no stop has reached. The cap goes up before `raise` hands out the
    // experience that needs the room.
    if (stop == stops.end()) unit.awake_cnt = 2, unit.lv_max += 2 * row.inc_lv_awake;
    raise(unit, row.lv_type);
  }
  // Preparing comes last, so that it can spend what the added levels brought. The assignment
  // through `party` also fills the cache.
  return party = traveller.party(prepared(tables, std::move(player)));
}

// Rulers and the hard way are for those who prepare.
bool isDangerous(int mission_id, int difficulty) { return difficulty == 2 || isRuler(mission_id); }
Fighters partyFor(int mission_id, int difficulty, int level, const std::vector<int>& companions) {
  return isDangerous(mission_id, difficulty) ? preparedParty(level, companions)
                                             : campaign().startingParty(level, companions);
}

// Fills the aura memory with any of the player's blocks, each at its first free place. Returns how many cells
// they cover, or 0 when one finds no place.
int layByChance(const server::Player& player, std::mt19937& chance) {
  const bsNetResCommonStatus& status = player.u_status;
  rules::AuraBoard board(status.am_width, status.am_length);
  // How many blocks of either kind may still be laid. `covered` counts cells, not blocks.
  int actives = status.a_skillblock_max, passives = status.p_skillblock_max, covered = 0;
  auto blocks = player.u_skill_block;
  std::ranges::shuffle(blocks, chance);
  for (const auto& block : blocks) {
    const std::uint16_t id = block.skillblock_id;
    const bool isActive =
        campaign().tables().SkillBlock.Item(id)->type == Table::eM_SkillBlockBlockType::eBlockType_Active;
    // The check uses up one place of the block's own kind. With two places for actives, the first
    // two see 2 and 1 and go on, and the third sees 0 and is skipped.
    if ((isActive ? actives : passives)-- <= 0) continue;
    const auto shape = rules::BlockShape::of(campaign().tables(), id);
    const auto cell = board.firstFit(shape);
    // One block without a place spoils the whole attempt, even if others already lie there. The
    // caller counts these zeros.
    if (!cell) return 0;
    board.set(id, shape, *cell);
    covered += static_cast<int>(shape.cells().size());
  }
  return covered;
}

// Three players go through the 30 missions in order with whatever party they have at the time,
// never prepared. Things are measured after each ruler, in more detail after the first, and once
// more at the end.
TEST(Curve, ANewPlayerCrossesTheFiveIslandsOnAuto) {
  for (std::uint32_t seed = 1; seed <= 3; ++seed) {
    SCOPED_TRACE(seed);
    Traveller traveller(campaign(), seed);
    // The number that the first ruler's count must exceed. Later it holds the count at the
    // previous ruler.
    std::size_t blocks = 2;
    for (std::uint16_t id = firstMission; id <= lastRuler; ++id) {
      bool isClear = false;
      // Rulers may take more tries, as this player prepares nothing.
      for (int tries = isRuler(id) ? 6 : 3; tries && !isClear; --tries) {
        if (id > thirdRuler) traveller.wait(TimeSpan::hours(1));  // until then the clock stands still
        isClear = traveller.play({id}, traveller.party()).has_value();
      }
      // Stops the test at once, since later missions would be played by somebody who couldn't have
      // got there.
      ASSERT_TRUE(isClear) << id;
      if (!isRuler(id)) continue;
      const server::Player player = traveller.now();
      // `exchange` gives back the old count and stores the new one, so each ruler must find more
      // blocks than the one before. The check for more than six below reads the stored count.
      EXPECT_GT(player.u_skill_block.size(), std::exchange(blocks, player.u_skill_block.size()));
      if (id != firstRuler) continue;
      EXPECT_EQ(ranksOf(lastRuler, 1, traveller.party(), 5)[Rank::eRankD], 5);

      // The aura memory is a puzzle by now: about half of all choices don't fit without a thought.
      EXPECT_EQ(player.u_status.a_skillblock_max + player.u_status.p_skillblock_max, 6);
      // More blocks than the six places, so that a player has to choose among them.
      EXPECT_GT(blocks, 6u);
      std::mt19937 chance(seed);
      // A thousand random layouts, where 0 stands for one that didn't fit. Between 251 and 749 of
      // them may fail.
      std::vector<int> covered(1000);
      for (int& cells : covered) cells = layByChance(player, chance);
      EXPECT_THAT(std::ranges::count(covered, 0), AllOf(Gt(250), Lt(750)));
      // The best of the random layouts must fill at least 21 cells, so chance alone can find a
      // good one.
      EXPECT_GE(std::ranges::max(covered), 21);
    }

    // The islands have given all that the trial ground asks for.
    const server::Player player = traveller.now();
    // With these 14 companions alone, `companionsFor` must find a full four for every trial.
    std::vector<int> owned;
    for (const auto& unit : player.u_unit) owned.push_back(unit.unit_id);
    EXPECT_THAT(owned, SizeIs(4 + 2 * 5));
    for (const auto& [mission_id, difficulty, level] : campaign().trials())
      EXPECT_THAT(campaign().companionsFor(mission_id, owned), SizeIs(4)) << mission_id;
    // Only conditions on battle power are tried here, with an empty second argument, because the
    // avatar's power is all that they're held against.
    for (const auto& condition : campaign().tables().MissionJoinConditions)
      if (condition.join_condition_type == Table::eM_MissionJoinConditionsJoinType::eBtlPow)
        EXPECT_TRUE(rules::holds(condition, {}, player.u_avatar.at(0).btl_power));
  }
}

// At most two of ten battles may end with D. Outside the dangerous missions at least six must
// bring B or A. S doesn't count towards these six, so a mission that has become too easy fails as
// well.
TEST(Curve, APartyOfTheLevelThatARowNamesWinsAndMostlyGetsBOrA) {
  ASSERT_FALSE(campaign().trials().empty());
  for (const auto& [mission_id, difficulty, level] : campaign().trials()) {
    SCOPED_TRACE(Message() << "mission " << mission_id << ", difficulty " << difficulty);
    // Most missions suit companion 8 better than whom the tutorial puts in that place.
    const auto companions = campaign().companionsFor(mission_id, {1, 2, 8, 11, 6, 3, 4, 12, 7, 14, 5, 10});
    // Dangerous missions get the prepared party, the others a starting party of the same level.
    const Fighters party = partyFor(mission_id, difficulty, level, companions);
    const auto ranks = ranksOf(mission_id, difficulty, party, 10);
    EXPECT_LE(ranks[Rank::eRankD], 2);
    if (!isDangerous(mission_id, difficulty)) EXPECT_GT(ranks[Rank::eRankB] + ranks[Rank::eRankA], 5);
  }
}

// The counterpart of the test above: a starting party has the right level but no preparation, and
// has to lose often enough.
TEST(Curve, RulersAndTheLastIslandsHardWayAskForMoreThanLevels) {
  // Counts the battles that end with D. The level comes from the mission's own row, which has one
  // for hard and one for the normal way.
  const auto losses = [](int mission_id, int difficulty, int battles) {
    const auto& row = *campaign().tables().Mission.Item(mission_id);
    const Fighters party = campaign().startingParty(difficulty == 2 ? row.play_index_hard : row.play_index);
    return ranksOf(mission_id, difficulty, party, battles)[Rank::eRankD];
  };
  // The first ruler is mild to those whom the tutorial leaves together.
  for (int id = firstRuler + islandSize; id <= lastRuler; id += islandSize)
    EXPECT_GT(losses(id, 1, 40), 1) << id;
  // The last six missions, 10035 to 10040. On hard at least six of ten battles must be lost.
  for (int id = lastRuler - islandSize + 1; id <= lastRuler; ++id) EXPECT_GT(losses(id, 2, 10), 5) << id;
}

// One S within ten seeds is enough, as this asks whether it can be reached and not how often.
// Level 55 is used for every trial, whatever level its row names.
TEST(Curve, AStrongPartyCanGetSEverywhere) {
  for (const auto& [mission_id, difficulty, level] : campaign().trials()) {
    const auto companions = campaign().companionsFor(mission_id, {10, 5, 2, 1, 7, 6, 3, 4, 14, 8, 12, 11});
    const Fighters party = partyFor(mission_id, difficulty, 55, companions);
    bool hasS = false;
    // Stops at the first S, so only a mission that never gives one costs all ten battles.
    for (int seed = 1; seed <= 10 && !hasS; ++seed) {
      const Plan plan = campaign().plan(mission_id, difficulty, party, seed);
      hasS = campaign().assess(plan, difficulty, fight(plan)).rank == Rank::eRankS;
    }
    EXPECT_TRUE(hasS) << "mission " << mission_id << ", difficulty " << difficulty;
  }
}

TEST(Curve, ANewPlayerAlwaysWinsTheLessons) {
  // Level 1 and 30 battles for each lesson, of which not a single one may end with D.
  for (const int lesson : {firstLesson, 3})
    EXPECT_EQ(ranksOf(lesson, 1, campaign().startingParty(1), 30)[Rank::eRankD], 0) << "mission " << lesson;
}

TEST(Curve, TheFirstLessonIsFreeDuringTheTutorialAndBringsALevelAndTreasures) {
  Traveller traveller(campaign(), 1);
  const auto reach = [&](std::uint8_t step) {
    traveller.change([&](server::Call& call) { call.player.tutorial_init = step; });
  };
  // Really starts the mission, so every call spends what it measures. Both kinds of stamina are
  // added up, so it doesn't matter from which of them the price is taken.
  const auto costOf = [&](std::uint16_t mission_id) {
    const auto before = traveller.now().u_status;
    traveller.start({mission_id});
    const auto after = traveller.now().u_status;
    return before.stamina + before.stamina_over - after.stamina - after.stamina_over;
  };
  reach(6);
  EXPECT_EQ(costOf(firstLesson), 0u);
  EXPECT_GT(costOf(firstMission), 0u);

  // `value()` throws if the battle is lost, which ends the test before the checks on its rewards.
  const auto paid = traveller.play({firstLesson}, traveller.party()).value();
  EXPECT_EQ(traveller.now().u_avatar.at(0).lv, 2);
  const auto inWave = [](int wave) { return Field(&bsNetResCommonMissionTreasure::wave, wave); };
  // Exactly two treasures, the first from wave 1 and the second from wave 2.
  EXPECT_THAT(*paid.m_mission_treasure, ElementsAre(inWave(1), inWave(2)));

  reach(PlayerTutorialRequestBody::FirstTutorialLastStep);
  EXPECT_GT(costOf(firstLesson), 0u);
}

// Goes through the tables alone, without any battle: each trial needs its full set of waves and a
// reward for every rank that has one.
TEST(Curve, EveryMissionHasItsWavesAndRewards) {
  const gdTable& tables = campaign().tables();
  std::set<int> categories;
  // Starts with the types of all treasures. The clear rewards of the trials add theirs below, and
  // together they must come to 11 different ones.
  for (const auto& treasure : tables.MissionTreasure) categories.insert(treasure.type);
  for (const auto& [mission_id, difficulty, level] : campaign().trials()) {
    SCOPED_TRACE(Message() << "mission " << mission_id << ", difficulty " << difficulty);
    int waves = 0;
    for (const auto& wave : tables.MissionWave) {
      if (wave.mission_id != mission_id || wave.difficulty != difficulty) continue;
      ++waves;
      EXPECT_LE(wave.mission_wave_id, UINT16_MAX);
      // The mark of the last wave has to be on the wave whose number equals the mission's count,
      // and on no other.
      EXPECT_EQ(wave.last_wave_type != 0, wave.wave_num == tables.Mission.Item(mission_id)->wave);
      EXPECT_TRUE(wave.get_unit_exp && wave.result_reward_grp_id_c && wave.bgm);
    }
    // Holds the number of rows found against the mission's own count, so a lacking or surplus wave
    // shows up.
    EXPECT_EQ(waves, tables.Mission.Item(mission_id)->wave);

    std::set<int> rewarded;
    for (const auto& reward : tables.MissionClearReward) {
      if (reward.mission_id != mission_id || reward.difficulty != difficulty) continue;
      categories.insert(reward.type);
      // Rewards that take more than one clear are left out, so each rank must have one that comes
      // with the first clear. The set sorts them, hence the fixed order below.
      if (reward.clear_cnt <= 1) rewarded.insert(reward.assessment_rank);
    }
    EXPECT_THAT(rewarded,
                ElementsAre(Rank::eClearCount, Rank::eRankC, Rank::eRankB, Rank::eRankA, Rank::eRankS));
  }
  EXPECT_THAT(categories, SizeIs(11));
}

}  // namespace
}  // namespace simulator
