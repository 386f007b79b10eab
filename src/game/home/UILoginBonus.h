#pragma once
#include <string>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/task/Task.h"

// The popups that tell of the day's login bonuses. Each task ends when its popup has gone.

struct BonusDayData {
  std::uint32_t icon = 0, num = 0;
  std::string comment;
};

struct BonusDispData {
  std::string name;
  int now = 1;  // today, counted from 1
  std::vector<BonusDayData> DayList;
};

// The daily one flies to the gift box by itself.
Task<> ShowLoginBonusNormal(BonusDayData today, Vec2 giftBox);
// That of a period is stamped on its calendar, and waits for OK. Nothing is shown of a day that it lacks.
Task<> ShowLoginBonus(BonusDispData period);

// Not while the view comes or goes, nor over the menu or a page that the player has opened meanwhile.
bool CanShowLoginBonus();
