/*
 * Lays out a label's text for whole pixels of the target and draws it with its effect, markup
 * colors and gradient. Setters only mark the layout stale; block() makes it anew when somebody
 * asks for a measure, a cursor place or a picture. The layout is counted in pixels with its top at
 * y = 0 and lines going down, and toArea() leads from there to the object's space by way of
 * pixel_. Drawing may change pixel_ once the scale has come to rest, which lays the text out again
 * but leaves the label's size alone.
 */
#include "engine/ui/Label.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/ui/LabelCount.h"
#include "engine/ui/Looks.h"
#include "engine/ui/Screen.h"

// The effect color and the gradient are bound straight to their fields, as they matter only in
// drawing; the others go through setters that mark the layout stale.
const ComponentKind Label::kind = ComponentKind::of<Label>(
    "label", &Widget::kind,
    {property("text", &Label::setText), property("markup", &Label::setMarkup),
     property("font", &Label::setFontName), within(1, 512, property("font-size", &Label::setFontSize)),
     property("fit", &Label::setFit), property("max-lines", &Label::setMaxLines),
     property("line-spacing", &Label::setLineSpacing), property("align", &Label::setAlign),
     property("vertical-align", &Label::setVerticalAlign), property("effect", &Label::setEffect),
     property("effect-size", &Label::setEffectSize), property("effect-color", &Label::effectColor),
     property("gradient", &Label::gradient), property("gradient-top", &Label::gradientTop),
     property("gradient-bottom", &Label::gradientBottom)});

// Here and in the two lists below, the names stand in the order of the enum's values; a new value
// needs its name at the same place.
std::span<const std::string_view> namesOf(TextFit) {
  static constexpr std::string_view names[] = {"shrink", "cut", "grow-height", "grow"};
  return names;
}
std::span<const std::string_view> namesOf(TextEffect) {
  static constexpr std::string_view names[] = {"none", "shadow", "outline"};
  return names;
}
std::span<const std::string_view> namesOf(TextAlign) {
  static constexpr std::string_view names[] = {"by-pivot", "start", "center", "end"};
  return names;
}

namespace {

long laidOut = 0;

constexpr int leastSize = 6;      // pixels; smaller letters can't be read anyhow
constexpr float slant = 0.2f;     // to the side for each pixel up
constexpr float descent = 0.12f;  // of the letters' size: what lies below the base line

// 0 at the start, 1 at the end.
float factor(TextAlign align, float byPivot) {
  switch (align) {
    case TextAlign::Start:
      return 0;
    case TextAlign::Center:
      return 0.5f;
    case TextAlign::End:
      return 1;
    case TextAlign::ByPivot:
      break;
  }
  return byPivot;
}

// Anywhere between two pixels letters would be blurred.
Affine onWholePixels(const Affine& view, Affine place) {
  // The rounding is reckoned in target pixels but added to `place`, hence the division by the
  // view's scale: at 10.3 pixels and a scale of 2, dx changes by -0.15. What is turned is left as
  // it is, since its letters can't follow the pixel rows anyway.
  const Affine all = view * place;
  if (!view.upright() || !all.upright()) return place;
  place.dx += (std::round(all.dx) - all.dx) / view.xx;
  place.dy += (std::round(all.dy) - all.dy) / view.yy;
  return place;
}

}  // namespace

void Label::setFontName(const std::string& name) {
  if (Looks::exists()) setFont(Looks::get().font(name));
}

// ---- layout

const TextBlock& Label::block() const {
  // Size and pivot belong to the widget and can change without change() hearing of it, so they are
  // compared with those the layout was made for.
  if (stale_ || laidSize_ != size() || laidPivot_ != pivot()) const_cast<Label*>(this)->arrange();
  return block_;
}

void Label::setSize(Vec2 size) {
  Widget::setSize(size);
  // A new width can mean a new height, so a growing label has to settle again.
  unsettled_ = grows();
}

void Label::arrange() {
  unsettled_ = false;
  // 0 means never laid out. After this first guess from the screen only sharpen() changes it.
  if (pixel_ == 0) pixel_ = Screen::exists() ? Screen::get().pixelSize() : 1;
  layOut();
  // Calls the widget's setSize(), since the label's own would mark it as unsettled again.
  if (fit_ == TextFit::Grow) Widget::setSize(block_.extent * pixel_);
  if (fit_ == TextFit::GrowHeight) Widget::setSize({width(), block_.extent.y * pixel_});
  // Takes the grown size as the one laid out for; else block() would see a change and arrange once
  // more.
  laidSize_ = size();
}

long labelsLaidOut() { return laidOut; }

