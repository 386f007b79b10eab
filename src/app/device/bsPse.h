#pragma once
#include <string>
#include <string_view>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

// The cipher of the save files: AES, its key cut from a password `p`, its start vector from a salt `slts`.
struct bsPse {
  // A text and its enciphered bytes as Base64.
  static Result<std::string> Es(std::string_view srcs, std::string_view slts, std::string_view p);
  static Result<std::string> Ds(std::string_view srcs, std::string_view slts, std::string_view p);
  // Bytes.
  static Result<Bytes> Eb(ByteView sb, std::string_view slts, std::string_view p);
  static Result<Bytes> Db(ByteView sb, std::string_view slts, std::string_view p);

  // Only a scramble by the letters of `v`, as Base64: it hides a text from a glance, not from a reader.
  static std::string EsL(std::string src, std::string_view v);
  static Result<std::string> DsL(std::string_view src, std::string_view v);
};
