#pragma once
#include "engine/base/Event.h"
#include "engine/touch/Touchable.h"
#include "engine/ui/Widget.h"

// Shows which part of its content a scroll view shows, and moves it. The thumb runs along the bar's own
// widget, from its top or left end; both are hidden while there is nothing to scroll.
class ScrollBar : public Touchable {
 public:
  using Inert = ScrollBar;
  static const ComponentKind kind;

  Link<Widget> thumb{"Thumb"};
  Event<float> changed;  // by code or a finger, not by its scroll view

  float value() const { return value_; }  // 0 to 1
  void setValue(float value);             // moves its scroll view
  float size() const { return size_; }    // the part that can be seen

  void show(float value, float size);  // for its scroll view

  void pressed(const Press& press) override;
  bool claims(const Press&) override { return true; }
  void dragged(const Press& press) override { follow(press); }
  bool refuses() const override { return size_ >= 1; }

  std::unique_ptr<Component> copy() const override { return std::make_unique<ScrollBar>(*this); }

 private:
  // Along the bar, from the end where the value is 0.
  struct Track {
    float length, thumb;
    float room() const { return length - thumb; }
  };
  Track track() const;
  bool isUpright() const;
  float placeOf(const Press& press) const;
  void follow(const Press& press);

  float value_ = 0, size_ = 1;
  float grip_ = 0;  // where on the thumb the finger holds it
};
