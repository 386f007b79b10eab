/*
 * Turns the result of a guild battle into plain data for the records: the player's scores and
 * goals, one entry for each type of award, and the ladder. GvGRecordInfo::Of has helpers reckon
 * the scores and each award, and fills the ladder itself. The two ids serve to mark entries as the
 * player's own or their guild's, and to choose who is named for a shared award.
 */
#include "game/guild_battle/result/GvGRecordInfo.h"

#include "protocol/common/GuildRecords.h"
#include "tables/gdTable.h"
#include "tables/ids/ShortNames.h"

namespace {

GvGRecordScoreInfo recordScoreOf(const bsNetResCommonBtlResult& result) {
  const auto& figures = result.mg_gvg_btl_result_score;
  // Two figures change their name on the way: defense_score becomes Hate, and command_score
  // becomes SkillHit.
  GvGRecordScoreInfo score{.EnemyKilled = figures.defeat_score,
                           .Damage = figures.damage_score,
                           .Recovery = figures.heal_score,
                           .Support = figures.support_score,
                           .Hate = figures.defense_score,
                           .SkillHit = figures.command_score,
                           .SpecialCardPoint = figures.spcard_score};
  // A count is cut to its target: 5 of 9 stays 5, but 2 of 1 becomes 1. Both stay 0 if the result
  // has no goal with this key.
  const auto take = [&](std::string_view key, std::uint32_t& count, std::uint32_t& target) {
    for (const auto& goal : result.mg_gvg_btl_result_goal)
      if (goal.goal == key) count = std::min(goal.clear_cnt, goal.goal_cnt), target = goal.goal_cnt;
  };
  take("join", score.CommandCount, score.CommandTarget);
  take("join_aggressive", score.FrontCommandCount, score.FrontCommandTarget);
  take("skill", score.SkillCount, score.SkillTarget);
  return score;
}

// Of several holders the player is shown, or else the first of their guild.
GvGRecordMvpInfo recordMvpOf(const bsNetResCommonBtlResult& result, int type, std::uint64_t player_id,
                             std::uint64_t guild_id) {
  // In the order of MvpTypeEnum, which starts at 1, so type 1 is keys[0]. A new type needs its key
  // at the same place.
  constexpr std::string_view keys[] = {"best_finisher",  "best_attacker", "best_healer",
                                       "best_supporter", "best_blocker",  "best_challenger"};
  // A copy, since the other awards are erased from it.
  auto holders = result.mg_gvg_btl_result_award;
  std::erase_if(holders, [&](const auto& holder) { return holder.award != keys[type - 1]; });
  // This must come before max_element, which has nothing to point to in an empty list.
  if (holders.empty())
    return {.Type = type, .Name = gdTable::GetString(Text::GRESULT_NonePerson), .NonePerson = true};
  // Pairs compare the player first, then the guild. Among equals max_element takes the first, so
  // if nobody of the guild holds the award, its first holder is shown.
  const auto& shown = *std::ranges::max_element(holders, {}, [&](const auto& holder) {
    return std::pair(holder.player_id == player_id, holder.guild_id == guild_id);
  });
  return {type,
          shown.name,
          shown.player_id == player_id,
          shown.guild_id == guild_id,
          shown.award_score,
          static_cast<int>(holders.size())};
}

}  // namespace

GvGRecordInfo GvGRecordInfo::Of(const bsNetResCommonBtlResult& result, std::uint64_t player_id,
                                std::uint64_t guild_id) {
  GvGRecordInfo info{recordScoreOf(result)};
  // Types that nobody holds get an entry too, so the entry at index i has type i + 1.
  for (int type = GvGRecordMvpInfo::MTE_Killer; type < GvGRecordMvpInfo::MTE_Max; ++type)
    info.Mvp.push_back(recordMvpOf(result, type, player_id, guild_id));
  for (const auto& rung : result.mg_gvg_btl_result_rank)
    info.Ladder.push_back(
        {rung.name, rung.player_id == player_id, rung.guild_id == guild_id, rung.get_guild_pt, rung.rank});
  // Fighters of equal rank stay in the order of the result.
  std::ranges::stable_sort(info.Ladder, {}, &GvGRecordLadderInfo::Rank);
  return info;
}
