#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Weapons, armour and accessories.
struct M_EquipRow {
  std::uint16_t equip_id = 0;
  std::uint8_t type = 0, detail_type = 0;
  std::uint16_t weapon_motion_id = 0;
  std::uint8_t sex = 0;
  std::uint32_t hit_effect = 0, hit_se = 0, hit_effect_last = 0, hit_se_last = 0;
  std::uint8_t rarity = 0;
  std::uint32_t icon = 0, avatar_res = 0;
  std::uint16_t lv_max = 0;
  std::uint32_t btl_power = 0;
  std::uint8_t atk_attr = 0, atk_range = 0;
  std::uint16_t turn = 0;
  std::uint32_t inc_charge_mop = 0, atk = 0, def = 0;
  std::uint8_t ref_param = 0;
  std::uint32_t param_effect = 0;
  std::int32_t inc_hp = 0, inc_mop = 0, inc_pow = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0,
               inc_men = 0;
  std::int16_t inc_qel_enha_lv = 0, inc_qel_emit_lv = 0, inc_qel_trans_lv = 0, inc_qel_mani_lv = 0,
               inc_qel_conj_lv = 0, inc_qel_spec_lv = 0;
  std::uint8_t lv_type = 0, lv_equip_type = 0;
  std::uint32_t skillset_id = 0;
  std::uint8_t library_exclusion_flag = 0;
  std::uint32_t sell_price = 0;
  LangText name, description, skill_description;
  RECORD(M_EquipRow, equip_id, type, detail_type, weapon_motion_id, sex, hit_effect, hit_se, hit_effect_last,
         hit_se_last, rarity, icon, avatar_res, lv_max, btl_power, atk_attr, atk_range, turn, inc_charge_mop,
         atk, def, ref_param, param_effect, inc_hp, inc_mop, inc_pow, inc_tou, inc_spd, inc_tec, inc_sen,
         inc_men, inc_qel_enha_lv, inc_qel_emit_lv, inc_qel_trans_lv, inc_qel_mani_lv, inc_qel_conj_lv,
         inc_qel_spec_lv, lv_type, lv_equip_type, skillset_id, library_exclusion_flag, sell_price, name,
         description, skill_description)
};

struct M_Equip : BaseTable<M_EquipRow> {
  M_Equip() : BaseTable("14098879b4422bfeedca923df4e04a2d", 114) {}
};

}  // namespace Table
