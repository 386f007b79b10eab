/*
 * Builds areas as a bounding rectangle and a function that tells the signed distance of a point
 * from the edge. Basic forms compute both directly, while the operators and the functions that
 * take a shape wrap its distance function in a new one, so a combined shape is a tree of closures
 * walked again for the points asked about. The closures own what they captured, so a shape
 * outlives the parts it was made from. Bounds are worked out once, when a shape is made; the sum
 * also uses them later, to skip one of its two parts.
 */
#include "engine/content/Shape.h"

#include <algorithm>
#include <limits>
#include <numbers>

namespace {

Rect around(Vec2 center, Vec2 radii) {
  return {center.x - radii.x, center.y - radii.y, 2 * radii.x, 2 * radii.y};
}

Rect widened(const Rect& area, float by) {
  return {area.x - by, area.y - by, area.width + 2 * by, area.height + 2 * by};
}

// Starts from the first point, so the list must not be empty; a single point gives a rectangle
// without width or height.
Rect spanning(const std::vector<Vec2>& points) {
  Vec2 low = points.front(), high = low;
  for (Vec2 p : points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect spanning(const Rect& a, const Rect& b) {
  return spanning({{a.x, a.y}, {a.right(), a.top()}, {b.x, b.y}, {b.right(), b.top()}});
}

// Lines from point to point, as they are measured against: many times for every pixel of an edge.
struct Edge {
  Vec2 from, along;
  float inverse;  // 1 / length²
};

std::vector<Edge> edgesOf(const std::vector<Vec2>& points, bool closed) {
  std::vector<Edge> edges;
  // A closed outline starts at 0 with the edge from the last point back to the first; an open one
  // starts at 1, with the edge between its first two points.
  for (std::size_t i = closed ? 0 : 1; i < points.size(); ++i) {
    const Vec2 from = points[i == 0 ? points.size() - 1 : i - 1], along = points[i] - from;
    // Equal neighbours are dropped, as their length of 0 would be divided by.
    if (along != Vec2{}) edges.push_back({from, along, 1 / along.lengthSquared()});
  }
  // If all points coincide, one edge without length remains. Its inverse of 0 keeps the share
  // along it at 0, so distances are measured from the point itself.
  if (edges.empty()) edges.push_back({points[0], {}, 0});
  return edges;
}

float squaredDistance(const Edge& edge, Vec2 p) {
  const Vec2 d = p - edge.from;
  // The share of the edge at which p is nearest, held between its ends. With from (0,0), along
  // (4,0) and p (6,3) it is 24/16 = 1.5, held to 1; what is left is (2,3), squared 13.
  const float t = std::clamp((d.x * edge.along.x + d.y * edge.along.y) * edge.inverse, 0.f, 1.f);
  return (d - edge.along * t).lengthSquared();
}

// 0 anywhere within the rectangle, so it never exceeds the squared distance to something the
// rectangle encloses.
float squaredDistance(const Rect& area, Vec2 p) {
  const Vec2 away{std::max({area.x - p.x, p.x - area.right(), 0.f}),
                  std::max({area.y - p.y, p.y - area.top(), 0.f})};
  return away.lengthSquared();
}

}  // namespace

Shape circle(Vec2 center, float radius) {
  return {around(center, {radius, radius}),
          [=](Vec2 p) { return std::sqrt((p - center).lengthSquared()) - radius; }};
}

Shape ring(Vec2 center, float radius, float width) {
  return {around(center, {radius + width / 2, radius + width / 2}),
          [=](Vec2 p) { return std::abs(std::sqrt((p - center).lengthSquared()) - radius) - width / 2; }};
}

// Right near the edge; further away rather too little than too much, since whoever draws relies on it.
Shape ellipse(Vec2 center, Vec2 radii) {
  return {around(center, radii), [=, least = std::min(radii.x, radii.y)](Vec2 p) {
            const Vec2 d = p - center;
            // k is 1 on the edge, below it inside and above it outside. Dividing k * (k - 1) by
            // the slope turns that into a length which is good close to the edge.
            const float k = Vec2{d.x / radii.x, d.y / radii.y}.length();
            const float slope = Vec2{d.x / (radii.x * radii.x), d.y / (radii.y * radii.y)}.length();
            // Only the centre has no slope; it would give 0 / 0. The edge is nearest along the
            // shorter radius.
            if (slope == 0) return -least;
            // From a quarter away from k = 1 only the cautious second value counts. With radii 4
            // and 2 the point (8,0) has k = 2 and gets 2, though the edge is 4 away.
            return mix(k * (k - 1) / slope, (k - 1) * least, std::min(1.f, 4 * std::abs(k - 1)));
          }};
}

Shape box(Rect area, float corner) {
  // The core is smaller by the corner on each side, and taking the corner off the distance brings
  // the edge back out. A box 10 wide with corner 1 has half.x = 4; 5 from the centre q.x is 1, and
  // 1 - 1 = 0.
  const Vec2 center = area.center(), half = area.size() / 2 - Vec2{corner, corner};
  return {area, [=](Vec2 p) {
            const Vec2 q{std::abs(p.x - center.x) - half.x, std::abs(p.y - center.y) - half.y};
            // The first term counts outside the core, the second inside; at least one of them is
            // 0.
            return Vec2{std::max(q.x, 0.f), std::max(q.y, 0.f)}.length() + std::min(std::max(q.x, q.y), 0.f) -
                   corner;
          }};
}

Shape polygon(std::vector<Vec2> points, float corner) {
  return {widened(spanning(points), corner), [edges = edgesOf(points, true), corner](Vec2 p) {
            float nearest = std::numeric_limits<float>::max();
            bool inside = false;
            for (const Edge& edge : edges) {
              nearest = std::min(nearest, squaredDistance(edge, p));
              const Vec2 d = p - edge.from;
              // The lower end of an edge belongs to it and the upper one doesn't, so a ray through
              // a corner isn't counted twice where the outline goes on upwards. Level edges never
              // count.
              const bool crosses = (d.y < 0) != (d.y < edge.along.y);
              // Counts edges to the right of p; an odd number means inside. An outline that
              // overlaps itself therefore leaves holes where the count is even.
              if (crosses && (edge.along.x * d.y > edge.along.y * d.x) == (edge.along.y > 0))
                inside = !inside;
            }
            return (inside ? -std::sqrt(nearest) : std::sqrt(nearest)) - corner;
          }};
}

Shape line(std::vector<Vec2> points, float width) {
  return {widened(spanning(points), width / 2), [edges = edgesOf(points, false), width](Vec2 p) {
            float nearest = std::numeric_limits<float>::max();
            for (const Edge& edge : edges) nearest = std::min(nearest, squaredDistance(edge, p));
            return std::sqrt(nearest) - width / 2;
          }};
}

Shape star(Vec2 center, float radius, int points, float inner, float corner) {
  std::vector<Vec2> edge;
  for (int i = 0; i < 2 * points; ++i) {
    // Starts straight up and goes round counter-clockwise, outer and inner corners by turns: 5
    // points make 10 corners, 36° apart.
    const float angle =
        std::numbers::pi_v<float> * (0.5f + static_cast<float>(i) / static_cast<float>(points));
    // polygon() adds the corner all around again, so it is taken off here first.
    const float r = (radius - corner) * (i % 2 ? inner : 1);
    edge.push_back(center + Vec2{std::cos(angle), std::sin(angle)} * r);
  }
  return polygon(std::move(edge), corner);
}

// The nearer one first: the other often needn't be asked.
Shape operator+(Shape a, Shape b) {
  // Must be taken before the shapes are moved into the closure.
  const Rect bounds = spanning(a.bounds, b.bounds);
  return {bounds, [a = std::move(a), b = std::move(b)](Vec2 p) {
            const float toA = squaredDistance(a.bounds, p), toB = squaredDistance(b.bounds, p);
            const bool first = toA < toB;
            const float distance = (first ? a : b).distance(p), rest = std::max(toA, toB);
            // No point of the other shape is nearer than its bounds. At distance 3 with the other
            // bounds 4 away, 16 > 9 settles it; inside the first shape, being outside the other
            // bounds is enough.
            if (distance <= 0 ? rest > 0 : rest > distance * distance) return distance;
            return std::min(distance, (first ? b : a).distance(p));
          }};
}

Shape operator-(Shape a, Shape b) {
  // Negating b swaps its inside and outside, so the greater value is below 0 only within a and
  // outside b. Cutting never enlarges a, so its bounds still hold.
  return {a.bounds,
          [a = std::move(a.distance), b = std::move(b.distance)](Vec2 p) { return std::max(a(p), -b(p)); }};
}

Shape operator&(Shape a, Shape b) {
  return {a.bounds,
          [a = std::move(a.distance), b = std::move(b.distance)](Vec2 p) { return std::max(a(p), b(p)); }};
}

Shape grown(Shape shape, float by) {
  return {widened(shape.bounds, by),
          [distance = std::move(shape.distance), by](Vec2 p) { return distance(p) - by; }};
}

Shape placed(Shape shape, const Affine& place) {
  const Rect& b = shape.bounds;
  // After a turn any of the four corners may be the outermost, so two wouldn't do.
  const Rect bounds = spanning(
      {place({b.x, b.y}), place({b.right(), b.y}), place({b.x, b.top()}), place({b.right(), b.top()})});
  // Points are taken back into the shape's own units, and the distance found there is scaled up
  // again: 3 units become 6 if the placing doubles sizes.
  const float scale = std::hypot(place.xx, place.yx);
  return {bounds, [distance = std::move(shape.distance), back = place.inverse(), scale](Vec2 p) {
            return distance(back(p)) * scale;
          }};
}

Shape moved(Shape shape, Vec2 by) {
  Rect bounds = shape.bounds;
  bounds.x += by.x;
  bounds.y += by.y;
  return {bounds, [distance = std::move(shape.distance), by](Vec2 p) { return distance(p - by); }};
}

Shape twice(Shape shape, float x) {
  const Rect& b = shape.bounds;
  // Mirrored at x = 1, bounds from 2 to 5 give -3 to 0, so the whole spans -3 to 5.
  const Rect bounds = spanning(b, {2 * x - b.right(), b.y, b.width, b.height});
  return {bounds, [distance = std::move(shape.distance), x](Vec2 p) {
            // Folds the left side onto the right; what the shape has left of x is never asked for.
            return distance({x + std::abs(p.x - x), p.y});
          }};
}

std::vector<Vec2> smooth(std::vector<Vec2> points, bool closed) {
  // Each round cuts the corners by replacing each line with its points at one and three quarters.
  // That doubles the count, open or closed, so three rounds turn 4 points into 32. An open list
  // needs at least one point and keeps its ends.
  for (int round = 0; round < 3; ++round) {
    std::vector<Vec2> finer;
    const std::size_t count = points.size();
    if (!closed) finer.push_back(points.front());
    for (std::size_t i = 0; i + (closed ? 0 : 1) < count; ++i) {
      const Vec2 a = points[i], b = points[(i + 1) % count];
      finer.push_back(a * 0.75f + b * 0.25f);
      finer.push_back(a * 0.25f + b * 0.75f);
    }
    if (!closed) finer.push_back(points.back());
    points = std::move(finer);
  }
  return points;
}
