/*
 * Defines what a character's skill shows in battle, with unit_id and skill_no naming the character
 * and the skill.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Pictures and voices that a character's skill shows in battle.
struct M_UnitCutinRow {
  std::uint32_t unit_cutin_id = 0;
  std::uint16_t unit_id = 0;
  std::uint8_t skill_no = 0;
  // Five pairs of img and ms alternate, followed by the voice columns; a new pair inserted among
  // them has to stand at the same place in RECORD.
  std::uint32_t cutin1_img = 0, cutin1_ms = 0, cutin2_img = 0, cutin2_ms = 0, cutin3_img = 0, cutin3_ms = 0,
                cutin4_img = 0, cutin4_ms = 0, cutin5_img = 0, cutin5_ms = 0, cutin_voice = 0, voice = 0,
                voice_timing = 0;
  RECORD(M_UnitCutinRow, unit_cutin_id, unit_id, skill_no, cutin1_img, cutin1_ms, cutin2_img, cutin2_ms,
         cutin3_img, cutin3_ms, cutin4_img, cutin4_ms, cutin5_img, cutin5_ms, cutin_voice, voice,
         voice_timing)
};

struct M_UnitCutin : BaseTable<M_UnitCutinRow> {
  // The 59 is 14 × 4 + 2 + 1 bytes.
  M_UnitCutin() : BaseTable("15cf7ffdc0e76cb1039aeec27c985997", 59) {}
};

}  // namespace Table
