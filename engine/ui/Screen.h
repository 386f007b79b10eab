#pragma once
#include "engine/base/Geometry.h"
#include "engine/base/Manager.h"

// The virtual screen: 960 x 720 in every window shape, centred, with bars around it. "Screen" is this area
// without the bars; screen points are window pixels from its bottom left corner.
class Screen : public Manager<Screen> {
 public:
  static constexpr int virtualWidth = 960, virtualHeight = 720;

  void resize(int windowWidth, int windowHeight);

  float width() const { return area_.width; }
  float height() const { return area_.height; }
  const Rect& area() const { return area_; }  // in window pixels from the window's bottom left corner
  float pixelSize() const { return virtualHeight / area_.height; }  // virtual pixels in one of the window's
  int windowHeight() const { return windowHeight_; }
  Vec2 fromWindow(Vec2 pixelFromTopLeft) const;

 private:
  int windowHeight_ = virtualHeight;
  Rect area_{0, 0, virtualWidth, virtualHeight};
};
