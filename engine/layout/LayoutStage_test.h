#pragma once
#include <gtest/gtest.h>

#include "engine/layout/Layout.h"
#include "engine/layout/UIScrollViewEx.h"
#include "engine/motion/Tweens.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/ui/Picture.h"

// For tests: a scroll view 200 wide and 100 high in the middle of the screen, and all that moves it.
struct LayoutStage : testing::Test, TouchStage {
  Tweens tweens;
  Layout layout;
  Ref<SceneObject> scroll = SceneObject::create("scroll");
  Ref<Panel> panel = scroll->add<Panel>();
  Ref<UIScrollViewEx> view;
  Ref<SceneObject> grid = SceneObject::create("grid", scroll);

  LayoutStage() {
    panel->setClips(true);
    panel->setClipSize({200, 100});
    tasks.run([this]() -> Task<> {
      for (;;) {
        co_await nextFrame();
        tweens.step();
        layout.apply();
      }
    });
  }
  // Its items in one line, each as large as given.
  void fill(ScrollMovement movement, int count, float size) {
    const bool across = movement == ScrollMovement::Horizontal;
    for (int i = 0; i < count; ++i) {
      const float place = size * static_cast<float>(i);
      addBox("item" + printNumber(i), grid, across ? Vec2{place, 0} : Vec2{0, -place},
             across ? Vec2{size, 100} : Vec2{200, size});
    }
    if (!across) grid->setPosition({0, 50 - size / 2});
    view = scroll->add<UIScrollViewEx>();
    view->movement = movement;
  }
  void frames(int count) {
    while (count-- > 0) frame();
  }
  // How far the content has moved; the window stays where it is on the screen.
  Vec2 shift() const {
    EXPECT_EQ(panel->clipOffset(), -scroll->position().xy());
    return scroll->position().xy();
  }
};
