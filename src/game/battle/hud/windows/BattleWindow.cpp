/*
 * Runs a battle window from its creation to its end: the layout is cloned under the GUI camera,
 * show takes the holds and starts the tween, Close plays it back, and vanish returns the holds and
 * calls OnClosed. The shade, the blur, the HUD's state and the back key are all tokens gathered in
 * a Hold, so dropping them gives each back to whoever held it before. The shade is one shared
 * object, and its layer and its tap follow the newest holder. Hold::take needs no BattleWindow,
 * which lets the option menu use the same holds.
 */
#include "game/battle/hud/windows/BattleWindow.h"

#include "engine/scene/World.h"
#include "engine/touch/EventTrigger.h"
#include "game/Screens.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "ui/dialog/UIModalBackground.h"
#include "ui/widgets/UITweenManager.h"

namespace btl {
namespace {

int layerOf(BattleWindow::Layer layer) {
  return World::get().layer(layer == BattleWindow::OverAll ? "Gui2DDialog" : "Gui2D");
}

// The shade behind the windows. It is there while anybody holds it, and a tap on it goes to the newest of
// them.
class BattleUIDialogBackground : public Component {
 public:
  Token SetEnable(std::function<void()> onClick, BattleWindow::Layer layer) {
    const auto held = std::make_shared<Token>(holders_.hold({std::move(onClick), layer}));
    show();
    // The hold is dropped first, so that show() sees who is left. The shade itself may be gone by
    // then, hence the test of self.
    return Token([self = Ref(this), held] {
      held->drop();
      if (self) self->show();
    });
  }

  void wake() override {
    // The holder is looked up at the tap and not at the subscription, so it is the newest at that
    // moment. With none left the default holder's empty action runs.
    object()->child(0)->getOrAdd<EventTrigger>()->click.subscribe(this,
                                                                  [this] { holders_.valueOr({}).onClick(); });
  }

 private:
  struct Holder {
    std::function<void()> onClick = [] {};
    BattleWindow::Layer layer = BattleWindow::OverHud;
  };

  void show() {
    object()->setLayerOfTree(layerOf(holders_.valueOr({}).layer));
    object()->setActive(holders_.isHeld());
  }

  Newest<Holder> holders_;
};

}  // namespace

BattleWindow::Hold BattleWindow::Hold::take(Ref<SceneObject> window, const Kind& kind,
                                            std::function<void()> close) {
  // The shade and the back key may call this after the window has been destroyed, and close
  // usually holds a bare pointer to it. The test must come first.
  const auto whileThere = [window, close = std::move(close)] {
    if (window) close();
  };
  window->setLayerOfTree(layerOf(kind.layer));
  const auto backdrop = InGame::Variables->dialogBackground->getOrAdd<BattleUIDialogBackground>();
  return {backdrop->SetEnable(whileThere, kind.layer),
          kind.layer == OverAll ? UIModalBackground::Instance()->Blur() : Token(),
          kind.state ? InGame::UI->HoldState(*kind.state) : Token(), InGame::PushApplicationBack(whileThere)};
}

Ref<SceneObject> BattleWindow::create(const Kind& kind) {
  if (!kind.layout || InGame::UI->State() == BattleUI::UIState::Disable) return {};
  const auto object = kind.layout->clone(InGame::Variables->guiCamera->object());
  object->setName(kind.layout->name());
  return object;
}

void BattleWindow::show(const Kind& kind) {
  goesWithTween_ = kind.goesWithTween;
  hold_ = Hold::take(object(), kind, [this] { Close(); });
  OnTap("btn_close", [this] { Close(); });
  tm = object()->add<UITweenManager>();
  tm->InitFromObject(object());
  tm->playOnce(0);
}

// A layout without the button is passed over, so show can ask for btn_close in any window.
void BattleWindow::OnTap(std::string_view button, std::function<void()> action) {
  if (const auto found = object()->findInChildren(button))
    found->getOrAdd<UICommonButton>()->SetCallback(std::move(action));
}

void BattleWindow::PreviewCost(int aura) { cost_ = InGame::UI->HoldCost(aura); }

void BattleWindow::Close() {
  // A second call, say from a tap on the shade during the tween, ends here. OnClosing and OnClosed
  // therefore run once.
  if (std::exchange(isClosing_, true)) return;
  // The back key is released at once, while the shade and the HUD's state stay held until the
  // tween is over.
  hold_.back.drop();
  for (const auto& area : object()->getAllInChildren<TouchArea>()) area->setEnabled(false);
  gsSound::PlaySE(SE::SE_LOG_OPEN);
  OnClosing();
  if (goesWithTween_)
    tm->playOnce(
        0, [this] { vanish(); }, UITweenManager::Dir::Reverse);
  else
    vanish();
}

void BattleWindow::vanish() {
  // Destroys the object when this function returns, thus after OnClosed, which may still read the
  // window's members. The holds go back before OnClosed so that the next window finds the HUD
  // free.
  const Token gone([object = object()] { object->destroy(); });
  hold_ = {};
  cost_.drop();
  OnClosed();
}

void BattleWindow::CloseAll() {
  // Closing one window can take others with it, so each is tested before its turn.
  for (const auto& window : InGame::Variables->guiCamera->object()->getAllInChildren<BattleWindow>())
    if (window) window->Close();
}

}  // namespace btl
