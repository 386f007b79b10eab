/*
 * Runs the option menu, which stays in the scene and is switched on and off instead of being
 * created and destroyed. It is no BattleWindow but takes the same holds through Hold::take.
 * isOpen_ guards its buttons and switches, so nothing reacts while it slides out. In a mission
 * Open also stops time and keeps that as a token, which Close drops or OnEscapeEvent passes on to
 * the escape dialog.
 */
#include "game/battle/hud/windows/UIMenu.h"

#include "engine/touch/Toggle.h"
#include "game/Screens.h"
#include "game/battle/board/BBS.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {
namespace {

constexpr int helpPage = 1;

// Each entry joins a place in the layout to its getter and setter. OnAwake and Open both walk this
// table, so a new entry needs toggles named active and deactive beneath its path.
constexpr struct {
  const char* path;
  bool (*isOn)();
  void (*set)(bool);
} switches[] = {{"option/bgm", gsSound::IsOptionBGM, gsSound::SetOptionBGM},
                {"option/se", gsSound::IsOptionSE, gsSound::SetOptionSE},
                {"option/voice", gsSound::IsOptionVoice, gsSound::SetOptionVoice}};

// A wave that has been decided stays so, whatever the player was doing then.
bool isUndecided() { return InGame::IsPlayMode() && InGame::UI->State() != BattleUI::UIState::Disable; }

// Others wait for nobody, so only a mission stops.
Token stopTime() {
  // An empty token means that nothing was stopped, and Open shows the pause sign by that.
  if (BattleData::IsPvP() || !BattleData::IsSingle() || !isUndecided()) return {};
  InGame::Game->SetPause(true, true);
  return Token([game = InGame::Game] {
    // If the battle was decided in the meantime, only the clock is set going again, and the game's
    // own state isn't touched.
    if (game) isUndecided() ? game->SetPause(false) : Clock::get().setTimeScale(1);
  });
}

std::uint32_t escapeDialog() {
  return BattleData::IsPvP()      ? Resource::escape_dialog_pvp
         : BattleData::IsSingle() ? Resource::escape_dialog_single
                                  : Resource::escape_dialog_gvg;
}

class BattleUIEscapeDialog : public BattleWindow {
 public:
  Token pause;

  void OnAwake() override {
    OnTap("decline", [this] { Close(); });
    OnTap("accept", [this] {
      isEscaping = true;
      Close();
    });
  }

 private:
  void OnClosed() override {
    // Asked again here, because the wave may have ended while the dialog was closing. The pause is
    // dropped after the escape, so its own check sees the state that the escape left.
    if (isEscaping && isUndecided()) InGame::Game->SetEscape();
    pause.drop();
  }

  bool isEscaping = false;
};

}  // namespace

void UIMenu::OnAwake() {
  tw = object()->add<UITweenManager>();
  tw->InitFromObject(object(), false);
  object()->find("option/chat")->setActive(BattleData::IsGvG());
  object()->find("option/help")->setActive(!BattleData::IsGvG());

  const auto onTap = [this](const char* button, std::function<void()> action) {
    object()->find(button)->getOrAdd<UIButtonEx>()->click.subscribe(this, [this, action] {
      // During the tween out the buttons are still there to be tapped, but no longer do anything.
      if (isOpen_) action();
    });
  };
  onTap("btn_close", [this] { Close(); });
  onTap("option/escape/btn_escape", [this] { OnEscapeEvent(); });
  onTap("option/help/btn_help", [] { UIDialogHolder::OpenWebViewFull(helpPage); });
  onTap("option/chat/btn_chat", [this] {
    // The board waits for the end of the tween, and opens only if nothing else has taken the HUD
    // by then.
    Close([] {
      if (InGame::UI->IsNormalState()) InGame::UI->board->Open();
    });
  });
  for (const auto& sound : switches)
    object()
        ->find(sound.path)
        ->find("active")
        ->get<Toggle>()
        ->changed.subscribe(this, [this, sound](bool on) {
          if (isOpen_) sound.set(on);
        });
}

void UIMenu::Open() {
  if (!InGame::UI->IsNormalState()) return;
  isOpen_ = true;
  object()->setActive(true);
  hold_ = BattleWindow::Hold::take(
      object(), {.state = BattleUI::UIState::Option, .layer = BattleWindow::OverAll}, [this] { Close(); });
  // isOpen_ is already true, so a reported change would be written back as the player's choice.
  // That is why the toggle is set silently.
  for (const auto& sound : switches)
    object()->find(sound.path)->find(sound.isOn() ? "active" : "deactive")->get<Toggle>()->setSilently(true);
  tw->playOnce(0);

  pause_ = stopTime();
  InGame::Variables->pause->setLayerOfTree(object()->layer());
  InGame::Variables->pause->setActive(bool(pause_));
}

// When the menu isn't open, then is dropped without being called. Otherwise it runs after the
// tween, once the object is inactive. The holds and the pause go back before the tween, so the
// battle runs on while the menu slides out.
void UIMenu::Close(std::function<void()> then) {
  if (!std::exchange(isOpen_, false)) return;
  hold_ = {};
  pause_.drop();
  InGame::Variables->pause->setActive(false);
  tw->playOnce(
      0,
      [this, then = std::move(then)] {
        object()->setActive(false);
        if (then) then();
      },
      UITweenManager::Dir::Reverse);
}

void UIMenu::OnEscapeEvent() {
  // Opened before the menu closes, so the HUD doesn't fall back to its normal state in between. If
  // it can't open, the menu stays as it is with its pause.
  const auto dialog = BattleWindow::Open<BattleUIEscapeDialog>(
      {.layout = BattleResource::LoadTemplate(escapeDialog()), .layer = BattleWindow::OverAll});
  if (!dialog) return;
  // Moved before Close, which would otherwise drop the pause and let the mission run on behind the
  // question.
  dialog->pause = std::move(pause_);
  Close();
}

}  // namespace btl
