/*
 * Takes a menu through Closed, Opening, Open and Closing with two groups of tweens. Tokens hold
 * the HUD's state and the back key, and closing drops both at once, before the menu is out of
 * sight.
 */
#include "game/battle/hud/buttons/SlidingMenu.h"

#include "game/battle/core/scene/InGame.h"

namespace btl {

Ref<SlidingMenu> SlidingMenu::on(Ref<SceneObject> object, BattleUI::UIState holds, int openingGroup) {
  const auto menu = object->add<SlidingMenu>();
  menu->holds_ = holds;
  menu->opening_ = openingGroup;
  menu->tm = object->add<UITweenManager>();
  menu->tm->collect(object, false);
  object->setActive(false);
  return menu;
}

void SlidingMenu::Open() {
  // A menu that is still sliding out may be opened again.
  if (IsHolding()) return;
  state = State::Opening;
  object()->setActive(true);
  hudState_ = InGame::UI->HoldState(holds_);
  backKey_ = InGame::PushApplicationBack([this] { Close(); });
  slide(opening_, opening_ + 1, [this] { state = State::Open; });
}

void SlidingMenu::Close() {
  if (!IsHolding()) return;
  state = State::Closing;
  hudState_.drop();
  backKey_.drop();
  slide(opening_ + 1, opening_, [this] {
    state = State::Closed;
    object()->setActive(false);
  });
  onClose();
}

void SlidingMenu::slide(int group, int instead, std::function<void()> done) {
  // The opposite slide loses its completion before it is stopped, or a reopened menu could still
  // be hidden by the closing it interrupted.
  tm->Queue.ClearCompletion(instead);
  tm->each(instead, [](Tween& tween) { tween.stop(); });
  tm->playOnce(group, std::move(done));
}

}  // namespace btl
