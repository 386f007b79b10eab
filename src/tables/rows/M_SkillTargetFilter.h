#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Names of the filters that narrow a skill's targets.
struct M_SkillTargetFilterRow {
  std::uint16_t tgt_filter_id = 0;
  std::int8_t dl_flag = 0;
  std::uint32_t tgt_filter_val = 0;
  LangText description;
  RECORD(M_SkillTargetFilterRow, tgt_filter_id, dl_flag, tgt_filter_val, description)
};

struct M_SkillTargetFilter : BaseTable<M_SkillTargetFilterRow> {
  M_SkillTargetFilter() : BaseTable("3a4eee13c02a4db5f0ea58b6bff58816", 7) {}
};

}  // namespace Table
