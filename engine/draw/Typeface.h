#pragma once
#include <memory>
#include <string>

#include "engine/draw/GlyphPages.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;
struct FT_StrokerRec_;
struct hb_blob_t;
struct hb_font_t;

// A font file: which characters it has, and what their glyphs look like. All fonts that name it share it.
class Typeface {
 public:
  // Nothing when it can't be read. Strokes get thicker by so much of the letters' size, with round ends.
  static std::shared_ptr<Typeface> load(const std::string& file, float thicker);
  ~Typeface();
  Typeface(const Typeface&) = delete;

  bool has(char32_t character) const;
  hb_font_t* shaper(int size) const;  // its units are 64ths of a pixel
  float thicker(int size) const { return thicker_ * static_cast<float>(size); }
  const GlyphPages::Spot& draw(unsigned glyph, int size, int outline, int quarter);

 private:
  explicit Typeface(float thicker) : thicker_(thicker) {}
  Image picture(const GlyphPages::Cut& cut, Vec2& offset);

  const float thicker_;
  std::shared_ptr<GlyphPages> pages_ = GlyphPages::shared();
  unsigned number_ = pages_->newTypeface();
  hb_blob_t* file_ = nullptr;
  FT_LibraryRec_* library_ = nullptr;
  FT_FaceRec_* face_ = nullptr;
  FT_StrokerRec_* stroker_ = nullptr;
  hb_font_t* shaper_ = nullptr;
};
