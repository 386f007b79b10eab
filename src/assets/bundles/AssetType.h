#pragma once
#include <any>
#include <memory>
#include <string>
#include <typeindex>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

class SceneObject;
class Texture;

// Makes an asset of its file. It is a Texture, a const SceneObject (a template), a const std::string, const
// Bytes, or any `const X` with a `static Result<X> decode(ByteView)`.
template <class T>
Result<std::shared_ptr<T>> decodeAsset(ByteView file, const std::string&) {
  auto asset = T::decode(file);
  if (!asset) return Failure{asset.error()};
  return std::shared_ptr<T>(std::make_shared<std::remove_const_t<T>>(std::move(*asset)));
}
template <>
Result<std::shared_ptr<Texture>> decodeAsset(ByteView file, const std::string& path);
template <>
Result<std::shared_ptr<const SceneObject>> decodeAsset(ByteView file, const std::string& path);
template <>
Result<std::shared_ptr<const std::string>> decodeAsset(ByteView file, const std::string& path);
template <>
Result<std::shared_ptr<const Bytes>> decodeAsset(ByteView file, const std::string& path);

// The same for code that doesn't know the type.
struct AssetType {
  using Asset = std::shared_ptr<const void>;

  std::type_index type;
  Result<Asset> (*decode)(ByteView file, const std::string& path);
  std::any (*typed)(const Asset& asset);  // as a bsLoadHandler holds it

  template <class T>
  static AssetType of() {
    return {typeid(T),
            [](ByteView file, const std::string& path) -> Result<Asset> {
              auto asset = decodeAsset<T>(file, path);
              if (!asset) return Failure{asset.error()};
              return Asset(*asset);
            },
            [](const Asset& asset) -> std::any {
              return std::const_pointer_cast<T>(std::static_pointer_cast<const T>(asset));
            }};
  }
};
