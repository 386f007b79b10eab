#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/CBattleAvatarInfo.h"

namespace btl {

class BattleUIEffect;

// Stages what lies between the turns: the opening, the change of waves with their stories, and the end.
//
//   co_await InGame::Wave->Wave1();  // the curtain is closed: the next foes can be set up
//   co_await InGame::Wave->Wave2(teamInfo);
class BattleWave : public Component {
 public:
  bool hasEndADV = false;  // a story has ended the battle, and the screen is covered already

  Task<> BattleStart0(bool fResumeStart);  // while the screen is still covered; then one of the next two
  Task<> BattleStart1();
  Task<> ResumeStart();

  Task<> Wave1();
  Task<> Wave2(CBattleTeamInfo teamInfo);

  Task<> MissionWin(CBattleTeamInfo teamInfo);
  Task<> MissionFailed(bool isEscape);
  void SetLastDaedAvatarID(std::int64_t avatarID);  // the last of the party to fall speaks at a defeat

 private:
  Task<> Adv(bool isStart, int battle_no);
  Task<> leaveTheStage();

  bool hasBoss = false, isOnlyWave_ = false;
  std::int64_t lastDeadAvatarID = 0;
  Ref<BattleUIEffect> waveEff;
};

}  // namespace btl
