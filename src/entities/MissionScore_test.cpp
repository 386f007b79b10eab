/*
 * Checks missionScore and clearRank with rows whose few columns give sums that are easy to follow
 * by hand. scoreOf sets the named statistics and calls missionScore, so a case lists only what
 * matters to it. The row for the sums has no points for turns, which therefore add nothing there.
 */
#include "entities/MissionScore.h"

#include <gtest/gtest.h>

#include "entities/gdValues.h"

namespace {

using enum btl::EAggregateIndex;
using Row = Table::M_MissionAssessmentRow;
using Statistics = std::vector<std::pair<btl::EAggregateIndex, int>>;

int scoreOf(const Row& row, const Statistics& statistics, std::vector<QelHits> party = {}, int limit = 100) {
  btl::SAggregate own;
  for (const auto& [index, value] : statistics) own[index] = value;
  return missionScore(row, limit, own, party);
}

TEST(MissionScore, ABandOfTurnsHasItsUpperBound) {
  const Row row{.turn_30_clear_pt = 4, .turn_50_clear_pt = 3, .turn_70_clear_pt = 2, .turn_100_clear_pt = 1};
  // Each case is turn, limit and expected points. 309 of 1000 is cut to 30 percent and still earns
  // 4, while 31 of 100 earns 3. The last two have no limit.
  const int cases[][3] = {{3, 10, 4}, {309, 1000, 4}, {31, 100, 3}, {5, 10, 3}, {51, 100, 2},
                          {7, 10, 2}, {71, 100, 1},   {40, 30, 1},  {0, 0, 4},  {1, 0, 1}};
  for (const auto& [turn, limit, points] : cases)
    EXPECT_EQ(scoreOf(row, {{eClearTurn, turn}}, {}, limit), points) << turn << " of " << limit;
}

TEST(MissionScore, AddsUpAsWorkedOutByHand) {
  const Row row{.add_dmg_pt = 400,
                .add_status_ailment_pt = 80,
                .add_cmd_pt = 200,
                .critical_pt = 10,
                .skill_finish_pt = 15,
                .unit_death_pt = 60,
                .fist_dmg = 1000,
                .palm_dmg = 500,
                .mani_unit_dmg = 250,
                .emit_unit_dmg = 2000,
                .sleep_add_turn = 2000,
                .finger_the_dmg = 125,
                .curse_the_turn = 500,
                .skill_atk_the_dmg = 250};
  // 8 * 1 + 16 * 0.5 = 16.
  const Statistics hits = {{ePartyTotalHit_Stone, 8}, {ePartyTotalHit_Paper, 16}};  // they count 16
  // The first list is taken by value, so hits and hurt stay as they are for the next case.
  const auto with = [](Statistics first, const Statistics& more) {
    first.insert(first.end(), more.begin(), more.end());
    return first;
  };
  // 64 * 0.125 = 8, half of what was dealt, which leaves half of the 400 points.
  const Statistics hurt = with(hits, {{ePartyTotalDamage_Scissors, 64}});  // it counts 8
  // The Qel case deals 32 and takes 8, so it gets 400 * 24 / 32 = 300; type 10 adds nothing
  // because its column is 0. For ailments, (8 - 2) / 8 of 80 points is 60.
  const struct {
    const char* what;
    Statistics statistics;
    int score;
    std::vector<QelHits> party;
  } cases[] = {
      {"unhurt", hits, 400},
      {"hurt", hurt, 200},
      {"hits by Qel: 16 + 2 * (3 + 4) + 8 / 4", hurt, 300, {{7, 3}, {9, 4}, {13, 8}, {10, 50}}},
      {"no such Qel", hurt, 200, {{0, 9}, {19, 9}}},
      {"a penalty, cut off", with(hurt, {{ePartyTotalDamage_SkillAttack, 41}}), 189},
      {"a penalty takes only from damage",
       with(hurt, {{ePartyTotalDamage_SkillAttack, 9999}, {ePartyCritical, 2}}), 20},
      {"more taken than dealt", with(hits, {{ePartyTotalDamage_Scissors, 999}, {ePartySkillFinish, 1}}), 15},
      {"ailments: 8 against 2", {{ePartyTotalTurn_Sleep, 4}, {ePartyTotalTurn_GetCurse, 4}}, 60},
      {"ailments only suffered", {{ePartyTotalTurn_GetCurse, 4}, {ePartyCritical, 1}}, 10},
      {"commands", {{ePartyCommand_Ally, 8}, {ePartyCommand_Enemy, 6}}, 50},
      {"falls", with(hits, {{ePartyDead, 2}}), 280},
      {"never below 0", {{ePartyDead, 1}}, 0},
  };
  for (const auto& one : cases) EXPECT_EQ(scoreOf(row, one.statistics, one.party), one.score) << one.what;
}

TEST(MissionScore, ARankBeginsAtItsPoints) {
  const Row row{.rank_b_pt = 100, .rank_a_pt = 200, .rank_s_pt = 300};
  std::string ranks;
  // The rank picks its letter from the text, so a wrong rank shows up as a wrong letter in its
  // place.
  for (const int score : {0, 99, 100, 199, 200, 299, 300}) ranks += "NDCBAS"[clearRank(row, score)];
  EXPECT_EQ(ranks, "CCBBAAS");
}

}  // namespace
