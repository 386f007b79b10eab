/*
 * Keeps the five achievement lists in step with the server and counts the rewards that wait. A
 * full list replaces what is stored, while the reply to a received reward is merged into it and
 * then updates the count on the home screen's data.
 */
#include "data/gdAchievement.h"

#include "data/Received.h"
#include "data/gdHome.h"
#include "data/gdUserData.h"
#include "protocol/Achievement.h"

namespace {

// The five arrays are taken over together or not at all.
bool complete(const auto& body) {
  return body.m_achievement_main && body.m_achievement_limit_grp && body.m_achievement_limit &&
         body.m_achievement_daily_grp && body.m_achievement_daily;
}

// With three complete records of which one has its reward received, this gives 2.
std::ptrdiff_t countReady(const auto& records) {
  return std::count_if(records.begin(), records.end(), [](auto& a) { return a.comp_flag && !a.get_flag; });
}

}  // namespace

gdAchievementBase* gdUserDataAchievement::GetAchievement(int type, std::uint16_t id) {
  // The type chooses the list, since an id alone doesn't tell which one is meant.
  switch (type) {
    case AchievementGetRequestBody::TypeMain:
      return Main.find(id);
    case AchievementGetRequestBody::TypeLimitGrp:
      return LimitGrp.find(id);
    case AchievementGetRequestBody::TypeLimit:
      return Limit.find(id);
    case AchievementGetRequestBody::TypeDailyGrp:
      return DailyGrp.find(id);
    case AchievementGetRequestBody::TypeDaily:
      return Daily.find(id);
    default:
      return nullptr;
  }
}

std::uint16_t gdUserDataAchievement::CountReady() const {
  return static_cast<std::uint16_t>(countReady(Main) + countReady(LimitGrp) + countReady(Limit) +
                                    countReady(DailyGrp) + countReady(Daily));
}

RECEIVED(AchievementList, UpdateAchievementList) {
  const auto& body = reply.body;
  // The old lists are emptied before the check, so an incomplete reply leaves no achievements.
  gdUserDataAchievement& all = gdUserData::Achievement() = {};
  if (!complete(body)) return;
  refill(all.Main, body.m_achievement_main, "achievement_main_id");
  refill(all.LimitGrp, body.m_achievement_limit_grp, "achievement_limit_grp_id");
  refill(all.Limit, body.m_achievement_limit, "achievement_limit_id");
  refill(all.DailyGrp, body.m_achievement_daily_grp, "achievement_daily_grp_id");
  refill(all.Daily, body.m_achievement_daily, "achievement_daily_id");
}

RECEIVED(AchievementGet, UpdateAchievementGet) {
  const auto& body = reply.body;
  gdUserDataAchievement& all = gdUserData::Achievement();
  gdUserData::Home().UpdateBox(body.box_hash, body.box_count);
  // Unlike above, an incomplete reply leaves the stored records as they are.
  if (complete(body)) {
    update(all.Main, body.m_achievement_main);
    update(all.LimitGrp, body.m_achievement_limit_grp);
    update(all.Limit, body.m_achievement_limit);
    update(all.DailyGrp, body.m_achievement_daily_grp);
    update(all.Daily, body.m_achievement_daily);
  }
  // This comes after the merge, so the records of the reply can't undo the flag, and before the
  // count, which would otherwise include this reward.
  if (gdAchievementBase* got = all.GetAchievement(sent.type, sent.id)) got->get_flag = true;
  gdUserData::Home().AchievementCount = all.CountReady();
}
