/*
 * Checks the area that Screen picks in windows of several shapes, and its conversion of points.
 */
#include "engine/ui/Screen.h"

#include <gtest/gtest.h>

TEST(Screen, KeepsItsShapeInTheMiddleOfEveryWindow) {
  struct Case {
    int width, height;
    Rect area;
  };
  // 917 / (4 / 3) is 687.75, cut to 687, which makes 916 wide; the half pixels left over round
  // down to 0.
  for (const Case& c :
       {Case{960, 720, {0, 0, 960, 720}}, Case{1920, 1080, {240, 0, 1440, 1080}},
        Case{480, 1000, {0, 320, 480, 360}}, Case{917, 688, {0, 0, 916, 687}}, Case{0, 0, {-1, -1, 1, 1}}}) {
    Screen screen;
    screen.resize(c.width, c.height);
    EXPECT_EQ(screen.area(), c.area) << c.width << " x " << c.height;
  }
  Screen screen;
  screen.resize(480, 1000);
  EXPECT_EQ(screen.pixelSize(), 2);
  EXPECT_EQ(screen.fromWindow({5, 679}), (Vec2{5, 1}));  // the bar below is as high as the one above
}
