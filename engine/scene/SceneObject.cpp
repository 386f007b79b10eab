/*
 * Keeps the scene as a tree in which a parent owns its children and World owns the objects at the
 * top. Whatever enters goes through World::place, and whatever moves or dies is first taken out by
 * detach, so an object has one owner at a time. Destruction ends the references, then cancels the
 * tasks, then runs the last hooks, while lists in World hold the memory. Transforms are lazy: a
 * change marks the subtree stale, and transform works the values out when asked.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/World.h"

SceneObject::~SceneObject() = default;

// ---- making

Ref<SceneObject> SceneObject::create(std::string name, Ref<SceneObject> parent) {
  return World::get().place(makeTemplate(std::move(name)), parent.get());
}

std::unique_ptr<SceneObject> SceneObject::makeTemplate(std::string name) {
  auto object = std::make_unique<SceneObject>();
  object->name_ = std::move(name);
  return object;
}

Ref<SceneObject> SceneObject::adopt(std::unique_ptr<SceneObject> child) {
  if (!alive()) return {};
  return World::get().place(std::move(child), this);
}

Ref<SceneObject> SceneObject::clone(Ref<SceneObject> parent, std::optional<bool> active) const {
  if (!alive()) return {};
  auto copy = copyTree();
  // Set before place, because a copy that is to be inactive must not wake anything as it enters
  // the scene.
  copy->selfActive_ = active.value_or(selfActive_);
  copy->name_ += "(Clone)";
  return World::get().place(std::move(copy), parent.get());
}

std::unique_ptr<SceneObject> SceneObject::copyTree() const {
  auto copy = makeTemplate(name_);
  copy->position_ = position_;
  copy->scale_ = scale_;
  copy->turn_ = turn_;
  copy->layer_ = layer_;
  copy->selfActive_ = selfActive_;
  // Components whose copy returns nothing are left out. The new object is not active, so attach
  // wakes none of the twins.
  for (auto& component : components_)
    if (auto twin = component->copy()) copy->attach(std::move(twin), component->updates_);
  copy->children_.reserve(children_.size());
  for (auto& child : children_) {
    copy->children_.push_back(child->copyTree());
    copy->children_.back()->parent_ = copy.get();
  }
  return copy;
}

// ---- the tree

Ref<SceneObject> SceneObject::child(int index) const {
  return index >= 0 && index < childCount() ? children_[static_cast<std::size_t>(index)].get() : nullptr;
}

namespace {

auto positionOf(const SceneObject* object, const SceneObject::Children& siblings) {
  return std::find_if(siblings.begin(), siblings.end(), [&](auto& one) { return one.get() == object; });
}

}  // namespace

// The list that owns this object; nothing for the top of a template, which neither a parent nor
// World owns.
SceneObject::Children* SceneObject::siblings() const {
  if (parent_) return &parent_->children_;
  return inWorld_ ? &World::get().roots_ : nullptr;
}

int SceneObject::siblingIndex() const {
  auto* all = siblings();
  return all ? static_cast<int>(positionOf(this, *all) - all->begin()) : 0;
}

std::unique_ptr<SceneObject> SceneObject::detach() {
  auto* all = siblings();
  if (!all) return nullptr;
  const auto at = all->begin() + siblingIndex();
  // Ownership moves out before the slot is erased, or erase would delete the object. The caller
  // now holds it and must pass it on.
  auto self = std::move(*at);
  all->erase(at);
  parent_ = nullptr;
  return self;
}

void SceneObject::setParent(Ref<SceneObject> parent, Keep keep) {
  if (!alive()) return;
  for (const SceneObject* above = parent.get(); above; above = above->parent_)
    if (above == this) return Log::error("\"" + name_ + "\" can't be put below itself");

  // Both are copied before the move, since transform returns a reference to a cache that the new
  // parent will change.
  const Vec3 place = worldPosition();
  const Affine shape = transform();
  // Under the same parent the object keeps its place among its siblings, but keep still applies
  // below.
  if (parent.get() != parent_) {
    auto self = detach();
    if (!self) return;  // the top of a template belongs to its holder
    World::get().place(std::move(self), parent.get());
  }
  if (keep == Keep::Nothing) {
    setPosition({});
    setScale(1);
  } else if (keep == Keep::Placement) {
    const Affine above = parent ? parent->transform() : Affine{};
    const Affine local = above.inverse() * shape;
    // The x axis gives the turn and the x scale, and the determinant divided by that scale gives
    // y, negative when mirrored. With xx 0, yx 2, xy -3, yy 0: c is 2, the turn 90 degrees, the
    // scale {2, 6 / 2 = 3}. Shear can't be kept in these values and is lost.
    const float c = std::hypot(local.xx, local.yx);
    setTurn(std::atan2(local.yx, local.xx) * 180 / 3.14159265f);
    setScale({c, c == 0 ? 0 : (local.xx * local.yy - local.xy * local.yx) / c});
    setWorldPosition(place);
  }
}

Ref<SceneObject> SceneObject::find(std::string_view path) const {
  if (!alive()) return {};
  const SceneObject* at = this;
  while (at && !path.empty()) {
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    // A trailing slash adds nothing, so "a/" finds the same as "a"; a leading one looks for a
    // child with an empty name.
    path = slash == path.npos ? "" : path.substr(slash + 1);
    if (name == "..") {
      at = at->parent_;
      continue;
    }
    const auto found = std::find_if(at->children_.begin(), at->children_.end(),
                                    [&](auto& one) { return one->name_ == name; });
    at = found == at->children_.end() ? nullptr : found->get();
  }
  return const_cast<SceneObject*>(at);
}

Ref<SceneObject> SceneObject::findInChildren(std::string_view name) const {
  const SceneObject* found = nullptr;
  visit(true, [&](const SceneObject& one) {
    if (one.name_ == name) found = &one;
    return !found;
  });
  return const_cast<SceneObject*>(found);
}

bool SceneObject::visit(bool inactiveToo, const std::function<bool(const SceneObject&)>& visitor) const {
  // An inactive branch answers true, so its siblings are still visited; false would end the whole
  // walk through all_of.
  if (!inactiveToo && !active_) return true;
  if (!alive() || !visitor(*this)) return false;
  return std::all_of(children_.begin(), children_.end(),
                     [&](auto& child) { return child->visit(inactiveToo, visitor); });
}

// ---- life

void SceneObject::setActive(bool on) {
  if (selfActive_ == on || !alive()) return;
  selfActive_ = on;
  World::get().refreshActive({this});
}

// No hook runs during this walk, as hooks could change the tree under it; the components are
// gathered for the caller, parents first. A child that is itself switched off is passed over with
// all below it, being inactive either way.
void SceneObject::markActive(bool on, std::vector<Ref<Component>>& changed) {
  if (active_ == on) return;
  active_ = on;
  for (auto& component : components_) changed.emplace_back(component.get());
  for (auto& child : children_)
    if (child->selfActive_) child->markActive(on, changed);
}

void SceneObject::destroy() {
  if (!alive()) return;
  auto self = detach();
  if (!self) return;
  endLife();
  World::get().dying_.push_back(std::move(self));
}

void SceneObject::destroyAtOnce() {
  if (!alive()) return;
  auto self = detach();
  if (!self) return;
  endLife();
  // World keeps the object beyond this call, since the caller may be one of its own hooks or
  // tasks.
  World::get().dead_.push_back(std::move(self));
  runLastHooks();
}

void SceneObject::endLife() {
  endReferences();
  cancelTasks();
}

void SceneObject::endReferences() {
  end();
  // Only the object's flag falls here. The components keep theirs, from which
  // Component::runLastHooks sees whether disabled is still due.
  active_ = false;
  for (auto& component : components_) component->end();
  for (auto& child : children_) child->endReferences();
}

void SceneObject::cancelTasks() {
  for (auto& component : components_) component->tasks_.cancel();
  for (auto& child : children_) child->cancelTasks();
}

void SceneObject::runLastHooks() {
  for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->runLastHooks();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->runLastHooks();
}

// ---- components

Ref<Component> SceneObject::attach(std::unique_ptr<Component> component, bool updates) {
  if (!alive()) return {};
  Component& added = *component;
  added.object_ = this;
  added.serial_ = ++World::get().serials_;
  added.updates_ = updates;
  components_.push_back(std::move(component));
  // Comes after the push, so that wake can already find the component through get.
  if (active_) added.activate();
  return added;
}

void SceneObject::remove(Ref<Component> component) {
  const auto at =
      std::find_if(components_.begin(), components_.end(), [&](auto& one) { return component == one.get(); });
  if (!component || at == components_.end()) return;
  auto removed = std::move(*at);
  components_.erase(at);
  Component& part = *removed;
  World::get().deadParts_.push_back(std::move(removed));  // its code may be running
  // It has left the list and its references end first, so code that runs as its tasks are
  // cancelled or its hooks are called finds it gone.
  part.end();
  part.tasks_.cancel();
  part.runLastHooks();
}

// ---- place

void SceneObject::setLayer(int layer) {
  if (layer_ == layer) return;
  layer_ = layer;
  // Goes by index because a relocated hook may attach a component, and a growing vector would
  // invalidate the iterators of a range loop.
  for (std::size_t i = 0; i < components_.size(); ++i)
    if (components_[i]->active_) components_[i]->relocated();
}

void SceneObject::setLayerOfTree(int layer) {
  setLayer(layer);
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->setLayerOfTree(layer);
}

void SceneObject::relocate() {
  for (std::size_t i = 0; i < components_.size(); ++i)
    if (components_[i]->active_) components_[i]->relocated();
  for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->relocate();
}

void SceneObject::setPosition(Vec3 position) {
  if (position_ == position) return;
  const bool sameDistance = position_.z == position.z;
  position_ = position;
  // The subtree is marked stale before the hooks run, so they read the new place. A move from z 5
  // to z 4 calls relocated all the way down; a change of x or y alone does not.
  moved();
  if (!sameDistance) relocate();
}

void SceneObject::setScale(Vec2 scale) {
  if (scale_ == scale) return;
  scale_ = scale;
  moved();
}

void SceneObject::setTurn(float degrees) {
  if (turn_ == degrees) return;
  turn_ = degrees;
  moved();
}

void SceneObject::setWorldPosition(Vec3 position) {
  if (!parent_) return setPosition(position);
  // Depth only adds up and is never scaled: below a parent at world z 5, a world z of 3 becomes a
  // local -2.
  setPosition({parent_->transform().inverse()(position.xy()), position.z - parent_->worldZ()});
}

void SceneObject::moved() {
  // Stopping here is right because all below is stale already; many moves between two readings
  // walk the subtree once.
  if (stale_) return;
  stale_ = true;
  for (auto& child : children_) child->moved();
}

const Affine& SceneObject::transform() const {
  if (stale_) {
    transform_ = Affine::of(position_.xy(), scale_, turn_);
    worldZ_ = position_.z;
    if (parent_) {
      transform_ = parent_->transform() * transform_;
      // The parent's worldZ_ may be read directly, as the call just above has refreshed it. Since
      // parents are refreshed first, no object becomes fresh below a stale one, which moved relies
      // on.
      worldZ_ += parent_->worldZ_;
    }
    stale_ = false;
  }
  return transform_;
}

float SceneObject::worldZ() const {
  // Called for its side effect: it brings worldZ_ up to date too.
  transform();
  return worldZ_;
}
