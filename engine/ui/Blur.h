#pragma once
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

class Canvas;

// Softens a picture: it is drawn ever smaller and then large again.
class Blur {
 public:
  Texture& picture(int width, int height);  // to be drawn into; stays the same as long as its size does
  void draw(Canvas& canvas, const Rect& area);

 private:
  std::vector<TexturePtr> steps_;  // the picture, then each of half the size
};
