#pragma once
#include "engine/motion/Tween.h"

// What the tweens change of their object.

inline Vec2 mix(Vec2 from, Vec2 to, float t) { return from + (to - from) * t; }

template <class V>
class TweenOf : public Tween {
 public:
  using Value = V;
  Value from{}, to{};

  // Towards this value from the one that the object has when the movement sets in.
  void begin(Value target, float seconds) {
    to = target;
    duration = seconds;
    fromPresent_ = true;
    Tween::begin();
  }

 protected:
  virtual Value present() const = 0;
  virtual void show(Value value) = 0;

  void apply(float factor) final {
    if (std::exchange(fromPresent_, false)) from = present();
    show(factor == 1 ? to : mix(from, to, factor));
  }

 private:
  bool fromPresent_ = false;
};

class TweenPosition : public TweenOf<Vec3> {
 public:
  using Inert = TweenPosition;
  static const ComponentKind kind;
  bool world = false;  // the values are places in the world, not below its parent
  std::unique_ptr<Component> copy() const override { return std::make_unique<TweenPosition>(*this); }

 protected:
  Vec3 present() const override;
  void show(Vec3 position) override;
};

class TweenScale : public TweenOf<Vec2> {
 public:
  using Inert = TweenScale;
  static const ComponentKind kind;
  TweenScale() { from = to = {1, 1}; }
  std::unique_ptr<Component> copy() const override { return std::make_unique<TweenScale>(*this); }

 protected:
  Vec2 present() const override;
  void show(Vec2 scale) override;
};

class TweenTurn : public TweenOf<float> {
 public:
  using Inert = TweenTurn;
  static const ComponentKind kind;
  std::unique_ptr<Component> copy() const override { return std::make_unique<TweenTurn>(*this); }

 protected:
  float present() const override;
  void show(float degrees) override;
};

// Of the object's panel or widget.
class TweenAlpha : public TweenOf<float> {
 public:
  using Inert = TweenAlpha;
  static const ComponentKind kind;
  TweenAlpha() { from = to = 1; }
  std::unique_ptr<Component> copy() const override { return std::make_unique<TweenAlpha>(*this); }

 protected:
  float present() const override;
  void show(float alpha) override;
};

class TweenColor : public TweenOf<Color> {
 public:
  using Inert = TweenColor;
  static const ComponentKind kind;
  std::unique_ptr<Component> copy() const override { return std::make_unique<TweenColor>(*this); }

 protected:
  Color present() const override;
  void show(Color color) override;
};

// Changes a value of the object towards a target and takes that value over from every other tween. The tween
// is a new one: its curve, delay or clock can still be set. `done` is not called if another takes over.
//
//   tweenTo<TweenPosition>(object, {100, 0}, 0.25f, [this] { arrived(); });
template <class T>
Ref<T> tweenTo(Ref<SceneObject> object, typename T::Value target, float seconds,
               std::function<void()> done = {}) {
  if (!object) return {};
  for (std::size_t i = object->components().size(); i-- > 0;) {
    const auto other = Ref<Component>(object->components()[i].get()).template as<T>();
    if (!other) continue;
    other->stop();
    if (other->group == Tween::byCode) object->remove(other);
  }
  const auto tween = object->add<T>();
  tween->group = Tween::byCode;
  tween->finished.replace(tween, std::move(done));
  tween->begin(target, seconds);
  return tween;
}
