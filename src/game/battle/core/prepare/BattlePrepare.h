#pragma once
#include "data/gdMission.h"
#include "engine/base/Bytes.h"
#include "engine/task/Task.h"
#include "protocol/Mission.h"

namespace btl {

// What a battle shows, and therefore needs on the device.
struct CBattleResourceInfo {
  std::vector<std::uint16_t> unit_id, equip_id, spcard_id;
};

// Prepares the next battle before its scene starts. There is no battle scene yet, so every preparation fails.
class BattlePrepare {
 public:
  static BattlePrepare& I() {
    static BattlePrepare instance;
    return instance;
  }

  // Whether the battle is ready: that of a mission which has just been started, or one that was cut off.
  Task<bool> setupSingleMission(MissionStartRequestBody, gdMissionStart) { co_return false; }
  Task<bool> setupSingleMission(Bytes /*staticData*/, Bytes /*dynamicData*/) { co_return false; }

  static std::string getStaticDataMasterHash(ByteView /*staticData*/) { return {}; }  // empty: unreadable
  const CBattleResourceInfo& getBattleResourceInfo() const { return m_btlResourceInfo; }

 private:
  CBattleResourceInfo m_btlResourceInfo;
};

}  // namespace btl
