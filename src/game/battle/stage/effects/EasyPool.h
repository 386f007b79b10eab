#pragma once
#include <algorithm>

#include "engine/content/Resources.h"

namespace btl {

// Copies of a template that are used again and again. It hides and destroys none of them.
//
//   EasyPool sparks;
//   sparks.SetPrefab(BattleResource::LoadTemplate(Resource::critical));
//   const auto spark = sparks.Get();
//   sparks.Remove(spark);  // the next `Get` returns it again
class EasyPool {
 public:
  struct PoolObject {
    bool used = false;
    Ref<SceneObject> obj;
  };

  void SetPrefab(Template prefab) { prefab_ = std::move(prefab); }
  PoolObject& Add(Ref<SceneObject> obj) { return pools.emplace_back(false, obj); }

  Ref<SceneObject> Get() {
    auto free = std::ranges::find(pools, false, &PoolObject::used);
    if (free == pools.end()) free = pools.emplace(free);
    free->used = true;
    if (!free->obj && prefab_) free->obj = prefab_->clone();
    return free->obj;
  }

  void Remove(Ref<SceneObject> obj) {
    for (PoolObject& one : pools)
      if (obj && one.obj == obj) one.used = false;
  }
  void RemoveAll() {
    for (PoolObject& one : pools) one.used = false;
  }
  void Clear() { pools.clear(); }

  const std::vector<PoolObject>& GetPools() const { return pools; }
  int Count() const { return static_cast<int>(pools.size()); }

 private:
  Template prefab_;
  std::vector<PoolObject> pools;
};

}  // namespace btl
