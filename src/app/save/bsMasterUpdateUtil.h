#pragma once
#include <functional>
#include <optional>

#include "engine/base/DateTime.h"

// Tells whether the server has other tables than the device, by the newest dates in them.
class bsMasterUpdateUtil {
 public:
  struct Dates {
    std::optional<DateTime> update, opdate;
    friend bool operator==(const Dates&, const Dates&) = default;
  };
  // The dates that were saved with the last update of the tables.
  explicit bsMasterUpdateUtil(std::function<Dates()> saved) : saved_(std::move(saved)) {}

  void Clear() { local_ = remote_ = {}; }
  void SetLocalLatest(std::optional<DateTime> update, std::optional<DateTime> opdate) {
    local_ = {update, opdate};
  }
  void SetRemoteLatest(std::optional<DateTime> update, std::optional<DateTime> opdate) {
    remote_ = {update, opdate};
  }
  bool isNeedUpdateMaster();

  // "yyyy-MM-dd HH:mm:ss", as databases write it; nothing for any other text.
  static std::optional<DateTime> ParseMySqlDateTime(std::string_view sql_datetime) {
    return DateTime::parse(sql_datetime);
  }

 private:
  std::function<Dates()> saved_;
  Dates local_, remote_;
};
