#include "data/gdAchievement.h"

#include "protocol/Achievement.h"

namespace {

bool complete(const auto& body) {
  return body.m_achievement_main && body.m_achievement_limit_grp && body.m_achievement_limit &&
         body.m_achievement_daily_grp && body.m_achievement_daily;
}

std::ptrdiff_t countReady(const auto& records) {
  return std::count_if(records.begin(), records.end(), [](auto& a) { return a.comp_flag && !a.get_flag; });
}

}  // namespace

gdAchievementBase* gdUserDataAchievement::GetAchievement(int type, std::uint16_t id) {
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

void gdUserDataAchievement::Reset(const AchievementListResultProtocol& reply) {
  const auto& body = reply.body;
  *this = {};
  if (!complete(body)) return;
  refill(Main, body.m_achievement_main, "achievement_main_id");
  refill(LimitGrp, body.m_achievement_limit_grp, "achievement_limit_grp_id");
  refill(Limit, body.m_achievement_limit, "achievement_limit_id");
  refill(DailyGrp, body.m_achievement_daily_grp, "achievement_daily_grp_id");
  refill(Daily, body.m_achievement_daily, "achievement_daily_id");
}

void gdUserDataAchievement::Update(const AchievementGetResultProtocol& reply) {
  const auto& body = reply.body;
  if (!complete(body)) return;
  update(Main, body.m_achievement_main);
  update(LimitGrp, body.m_achievement_limit_grp);
  update(Limit, body.m_achievement_limit);
  update(DailyGrp, body.m_achievement_daily_grp);
  update(Daily, body.m_achievement_daily);
}
