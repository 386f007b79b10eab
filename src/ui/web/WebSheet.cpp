/*
 * Draws a laid out page with quads and glyphs. setPage takes over the page, fits the widget to it
 * and makes the one disc texture; until then draw does nothing. draw then paints the ground, the
 * marks that the panel's window shows and the lit areas, in that order, and fill builds each box
 * from parts of that disc.
 */
#include "ui/web/WebSheet.h"

#include <algorithm>

#include "engine/draw/Canvas.h"
#include "engine/ui/Area.h"
#include "engine/ui/Panel.h"

namespace {

constexpr int discRadius = 24;
constexpr float slant = 0.2f;
constexpr Color light{1, 0.86f, 0.47f, 0.25f};

// Its quarters are the corners of boxes, and its middle fills them.
TexturePtr makeDisc() {
  constexpr int side = 2 * discRadius;
  Image image{side, side, std::vector<std::uint8_t>(side * side * 4, 255)};
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // Full up to 23.5 pixels from the middle, nothing from 24.5 on: at 24 the alpha is 127,
      // which softens the edge.
      const double inside = discRadius + 0.5 - std::hypot(x + 0.5 - discRadius, y + 0.5 - discRadius);
      image.pixels[static_cast<std::size_t>(y * side + x) * 4 + 3] =
          static_cast<std::uint8_t>(std::clamp(inside, 0., 1.) * 255);
    }
  return Texture::from(image);
}

// Letters are made for the window's pixels, so that they are sharp at any size.
void write(Canvas& canvas, const Affine& place, float left, const WebLayout::Text& text, Color color) {
  const float scale = canvas.view().yy * place.yy;
  if (scale <= 0) return;
  // Shaped at the size it has on the screen and shrunk back by the matrix: 16 at scale 1.5 is
  // shaped at 24 and drawn at 2/3.
  const GlyphRun& run =
      text.font->shape(text.text, static_cast<int>(std::lround(static_cast<float>(text.size) * scale)));
  canvas.text(run.glyphs,
              place * Affine{1 / scale, text.slanted ? slant / scale : 0, 0, 1 / scale, left, text.base},
              color);
}

}  // namespace

void WebSheet::setPage(WebLayout page, float width) {
  page_ = std::move(page);
  if (!disc_) disc_ = makeDisc();
  // The areas belonged to the page before.
  lit.clear();
  setPivot({0, 1});
  setSize({width, page_.height});
}

void WebSheet::draw(Canvas& canvas, const Affine& place, float alpha) {
  if (!disc_) return;
  const auto window = panel()->worldWindow();
  const Rect seen = window ? boundsOf(place.inverse(), *window) : localArea();
  // Fills what is seen, not just the page's height.
  fill(canvas, place, seen, 0, page_.ground.faded(alpha));
  for (const auto& [area, own, what] : page_.marks) {
    if (area.y > seen.top() || area.top() < seen.y) continue;
    const Color color = own.faded(alpha);
    if (const auto* box = std::get_if<WebLayout::Fill>(&what)) fill(canvas, place, area, box->radius, color);
    if (const auto* text = std::get_if<WebLayout::Text>(&what)) write(canvas, place, area.x, *text, color);
    if (const auto* picture = std::get_if<WebLayout::Picture>(&what))
      canvas.quad(*picture->texture, picture->part, place, area, color);
  }
  for (const Rect& area : lit)
    fill(canvas, place, area, std::min({8.f, area.width / 2, area.height / 2}), light.faded(alpha));
}

void WebSheet::fill(Canvas& canvas, const Affine& place, const Rect& area, float radius, Color color) const {
  const auto plain = [&](const Rect& piece) {
    if (piece.width > 0 && piece.height > 0)
      canvas.quad(*disc_, {discRadius - 2, discRadius - 2, 4, 4}, place, piece, color);
  };
  // A box of 100 by 40 with radius 10 becomes a middle of 100 by 20, two strips of 80 by 10 and
  // four corners of 10 by 10.
  plain({area.x, area.y + radius, area.width, area.height - 2 * radius});
  if (radius <= 0) return;
  for (const bool top : {false, true}) {
    const float y = top ? area.top() - radius : area.y, row = top ? 0 : discRadius;
    plain({area.x + radius, y, area.width - 2 * radius, radius});
    canvas.quad(*disc_, {0, row, discRadius, discRadius}, place, {area.x, y, radius, radius}, color);
    canvas.quad(*disc_, {discRadius, row, discRadius, discRadius}, place,
                {area.right() - radius, y, radius, radius}, color);
  }
}
