/*
 * Declares a row that names its group by a 16-bit id, as wide as in M_AssetGroup; the 11 equals 4
 * + 4 + 1 + 2 bytes, without url.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Files that are downloaded.
struct M_AssetbundleRow {
  std::uint32_t assetbundle_id = 0, user_data = 0;
  std::uint8_t attr = 0;
  std::uint16_t asset_group_id = 0;
  std::string url;
  RECORD(M_AssetbundleRow, assetbundle_id, user_data, attr, asset_group_id, url)
};

struct M_Assetbundle : BaseTable<M_AssetbundleRow> {
  M_Assetbundle() : BaseTable("ef63d8a0eee3d1d2c505c7804d534dbf", 11) {}
};

}  // namespace Table
