#pragma once
#include "engine/base/Event.h"
#include "engine/scene/ComponentKind.h"

class UIScrollViewEx;

// Lets the scroll view around it come to rest only with one of its object's children in the middle: a pager.
// It chooses the nearest one when it first appears and after each drag; a flick takes it to the next at
// least.
class CenterOnChild : public Component {
 public:
  using Inert = CenterOnChild;
  static const ComponentKind kind;

  Event<Ref<SceneObject>> chosen;  // at once
  Event<> finished;                // when it stands in the middle, in a later frame

  void centerOn(Ref<SceneObject> child);
  Ref<SceneObject> centered() const { return centered_; }  // chosen last

  void start() override;
  std::unique_ptr<Component> copy() const override { return std::make_unique<CenterOnChild>(*this); }

 private:
  Vec2 wayTo(UIScrollViewEx& view, const SceneObject& child) const;
  void centerAfter(Vec2 speed);

  Ref<SceneObject> centered_;
};
