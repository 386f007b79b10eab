/*
 * Defines the settings of a view, one row for each.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Header, background, music and history of each view.
struct ViewSettingsTableRow {
  // The number that ViewResourceTableRow carries as ViewId; TestScenes::addView copies it there to
  // tie layouts to their view.
  std::int32_t key = 0;
  std::int8_t dl_flag = 0;
  std::int32_t loadingMode = 0, title_id = 0;
  std::int8_t bg_visible = 0, fade_mode = 0;
  std::int32_t bgm = 0;
  std::int8_t erase_history = 0;
  std::string name;
  RECORD(ViewSettingsTableRow, key, dl_flag, loadingMode, title_id, bg_visible, fade_mode, bgm, erase_history,
         name)
};

struct ViewSettingsTable : BaseTable<ViewSettingsTableRow> {
  // The 20 is 4 × 4 + 4 × 1 bytes, without name.
  ViewSettingsTable() : BaseTable("be98ee6ef3e6b20b72cc102dee95947f", 20) {}
};

}  // namespace Table
