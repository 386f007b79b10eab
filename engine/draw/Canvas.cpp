/*
 * Draws textured rectangles, triangles and text, either through the graphics card or by painting
 * into pixels in memory. One record of the current target holds its view, clip and blending, so
 * replacing that record is enough to turn from the screen to a texture and back. Quads that keep
 * their sides upright go one way, where they can be snapped to whole pixels, and the rest go as
 * slanted shapes. Both drop what lies outside the clip before asking whether the picture is there.
 * A frame that found one missing may be withheld when it ends.
 */
#include "engine/draw/Canvas.h"

#include <SDL.h>

#include "engine/draw/Card.h"
#include "engine/draw/Font.h"

namespace {

Color multiplied(Color c) { return {c.r * c.a, c.g * c.a, c.b * c.a, c.a}; }

// The smallest box of whole pixels round a rectangle. Adding 32768 before the cast makes it round
// down for negative numbers too, and negating twice rounds the far edges up: 1.5 to 3.5 becomes 1
// to 4. Parts of textures count downwards, so `top()` is their lower edge here.
Box around(const Rect& r) {
  constexpr int far = 32768;
  const auto below = [](float x) { return static_cast<int>(within(x, far) + far) - far; };
  return {below(r.x), below(r.y), -below(-r.right()), -below(-r.top())};
}

Box sizeOf(const Texture& texture) { return {0, 0, texture.width(), texture.height()}; }

constexpr int mostHeld = 10;  // frames, before one is shown without the picture that it lacks

bool operator==(const Box& box, const Rect& rect) {
  return static_cast<float>(box.left) == rect.x && static_cast<float>(box.top) == rect.y &&
         static_cast<float>(box.right) == rect.right() && static_cast<float>(box.bottom) == rect.top();
}

Box boundsOf(std::span<const Vec2> points) {
  Vec2 least = points[0], most = points[0];
  for (Vec2 p : points) {
    least = {std::min(least.x, p.x), std::min(least.y, p.y)};
    most = {std::max(most.x, p.x), std::max(most.y, p.y)};
  }
  return {pixelEdge(least.x), pixelEdge(least.y), pixelEdge(most.x), pixelEdge(most.y)};
}

}  // namespace

Canvas::Canvas(SDL_Window* window) : window_(window), card_(Card::of(window)) {
  // Under X pictures go straight to the window. Wayland has no such way.
  if (!card_ && SDL_GetCurrentVideoDriver() == std::string_view("x11"))
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  useScreen();
}

Canvas::Canvas(int width, int height) : picture_(std::max(width, 1), std::max(height, 1)) { useScreen(); }

// Stands here because the header only declares Card, which the unique_ptr must know in full to
// delete it.
Canvas::~Canvas() = default;

// ---- frames and targets

void Canvas::useScreen() {
  Box size{0, 0, picture_.width, picture_.height};
  if (card_)
    size = card_->size();
  else if (window_)  // at a quarter of the work on a desktop that shows all twice as large
    SDL_GetWindowSize(window_, &size.right, &size.bottom);
  if (!card_ && size != Box{0, 0, picture_.width, picture_.height})
    picture_ = Bitmap(size.right, size.bottom);
  // Comes before the view and the clip, as both are worked out from the new target's size.
  use({nullptr, card_ ? nullptr : &picture_, size});
  setView({});
  setClip({});
}

void Canvas::use(const Target& target) {
  target_ = target;
  if (!card_) return;
  card_->setTarget(target.texture);
  card_->setClip(target.clip);
}

void Canvas::clear(Color color) {
  if (card_) return card_->clear(color);
  Bitmap& pixels = *target_.pixels;
  std::fill_n(pixels.row(0), width(), pixelOf(multiplied(color)));
  for (int y = 1; y < height(); ++y) std::copy_n(pixels.row(0), width(), pixels.row(y));
}

void Canvas::begin(Color color) {
  useScreen();
  clear(color);
  counted_ = 0;
  isFrame_ = true;
  isLate_ = false;
}

