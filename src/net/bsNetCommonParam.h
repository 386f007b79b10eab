#pragma once
#include <cstdint>

#include "net/Http.h"

// What goes with every request: who and what the player's device is, and the session.
struct bsNetCommonParam {
  std::uint64_t PlayerId = 0;  // 0: not logged in
  std::string BackupId;
  std::string Cookie;           // of the session
  std::uint64_t RequestId = 0;  // of the last request
  bool DebugMode = false, DebugWaiting = false, DebugMainteMode = false;

  struct Common {
    HttpHeaders headers;
    std::string members;  // of the JSON body
  };
  // Each call is for a new request, with an id of its own.
  Common GetCommonParam(bool isUnnecessaryAuth);
};
