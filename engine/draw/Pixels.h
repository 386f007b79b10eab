#pragma once
#include <cstdint>
#include <cstring>

// Eight pixels at a time, for the files that draw in memory:
//
//   onWidestRegisters([=] {
//     for (int at = 0; at < count; at += 8) store(to + at, load(from + at));
//   });
//
// Processors differ in how they hand such values to a function, so whatever takes or gives one is `INLINED`.
#define INLINED [[gnu::always_inline]] inline
#pragma clang diagnostic ignored "-Wpsabi"

namespace raster {

// As they lie in memory: blue, green, red and alpha in each word.
using Eight = std::uint32_t __attribute__((vector_size(32)));
// Every second channel of them, with room for a product.
using Channels = std::uint16_t __attribute__((vector_size(32)));
// A number for each.
using Floats = float __attribute__((vector_size(32)));
using Ints = std::int32_t __attribute__((vector_size(32)));

INLINED Floats eightFrom(int first) {
  return __builtin_convertvector(first + Ints{0, 1, 2, 3, 4, 5, 6, 7}, Floats);
}

INLINED Eight load(const std::uint32_t* pixels) {
  Eight eight;
  std::memcpy(&eight, pixels, sizeof eight);
  return eight;
}
INLINED void store(std::uint32_t* pixels, Eight eight) { std::memcpy(pixels, &eight, sizeof eight); }

INLINED Channels blueAndRed(Eight pixels) { return (Channels)pixels & 255; }
INLINED Channels greenAndAlpha(Eight pixels) { return (Channels)pixels >> 8; }

// The product of two channels, where 255 stands for one.
INLINED Channels times(Channels a, Channels b) {
  using Products = std::uint32_t __attribute__((vector_size(64)));
  return __builtin_convertvector(__builtin_convertvector(a * b + 128, Products) * 257 >> 16, Channels);
}
INLINED Eight times(Eight a, Eight b) {
  return (Eight)(times(blueAndRed(a), blueAndRed(b)) | times(greenAndAlpha(a), greenAndAlpha(b)) << 8);
}
INLINED Eight times(Eight pixels, Channels all) {
  return (Eight)(times(blueAndRed(pixels), all) | times(greenAndAlpha(pixels), all) << 8);
}

INLINED bool isClear(Eight pixels) { return __builtin_reduce_or(pixels) == 0; }
INLINED bool isSolid(Eight pixels) { return isClear(~pixels & 0xff000000); }

// The loop is compiled twice: most processors hold all eight in one register, and the others take two.
#ifdef __x86_64__
[[gnu::target("avx2"), gnu::flatten]] auto withAvx2(const auto& loop) { return loop(); }
[[gnu::noinline]] auto withoutAvx2(const auto& loop) { return loop(); }
auto onWidestRegisters(const auto& loop) {
  return __builtin_cpu_supports("avx2") ? withAvx2(loop) : withoutAvx2(loop);
}
#else
auto onWidestRegisters(const auto& loop) { return loop(); }
#endif

}  // namespace raster
