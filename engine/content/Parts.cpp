/*
 * Collects the functions that components register, replays them into each new Parts, and attaches
 * components by name.
 */
#include "engine/content/Parts.h"

#include "engine/base/Log.h"

namespace {

std::vector<void (*)(Parts&)>& named() {
  // Being local, it exists by the first registration, whichever source file is initialised first.
  static std::vector<void (*)(Parts&)> all;
  return all;
}

}  // namespace

Parts::Parts() {
  for (const auto add : named()) add(*this);
}

bool Parts::name(void (*add)(Parts&)) {
  named().push_back(add);
  return true;
}

Ref<Component> Parts::attach(std::string_view name, Ref<SceneObject> object) const {
  const ComponentKind* kind = kinds_.find(name);
  if (kind && kind->make) return object->attach(kind->make(), kind->updates);
  Log::error("there is no part \"" + std::string(name) + "\"");
  return {};
}
