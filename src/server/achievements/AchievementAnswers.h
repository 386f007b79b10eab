#pragma once
#include "protocol/Achievement.h"
#include "server/Periods.h"

namespace server {

struct PlayRecord;

// The achievements whose rewards a player has had: the main ones, and those of this day and this week.
struct Achieved {
  static constexpr const char* kind = "achieved";
  std::vector<AchievementGetRequestBody> collected;
  RECORD(Achieved, collected)
};

// The day or the week of this record is over: what is complete and wasn't collected goes into the gift box.
void closeAchievements(Call& call, Period period, const PlayRecord& record);

}  // namespace server
