#pragma once
#include <cstdint>
#include <string>

// The manifest of the assets to download.
struct gdUserDataDownloadFileInfo {
  std::string hash;
  std::uint32_t size = 0, enc_size = 0;
  std::string enc_key;
  void Update(const auto& info) { *this = {info.hash, info.size, info.enc_size, info.enc_key}; }
};
