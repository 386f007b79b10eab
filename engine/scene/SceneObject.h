#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

// What of its place an object keeps when it gets another parent.
enum class Keep {
  Nothing,  // position 0, scale 1
  LocalValues,
  Placement,  // stays where it is on screen
};

// A thing in the scene: a name, a place in the tree, a position, and components. x points right, y up, in
// virtual pixels; a smaller z is nearer.
class SceneObject final : public Living {
 public:
  using Inert = SceneObject;
  using Children = std::vector<std::unique_ptr<SceneObject>>;

  // An object under a parent, or at the top of the scene.
  static Ref<SceneObject> create(std::string name, Ref<SceneObject> parent = {});
  // An object outside every scene: a template. Nothing in it wakes.
  static std::unique_ptr<SceneObject> makeTemplate(std::string name);
  SceneObject() = default;
  ~SceneObject();

  const std::string& name() const { return name_; }
  void setName(std::string name) { name_ = std::move(name); }

  // ---- the tree
  Ref<SceneObject> parent() const { return parent_; }
  int childCount() const { return static_cast<int>(children_.size()); }
  Ref<SceneObject> child(int index) const;
  const Children& children() const { return children_; }
  int siblingIndex() const;
  void setParent(Ref<SceneObject> parent, Keep keep = Keep::Nothing);
  // Puts an object that stands in no scene below this one.
  Ref<SceneObject> adopt(std::unique_ptr<SceneObject> child);

  // Look-up includes inactive objects. Names are compared as they stand, blanks and all.
  Ref<SceneObject> find(std::string_view path) const;            // "a/b"; "" is this object, ".." climbs
  Ref<SceneObject> findInChildren(std::string_view name) const;  // itself first, then depth first

  // A copy with the toolkit's components in their present state, named after this plus "(Clone)". It is as
  // active as this one, unless it is said: nothing in an inactive one wakes.
  Ref<SceneObject> clone(Ref<SceneObject> parent = {}, std::optional<bool> active = {}) const;

  // Gone for references and look-ups from here on; its hooks run at the end of the frame.
  void destroy();
  // The same, but its hooks have run when this returns.
  void destroyAtOnce();

  // ---- state
  bool isActive() const { return selfActive_; }
  bool isActiveInTree() const { return active_; }
  void setActive(bool on);
  int layer() const { return layer_; }
  void setLayer(int layer);        // this object alone
  void setLayerOfTree(int layer);  // and all below it
  void surviveSceneChange() { survives_ = true; }

  // ---- place
  Vec3 position() const { return position_; }
  Vec2 scale() const { return scale_; }
  float turn() const { return turn_; }  // degrees, counter-clockwise
  void setPosition(Vec3 position);
  void setScale(Vec2 scale);
  void setScale(float scale) { setScale(Vec2{scale, scale}); }
  void setTurn(float degrees);
  const Affine& transform() const;  // from this object's space to the world's
  float worldZ() const;
  Vec3 worldPosition() const { return {transform()({0, 0}), worldZ()}; }
  void setWorldPosition(Vec3 position);

  // ---- components; a derived class is found as its base
  template <class T>
  Ref<T> add() {
    return static_cast<T*>(attach(std::make_unique<T>(), overridesUpdate<T>).get());
  }
  template <class T>
  Ref<T> get() const {
    for (auto& component : components_)
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
    return {};
  }
  template <class T>
  Ref<T> getOrAdd() {
    auto found = get<T>();
    return found ? found : add<T>();
  }
  // The first here or above.
  template <class T>
  Ref<T> getInParents() const {
    for (const SceneObject* at = this; at; at = at->parent_)
      if (auto found = at->get<T>()) return found;
    return {};
  }
  // The first here or below, in tree order.
  template <class T>
  Ref<T> getInChildren(bool inactiveToo = true) const {
    Ref<T> first;
    visit(inactiveToo, [&](const SceneObject& object) { return !(first = object.get<T>()); });
    return first;
  }
  template <class T>
  std::vector<Ref<T>> getAllInChildren(bool inactiveToo = true) const {
    std::vector<Ref<T>> all;
    visit(inactiveToo, [&](const SceneObject& object) {
      for (auto& component : object.components_)
        if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
      return true;
    });
    return all;
  }
  void remove(Ref<Component> component);
  Ref<Component> attach(std::unique_ptr<Component> component, bool updates);
  const std::vector<std::unique_ptr<Component>>& components() const { return components_; }

  template <class T>
  static constexpr bool overridesUpdate = !std::is_same_v<decltype(&T::update), void (Component::*)()>;

 private:
  friend class Component;
  friend class World;

  // Parents before children; stops when the visitor says false.
  bool visit(bool inactiveToo, const std::function<bool(const SceneObject&)>& visitor) const;
  std::unique_ptr<SceneObject> copyTree() const;
  std::unique_ptr<SceneObject> detach();
  Children* siblings() const;
  void markActive(bool on, std::vector<Ref<Component>>& changed);
  void relocate();
  void endLife();  // references first, so that what ends with the tasks sees it gone
  void endReferences();
  void cancelTasks();
  void runLastHooks();
  void moved();

  std::string name_;
  SceneObject* parent_ = nullptr;
  Children children_;
  std::vector<std::unique_ptr<Component>> components_;
  Vec3 position_;
  Vec2 scale_{1, 1};
  float turn_ = 0;
  int layer_ = 0;
  bool selfActive_ = true;
  bool active_ = false;
  bool inWorld_ = false;
  bool survives_ = false;
  mutable bool stale_ = true;  // the two below; whoever is stale has only stale ones below it
  mutable Affine transform_;
  mutable float worldZ_ = 0;
};

inline Ref<SceneObject> Component::object() const { return alive() ? object_ : nullptr; }
