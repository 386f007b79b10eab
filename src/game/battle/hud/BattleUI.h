#pragma once
#include "engine/scene/SceneObject.h"
#include "game/battle/core/facade/BattleData.h"
#include "game/battle/hud/Newest.h"
#include "game/battle/hud/touch/CharacterTouch.h"

class UICommonButton;
class UITweenManager;

namespace btl {

class BattleUICameraShake;
class BBS;
class ButtonAuto;
class ButtonMenu;
class SlidingMenu;
class Tweet;
class UIGuildHeader;
class UIPvPHeader;
class UISingleHeader;

// The battle's buttons, headers and gauges, and the state that says which of them take a touch. A menu or a
// window holds its state for as long as it is open:
//
//   if (InGame::UI->IsNormalState()) state_ = InGame::UI->HoldState(BattleUI::UIState::Dialog);
//
// Buttons and gauges aren't told of changes: they look at the battle in every frame.
class BattleUI : public Component {
 public:
  enum class UIState { Normal, SelectTarget, SkillMenu, ChangeMenu, Option, Dialog, Disable };

  Ref<CharacterTouch> charaTouch;
  Ref<BattleUICameraShake> cameraShake;
  Ref<UICommonButton> buttonAttack;  // for the lesson
  Ref<BBS> board;
  Ref<Tweet> tweet;

  void wake() override { charaTouch = object()->add<CharacterTouch>(); }

  // ---- the course of a battle
  void PlayLoadingIcon();
  void StopLoadingIcon();
  void Init();
  void BattleInit();  // before each wave
  Task<> Init2();     // the opening calls these two: the HUD slides in; the fighters stand at their places
  void InitTargetCursol();
  void GamePlayStarted();
  void Update();  // each frame while the battle is played or paused
  void OnUpdateTurn();
  void OnUpdateCommand();
  void OnExchangeFrontBack(std::int64_t frontAvatarID);  // who has come to the front
  void OnActiveAvatarChange(std::int64_t newActiveAvatarID, bool afterCommandInput);
  void BattleEndProc();
  void SetStateNormal();  // the battle goes on after an end

  // ---- what menus and windows hold
  // `Disable` before play and after a wave's end, whatever is held; else the newest holder's, or `Normal`.
  UIState State() const { return isPlaying_ ? state_.valueOr(UIState::Normal) : UIState::Disable; }
  bool IsNormalState() const { return State() == UIState::Normal; }
  Token HoldState(UIState state);
  Token HoldCost(int aura) { return cost_.hold(aura); }  // the footer shows what it would leave
  int Cost() const { return cost_.valueOr(0); }

  void CloseCommandMenus();  // those of the skills, the faces and the allies
  void CloseAllWindows();

  static void SetEffectVisible(bool visible);
  static void ApplySpeed(BattleData::eSpeedMode mode);

 private:
  void attachLayout();
  void attachButtons();
  void showState();

  bool isPlaying_ = false;
  Newest<UIState> state_;
  Newest<int> cost_;

  Ref<UISingleHeader> singleHeader;
  Ref<UIPvPHeader> pvpHeader;
  std::array<Ref<UIGuildHeader>, 2> guildHeader;  // right, left
  Ref<ButtonAuto> buttonAuto;
  Ref<ButtonMenu> buttonMenu;
  std::vector<Ref<SlidingMenu>> menus_;
  Ref<SceneObject> backCollider;
  std::array<Ref<UITweenManager>, 2> tm;  // of the common layer, and of that of the battle's kind
};

}  // namespace btl
