#pragma once
#include <array>

#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/ICmd.h"

namespace btl {

class UICharaSelectTarget;
class UILockonCursol;

// Touches on the fighters, and the two whom the buttons are about: the target, which is a foe that was
// tapped, and the operated fighter.
//
//   InGame::getProxy()->addBattleCommand(BattleData::ActiveAvatarID, turn, kind, BattleData::TargetAvatarID);
//   InGame::UI->charaTouch->ChangeNextOperationCharacter(true);
class CharacterTouch : public Component {
 public:
  void Load();
  void CreateCharacterCollision();  // for each place in front that is taken and has none yet
  void BattleInit();                // before a next wave
  void Update();
  void BattleEndProc();

  // ---- the target
  void Init3() { aimAt(0); }

  // ---- the operated fighter
  void ChangeNextOperationCharacter(bool afterCommandInput);  // the next who can be given a command
  void ChangeNextCharacter_Button();                          // the next who is up
  void ChangeNextCharacter_PlaceIdx(int placeIdx, ETeamID teamID);
  void DeadCharacter(std::int64_t avatarID);

  // ---- whom commands will reach
  void PlaySelectAnim_Command() { areLockonsStale_ = true; }  // that of the operated fighter, while it waits
  void OnAddCommand(const ICmd& command);                     // any of the player's team, for a moment

  void BlackBack(bool start);  // dims the stage

 private:
  static constexpr int places = 10;

  void OnTouch(int frontNo);
  void OnLongTouch(int frontNo);
  void aimAt(int place);
  void ChangeNextTarget();
  void HideTargetCursol();
  void showLockons();

  Ref<UICharaSelectTarget> charaSelectTarget;
  int targetPlace_ = 0;
  std::array<Ref<UILockonCursol>, places> lockonCursol;  // these two by front number
  std::array<Ref<SceneObject>, places> collisionObj;
  bool areLockonsStale_ = false;  // a frame may replay hundreds of entries; they are shown once after them
  Ref<SceneObject> blackSSP;
};

}  // namespace btl
