#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace btl {

enum class EMissionType { eMissionType_GuildBattle, eMissionType_Single };

// The stage of the guild battle's mission, and the arena's mission.
constexpr int guildBattleStage = 1, arenaMission = 4;

// One wave of a mission.
struct SBattleInfo {
  enum class ELastWaveType { eNormal, eLast, eLastBoss };
  std::int32_t background = 0, land_efficacy_id = 0;
  std::string name;
  ELastWaveType last_wave_type{};
};

// What the client keeps of the mission that is fought.
struct SMissionInfo {
  std::int32_t mission_id = 0;
  EMissionType mission_type{};
  std::int32_t max_turn = 0, turn_time = 0, wave = 0;
  std::string name;
  std::vector<SBattleInfo> info;
};

}  // namespace btl
