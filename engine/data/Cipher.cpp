/*
 * Puts OpenSSL's AES, SHA-1 and Base64 behind calls that take views of bytes and return data of
 * their own. Both directions of AES share one function and differ by a flag. Input that can't be
 * deciphered or decoded comes back as a Failure, while a library call that can't be set up throws.
 */
#include "engine/data/Cipher.h"

#include <openssl/err.h>
#include <openssl/evp.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <new>
#include <stdexcept>

namespace {

Result<Bytes> runAes(ByteView data, ByteView key, ByteView vector, bool encipher) {
  constexpr std::size_t block = 16;
  if (key.size() != block || vector.size() != block)
    return Failure{"cipher: key and start vector must have 16 bytes"};
  // OpenSSL counts in int, and the result may be a block longer than the data.
  if (data.size() > std::numeric_limits<int>::max() - block) return Failure{"cipher: too much data"};

  const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> cipher(EVP_CIPHER_CTX_new(),
                                                                               EVP_CIPHER_CTX_free);
  if (!cipher ||
      !EVP_CipherInit_ex(cipher.get(), EVP_aes_128_cbc(), nullptr, key.data(), vector.data(), encipher))
    throw std::bad_alloc();
  // Padding adds 1 to 16 bytes when enciphering: 5 bytes become 16, and 16 become 32.
  Bytes made(data.size() + block);
  int size = 0, last = 0;
  // The final call writes the padded block or, when deciphering, checks and removes the padding.
  // That is where a wrong key usually shows.
  if (!EVP_CipherUpdate(cipher.get(), made.data(), &size, data.data(), static_cast<int>(data.size())) ||
      !EVP_CipherFinal_ex(cipher.get(), made.data() + size, &last)) {
    ERR_clear_error();  // or a connection on this thread would take it for its own
    return Failure{"cipher: malformed data or a wrong key"};
  }
  made.resize(static_cast<std::size_t>(size + last));
  return made;
}

constexpr std::string_view alphabet = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
constexpr std::size_t mostBase64 = std::size_t{1} << 30;  // the library counts in 32 bits

}  // namespace

Result<Bytes> encipherAes(ByteView data, ByteView key, ByteView vector) {
  return runAes(data, key, vector, true);
}
Result<Bytes> decipherAes(ByteView data, ByteView key, ByteView vector) {
  return runAes(data, key, vector, false);
}

std::array<std::uint8_t, 20> sha1(ByteView data) {
  std::array<std::uint8_t, 20> digest;
  if (!EVP_Digest(data.data(), data.size(), digest.data(), nullptr, EVP_sha1(), nullptr))
    throw std::bad_alloc();
  return digest;
}

std::string toBase64(ByteView data) {
  if (data.size() > mostBase64) throw std::length_error("too much data for Base64");
  // Three bytes make four letters, rounded up: 4 bytes give 6 / 3 * 4 = 8. The zero that
  // EVP_EncodeBlock writes behind them falls on the string's own end.
  std::string text((data.size() + 2) / 3 * 4, '=');
  EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), data.data(), static_cast<int>(data.size()));
  return text;
}

Result<Bytes> fromBase64(std::string_view text) {
  const std::size_t letters = std::min(text.find('='), text.size()), padding = text.size() - letters;
  const bool closed =
      text.size() % 4 == 0 && padding <= 2 && text.substr(letters) == std::string_view("==", padding);
  // The first foreign character must be the padding or not exist. This is checked here because
  // EVP_DecodeBlock ignores white space around the text.
  if (!closed || text.size() > mostBase64 || text.find_first_not_of(alphabet) < letters)
    return Failure{"Base64: malformed text"};
  Bytes data(text.size() / 4 * 3);
  EVP_DecodeBlock(data.data(), bytesOf(text).data(), static_cast<int>(text.size()));
  // The library decodes padding to zero bytes and counts them: "Zg==" gives 3 bytes, of which 1 is
  // kept.
  data.resize(data.size() - padding);
  return data;
}

std::string toHex(ByteView data) {
  std::string text;
  for (const std::uint8_t byte : data)
    text.append({"0123456789abcdef"[byte >> 4], "0123456789abcdef"[byte & 15]});
  return text;
}