void Label::layOut() {
  ++laidOut;
  stale_ = false;
  laidSize_ = size();
  laidPivot_ = pivot();
  used_ = font_ || !Looks::exists() ? font_ : Looks::get().font("");
  block_ = {};
  // Without markup the whole text has one plain look, so that drawing can look it up in the same
  // way.
  marked_ = markup_ ? readMarkup(text_) : MarkedText{text_, {{}}};
  // Without a font the block stays empty, which is why the methods below ask whether there are
  // lines.
  if (!used_) return;

  const auto pixels = [this](float length) { return length / pixel_; };
  const Vec2 room = laidSize_ / pixel_;
  TextFrame frame;
  // Rounded down, so that what fits in one window fits in all.
  frame.size = std::max(1, static_cast<int>(pixels(static_cast<float>(fontSize_)) + 0.01f));
  // A font already smaller than the least size keeps its own size as the limit: at 4 pixels the
  // least is 4, not 6.
  frame.leastSize = fit_ == TextFit::Shrink ? std::min(leastSize, frame.size) : 0;
  // Here 0 sets no limit: a label that grows in width has none to break at.
  frame.width = fit_ == TextFit::Grow ? 0 : room.x;
  frame.height = fit_ == TextFit::Shrink || fit_ == TextFit::Cut ? room.y : 0;
  frame.maxLines = maxLines_;
  frame.spacing = pixels(lineSpacing_);
  frame.align = factor(align_, laidPivot_.x);
  // An outline thinner than a pixel would vanish in rounding, so it gets at least one.
  if (effect_ == TextEffect::Outline)
    frame.outline = std::max(1, static_cast<int>(std::round(pixels(effectSize_.x))));
  block_.layOut(marked_, *used_, frame);
}

Affine Label::toArea() const {
  const TextBlock& lines = block();
  const Rect area = localArea();
  // The room left above the text. The pivot counts from the bottom and factor() from the top,
  // hence 1 - y: with 20 units to spare, a pivot of 0 puts all 20 above, and one of 0.5 puts 10
  // there.
  const float above = (area.height - lines.extent.y * pixel_) * factor(verticalAlign_, 1 - pivot().y);
  return {pixel_, 0, 0, pixel_, area.x, area.top() - above};
}

Vec2 Label::textSize() const { return block().extent * pixel_; }
int Label::lineCount() const { return static_cast<int>(block().lines.size()); }
bool Label::isCut() const { return block().isCut; }
int Label::shownFontSize() const {
  return static_cast<int>(std::lround(static_cast<float>(block().size) * pixel_));
}

Rect Label::extent() const {
  const TextBlock& lines = block();
  const Affine place = toArea();
  // The larger of the two measures is added on all four sides, which holds an outline as well as a
  // shadow that goes to the right and down.
  const float edge = effect_ == TextEffect::None ? 0 : std::max(effectSize_.x, effectSize_.y);
  float left = 0, right = 0;
  for (const TextBlock::Line& line : lines.lines) {
    left = std::min(left, line.left);
    right = std::max(right, line.left + line.width);
  }
  const Vec2 low = place({left, -lines.extent.y}), high = place({right, 0});
  return {low.x - edge, low.y - edge, high.x - low.x + 2 * edge, high.y - low.y + 2 * edge};
}

// ---- cursor

Rect Label::caret(int byte) const {
  const TextBlock& lines = block();
  if (lines.lines.empty()) return localArea();
  // At the end of a line that was broken, the letter stands on the next.
  const auto next = std::ranges::find_if(lines.lines, [&](auto& line) { return line.begin > byte; });
  // The line before the first that begins after the byte; a byte before all lines gets the first
  // one.
  const TextBlock::Line& line = next == lines.lines.begin() ? *next : *(next - 1);
  const int end = std::clamp(byte, line.begin, static_cast<int>(marked_.text.size()));
  const std::string before =
      marked_.text.substr(static_cast<std::size_t>(line.begin), static_cast<std::size_t>(end - line.begin));
  // Measured by shaping the line's text up to the byte, in the size the letters really have after
  // shrinking.
  const float x = line.left + (before.empty() ? 0 : used_->shape(before, lines.size).width);
  const float size = static_cast<float>(lines.size);
  // The cursor reaches below the base line and is as high as the letters' size: at 10 pixels from
  // 1.2 below to 8.8 above.
  const Vec2 low = toArea()({x, line.base - size * descent});
  return {low.x, low.y, 0, size * pixel_};
}

