#pragma once
#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Manager.h"

// The managers that the game has made. They end with it, in the reverse order of their creation.
class bsSingletons {
 public:
  static void destroyAll() {
    while (!all().empty()) end(*all().back());
  }

 private:
  template <class T>
  friend class bsSingleton;
  struct Any {
    virtual ~Any() = default;
  };

  static std::vector<std::unique_ptr<Any>>& all() {
    static std::vector<std::unique_ptr<Any>> all;
    return all;
  }
  static void end(const Any& one) {
    const auto found = std::ranges::find(all(), &one, &std::unique_ptr<Any>::get);
    const std::unique_ptr<Any> last = std::move(*found);  // it may look for others while it goes
    all().erase(found);
  }
};

// A Manager that the game makes itself, when its time has come. Reading `Instance` never creates it.
template <class T>
class bsSingleton {
 public:
  static T* Instance() { return Made::exists() ? &Made::get().manager : nullptr; }
  static void CreateInstance() {
    if (!Made::exists()) bsSingletons::all().push_back(std::make_unique<Made>());
  }
  static void DestroyInstance() {
    if (Made::exists()) bsSingletons::end(Made::get());
  }

 private:
  struct Whole : bsSingletons::Any {
    T manager;
  };
  struct Made : Whole, Manager<Made> {};  // in this order: it is found only while it is whole
};
