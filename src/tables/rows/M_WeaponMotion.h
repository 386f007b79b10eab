/*
 * Defines the motions of weapons as resource numbers, one row holding the variants for the
 * different bodies.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// How a weapon is moved, by each body type.
struct M_WeaponMotionRow {
  std::uint16_t weapon_motion_id = 0;
  // One byte here, while weapon_type in M_SkillBlockRow has two.
  std::uint8_t weapon_type = 0;
  std::uint32_t icon = 0;
  std::uint8_t range_type = 0;
  // Sixteen columns make a grid of four motions by the four endings s, l, ws and wl. The motion
  // number runs fastest, so atk_motion_res2_l is the sixth of them.
  std::uint32_t atk_motion_res1_s = 0, atk_motion_res2_s = 0, atk_motion_res3_s = 0, atk_motion_res4_s = 0,
                atk_motion_res1_l = 0, atk_motion_res2_l = 0, atk_motion_res3_l = 0, atk_motion_res4_l = 0,
                atk_motion_res1_ws = 0, atk_motion_res2_ws = 0, atk_motion_res3_ws = 0,
                atk_motion_res4_ws = 0, atk_motion_res1_wl = 0, atk_motion_res2_wl = 0,
                atk_motion_res3_wl = 0, atk_motion_res4_wl = 0, release_effect_res = 0, skill_motion_res1 = 0;
  RECORD(M_WeaponMotionRow, weapon_motion_id, weapon_type, icon, range_type, atk_motion_res1_s,
         atk_motion_res2_s, atk_motion_res3_s, atk_motion_res4_s, atk_motion_res1_l, atk_motion_res2_l,
         atk_motion_res3_l, atk_motion_res4_l, atk_motion_res1_ws, atk_motion_res2_ws, atk_motion_res3_ws,
         atk_motion_res4_ws, atk_motion_res1_wl, atk_motion_res2_wl, atk_motion_res3_wl, atk_motion_res4_wl,
         release_effect_res, skill_motion_res1)
};

struct M_WeaponMotion : BaseTable<M_WeaponMotionRow> {
  // The 80 is 19 × 4 + 2 + 2 × 1 bytes; a fifth motion for the four endings would add 16.
  M_WeaponMotion() : BaseTable("4d2175ca44cfbafbdcf2cee1fe24b75a", 80) {}
};

}  // namespace Table
