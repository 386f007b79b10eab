#pragma once
#include <optional>

#include "engine/motion/Motion.h"
#include "engine/ui/Widget.h"

// Ties sides of its widget to the same sides of another one, such as a background to the text that it grows
// with. The object and what stands below it stay where they are: only the widget's rectangle changes.
class Anchor : public Motion {
 public:
  using Inert = Anchor;
  static const ComponentKind kind;

  std::optional<Link<Widget>> target;             // nothing: the screen
  std::optional<float> left, right, bottom, top;  // how far beyond the other's side, to the right or up

  void fit();  // now

  void wake() override { fit(); }
  void start() override { fit(); }  // before the components that read its size
  std::unique_ptr<Component> copy() const override { return std::make_unique<Anchor>(*this); }

 protected:
  void enabled() override;
  bool advance() override;
  MotionList& list() const override;
};
