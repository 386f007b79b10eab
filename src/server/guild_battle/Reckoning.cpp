/*
 * Turns the raw statistics of a finished guild battle into scores, places, awards and guild
 * points, pays the fighters, and builds the answer a player reads. The battle's record is the
 * shared state: reckon writes the derived values into it, and the paying and answering functions
 * read them, so reckon has to run first. One helper picks the reward rows for both the amounts
 * told and the gifts posted, which keeps the two in step.
 */
#include "server/guild_battle/Reckoning.h"

#include "server/Rewards.h"
#include "server/account/PlayRecord.h"
#include "server/guild/Guilds.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_GVGRankPt.h"

namespace server {
namespace {

using Statistic = btl::EAggregateIndex;
using BattleResult = bsNetResCommonBtlResult;
using RecordedFighter = GuildBattleRecord::Fighter;
using RankPoints = Table::M_GVGRankPtRow;

// The outer struct mirrors the content's JSON, where the weights sit under figure_weights.
struct FigureWeights {
  struct Weights {
    std::uint32_t falls = 1, damage = 1, healing = 1, support = 1, drawn = 1, skills = 1, cards = 1;
    RECORD(Weights, falls, damage, healing, support, drawn, skills, cards)
  } figure_weights;
  RECORD(FigureWeights, figure_weights)
};

// Of one statistic, or of the neighbours from the first to the last.
std::uint64_t statisticOf(const RecordedFighter& fighter, Statistic first,
                          std::optional<Statistic> last = {}) {
  std::uint64_t sum = 0;
  // Both ends are included. A negative figure counts as 0, since in the unsigned sum it would
  // become a huge number. Figures 1, 0, 0 and 2 for the four skill commands add up to 3.
  for (Statistic i = first; i <= last.value_or(first); i = i + 1) sum += std::max(0, fighter.figures[i]);
  return sum;
}
std::uint64_t skillsUsedBy(const RecordedFighter& fighter) {
  return statisticOf(fighter, Statistic::ePlayerSkillCommand1, Statistic::ePlayerSkillCommand4);
}

// Each call of weigh stores one figure and adds it to total_score as well, so the total is the sum
// of the seven parts.
BattleResult::Score scoreOf(const RecordedFighter& fighter, const FigureWeights::Weights& weights) {
  using enum btl::EAggregateIndex;
  BattleResult::Score score;
  const auto weigh = [&](std::uint64_t statistic, std::uint32_t weight) {
    constexpr std::uint64_t most = 99'999'999;  // so that the sum has room
    // The cap applies twice: first to keep the product within 64 bits even at the largest weight,
    // then to keep the figure itself at 99,999,999 or less. Seven such figures make 699,999,993,
    // which fits the 32-bit total.
    const auto figure = static_cast<std::uint32_t>(std::min(std::min(statistic, most) * weight, most));
    score.total_score += figure;
    return figure;
  };
  score.defeat_score = weigh(statisticOf(fighter, ePlayerKills), weights.falls);
  score.damage_score = weigh(statisticOf(fighter, ePlayerTotalDamage), weights.damage);
  score.heal_score = weigh(statisticOf(fighter, ePlayerTotalRecovery), weights.healing);
  score.support_score = weigh(statisticOf(fighter, ePlayerBuffTurn, ePlayerBuffStatusTurn), weights.support);
  score.defense_score = weigh(statisticOf(fighter, ePlayerEnemyAttackCount), weights.drawn);
  score.command_score = weigh(skillsUsedBy(fighter), weights.skills);
  score.spcard_score = weigh(statisticOf(fighter, ePlayerSpecialCardCommand), weights.cards);
  return score;
}

// One award as data: the value fighters are compared by, the column of the class's row that pays
// for it, and the play counter it raises.
struct BattleAward {
  const char* key;
  std::uint32_t (*figure)(const RecordedFighter&);
  std::uint32_t RankPoints::*points;
  std::uint32_t Play::*counter;
};
// This is also the order of the awards in the answer. All but the last compare weighted scores, so
// a weight of 0 leaves such an award without a holder; the last reads the bare statistic.
constexpr BattleAward battleAwards[] = {
    {"best_finisher", [](const RecordedFighter& f) { return f.score.defeat_score; },
     &RankPoints::best_killer_pt, &Play::gvg_best_finisher},
    {"best_attacker", [](const RecordedFighter& f) { return f.score.damage_score; },
     &RankPoints::best_attaker_pt, &Play::gvg_best_attacker},
    {"best_healer", [](const RecordedFighter& f) { return f.score.heal_score; }, &RankPoints::best_healer_pt,
     &Play::gvg_best_healer},
    {"best_supporter", [](const RecordedFighter& f) { return f.score.support_score; },
     &RankPoints::best_supporter_pt, &Play::gvg_best_supporter},
    {"best_blocker", [](const RecordedFighter& f) { return f.score.defense_score; },
     &RankPoints::best_blocker_pt, &Play::gvg_best_blocker},
    {"best_challenger",
     [](const RecordedFighter& f) {
       return static_cast<std::uint32_t>(statisticOf(f, Statistic::ePlayerCommand_Forward));
     },
     &RankPoints::best_challenger_pt, &Play::gvg_best_challenger},
};

// All 0 for the corps.
RankPoints rankPointsOf(const gdTable& tables, std::uint16_t gvg_class_id) {
  for (const RankPoints& row : tables.GVGRankPt)
    if (row.gvg_class_id == gvg_class_id && gvg_class_id != Guild::corpsClass) return row;
  return {};
}

// Places count from 1. Place 1 reads all[0], place 26 the last entry, and place 27 and beyond earn
// 0.
std::uint32_t pointsOfPlace(const RankPoints& p, std::size_t place) {
  const std::uint16_t all[] = {p.pt1,  p.pt2,  p.pt3,  p.pt4,  p.pt5,  p.pt6,  p.pt7,  p.pt8,  p.pt9,
                               p.pt10, p.pt11, p.pt12, p.pt13, p.pt14, p.pt15, p.pt16, p.pt17, p.pt18,
                               p.pt19, p.pt20, p.pt21, p.pt22, p.pt23, p.pt24, p.pt25, p.pt26};
  return place <= std::size(all) ? all[place - 1] : 0;
}

// What each who entered for this team gets.
auto battleRewards(const gdTable& tables, const GuildBattleRecord& record, int team) {
  using Category = Table::eM_GVGClassRewardRewardType;
  // The rows for winning are added to those for entering, so a winner gets both. Unlike the
  // points, the corps isn't left out here.
  const std::uint16_t gvg_class_id = record.sides[team].guild.gvg_class_id;
  auto rows = classRewards(tables, gvg_class_id, Category::eBattleEntry);
  if (record.winner() == team)
    std::ranges::copy(classRewards(tables, gvg_class_id, Category::eBattleWin), std::back_inserter(rows));
  return rows;
}

void countGuildBattle(Call& call, const GuildBattleRecord& record, const RecordedFighter& fighter) {
  using enum btl::EAggregateIndex;
  constexpr std::pair<std::uint32_t Play::*, Statistic> deeds[] = {
      {&Play::gvg_skill_finish, ePlayerSkillFinish},    {&Play::gvg_max_dmg, ePlayerMaxDamage},
      {&Play::gvg_atk, ePlayerSkillAttackCommand},      {&Play::gvg_heal, ePlayerSkillRecoverCommand},
      {&Play::gvg_support, ePlayerSkillSupportCommand}, {&Play::gvg_cmd, ePlayerSkillCommandCommand},
      {&Play::gvg_extra, ePlayerSkillExtraCommand}};
  constexpr int countedPlaces = 5;

  count(call, &Play::gvg_btl_play);
  for (const auto& [counter, statistic] : deeds) count(call, counter, statisticOf(fighter, statistic));
  // The counter's name is built from the place: place 2 raises gvg_rank_2, and from place 6 on
  // nothing is raised.
  if (fighter.place <= countedPlaces) count(call, {"gvg_rank_", fighter.place});
  for (const BattleAward& award : battleAwards)
    for (const BattleResult::Award& held : record.awards)
      if (held.award == award.key && held.player_id == fighter.player.player_id) count(call, award.counter);
}

// Progress isn't cut off at the target: 7 commands against a target of 5 are told as 7.
std::vector<BattleResult::Goal> goalsOf(const RecordedFighter& fighter) {
  const auto goal = [](const char* key, std::uint16_t target, std::uint64_t done) {
    return BattleResult::Goal{key, target,
                              static_cast<std::uint16_t>(std::min<std::uint64_t>(done, UINT16_MAX))};
  };
  return {goal("join", 5, statisticOf(fighter, Statistic::ePlayerCommand)),
          goal("join_aggressive", 3, statisticOf(fighter, Statistic::ePlayerCommand_Forward)),
          goal("skill", 2, skillsUsedBy(fighter)),
          goal("defeat", 1, statisticOf(fighter, Statistic::ePlayerKills)),
          goal("online", 1, fighter.entered)};
}

// Without the awards, which are listed with points of their own: so who stands higher never has fewer.
std::uint32_t pointsOnLadder(const GuildBattleRecord& record, const RecordedFighter& fighter) {
  // reckon added the points of each award to this same sum, so taking them off can't go below 0.
  // Who has 140 with two awards of 50 shows 40.
  std::uint32_t points = fighter.score.contrib_guild_pt;
  for (const BattleResult::Award& held : record.awards)
    if (held.player_id == fighter.player.player_id) points -= held.get_guild_pt;
  return points;
}

std::vector<BattleResult::Rank> ladderOf(const GuildBattleRecord& record) {
  std::vector<BattleResult::Rank> ladder;
  for (const auto& side : record.sides)
    for (const RecordedFighter& fighter : side.fighters)
      ladder.push_back({.rank = fighter.place,
                        .guild_id = side.guild.guild_id,
                        .player_id = fighter.player.player_id,
                        .name = fighter.player.player_name,
                        .get_guild_pt = pointsOnLadder(record, fighter)});
  // Stable, so fighters who share a place keep the record's order, first side before second. Ranks
  // may repeat while seq moves on: 1, 2, 2, 4 with seq 1, 2, 3, 4.
  std::ranges::stable_sort(ladder, {}, &BattleResult::Rank::rank);
  for (std::uint8_t seq = 0; BattleResult::Rank & rung : ladder) rung.seq = ++seq;
  return ladder;
}

}  // namespace

// The pointers lead into the tables and are valid as long as those are. Table order is kept;
// without a match the list is empty.
std::vector<const Table::M_GVGClassRewardRow*> classRewards(const gdTable& tables, std::uint16_t gvg_class_id,
                                                            std::uint8_t category) {
  std::vector<const Table::M_GVGClassRewardRow*> rows;
  for (const auto& row : tables.GVGClassReward)
    if (row.gvg_class_id == gvg_class_id && row.category == category) rows.push_back(&row);
  return rows;
}

// Works in passes, as each needs the one before complete: places need every total, awards every
// score, and a side's sum needs places and awards. Scores are built anew, awards cleared and sums
// assigned, so reckoning a record again doesn't add anything twice.
void reckon(const Call& call, GuildBattleRecord& record) {
  // Holds a reference, so later passes write straight into the record, even through a const
  // binding. The lists of fighters mustn't change size while these entries are in use.
  struct Entry {
    RecordedFighter& fighter;
    int team;
  };
  std::vector<Entry> all;
  std::array<RankPoints, 2> points;
  for (const int team : {0, 1}) {
    points[team] = rankPointsOf(call.tables, record.sides[team].guild.gvg_class_id);
    for (RecordedFighter& fighter : record.sides[team].fighters) {
      fighter.score = scoreOf(fighter, call.content<FigureWeights>().figure_weights);
      all.push_back({fighter, team});
    }
  }

  for (const auto& [fighter, team] : all) {
    const auto isAhead = [sum = fighter.score.total_score](const Entry& other) {
      return other.fighter.score.total_score > sum;
    };
    // One more than the number of fighters, on both sides, with a higher total. Equal totals share
    // a place and the next is skipped: 2440, 1700, 1700 and 0 give 1, 2, 2 and 4.
    fighter.place = static_cast<std::uint8_t>(1 + std::ranges::count_if(all, isAhead));
    fighter.score.contrib_guild_pt = pointsOfPlace(points[team], fighter.place);
  }

  record.awards.clear();
  for (const BattleAward& award : battleAwards) {
    std::uint32_t best = 1;  // nobody holds an award for 0
    for (const Entry& entry : all) best = std::max(best, award.figure(entry.fighter));
    // Everyone who reaches the best figure holds the award and gets its full points; nothing is
    // split. seq tells the holders apart.
    for (std::uint8_t seq = 0; const auto& [fighter, team] : all) {
      if (award.figure(fighter) != best) continue;
      fighter.score.contrib_guild_pt += points[team].*award.points;
      record.awards.push_back({award.key, ++seq, record.sides[team].guild.guild_id, fighter.player.player_id,
                               fighter.player.player_name, points[team].*award.points, best});
    }
  }

  for (const int team : {0, 1}) {
    GuildBattleRecord::Side& side = record.sides[team];
    side.get_guild_pt = points[team].play_btl_pt;
    if (record.winner() == team)
      side.get_guild_pt += record.turn_over ? points[team].time_out_win_pt : points[team].time_in_win_pt;
    for (RecordedFighter& fighter : side.fighters) {
      // Comes before the check for entering: those who didn't enter get no reward, but their
      // points still count for the guild.
      side.get_guild_pt += fighter.score.contrib_guild_pt;
      if (!fighter.entered) continue;
      for (const auto* row : battleRewards(call.tables, record, team)) {
        // These amounts are for showing. Rewards of other kinds aren't listed in the score, but
        // payFighters posts them all the same.
        if (row->type == Table::eID_ResourceCategory::eRovarCoin) fighter.score.rovar_coin += row->num;
        if (row->type == Table::eID_ResourceCategory::eCardTicket) fighter.score.card_ticket += row->num;
      }
    }
  }
}

// Needs a record that reckon has filled. Nothing here marks it as paid, so it is to be called once
// for a record and team.
void payFighters(const Call& call, const GuildBattleRecord& record, int team) {
  for (const RecordedFighter& fighter : record.sides[team].fighters) {
    if (!fighter.entered) continue;
    Call own = call.as(fighter.player.player_id);
    for (const auto* row : battleRewards(call.tables, record, team))
      post(own, rewardOf(*row), row->box_message);
    countGuildBattle(own, record, fighter);
  }
}

bsNetResCommonBtlResult resultOf(const GuildBattleRecord& record, int team, std::uint64_t player_id) {
  const GuildBattleRecord::Side &own = record.sides[team], &other = record.sides[1 - team];
  const auto atLeast0 = [](std::int64_t value) {
    return static_cast<std::uint32_t>(std::max<std::int64_t>(0, value));
  };
  RecordedFighter asker;
  for (const RecordedFighter& fighter : own.fighters)
    if (fighter.player.player_id == player_id) asker = fighter;
  // damage is what the other side has lost, target_damage what this one has. With 1200 left of
  // 3000 that is 1800; a side at 2100 of 2000 would give -100 and is told as 0.
  return {.btl_op_date = record.start_date,
          .btl_ed_date = record.end_date,
          .damage = atLeast0(other.btl_pow_max - other.btl_pow),
          .gauge = atLeast0(own.btl_pow),
          .target_damage = atLeast0(own.btl_pow_max - own.btl_pow),
          .target_gauge = atLeast0(other.btl_pow),
          .get_guild_pt = own.get_guild_pt,
          .first_cmd_flag = record.firstTeam() == team,
          .mg_gvg_btl_result_score = asker.score,
          .mg_gvg_btl_result_goal = goalsOf(asker),
          .mg_gvg_btl_result_award = record.awards,
          .mg_gvg_btl_result_rank = ladderOf(record)};
}

}  // namespace server
