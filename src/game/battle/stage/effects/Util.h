#pragma once

namespace btl {

// Zooms the stage. Not yet.
struct Util {
  static void ZoomOut(float /*sec*/) {}
};

}  // namespace btl
