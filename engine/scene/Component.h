#pragma once
#include <memory>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"

class SceneObject;

// A part of a scene object. It overrides the hooks it needs:
//   wake      once, inside the call that adds it to an active object, or inside the first activation
//   start     once, later, before its first update and never inside the activating call
//   update    each frame while it is active and enabled
//   enabled, disabled   each time that begins and ends; also once before its destruction
//   destroyed once, if it had woken
// At its end the last two find it absent already: `object()` is nothing.
class Component : public Living {
 public:
  Component() = default;
  Component(const Component& other) : Living(other), enabled_(other.enabled_) {}
  Component& operator=(const Component&) = delete;
  virtual ~Component() = default;

  virtual void wake() {}
  virtual void start() {}
  virtual void update() {}
  virtual void enabled() {}
  virtual void disabled() {}
  virtual void destroyed() {}
  // Its object, or one above it, has moved to another place in the tree, to another layer, nearer or away.
  virtual void relocated() {}

  // The toolkit's components are copied with their object; the game's are not, and return nothing.
  virtual std::unique_ptr<Component> copy() const { return nullptr; }

  Ref<SceneObject> object() const;
  bool isEnabled() const { return enabled_; }
  virtual void setEnabled(bool on);
  bool isActiveAndEnabled() const { return enabled_ && active_; }

  // A task that ends with this component: when its object is destroyed or made inactive.
  template <class Work>
  Running run(Work work) {
    return tasks_.run(std::move(work));
  }
  // The same for what a second tap must not begin again: nothing happens while another one goes on.
  void runAlone(Task<> task) { tasks_.runAlone(std::move(task)); }
  bool isBusy() const { return tasks_.isBusy(); }  // with such a task

 private:
  friend class SceneObject;
  friend class World;

  void activate();  // wakes it, tells it, and queues its start
  void deactivate();
  void runLastHooks();

  SceneObject* object_ = nullptr;
  std::uint64_t serial_ = 0;
  TaskScope tasks_;
  bool enabled_ = true;
  bool active_ = false;  // its object is active in the tree
  bool woken_ = false;
  bool started_ = false;
  bool updates_ = false;  // has an update hook of its own
  bool listed_ = false;   // stands in the world's list of updates
};
