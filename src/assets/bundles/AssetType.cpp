/*
 * Makes textures, puppets, strings and plain bytes from a file's content, as the specialisations
 * of decodeAsset that AssetType::of picks by type. Only the puppet uses the path, of which it
 * takes the stem.
 */
#include "assets/bundles/AssetType.h"

#include <filesystem>

#include "engine/draw/LatePicture.h"
#include "engine/draw/Texture.h"
#include "engine/puppet/Puppet.h"

template <>
Result<TexturePtr> decodeAsset(ByteView file, const std::string&) {
  Result<LatePicture> picture = LatePicture::read({file.begin(), file.end()});
  if (!picture) return Failure{picture.error()};
  return Texture::from(std::move(*picture));
}

// Only puppets come this way: layouts are built in, and Resources reads them.
template <>
Result<std::shared_ptr<const SceneObject>> decodeAsset(ByteView file, const std::string& path) {
  return puppetTemplate(file, std::filesystem::path(path).stem());
}

template <>
Result<std::shared_ptr<const std::string>> decodeAsset(ByteView file, const std::string&) {
  // The view doesn't own its bytes, so the asset has to hold a copy that outlives the file's
  // buffer.
  return std::make_shared<const std::string>(textOf(file));
}

template <>
Result<std::shared_ptr<const Bytes>> decodeAsset(ByteView file, const std::string&) {
  return std::make_shared<const Bytes>(file.begin(), file.end());
}
