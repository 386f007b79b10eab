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

void gdUserDataMission::UpdateResult(const MissionResultResultProtocol::BODY& body) {
  if (body.m_mission_treasure && body.m_mission_clear_reward && body.m_unit_reward)
    MissionResult = {*body.m_mission_treasure, *body.m_mission_clear_reward, *body.m_unit_reward};
}
