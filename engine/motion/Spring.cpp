/*
 * Covers a share of the remaining way that depends on the time passed, not on the number of
 * frames.
 */
#include "engine/motion/Spring.h"

const ComponentKind Spring::kind =
    ComponentKind::of<Spring>("spring", nullptr, {property("strength", &Spring::strength)});

Vec3 Spring::approach(Vec3 from, Vec3 to, float strength, float time) {
  const Vec3 next = mix(to, from, std::exp(-strength * time));
  // The exponential alone never arrives, and `advance` waits for the exact target.
  return (to.xy() - next.xy()).length() < 0.25f ? to : next;
}

void Spring::begin(Vec3 to) {
  target = to;
  setEnabled(true);
  go();
}

bool Spring::advance() {
  if (!isEnabled()) return false;
  // Where nobody sees it, it is there at once.
  const Vec3 next =
      isActiveAndEnabled() ? approach(object()->position(), target, strength, timePassed()) : target;
  object()->setPosition(next);
  if (next != target) return true;
  rest();
  finished();
  // A handler of `finished` may have begun it again.
  return going();
}
