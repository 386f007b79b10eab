#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/CBattleAvatarInfo.h"

namespace btl {

// Openings, changes of wave and endings. They are all over at once so far.
class BattleWave : public Component {
 public:
  bool hasEndADV = false;  // a story has ended the battle, and the screen is covered already

  Task<> BattleStart0(bool /*fResumeStart*/) { co_return; }
  Task<> BattleStart1() { co_return; }
  Task<> ResumeStart() { co_return; }
  Task<> Wave1(CBattleTeamInfo) { co_return; }
  Task<> Wave2(CBattleTeamInfo) { co_return; }
  Task<> MissionWin(CBattleTeamInfo) { co_return; }
  Task<> MissionFailed(bool /*isEscape*/) { co_return; }
  void SetLastDaedAvatarID(std::int64_t) {}
};

}  // namespace btl
