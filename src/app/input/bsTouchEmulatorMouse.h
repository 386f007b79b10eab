#pragma once
#include <array>

#include "engine/touch/Touch.h"

struct bsTouchEmulation {
  Vec2 deltaPosition;
  float deltaTime = 0;
  int fingerId = 0;
  Touch::Phase phase = Touch::Phase::Began;
  Vec2 position;     // screen pixels
  int tapCount = 0;  // 1 while the finger is down
};

// For developers: makes up to two fingers of the mouse. The left button is one, both buttons are two side by
// side, and the right one pinches.
//
//   for (int i = 0; i < mouse->touchCount(); ++i) follow(mouse->GetTouch(i));
class bsTouchEmulatorMouse : public Component {
 public:
  enum class Mode { None, TouchSingle, TouchDouble, Pinch };
  static constexpr int MOUSE_BUTTON_LEFT = 0, MOUSE_BUTTON_RIGHT = 1;

  int touchCount() const { return count_; }
  bsTouchEmulation GetTouch(int index) const;

  void wake() override;
  void update() override;

 private:
  void pinch();

  Mode m_mode = Mode::None;
  Vec2 m_posCur, m_posPinchBase;
  double m_timeCur = 0;
  std::array<bsTouchEmulation, 2> m_touchEmulation{{{}, {.fingerId = 1}}};
  int count_ = 0;
};
