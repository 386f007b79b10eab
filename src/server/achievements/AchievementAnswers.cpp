// Achievements: rewards for what the play record has counted, for good, in a day or in a week.
#include "server/achievements/AchievementAnswers.h"

#include <set>

#include "protocol/Home.h"
#include "server/Rewards.h"
#include "server/account/PlayRecord.h"
#include "server/items/GiftBoxAnswers.h"

namespace server {
namespace {

using GoalType = AchievementGetRequestBody::Type;

// Is itself the reward it hands out, so a goal can be passed straight to post. In a group,
// judge_value is the number of items that must be complete.
struct Goal : bsNetResCommonReward {
  std::uint16_t id = 0;
  std::string judge_column;  // none for a group, which counts its completed items
  std::uint32_t judge_value = 0;
  std::string description;
  std::uint16_t disp_cond_id = 0;  // a main one is listed once this one has been collected
  RECORD_EXTENDS(Goal, bsNetResCommonReward, id, judge_column, judge_value, description, disp_cond_id)
};
struct GoalGroup : Goal {
  std::vector<Goal> items;
  RECORD_EXTENDS(GoalGroup, Goal, items)
};

struct Goals {
  std::vector<Goal> main_achievements;
  // The one in force is picked by its position, so adding, removing or reordering groups also
  // changes which one is on at present.
  std::vector<GoalGroup> daily_achievements, weekly_achievements;  // the groups take turns
  std::string achievement_message, late_achievement_message;       // in the gift box
  RECORD(Goals, main_achievements, daily_achievements, weekly_achievements, achievement_message,
         late_achievement_message)

  void check(const gdTable& tables) const {
    const auto demand = [](bool right, const Goal& goal, const std::string& fault) {
      if (!right) throw std::runtime_error("achievement " + std::to_string(goal.id) + ": " + fault);
    };
    // An id of 0 or one already in the set fails at the insert. A target of 0 is refused because
    // it would be complete from the start.
    const auto checkGoal = [&](const Goal& goal, std::set<int>& ids) {
      demand(goal.id && ids.insert(goal.id).second, goal, "it needs an id of its own");
      demand(goal.judge_value && !goal.description.empty(), goal, "it needs a target and a text");
      demand(goal.num && canBeGiven(tables, goal), goal, "there is no such reward");
    };
    // The goal to follow must stand earlier in the list. This is tested before checkGoal adds the
    // goal's own id, so a goal cannot follow itself.
    const auto checkItem = [&](const Goal& goal, std::set<int>& ids) {
      demand(!goal.disp_cond_id || ids.contains(goal.disp_cond_id), goal, "it follows none before it");
      checkGoal(goal, ids);
      // Built just for its check: an unknown column throws here instead of later, when a player's
      // goals are read.
      static_cast<void>(Counter(goal.judge_column));
    };
    for (std::set<int> ids; const Goal& goal : main_achievements) checkItem(goal, ids);
    // Each period has its own sets, and these span all its groups: two daily items may not share
    // an id even in different groups, but a daily and a weekly one may.
    for (const auto* groups : {&daily_achievements, &weekly_achievements})
      for (std::set<int> groupIds, itemIds; const GoalGroup& group : *groups) {
        checkGoal(group, groupIds);
        // With 3 items and a target of 4 the group could never be completed.
        demand(group.judge_value <= group.items.size(), group, "the group has too few items");
        for (const Goal& item : group.items) checkItem(item, itemIds);
      }
  }
};

// How a player stands with one of them.
struct Standing {
  GoalType type;
  // Points into the content, or to a group there through its base, so a standing must not outlive
  // it.
  const Goal* goal;
  std::uint16_t group_id;
  // The counter's value, or for a group the number of its complete items.
  std::uint32_t progress;
  bool isCollected;

