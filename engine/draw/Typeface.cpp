/*
 * Loads font files and turns their glyphs into small images. One copy of the file's bytes serves
 * both FreeType, which draws, and HarfBuzz, which looks up characters and shapes text. draw() asks
 * the shared pages first, and has picture() render what they lack.
 */
#include "engine/draw/Typeface.h"

#include <ft2build.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <map>

std::shared_ptr<Typeface> Typeface::load(const std::string& file, float thicker) {
  static std::map<std::pair<std::string, float>, std::weak_ptr<Typeface>> all;
  // The map doesn't keep a typeface alive. An entry stays empty after a failure, so the next call
  // tries again.
  auto& known = all[{file, thicker}];
  if (auto typeface = known.lock()) return typeface;

  std::shared_ptr<Typeface> made(new Typeface(thicker));
  made->file_ = hb_blob_create_from_file(file.c_str());  // mapped: only what is read of it takes memory
  unsigned size = 0;
  const char* bytes = hb_blob_get_data(made->file_, &size);
  if (FT_Init_FreeType(&made->library_) != 0) return nullptr;
  // FreeType reads from these bytes for as long as the face lives and makes no copy, so file_ has
  // to outlive face_.
  if (FT_New_Memory_Face(made->library_, reinterpret_cast<const FT_Byte*>(bytes), size, 0, &made->face_) != 0)
    return nullptr;
  if (!FT_IS_SCALABLE(made->face_) || FT_Stroker_New(made->library_, &made->stroker_) != 0) return nullptr;
  hb_face_t* face = hb_face_create(made->file_, 0);
  made->shaper_ = hb_font_create(face);
  // The font keeps its own reference to the face.
  hb_face_destroy(face);
  known = made;
  return made;
}

// Also runs for one that load() gave up halfway, hence the checks. The stroker and the face go
// before the library that they were made with, and the bytes go last.
Typeface::~Typeface() {
  hb_font_destroy(shaper_);
  if (stroker_) FT_Stroker_Done(stroker_);
  if (face_) FT_Done_Face(face_);
  if (library_) FT_Done_FreeType(library_);
  hb_blob_destroy(file_);
}

bool Typeface::has(char32_t character) const {
  hb_codepoint_t glyph = 0;
  // Glyph 0 is the font's sign for a missing character.
  return hb_font_get_nominal_glyph(shaper_, character, &glyph) && glyph != 0;
}

hb_font_t* Typeface::shaper(int size) const {
  // Sets the scale of the one shared font, so a call with another size changes what earlier
  // callers hold.
  hb_font_set_scale(shaper_, size * 64, size * 64);
  return shaper_;
}

const GlyphPages::Spot& Typeface::draw(unsigned glyph, int size, int outline, int quarter) {
  const GlyphPages::Cut cut{number_, glyph, size, outline, quarter};
  if (const auto* spot = pages_->find(cut)) return *spot;
  Vec2 offset;
  const Image image = picture(cut, offset);
  return pages_->add(cut, image, offset);
}

// White, with a margin of one clear pixel, or nothing for a glyph without ink.
Image Typeface::picture(const GlyphPages::Cut& cut, Vec2& offset) {
  FT_Glyph glyph = nullptr;
  if (FT_Set_Pixel_Sizes(face_, 0, static_cast<FT_UInt>(cut.size)) != 0 ||
      FT_Load_Glyph(face_, cut.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0 ||
      FT_Get_Glyph(face_->glyph, &glyph) != 0)
    return {};
  // The border grows by this much on both sides of a stroke, hence half: at size 40 and 0.05
  // thicker, strokes gain 2 pixels, 1 on each side.
  const float edge = static_cast<float>(cut.outline) + thicker(cut.size) / 2;
  if (edge > 0) {
    FT_Stroker_Set(stroker_, std::lround(edge * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    // Puts the outer border in the glyph's place and frees the old outline.
    FT_Glyph_StrokeBorder(&glyph, stroker_, false, true);
  }
  // In 64ths of a pixel: quarter 3 gives 48, three quarters of a pixel to the right.
  FT_Vector shift{cut.quarter * 16, 0};
  Image image;
  if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, &shift, true) == 0) {
    const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bits = drawn->bitmap;
    const int width = static_cast<int>(bits.width), height = static_cast<int>(bits.rows);
    if (width > 0 && height > 0) {
      image = {width + 2, height + 2, {}};
      image.pixels.resize(static_cast<std::size_t>(image.width) * image.height * 4);
      for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
          std::uint8_t* to = &image.pixels[(static_cast<std::size_t>(y + 1) * image.width + x + 1) * 4];
          std::fill_n(to, 3, 255);
          to[3] = bits.buffer[y * bits.pitch + x];
        }
      // The lower left corner of the image, margin included, with y going up from the baseline:
      // ink that starts 15 above it and is 20 high gives -6.
      offset = {static_cast<float>(drawn->left - 1), static_cast<float>(drawn->top - height - 1)};
    }
  }
  FT_Done_Glyph(glyph);
  return image;
}
