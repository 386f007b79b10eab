#pragma once
#include <string_view>
#include <vector>

#include "engine/scene/ComponentKind.h"

// Component kinds by the name of their element.
class Kinds {
 public:
  Kinds() = default;
  Kinds(std::initializer_list<const ComponentKind*> all) : all_(all) {}

  void add(const ComponentKind* kind) { all_.insert(all_.begin(), kind); }  // before another of its name
  const ComponentKind* find(std::string_view tag) const {
    for (auto* kind : all_)
      if (kind->tag == tag) return kind;
    return nullptr;
  }
  const ComponentKind* of(const Component& component) const {
    for (auto* kind : all_)
      if (*kind->type == typeid(component)) return kind;
    return nullptr;
  }

 private:
  std::vector<const ComponentKind*> all_;
};

// The toolkit's components: all that a template can carry.
const Kinds& toolkit();
