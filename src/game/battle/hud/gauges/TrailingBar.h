#pragma once
#include <algorithm>

#include "engine/touch/Slider.h"
#include "engine/ui/Sprite.h"

namespace btl {

// From 0 to 1. Without a maximum a bar is empty.
inline float shareOf(int value, int maximum) {
  return maximum > 0 ? std::clamp(static_cast<float>(value) / static_cast<float>(maximum), 0.0f, 1.0f) : 0;
}

// What a trail loses in a frame.
struct TrailPace {
  float step = 0, ofTheGap = 0;
};

// The trail lies behind the bar, and shows for some frames what was lost.
inline void showTrailingBar(Ref<Slider> bar, Ref<Sprite> trail, float share, TrailPace pace) {
  bar->setValue(share);
  const float gap = trail->fillAmount - share;
  trail->fillAmount = share + std::max(gap - gap * pace.ofTheGap - pace.step, 0.0f);
}

}  // namespace btl
