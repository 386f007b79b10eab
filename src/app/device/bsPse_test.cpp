/*
 * Round trips through both ciphers, with a wrong key, a malformed text and a shortened one as the
 * failing cases.
 */
#include "app/device/bsPse.h"

#include <gtest/gtest.h>

#include "app/save/bsEncription.h"

TEST(SpareCodecs, GiveBackWhatWentIn) {
  const std::string text = "月 and more than one block of 256 bits", key(32, 'k'), vector(32, 'v');
  EXPECT_EQ(*bsPse::DsL(bsPse::EsL(text, "key"), "key"), text);
  EXPECT_NE(*bsPse::DsL(bsPse::EsL(text, "key"), "kex"), text);
  EXPECT_FALSE(bsPse::DsL("no Base64", "key"));

  const std::string made = bsEncription::EncryptRJ256(key, vector, text);
  const std::string read = bsEncription::DecryptRJ256(key, vector, made);
  // The text's 39 bytes fill two 32-byte blocks, and decrypting leaves the 25 zeros of padding on.
  EXPECT_EQ(read, text + std::string(64 - text.size(), '\0'));
  EXPECT_EQ(bsEncription::DecryptRJ256(key, vector, made.substr(1)), "");
}
