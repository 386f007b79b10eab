/*
 * Paints the pieces of the interface, such as buttons, windows, gauges, badges and tiles. Each
 * drawing takes its measures from the sheet and its colour from the look, and lays shapes over
 * each other from back to front, so that a smaller shape leaves the one below it showing as a rim.
 * Those that can show a symbol or a text hand an inner area to drawContent, which fits it in and
 * draws it flat or through drawEmblem. Nothing is kept between calls.
 */
#include <algorithm>

#include "assets/drawings/Drawings.h"
#include "assets/drawings/Symbols.h"

namespace {

constexpr Color gold = Color::bytes(255, 205, 96), ink = Color::bytes(16, 20, 44);
constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

// Lifts the bottom edge and leaves the top where it is: a height of 34 raised by 4 becomes 30.
Rect raised(Rect area, float by) { return {area.x, area.y + by, area.width, area.height - by}; }

Rect inset(const Rect& area, float by) {
  return {area.x + by, area.y + by, area.width - 2 * by, area.height - 2 * by};
}

// Raised, with an outline.
void drawEmblem(Sketch& sheet, const Shape& shape, Color color, float outline) {
  const Shape around = grown(shape, outline);
  sheet.soft(moved(around, {0, -outline}), outline * 1.5f, ink.faded(0.5f * color.a));
  sheet.fill(around, darker(color, 0.8f));
  sheet.fill(shape, lighter(color, 0.55f), darker(color, 0.08f));
  // Taking away a copy moved down leaves a thin highlight along the upper edges.
  sheet.fill(shape - moved(shape, {0, -outline * 0.8f}), white.faded(0.55f));
}

// What a picture shows: a symbol, a text, or nothing. It stands out with an outline, or lies flat on a
// button.
enum class Content { Raised, Flat };
void drawContent(Sketch& sheet, const Look& look, const Rect& area, Color color,
                 Content how = Content::Raised) {
  const float size = std::min(area.width, area.height);
  const auto draw = [&](const Shape& shape, float outline) {
    if (how == Content::Raised) return drawEmblem(sheet, shape, color, outline);
    sheet.soft(moved(shape, {0, -1.5f}), 1.5f, ink.faded(0.35f));
    sheet.fill(shape, color);
  };
  // A symbol wins over a text when the look has both.
  if (!look.symbol.empty()) {
    // The right factor works first: it brings the middle of the symbol's 100 by 100 space to zero,
    // so the symbol turns and scales about its own middle. At size 50, unturned, its corner {100,
    // 100} lands 25 right of and above the centre.
    const Affine turn =
        Affine::of(area.center(), {size / 100, size / 100}, look.turn) * Affine{1, 0, 0, 1, -50, -50};
    draw(placed(symbol(look.symbol), turn), size * 0.045f);
  } else if (!look.text.empty()) {
    // Width is taken to grow with height, so the width at height 1 tells which height fits. If
    // that is 3.9, an area of 120 by 40 allows 120 / 4 = 30, which is taken instead of 40.
    const float fit = area.width / std::max(letteringWidth(look.text, 1) + 0.1f, 0.1f);
    const float height = std::min(size, fit);
    draw(lettering(look.text, area.center(), height, height * 0.17f), height * 0.09f);
  }
}

}  // namespace

void drawButton(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 3);
  // A low button gets half its height and so round ends: a body 24 high has corners of 12.
  const float corner = std::min(15.f, body.height / 2);
  // The face starts 4 higher than the whole, which leaves a dark lip below it.
  const Shape whole = box(body, corner), face = box(raised(body, 4), corner);
  sheet.soft(moved(whole, {0, -1.5f}), 3, black.faded(0.3f));
  sheet.fill(whole, darker(look.color, 0.42f));
  sheet.fill(face, lighter(look.color, 0.16f), darker(look.color, 0.04f));
  sheet.edge(face, 1.5f, white.faded(0.45f), white.faded(0.03f));
  drawContent(sheet, look, inset(face.bounds, face.bounds.height * 0.2f), white, Content::Flat);
}

