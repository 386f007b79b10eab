/*
 * Defines skill pieces as one wide row, with costs, limits, required levels and slots side by
 * side. Other details are held by number: skill_block_shape_id, skillset_id and use_limit_id are
 * also columns of M_SkillBlockShapeRow, M_SkillSetRow and M_UseLimitRow. RECORD names the columns
 * in the order in which they are declared.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Skills, as pieces on an avatar's board.
struct M_SkillBlockRow {
  std::uint16_t skillblock_id = 0;
  std::uint8_t type = 0, rarity = 0;
  std::uint32_t icon = 0;
  std::uint16_t skill_block_shape_id = 0, lv_max = 0, awake_max = 0, inc_lv_awake = 0;
  std::uint32_t btl_power = 0;
  std::uint16_t turn = 0;
  std::uint32_t need_mop = 0;
  std::uint16_t limit_use_cnt = 0;
  std::uint8_t cmd_type = 0;
  std::uint32_t skillset_id = 0;
  std::uint16_t use_limit_id = 0, weapon_type = 0;
  std::uint8_t any_tgt_type = 0, skill_copy_flag = 0;
  std::uint32_t hit_effect = 0, hit_se = 0, hit_effect_last = 0, hit_se_last = 0, voice = 0;
  // Two bytes here, while lv_type in M_UnitRow has one.
  std::uint16_t lv_type = 0, lv_param_skillblock_type = 0;
  // The same six kinds in the same order as the qel levels of M_UnitRow, but four bytes wide
  // against two there.
  std::uint32_t qel_enha_need_lv = 0, qel_emit_need_lv = 0, qel_trans_need_lv = 0, qel_mani_need_lv = 0,
                qel_conj_need_lv = 0, qel_spec_need_lv = 0;
  // The ten slots come first and their ten release values after them, not in pairs: slot3_release
  // stands ten columns behind slot3.
  std::uint8_t slot1 = 0, slot2 = 0, slot3 = 0, slot4 = 0, slot5 = 0, slot6 = 0, slot7 = 0, slot8 = 0,
               slot9 = 0, slot10 = 0, slot1_release = 0, slot2_release = 0, slot3_release = 0,
               slot4_release = 0, slot5_release = 0, slot6_release = 0, slot7_release = 0, slot8_release = 0,
               slot9_release = 0, slot10_release = 0;
  std::int8_t library_exclusion_flag = 0;
  std::uint32_t ext_num = 0, release_num = 0;
  LangText name, name_kana, description;
  RECORD(M_SkillBlockRow, skillblock_id, type, rarity, icon, skill_block_shape_id, lv_max, awake_max,
         inc_lv_awake, btl_power, turn, need_mop, limit_use_cnt, cmd_type, skillset_id, use_limit_id,
         weapon_type, any_tgt_type, skill_copy_flag, hit_effect, hit_se, hit_effect_last, hit_se_last, voice,
         lv_type, lv_param_skillblock_type, qel_enha_need_lv, qel_emit_need_lv, qel_trans_need_lv,
         qel_mani_need_lv, qel_conj_need_lv, qel_spec_need_lv, slot1, slot2, slot3, slot4, slot5, slot6,
         slot7, slot8, slot9, slot10, slot1_release, slot2_release, slot3_release, slot4_release,
         slot5_release, slot6_release, slot7_release, slot8_release, slot9_release, slot10_release,
         library_exclusion_flag, ext_num, release_num, name, name_kana, description)
};

struct M_SkillBlock : BaseTable<M_SkillBlockRow> {
  // The 116 is 17 × 4 + 11 × 2 + 26 × 1 bytes of integers; the three texts are not in it.
  M_SkillBlock() : BaseTable("383bf5ad6efecccd5f7de8908ce32d9d", 116) {}
};

}  // namespace Table
