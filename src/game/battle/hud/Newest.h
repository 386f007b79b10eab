#pragma once
#include <list>
#include <memory>

#include "engine/base/Token.h"

namespace btl {

// A value that several may hold at once. The newest holder counts, and each gives back only its own.
//
//   Token preview = cost.hold(30);
//   show(cost.valueOr(0));
template <class T>
class Newest {
 public:
  Token hold(T value) {
    const auto held = held_->insert(held_->end(), std::move(value));
    return Token([all = held_, held] { all->erase(held); });
  }
  bool isHeld() const { return !held_->empty(); }
  T valueOr(T otherwise) const { return isHeld() ? held_->back() : otherwise; }

 private:
  std::shared_ptr<std::list<T>> held_ = std::make_shared<std::list<T>>();  // a token may outlive this
};

}  // namespace btl
