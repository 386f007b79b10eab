#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

// How a toolkit component names another object's component in the same layout: by its path from the
// component's own object. So a copy of the tree is linked within itself. Code may set a target directly.
template <class T>
class Link {
 public:
  Link() = default;
  explicit Link(std::string path) : path_(std::move(path)), byPath_(true) {}
  Link(Ref<T> target) : target_(target) {}
  Link(const Link& other) : path_(other.path_), byPath_(other.byPath_) {
    if (!byPath_) target_ = other.target_;
  }
  Link& operator=(const Link&) = default;

  Ref<T> from(const Component& owner) {
    if (!target_ && byPath_) target_ = owner.object()->find(path_)->template get<T>();
    return target_;
  }

 private:
  std::string path_;
  Ref<T> target_;
  bool byPath_ = false;
};
