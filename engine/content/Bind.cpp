#include "engine/content/Bind.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"

std::string Bind::pathOf(int index) const { return count_ > 0 ? formatText(path_, index) : path_; }

Bind Bind::below(const std::string& path, const Bindings& bindings) {
  Bind group;
  group.group_ = bindings;
  for (Bind& bind : group.group_) bind.path_ = bind.path_.empty() ? path : path + "/" + bind.path_;
  return group;
}

Bind Bind::optional() && {
  isOptional_ = true;
  for (Bind& bind : group_) bind.isOptional_ = true;
  return std::move(*this);
}

Bindings::Bindings(std::initializer_list<Bind> bindings) {
  for (const Bind& bind : bindings) {
    if (bind.take_) push_back(bind);
    insert(end(), bind.group_.begin(), bind.group_.end());
  }
}

void bindAll(Component& part, const Bindings& bindings) {
  for (const Bind& bind : bindings)
    for (int i = 0; i < std::max(1, bind.count_); ++i) {
      const auto object = part.object();
      if (!object) return;  // what was added has destroyed it
      const auto from = object->find(bind.pathOf(i));
      if (from && bind.take_(part, *from, i)) continue;
      if (bind.isOptional_ || std::exchange(bind.reported_, true)) continue;
      Log::warning(nameOf(typeid(part)) + " on \"" + object->name() + "\" lacks " + nameOf(*bind.type_) +
                   " at \"" + bind.pathOf(i) + "\"");
    }
}

void BindingCheck::compare(const std::string& layout, const Component& part, const Bindings& bindings) {
  const Template read = Resources::get().layout(layout);
  if (!read) return problems_.push_back(layout + ": there is no such layout for " + nameOf(typeid(part)));
  layout_ = layout;
  seen_.clear();
  compare(*read, part, bindings);
}

void BindingCheck::compare(const SceneObject& object, const Component& part, const Bindings& bindings) {
  const std::pair self(&object, &typeid(part));
  if (std::ranges::count(seen_, self)) return;
  seen_.push_back(self);
  for (const Bind& bind : bindings)
    for (int i = 0; i < std::max(1, bind.count_); ++i) {
      const auto from = object.find(bind.pathOf(i));
      if (!from || (bind.missing_ && bind.missing_(*from))) {
        if (bind.isOptional_) continue;
        problems_.push_back(layout_ + ": " + nameOf(typeid(part)) + " on \"" + object.name() + "\" lacks " +
                            nameOf(*bind.type_) + " at \"" + bind.pathOf(i) + "\"");
      } else if (bind.part_) {
        const auto added = bind.part_();
        compare(*from, *added, dynamic_cast<const Bound&>(*added).bindings());
      }
    }
}
