/*
 * Blurs by shrinking and enlarging: the picture goes through ever smaller textures down to an
 * eighth, is mixed with itself on the way back up to half size, and is then stretched over the
 * area. picture() has to come before draw(), as it makes the textures that draw() goes through.
 */
#include "engine/ui/Blur.h"

#include <algorithm>

#include "engine/draw/Canvas.h"

namespace {

constexpr int halvings = 3;

Rect whole(const Texture& texture) {
  return {0, 0, static_cast<float>(texture.width()), static_cast<float>(texture.height())};
}

void copy(Canvas& canvas, const Texture& from, Texture& to) {
  auto draw = [&] { canvas.quad(from, whole(from), {}, whole(to), {}); };
  canvas.drawInto(to, Color{0, 0, 0, 1}, std::ref(draw));
}

// Enlarged, and mixed with itself a little to all sides, so that no pixels show.
void spread(Canvas& canvas, const Texture& from, Texture& to) {
  auto draw = [&] {
    // The weights 1, 1/2, 1/3, 1/4 and 1/5 leave the five layers with a fifth each, as a new one
    // takes its share from those before.
    float count = 0;
    for (Vec2 shift : {Vec2{0, 0}, {1, 1}, {-1, -1}, {-1, 1}, {1, -1}})
      canvas.quad(from, whole(from), Affine::of(shift, {1, 1}, 0), whole(to), {1, 1, 1, 1 / ++count});
  };
  canvas.drawInto(to, Color{0, 0, 0, 1}, std::ref(draw));
}

}  // namespace

Texture& Blur::picture(int width, int height) {
  if (steps_.empty() || steps_[0]->width() != width || steps_[0]->height() != height) {
    steps_.clear();
    // 960 x 720 is followed by 480 x 360, 240 x 180 and 120 x 90; max keeps the sides of a thin
    // picture from reaching 0.
    for (int i = 0; i <= halvings; ++i)
      steps_.push_back(Texture::target(std::max(1, width >> i), std::max(1, height >> i)));
  }
  return *steps_[0];
}

void Blur::draw(Canvas& canvas, const Rect& area) {
  for (std::size_t i = 0; i < halvings; ++i) copy(canvas, *steps_[i], *steps_[i + 1]);
  spread(canvas, *steps_[halvings], *steps_[halvings - 1]);
  // Stops at the half-size step, so the picture itself isn't written to.
  for (std::size_t i = halvings - 1; i > 1; --i) copy(canvas, *steps_[i], *steps_[i - 1]);
  canvas.setView({});
  canvas.setClip({});
  canvas.quad(*steps_[1], whole(*steps_[1]), {}, area, {});
}
