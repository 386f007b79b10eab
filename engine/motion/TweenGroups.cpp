/*
 * Gathers tweens into numbered groups, plays a group as one and reports its end. `play` notes how
 * the group is to run and enters this object in the motion list; from the next frame on, `advance`
 * hands the group to `settle`, which counts down the wait, starts the tweens and later tells the
 * end.
 */
#include "engine/motion/TweenGroups.h"

#include <algorithm>

#include "engine/motion/Tweens.h"

namespace {

bool isForward(const Tween& tween, TweenDirection direction) {
  if (direction != TweenDirection::Toggle) return direction == TweenDirection::Forward;
  // At factor 0 there is no way back, so it goes forward whatever its last direction was.
  return tween.factor() == 0 || !tween.forward();
}

}  // namespace

void TweenGroups::collect(Ref<SceneObject> object, bool below) {
  if (!object) return;
  for (auto& component : object->components()) {
    auto* tween = dynamic_cast<Tween*>(component.get());
    if (!tween) continue;
    auto& tweens = groups_[tween->group].tweens;
    std::erase(tweens, nullptr);
    if (std::find(tweens.begin(), tweens.end(), tween) == tweens.end()) tweens.emplace_back(tween);
  }
  if (!below) return;
  for (auto& child : object->children())
    if (child->isActive()) collect(*child, true);
}

void TweenGroups::Group::start() {
  each([this](Tween& tween) {
    const bool forward = isForward(tween, direction);
    if (rewind == Rewind::None)
      tween.play(forward);
    else
      tween.restart(forward);
  });
}

bool TweenGroups::play(int number, TweenDirection direction, Rewind rewind, float wait) {
  Group& group = groups_[number];
  group.playing = true;
  // `advance` skips the group in this frame, so even an empty one ends no earlier than the next.
  group.since = Clock::get().frameCount();
  group.wait = wait;
  group.direction = direction;
  group.rewind = rewind;

  bool found = false;
  group.each([&](Tween& tween) {
    found = true;
    if (wait <= 0 || rewind != Rewind::Before) return;
    tween.stop();
    // A tween about to run backward has its beginning at factor 1.
    tween.setFactor(isForward(tween, direction) ? 0 : 1);
  });
  if (wait <= 0) group.start();
  go();
  return found;
}

bool TweenGroups::playing(int group) const {
  const auto at = groups_.find(group);
  return at != groups_.end() && at->second.playing;
}

bool TweenGroups::Group::busy() const {
  return std::ranges::any_of(tweens, [](const Ref<Tween>& tween) {
    // Loops and ping-pongs don't count, or their group would never end.
    return tween && tween->playing() && tween->style == TweenStyle::Once;
  });
}

MotionList& TweenGroups::list() const { return Tweens::get().groups; }

bool TweenGroups::advance() {
  for (auto& [number, group] : groups_) {
    if (group.playing && group.since != Clock::get().frameCount()) settle(group);
    // A handler may have destroyed this, and the map with it.
    if (!alive()) return false;
  }
  // Asked after the loop, since a handler can play a group that the loop has already passed.
  const bool more = std::any_of(groups_.begin(), groups_.end(), [](auto& one) { return one.second.playing; });
  if (!more) rest();
  return more;
}

void TweenGroups::settle(Group& group) {
  if (group.wait > 0) {
    group.wait -= Clock::get().realFrameTime();
    if (group.wait <= 0) group.start();
    return;
  }
  if (group.busy()) return;
  // Cleared before the handlers run, so that one which plays the group again isn't undone.
  group.playing = false;
  group.ended();
}
