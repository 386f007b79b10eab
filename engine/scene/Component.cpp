/*
 * Moves a component through its states and calls the hooks that mark each change. A switch of
 * enabled_ calls no hook until the component is active and has woken. Activation sets its flags
 * before the hooks run, so a hook that calls back in finds the new state.
 */
#include "engine/scene/Component.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace {

// An exception that leaves a hook ends that hook alone.
void call(Component& component, void (Component::*hook)()) {
  try {
    (component.*hook)();
  } catch (...) {
    reportException(nameOf(typeid(component)));
  }
}

}  // namespace

void Component::setEnabled(bool on) {
  if (enabled_ == on) return;
  enabled_ = on;
  if (!active_ || !woken_) return;
  if (!on) return call(*this, &Component::disabled);
  call(*this, &Component::enabled);
  World::get().activated(*this);
}

void Component::activate() {
  if (active_ || !object_->isActiveInTree()) return;
  active_ = true;
  if (!woken_) {
    woken_ = true;
    call(*this, &Component::wake);
  }
  // wake may have removed this component, disabled it or made its object inactive; enabled must
  // not follow then.
  if (!alive() || !isActiveAndEnabled()) return;
  call(*this, &Component::enabled);
  World::get().activated(*this);
}

void Component::deactivate() {
  if (!active_ || object_->isActiveInTree()) return;
  active_ = false;
  tasks_.cancel();
  if (enabled_) call(*this, &Component::disabled);
}

void Component::runLastHooks() {
  if (active_ && enabled_) call(*this, &Component::disabled);
  active_ = false;
  if (woken_) call(*this, &Component::destroyed);
}
