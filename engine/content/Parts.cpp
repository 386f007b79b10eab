#include "engine/content/Parts.h"

#include "engine/base/Log.h"

Ref<Component> Parts::attach(std::string_view name, Ref<SceneObject> object) const {
  const ComponentKind* kind = kinds_.find(name);
  if (kind && kind->make) return object->attach(kind->make(), kind->updates);
  Log::error("there is no part \"" + std::string(name) + "\"");
  return {};
}
