#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

// The device's log, for what must be seen even by those who have asked for nothing. All else goes to Debug.
struct NativeLog {
  static void nPrintForce(std::string message) {
    AddTime(message);
    Log::warning(message);
  }
  static void AddTime(std::string& message) {
    message.insert(0, Clock::get().localTime().text("<b>[yyyy-MM-dd HH:mm:ss.fff]</b>\n"));
  }
};
