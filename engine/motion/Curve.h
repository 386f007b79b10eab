#pragma once
#include <span>
#include <string_view>

// How a change spreads over its time.
enum class Curve { Linear, EaseIn, EaseOut, EaseInOut, BounceIn, BounceOut };
std::span<const std::string_view> namesOf(Curve);

float along(Curve curve, float time);  // both from 0 to 1
