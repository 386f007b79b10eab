#pragma once
#include "ui/common/cmnUtilities.h"

// More ways to an object than cmnUIUtility.h has.
namespace cmnUIUtility {

// Of a layout that comes with the game, by its path.
inline Ref<SceneObject> CreatePrefab(const std::string& path) {
  const Template prefab = Resources::get().layout(path);
  return prefab ? prefab->clone() : nullptr;
}

// By its id, without holding up a frame: `const auto window = co_await cmnUIUtility::CreatePrefabAsync(id);`
inline Task<Ref<SceneObject>> CreatePrefabAsync(std::uint32_t res_id, bool defaultActive = true) {
  const Template prefab = co_await cmnUtilities::CreateResourceAsync<const SceneObject>(res_id);
  co_return prefab ? prefab->clone({}, defaultActive) : nullptr;
}

}  // namespace cmnUIUtility
