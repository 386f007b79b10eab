#pragma once
#include <optional>

#include "engine/base/Clock.h"

// The server's clock as the game knows it: from the date of the last reply on. The device's clock may be set
// meanwhile without moving it.
class bsServerTime : public Manager<bsServerTime> {
 public:
  void SetServerTime(DateTime time) { reply_ = Reply{time, Clock::get().realTime()}; }
  DateTime GetDataTimeNow() const {
    if (!reply_) return GetTimeNowLocal();
    return reply_->server + TimeSpan::seconds(Clock::get().realTime() - reply_->at);
  }
  static DateTime GetTimeNowLocal() { return Clock::get().localTime(); }

 private:
  struct Reply {
    DateTime server;
    double at;
  };
  std::optional<Reply> reply_;
};
