#pragma once
#include "engine/base/DateTime.h"

namespace Table {

// A date of a table, which is read once, with its row.
class Date {
 public:
  static std::optional<Date> parse(std::string_view text) {
    Date date;
    date.text_ = text;
    date.time_ = DateTime::parse(text);
    return date;
  }
  const std::string& text() const { return text_; }
  const std::optional<DateTime>& time() const { return time_; }  // nothing when the text is no date

 private:
  std::string text_;
  std::optional<DateTime> time_;
};

// Whether the moment lies between both, which don't count themselves. What is no date closes its window.
inline bool isBetween(const Date& start, const Date& end, DateTime moment) {
  return start.time() && end.time() && *start.time() < moment && moment < *end.time();
}

}  // namespace Table
