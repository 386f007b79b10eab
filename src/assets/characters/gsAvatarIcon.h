#pragma once
#include "engine/data/Cipher.h"
#include "engine/draw/Texture.h"

namespace gsAvatarIcon {

// From a PNG file in Base64. What is none gives nothing.
inline TexturePtr CreateTexture(std::string_view text) {
  const auto file = fromBase64(text);
  if (!file) return nullptr;
  const auto image = Image::decode(*file);
  return image ? Texture::from(*image) : nullptr;
}

}  // namespace gsAvatarIcon
