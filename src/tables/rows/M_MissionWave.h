#pragma once
#include "tables/BaseTable.h"
#include "tables/Date.h"

namespace Table {

// The battles of a mission.
struct M_MissionWaveRow {
  std::uint32_t mission_wave_id = 0;
  std::uint16_t mission_id = 0;
  std::uint8_t difficulty = 0, wave_num = 0, last_wave_type = 0;
  std::uint32_t weight = 0, enemy_set_id = 0;
  std::int32_t param_hp = 0, param_mop = 0, param_charge_mop = 0, param_power = 0, param_tou = 0,
               param_spd = 0, param_tec = 0, param_sen = 0, param_mem = 0, param_atk = 0, param_def = 0;
  std::uint32_t get_player_exp = 0, get_unit_exp = 0, get_skillblock_exp = 0, get_dovin = 0, get_friendly = 0,
                result_reward_grp_id_c = 0, result_reward_grp_id_b = 0, result_reward_grp_id_a = 0,
                result_reward_grp_id_s = 0, start_script = 0, end_script = 0, bgm = 0;
  Date op_date, ed_date;
  RECORD(M_MissionWaveRow, mission_wave_id, mission_id, difficulty, wave_num, last_wave_type, weight,
         enemy_set_id, param_hp, param_mop, param_charge_mop, param_power, param_tou, param_spd, param_tec,
         param_sen, param_mem, param_atk, param_def, get_player_exp, get_unit_exp, get_skillblock_exp,
         get_dovin, get_friendly, result_reward_grp_id_c, result_reward_grp_id_b, result_reward_grp_id_a,
         result_reward_grp_id_s, start_script, end_script, bgm, op_date, ed_date)
};

struct M_MissionWave : BaseTable<M_MissionWaveRow> {
  M_MissionWave() : BaseTable("cf09c61811991d283f84cc679a4f41a2", 109) {}
};

}  // namespace Table
