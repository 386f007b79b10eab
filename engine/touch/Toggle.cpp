/*
 * Keeps a switch, its mark and the others of its group in step: tap and code both end in set(),
 * which stores the value, turns the others off and reports its own change last, so "a off" is
 * heard before "b on".
 */
#include "engine/touch/Toggle.h"

#include "engine/scene/World.h"

// "value" goes through setSilently, so filling in the properties tells nobody.
const ComponentKind Toggle::kind =
    ComponentKind::of<Toggle>("toggle", nullptr,
                              {property("group", &Toggle::group), property("can-be-none", &Toggle::canBeNone),
                               property("value", &Toggle::setSilently), property("mark", &Toggle::mark)});

void Toggle::wake() {
  Touchable::wake();
  showMark();
}

void Toggle::tapped(const Press&) {
  if (!value_ || group == 0 || canBeNone) setValue(!value_);
}

void Toggle::set(bool on, bool tell) {
  if (value_ == on) return;
  value_ = on;
  showMark();
  if (on && group != 0) turnOthersOff(tell);
  if (tell) changed(on);
}

void Toggle::showMark() {
  if (const Ref<Widget> widget = mark.from(*this)) widget->setAlpha(value_ ? 1 : 0);
}

void Toggle::turnOthersOff(bool tell) {
  const Ref<SceneObject> self = object();
  const int layer = self->layer();
  const auto turnOff = [&](const SceneObject& top, bool hiddenToo) {
    for (auto& other : top.getAllInChildren<Toggle>(hiddenToo))
      if (other && other != this && other->group == group && other->object()->layer() == layer)
        other->set(false, tell);
  };
  if (self->isActiveInTree()) {
    // Held by Refs of its own, since a `changed` handler may destroy or add roots during the walk.
    std::vector<Ref<SceneObject>> roots;
    for (auto& root : World::get().roots()) roots.emplace_back(root.get());
    for (auto& root : roots)
      if (root) turnOff(*root, false);
    return;
  }
  // Ends as the highest switched-off object on the way up; the group is sought below it, hidden
  // toggles included.
  Ref<SceneObject> window = self;
  for (auto at = self; at; at = at->parent())
    if (!at->isActive()) window = at;
  turnOff(*window, true);
}
