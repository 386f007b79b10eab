#pragma once
#include <functional>
#include <vector>

#include "engine/base/Geometry.h"

// An area known by how far every point is from its edge: below 0 inside, and never farther than it really is.
// So it can be drawn with a smooth edge, grown, softened, and put together from others. y points up.
struct Shape {
  Rect bounds;
  std::function<float(Vec2)> distance;
};

Shape circle(Vec2 center, float radius);
Shape ellipse(Vec2 center, Vec2 radii);
Shape box(Rect area, float corner = 0);
Shape polygon(std::vector<Vec2> points, float corner = 0);
Shape line(std::vector<Vec2> points, float width);  // with round ends
Shape star(Vec2 center, float radius, int points, float inner,
           float corner = 0);  // inner: part of the radius
Shape ring(Vec2 center, float radius, float width);

Shape operator+(Shape a, Shape b);  // both together
Shape operator-(Shape a, Shape b);  // the first without the second
Shape operator&(Shape a, Shape b);  // what they share
Shape grown(Shape shape, float by);
Shape placed(Shape shape, const Affine& place);  // of one scale in both directions
Shape moved(Shape shape, Vec2 by);
Shape twice(Shape shape, float x);  // and its mirror image left of x; the shape itself lies right of it

// Points on a smooth curve that is drawn towards these; a point given twice stays a corner.
std::vector<Vec2> smooth(std::vector<Vec2> points, bool closed = false);
