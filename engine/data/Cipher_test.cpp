/*
 * Holds the ciphers, the digest and the text forms against published results, against their own
 * inverse and, for Rijndael, against OpenSSL's AES. Other tests hand in sizes, keys and texts that
 * must be refused. Random data come from a fixed seed, so a failure can be repeated.
 */
#include "engine/data/Cipher.h"

#include <gtest/gtest.h>
#include <openssl/evp.h>

#include <random>

#include "engine/data/Rijndael.h"

namespace {

// Takes two digits for each byte, so their number should be even.
Bytes hex(std::string_view digits) {
  Bytes bytes;
  for (std::size_t i = 0; i < digits.size(); i += 2)
    bytes.push_back(static_cast<std::uint8_t>(std::stoi(std::string(digits.substr(i, 2)), nullptr, 16)));
  return bytes;
}

}  // namespace

TEST(Aes, EnciphersAsPublished) {
  const Bytes key = hex("2b7e151628aed2a6abf7158809cf4f3c"), vector = hex("000102030405060708090a0b0c0d0e0f");
  const Bytes data = hex("6bc1bee22e409f96e93d7e117393172aae2d8a571e03ac9c9eb76fac45af8e51");
  const Bytes made = *encipherAes(data, key, vector);
  ASSERT_EQ(made.size(), 48u) << "whole blocks get a block of padding";
  // Only the two blocks of data have a published result; the padding behind them is covered by
  // deciphering below.
  EXPECT_EQ(toHex(ByteView(made).first(32)),
            "7649abac8119b246cee98e9b12e9197d5086cb9b507219ee95db113a917678b2");
  EXPECT_EQ(*decipherAes(made, key, vector), data);
  // No data still make one block, all of it padding, which has to vanish again.
  EXPECT_EQ(*decipherAes(*encipherAes({}, key, vector), key, vector), Bytes{});
}

TEST(Aes, MalformedDataAreRefused) {
  const Bytes key(16, 1), other(16, 2);
  const Bytes made = *encipherAes(bytesOf("a text"), key, key);
  // Only the padding gives a wrong key away, and by chance about one key in 256 would pass. The
  // keys here are fixed, so the outcome is the same in each run.
  EXPECT_FALSE(decipherAes(made, other, key));
  EXPECT_FALSE(decipherAes(ByteView(made).first(15), key, key));
  // Even empty data are enciphered to a whole block, so nothing at all can't be a valid message.
  EXPECT_FALSE(decipherAes({}, key, key));
  EXPECT_FALSE(decipherAes(made, ByteView(key).first(15), key));
  EXPECT_FALSE(encipherAes(made, key, bytesOf("short")));
}

// The digits of e as the key, those of pi as the data, in all sizes.
TEST(Rijndael, EnciphersAsPublished) {
  // The longest key and block needed; each case takes as many bytes from the front as it names.
  const Bytes key = hex("2b7e151628aed2a6abf7158809cf4f3c762e7160f38b4da56a784d9045190cfe");
  const Bytes data = hex("3243f6a8885a308d313198a2e03707344a4093822299f31d0082efa98ec4e6c8");
  const struct {
    std::size_t block, key;
    const char* made;
  } cases[] = {
      {16, 16, "3925841d02dc09fbdc118597196a0b32"},
      {16, 24, "f9fb29aefc384a250340d833b87ebc00"},
      {32, 16, "7d15479076b69a46ffb3b3beae97ad8313f622f67fedb487de9f06b9ed9c8f19"},
      {32, 32, "a49406115dfb30a40418aafa4869b7c6a886ff31602a7dd19c889dc64f7e4e7a"},
  };
  for (const auto& c : cases) {
    // Each case is one block long and its start vector is all zeros, which changes nothing when
    // mixed in, so this tests the bare block cipher.
    const auto made =
        encipherRijndael(ByteView(data).first(c.block), ByteView(key).first(c.key), Bytes(c.block));
    ASSERT_TRUE(made);
    EXPECT_EQ(toHex(*made), c.made) << c.block << " " << c.key;
  }
}

