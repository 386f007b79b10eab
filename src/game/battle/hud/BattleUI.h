#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/hud/touch/CharacterTouch.h"

namespace btl {

class BattleUICameraShake;
class BBS;
class LogBoardBase;
class Tweet;

// The battle's buttons, headers and gauges. None is shown yet: it only does what the stage lives on.
class BattleUI : public Component {
 public:
  enum class UIState { Normal, SelectTarget, SkillMenu, ChangeMenu, Option, Dialog, Disable };

  Ref<CharacterTouch> charaTouch;
  Ref<BattleUICameraShake> cameraShake;
  Ref<BBS> board;  // these three may be absent
  Ref<Tweet> tweet;
  Ref<LogBoardBase> LogBoard;

  void wake() override { charaTouch = object()->add<CharacterTouch>(); }

  // ---- the course of a battle
  void PlayLoadingIcon() {}
  void StopLoadingIcon() {}
  void Init();
  void BattleInit() {}
  Task<> Init2();  // the opening calls these two
  void InitTargetCursol() {}
  void GamePlayStarted();
  void Update();  // each frame while the battle is played or paused
  void OnUpdateTurn();
  void OnUpdateCommand();
  void OnAvatarCountChange() {}
  void OnExchangeFrontBack(std::int64_t /*frontAvatarID*/, std::int64_t /*backAvatarID*/) {}
  void OnActiveAvatarChange(std::int64_t newActiveAvatarID, bool afterCommandInput);
  void BattleEndProc() { state = UIState::Disable; }

  UIState State() const { return state; }
  bool IsNormalState() const { return state == UIState::Normal; }
  void SetState(UIState next) { state = next; }

  static void SetEffectVisible(bool visible);
  static void ApplySpeed(BattleData::eSpeedMode mode);
  static void ApplyAutoMode();  // tells the battle of `BattleData::IsAutoMode`

 private:
  UIState state = UIState::Disable;
};

}  // namespace btl