  bool isComplete() const { return progress >= goal->judge_value; }
  bool isReady() const { return isComplete() && !isCollected; }
};

// Ids are unique only within a type, so both are compared.
bool hasCollected(const Call& call, GoalType type, std::uint16_t id) {
  return std::ranges::any_of(call.own<Achieved>().collected,
                             [&](const auto& got) { return got.type == type && got.id == id; });
}

// The types of a period's group and of its items.
std::pair<GoalType, GoalType> goalTypesOf(Period period) {
  // The Limit types stand for the weekly goals.
  return period == Period::Daily ? std::pair(GoalType::TypeDailyGrp, GoalType::TypeDaily)
                                 : std::pair(GoalType::TypeLimitGrp, GoalType::TypeLimit);
}

// Those of the record's day or week.
std::vector<Standing> standingsIn(const Call& call, Period period, const PlayRecord& record) {
  const Goals& goals = call.content<Goals>();
  const bool daily = period == Period::Daily;
  const auto& groups = daily ? goals.daily_achievements : goals.weekly_achievements;
  // The remainder below would otherwise divide by zero.
  if (groups.empty()) return {};
  // With 3 groups, turn 10 gives index 1 and turn 11 index 2. The record's day decides, not the
  // present time, so that closing a period still finds the group that was on in it.
  const GoalGroup& group = groups[turnOf(period, record.day) % std::ssize(groups)];
  const auto [groupType, itemType] = goalTypesOf(period);

  // The group goes in first with a progress of 0, which the loop raises as it meets complete
  // items.
  std::vector<Standing> all{{groupType, &group, group.id, 0, hasCollected(call, groupType, group.id)}};
  for (const Goal& item : group.items) {
    const std::uint32_t progress = Counter(item.judge_column).of(daily ? record.of_day : record.of_week);
    all.push_back({itemType, &item, group.id, progress, hasCollected(call, itemType, item.id)});
    // A complete item adds 1. front is fetched anew each time, since push_back may have moved the
    // elements.
    all.front().progress += all.back().isComplete();
  }
  return all;
}

std::vector<Standing> listedGoals(Call& call) {
  // Must come first: it may close a day or week, which clears counts and removes collected entries
  // that the standings below are read from.
  const PlayRecord& record = currentRecord(call);
  std::vector<Standing> all;
  // A goal whose disp_cond_id is 12 stays out until 12 has been collected, and until then
  // AchievementGet does not find it either.
  for (const Goal& goal : call.content<Goals>().main_achievements)
    if (!goal.disp_cond_id || hasCollected(call, GoalType::TypeMain, goal.disp_cond_id))
      all.push_back({GoalType::TypeMain, &goal, 0, Counter(goal.judge_column).of(record.u_play_main),
                     hasCollected(call, GoalType::TypeMain, goal.id)});
  for (const Period period : {Period::Daily, Period::Weekly})
    std::ranges::copy(standingsIn(call, period, record), std::back_inserter(all));
  return all;
}

// All five lists, whole.
void tellGoals(Call& call, auto& body) {
  // Each list is created even when nothing goes into it, so a period without groups is sent as an
  // empty list.
  auto& main = body.m_achievement_main.emplace();
  auto& limitGroups = body.m_achievement_limit_grp.emplace();
  auto& limits = body.m_achievement_limit.emplace();
  auto& dailyGroups = body.m_achievement_daily_grp.emplace();
  auto& dailies = body.m_achievement_daily.emplace();
  for (const Standing& standing : listedGoals(call)) {
    const Goal& goal = *standing.goal;
    const bsNetResCommonAchievementBase base{goal,
                                             goal.description,
                                             goal.judge_value,
                                             standing.progress,
                                             standing.isComplete(),
                                             standing.isCollected};
    // These spans follow the present time while the groups follow the record's day. Both agree
    // because listedGoals has just brought the record up to date.
    const auto from = [&](Period period) { return startOf(period, call.now); };
    const auto to = [&](Period period) { return endOf(period, call.now); };
    switch (standing.type) {
      case GoalType::TypeMain:
        main.push_back({base, goal.id, goal.judge_column, 0, goal.disp_cond_id, from(Period::Always),
                        to(Period::Always)});
        break;
      case GoalType::TypeLimitGrp:
        limitGroups.push_back({base, goal.id, from(Period::Weekly), to(Period::Weekly)});
        break;
      case GoalType::TypeLimit:
        limits.push_back({base, goal.id, standing.group_id});
        break;
      case GoalType::TypeDailyGrp:
        dailyGroups.push_back({base, goal.id, from(Period::Daily), to(Period::Daily)});
        break;
      case GoalType::TypeDaily:
        dailies.push_back({base, goal.id, standing.group_id, goal.judge_column});
        break;
    }
  }
}

}  // namespace

void closeAchievements(Call& call, Period period, const PlayRecord& record) {
  // The standings are taken while the collected entries are still there; after the erase below,
  // rewards already fetched would look ready and be posted again.
  for (const Standing& standing : standingsIn(call, period, record))
    if (standing.isReady()) post(call, *standing.goal, call.content<Goals>().late_achievement_message);
  const auto types = goalTypesOf(period);
  // Frees the ids for the next time the group comes round. Main goals and those of the other
  // period stay collected.
  std::erase_if(call.own<Achieved>().collected,
                [&](const auto& got) { return got.type == types.first || got.type == types.second; });
}

ANSWER(AchievementList) { tellGoals(call, body); }

ANSWER(AchievementGet) {
  // Collecting works with up to 199 gifts in the box and is refused from 200 on. Late rewards in
  // closeAchievements are posted without this test.
  constexpr std::size_t fullBox = 200;
  const std::vector<Standing> listed = listedGoals(call);
  const auto standing = std::ranges::find_if(
      listed, [&](const Standing& one) { return one.type == sent.type && one.goal->id == sent.id; });
  // A goal that is unknown, not listed now, incomplete or already collected gives the same
  // conflict. The test against end has to come before the dereference.
  require(standing != listed.end() && standing->isReady(), eStatusCodeTable::SC_Conflict);
  require(call.own<GiftBox>().u_box.size() < fullBox, eStatusCodeTable::SC_ExceedBoxLimit);
  post(call, *standing->goal, call.content<Goals>().achievement_message);
  // The request itself is kept, as it carries the type and id that hasCollected looks for.
  call.own<Achieved>().collected.push_back(sent);
  // Reads the standings afresh, because listed is from before the collection: the goal now shows
  // as collected, and main goals that waited for it appear.
  tellGoals(call, body);
}

ALSO(BaseInterval) {
  // Groups count beside their items. Asking for the count also closes a day or week that is over,
  // since listedGoals brings the record up to date.
  body.achievement_count =
      static_cast<std::uint16_t>(std::ranges::count_if(listedGoals(call), &Standing::isReady));
}

}  // namespace server