void Canvas::end() {
  quads_ = counted_;
  isFrame_ = false;
  // Ten late frames in a row are withheld and the eleventh is shown. The count stays at ten then,
  // so further late ones are shown too until a whole frame resets it.
  if (!isLate_) held_ = 0;
  if (isLate_ && held_ < mostHeld) {
    ++held_;
    return;
  }
  if (card_) return card_->show();
  if (!window_) return;
  SDL_Surface* to = SDL_GetWindowSurface(window_);
  // This surface borrows the picture's memory, so freeing it leaves the pixels alone. The other
  // one belongs to the window and isn't freed here.
  SDL_Surface* from =
      SDL_CreateRGBSurfaceWithFormatFrom(picture_.pixels.data(), picture_.width, picture_.height, 32,
                                         picture_.width * 4, SDL_PIXELFORMAT_RGB888);
  if (to && from && SDL_BlitScaled(from, nullptr, to, nullptr) == 0) SDL_UpdateWindowSurface(window_);
  SDL_FreeSurface(from);
}

Image Canvas::read() { return card_ ? card_->read(width(), height()).image() : target_.pixels->image(); }

void Canvas::drawInto(Texture& target, std::optional<Color> color, const std::function<void()>& draw) {
  // A destructor does this so that the caller's target comes back even when `draw` throws.
  struct Back {
    Canvas& canvas;
    Target before;
    ~Back() { canvas.use(before); }
  } back{*this, target_};
  target.finish();
  if (!card_ && target.pixels_.pixels.empty()) target.pixels_ = Bitmap(target.width(), target.height());
  target.silhouette_.reset();
  use({&target, card_ ? nullptr : &target.pixels_, sizeOf(target)});
  setView({});
  setClip({});
  if (color) clear(*color);
  draw();
}

void Canvas::setView(const Affine& view) {
  target_.view = view;
  // Turns y over, since rows count from the top: in a target 64 high, y 10 lands on 54.
  target_.toPixels = Affine{1, 0, 0, -1, 0, static_cast<float>(height())} * view;
}

void Canvas::setClip(std::optional<Rect> area) {
  // Starts from the whole target, so a new clip replaces the one before instead of narrowing it. A
  // turned area is clipped to the upright box round its corners.
  target_.clip = target_.size;
  if (area) {
    const Affine& at = target_.toPixels;
    const Vec2 corners[] = {at({area->x, area->y}), at({area->right(), area->y}), at({area->x, area->top()}),
                            at({area->right(), area->top()})};
    target_.clip = target_.clip & boundsOf(corners);
  }
  if (card_) card_->setClip(target_.clip);
}

// ---- drawing

bool Canvas::has(const Texture& texture, const Box& part) {
  // Within a frame a missing part makes the frame late, and the caller leaves it out. Outside of
  // one no later frame would make up for that, so the picture is waited for.
  if (texture.isWhole(part)) return true;
  if (!isFrame_) texture.finish();
  isLate_ |= isFrame_;
  return !isFrame_;
}

void Canvas::quad(const Texture& texture, const Rect& part, const Affine& place, const Rect& area,
                  Color color) {
  // Taken out while both passes run, or they would come back in here without end, and put back for
  // the next quad.
  if (const auto added = std::exchange(target_.added, std::nullopt)) {
    // A card can only multiply a texture's colours, so the light comes in a second pass.
    quad(texture, part, place, area, color);
    // The silhouette needs the whole picture, not just the part drawn.
    if (has(texture, sizeOf(texture))) {
      const Blend before = std::exchange(target_.blend, Blend::Add);
      quad(texture.silhouette(), part, place, area, added->faded(color.a));
      target_.blend = before;
    }
    target_.added = added;
    return;
  }
  const Affine at = target_.toPixels * place;
  if (at.xy == 0 && at.yx == 0)
    return upright(texture, part, at.xx * area.x + at.dx, at.yy * area.top() + at.dy,
                   at.xx * area.right() + at.dx, at.yy * area.y + at.dy, color);
  slanted(texture, part,
          {at({area.x, area.top()}), at({area.right(), area.top()}), at({area.right(), area.y}),
           at({area.x, area.y})},
          color);
}