void drawRoundButton(Sketch& sheet, const Look& look) {
  const float size = std::min(sheet.width(), sheet.height()), radius = size / 2 - 3;
  const Vec2 center = sheet.area().center();
  const float lip = size * 0.045f;
  // Moving the face up by half the lip and cutting its radius by as much keeps the tops together
  // and leaves the full lip at the bottom.
  const Shape whole = circle(center, radius), face = circle(center + Vec2{0, lip / 2}, radius - lip / 2);
  sheet.soft(moved(whole, {0, -1.5f}), 3, black.faded(0.3f));
  sheet.fill(whole, darker(look.color, 0.42f));
  sheet.fill(face, lighter(look.color, 0.16f), darker(look.color, 0.06f));
  sheet.edge(face, 1.5f, white.faded(0.45f), white.faded(0.03f));
  const Rect sign = inset(sheet.area(), size * 0.27f);
  drawContent(sheet, look, {sign.x, sign.y + lip / 2, sign.width, sign.height}, white, Content::Flat);
}

void drawTab(Sketch& sheet, const Look& look) {
  Rect body = inset(sheet.area(), 1);
  // The body goes 20 below its place, more than its corner of 13, so the lower corners fall off
  // the sheet and the tab stands straight on the bottom edge.
  body.y -= 20;
  body.height += 20;
  const Shape whole = box(body, 13);
  sheet.fill(whole, lighter(look.color, 0.12f), darker(look.color, 0.1f));
  sheet.edge(whole, 1.5f, white.faded(0.4f), white.faded(0.04f));
  drawContent(sheet, look, inset(sheet.area(), sheet.height() * 0.2f), white, Content::Flat);
}

// A dark sheet with a fine bright rim.
void drawWindow(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 7);
  const Shape whole = box(body, 18);
  sheet.soft(moved(whole, {0, -2}), 7, black.faded(0.5f));
  sheet.fill(whole, lighter(look.color, 0.42f), lighter(look.color, 0.16f));
  // Shrunk by 2, this leaves a ring of the brighter fill as the rim.
  sheet.fill(grown(whole, -2), lighter(look.color, 0.03f), darker(look.color, 0.3f));
}

// A quieter area on a window: rows, boxes behind texts.
void drawPlate(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const Shape whole = box(body, 12);
  sheet.fill(whole, lighter(look.color, 0.05f), darker(look.color, 0.08f));
  // The rim follows the alpha of the look, so a plate at 0.5 has a rim of 0.11 and 0.025 instead
  // of 0.22 and 0.05.
  sheet.edge(whole, 1.5f, white.faded(0.22f * look.color.a), white.faded(0.05f * look.color.a));
  drawContent(sheet, look, inset(body, std::min(body.width, body.height) * 0.22f), white.faded(0.35f));
}

// A heading's ground, fading away to the right.
void drawRibbon(Sketch& sheet, const Look& look) {
  const Rect area = sheet.area();
  for (float x = 0; x < area.width; ++x) {
    // Solid over the first third, then fading: at a width of 300, alpha is 1 up to x 100 and 0.5
    // at 200.
    const float alpha = std::min(1.f, 1.5f * (1 - x / area.width));
    sheet.fill(box({x, area.y, 1, area.height}), lighter(look.color, 0.04f).faded(alpha),
               darker(look.color, 0.16f).faded(alpha));
  }
  sheet.fill(box({0, 0, 5, area.height}), gold);
}

// A fine line that fades away at both ends.
void drawRule(Sketch& sheet, const Look& look) {
  const Rect area = sheet.area();
  for (float x = 0; x < area.width; ++x) {
    // Runs from about 0 at the ends to 1 in the middle, measured at the centre of the column so
    // that both halves match. At a width of 100 the first column has 0.01, an alpha of 0.016.
    const float middle = 1 - std::abs(2 * (x + 0.5f) / area.width - 1);
    sheet.fill(box({x, area.y, 1, area.height}), look.color.faded(std::min(1.f, 1.6f * middle)));
  }
}

void drawFrame(Sketch& sheet, const Look& look) {
  // Only rims are painted, so the middle stays clear for what is framed.
  const Shape whole = box(inset(sheet.area(), 1), 11);
  sheet.edge(whole, 5, darker(look.color, 0.6f));
  sheet.edge(grown(whole, -1), 3.5f, lighter(look.color, 0.3f), darker(look.color, 0.12f));
}

// Where something is let in: gauges, texts to be written.
void drawGroove(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const Shape whole = box(body, std::min(12.f, body.height / 2));
  sheet.fill(whole, white.faded(0.1f), white.faded(0.3f));
  sheet.fill(grown(whole, -1.5f), darker(look.color, 0.72f), darker(look.color, 0.6f));
}

