#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What equipment gains by a level.
struct M_LvEquipParamRow {
  std::uint16_t lv_equip_param_id = 0;
  std::uint8_t lv_equip_type = 0;
  std::uint16_t lv_lower = 0, lv_upper = 0;
  std::uint32_t inc_btl_pow = 0, inc_charge_mop = 0, inc_atk = 0, inc_def = 0, inc_hp = 0, inc_mop = 0,
                inc_pow = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0, inc_men = 0,
                inc_qel_enha_lv = 0, inc_qel_emit_lv = 0, inc_qel_trans_lv = 0, inc_qel_mani_lv = 0,
                inc_qel_conj_lv = 0, inc_qel_spec_lv = 0;
  RECORD(M_LvEquipParamRow, lv_equip_param_id, lv_equip_type, lv_lower, lv_upper, inc_btl_pow, inc_charge_mop,
         inc_atk, inc_def, inc_hp, inc_mop, inc_pow, inc_tou, inc_spd, inc_tec, inc_sen, inc_men,
         inc_qel_enha_lv, inc_qel_emit_lv, inc_qel_trans_lv, inc_qel_mani_lv, inc_qel_conj_lv,
         inc_qel_spec_lv)
};

struct M_LvEquipParam : BaseTable<M_LvEquipParamRow> {
  M_LvEquipParam() : BaseTable("e2cc9d6fb4bc80973fcab2c3361306b2", 79) {}
};

}  // namespace Table
