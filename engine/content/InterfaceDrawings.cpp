/*
 * Draws the pictures of an interface, such as buttons, windows, gauges and medals, from shapes
 * laid over each other from back to front. Many follow one pattern: a soft shadow, a dark or
 * golden body, a smaller face in two shades of the look's colour, a whitish shine, and then the
 * symbol or text by way of drawContent(). Sizes come from the sheet, so a drawing fits whatever
 * area it is given. The order of the calls is the order of the layers, and a later one covers what
 * lies below it.
 */
#include <algorithm>

#include "engine/content/Drawing.h"
#include "engine/content/Symbols.h"

namespace {

constexpr Color gold = Color::bytes(255, 205, 96), paleGold = Color::bytes(255, 240, 190),
                deepGold = Color::bytes(190, 120, 40), ink = Color::bytes(16, 20, 44);
constexpr Color white{1, 1, 1, 1}, black{0, 0, 0, 1};

// Moves only the edge at y and leaves the opposite one: y 3 and height 40, raised by 4, become y 7
// and height 36, and both end at 43.
Rect raised(Rect area, float by) { return {area.x, area.y + by, area.width, area.height - by}; }

// What a button or badge shows: a symbol, a text, or nothing.
void drawContent(Sketch& sheet, const Look& look, const Rect& area, Color color) {
  // The smaller side rules, so that the content stays undistorted and centred in a long area.
  const float size = std::min(area.width, area.height);
  // A symbol wins over a text if the look has both.
  if (!look.symbol.empty()) {
    // Symbols are centred on (50, 50) in units of 100. That point is first moved to the origin,
    // then the symbol is scaled, turned about it and put at the centre of the area.
    const Affine turn =
        Affine::of(area.center(), {size / 100, size / 100}, look.turn) * Affine{1, 0, 0, 1, -50, -50};
    drawEmblem(sheet, placed(symbol(look.symbol), turn), color, size * 0.045f);
  } else if (!look.text.empty()) {
    // The greatest height at which the text still fits the width. A text 1.9 wide at height 1 gets
    // 40 / (1.9 + 0.1) = 20 in an area 40 wide; the lower limit of 0.1 keeps the divisor above
    // zero.
    const float fit = area.width / std::max(letteringWidth(look.text, 1) + 0.1f, 0.1f);
    const float height = std::min(size, fit);
    drawEmblem(sheet, lettering(look.text, area.center(), height, height * 0.17f), color, height * 0.09f);
  }
}

}  // namespace

// Takes the amount from all four sides, so 100 wide and inset by 3 leaves 94. Nothing stops the
// size from going below zero if the amount is more than half of a side.
Rect inset(const Rect& area, float by) {
  return {area.x + by, area.y + by, area.width - 2 * by, area.height - 2 * by};
}

Color colorOf(int number) {
  return hue(std::fmod(static_cast<float>(number) * 137.508f, 360.f), 0.55f, 0.85f);
}

void drawEmblem(Sketch& sheet, const Shape& shape, Color color, float outline) {
  // The outline is a larger copy below the shape, so it adds to the outside and leaves the strokes
  // as thick as they were.
  const Shape around = grown(shape, outline);
  sheet.soft(moved(around, {0, -outline}), outline * 1.5f, ink.faded(0.5f * color.a));
  sheet.fill(around, darker(color, 0.8f));
  sheet.fill(shape, lighter(color, 0.55f), darker(color, 0.08f));
  // The shape without its own shifted copy leaves a thin strip along the edges that face larger y:
  // a highlight.
  sheet.fill(shape - moved(shape, {0, -outline * 0.8f}), white.faded(0.55f));
}

void drawRays(Sketch& sheet, Vec2 center, Color color) {
  // Never shorter than the sheet's diagonal, so from any centre on the sheet the tips reach its
  // border or lie beyond it.
  const Vec2 far{sheet.width() + sheet.height(), 0};
  const auto at = [&](float degrees) { return center + Affine::of({}, {1, 1}, degrees)(far); };
  // Nine rays, each 16 degrees wide with gaps of 24; the last goes from 320 to 336.
  for (float degrees = 0; degrees < 360; degrees += 40)
    sheet.fill(polygon({center, at(degrees), at(degrees + 16)}), color);
}

