/*
 * Declares a wide row of numbers only, with its table. The 64 equals the sum of the field widths:
 * 4 bytes for the two ids, 36 for the nine values from btl_power to men, 2 for lv_max, 4 for the
 * type bytes, 12 for the three 32-bit numbers and 6 for the last six bytes.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What each detailed power type does for an avatar.
struct M_AvatarQelTypeRow {
  std::uint16_t avatar_qel_type_id = 0, qel_type = 0;
  std::uint32_t btl_power = 0, hp = 0, mop = 0, pow = 0, tou = 0, spd = 0, tec = 0, sen = 0, men = 0;
  std::uint16_t lv_max = 0;
  std::uint8_t lv_type = 0, lv_param_type = 0, base_alc_pt_type = 0, qel_alc_pt_type = 0;
  std::uint32_t init_base_alc_pt = 0, init_qel_alc_pt = 0, inc_mop = 0;
  std::uint8_t qel_enha_sp = 0, qel_emit_sp = 0, qel_trans_sp = 0, qel_mani_sp = 0, qel_conj_sp = 0,
               qel_spec_sp = 0;
  RECORD(M_AvatarQelTypeRow, avatar_qel_type_id, qel_type, btl_power, hp, mop, pow, tou, spd, tec, sen, men,
         lv_max, lv_type, lv_param_type, base_alc_pt_type, qel_alc_pt_type, init_base_alc_pt, init_qel_alc_pt,
         inc_mop, qel_enha_sp, qel_emit_sp, qel_trans_sp, qel_mani_sp, qel_conj_sp, qel_spec_sp)
};

struct M_AvatarQelType : BaseTable<M_AvatarQelTypeRow> {
  M_AvatarQelType() : BaseTable("66978742d6bc713dc65e0d419bbb80a2", 64) {}
};

}  // namespace Table
