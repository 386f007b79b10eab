#pragma once
#include "engine/draw/Font.h"
#include "engine/ui/QuadList.h"
#include "engine/ui/TextBlock.h"
#include "engine/ui/Widget.h"

// How a text and its label's size get along.
enum class TextFit {
  Shrink,      // breaks at the width; smaller letters when it is too high or wide
  Cut,         // breaks at the width; lines that don't fit are left out
  GrowHeight,  // breaks at the width; the height follows the text
  Grow,        // breaks only where the text does; width and height follow the text
};
enum class TextEffect { None, Shadow, Outline };
enum class TextAlign { ByPivot, Start, Center, End };  // left or top, middle, right or bottom
std::span<const std::string_view> namesOf(TextFit);
std::span<const std::string_view> namesOf(TextEffect);
std::span<const std::string_view> namesOf(TextAlign);

// A text. With markup "[RRGGBB]" and "[RRGGBBAA]" begin a colour, "[-]" ends it, "[i]" and "[/i]" enclose
// slanted letters; switch that off for texts that players wrote.
class Label : public Widget {
 public:
  using Inert = Label;
  static const ComponentKind kind;

  const std::string& text() const { return text_; }
  void setText(std::string text) { change(text_, std::move(text)); }
  bool markup() const { return markup_; }
  void setMarkup(bool on) { change(markup_, on); }

  FontPtr font() const { return font_; }
  void setFont(FontPtr font) { change(font_, std::move(font)); }  // nothing: the usual one
  void setFontName(const std::string& name);
  int fontSize() const { return fontSize_; }
  void setFontSize(int virtualPixels) { change(fontSize_, virtualPixels); }
  TextFit fit() const { return fit_; }
  void setFit(TextFit fit) { change(fit_, fit); }
  int maxLines() const { return maxLines_; }
  void setMaxLines(int count) { change(maxLines_, count); }  // 0: as many as there are
  void setLineSpacing(float virtualPixels) { change(lineSpacing_, virtualPixels); }
  TextAlign align() const { return align_; }
  void setAlign(TextAlign align) { change(align_, align); }
  void setVerticalAlign(TextAlign align) { change(verticalAlign_, align); }

  TextEffect effect() const { return effect_; }
  void setEffect(TextEffect effect) { change(effect_, effect); }
  Vec2 effectSize() const { return effectSize_; }
  void setEffectSize(Vec2 size) { change(effectSize_, size); }  // of a shadow: how far right and down

  Color effectColor{0, 0, 0, 1};
  bool gradient = false;  // from top to bottom of each line, multiplied with the label's colour
  Color gradientTop, gradientBottom;

  Vec2 textSize() const;  // of the lines as they are shown
  int lineCount() const;
  bool isCut() const;         // lines were left out
  int shownFontSize() const;  // less than its own when the letters had to shrink
  // For a cursor: where the letter that begins at this byte of the text stands, and which begins nearest to a
  // point. Both in its object's space; for labels without markup.
  Rect caret(int byte) const;
  int byteAt(Vec2 point) const;

  void setSize(Vec2 size) override;
  void draw(Canvas& canvas, const Affine& place, float alpha) override;
  Rect extent() const override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<Label>(*this); }

 protected:
  void settle() override { arrange(); }

 private:
  template <class T, class U>
  void change(T& field, U&& value) {
    if (field == value) return;
    field = std::forward<U>(value);
    stale_ = true;
    unsettled_ = grows();
  }
  bool grows() const { return fit_ == TextFit::GrowHeight || fit_ == TextFit::Grow; }
  void arrange();  // and grow
  void layOut();
  const TextBlock& block() const;
  Affine toArea() const;              // from the block's space to the object's
  void sharpen(const Affine& place);  // `place` leads to the target's pixels
  void drawLetters(Canvas& canvas, const Affine& place, const TextBlock::Letters& letters, Color shade,
                   bool ownColors);
  void drawGradient(Canvas& canvas, const Affine& place, std::span<const Glyph> glyphs, float base,
                    Color shade);

  std::string text_;
  FontPtr font_, used_;
  int fontSize_ = 24;
  int maxLines_ = 0;
  float lineSpacing_ = 0;
  Vec2 effectSize_{2, 2};
  bool markup_ = true;
  TextFit fit_ = TextFit::Shrink;
  TextAlign align_ = TextAlign::ByPivot, verticalAlign_ = TextAlign::ByPivot;
  TextEffect effect_ = TextEffect::None;

  bool stale_ = true;  // the layout, and what it was made for:
  Vec2 laidSize_, laidPivot_;
  float pixel_ = 0;       // how large a pixel is in the object's space
  float drawnScale_ = 0;  // pixels to a unit of the object's space, when it was last drawn
  MarkedText marked_;
  TextBlock block_;
  QuadList quads_;
};
