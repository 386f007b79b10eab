/*
 * Takes a mission from its start to its result. A start keeps the mission's id, its wave ids and
 * the place of its master data for the battle; a result updates the gift box, the lists of what
 * was gained and the player's possessions. Normal and event missions share the same two functions,
 * startMission and endMission. forgetResult empties what a result fills.
 */
#include "data/gdMission.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "data/gdHome.h"
#include "data/gdUserDataLocal.h"
#include "protocol/Account.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "protocol/StatusCode.h"

// Assigning a whole new value also empties wave_list, so the waves of the former mission don't
// stay in front of the new ones.
void gdMissionStart::Setup(std::uint16_t id, const std::vector<bsNetResCommonWave>& waves,
                           const std::string& url, const std::string& hash) {
  *this = {id, {}, url, hash};
  for (const auto& wave : waves) wave_list.push_back(wave.mission_wave_id);
}

void gdUserDataMission::UpdateStart(std::uint16_t mission_id,
                                    const OptionalList<bsNetResCommonWave>& wave_list,
                                    const std::string& master_url, const std::string& master_hash) {
  // Without waves the former start is kept whole, its mission_id included.
  if (wave_list) MissionStart.Setup(mission_id, *wave_list, master_url, master_hash);
}

void gdUserDataMission::UpdateResult(
    const OptionalList<bsNetResCommonMissionTreasure>& m_mission_treasure,
    const OptionalList<Table::M_MissionClearReward::Param>& m_mission_clear_reward,
    const OptionalList<Table::M_UnitReward::Param>& m_unit_reward) {
  if (m_mission_treasure && m_mission_clear_reward && m_unit_reward)
    MissionResult = {*m_mission_treasure, *m_mission_clear_reward, *m_unit_reward};
}

// ---- a start

namespace {

void startMission(std::uint16_t mission_id, const MissionStartResultProtocol::BODY& body) {
  takeOver(body);
  gdUserData::Mission().UpdateStart(mission_id, body.wave_list, body.master_url, body.master_hash);
}

void UpdateMissionStartStaminaShortage(const MissionStartResultProtocol& reply) {
  gdUserData::General().UpdateStatus(reply.body.u_status);
}

}  // namespace

// The player is told of the shortage with the newest numbers.
FAILED(MissionStart) {
  // Other failures leave the status as it is.
  if (reply.StatusCode() == eStatusCodeTable::SC_StaminaShortage) UpdateMissionStartStaminaShortage(reply);
}
RECEIVED(MissionStart, UpdateMissionStart) {
  startMission(sent.mission_id, reply.body);
  // Saved only once the first tutorial is through, and only for normal missions: event starts
  // don't come this way.
  if (gdUserData::General().TutorialInit() >= PlayerTutorialRequestBody::FirstTutorialLastStep)
    gdUserData::Local().SaveSuspendPreStaticData(sent, reply);
}
RECEIVED(EventMissionStart, UpdateEventMissionStart) { startMission(sent.mission_id, reply.body); }

RECEIVED(MissionRestart) {}
RECEIVED(MissionSpcard) {}

// ---- a result

namespace {

// UpdateResult ignores a reply that lacks one of its lists, so without this the gains of an
// earlier mission could show as those of the next.
void forgetResult() {
  forgetAwakened();
  gdUserData::SkillBlock().GetList.clear();
  gdUserData::Mission().MissionResult = {};
}

void endMission(const MissionResultResultProtocol::BODY& body) {
  gdUserData::Home().UpdateBox(body.box_hash, body.box_count);
  takeAwakened(body);
  refill(gdUserData::SkillBlock().GetList, body.get_skillblock_list);
  gdUserData::Mission().UpdateResult(body.m_mission_treasure, body.m_mission_clear_reward,
                                     body.m_unit_reward);
  // Comes last, so that takeAwakened above still runs before the body is taken over.
  takeOver(body);
}

}  // namespace

FORGET(MissionResult) { forgetResult(); }
RECEIVED(MissionResult, UpdateMissionResult) { endMission(reply.body); }

FORGET(EventMissionResult) { forgetResult(); }
RECEIVED(EventMissionResult, UpdateEventMissionResult) { endMission(reply.body); }
