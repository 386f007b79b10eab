/*
 * Plays one group of tweens at a time and can remove the object some time after they end. `wake`
 * has to collect the tweens before `Play` can start them.
 */
#include "game/battle/stage/effects/BattleUIEffect.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/ui/Effect.h"

namespace btl {

void BattleUIEffect::wake() {
  tweens_ = object()->add<TweenGroups>();
  tweens_->collect(object());
  tweens_->each([](Tween& tween) { tween.gameTime = true; });
}

void BattleUIEffect::Play(Anim anim) {
  tweens_->each(anim_, [](Tween& tween) { tween.stop(); });
  anim_ = anim;
  hasTweens_ = tweens_->play(anim, TweenDirection::Forward, Rewind::Before);
}

void BattleUIEffect::update() {
  // A group without tweens counts as not playing, so its erase time runs from the next update.
  if (!eraseSec_ || isPlaying()) return;
  *eraseSec_ -= Clock::get().frameTime();
  if (*eraseSec_ <= 0) object()->destroy();
}

void BattleUIParticleAutoErase::start() {
  run([this]() -> Task<> {
    const auto all = object()->getAllInChildren<Effect>();
    // With no particles `none_of` would be true at once and the object would go.
    if (all.empty()) co_return;
    co_await until(
        [&] { return std::ranges::none_of(all, [](auto& one) { return one && one->playing(); }); });
    object()->destroy();
  });
}

}  // namespace btl
