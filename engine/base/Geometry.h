/*
 * Small float value types for points, areas, colours and plane transforms, passed by value and
 * compared exactly, without tolerance. Affine ties them to spaces: of builds a transform from
 * position, scale and turn, the product chains an inner space into an outer one, and inverse leads
 * back. A Vec2 turns into a Vec3 by itself, with z 0, and xy drops z again.
 */
#pragma once
#include <cmath>
#include <cstdint>

struct Vec2 {
  float x = 0, y = 0;
  friend Vec2 operator+(Vec2 a, Vec2 b) { return {a.x + b.x, a.y + b.y}; }
  friend Vec2 operator-(Vec2 a, Vec2 b) { return {a.x - b.x, a.y - b.y}; }
  // Multiplies axis by axis, as a scale does; this is not the dot product.
  friend Vec2 operator*(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
  friend Vec2 operator*(Vec2 a, float s) { return {a.x * s, a.y * s}; }
  friend Vec2 operator/(Vec2 a, float s) { return {a.x / s, a.y / s}; }
  friend Vec2 operator-(Vec2 a) { return {-a.x, -a.y}; }
  Vec2& operator+=(Vec2 b) { return *this = *this + b; }
  Vec2& operator-=(Vec2 b) { return *this = *this - b; }
  friend bool operator==(Vec2, Vec2) = default;
  // Spares the square root where distances are only compared, against a squared limit.
  float lengthSquared() const { return x * x + y * y; }
  float length() const { return std::sqrt(lengthSquared()); }
};

struct Vec3 {
  float x = 0, y = 0, z = 0;
  Vec3() = default;
  constexpr Vec3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
  Vec3(Vec2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}
  Vec2 xy() const { return {x, y}; }
  friend Vec3 operator+(Vec3 a, Vec3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend Vec3 operator-(Vec3 a, Vec3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend Vec3 operator*(Vec3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  Vec3& operator+=(Vec3 b) { return *this = *this + b; }
  Vec3& operator-=(Vec3 b) { return *this = *this - b; }
  friend bool operator==(Vec3, Vec3) = default;
};

// x and y are the bottom-left corner, since y points up.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  float right() const { return x + width; }
  float top() const { return y + height; }
  Vec2 center() const { return {x + width / 2, y + height / 2}; }
  Vec2 size() const { return {width, height}; }
  // The left and bottom edges belong to it, the right and top don't, so of two rectangles side by
  // side only one holds a point on the shared edge. Without width or height it contains nothing.
  bool contains(Vec2 p) const { return p.x >= x && p.x < right() && p.y >= y && p.y < top(); }
  friend bool operator==(Rect, Rect) = default;
};

// Channels from 0 to 1.
struct Color {
  // Opaque white by default, which leaves the other colour unchanged in a product.
  float r = 1, g = 1, b = 1, a = 1;
  // Values aren't clamped: 51 becomes 0.2, and 510 would become 2.
  static constexpr Color bytes(int r, int g, int b, int a = 255) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
            static_cast<float>(a) / 255};
  }
  friend Color operator*(Color p, Color q) { return {p.r * q.r, p.g * q.g, p.b * q.b, p.a * q.a}; }
  friend bool operator==(Color, Color) = default;
  // Scales the alpha already there: 0.5 faded by 0.5 gives 0.25.
  Color faded(float alpha) const { return {r, g, b, a * alpha}; }
};

inline float mix(float from, float to, float t) { return from + (to - from) * t; }
inline Vec3 mix(Vec3 from, Vec3 to, float t) { return from + (to - from) * t; }
inline Color mix(Color from, Color to, float t) {
  return {mix(from.r, to.r, t), mix(from.g, to.g, t), mix(from.b, to.b, t), mix(from.a, to.a, t)};
}

// Where a point of one space lies in another: turn, scale and shift in the plane.
struct Affine {
  float xx = 1, xy = 0, yx = 0, yy = 1, dx = 0, dy = 0;  // x' = xx*x + xy*y + dx, y' = yx*x + yy*y + dy

  // Scales first, then turns counterclockwise, then shifts. With scale (2, 1) and 90 degrees, (1,
  // 0) becomes (2, 0) and then about (0, 2), before the position is added.
  static Affine of(Vec2 position, Vec2 scale, float degrees) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, position.x, position.y};
    const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    return {c * scale.x, -s * scale.y, s * scale.x, c * scale.y, position.x, position.y};
  }
  Vec2 operator()(Vec2 p) const { return {xx * p.x + xy * p.y + dx, yx * p.x + yy * p.y + dy}; }
  // True when axes stay parallel and unmirrored. The test is exact, so the tiny sine left by a
  // turn of 360 degrees already fails it.
  bool upright() const { return xy == 0 && yx == 0 && xx > 0 && yy > 0; }
  // First the inner, then this.
  Affine operator*(const Affine& in) const {
    // The inner shift passes through this scale and turn before this shift is added: 3x + 4 inside
    // 2x + 1 gives 6x + 9, where 9 is 2 * 4 + 1.
    return {xx * in.xx + xy * in.yx, xx * in.xy + xy * in.yy,      yx * in.xx + yy * in.yx,
            yx * in.xy + yy * in.yy, xx * in.dx + xy * in.dy + dx, yx * in.dx + yy * in.dy + dy};
  }
  // A space squeezed flat has no way back; everything then lies at its origin.
  Affine inverse() const {
    const float det = xx * yy - xy * yx;
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    const Affine turned{yy / det, -xy / det, -yx / det, xx / det, 0, 0};
    // Undoing x' = Mx + d gives x = M⁻¹x' - M⁻¹d, so the old shift must go through the inverted
    // part and change sign. For 2x + 6 that is 0.5x' - 3, which takes 10 back to 2.
    const Vec2 back = turned({dx, dy});
    return {turned.xx, turned.xy, turned.yx, turned.yy, -back.x, -back.y};
  }
  friend bool operator==(const Affine&, const Affine&) = default;
};
