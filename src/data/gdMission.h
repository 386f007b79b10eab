#pragma once
#include "entities/gdRecords.h"
#include "entities/gdValues.h"
#include "protocol/Reply.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/RewardRecords.h"
#include "tables/rows/M_MissionClearReward.h"
#include "tables/rows/M_UnitReward.h"

// How far the player has come with one mission at one difficulty.
struct gdMission : bsNetResCommonMission {
  static std::uint32_t Key(const bsNetResCommonMission& m) { return Key(m.mission_id, m.difficulty); }
  static std::uint32_t Key(std::uint16_t mission_id, std::uint8_t difficulty) {
    return mission_id * 256u + difficulty;
  }
};

// The mission that was started last, as the battle needs it.
struct gdMissionStart {
  std::uint16_t mission_id = 0;
  std::vector<std::uint32_t> wave_list;
  std::string master_url, master_hash;

  void Setup(std::uint16_t id, const std::vector<bsNetResCommonWave>& waves, const std::string& url,
             const std::string& hash);
};

// What the last result brought.
struct gdMissionResult {
  std::vector<bsNetResCommonMissionTreasure> m_mission_treasure;
  std::vector<Table::M_MissionClearReward::Param> m_mission_clear_reward;
  std::vector<Table::M_UnitReward::Param> m_unit_reward;
};

struct gdUserDataMission {
  gdRecords<gdMission, static_cast<std::uint32_t (*)(const bsNetResCommonMission&)>(&gdMission::Key)> Mission;
  gdMissionStart MissionStart;
  gdMissionResult MissionResult;

  // Null when it was never played.
  const gdMission* GetMission(std::uint16_t mission_id, std::uint8_t difficulty) const {
    return Mission.find(gdMission::Key(mission_id, difficulty));
  }
  void UpdateStart(std::uint16_t mission_id, const OptionalList<bsNetResCommonWave>& wave_list,
                   const std::string& master_url, const std::string& master_hash);
  // Only when all three are there.
  void UpdateResult(const OptionalList<bsNetResCommonMissionTreasure>& m_mission_treasure,
                    const OptionalList<Table::M_MissionClearReward::Param>& m_mission_clear_reward,
                    const OptionalList<Table::M_UnitReward::Param>& m_unit_reward);
};
