#pragma once
#include <deque>
#include <string>

#include "engine/content/Kinds.h"

// The game's own components, by the names that scenes and tables call them. Each names itself in its .cpp
// file, below its class: `PART(UIGiftBoxView);`
#define PART(Class) \
  static const bool isNamed##Class = Parts::name([](Parts& parts) { parts.add<Class>(#Class); })

class Parts : public Manager<Parts> {
 public:
  Parts();
  static bool name(void (*add)(Parts&));

  // A test may put a part of its own in the place of one that has named itself.
  template <class T>
  void add(std::string name) {
    const std::string& kept = names_.emplace_back(std::move(name));
    kinds_.add(&own_.emplace_back(ComponentKind::of<T>(kept, nullptr, {})));
  }
  bool has(std::string_view name) const { return kinds_.find(name); }
  // Nothing, and a line in the log, for a name that nobody has added.
  Ref<Component> attach(std::string_view name, Ref<SceneObject> object) const;

  const Kinds& kinds() const { return kinds_; }  // these and the toolkit's

 private:
  std::deque<std::string> names_;
  std::deque<ComponentKind> own_;
  Kinds kinds_ = toolkit();
};
