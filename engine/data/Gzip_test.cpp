#include "engine/data/Gzip.h"

#include <gtest/gtest.h>

#include <random>

namespace {

// Text-like and noisy stretches, longer than the buffers inside.
Bytes sample(std::size_t size) {
  std::mt19937 random(1);
  Bytes data(size);
  for (std::size_t i = 0; i < size; ++i)
    data[i] = static_cast<std::uint8_t>(i / 4096 % 2 ? random() : i % 13);
  return data;
}

}  // namespace

TEST(Gzip, GivesBackWhatWentIn) {
  for (const std::size_t size : {0, 1, 200'000}) {
    const Bytes data = sample(size);
    const auto back = gunzip(gzip(data), size);
    ASSERT_TRUE(back) << back.error();
    EXPECT_EQ(*back, data);
  }
}

TEST(Gzip, ReadsTheStreamsOfOthers) {
  // "hello\n" with a file name, as a common tool packs it, and once more behind it.
  const Bytes once = {0x1f, 0x8b, 0x08, 0x08, 0x00, 0x00, 0x00, 0x00, 0x00, 0x03, 'h',  0x00, 0xcb, 0x48,
                      0xcd, 0xc9, 0xc9, 0xe7, 0x02, 0x00, 0x20, 0x30, 0x3a, 0x36, 0x06, 0x00, 0x00, 0x00};
  Bytes twice = once;
  twice.insert(twice.end(), once.begin(), once.end());
  const auto read = gunzip(twice);
  ASSERT_TRUE(read) << read.error();
  EXPECT_EQ(textOf(*read), "hello\nhello\n");
}

TEST(Gzip, StopsAtTheLimit) {
  const Bytes packed = gzip(Bytes(50'000'000));
  const auto read = gunzip(packed, 1'000'000);
  ASSERT_FALSE(read);
  EXPECT_EQ(read.error(), "gzip: unpacks to more than 1000000 bytes");
}

TEST(Gzip, DamageIsNoticed) {
  const Bytes data = sample(20'000), packed = gzip(data);
  std::mt19937 random(2);
  for (int i = 0; i < 500; ++i) {
    const std::size_t at = random() % packed.size();
    EXPECT_FALSE(gunzip(ByteView(packed).first(at)));
    Bytes flipped = packed;
    flipped[at] ^= static_cast<std::uint8_t>(1 << random() % 8);
    const auto read = gunzip(flipped);
    EXPECT_TRUE(!read || *read == data) << "at " << at;  // the header has bits that mean nothing
  }
}
