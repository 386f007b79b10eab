/*
 * Sends small pictures of random pixels through PNG and back, then cuts, damages or oversizes
 * files to see how reading copes. The random numbers start from fixed seeds, so a failure comes
 * back on the next run.
 */
#include "engine/draw/Image.h"

#include <gtest/gtest.h>

#include <random>

#include "engine/base/Log.h"
#include "engine/draw/LatePicture.h"

namespace {

Image noise(int width, int height) {
  std::mt19937 random(7);
  Image image{width, height, {}};
  for (int i = 0; i < width * height * 4; ++i) image.pixels.push_back(static_cast<std::uint8_t>(random()));
  return image;
}

TEST(Image, ComesBackFromPngAsItWas) {
  const Image image = noise(13, 7);
  const auto read = Image::decode(image.encode());
  ASSERT_TRUE(read) << read.error();
  EXPECT_EQ(read->width, 13);
  EXPECT_EQ(read->height, 7);
  EXPECT_EQ(read->pixels, image.pixels);
  EXPECT_TRUE(Image{}.encode().empty());
}

TEST(Image, RefusesWhatIsNotAWholePng) {
  const Bytes png = noise(13, 7).encode();
  for (std::size_t size = 0; size + 12 < png.size(); size += 5)  // the end mark alone may be missing
    EXPECT_FALSE(Image::decode(ByteView(png).first(size))) << size << " of " << png.size() << " bytes";
}

TEST(Image, RefusesAbsurdSizesBeforeItTakesMemory) {
  // Both sides are 0x3e80, or 16000, and pass the limit of 16384 for one side. Their 256,000,000
  // pixels exceed 2^26, so it is the limit on the area that refuses them.
  const Bytes header = {0x89, 'P', 'N', 'G', 0x0d, 0x0a, 0x1a, 0x0a, 0,    0, 0,    13,
                        'I',  'H', 'D', 'R', 0,    0,    0x3e, 0x80, 0,    0, 0x3e, 0x80,
                        8,    6,   0,   0,   0,    0x41, 0x7e, 0xdf, 0xde, 0, 0,    0,
                        0,    'I', 'D', 'A', 'T',  0x35, 0xaf, 0x06, 0x1e};
  const auto read = Image::decode(header);
  EXPECT_NE(read.error().find("16000 x 16000"), std::string::npos) << read.error();
}

TEST(Image, SurvivesDamage) {
  const Bytes png = noise(40, 30).encode();
  std::mt19937 random(11);
  for (int round = 0; round < 3000; ++round) {
    Bytes damaged = png;
    // One to four bytes change. Odd rounds keep to the first 64, where the head lies, and even
    // ones may hit the whole file.
    for (unsigned i = random() % 4 + 1; i > 0; --i)
      damaged[random() % (round % 2 ? 64 : damaged.size())] = static_cast<std::uint8_t>(random());
    if (const auto read = Image::decode(damaged)) {
      EXPECT_EQ(read->pixels.size(), static_cast<std::size_t>(read->width) * read->height * 4);
    }
  }
}

TEST(LatePicture, IsThatOfItsFileOrClear) {
  Image image = noise(13, 7);
  image.notes = "about it";
  Bytes png = image.encode();
  const auto sound = LatePicture::read(png);
  ASSERT_TRUE(sound) << sound.error();
  EXPECT_EQ(sound->notes, image.notes);
  EXPECT_EQ(sound->draw().pixels, Bitmap(image).pixels);

  int lines = 0;
  Log::setSink([&](Log::Level, std::string_view) { ++lines; });
  // Half of the file still holds its head, so `read` succeeds and only `draw` finds the damage.
  png.resize(png.size() / 2);
  const auto cut = LatePicture::read(png);
  EXPECT_EQ(cut->draw().pixels, Bitmap(cut->width, cut->height).pixels);
  // The sink refers to `lines`, so it has to go before that does.
  Log::setSink({});
  EXPECT_EQ(lines, 1);
}

}  // namespace
