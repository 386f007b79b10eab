#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

// What ends at the end of the program, in the reverse order of its creation.
class bsSingletons {
 public:
  static void atEnd(std::function<void()> destroy) { list().push_back(std::move(destroy)); }
  static void destroyAll() {
    for (auto all = std::exchange(list(), {}); !all.empty(); all.pop_back()) all.back()();
  }

 private:
  static std::vector<std::function<void()>>& list() {
    static std::vector<std::function<void()>> all;
    return all;
  }
};

// A manager that exists once per process. Reading `Instance` never creates it.
template <class T>
class bsSingleton {
 public:
  static T* Instance() { return instance_.get(); }
  static void CreateInstance() {
    if (instance_) return;
    instance_ = std::make_unique<T>();
    bsSingletons::atEnd([] { DestroyInstance(); });
  }
  static void DestroyInstance() { instance_.reset(); }

 private:
  static inline std::unique_ptr<T> instance_;
};
