#pragma once
#include "app/Debug.h"

struct bsDebug {
  static void Trace(std::string_view message) { Debug::Log(message); }
  static void TraceNative(std::string_view message) { ::Log::info(message); }  // past the game's own traces
};
