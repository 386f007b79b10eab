/*
 * Defines the sets of pictures, models and voice that M_UnitRow names through unit_res_id.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Pictures, models and voices of a character.
struct M_UnitResSetRow {
  std::uint32_t unit_res_id = 0, icon = 0, illust = 0, cmd_icon_r = 0, cmd_icon_l = 0, model1 = 0, model2 = 0,
                model3 = 0;
  // Signed, so offsets may be negative, from -32768 to 32767. The home screen has its own position
  // and scale.
  std::int16_t pos_x = 0, pos_y = 0, scale = 0, pos_x_home = 0, pos_y_home = 0, scale_home = 0,
               hp_bar_offset = 0;
  std::uint16_t voice = 0;
  RECORD(M_UnitResSetRow, unit_res_id, icon, illust, cmd_icon_r, cmd_icon_l, model1, model2, model3, pos_x,
         pos_y, scale, pos_x_home, pos_y_home, scale_home, hp_bar_offset, voice)
};

struct M_UnitResSet : BaseTable<M_UnitResSetRow> {
  // The 48 is 8 × 4 + 8 × 2 bytes.
  M_UnitResSet() : BaseTable("f12ac737051f85a24fa12e69bd0d5dc6", 48) {}
};

}  // namespace Table
