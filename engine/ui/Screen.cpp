#include "engine/ui/Screen.h"

#include <algorithm>
#include <cmath>

void Screen::resize(int windowWidth, int windowHeight) {
  windowHeight_ = windowHeight;
  const float width = static_cast<float>(windowWidth), height = static_cast<float>(windowHeight);
  constexpr float shape = static_cast<float>(virtualWidth) / virtualHeight;
  // Whole pixels keep texts sharp; a window without any still has a size to divide by.
  area_.height = std::max(1.f, std::floor(std::min(height, width / shape)));
  area_.width = std::floor(area_.height * shape);  // no wider than what the cameras show at this height
  area_.x = std::floor((width - area_.width) / 2);
  area_.y = std::floor((height - area_.height) / 2);
}

Vec2 Screen::fromWindow(Vec2 pixelFromTopLeft) const {
  return {pixelFromTopLeft.x - area_.x, static_cast<float>(windowHeight_) - pixelFromTopLeft.y - area_.y};
}
