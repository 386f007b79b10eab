#include "engine/content/Bind.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"

namespace {

std::string joined(const std::string& start, const std::string& rest) {
  return start.empty() || rest.empty() ? start + rest : start + "/" + rest;
}

}  // namespace

std::string Bind::pathOf(int index) const { return count_ > 0 ? formatText(path_, index) : path_; }

Bind Bind::below(const std::string& path, const Bindings& bindings) {
  Bind group;
  group.group_ = bindings;
  for (Bind& bind : group.group_) bind.path_ = joined(path, bind.path_);
  return group;
}

Bind Bind::below(std::string path) {
  Bind mark;
  mark.path_ = std::move(path);
  return mark;
}

Bind Bind::optional() && {
  isOptional_ = true;
  for (Bind& bind : group_) bind.isOptional_ = true;
  return std::move(*this);
}

Bindings::Bindings(std::initializer_list<Bind> bindings) {
  std::string start;
  const auto add = [&](const Bind& bind) { emplace_back(bind).path_ = joined(start, bind.path_); };
  for (const Bind& bind : bindings) {
    if (bind.take_)
      add(bind);
    else if (bind.group_.empty())
      start = bind.path_;
    std::ranges::for_each(bind.group_, add);
  }
}

void bindAll(Component& part, const Bindings& bindings) {
  for (const Bind& bind : bindings)
    for (int i = 0; i < std::max(1, bind.count_); ++i) {
      const auto object = part.object();
      if (!object) return;  // what was added has destroyed it
      const auto from = object->find(bind.pathOf(i));
      if ((from && bind.take_(part, *from, i)) || bind.isOptional_) continue;
      Log::error(nameOf(typeid(part)) + " on \"" + object->name() + "\" lacks " + nameOf(*bind.type_) +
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
