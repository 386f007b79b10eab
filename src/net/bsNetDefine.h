#pragma once
#include "app/ClassWide.h"
#include "app/bsAppSettings.h"

// The environments, and the one that the game talks to.
struct bsNetDefine {
  enum eEnv { DEV, CHK, DBG, STG, JDG, PRD };
  static inline eEnv& __ENV = ClassWide::ofGame(PRD);

  static const std::string& SERVER() { return bsAppSettings::Server[__ENV]; }
  static const std::string& DOWNLOAD() { return bsAppSettings::Download[__ENV]; }
};
