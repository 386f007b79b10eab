/*
 * Maps the share of time that has passed to the share of the change that is done, with one formula
 * for each curve.
 */
#include "engine/motion/Curve.h"

std::span<const std::string_view> namesOf(Curve) {
  static constexpr std::string_view names[] = {"linear",      "ease-in",   "ease-out",
                                               "ease-in-out", "bounce-in", "bounce-out"};
  return names;
}

namespace {

// Falls from 0 to 1 and springs back three times, each time half as fast.
float bounce(float time) {
  time *= 2.75f;  // now the fall takes 1
  // The arcs span -1 to 1, 1 to 2, 2 to 2.5 and 2.5 to 2.75, and the first is entered at its
  // middle. At 1.5 the second is halfway: 1 - 1/4 = 0.75.
  float start = -1, width = 2;
  while (time > start + width && width > 0.25f) {
    start += width;
    width /= 2;
  }
  const float off = time - (start + width / 2);
  return 1 - width * width / 4 + off * off;
}

}  // namespace

float along(Curve curve, float time) {
  switch (curve) {
    case Curve::Linear:
      break;
    case Curve::EaseIn:
      return time * time;
    case Curve::EaseOut:
      return time * (2 - time);
    case Curve::EaseInOut:
      return time * time * (3 - 2 * time);
    case Curve::BounceIn:
      return 1 - bounce(1 - time);
    case Curve::BounceOut:
      return bounce(time);
  }
  return time;
}
