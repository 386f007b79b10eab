/*
 * Gives the small buttons of the HUD their controls and taps. SetStart adds the button, sets its
 * callback and updates it once; the subclasses differ in the tap and in what they refresh. Auto
 * play and speed live in BattleData, and the buttons change them there and then show them. The
 * menu and the chat can be tapped only in the HUD's normal state.
 */
#include "game/battle/hud/buttons/SmallButtons.h"

#include "game/battle/board/BBS.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/tutorial/gsTutorial.h"

namespace btl {
namespace {

// The lesson's scripts allow all buttons after each step, but not these.
class ButtonOutsideLesson : public UICommonButton {
 public:
  void setEnabled(bool on) override { UICommonButton::setEnabled(on && !gsTutorial::IsFirstTutorial()); }
};

void OnMenuButtonEvent() {
  // The back key comes here without passing the button, whether that is enabled or not, so the
  // mode is checked here.
  if (InGame::IsPlayMode()) InGame::Dialog->OpenCloseMenu();
}

}  // namespace

void SmallButton::SetStart(std::string_view control, std::function<void()> tap) {
  button = object()->find(control)->add<ButtonOutsideLesson>();
  button->setEnabled(true);
  button->SetCallback(std::move(tap));
  // Comes last because the overrides use button, and it spares the control a first frame with a
  // stale look.
  OnUpdate();
}

// ---- auto

void ButtonAuto::OnAwake() {
  // Nobody could switch it off there.
  if (gsTutorial::IsFirstTutorial()) BattleData::IsAutoMode() = false;
  SetStart("btn_auto", [this] {
    BattleData::IsAutoMode() = !BattleData::IsAutoMode();
    InGame::UI->CloseCommandMenus();
    ApplyAutoMode();
    InGame::getProxy()->save(CBattleProxy::ESaveFlags::eStaticOnly);  // a resumed battle has it, too
  });
  tw = object()->add<UITweenManager>();
  tw->InitFromObject(object());
  // Needs both button and tw. It shows auto play as off, whatever the setting, until ApplyAutoMode
  // is called.
  SetOnfOff(false);
}

void ButtonAuto::ApplyAutoMode() {
  // In a single battle the setting goes to all fighters of the player's team in front, elsewhere
  // to the operated one alone.
  const auto steered = BattleData::IsSingle() ? InGame::CM->GetFrontAvatarIDs(BattleData::UserTeamID)
                                              : std::vector{BattleData::ActiveAvatarID};
  for (const std::int64_t id : steered) InGame::getProxy()->setAutoMode(id, BattleData::IsAutoMode());
  SetOnfOff(BattleData::IsAutoMode());
}

void ButtonAuto::SetOnfOff(bool on) {
  enum Group { Off = 1, On };
  constexpr Color white, ink = Color::bytes(20, 26, 56);
  button->button()->setSprite(ButtonState::Normal, on ? "btn_000_nor" : "btn_000_dis");
  // The label's tint has to know its colour, or would bring the old one back at the next touch.
  for (const auto& tint : button->object()->getAllInChildren<ButtonTint>())
    if (tint->target.from(*tint).as<Label>()) tint->setColor(ButtonState::Normal, on ? ink : white);
  // One of the two groups plays while the other is held back, so both lines are needed at every
  // change.
  keepPlaying(tw, Off, !on);
  keepPlaying(tw, On, on);
}

// ---- speed

void ButtonSpeed::OnAwake() {
  SetStart("btn_speed", [this] {
    using enum BattleData::eSpeedMode;
    // The current mode is the index and the entry is the mode that follows, so this table and the
    // one in OnUpdate depend on the order of the enum's values.
    BattleUI::ApplySpeed(std::array{NORMAL, FAST, SLOW, SLOW}[BattleData::SpeedMode]);
    // Only a local single battle changes the saved speed; elsewhere the choice ends with the mode
    // itself.
    if (BattleData::IsLocalSingle()) BattleData::SavedSpeedMode = BattleData::SpeedMode;
    OnUpdate();
  });
}

void ButtonSpeed::OnUpdate() {
  // STOP has no picture in the table of three, so the icon stays as it was.
  if (BattleData::SpeedMode == BattleData::STOP) return;
  showSprite(object()->find("btn_speed/speed/icon")->get<Sprite>(),
             std::array{"speed_02", "speed_00", "speed_01"}[BattleData::SpeedMode]);
}

// ---- menu and chat

void ButtonMenu::OnAwake() { SetStart("btn_menu", OnMenuButtonEvent); }
void ButtonMenu::Init2() { backKey_ = InGame::PushApplicationBack(OnMenuButtonEvent); }
void ButtonMenu::OnUpdate() { button->setEnabled(InGame::UI->IsNormalState()); }

void ButtonSimpleChat::OnAwake() {
  SetStart("chat_btn", [] { InGame::UI->board->OpenBBSSubWindow(); });
}
void ButtonSimpleChat::OnUpdate() { button->setEnabled(InGame::UI->IsNormalState()); }

}  // namespace btl
