#pragma once
#include "app/Debug.h"

struct bsDebug {
  static void Trace(std::string_view message) { Debug::Log(message); }
  static void Log(std::string_view message) { Debug::Log(message); }
  static void Assert(bool condition, std::string_view message) { Debug::Assert(condition, message); }
};
