#pragma once
#include "tables/BaseTable.h"

namespace Table {

// When an enemy does what.
struct M_MissionAIJudgeRow {
  std::uint16_t mission_ai_judge_id = 0, judge_type = 0;
  std::int32_t judge_value = 0, weight_atk = 0, weight_skill1 = 0, weight_skill2 = 0, weight_skill3 = 0,
               weight_non = 0;
  RECORD(M_MissionAIJudgeRow, mission_ai_judge_id, judge_type, judge_value, weight_atk, weight_skill1,
         weight_skill2, weight_skill3, weight_non)
};

struct M_MissionAIJudge : BaseTable<M_MissionAIJudgeRow> {
  M_MissionAIJudge() : BaseTable("e535f99915d015a41ab4783c47b776c7", 28) {}
};

}  // namespace Table
