/*
 * Fills the members of a part from the objects below it, and checks the same bindings against
 * layouts without running the part. Each Binding links itself into its part's list when it is
 * first bound; bindAll() and BindingCheck then walk that list and look up each element with
 * find(). They share lackOn(), so both name a lack in the same words.
 */
#include "engine/content/Bind.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/Resources.h"

void Binding::bind(const Way& way, Start start, const char* path, Presence presence) {
  // Only the first call links the member. Binding it again, as an heir does, changes its place but
  // keeps its turn in the list.
  if (!part_) {
    Bindings& all = start.part->bindings_;
    *all.end_ = this;
    // end_ points to the pointer that the next member will fill: first_ at the beginning, then the
    // next_ of the last one.
    all.end_ = &next_;
  }
  way_ = &way;
  part_ = start.part;
  above_ = start.member;
  path_ = path;
  presence_ = presence;
}

Ref<SceneObject> Binding::find(const SceneObject& part, int element) const {
  // The same element number goes up the whole chain, so element 1 of an array below another array
  // is looked up below element 1 of that one.
  const Ref<SceneObject> from = above_ ? above_->find(part, element) : part.find("");
  return way_->count ? from->find(formatText(path_, element)) : from->find(path_);
}

std::string Binding::pathOf(int element) const {
  const std::string start = above_ ? above_->pathOf(element) : "";
  const std::string own = way_->count ? formatText(path_, element) : path_;
  // A slash stands only between two parts that are not empty: "win" and "news" give "win/news", ""
  // and "a" give "a".
  return start.empty() || own.empty() ? start + own : start + "/" + own;
}

std::string Binding::lackOn(const SceneObject& object, int element) const {
  // typeid sees the part's real type, so a member declared in a base is reported under the heir's
  // name.
  return nameOf(typeid(*part_)) + " on \"" + object.name() + "\" lacks " + nameOf(*way_->type) + " at \"" +
         pathOf(element) + "\"";
}

void Bound::bindAll() {
  for (Binding& binding : bindings_)
    for (int i = 0; i < binding.elements(); ++i) {
      const auto object = this->object();
      if (!object) return;  // what was added has destroyed it
      const auto from = binding.find(*object, i);
      if ((from && binding.way_->take(binding, *from, i)) || binding.presence_ == ifThere) continue;
      Log::error(binding.lackOn(*object, i));
    }
}

void BindingCheck::compare(const std::string& layout, const Bound& part) {
  const Template read = Resources::get().layout(layout);
  if (!read) return problems_.push_back(layout + ": there is no such layout for " + nameOf(typeid(part)));
  layout_ = layout;
  // The pairs hold addresses of one layout's objects and mean nothing for the next.
  seen_.clear();
  compare(*read, part);
}

void BindingCheck::compare(const SceneObject& object, const Bound& part) {
  const std::pair self(&object, &typeid(part));
  // Without this a part that adds its own type on the same object would be compared for ever.
  if (std::ranges::count(seen_, self)) return;
  seen_.push_back(self);
  for (const Binding& binding : part.bindings())
    for (int i = 0; i < binding.elements(); ++i) {
      const auto from = binding.find(object, i);
      if (!from || binding.way_->isMissing(*from)) {
        if (binding.presence_ == always) problems_.push_back(layout_ + ": " + binding.lackOn(object, i));
      } else if (binding.way_->part) {
        // The part is made only to read its bindings and is gone after the comparison.
        compare(*from, *binding.way_->part());
      }
    }
}
