#pragma once
#include <algorithm>

#include "app/bsSingleton.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"

// Knows how far the player has come with the first tutorial, and what stays locked until then.
class gsTutorial : public bsSingleton<gsTutorial> {
 public:
  static constexpr int FirstTutorialLastStep = 30;

  static bool IsFirstTutorial() { return gdUserData::General().TutorialInit() < FirstTutorialLastStep; }
  static bool IsLock(int funcId) {
    constexpr int lockable[] = {2, 3, 4, 5, 6, 8, 9, 10, 11, 14};
    return IsFirstTutorial() && std::ranges::find(lockable, funcId) != std::end(lockable);
  }
  void Update() {}
};
