#include "app/device/bsPse.h"

#include <algorithm>

#include "engine/data/Cipher.h"

namespace {

ByteView cut(std::string_view text, std::size_t from) {
  return bytesOf(text.substr(std::min(from, text.size()), 16));
}
ByteView keyOf(std::string_view password) { return cut(password, 8); }
ByteView vectorOf(std::string_view salt) { return cut(salt, 0); }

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
  return toBase64(*made);
}

Result<std::string> bsPse::Ds(std::string_view srcs, std::string_view slts, std::string_view p) {
  const auto packed = fromBase64(srcs);
  if (!packed) return Failure{packed.error()};
  const auto text = Db(*packed, slts, p);
  if (!text) return Failure{text.error()};
  return std::string(textOf(*text));
}
