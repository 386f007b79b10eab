/*
 * Runs a progress from 0 to 1, or to 2 for there and back, and shows the `factor` that follows
 * from it and the direction. `play`, `restart` and `wake` set it going; `advance` then counts down
 * the delay, moves, shows and reports the end.
 */
#include "engine/motion/Tween.h"

#include <cmath>

std::span<const std::string_view> namesOf(TweenStyle) {
  static constexpr std::string_view names[] = {"once", "loop", "ping-pong"};
  return names;
}

const ComponentKind Tween::kind =
    ComponentKind::of<Tween>("", nullptr,
                             {property("group", &Tween::group), property("delay", &Tween::delay),
                              property("duration", &Tween::duration), property("curve", &Tween::curve),
                              property("plays", &Tween::style), property("game-time", &Tween::gameTime),
                              property("autoplay", &Tween::autoplay)});

float Tween::factor() const {
  // On the way back 1.25 gives 0.75, or 0.25 when it plays backwards.
  const float way = progress_ > 1 ? 2 - progress_ : progress_;
  return forward_ ? way : 1 - way;
}

void Tween::direct(bool forward, float factor) {
  forward_ = forward;
  progress_ = forward ? factor : 1 - factor;
}

void Tween::setFactor(float factor) {
  direct(forward_, factor);
  show();
}

void Tween::play(bool forward) {
  direct(forward, factor());
  if (!playing()) wait_ = delay;
  // `go` does nothing for one that still goes, so it has to stop first to be listed again.
  if (!isActiveAndEnabled()) stop();  // nobody may be advancing it any more
  setEnabled(true);
  go();
}

void Tween::begin() {
  stop();
  direct(true, 0);
  play();
}

void Tween::restart(bool forward) {
  stop();
  direct(forward, forward ? 0 : 1);
  show();
  play(forward);
}

void Tween::reset() {
  direct(true, 0);
  wait_ = delay;
  show();
}

void Tween::wake() {
  if (!autoplay || playing()) return;
  wait_ = delay;
  go();  // without switching it on
}

void Tween::move(float time) {
  progress_ += duration > 0 ? time / duration : 1;
  switch (style) {
    case TweenStyle::Once:
      progress_ = std::min(progress_, 1.f);
      break;
    case TweenStyle::Loop:
      progress_ = std::fmod(progress_, 1.f);
      break;
    case TweenStyle::PingPong:
      progress_ = std::fmod(progress_, 2.f);
      break;
  }
}

bool Tween::advance() {
  if (!isEnabled()) return false;
  const bool hidden = !isActiveAndEnabled();
  // It leaves the list but still goes, so being shown lists it again.
  if (hidden && style != TweenStyle::Once) return false;

  if (hidden) {
    progress_ = 1;
  } else {
    wait_ -= timePassed(gameTime);
    if (wait_ > 0) return true;
    // Time beyond the delay isn't lost: with 0.02 left and 0.05 passed it moves by 0.03 seconds.
    move(-std::exchange(wait_, 0.f));
  }
  const bool over = style == TweenStyle::Once && progress_ >= 1;
  // Stopped before `finished`, so that a handler can start it again.
  if (over) stop();
  show();
  if (over) finished();
  return playing();
}