void drawButton(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 3);
  // Not more than half the height, where the ends are fully round: a body 20 high gets 10 instead
  // of 14.
  const float corner = std::min(14.f, body.height / 2);
  // The face leaves 2 units free at three sides but 4 + 2 = 6 at the lower y, where the darker
  // body shows as the button's thickness.
  const Shape whole = box(body, corner), face = box(inset(raised(body, 4), 2), corner - 2);
  sheet.soft(moved(whole, {0, -1}), 3, black.faded(0.5f));
  sheet.fill(whole, darker(look.color, 0.72f));
  sheet.fill(box(inset(body, 2), corner - 2), darker(look.color, 0.42f));
  sheet.fill(face, lighter(look.color, 0.22f), darker(look.color, 0.12f));
  const Rect& f = face.bounds;
  // The box begins at half the height and reaches past the face; the intersection cuts it to the
  // face's rounded half.
  sheet.fill(face & box({f.x, f.y + f.height * 0.5f, f.width, f.height}), white.faded(0.30f),
             white.faded(0.08f));
  sheet.edge(face, 1.5f, white.faded(0.75f), white.faded(0.05f));
  drawContent(sheet, look, inset(f, f.height * 0.17f), white);
}

void drawRoundButton(Sketch& sheet, const Look& look) {
  // The 3 units left around the circle give the soft shadow its room.
  const float size = std::min(sheet.width(), sheet.height()), radius = size / 2 - 3;
  const Vec2 center = sheet.area().center();
  sheet.soft(circle(center - Vec2{0, 1}, radius), 3, black.faded(0.5f));
  sheet.fill(circle(center, radius), paleGold, deepGold);
  // What stays visible of the gold is a ring between 0.91 of the radius and the whole; the dark
  // one up to 0.86 sets the face apart from it.
  sheet.fill(circle(center, radius * 0.91f), darker(look.color, 0.7f));
  const Shape face = circle(center, radius * 0.86f);
  sheet.fill(face, lighter(look.color, 0.25f), darker(look.color, 0.3f));
  // The ellipse's centre is as far from the button's centre as it is high in radius, 0.75 of the
  // radius each, so the shine ends in a curve that touches the middle.
  sheet.fill(face & ellipse(center + Vec2{0, radius * 0.75f}, {radius, radius * 0.75f}), white.faded(0.35f),
             white.faded(0.08f));
  drawContent(sheet, look, inset(sheet.area(), size * 0.25f), white);
}

void drawTab(Sketch& sheet, const Look& look) {
  Rect body = inset(sheet.area(), 2);
  // The body reaches 20 units past the sheet at this side. Its corners of 12 fall outside there,
  // so the tab ends straight and seems to grow out of what it stands on.
  body.y -= 20;
  body.height += 20;
  const Shape whole = box(body, 12), face = box(inset(body, 2), 10);
  sheet.fill(whole, darker(look.color, 0.7f));
  sheet.fill(face, lighter(look.color, 0.25f), darker(look.color, 0.15f));
  sheet.edge(face, 1.5f, white.faded(0.7f), white.faded(0));
  // Measured from the sheet and not from the body, whose hidden part would pull the content off
  // the visible middle.
  drawContent(sheet, look, inset(sheet.area(), sheet.height() * 0.2f), white);
}

