/*
 * Turns the statistics of a battle into points and the points into a rank. missionScore weights
 * the statistics by the columns of the assessment row, gathers them in five groups, and compares
 * the party's groups with those of the enemies. Points for turns, commands, critical hits,
 * finishes and falls come on top, and the sum is clamped before it becomes a whole number.
 * clearRank then holds that number against the thresholds of the same row.
 */
#include "entities/MissionScore.h"

#include <algorithm>
#include <array>

#include "entities/gdValues.h"

namespace {

using Assessment = Table::M_MissionAssessmentRow;
using Column = std::uint16_t Assessment::*;
using enum btl::EAggregateIndex;

// The groups index the array of sums in missionScore. Groups is their number and must stay last.
enum Group { Dealt, Taken, Penalty, Inflicted, Suffered, Groups };

// Sums are in single precision, so the order counts. The columns are thousandths.
constexpr struct {
  btl::EAggregateIndex statistic;
  Column column;
  Group group;
} terms[] = {
    {ePartyTotalHit_Stone, &Assessment::fist_dmg, Dealt},
    {ePartyTotalHit_Scissors, &Assessment::finger_dmg, Dealt},
    {ePartyTotalHit_Paper, &Assessment::palm_dmg, Dealt},
    {ePartyTotalHit_Nothing, &Assessment::non_dmg, Dealt},
    {ePartyTotalDamage_Stone, &Assessment::fist_the_dmg, Taken},
    {ePartyTotalDamage_Scissors, &Assessment::finger_the_dmg, Taken},
    {ePartyTotalDamage_Paper, &Assessment::palm_the_dmg, Taken},
    {ePartyTotalDamage_Nothing, &Assessment::non_the_dmg, Taken},
    {ePartyTotalDamage_NormalAttack, &Assessment::atk_the_dmg, Penalty},
    {ePartyTotalDamage_SkillAttack, &Assessment::skill_atk_the_dmg, Penalty},
    {ePartyTotalDamage_Etc, &Assessment::sp_atk_the_dmg, Penalty},
    {ePartyTotalTurn_DeadlyPoison, &Assessment::poison_add_turn, Inflicted},
    {ePartyTotalTurn_Curse, &Assessment::curse_add_turn, Inflicted},
    {ePartyTotalTurn_Sleep, &Assessment::sleep_add_turn, Inflicted},
    {ePartyTotalTurn_Paralysis, &Assessment::paralysis_add_turn, Inflicted},
    {ePartyTotalTurn_Confusion, &Assessment::confusion_add_turn, Inflicted},
    {ePartyTotalTurn_Charm, &Assessment::fascination_add_turn, Inflicted},
    {ePartyTotalTurn_Darkness, &Assessment::darkness_add_turn, Inflicted},
    {ePartyTotalTurn_Hyposthenia, &Assessment::weakness_add_turn, Inflicted},
    {ePartyTotalTurn_ForcedVosk, &Assessment::umbrel_add_turn, Inflicted},
    {ePartyTotalTurn_GetDeadlyPoison, &Assessment::poison_the_turn, Suffered},
    {ePartyTotalTurn_GetCurse, &Assessment::curse_the_turn, Suffered},
    {ePartyTotalTurn_GetSleep, &Assessment::sleep_the_turn, Suffered},
    {ePartyTotalTurn_GetParalysis, &Assessment::paralysis_the_turn, Suffered},
    {ePartyTotalTurn_GetConfusion, &Assessment::confusion_the_turn, Suffered},
    {ePartyTotalTurn_GetCharm, &Assessment::fascination_the_turn, Suffered},
    {ePartyTotalTurn_GetDarkness, &Assessment::darkness_the_turn, Suffered},
    {ePartyTotalTurn_GetHyposthenia, &Assessment::weakness_the_turn, Suffered},
    {ePartyTotalTurn_GetForcedVosk, &Assessment::umbrel_the_turn, Suffered},
};

// Each for three kinds of Qel.
constexpr std::array<Column, 6> qelColumns = {&Assessment::enha_unit_dmg, &Assessment::trans_unit_dmg,
                                              &Assessment::emit_unit_dmg, &Assessment::conj_unit_dmg,
                                              &Assessment::mani_unit_dmg, &Assessment::spec_unit_dmg};

// 16 hits at 500 thousandths count 8.
float weighted(int count, std::uint16_t thousandths) {
  return static_cast<float>(count) * (static_cast<float>(thousandths) / 1000);
}

// Full marks when the enemies did nothing, none when they did as much as the party.
float lead(std::uint32_t fullMarks, float ours, float theirs) {
  // The test for ours also keeps the division from a zero. A party that did nothing gets no
  // points, even if the enemies did nothing either.
  return ours > 0 ? static_cast<float>(fullMarks) * std::clamp((ours - theirs) / ours, 0.f, 1.f) : 0;
}

// The percentage is cut to a whole number before it is compared, so 309 turns of 1000 are 30 and
// still in the first band. With a limit of 0 there is nothing to divide by: any turn at all falls
// into the last band, and none into the first.
float turnScore(const Assessment& row, int turn, int limit) {
  if (limit == 0) return turn > 0 ? row.turn_100_clear_pt : row.turn_30_clear_pt;
  // 64 bits hold the result even for a huge number of turns against a limit of 1.
  const auto percent = static_cast<std::int64_t>(static_cast<float>(turn) / static_cast<float>(limit) * 100);
  return percent <= 30   ? row.turn_30_clear_pt
         : percent <= 50 ? row.turn_50_clear_pt
         : percent <= 70 ? row.turn_70_clear_pt
                         : row.turn_100_clear_pt;
}

}  // namespace

