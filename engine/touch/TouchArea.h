#pragma once
#include <functional>
#include <optional>

#include "engine/scene/ComponentKind.h"
#include "engine/touch/Touch.h"
#include "engine/touch/Uncopied.h"

// Where an object can be touched: on its widget, or on those below it if it has none itself; in a rectangle
// of its own; in any shape. Switched off, it lets touches through to what lies below.
class TouchArea : public Component {
 public:
  using Inert = TouchArea;
  static const ComponentKind kind;

  // In the object's space.
  std::optional<Vec2> size;                   // nothing: that of the widgets
  Vec2 center;                                // of a rectangle of its own
  Uncopied<std::function<bool(Vec2)>> shape;  // in place of a rectangle

  Rect area() const;
  bool contains(Vec2 point) const { return shape ? shape(point) : area().contains(point); }

  TouchArea() = default;
  TouchArea(const TouchArea& other) : Component(other), size(other.size), center(other.center) {}
  std::unique_ptr<Component> copy() const override { return std::make_unique<TouchArea>(*this); }

 protected:
  void enabled() override;

 private:
  friend class TouchRouter;
  bool stays();  // in the router's list

  bool listed_ = false;
};
