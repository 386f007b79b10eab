#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What the score of a mission counts.
struct M_MissionAssessmentRow {
  std::uint32_t mission_assessment_id = 0, rank_b_pt = 0, rank_a_pt = 0, rank_s_pt = 0, limit_turn = 0;
  std::uint16_t turn_30_clear_pt = 0, turn_50_clear_pt = 0, turn_70_clear_pt = 0, turn_100_clear_pt = 0;
  std::uint32_t add_dmg_pt = 0, add_status_ailment_pt = 0, add_cmd_pt = 0;
  std::uint16_t critical_pt = 0, skill_finish_pt = 0, unit_death_pt = 0, fist_dmg = 0, finger_dmg = 0,
                palm_dmg = 0, non_dmg = 0, enha_unit_dmg = 0, trans_unit_dmg = 0, mani_unit_dmg = 0,
                emit_unit_dmg = 0, conj_unit_dmg = 0, spec_unit_dmg = 0, poison_add_turn = 0,
                curse_add_turn = 0, sleep_add_turn = 0, paralysis_add_turn = 0, confusion_add_turn = 0,
                fascination_add_turn = 0, darkness_add_turn = 0, weakness_add_turn = 0, umbrel_add_turn = 0,
                fist_the_dmg = 0, finger_the_dmg = 0, palm_the_dmg = 0, non_the_dmg = 0, poison_the_turn = 0,
                curse_the_turn = 0, sleep_the_turn = 0, paralysis_the_turn = 0, confusion_the_turn = 0,
                fascination_the_turn = 0, darkness_the_turn = 0, weakness_the_turn = 0, umbrel_the_turn = 0,
                atk_the_dmg = 0, skill_atk_the_dmg = 0, sp_atk_the_dmg = 0;
  RECORD(M_MissionAssessmentRow, mission_assessment_id, rank_b_pt, rank_a_pt, rank_s_pt, limit_turn,
         turn_30_clear_pt, turn_50_clear_pt, turn_70_clear_pt, turn_100_clear_pt, add_dmg_pt,
         add_status_ailment_pt, add_cmd_pt, critical_pt, skill_finish_pt, unit_death_pt, fist_dmg, finger_dmg,
         palm_dmg, non_dmg, enha_unit_dmg, trans_unit_dmg, mani_unit_dmg, emit_unit_dmg, conj_unit_dmg,
         spec_unit_dmg, poison_add_turn, curse_add_turn, sleep_add_turn, paralysis_add_turn,
         confusion_add_turn, fascination_add_turn, darkness_add_turn, weakness_add_turn, umbrel_add_turn,
         fist_the_dmg, finger_the_dmg, palm_the_dmg, non_the_dmg, poison_the_turn, curse_the_turn,
         sleep_the_turn, paralysis_the_turn, confusion_the_turn, fascination_the_turn, darkness_the_turn,
         weakness_the_turn, umbrel_the_turn, atk_the_dmg, skill_atk_the_dmg, sp_atk_the_dmg)
};

struct M_MissionAssessment : BaseTable<M_MissionAssessmentRow> {
  M_MissionAssessment() : BaseTable("9d47efc384d6e5dcd15b2a7139f86f4c", 116) {}
};

}  // namespace Table
