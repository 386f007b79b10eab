#pragma once
#include "engine/base/Log.h"

// The game's traces: nothing to be seen unless the log is set to its lowest level.
struct NativeLog {
  static void nPrint(std::string_view message) { Log::debug(message); }
  static void nPrintI(std::string_view message) { Log::debug(message); }
  static void nPrintD(std::string_view message) { Log::debug(message); }
  static void nPrintW(std::string_view message) { Log::debug(message); }
  static void nPrintE(std::string_view message) { Log::debug(message); }
  static void nPrintM(std::string_view message) { Log::debug(message); }
};
