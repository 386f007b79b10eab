/*
 * Enciphers data with AES and has a simple XOR scramble beside it. Es and Ds wrap Eb and Db in
 * Base64 and hand on the first failure; EsL and DsL wrap the scramble likewise. Reading back needs
 * the same password and salt as writing.
 */
#include "app/device/bsPse.h"

#include <algorithm>

#include "app/save/bsBase64.h"

namespace {

// Gives at most 16 bytes, and fewer or none from a short text, where substr alone would throw. The
// view points into the text, which must outlive it.
ByteView cut(std::string_view text, std::size_t from) {
  return bytesOf(text.substr(std::min(from, text.size()), 16));
}
// Skips 8 characters, so a full key of 16 bytes takes a password of at least 24.
ByteView keyOf(std::string_view password) { return cut(password, 8); }
ByteView vectorOf(std::string_view salt) { return cut(salt, 0); }

// XOR undoes itself, so the same call scrambles and restores. With v as "abc" the first byte is
// mixed with b and a, the second with c and a. An empty v leaves the text as it is.
std::string scramble(std::string text, std::string_view v) {
  for (std::size_t i = 0; i < text.size() && !v.empty(); ++i)
    text[i] = static_cast<char>(text[i] ^ v[(i + 1) % v.size()] ^ v[0]);
  return text;
}

}  // namespace

Result<Bytes> bsPse::Eb(ByteView sb, std::string_view slts, std::string_view p) {
  return encipherAes(sb, keyOf(p), vectorOf(slts));
}
Result<Bytes> bsPse::Db(ByteView sb, std::string_view slts, std::string_view p) {
  return decipherAes(sb, keyOf(p), vectorOf(slts));
}

Result<std::string> bsPse::Es(std::string_view srcs, std::string_view slts, std::string_view p) {
  const auto made = Eb(bytesOf(srcs), slts, p);
  if (!made) return Failure{made.error()};
  return bsBase64::Encode(*made);
}

Result<std::string> bsPse::Ds(std::string_view srcs, std::string_view slts, std::string_view p) {
  const auto packed = bsBase64::Decode(srcs);
  if (!packed) return Failure{packed.error()};
  const auto text = Db(*packed, slts, p);
  if (!text) return Failure{text.error()};
  return std::string(textOf(*text));
}

std::string bsPse::EsL(std::string src, std::string_view v) {
  return bsBase64::Encode(std::string_view(scramble(std::move(src), v)));
}
Result<std::string> bsPse::DsL(std::string_view src, std::string_view v) {
  auto text = bsBase64::DecodeString(src);
  return text ? scramble(std::move(*text), v) : std::move(text);
}
