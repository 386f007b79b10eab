/*
 * Drags a map of 600 by 300 by an icon on it, under a window of 400 by 300, with the finger's
 * doings played from a script. Places are the map's, so the icon is found 100 to the right of
 * them.
 */
#include "engine/touch/DragObject.h"

#include <gtest/gtest.h>

#include "engine/touch/TouchStage_test.h"

namespace {

struct DragTest : testing::Test, TouchStage {
  Ref<Panel> window = SceneObject::create("window")->add<Panel>();
  Ref<SceneObject> map = addBox("map", window->object(), {}, {600, 300});
  Ref<SceneObject> icon = addBox("icon", map, {100, 0}, {50, 50}, 1);
  Ref<DragObject> drag = icon->add<DragObject>();

  DragTest() {
    window->setClipSize({400, 300});
    drag->target = Link<Widget>("..");
    drag->region = window;
    drag->momentum = false;
  }
  Vec2 place() { return map->position().xy(); }
};

TEST_F(DragTest, AMapFollowsTheFingerButFillsItsWindow) {
  // A way of 5 is within the slack for taps, so nothing moves.
  play("down 100 0, move -5 0, up");
  EXPECT_EQ(place(), (Vec2{0, 0}));
  play("down 100 0, move -20 0, move -10 9");
  EXPECT_EQ(place(), (Vec2{-30, 0}));
  // The map is 200 wider than the window and centred at 0, so it can go 100 to either side.
  play("move -200 0, up");
  EXPECT_EQ(place(), (Vec2{-100, 0}));

  window->setClipSize({800, 400});  // it has room now and stays inside
  play("down 0 0, move 500 500, up");
  EXPECT_EQ(place(), (Vec2{100, 50}));
}

TEST_F(DragTest, ItGoesOnUntilItIsTouched) {
  // With the window in force the glide would stop at 100.
  drag->region = {};
  drag->momentum = true;
  play("down 100 0, move 30 0, move 30 0, up");
  const float left = place().x;
  play("wait 0.1");
  EXPECT_GT(place().x, left + 20);
  // The icon has moved along with the map, and the finger has to meet it there.
  const Vec2 finger = place() + Vec2{100, 0};
  play("down " + printNumber(finger.x) + " 0");
  const float caught = place().x;
  play("wait 0.5, up, wait 1");
  EXPECT_EQ(place().x, caught);
}

TEST_F(DragTest, SwitchedOffItLetsGo) {
  play("down 100 0, move 20 0");
  drag->setEnabled(false);
  play("move 20 0, up");
  EXPECT_EQ(place().x, 20);
}

}  // namespace
