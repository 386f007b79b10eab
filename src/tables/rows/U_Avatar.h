/*
 * Defines a whole avatar as one flat row: owner, looks, equipment, attributes and totals.
 * Equipment is held as 64-bit numbers, while looks are single bytes. RECORD names the columns in
 * the order in which they are declared.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Whole avatars, as the server sends them.
struct U_AvatarRow {
  std::int32_t key = 0;
  // Eight bytes, unlike the row's own 32-bit key, so a player's number must not pass through an
  // int.
  std::uint64_t player_id = 0;
  std::uint8_t avatar_no = 0;
  std::uint16_t avatar_qel_type_id = 0;
  std::uint8_t voice = 0;
  std::uint16_t lv = 0;
  std::uint32_t exp = 0;
  std::uint8_t body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
  // The main and sub places run from 1 to 5, but the etc places start at 2 and end at 4, so a loop
  // over all three groups needs different bounds.
  std::uint64_t equip1 = 0, equip2 = 0, equip3 = 0, equip4 = 0, equip5 = 0, sub_equip1 = 0, sub_equip2 = 0,
                sub_equip3 = 0, sub_equip4 = 0, sub_equip5 = 0, etc_equip2 = 0, etc_equip3 = 0,
                etc_equip4 = 0;
  // The inc_ columns stand apart from the plain attributes: pow and inc_pow are separate numbers.
  std::uint32_t pt_basic = 0, pt_qel = 0, hp = 0, mop = 0, pow = 0, tou = 0, spd = 0, tec = 0, sen = 0,
                men = 0, inc_pow = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0, inc_men = 0,
                inc_qel_enha_lv = 0, inc_qel_emit_lv = 0, inc_qel_trans_lv = 0, inc_qel_mani_lv = 0,
                inc_qel_conj_lv = 0, inc_qel_spec_lv = 0, btl_power = 0;
  std::uint8_t am_no_single = 0, am_no_gvg = 0;
  std::uint32_t total_btl_power = 0, total_hp = 0, total_mop = 0;
  std::string name, avatar_icon;
  RECORD(U_AvatarRow, key, player_id, avatar_no, avatar_qel_type_id, voice, lv, exp, body, face, hair,
         hair_color, eyes_color, equip1, equip2, equip3, equip4, equip5, sub_equip1, sub_equip2, sub_equip3,
         sub_equip4, sub_equip5, etc_equip2, etc_equip3, etc_equip4, pt_basic, pt_qel, hp, mop, pow, tou, spd,
         tec, sen, men, inc_pow, inc_tou, inc_spd, inc_tec, inc_sen, inc_men, inc_qel_enha_lv,
         inc_qel_emit_lv, inc_qel_trans_lv, inc_qel_mani_lv, inc_qel_conj_lv, inc_qel_spec_lv, btl_power,
         am_no_single, am_no_gvg, total_btl_power, total_hp, total_mop, name, avatar_icon)
};

struct U_Avatar : BaseTable<U_AvatarRow> {
  // The 237 is 14 × 8 + 28 × 4 + 2 × 2 + 9 × 1 bytes; name and avatar_icon are not in it.
  U_Avatar() : BaseTable("fe5b5bfeaeea2f81039cd91d1adf095f", 237) {}
};

}  // namespace Table
