/*
 * Declares a row of a 16-bit id and two strings; the 2 equals the id's bytes, without the strings.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Groups of downloaded files.
struct M_AssetGroupRow {
  std::uint16_t asset_group_id = 0;
  std::string filelist_path, dir;
  RECORD(M_AssetGroupRow, asset_group_id, filelist_path, dir)
};

struct M_AssetGroup : BaseTable<M_AssetGroupRow> {
  M_AssetGroup() : BaseTable("1662f7fa32ee7685019900a22aaa031b", 2) {}
};

}  // namespace Table
