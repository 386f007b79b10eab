/*
 * Builds one or two fingers anew in each update() from the mouse buttons and the pointer. The
 * change from the last mode to the new one decides which finger begins, goes on or ends.
 * GetTouch() then hands out copies until the next update().
 */
#include "app/input/bsTouchEmulatorMouse.h"

#include "app/Debug.h"
#include "engine/base/Clock.h"
#include "engine/content/Parts.h"
#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

namespace {

using Mode = bsTouchEmulatorMouse::Mode;
using enum Touch::Phase;

int fingersOf(Mode mode) { return mode == Mode::None ? 0 : mode == Mode::TouchSingle ? 1 : 2; }

void lift(bsTouchEmulation& finger) {
  finger.phase = Ended;
  finger.tapCount = 0;
}

}  // namespace

bsTouchEmulation bsTouchEmulatorMouse::GetTouch(int index) const {
  if (index == 0 || index == 1) return m_touchEmulation[index];
  Debug::LogError("不正なインデックス:" + std::to_string(index) + "\n");
  return {.phase = Cancelled};
}

// Without this the first movement and its time would be counted from zero.
void bsTouchEmulatorMouse::wake() {
  m_posCur = Input::get().pointer().value_or(Vec2{});
  m_timeCur = Clock::get().gameTime();
}

void bsTouchEmulatorMouse::update() {
  const bool left = Input::get().mouseHeld[MOUSE_BUTTON_LEFT],
             right = Input::get().mouseHeld[MOUSE_BUTTON_RIGHT];
  const Mode mode =
      left ? (right ? Mode::TouchDouble : Mode::TouchSingle) : (right ? Mode::Pinch : Mode::None);
  const Mode last = std::exchange(m_mode, mode);
  // Without a pointer the last position stays, so the fingers stand still.
  const Vec2 from = std::exchange(m_posCur, Input::get().pointer().value_or(m_posCur));
  const double since = std::exchange(m_timeCur, Clock::get().gameTime());
  count_ = std::max(fingersOf(mode), fingersOf(last));  // a finger is reported once more when it leaves

  auto& [first, second] = m_touchEmulation;
  // Position and movement stay as they were, so a finger ends where it was last seen.
  if (mode == Mode::None) return lift(first), lift(second);
  const Vec2 way = m_posCur - from;
  const bool isStill = way.x * way.x + way.y * way.y < 0.001f;
  first = {way,      static_cast<float>(m_timeCur - since),
           0,        last == Mode::None ? Began : isStill ? Stationary : Moved,
           m_posCur, 1};
  if (count_ < 2) return;

  second = first;
  second.fingerId = 1;
  if (mode == Mode::TouchSingle) return lift(second);
  // The first finger was already down, so its copied phase would hide that the second one has just
  // come.
  if (last == Mode::TouchSingle) second.phase = Began;
  if (mode == Mode::TouchDouble) {
    second.position.x += 5;
    return;
  }
  if (last != Mode::Pinch) m_posPinchBase = m_posCur;
  pinch();
}

// The fingers start two screens apart, so that one screen's way of the mouse brings them together.
void bsTouchEmulatorMouse::pinch() {
  auto& [first, second] = m_touchEmulation;
  const float width = Screen::get().width();
  // With a width of 960 the fingers start 960 to each side of the base. A mouse 960 or more to the
  // left makes this 0, and both lie on the base; to the right they part up to 1920 each.
  const Vec2 half{width + std::clamp(m_posCur.x - m_posPinchBase.x, -width, width), 0};
  first.position = m_posPinchBase + half;
  second.position = m_posPinchBase - half;
  second.deltaPosition = first.deltaPosition * -1;
}

PART(bsTouchEmulatorMouse);
