/*
 * Drives the effects by real time while the game's clock stands still, and destroys the object
 * once none goes on.
 */
#include "ui/common/bsEffectTouchEffect.h"

#include <algorithm>

void bsEffectTouchEffect::SetRenderQueue(int queue) {
  for (const auto& widget : object()->getAllInChildren<Widget>()) widget->setQueue(queue);
}

void bsEffectTouchEffect::update() {
  constexpr float longestFrozen = 0.5f;  // seconds since its beginning
  const bool isFrozen = Clock::get().timeScale() == 0;
  if (isFrozen)
    for (const auto& effect : effects_) effect->advance(Clock::get().realFrameTime());
  // While frozen, an effect counts as ended after half a second, even if it still plays.
  const bool goesOn = std::ranges::any_of(effects_, [=](auto& effect) {
    return effect->playing() && !(isFrozen && effect->time() >= longestFrozen);
  });
  if (!goesOn) object()->destroy();
}
