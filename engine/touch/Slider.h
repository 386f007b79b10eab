#pragma once
#include <optional>
#include <span>

#include "engine/base/Event.h"
#include "engine/touch/Touch.h"
#include "engine/ui/Widget.h"

enum class SliderWay { Right, Left, Up, Down };  // where the value grows
std::span<const std::string_view> namesOf(SliderWay);

// A value from 0 to 1, shown by a widget that is as long as the value. Fingers can set it if it has a touch
// area; otherwise it is a gauge.
class Slider : public Component, public TouchListener {
 public:
  using Inert = Slider;
  static const ComponentKind kind;

  Event<float> changed;  // only when the value has changed, whoever did it

  float value() const { return value_; }
  void setValue(float value) { set(value, true); }
  void setSilently(float value) { set(value, false); }

  int places = 0;  // that the value can take, both ends included; 0: any
  SliderWay way = SliderWay::Right;
  // A partly filled sprite is filled so far. Any other widget is made so long, beginning at its pivot; in the
  // layout it has its full length.
  Link<Widget> foreground{"Foreground"};
  Link<Widget> thumb{"Thumb"};  // moves along

  void wake() override { show(); }
  void pressed(const Press& press) override { follow(press); }
  bool claims(const Press& press) override;
  void dragged(const Press& press) override { follow(press); }
  std::unique_ptr<Component> copy() const override { return std::make_unique<Slider>(*this); }

 private:
  void set(float value, bool tell);
  void follow(const Press& press);
  void show();
  bool isUpright() const { return way == SliderWay::Up || way == SliderWay::Down; }
  bool isReversed() const { return way == SliderWay::Left || way == SliderWay::Down; }

  float value_ = 0;
  std::optional<Vec2> full_;  // size of the foreground at 1
};