void Canvas::text(std::span<const Glyph> glyphs, const Affine& place, Color color) {
  const Affine at = target_.toPixels * place;
  const auto near = [](float a, float b) { return std::abs(a - b) < 1.f / 1024; };
  if (near(at.xx, 1) && near(at.yy, -1) && at.xy == 0 && at.yx == 0) {
    // The start is rounded once for the whole line, so its glyphs sit alike whatever fraction of a
    // pixel it begins at.
    const auto x = static_cast<float>(pixelEdge(at.dx)), y = static_cast<float>(pixelEdge(at.dy));
    for (const Glyph& glyph : glyphs)
      upright(*glyph.page, glyph.part, x + glyph.area.x, y - glyph.area.top(), x + glyph.area.right(),
              y - glyph.area.y, color);
  } else {
    for (const Glyph& glyph : glyphs) quad(*glyph.page, glyph.part, place, glyph.area, color);
  }
}

void Canvas::upright(const Texture& texture, const Rect& part, float left, float top, float right,
                     float bottom, Color color) {
  Box covered{pixelEdge(left), pixelEdge(top), pixelEdge(right), pixelEdge(bottom)};
  // It covers as many pixels as the part has, so the edges move to whole pixels and nothing needs
  // scaling or blurring. Mirrored sides keep their order here.
  if (static_cast<float>(std::abs(covered.width())) == part.width &&
      static_cast<float>(std::abs(covered.height())) == part.height) {
    left = static_cast<float>(covered.left);
    top = static_cast<float>(covered.top);
    right = static_cast<float>(covered.right);
    bottom = static_cast<float>(covered.bottom);
  }
  const bool mirrored = left > right || top > bottom;
  if (left > right) std::swap(covered.left, covered.right);
  if (top > bottom) std::swap(covered.top, covered.bottom);
  const Box seen = covered & target_.clip;
  // Asked in this order so that a picture out of sight can't make the frame late.
  if (seen.empty() || !has(texture, around(part))) return;
  if (!card_) {
    // Something is seen, so the sides differ and nothing is divided by zero. Mirrored, the scale
    // is negative: 8 pixels drawn from 10 to 2 give -1 and an offset of 10, so that 2 reads from 8
    // and 10 from 0.
    const Vec2 scale{part.width / (right - left), part.height / (bottom - top)};
    const Affine map{scale.x, 0, 0, scale.y, part.x - left * scale.x, part.y - top * scale.y};
    if (const auto paint = paintOf(texture, part, map, color)) paintBox(*target_.pixels, seen, *paint);
  } else if (const Box whole = around(part); !mirrored && whole == part) {
    card_->copy(texture, whole, {left, top, right - left, bottom - top}, color, target_.blend);
    ++counted_;
  } else {
    slanted(texture, part, {{left, top}, {right, top}, {right, bottom}, {left, bottom}}, color);
  }
}

// Corners from the top left, clockwise.
void Canvas::slanted(const Texture& texture, const Rect& part, const Vec2 (&corners)[4], Color color) {
  if ((boundsOf(corners) & target_.clip).empty() || !has(texture, around(part))) return;
  if (card_) {
    const Vec2 size{static_cast<float>(texture.width()), static_cast<float>(texture.height())};
    const float left = part.x / size.x, right = part.right() / size.x;
    // Texture coordinates count from the bottom: a part from row 4 to 12 of 16 lies between 0.75
    // and 0.25.
    const float top = 1 - part.y / size.y, bottom = 1 - part.top() / size.y;
    const Vertex vertices[] = {{corners[0], {left, top}, color},
                               {corners[1], {right, top}, color},
                               {corners[2], {right, bottom}, color},
                               {corners[3], {left, bottom}, color}};
    constexpr int order[] = {0, 1, 2, 0, 2, 3};
    card_->triangles(&texture, vertices, order, {}, target_.blend);
    ++counted_;
    return;
  }
  const Vec2 across = (corners[1] - corners[0]) / part.width, down = (corners[3] - corners[0]) / part.height;
  const Vec2 origin = corners[0] - across * part.x - down * part.y;
  // Built from texture to target and then inverted, because painting has to know where each target
  // pixel reads from: drawn twice as large, a step of 1 reads 0.5 further on.
  const Affine map = Affine{across.x, down.x, across.y, down.y, origin.x, origin.y}.inverse();
  if (const auto paint = paintOf(texture, part, map, color))
    paintShape(*target_.pixels, target_.clip, corners, *paint);
}