// Dark glass with a golden rim.
void drawWindow(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 5);
  const Shape whole = box(body, 16);
  sheet.soft(moved(whole, {0, -2}), 5, black.faded(0.55f));
  sheet.fill(whole, ink);
  // Each layer's corner shrinks by as much as its inset grows, 16 - 1.5 = 14.5 and 16 - 4 = 12, so
  // the rims keep their width around the corners. The gold is 2.5 wide, between dark lines of 1.5.
  sheet.fill(box(inset(body, 1.5f), 14.5f), paleGold, deepGold);
  sheet.fill(box(inset(body, 4), 12), ink);
  const Shape glass = box(inset(body, 5.5f), 10.5f);
  sheet.fill(glass, lighter(look.color, 0.06f), darker(look.color, 0.45f));
  sheet.edge(glass, 1.2f, white.faded(0.35f), white.faded(0.06f));
}

// A quieter area on a window: rows, boxes behind texts.
void drawPlate(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const Shape whole = box(body, 9), face = box(inset(body, 1.5f), 7.5f);
  sheet.fill(whole, ink.faded(0.75f * look.color.a));
  sheet.fill(face, lighter(look.color, 0.1f), darker(look.color, 0.22f));
  sheet.edge(face, 1.2f, white.faded(0.35f), white.faded(0.04f));
  // Faint, since texts and rows are to be read on top of it.
  drawContent(sheet, look, inset(body, std::min(body.width, body.height) * 0.22f), white.faded(0.35f));
}

// A heading's ground, fading away to the right.
void drawRibbon(Sketch& sheet, const Look& look) {
  const Rect area = sheet.area();
  // One column per unit, because each needs an alpha of its own.
  for (float x = 0; x < area.width; ++x) {
    // Full up to 3/8 of the width, as 1.6 * (1 - 0.375) = 1, and from there evenly down to almost
    // nothing.
    const float alpha = std::min(1.f, 1.6f * (1 - x / area.width));
    // Leaves 2 units at both ends of the column for the golden lines.
    const Rect part{x, area.y + 2, 1, area.height - 4};
    sheet.fill(box(part), lighter(look.color, 0.2f).faded(alpha), darker(look.color, 0.3f).faded(alpha));
    sheet.fill(box({part.x, area.y, part.width, 2}), gold.faded(alpha));
    sheet.fill(box({part.x, area.top() - 2, part.width, 2}), paleGold.faded(alpha));
  }
}

// Nothing is filled, only edges are drawn, so the middle stays open for what is framed.
void drawFrame(Sketch& sheet, const Look& look) {
  const Shape whole = box(inset(sheet.area(), 1), 10);
  sheet.edge(whole, 7, darker(look.color, 0.75f));
  sheet.edge(grown(whole, -1.5f), 4, lighter(look.color, 0.6f), darker(look.color, 0.2f));
  sheet.edge(grown(whole, -1.5f), 1.2f, white.faded(0.8f), white.faded(0.1f));
}

void drawGroove(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  // Half the height as corner makes the ends round.
  const Shape whole = box(body, body.height / 2);
  // Of this light layer only a rim of 1.5 remains once the hollow covers it.
  sheet.fill(whole, white.faded(0.12f), white.faded(0.4f));
  const Shape hollow = grown(whole, -1.5f);
  sheet.fill(hollow, darker(look.color, 0.85f), darker(look.color, 0.62f));
}

void drawGauge(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const Shape whole = box(body, body.height / 2);
  sheet.fill(whole, darker(look.color, 0.5f));
  const Shape face = grown(whole, -1);
  sheet.fill(face, lighter(look.color, 0.35f), darker(look.color, 0.15f));
  // A strip from 55 to 80 percent of the height. It is as wide as the body, so it has to be cut to
  // the face, which is narrower.
  const Rect shine{body.x, body.y + body.height * 0.55f, body.width, body.height * 0.25f};
  sheet.fill(face & box(shine, shine.height / 2), white.faded(0.55f));
}

void drawDot(Sketch& sheet, const Look& look) {
  // With the dark rim grown by 1 there is still half a unit left to the sheet's edge.
  const float radius = std::min(sheet.width(), sheet.height()) / 2 - 1.5f;
  const Shape whole = circle(sheet.area().center(), radius);
  sheet.fill(grown(whole, 1), ink.faded(0.8f));
  sheet.fill(grown(whole, -1), lighter(look.color, 0.3f), darker(look.color, 0.2f));
  sheet.edge(grown(whole, -1), 1, white.faded(0.8f), white.faded(0));
}

