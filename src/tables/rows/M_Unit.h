/*
 * Defines the collectable characters as one wide row of attributes, skills and texts. Pictures and
 * models are kept apart, in M_UnitResSetRow, under the unit_res_id that both rows carry. The skill
 * columns hold numbers of skill sets and skill pieces, not the skills themselves.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// The characters that a player collects.
struct M_UnitRow {
  std::uint16_t unit_id = 0, qel_type = 0;
  std::uint8_t rarity = 0;
  // same_chara_identifier is separate from unit_id, so rows with different unit ids can carry the
  // same value here.
  std::uint32_t same_chara_identifier = 0, unit_res_id = 0, hit_effect = 0, hit_se = 0, cost = 0,
                friendly_max = 0;
  std::uint8_t atk_attr = 0, btl_type = 0;
  std::uint16_t lv_max = 0, awake_max = 0;
  std::uint8_t inc_lv_awake = 0;
  std::uint32_t hp = 0, mop = 0, pow = 0, tou = 0, spd = 0, tec = 0, sen = 0, men = 0;
  std::uint16_t qel_enha_lv = 0, qel_emit_lv = 0, qel_trans_lv = 0, qel_mani_lv = 0, qel_conj_lv = 0,
                qel_spec_lv = 0, turn = 0;
  std::uint32_t charge_mop = 0;
  std::uint8_t atk_range = 0, range_type = 0;
  std::uint32_t skillset_id = 0;
  // As wide as skillblock_id in M_SkillBlockRow, so a piece's number fits without loss.
  std::uint16_t skillblock_id1 = 0, skillblock_id2 = 0, skillblock_id3 = 0;
  std::uint32_t atk = 0, def = 0;
  std::uint8_t lv_type = 0, lv_param_type = 0, series = 0;
  // One set for the start and four numbered ones, with their texts below in the same order:
  // aw_skillset_id2 stands beside aw2_skill_description.
  std::uint32_t init_skillset_id = 0, aw_skillset_id1 = 0, aw_skillset_id2 = 0, aw_skillset_id3 = 0,
                aw_skillset_id4 = 0;
  std::uint8_t attr1 = 0, attr2 = 0, attr3 = 0, library_exclusion_flag = 0;
  LangText name1, name2, description, init_skill_description, aw1_skill_description, aw2_skill_description,
      aw3_skill_description, aw4_skill_description;
  RECORD(M_UnitRow, unit_id, qel_type, rarity, same_chara_identifier, unit_res_id, hit_effect, hit_se, cost,
         friendly_max, atk_attr, btl_type, lv_max, awake_max, inc_lv_awake, hp, mop, pow, tou, spd, tec, sen,
         men, qel_enha_lv, qel_emit_lv, qel_trans_lv, qel_mani_lv, qel_conj_lv, qel_spec_lv, turn, charge_mop,
         atk_range, range_type, skillset_id, skillblock_id1, skillblock_id2, skillblock_id3, atk, def,
         lv_type, lv_param_type, series, init_skillset_id, aw_skillset_id1, aw_skillset_id2, aw_skillset_id3,
         aw_skillset_id4, attr1, attr2, attr3, library_exclusion_flag, name1, name2, description,
         init_skill_description, aw1_skill_description, aw2_skill_description, aw3_skill_description,
         aw4_skill_description)
};

struct M_Unit : BaseTable<M_UnitRow> {
  // The 133 is 23 × 4 + 14 × 2 + 13 × 1 bytes of integers; the eight texts are not in it.
  M_Unit() : BaseTable("3175882a6bbae4a8cce6674a209ef4fe", 133) {}
};

}  // namespace Table
