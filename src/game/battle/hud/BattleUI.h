#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/hud/Newest.h"
#include "game/battle/hud/touch/CharacterTouch.h"

class UICommonButton;

namespace btl {

class BattleUICameraShake;
class BBS;
class LogBoardBase;
class Tweet;

// The battle's buttons, headers and gauges, and the state that says which of them take a touch. A menu or a
// window holds its state for as long as it is open:
//
//   if (InGame::UI->IsNormalState()) state_ = InGame::UI->HoldState(BattleUI::UIState::Dialog);
class BattleUI : public Component {
 public:
  enum class UIState { Normal, SelectTarget, SkillMenu, ChangeMenu, Option, Dialog, Disable };

  Ref<CharacterTouch> charaTouch;
  Ref<BattleUICameraShake> cameraShake;
  Ref<UICommonButton> buttonAttack, buttonAuto, buttonSpeed;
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
  void BattleEndProc();
  void SetStateNormal() { isPlaying_ = true; }  // the battle goes on after an end

  // ---- what menus and windows hold
  // `Disable` before play and after a wave's end, whatever is held; else the newest holder's, or `Normal`.
  UIState State() const { return isPlaying_ ? state_.valueOr(UIState::Normal) : UIState::Disable; }
  bool IsNormalState() const { return State() == UIState::Normal; }
  Token HoldState(UIState state) { return state_.hold(state); }
  Token HoldCost(int aura) { return cost_.hold(aura); }  // the footer shows what it would leave
  int Cost() const { return cost_.valueOr(0); }

  void CloseCommandMenus() {}  // those of the skills, the faces and the allies
  void CloseAllWindows();

  static void SetEffectVisible(bool visible);
  static void ApplySpeed(BattleData::eSpeedMode mode);
  static void ApplyAutoMode();  // tells the battle of `BattleData::IsAutoMode`

 private:
  bool isPlaying_ = false;
  Newest<UIState> state_;
  Newest<int> cost_;
};

}  // namespace btl
