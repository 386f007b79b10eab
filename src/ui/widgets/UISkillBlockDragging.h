#pragma once
#include <cmath>
#include <functional>

#include "engine/scene/SceneObject.h"

// Whether a drag that began so lifts a thing out of its list; otherwise it scrolls the list.
inline bool IsDragHorizontal(Vec2 delta) { return std::abs(delta.x) > std::abs(delta.y) * 0.8f; }

// Follows the finger that is down, whoever holds it, until it is lifted; then it removes itself from its
// object. Points and moves are in virtual pixels, from the screen's bottom left corner.
//
//   const auto drag = icon->add<UISkillBlockDragging>();
//   const auto follow = [=](Vec2) { icon->setPosition(drag->FingerIn(*icon->parent())); };
//   drag->Init(follow, follow, [this](Vec2) { drop(); });
class UISkillBlockDragging : public Component {
 public:
  using OnFinger = std::function<void(Vec2)>;
  OnFinger onUpdate;  // each frame: the move since the last
  OnFinger onFinish;  // once: where it was lifted

  void Init(const OnFinger& begin, OnFinger update, OnFinger finish);  // `begin` at once: where it is
  void Drop();
  Vec2 FingerIn(const SceneObject& object) const;  // where it is, in this object's space

  void update() override;

 private:
  Vec2 follow();  // says how far it has moved

  Vec2 finger_;  // in the screen's own pixels
};
