#pragma once
#include "app/ClassWide.h"
#include "app/bsAppSettings.h"

// The environments, and the one that the game talks to.
struct bsNetDefine {
  enum eEnv { DEV, CHK, DBG, STG, JDG, PRD };
  static inline eEnv& __ENV = ClassWide::ofGame(PRD);

  static const std::string& SERVER() { return bsAppSettings::Server[__ENV]; }
  // Without a host of their own the assets lie with the server.
  static std::string DOWNLOAD() {
    const std::string& host = bsAppSettings::Download[__ENV];
    return host.empty() ? SERVER() + "assets/" : host;
  }
};
