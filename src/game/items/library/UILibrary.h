#pragma once
#include "app/ClassWide.h"
#include "game/items/UIIconTabs.h"

// The library's panel. With `./run --whole-library` developers also see what it leaves out.
struct UILibrary : UIIconTabs {
  static inline bool& debug_all_data = ClassWide::ofGame(false);
};
