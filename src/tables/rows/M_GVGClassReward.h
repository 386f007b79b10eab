#pragma once
#include "tables/BaseTable.h"

namespace Table {

// What a guild wins in each class.
struct M_GVGClassRewardRow {
  std::uint16_t gvg_class_reward_id = 0;
  std::uint8_t gvg_class_id = 0, category = 0;
  std::uint32_t start_rank = 0, end_rank = 0;
  std::uint8_t type = 0;
  std::uint32_t value = 0, num = 0;
  std::uint16_t param_lv = 0, param_awake = 0, param_friendly = 0;
  std::uint8_t param_rank = 0;
  LangText box_message;
  RECORD(M_GVGClassRewardRow, gvg_class_reward_id, gvg_class_id, category, start_rank, end_rank, type, value,
         num, param_lv, param_awake, param_friendly, param_rank, box_message)
};

struct M_GVGClassReward : BaseTable<M_GVGClassRewardRow> {
  M_GVGClassReward() : BaseTable("b9ce2a11eb76ad8e0cd708dc7f3f6afa", 28) {}
};

}  // namespace Table
