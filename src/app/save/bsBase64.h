#pragma once
#include "engine/data/Cipher.h"

// Base64 of bytes, and of texts. The engine's functions do the work.
struct bsBase64 {
  static std::string Encode(ByteView bytes) { return toBase64(bytes); }
  static std::string Encode(std::string_view text) { return toBase64(bytesOf(text)); }
  static Result<Bytes> Decode(std::string_view text) { return fromBase64(text); }
  static Result<std::string> DecodeString(std::string_view text) {
    const auto bytes = Decode(text);
    if (!bytes) return Failure{bytes.error()};
    return std::string(textOf(*bytes));
  }
};
