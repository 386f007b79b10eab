#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

struct MasterUpdate {
  DateTime update = DateTime::of(2000, 1, 1), opdate = DateTime::of(2000, 1, 1),
           getdate = DateTime::of(2000, 1, 1);
  RECORD(MasterUpdate, update, opdate, getdate)
};

// The player's data as far as requests read them.
struct netStore {
  static inline MasterUpdate MasterUpdateInfo;
  static inline std::uint64_t PlayerId = 0, PublicID = 0;
  static inline std::string UrlStore;
};
