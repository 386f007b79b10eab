/*
 * Enciphers and deciphers whole buffers in blocks of 16, 24 or 32 bytes. cipher checks the
 * lengths, pads a copy of the data, expands the key and hands both to chain, which links the
 * blocks and has run work on each. Substitution and mixing are folded into two tables computed at
 * compile time, backward from forward. Both directions share run, but for the way back turnKey
 * must first reorder and unmix the key words, or the rounds aren't undone.
 */
#include "engine/data/Rijndael.h"

#include <algorithm>
#include <array>
#include <bit>

namespace {

// The field of 256 elements in which the cipher counts.
constexpr std::uint8_t doubled(std::uint8_t x) {
  // A bit pushed out at the top comes back as 0x1B: 0x40 gives 0x80, and 0x80 gives 0x1B.
  return static_cast<std::uint8_t>(x << 1 ^ (x & 0x80 ? 0x1B : 0));
}

constexpr std::uint8_t times(std::uint8_t x, std::uint8_t y) {
  std::uint8_t product = 0;
  for (; y; y >>= 1, x = doubled(x))
    if (y & 1) product ^= x;
  return product;
}

// Seven squarings give the powers 2, 4, 8 and so on to 128, whose exponents add up to 254. Zero
// stays zero, so the box needs no special case for it.
constexpr std::uint8_t inverse(std::uint8_t x) {  // the 254th power
  std::uint8_t power = 1;
  for (int i = 0; i < 7; ++i) {
    x = times(x, x);
    power = times(power, x);
  }
  return power;
}

// A column of the state is a word, its first row the lowest byte.
constexpr std::uint32_t column(std::uint8_t a, std::uint8_t b, std::uint8_t c, std::uint8_t d) {
  return a | static_cast<std::uint32_t>(b) << 8 | static_cast<std::uint32_t>(c) << 16 |
         static_cast<std::uint32_t>(d) << 24;
}

// What becomes of a byte: alone, and with its share in the mixed column.
struct Tables {
  std::array<std::uint8_t, 256> box;
  std::array<std::uint32_t, 256> mix;
};

constexpr auto forward = [] {
  Tables made{};
  for (int i = 0; i < 256; ++i) {
    const std::uint8_t x = inverse(static_cast<std::uint8_t>(i));
    const std::uint8_t s = x ^ std::rotl(x, 1) ^ std::rotl(x, 2) ^ std::rotl(x, 3) ^ std::rotl(x, 4) ^ 0x63;
    made.box[i] = s;
    // For i = 0, s is 0x63 and the word 0xA56363C6: the double 0xC6 in row 0, the triple 0xA5 in
    // row 3.
    made.mix[i] = column(times(s, 2), s, s, times(s, 3));
  }
  return made;
}();

constexpr auto backward = [] {
  Tables made{};
  for (int i = 0; i < 256; ++i) {
    const std::uint8_t s = static_cast<std::uint8_t>(i);
    made.box[forward.box[i]] = s;
    // Indexed by the substituted byte, so that one lookup both unboxes and unmixes.
    made.mix[forward.box[i]] = column(times(s, 14), times(s, 9), times(s, 13), times(s, 11));
  }
  return made;
}();

std::uint32_t load(const std::uint8_t* from) { return column(from[0], from[1], from[2], from[3]); }
void store(std::uint32_t word, std::uint8_t* to) {
  for (int row = 0; row < 4; ++row) to[row] = static_cast<std::uint8_t>(word >> 8 * row);
}

template <class Byte>
std::uint32_t boxed(const Tables& tables, Byte byte) {
  return column(tables.box[byte(0)], tables.box[byte(1)], tables.box[byte(2)], tables.box[byte(3)]);
}
// One table serves all four rows, since the mixing factors for a row are those of the row before,
// turned by one byte.
template <class Byte>
std::uint32_t mixed(const Tables& tables, Byte byte) {
  return tables.mix[byte(0)] ^ std::rotl(tables.mix[byte(1)], 8) ^ std::rotl(tables.mix[byte(2)], 16) ^
         std::rotl(tables.mix[byte(3)], 24);
}
auto bytesIn(std::uint32_t word) {
  return [word](int row) { return static_cast<std::uint8_t>(word >> 8 * row); };
}

// The words that are added to the state: a block of them at the start and after each round.
std::vector<std::uint32_t> expandKey(ByteView key, std::size_t columns) {
  // The longer of key and block sets the rounds: 10 when both have 16 bytes, 14 when either has
  // 32.
  const std::size_t length = key.size() / 4, rounds = std::max(length, columns) + 6;
  std::vector<std::uint32_t> words;
  std::uint8_t constant = 1;
  for (std::size_t i = 0; i < columns * (rounds + 1); ++i) {
    if (i < length) {
      words.push_back(load(&key[4 * i]));
      continue;
    }
    std::uint32_t word = words.back();
    if (i % length == 0) {
      word = boxed(forward, bytesIn(std::rotr(word, 8))) ^ constant;
      constant = doubled(constant);
    } else if (length > 6 && i % length == 4) {
      // Only keys of 32 bytes take this extra step, midway through each 8 words.
      word = boxed(forward, bytesIn(word));
    }
    words.push_back(words[i - length] ^ word);
  }
  return words;
}

// The same words for the way back: last block first, and the inner ones unmixed.
std::vector<std::uint32_t> turnKey(const std::vector<std::uint32_t>& words, std::size_t columns) {
  std::vector<std::uint32_t> turned;
  for (std::size_t block = words.size(); block > 0; block -= columns)
    for (std::size_t i = block - columns; i < block; ++i) {
      const bool inner = block > columns && block < words.size();
      // This box cancels the unboxing inside backward.mix, so only the unmixing is left.
      const auto box = [&](int row) { return forward.box[bytesIn(words[i])(row)]; };
      turned.push_back(inner ? mixed(backward, box) : words[i]);
    }
  return turned;
}

template <std::size_t columns>
using Block = std::array<std::uint32_t, columns>;

template <std::size_t columns, bool back>
void run(Block<columns>& state, const std::vector<std::uint32_t>& key) {
  constexpr const Tables& tables = back ? backward : forward;
  constexpr std::size_t shifts[] = {0, 1, columns == 8 ? 3 : 2, columns == 8 ? 4 : 3};
  const std::uint32_t* word = key.data();
  const std::uint32_t* const last = word + key.size() - columns;
  for (auto& c : state) c ^= *word++;
  for (bool more = true; more;) {
    // Taken before word moves on: the block at last belongs to the final round, which goes without
    // mixing.
    more = word != last;
    // Each new column takes bytes from four old ones, so the old state must outlast the writing of
    // the new.
    const Block<columns> old = state;
#pragma GCC unroll 8
    for (std::size_t c = 0; c < columns; ++c) {
      const auto byte = [&](int row) {
        // With 4 columns, row 1 of column 0 comes from column 1 on the way there and from 4 - 1 =
        // 3 on the way back. Subtracting from columns first keeps the unsigned index from
        // wrapping.
        const std::size_t from = (c + (back ? columns - shifts[row] : shifts[row])) % columns;
        return static_cast<std::uint8_t>(old[from] >> 8 * row);
      };
      state[c] = *word++ ^ (more ? mixed(tables, byte) : boxed(tables, byte));
    }
  }
}

template <std::size_t columns, bool back>
void chain(Bytes& data, const std::vector<std::uint32_t>& key, ByteView vector) {
  Block<columns> before, state;
  for (std::size_t c = 0; c < columns; ++c) before[c] = load(&vector[4 * c]);
  for (std::size_t at = 0; at < data.size(); at += 4 * columns) {
    // Kept because data is overwritten in place, and on the way back the next block needs this one
    // in its enciphered form.
    Block<columns> source;
    for (std::size_t c = 0; c < columns; ++c) source[c] = load(&data[at + 4 * c]);
    for (std::size_t c = 0; c < columns; ++c) state[c] = back ? source[c] : source[c] ^ before[c];
    run<columns, back>(state, key);
    for (std::size_t c = 0; c < columns; ++c)
      store(back ? state[c] ^ before[c] : state[c], &data[at + 4 * c]);
    before = back ? source : state;
  }
}

template <bool back>
Result<Bytes> cipher(ByteView data, ByteView key, ByteView vector) {
  const auto fits = [](ByteView part) { return part.size() == 16 || part.size() == 24 || part.size() == 32; };
  if (!fits(key) || !fits(vector))
    return Failure{"cipher: key and start vector must have 16, 24 or 32 bytes"};
  // Rounded up: 17 bytes in blocks of 16 make 2 blocks, 16 bytes make 1 without padding, and empty
  // data stay empty.
  const std::size_t block = vector.size(), blocks = (data.size() + block - 1) / block;
  if (back && data.size() != blocks * block) return Failure{"cipher: the data are no whole number of blocks"};

  Bytes made(data.begin(), data.end());
  made.resize(blocks * block);
  std::vector<std::uint32_t> words = expandKey(key, block / 4);
  if (back) words = turnKey(words, block / 4);
  if (block == 16) chain<4, back>(made, words, vector);
  if (block == 24) chain<6, back>(made, words, vector);
  if (block == 32) chain<8, back>(made, words, vector);
  return made;
}

}  // namespace

Result<Bytes> encipherRijndael(ByteView data, ByteView key, ByteView vector) {
  return cipher<false>(data, key, vector);
}
Result<Bytes> decipherRijndael(ByteView data, ByteView key, ByteView vector) {
  return cipher<true>(data, key, vector);
}