void drawBadge(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 2);
  // A circle on a square sheet and a pill on a longer one, as for a number with several digits.
  const Shape whole = box(body, std::min(body.width, body.height) / 2);
  sheet.soft(moved(whole, {0, -1}), 2, black.faded(0.5f));
  sheet.fill(whole, white);
  const Shape face = grown(whole, -2);
  sheet.fill(face, lighter(look.color, 0.25f), darker(look.color, 0.15f));
  drawContent(sheet, look, inset(body, std::min(body.width, body.height) * 0.25f), white);
}

// Grown by one unit so that the shape's own edge lies off the sheet and the colour is even up to
// the border.
void drawShade(Sketch& sheet, const Look& look) { sheet.fill(grown(box(sheet.area()), 1), look.color); }

void drawSign(Sketch& sheet, const Look& look) {
  // The margin of 9 percent leaves 82 percent of the smaller side. There is no ground here, so the
  // content itself takes the look's colour.
  drawContent(sheet, look, inset(sheet.area(), std::min(sheet.width(), sheet.height()) * 0.09f), look.color);
}

void drawMedal(Sketch& sheet, const Look& look) {
  const Vec2 center = sheet.area().center();
  const float radius = std::min(sheet.width(), sheet.height()) / 2 - 2;
  sheet.soft(circle(center - Vec2{0, 1}, radius), 2, black.faded(0.4f));
  sheet.fill(circle(center, radius), darker(look.color, 0.75f));
  sheet.fill(circle(center, radius * 0.93f), lighter(look.color, 0.75f), darker(look.color, 0.1f));
  // The shades come in the opposite order to those of the ring around it, which makes the inside
  // look sunken.
  sheet.fill(circle(center, radius * 0.8f), darker(look.color, 0.25f), lighter(look.color, 0.12f));
  drawContent(sheet, look, inset(sheet.area(), radius * 0.48f), white);
}

void drawWord(Sketch& sheet, const Look& look) {
  const Rect area = inset(sheet.area(), sheet.height() * 0.12f);
  // The same fit as in drawContent(), but with thicker strokes and a white border behind the word.
  const float fit = area.width / std::max(letteringWidth(look.text, 1) + 0.1f, 0.1f);
  const float height = std::min(area.height, fit);
  const Shape word = lettering(look.text, area.center(), height, height * 0.2f);
  // The emblem's own outline covers 0.07 of these 0.13, so a white border of 0.06 of the height is
  // seen: 3 units at a height of 50.
  sheet.fill(grown(word, height * 0.13f), white);
  drawEmblem(sheet, word, look.color, height * 0.07f);
}

void drawTile(Sketch& sheet, const Look& look) {
  const Rect body = inset(sheet.area(), 1);
  const float size = std::min(body.width, body.height);
  // All goes by the size, so tiles look alike at any scale: at 100 the corner is 10, the rim 3.5
  // and the face's corner 7.
  const Shape whole = box(body, size * 0.1f), face = box(inset(body, size * 0.035f), size * 0.07f);
  sheet.fill(whole, lighter(look.color, 0.75f), darker(look.color, 0.3f));
  sheet.fill(face, darker(look.color, 0.5f), darker(look.color, 0.12f));
  const Vec2 center = body.center();
  // A glow behind the content, to set it off from the dark face.
  sheet.soft(circle(center, size * 0.2f), size * 0.3f, lighter(look.color, 0.6f).faded(0.55f));
  drawContent(sheet, look, inset(body, size * 0.17f), lighter(look.color, 0.25f));
  // Drawn last, so the shine lies over the content too, like glass. The ellipse is centred on the
  // top edge, left of the middle, and only its part on the face is kept.
  sheet.fill(
      face & ellipse({body.x + body.width * 0.3f, body.top()}, {body.width * 0.8f, body.height * 0.35f}),
      white.faded(0.16f));
}
