/*
 * Ties each panel or widget to the nearest working one above it in the object tree, and multiplies
 * the alphas along these links. Enabling or disabling one also sets the links of those below it
 * anew, so that they neither miss it nor hold on to it.
 */
#include "engine/ui/Fading.h"

#include "engine/ui/Painter.h"

const ComponentKind Fading::kind =
    ComponentKind::of<Fading>("", nullptr, {property("alpha", &Fading::setAlpha)});

namespace {

template <class T>
T* working(const SceneObject& object) {
  for (auto& component : object.components())
    if (component->isActiveAndEnabled())
      if (auto* found = dynamic_cast<T*>(component.get())) return found;
  return nullptr;
}

}  // namespace

float Fading::finalAlpha() const {
  const Fading* above = above_.get();
  return above ? alpha_ * above->finalAlpha() : alpha_;
}

// A panel on the widget's own object stands above it; a second widget there does not.
Fading* Fading::nearestAbove() const {
  const bool isPanel = const_cast<Fading*>(this)->asPanel() != nullptr;
  if (!isPanel)
    if (Panel* panel = working<Panel>(*home_)) return panel;
  for (auto at = home_->parent(); at; at = at->parent()) {
    // The widget goes first: its own link leads on to a panel on the same object, whose alpha
    // would otherwise count without the widget's.
    if (Widget* widget = working<Widget>(*at)) return widget;
    if (Panel* panel = working<Panel>(*at)) return panel;
  }
  return nullptr;
}

void Fading::link() {
  Fading* above = nearestAbove();
  above_ = above;
  // Takes over the panel of the one above, which must be linked by then; relink() sees to that by
  // going from the top down.
  panel_ = !above ? nullptr : above->asPanel() ? above->asPanel() : above->panel_.get();
}

void Fading::relocated() {
  if (isActiveAndEnabled()) link();
}

void Fading::enabled() {
  home_ = object();
  // 0 means none yet, so enabling it again keeps the first number.
  if (serial_ == 0 && Painter::exists()) serial_ = ++Painter::get().serials_;
  link();
  relinkBelow();
}

// When the object itself goes, what stands below goes with it.
void Fading::disabled() { relinkBelow(); }

namespace {

void relink(const SceneObject& object) {
  if (!object.isActiveInTree()) return;
  for (auto& component : object.components())
    if (component->isActiveAndEnabled())
      if (auto* fading = dynamic_cast<Fading*>(component.get())) fading->relocated();
  for (auto& child : object.children()) relink(*child);
}

}  // namespace

void Fading::relinkBelow() {
  if (!home_ || !home_->isActiveInTree()) return;
  // Only a panel stands above the widgets of its own object.
  if (asPanel())
    for (auto& component : home_->components())
      if (component->isActiveAndEnabled())
        if (auto* widget = dynamic_cast<Widget*>(component.get())) widget->relocated();
  for (auto& child : home_->children()) relink(*child);
}
