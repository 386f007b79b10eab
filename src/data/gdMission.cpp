#include "data/gdMission.h"

void gdMissionStart::Setup(std::uint16_t id, const std::vector<bsNetResCommonWave>& waves,
                           const std::string& url, const std::string& hash) {
  *this = {id, {}, url, hash};
  for (const auto& wave : waves) wave_list.push_back(wave.mission_wave_id);
}

void gdUserDataMission::UpdateStart(std::uint16_t mission_id,
                                    const OptionalList<bsNetResCommonWave>& wave_list,
                                    const std::string& master_url, const std::string& master_hash) {
  if (wave_list) MissionStart.Setup(mission_id, *wave_list, master_url, master_hash);
}

void gdUserDataMission::UpdateResult(
    const OptionalList<bsNetResCommonMissionTreasure>& m_mission_treasure,
    const OptionalList<Table::M_MissionClearReward::Param>& m_mission_clear_reward,
    const OptionalList<Table::M_UnitReward::Param>& m_unit_reward) {
  if (m_mission_treasure && m_mission_clear_reward && m_unit_reward)
    MissionResult = {*m_mission_treasure, *m_mission_clear_reward, *m_unit_reward};
}
