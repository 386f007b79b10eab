/*
 * Steps the emulator through button changes in one running sequence, so each row's result depends
 * on the row before. A finger that leaves must show up once more with E, and then no more.
 */
#include "app/input/bsTouchEmulatorMouse.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/touch/Input.h"
#include "engine/ui/Screen.h"

TEST(bsTouchEmulatorMouse, MakesFingersOfButtons) {
  SteppedTime time;
  Clock clock(time);
  Screen screen;
  Input input;
  bsTouchEmulatorMouse mouse;
  // In the pinch rows -2000 is held to one screen's width, 960 - 960 = 0, which puts both fingers
  // on the base.
  const struct {
    bool left, right;
    float x;
    std::string fingers;  // the initial of each one's phase, and its x
  } steps[] = {{false, false, 10, ""},       {true, false, 10, "B10 "},       {true, false, 10, "S10 "},
               {true, true, 20, "M20 B25 "}, {true, false, 20, "S20 E20 "},   {false, false, 20, "E20 "},
               {false, false, 20, ""},       {false, true, 0, "B960 B-960 "}, {false, true, -2000, "M0 M0 "},
               {false, false, 0, "E0 E0 "}};
  for (const auto& step : steps) {
    input.mouseHeld[0] = step.left;
    input.mouseHeld[1] = step.right;
    input.pointAt(Vec2{step.x, 0});
    mouse.update();
    std::string fingers;
    // The text follows the order of Touch::Phase: Began, Moved, Stationary, Ended.
    for (int i = 0; i < mouse.touchCount(); ++i)
      fingers +=
          "BMSE"[int(mouse.GetTouch(i).phase)] + std::to_string(int(mouse.GetTouch(i).position.x)) + " ";
    EXPECT_EQ(fingers, step.fingers);
  }
  EXPECT_EQ(mouse.GetTouch(2).phase, Touch::Phase::Cancelled);
}