int missionScore(const Assessment& row, int turnLimit, const btl::SAggregate& own,
                 std::span<const QelHits> party) {
  std::array<float, Groups> sum{};
  for (const auto& term : terms) sum[term.group] += weighted(own[term.statistic], row.*term.column);

  // The hits are summed for each kind of Qel first and join the damage dealt afterwards. Adding
  // them directly would change the order of the float additions, and with it perhaps the last
  // digit.
  std::array<float, qelColumns.size()> byQel{};
  // Three types in a row share a column: 7 to 9 give index 2, emit_unit_dmg. The test of the range
  // comes first because other types would index outside the array.
  for (const auto& [type, hits] : party)
    if (type >= 1 && type <= 18) byQel[(type - 1) / 3] += weighted(hits, row.*qelColumns[(type - 1) / 3]);
  for (const float hits : byQel) sum[Dealt] += hits;

  const auto count = [&](btl::EAggregateIndex statistic, std::int64_t points = 1) {
    // The product is formed in 64 bits and rounded once, when it becomes a float.
    return static_cast<float>(own[statistic] * points);
  };
  float score = turnScore(row, own[eClearTurn], turnLimit);
  // The penalty can use up the points for damage but no others. With 200 points and a penalty of
  // 10.25 there remain 189.75.
  if (sum[Dealt] > 0) score += std::max(0.f, lead(row.add_dmg_pt, sum[Dealt], sum[Taken]) - sum[Penalty]);
  score += lead(row.add_status_ailment_pt, sum[Inflicted], sum[Suffered]);
  score += lead(row.add_cmd_pt, count(ePartyCommand_Ally), count(ePartyCommand_Enemy));
  score += count(ePartyCritical, row.critical_pt);
  score += count(ePartySkillFinish, row.skill_finish_pt);
  score -= count(ePartyDead, row.unit_death_pt);
  // The clamp must come before the cast, since a float outside the range of int has no defined
  // result. The fraction is cut off.
  return static_cast<int>(std::clamp(score, 0.f, 2e9f));
}

std::uint8_t clearRank(const Assessment& row, int score) {
  // In 64 bits a negative score stays below the points; compared as unsigned it would seem huge.
  const auto reaches = [&](std::uint32_t points) { return std::int64_t{score} >= points; };
  return reaches(row.rank_s_pt)   ? EMissionClearRank::eRankS
         : reaches(row.rank_a_pt) ? EMissionClearRank::eRankA
         : reaches(row.rank_b_pt) ? EMissionClearRank::eRankB
                                  : EMissionClearRank::eRankC;
}
