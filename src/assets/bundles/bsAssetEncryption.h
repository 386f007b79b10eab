#pragma once
#include <string>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

// The cipher of all that the asset host serves. An empty key or vector is the one in the settings.
struct bsAssetEncryption {
  // The zeros that filled the last block stay at the end.
  static Result<Bytes> DecryptAES(ByteView data, const std::string& key = "", const std::string& vector = "");
  static Result<Bytes> EncryptAES(ByteView data, const std::string& key = "", const std::string& vector = "");
};
