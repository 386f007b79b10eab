#pragma once

// How a value goes its way from a start to an end; `value` is the part of the way, 0 to 1.
namespace bsEasing {

inline float easeInOutCubic(float start, float end, float value) {
  const float half = (end - start) / 2, doubled = 2 * value, beyond = doubled - 2;
  return doubled < 1 ? half * doubled * doubled * doubled + start
                     : half * (beyond * beyond * beyond + 2) + start;
}

}  // namespace bsEasing
