/*
 * Owns the tree of scene objects and takes it through the phases of a frame. New objects are
 * linked in by place and woken by refreshActive; activated then queues their components for
 * runStarts, which passes them on to the list that runUpdates walks. Objects that end wait in
 * dying_ for their last hooks and then in dead_ for their memory to be freed, so hooks can go on
 * using them. Hooks may change the scene at nearly every step, which is why lists are swapped out
 * or bounded before they are walked.
 */
#include "engine/scene/World.h"

#include <algorithm>

#include "engine/base/Log.h"

World::~World() {
  // Otherwise clearScene would leave the survivors standing.
  for (auto& root : roots_) root->survives_ = false;
  clearScene();
  removeDestroyed();
}

Ref<SceneObject> World::find(std::string_view path) const {
  if (path.starts_with('/')) path.remove_prefix(1);
  const std::size_t slash = path.find('/');
  const std::string_view first = path.substr(0, slash);
  // "/a/b/c" gives first "a" and rest "b/c". Without a slash the rest is empty, and an object's
  // find with an empty path gives the object itself.
  const std::string_view rest = slash == path.npos ? "" : path.substr(slash + 1);

  for (auto& root : roots_)
    if (root->name() == first)
      if (auto found = root->find(rest)) return found;

  Ref<SceneObject> found;
  for (auto& root : roots_)
    root->visit(false, [&](const SceneObject& one) {
      if (one.name() == first) found = one.find(rest);
      return !found;
    });
  return found;
}

// The number is the index in the list, so "Default" is 0 and a new name gets the next one. Names
// are only appended, which keeps numbers given out earlier valid.
int World::layer(std::string_view name) {
  const auto at = std::find(layers_.begin(), layers_.end(), name);
  if (at == layers_.end()) layers_.emplace_back(name);
  return static_cast<int>(std::find(layers_.begin(), layers_.end(), name) - layers_.begin());
}

Ref<SceneObject> World::place(std::unique_ptr<SceneObject> object, SceneObject* parent) {
  SceneObject& placed = *object;
  placed.parent_ = parent;
  placed.stale_ = false;  // so that the whole tree below is told
  placed.moved();
  (parent ? parent->children_ : roots_).push_back(std::move(object));
  enter(placed, !parent || parent->inWorld_);
  // While a maker runs, waking is left to changeScene, which does it once the whole scene stands.
  if (!building_) {
    refreshActive({&placed});
    placed.relocate();
  }
  return placed;
}

void World::populate(std::unique_ptr<SceneObject> all) {
  // The children are taken out first, so the emptied holder dies alone when the call ends.
  for (auto& child : std::exchange(all->children_, {})) place(std::move(child), nullptr);
}

void World::enter(SceneObject& object, bool inWorld) {
  // A branch shares the flag of its top, so one that already matches needs no walk.
  if (object.inWorld_ == inWorld) return;
  object.inWorld_ = inWorld;
  for (auto& child : object.children_) enter(*child, inWorld);
}

// All flags change before the first hook runs, so that every hook sees the tree as it will be.
void World::refreshActive(const std::vector<SceneObject*>& objects) {
  // These are references, not pointers, because a hook may end components that are still waiting
  // for their turn.
  std::vector<Ref<Component>> changed;
  for (SceneObject* object : objects) {
    const bool above = object->parent_ ? object->parent_->active_ : object->inWorld_;
    object->markActive(above && object->selfActive_, changed);
  }
  for (auto& one : changed)
    if (Component* component = one.get()) {
      component->activate();
      if (component->alive()) component->deactivate();
    }
}

void World::activated(Component& component) {
  // A component comes here twice: on activation to be queued for its start, and from runStarts to
  // be queued for updates. The listed_ flag keeps one that was switched off and on again between
  // two frames from being updated twice in each.
  if (!component.started_) {
    starting_.emplace_back(component);
  } else if (component.updates_ && !component.listed_) {
    component.listed_ = true;
    updating_.emplace_back(component);
  }
}

void World::clearScene() {
  constexpr int rounds = 5;  // last hooks may put more into the scene, which goes with it
  for (int i = 0; i < rounds; ++i) {
    std::vector<std::unique_ptr<SceneObject>> old;
    for (auto& root : roots_)
      if (!root->survives_) old.push_back(std::move(root));
    if (old.empty()) break;
    // The moves left null entries behind, and the hooks below may look through roots_, so these
    // must go first.
    std::erase(roots_, nullptr);
    // Every root ends before the first last hook runs, so no hook finds a neighbour that is about
    // to go still alive.
    for (auto& root : old) root->endLife();
    for (auto& root : old) root->runLastHooks();
    std::move(old.begin(), old.end(), std::back_inserter(dead_));
  }
  removeDestroyed();
}

void World::changeScene() {
  if (next_.empty()) return;
  // The name is taken before any hook or maker runs, so a loadScene called by one of them holds
  // for the next frame.
  scene_ = std::exchange(next_, {});
  clearScene();
  if (!maker_) return;
  building_ = true;
  try {
    maker_(scene_);
  } catch (...) {
    // What the maker built before it threw stays and is woken below.
    reportException("scene " + scene_);
  }
  building_ = false;
  std::vector<SceneObject*> all;
  for (auto& root : roots_) all.push_back(root.get());
  refreshActive(all);
}

void World::runStarts() {
  // A start may add components, and these start in the same frame. Swapping the queue out lets
  // them be appended while the batch is walked.
  while (!starting_.empty()) {
    std::vector<Ref<Component>> batch;
    batch.swap(starting_);
    // The comparison below dereferences its entries, so ended components must be gone before the
    // sort.
    std::erase(batch, nullptr);
    std::sort(batch.begin(), batch.end(),
              [](auto& a, auto& b) { return a.get()->serial_ < b.get()->serial_; });
    for (auto& one : batch) {
      Component* component = one.get();
      // An inactive component is dropped here and queued again when it is next activated. One that
      // was queued twice is caught by started_.
      if (!component || !component->isActiveAndEnabled() || component->started_) continue;
      component->started_ = true;
      try {
        component->start();
      } catch (...) {
        reportException(nameOf(typeid(*component)));
      }
      if (component->alive() && component->isActiveAndEnabled()) activated(*component);
    }
  }
}

void World::runUpdates() {
  updatesRun_ = 0;
  // Components listed during the updates wait for the next frame. With a count of 5 and two
  // dropped, kept ends at 3 and entries 3 and 4 are erased, so later additions move up behind the
  // rest.
  const std::size_t count = updating_.size();
  std::size_t kept = 0;
  for (std::size_t i = 0; i < count; ++i) {
    Component* component = updating_[i].get();
    if (!component) continue;
    if (!component->isActiveAndEnabled()) {
      // Lets activated list it again.
      component->listed_ = false;
      continue;
    }
    updating_[kept++] = updating_[i];
    ++updatesRun_;
    try {
      component->update();
    } catch (...) {
      reportException(nameOf(typeid(*component)));
    }
  }
  updating_.erase(updating_.begin() + static_cast<std::ptrdiff_t>(kept),
                  updating_.begin() + static_cast<std::ptrdiff_t>(count));
}

void World::removeDestroyed() {
  // Last hooks may destroy further objects, which are dealt with in the same call.
  while (!dying_.empty()) {
    auto batch = std::exchange(dying_, {});
    for (auto& object : batch) {
      object->runLastHooks();
      dead_.push_back(std::move(object));
    }
  }
  // What dies with these may end more: that waits for the next time.
  auto objects = std::exchange(dead_, {});
  auto parts = std::exchange(deadParts_, {});
}