std::optional<Paint> Canvas::paintOf(const Texture& texture, const Rect& part, const Affine& map,
                                     Color color) {
  const Bitmap& picture = texture.pixels_;
  const Box whole = around(part) & Box{0, 0, picture.width, picture.height};
  // Either there is nothing to read, or a texture is drawn into itself and its pixels would change
  // while being read.
  if (whole.empty() || &picture == target_.pixels) return {};
  ++counted_;
  return Paint{&picture, whole, map, multiplied(color), nullptr, target_.blend};
}

void Canvas::triangles(const Texture* texture, std::span<const Vertex> vertices,
                       std::span<const int> indices) {
  const auto wrong = [&](int index) {
    return index < 0 || static_cast<std::size_t>(index) >= vertices.size();
  };
  // One bad index drops the whole call before anything is drawn or counted.
  if (std::any_of(indices.begin(), indices.end(), wrong)) return;
  if (texture && !has(*texture, sizeOf(*texture))) return;
  // Half a quad is rounded up: 3 or 6 indices count as 1, 9 or 12 as 2.
  counted_ += static_cast<int>(indices.size() + 3) / 6;
  if (card_) return card_->triangles(texture, vertices, indices, target_.toPixels, target_.blend);
  for (std::size_t i = 0; i + 2 < indices.size(); i += 3)
    triangle(texture, vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
}

void Canvas::triangle(const Texture* texture, const Vertex& a, const Vertex& b, const Vertex& c) {
  const Affine& at = target_.toPixels;
  const Vec2 corners[] = {at(a.position), at(b.position), at(c.position)};
  if ((boundsOf(corners) & target_.clip).empty()) return;
  // From the target's pixels to how far along both edges from the first corner.
  const Vec2 u = corners[1] - corners[0], v = corners[2] - corners[0];
  const Affine along = Affine{u.x, v.x, u.y, v.y, corners[0].x, corners[0].y}.inverse();

  Paint paint;
  paint.blend = target_.blend;
  if (texture) {
    paint.picture = &texture->pixels_;
    paint.part = {0, 0, paint.picture->width, paint.picture->height};
    if (paint.part.empty() || paint.picture == target_.pixels) return;
    const auto pixel = [&](Vec2 uv) {
      return Vec2{uv.x * static_cast<float>(paint.part.right),
                  (1 - uv.y) * static_cast<float>(paint.part.bottom)};
    };
    const Vec2 first = pixel(a.uv), second = pixel(b.uv) - first, third = pixel(c.uv) - first;
    paint.map = Affine{second.x, third.x, second.y, third.y, first.x, first.y} * along;
  }
  paint.color = multiplied(a.color);
  Paint::Shades shades;
  // With unequal corners the colour becomes a plane: its value at the target's origin and its
  // change for each pixel to the right and down. Red that fades to none over 30 pixels to the
  // right changes by -1/30 for each. The colours are multiplied beforehand, so a clear corner adds
  // no tint.
  if (a.color != b.color || a.color != c.color) {
    const Color first = multiplied(a.color), second = multiplied(b.color), third = multiplied(c.color);
    const auto slope = [&](float Color::*channel) {
      const float toSecond = second.*channel - first.*channel, toThird = third.*channel - first.*channel;
      shades.right.*channel = toSecond * along.xx + toThird * along.yx;
      shades.down.*channel = toSecond * along.xy + toThird * along.yy;
      shades.start.*channel = first.*channel + toSecond * along.dx + toThird * along.dy;
    };
    for (auto channel : {&Color::r, &Color::g, &Color::b, &Color::a}) slope(channel);
    paint.shades = &shades;
  }
  paintShape(*target_.pixels, target_.clip, corners, paint);
}
