#pragma once
#include <string>
#include <string_view>

// Texts enciphered with Rijndael in blocks of 256 bits, as Base64. Key and start vector have 32 characters
// each.
struct bsEncription {
  static std::string EncryptRJ256(std::string_view prm_key, std::string_view prm_iv,
                                  std::string_view prm_text_to_encrypt);
  // With the zeros that filled its last block. Empty when it can't be read.
  static std::string DecryptRJ256(std::string_view prm_key, std::string_view prm_iv,
                                  std::string_view prm_text_to_decrypt);
};