TEST(Rijndael, WithABlockOf16BytesIsAes) {
  std::mt19937 random(3);
  // Whole blocks, since AES is compared here without padding and Rijndael would fill up an
  // incomplete one.
  Bytes data(16 * 50), key(32), vector(16);
  for (Bytes* bytes : {&data, &key, &vector})
    for (auto& byte : *bytes) byte = static_cast<std::uint8_t>(random());
  for (const EVP_CIPHER* aes : {EVP_aes_128_cbc(), EVP_aes_192_cbc(), EVP_aes_256_cbc()}) {
    const ByteView part = ByteView(key).first(static_cast<std::size_t>(EVP_CIPHER_get_key_length(aes)));
    Bytes expected(data.size() + 16);
    int size = 0;
    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    EVP_EncryptInit_ex(context, aes, nullptr, part.data(), vector.data());
    // The final call is left out on purpose: it would add a block of padding that Rijndael doesn't
    // write. `size` is then just the 800 bytes of data.
    EVP_EncryptUpdate(context, expected.data(), &size, data.data(), static_cast<int>(data.size()));
    EVP_CIPHER_CTX_free(context);
    expected.resize(static_cast<std::size_t>(size));
    EXPECT_EQ(*encipherRijndael(data, part, vector), expected);
    EXPECT_EQ(*decipherRijndael(expected, part, vector), data);
  }
}

TEST(Rijndael, FillsTheLastBlockWithZerosAndKeepsThem) {
  for (const std::size_t block : {16, 24, 32})
    for (const std::size_t size : {std::size_t{0}, std::size_t{1}, 3 * block, 3 * block + 5}) {
      const Bytes key(24, 5), vector(block, 6);
      Bytes data(size, 7);
      const Bytes made = *encipherRijndael(data, key, vector);
      // Deciphering can't tell the filling from data, so the zeros are expected back: with a block
      // of 24, 77 bytes become 100 / 24 * 24 = 96.
      data.resize((size + block - 1) / block * block);
      EXPECT_EQ(*decipherRijndael(made, key, vector), data) << block << " " << size;
    }
}

TEST(Rijndael, RefusesOtherSizes) {
  const Bytes good(32), bad(31);
  // In turn: data that aren't whole blocks, a key of an unknown length, and no start vector, whose
  // size sets that of the block.
  EXPECT_FALSE(decipherRijndael(bad, good, good));
  EXPECT_FALSE(decipherRijndael(good, bad, good));
  EXPECT_FALSE(encipherRijndael(good, good, {}));
}

TEST(Sha1, NamesDataByTheirDigest) {
  EXPECT_EQ(toHex(sha1(bytesOf("abc"))), "a9993e364706816aba3e25717850c26c9cd0d89d");
  EXPECT_EQ(toHex(sha1({})), "da39a3ee5e6b4b0d3255bfef95601890afd80709");
}

TEST(Base64, GoesBothWays) {
  // Lengths with each remainder by three, and bytes whose bits give the two signs beside letters
  // and digits.
  const std::pair<const char*, const char*> cases[] = {
      {"", ""},        {"f", "Zg=="},          {"fo", "Zm8="},
      {"foo", "Zm9v"}, {"foobar", "Zm9vYmFy"}, {"\xFB\xFF\xBF", "+/+/"}};
  for (const auto& [data, text] : cases) {
    EXPECT_EQ(toBase64(bytesOf(data)), text);
    const auto back = fromBase64(text);
    ASSERT_TRUE(back) << text;
    EXPECT_EQ(textOf(*back), data);
  }
  // Wrong lengths, too much or misplaced padding, two texts in a row, white space, the letters of
  // the URL variant, and text that isn't Base64 at all.
  for (const char* text : {"Z", "Zg", "Zg=", "Zg===", "Z===", "====", "Zg==Zg==", "Zm=v", "Zm9v\n", " Zm9",
                           "Zm-_", "{\"a\":1}", "月="})
    EXPECT_FALSE(fromBase64(text)) << text;
}