void drawGauge(Sketch& sheet, const Look& look) {
  // The dark inside of drawGroove begins at 1 + 1.5 = 2.5 too, so on equal sheets the gauge fills
  // its groove up to the rim.
  const Rect body = inset(sheet.area(), 2.5f);
  sheet.fill(box(body, body.height / 2), lighter(look.color, 0.3f), darker(look.color, 0.02f));
}

void drawDot(Sketch& sheet, const Look& look) {
  // The outline grows 1 past this radius, so the 1.5 keeps it on the sheet.
  const float radius = std::min(sheet.width(), sheet.height()) / 2 - 1.5f;
  const Shape whole = circle(sheet.area().center(), radius);
  sheet.fill(grown(whole, 1), ink.faded(0.8f));
  sheet.fill(grown(whole, -1), lighter(look.color, 0.3f), darker(look.color, 0.2f));
  sheet.edge(grown(whole, -1), 1, white.faded(0.8f), white.faded(0));
}

void drawBadge(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 2);
  const Shape whole = box(body, std::min(body.width, body.height) / 2);
  sheet.soft(moved(whole, {0, -1}), 2, black.faded(0.4f));
  sheet.fill(whole, white);
  sheet.fill(grown(whole, -1.5f), lighter(look.color, 0.1f), darker(look.color, 0.05f));
  drawContent(sheet, look, inset(body, std::min(body.width, body.height) * 0.25f), white, Content::Flat);
}

// Grown by 1 so that the edge lies off the sheet and leaves no soft border on it.
void drawShade(Sketch& sheet, const Look& look) { sheet.fill(grown(box(sheet.area()), 1), look.color); }

void drawSign(Sketch& sheet, const Look& look) {
  drawContent(sheet, look, inset(sheet.area(), std::min(sheet.width(), sheet.height()) * 0.09f), look.color);
}

void drawMedal(Sketch& sheet, const Look& look) {
  const Vec2 center = sheet.area().center();
  // On a sheet of 104 the discs below have radii of 50, 46.5 and 40, so rings of 3.5 and 6.5 stay
  // visible.
  const float radius = std::min(sheet.width(), sheet.height()) / 2 - 2;
  sheet.soft(circle(center - Vec2{0, 1}, radius), 2, black.faded(0.4f));
  sheet.fill(circle(center, radius), darker(look.color, 0.75f));
  sheet.fill(circle(center, radius * 0.93f), lighter(look.color, 0.75f), darker(look.color, 0.1f));
  sheet.fill(circle(center, radius * 0.8f), darker(look.color, 0.25f), lighter(look.color, 0.12f));
  drawContent(sheet, look, inset(sheet.area(), radius * 0.48f), white);
}

void drawWord(Sketch& sheet, const Look& look) {
  const Rect area = inset(sheet.area(), sheet.height() * 0.12f);
  // The added 0.1 and the floor keep an empty text from dividing by zero.
  const float fit = area.width / std::max(letteringWidth(look.text, 1) + 0.1f, 0.1f);
  const float height = std::min(area.height, fit);
  const Shape word = lettering(look.text, area.center(), height, height * 0.2f);
  // The white reaches further than the outline of drawEmblem, 0.13 against 0.07 of the height, so
  // at 50 a border of 3 stays white.
  sheet.fill(grown(word, height * 0.13f), white);
  drawEmblem(sheet, word, look.color, height * 0.07f);
}

// Like the drawn ones in content/puppets/tiles.
void drawTile(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const float size = std::min(body.width, body.height);
  // Corners shrink as the shapes move inwards, 0.15, 0.13 and then 0.105, so the rims run about
  // parallel.
  const Shape whole = box(body, size * 0.15f), face = box(inset(body, size * 0.024f), size * 0.13f);
  sheet.fill(whole, darker(look.color, 0.7f));
  sheet.fill(face, lighter(look.color, 0.12f), darker(look.color, 0.1f));
  sheet.soft(circle(body.center(), size * 0.16f), size * 0.3f, lighter(look.color, 0.8f).faded(0.9f));
  sheet.edge(box(inset(body, size * 0.05f), size * 0.105f), size * 0.016f, white.faded(0.4f));
  drawContent(sheet, look, inset(body, size * 0.17f), lighter(look.color, 0.25f));
}
