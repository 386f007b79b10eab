#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The templates that make up each view, in the order in which they are made.
struct ViewResourceTableRow {
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t ViewId = 0;
  std::uint32_t resId = 0;
  std::int8_t defaultEnabled = 0;
  std::string component;
  RECORD(ViewResourceTableRow, key, dl_flag, ViewId, resId, defaultEnabled, component)
};

struct ViewResourceTable : BaseTable<ViewResourceTableRow> {
  ViewResourceTable() : BaseTable("26624ba7628740655260a38e4db072a8", 14) {}
};

}  // namespace Table