int Label::byteAt(Vec2 point) const {
  const TextBlock& lines = block();
  if (lines.lines.empty()) return 0;
  const float y = toArea().inverse()(point).y;
  // Lines go downward, so the first whose lower edge is not above the point is the one; a point
  // below them all gets the last.
  auto line = std::ranges::find_if(
      lines.lines, [&](auto& one) { return one.base - static_cast<float>(lines.size) * descent <= y; });
  if (line == lines.lines.end()) --line;
  int best = line->begin;
  std::string_view rest = std::string_view(marked_.text).substr(0, static_cast<std::size_t>(line->end));
  rest.remove_prefix(static_cast<std::size_t>(line->begin));
  // Tries the place after each character, which is the line's end less what remains. On a tie the
  // earlier one stays.
  while (!rest.empty()) {
    takeCharacter(rest);
    const int next = line->end - static_cast<int>(rest.size());
    if (std::abs(caret(next).x - point.x) < std::abs(caret(best).x - point.x)) best = next;
  }
  return best;
}

// ---- drawing

// Letters are drawn for whole pixels. In a window of another size, or when the label has come to rest at
// another scale, they are made anew; while it grows or shrinks they are stretched.
void Label::sharpen(const Affine& place) {
  constexpr float least = 0.25f, most = 4;
  const float scale = std::hypot(place.xx, place.yx);
  // Only a scale equal to that of the last draw counts as come to rest, so a new one takes two
  // draws. The small tolerance keeps rounding from laying out the text in every frame. At a scale
  // of 2 a pixel is 0.5 units, and a font of 24 gets letters of 48 pixels.
  if (scale == drawnScale_ && std::abs(scale * pixel_ - 1) > 0.0005f && scale > least && scale < most) {
    pixel_ = 1 / scale;
    layOut();
  }
  drawnScale_ = scale;
}

void Label::draw(Canvas& canvas, const Affine& place, float alpha) {
  // block() brings a stale layout up to date; the rest of the drawing reads block_ directly.
  if (block().letters.glyphs.empty()) return;
  // Must come before toArea(), which uses the pixel_ that this may change.
  sharpen(canvas.view() * place);
  const Affine at = onWholePixels(canvas.view(), place * toArea());
  const Color shade = color().faded(alpha);
  // Squared, so that the effect fades faster than the letters: at an alpha of 0.5 it has 0.25.
  const Color behind = effectColor.faded(shade.a * shade.a);  // it goes first, else it darkens fading letters
  if (effect_ == TextEffect::Outline) drawLetters(canvas, at, block_.edges, behind, false);
  if (effect_ == TextEffect::Shadow) {
    // In whole pixels of the block, to keep the shadow as sharp as the letters; y is negated
    // because it points up.
    const Affine shift{1, 0, 0, 1, std::round(effectSize_.x / pixel_), -std::round(effectSize_.y / pixel_)};
    drawLetters(canvas, at * shift, block_.letters, behind, false);
  }
  drawLetters(canvas, at, block_.letters, shade, true);
}

void Label::drawLetters(Canvas& canvas, const Affine& place, const TextBlock::Letters& letters, Color shade,
                        bool ownColors) {
  for (const TextBlock::Run& run : letters.runs) {
    const MarkedText::Look& look = marked_.looks[static_cast<std::size_t>(run.look)];
    const std::span glyphs(letters.glyphs.begin() + run.begin, letters.glyphs.begin() + run.end);
    // Slants about the run's base line, which stays in place: a point 10 pixels above it moves 2
    // to the right.
    const Affine at = look.slanted ? place * Affine{1, slant, 0, 1, -run.base * slant, 0} : place;
    // Letters with a markup color take only the alpha from the label and are left out of the
    // gradient. Effects pass false and get a single color.
    if (ownColors && look.colored)
      canvas.text(glyphs, at, look.color.faded(shade.a));
    else if (ownColors && gradient)
      drawGradient(canvas, at, glyphs, run.base, shade);
    else
      canvas.text(glyphs, at, shade);
  }
}

void Label::drawGradient(Canvas& canvas, const Affine& place, std::span<const Glyph> glyphs, float base,
                         Color shade) {
  const auto colorAt = [&](float y) {
    // 0 at the descent and 1 a whole letter size above it: at size 10 from 1.2 below the base line
    // to 8.8 above. Whatever reaches beyond takes the end color.
    const float height = (y - base) / static_cast<float>(block_.size) + descent;
    return shade * mix(gradientBottom, gradientTop, std::clamp(height, 0.f, 1.f));
  };
  const Texture* page = nullptr;
  quads_.clear();
  for (const Glyph& glyph : glyphs) {
    // A batch is drawn with one texture, so a change of page first draws what has gathered; the
    // last batch follows after the loop.
    if (glyph.page != page) {
      quads_.draw(canvas, page);
      quads_.clear();
      page = glyph.page;
    }
    const Rect& area = glyph.area;
    quads_.add({place({area.x, area.y}), place({area.right(), area.y}), place({area.right(), area.top()}),
                place({area.x, area.top()})},
               page, glyph.part, colorAt(area.y), colorAt(area.top()));
  }
  quads_.draw(canvas, page);
}
