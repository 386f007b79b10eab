#pragma once
#include "engine/base/Log.h"

// The game's traces: nothing to be seen unless the log is set to its lowest level.
struct Debug {
  static void Log(std::string_view message) { ::Log::debug(message); }
  static void LogWarning(std::string_view message) { ::Log::debug(message); }
  static void LogError(std::string_view message) { ::Log::debug(message); }
  static void Assert(bool condition, std::string_view message) {
    if (!condition) ::Log::debug(message);
  }
};
