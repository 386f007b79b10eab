#pragma once
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {

// Openings, changes of wave and endings. They are all over at once so far.
class BattleWave : public Component {
 public:
  bool hasEndADV = false;  // a story has ended the battle, and the screen is covered already

  Task<> BattleStart0(bool /*fResumeStart*/) { return showAll(); }
  Task<> BattleStart1() { return InGame::UI->Init2(); }
  Task<> ResumeStart() { return InGame::UI->Init2(); }
  Task<> Wave1(CBattleTeamInfo) { co_return; }
  Task<> Wave2(CBattleTeamInfo) { return showAll(); }
  Task<> MissionWin(CBattleTeamInfo) { co_return; }
  Task<> MissionFailed(bool /*isEscape*/) { co_return; }
  void SetLastDaedAvatarID(std::int64_t) {}

 private:
  static Task<> showAll() {
    for (const auto& character : InGame::CM->GetFrontCharacters(ETeamID::eUnknown)) {
      character->MotionWait();
      character->UpdateGaugeVisible(true);
      if (character->Avatar().isDead()) character->showFallen();
    }
    co_return;
  }
};

}  // namespace btl
