/*
 * Tests fonts with a real typeface and with a file that is none. The helpers reduce a run to its
 * bounds, its byte indices or the alpha of a glyph. Pictures are compared by their alpha, so that
 * it doesn't matter where on which page they stand.
 */
#include "engine/draw/Font.h"

#include <gmock/gmock.h>

#include "engine/base/Log.h"

namespace {

using testing::ElementsAre;

// Has to be installed at this path: without it each letter would be a box.
const std::string fontFile = "/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf";

Rect inkOf(const GlyphRun& run) {
  // Starts inside out, so that the first glyph sets all four sides. The run must have a glyph for
  // the result to mean anything.
  float left = 1e9f, bottom = 1e9f, right = -1e9f, top = -1e9f;
  for (const Glyph& glyph : run.glyphs) {
    left = std::min(left, glyph.area.x);
    bottom = std::min(bottom, glyph.area.y);
    right = std::max(right, glyph.area.right());
    top = std::max(top, glyph.area.top());
  }
  return {left, bottom, right - left, top - bottom};
}

std::vector<int> characters(const GlyphRun& run) {
  std::vector<int> indices;
  for (const Glyph& glyph : run.glyphs) indices.push_back(glyph.character);
  return indices;
}

// The alpha of the page where the glyph is, row by row.
std::vector<int> pixels(const Glyph& glyph) {
  const Image page = glyph.page->read();
  std::vector<int> alphas;
  for (int y = 0; y < static_cast<int>(glyph.part.height); ++y)
    for (int x = 0; x < static_cast<int>(glyph.part.width); ++x)
      alphas.push_back(page.pixels[(static_cast<std::size_t>(glyph.part.y) + y) * page.width * 4 +
                                   (static_cast<std::size_t>(glyph.part.x) + x) * 4 + 3]);
  return alphas;
}

TEST(Font, SetsLettersOnTheBaseLine) {
  const FontPtr font = Font::load(fontFile);
  const GlyphRun& run = font->shape("H日 g", 40);
  // H is byte 0, 日 takes bytes 1 to 3, and the space at 4 has no picture, so g is at 5.
  EXPECT_THAT(characters(run), ElementsAre(0, 1, 5));
  EXPECT_NEAR(run.glyphs[0].area.y, -1, 1);  // with its clear margin
  EXPECT_LT(run.glyphs[2].area.y, -5);
  EXPECT_NEAR(font->shape("日本", 40).width, 80, 1);
  EXPECT_GT(run.width, run.glyphs[2].area.x);
  EXPECT_LT(inkOf(run).top(), font->ascent(40) + 2);
  // Kerning moves the pair together.
  EXPECT_LT(font->shape("AV", 40).width, font->shape("A", 40).width + font->shape("V", 40).width);
}

TEST(Font, OutlineSurroundsTheLetter) {
  const FontPtr font = Font::load(fontFile);
  const Rect letter = inkOf(font->shape("国", 40)), edge = inkOf(font->shape("国", 40, 3));
  EXPECT_NEAR(letter.x - edge.x, 3, 1);
  EXPECT_NEAR(edge.top() - letter.top(), 3, 1);
  // Three pixels on both sides.
  EXPECT_NEAR(edge.width - letter.width, 6, 1);
}

TEST(Font, ShowsABoxForWhatItLacks) {
  std::string logged;
  Log::setSink([&](Log::Level, std::string_view line) { logged = line; });
  const FontPtr broken = Font::load("CMakeLists.txt");
  Log::setSink(nullptr);
  EXPECT_NE(logged.find("CMakeLists.txt"), std::string::npos);
  EXPECT_THAT(characters(broken->shape("a国", 20)), ElementsAre(0, 1));
  EXPECT_GT(broken->lineHeight(20), 15);

  const auto box = pixels(broken->shape("a", 20).glyphs[0]);
  const FontPtr font = Font::load(fontFile);
  // A private character that the typeface lacks has to give the same box as a font without any
  // typeface.
  EXPECT_EQ(pixels(font->shape("\U000F0000", 20).glyphs[0]), box);
  EXPECT_NE(pixels(font->shape("a", 20).glyphs[0]), box);
  EXPECT_EQ(pixels(Font::load("CMakeLists.txt", font)->shape("a", 20).glyphs[0]),
            pixels(font->shape("a", 20).glyphs[0]));
}

TEST(Font, TakesAnyBytes) {
  const FontPtr font = Font::load(fontFile);
  EXPECT_TRUE(font->shape("", 20).glyphs.empty());
  // The stray byte at 1 and the cut-off one at 2 each show something. The line break at 3 and the
  // control character at the end don't.
  EXPECT_THAT(characters(font->shape("a\xff\xe5\nb\x01", 20)), ElementsAre(0, 1, 2, 4));
  EXPECT_EQ(font->shape("a\r\n", 20).width, font->shape("a", 20).width);
  // Size and outline are clamped, here to 1 and 0, below to 1024 and 64. The test is only that
  // both calls return.
  font->shape("か\u3099\u200d\u0301", 0, -5);
  font->shape("国", 1000000, 1000000);
}

// More letters than there are pages for: what a run shows stays on its page as long as somebody keeps it, and
// no longer, though the line is shown all the time.
TEST(Font, KeepsWhatIsInUse) {
  const FontPtr font = Font::load(fontFile);
  GlyphRun run = font->shape("永", 200);
  const std::weak_ptr<Texture> page = run.pages.at(0);
  const auto before = pixels(run.glyphs[0]);
  for (int i = 0; i < 400; ++i) {
    std::string text = "一";
    // Writes the last two bytes of the character anew: i = 64 gives B9 80 after the unchanged
    // first byte. So each round asks for another letter.
    text[1] = static_cast<char>(0xB8 + (i >> 6));
    text[2] = static_cast<char>(0x80 | (i & 63));
    font->shape(text, 200);
    font->shape("永", 200);
  }
  EXPECT_EQ(pixels(run.glyphs[0]), before);
  // Drawn again on a newer page by now, and still the same.
  EXPECT_EQ(pixels(font->shape("永", 200).glyphs[0]), before);
  // This copy was the last to hold the first page, as the cache was emptied when the page was
  // given up.
  run = {};
  EXPECT_TRUE(page.expired());
}

}  // namespace
