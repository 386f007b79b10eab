#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Manager.h"
#include "engine/scene/SceneObject.h"

// All that stands in the scene, and the phases of a frame that concern it.
class World : public Manager<World> {
 public:
  World() = default;
  ~World();

  // By path from the top, with or without a leading slash. The first name may be any object at the top or any
  // active one elsewhere.
  Ref<SceneObject> find(std::string_view path) const;
  const SceneObject::Children& roots() const { return roots_; }
  // Puts all that stands below an object outside every scene at the top of this one.
  void populate(std::unique_ptr<SceneObject> all);

  // A layer's number, given out on first use.
  int layer(std::string_view name);

  // Scenes by name. The maker builds what stands in one. Loading takes place between two frames and replaces
  // all but the objects that survive.
  void setSceneMaker(std::function<void(const std::string& name)> maker) { maker_ = std::move(maker); }
  void loadScene(std::string name) { next_ = std::move(name); }
  const std::string& sceneName() const { return scene_; }

  // ---- for the frame loop, in this order
  void changeScene();
  void runStarts();
  void runUpdates();
  void removeDestroyed();

  int updatesRun() const { return updatesRun_; }  // in the last frame

 private:
  friend class SceneObject;
  friend class Component;

  Ref<SceneObject> place(std::unique_ptr<SceneObject> object, SceneObject* parent);
  void enter(SceneObject& object, bool inWorld);
  void refreshActive(const std::vector<SceneObject*>& objects);
  void activated(Component& component);  // queues its start or its updates
  void clearScene();

  SceneObject::Children roots_;
  std::vector<std::unique_ptr<SceneObject>> dying_;  // their last hooks are still to run
  std::vector<std::unique_ptr<SceneObject>> dead_;   // kept until the frame's end
  std::vector<std::unique_ptr<Component>> deadParts_;
  std::vector<Ref<Component>> starting_;
  std::vector<Ref<Component>> updating_;
  std::vector<std::string> layers_{"Default"};
  std::function<void(const std::string&)> maker_;
  std::string scene_, next_;
  std::uint64_t serials_ = 0;
  int updatesRun_ = 0;
  bool building_ = false;  // a scene: its objects wake when all stand
};
