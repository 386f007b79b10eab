#pragma once
#include "engine/base/Event.h"
#include "engine/motion/Motion.h"

// Draws its object to a place below its parent: fast at first, slower as it comes near. In real time. The
// target may change on the way.
class Spring : public Motion {
 public:
  using Inert = Spring;
  static const ComponentKind kind;

  Vec3 target;
  float strength = 10;
  Event<> finished;

  void begin(Vec3 to);
  void stop() { rest(); }
  bool moving() const { return going(); }

  std::unique_ptr<Component> copy() const override { return std::make_unique<Spring>(*this); }

  // Where something drawn from one place to another is after that time; there, once the rest can't be seen.
  static Vec3 approach(Vec3 from, Vec3 to, float strength, float time);

 protected:
  bool advance() override;
};
