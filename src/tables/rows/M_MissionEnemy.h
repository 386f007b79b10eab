#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Enemies of a wave.
struct M_MissionEnemyRow {
  std::uint16_t mission_enemy_id = 0;
  std::uint32_t enemy_grp_id = 0;
  std::uint8_t position = 0;
  std::uint16_t unit_id = 0, lv = 0;
  std::uint32_t ai_id = 0, wait_time = 0;
  std::uint8_t cmd_input_num = 0;
  std::int32_t cmd_basic_value = 0, cmd_basic_value_skill1 = 0, cmd_basic_value_skill2 = 0,
               cmd_basic_value_skill3 = 0, cmd_basic_value_non = 0;
  RECORD(M_MissionEnemyRow, mission_enemy_id, enemy_grp_id, position, unit_id, lv, ai_id, wait_time,
         cmd_input_num, cmd_basic_value, cmd_basic_value_skill1, cmd_basic_value_skill2,
         cmd_basic_value_skill3, cmd_basic_value_non)
};

struct M_MissionEnemy : BaseTable<M_MissionEnemyRow> {
  M_MissionEnemy() : BaseTable("1a4d92dc1455e65569948d0a2ffa2064", 40) {}
};

}  // namespace Table
