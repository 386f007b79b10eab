#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Names of the teams that a skill can aim at.
struct M_SkillTargetEffectRow {
  std::uint16_t tgt_team_id = 0;
  std::int8_t dl_flag = 0;
  std::uint32_t tgt_team_val = 0;
  LangText description;
  RECORD(M_SkillTargetEffectRow, tgt_team_id, dl_flag, tgt_team_val, description)
};

struct M_SkillTargetEffect : BaseTable<M_SkillTargetEffectRow> {
  M_SkillTargetEffect() : BaseTable("9c6839542fe3ac5e9f90c1fa54fe4d3a", 7) {}
};

}  // namespace Table
