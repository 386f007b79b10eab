#pragma once
#include <span>

#include "engine/base/Geometry.h"
#include "engine/draw/Bitmap.h"

enum class Blend {
  Mix,       // over what is there, as thick as its alpha
  Add,       // its light is added
  Multiply,  // what is there is tinted
  Subtract,  // its light is taken away
};

// Drawing in memory, for pictures without a window and devices without a graphics card. It does what a card
// would, many times faster than the drawing library's own way without one.

// What an area is covered with. Colours are multiplied with their alpha.
struct Paint {
  // A colour that changes evenly: at the target's top left corner, and by how much a pixel to the right and
  // down.
  struct Shades {
    Color start, right, down;
  };

  const Bitmap* picture = nullptr;  // nothing: plain colour
  Box part;                         // of the picture; what lies around it never shows
  Affine map;                       // from the target's pixels to the picture's
  Color color;                      // multiplied with the picture
  const Shades* shades = nullptr;   // instead of the one colour
  Blend blend = Blend::Mix;
};

// `area` lies within the target.
void paintBox(Bitmap& target, const Box& area, const Paint& paint);
// The inside of a convex outline of three or four corners. Shapes that share an edge neither overlap nor
// leave a gap.
void paintShape(Bitmap& target, const Box& clip, std::span<const Vec2> corners, const Paint& paint);

std::uint32_t pixelOf(Color color);  // multiplied with its alpha

inline std::uint8_t byteOf(float channel) {
  return static_cast<std::uint8_t>((channel > 0 ? channel < 1 ? channel : 1 : 0) * 255 + 0.5f);
}

// A number that can be counted with, whatever it was.
inline float within(float x, float far) { return x > -far ? x < far ? x : far : -far; }

// The first pixel whose middle lies past a line at `x`. What should lie on half a pixel but is off by a hair,
// by way of many sums, goes the same way always.
inline int pixelEdge(float x) {
  constexpr int far = 32768;
  return static_cast<int>(within(x, far) + (far + 0.484375f)) - far;
}
