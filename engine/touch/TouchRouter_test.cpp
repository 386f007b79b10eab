#include "engine/touch/TouchRouter.h"

#include <gtest/gtest.h>

#include "engine/touch/EventTrigger.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/touch/UIButtonEx.h"

namespace {

// What a scroll view does with fingers.
struct Scroller : Component, TouchListener {
  TouchStage* stage = nullptr;
  // Measured straight from the start, so a move of 4 4, about 5.7 long, leaves the finger to the
  // button.
  bool claims(const Press& press) override { return (press.position - press.start).length() > 10; }
  void dragged(const Press& press) override {
    // `dragged` comes each frame, also when the finger rests, and would fill the log with zeros.
    if (press.movement != Vec2{}) stage->note("scroll " + printNumber(press.movement.y));
  }
  void dropped(const Press&) override { stage->note("drop"); }
  void scrolled(Vec2 steps) override {
    stage->note(object()->name() + " " + printNumber(steps.y));
    // Takes the wheel in one direction only, like a list that is at its end in the other.
    if (steps.y > 0) stage->router.takeWheel();
  }
};

struct RouterTest : testing::Test, TouchStage {
  Ref<UIButtonEx> addButton(std::string name, Ref<SceneObject> parent, Vec2 place, Vec2 size, int depth = 0) {
    auto object = addBox(name, parent, place, size, depth);
    auto button = object->add<UIButtonEx>();
    auto trigger = object->add<EventTrigger>();
    trigger->press.subscribe(trigger, [=, this] { note(name); });
    trigger->release.subscribe(trigger, [this] { note("release"); });
    trigger->click.subscribe(trigger, [this] { note("click"); });
    return button;
  }
};

// A list of buttons, one above the other: plain, one with a long tap, one that can be dragged out sideways,
// and a disabled one that covers another.
struct PressTest : RouterTest, testing::WithParamInterface<std::array<const char*, 2>> {
  Ref<SceneObject> list = addBox("list", {}, {}, {400, 600});

  PressTest() {
    list->add<Scroller>()->stage = this;
    addButton("plain", list, {0, 200}, {100, 100}, 1);
    auto held = addButton("held", list, {0, 100}, {100, 100}, 1);
    held->longTap.subscribe(held, [this] { note("long tap"); });
    auto drawn = addButton("drawn", list, {0, 0}, {100, 100}, 1);
    drawn->dragStart = [this](Vec2 way) {
      note("drag " + printNumber(way.x) + " " + printNumber(way.y));
      // A way of 0 20 is turned down here, and the list above gets the finger with that same
      // movement.
      return way.x > way.y;
    };
    addButton("below", list, {0, -100}, {60, 100}, 1);
    // It is 100 wide and covers "below", which is 60 wide. At x 0 both lie under the finger; at x
    // 40, beyond the 30 to which "below" reaches, only the disabled one does.
    addButton("disabled", list, {0, -100}, {100, 100}, 2)->setEnabled(false);
  }
};

TEST_P(PressTest, GivesOneThing) {
  play(GetParam()[0]);
  EXPECT_EQ(log, GetParam()[1]);
}

// Four moves of 8 sum up to 4 x 64 = 256, which is not above the limit, so it is still a tap; one
// more of 1 makes 257, and the drag starts with the whole way, 33. A single move of 17 gives 289
// and starts at once. Five moves of 7 come to only 245, yet the fifth goes to the list: the first
// four were pondered over, hence a single "scroll 7".
INSTANTIATE_TEST_SUITE_P(
    , PressTest,
    testing::ValuesIn(std::vector<std::array<const char*, 2>>{
        {"down 0 200, up", "plain, release, click"},
        {"down 0 200, wait 9, up", "plain, release, click"},
        {"down 0 200, move 4 4, up", "plain, release, click"},
        {"down 0 200, cancel", "plain, release"},
        // A drag scrolls, and is no tap where it ends.
        {"down 0 200, move 0 20, move 0 5, up", "plain, release, scroll 20, scroll 5, drop"},
        {"down 0 200, move 0 20, move 0 -20, up", "plain, release, scroll 20, scroll -20, drop"},
        {"down 0 200, move 0 20, cancel", "plain, release, scroll 20, drop"},
        // A long tap is no tap, and keeps the finger.
        {"down 0 100, wait 0.4, up", "held, release, click"},
        {"down 0 100, wait 0.6, wait 0.6, move 0 40, up", "held, long tap, release"},
        {"down 0 100, move 0 20, wait 0.6, up", "held, release, scroll 20, drop"},
        // It is asked once its sum of squares is above 256, before the list; what it doesn't want scrolls.
        {"down 0 0, up", "drawn, release, click"},
        {"down 0 0, move 8 0, move 8 0, move 8 0, move 8 0, up", "drawn, release, click"},
        {"down 0 0, move 8 0, move 8 0, move 8 0, move 8 0, move 1 0, up", "drawn, drag 33 0, release"},
        {"down 0 0, move 0 20, move 0 5, up", "drawn, drag 0 20, release, scroll 20, scroll 5, drop"},
        {"down 0 0, move 17 0, move -17 0, up", "drawn, drag 17 0, release"},
        // A finger that creeps is left to the list before that.
        {"down 0 0, move 0 7, move 0 7, move 0 7, move 0 7, move 0 7, up", "drawn, release, scroll 7, drop"},
        // A disabled button lets the tap through, or takes it and does nothing; it can be dragged at.
        {"down 0 -100, up", "below, release, click"},
        {"down 40 -100, up", ""},
        {"down 40 -100, move 0 20, up", "scroll 20, drop"},
    }));

TEST_F(RouterTest, ATapEndsWhereItBegan) {
  auto trigger = addButton("a", {}, {}, {100, 100})->object()->get<EventTrigger>();
  trigger->dragOut.subscribe(trigger, [this] { note("out"); });
  trigger->dragEnd.subscribe(trigger, [this] { note("drag end"); });
  // The button reaches 50 to each side: 80 and 85 are outside and give one "out", and 5 is inside
  // again, so the press still ends in a click.
  play("down 0 0, move 80 0, move 5 0, move -80 0, up");
  EXPECT_EQ(takeLog(), "a, out, release, click");
  play("down 0 0, move 80 0, up");
  EXPECT_EQ(takeLog(), "a, out, release, drag end");

  play("down 0 0");
  // It covers the button while the finger rests on it. Without any movement the release alone must
  // find out that the button is no longer in front.
  addBox("dialog", {}, {}, {200, 200}, 5)->add<TouchArea>();
  play("up");
  EXPECT_EQ(takeLog(), "a, release, drag end");
}

TEST_F(RouterTest, WhatLiesInFrontIsTouched) {
  const auto add = [&](const char* name, int panelDepth, int depth) {
    auto panel = SceneObject::create("panel");
    panel->add<Panel>()->setDepth(panelDepth);
    auto box = addBox(name, panel, {}, {100, 100}, depth);
    box->add<TouchArea>();
    return box;
  };
  const auto touched = [&] {
    // The middle of the screen, where the boxes of this test are placed.
    auto object = router.objectAt({480, 360});
    return object ? object->name() : "";
  };
  // Depth 9 doesn't help it against "front", as the panel's depth counts before the widget's.
  add("high", 1, 9);
  auto front = add("front", 2, 0);
  auto behind = addBox("behind", front->parent(), {}, {100, 100}, -1);
  behind->add<TouchArea>();
  EXPECT_EQ(touched(), "front");

  // Drawn after the first camera, so its dialog comes first although that panel's depth is only 0.
  auto dialogs = addCamera(5);
  dialogs->layers = 1u << world.layer("dialogs");
  auto dialog = add("dialog", 0, 0);
  dialog->setLayer(world.layer("dialogs"));
  EXPECT_EQ(touched(), "dialog");
  dialog->setActive(false);
  EXPECT_EQ(touched(), "front");

  // Every way in which a thing lets touches through.
  front->get<TouchArea>()->shape = [](Vec2 point) { return point.x > 0; };
  // The finger is at x 0, which the shape leaves out, and the next in the same panel gets the
  // touch.
  EXPECT_EQ(touched(), "behind");
  behind->get<TouchArea>()->setEnabled(false);
  EXPECT_EQ(touched(), "high");
  front->get<TouchArea>()->shape = nullptr;
  front->parent()->get<Panel>()->setAlpha(0);
  EXPECT_EQ(touched(), "high");
  front->parent()->get<Panel>()->setAlpha(1);
  front->parent()->get<Panel>()->setClips(true);
  front->parent()->get<Panel>()->setClipSize({50, 50});
  // A window of 50 still holds the middle; moved by 40 it begins 15 away from it, and the whole
  // panel is passed by.
  EXPECT_EQ(touched(), "front");
  front->parent()->get<Panel>()->setClipOffset({40, 0});
  EXPECT_EQ(touched(), "high");
}

// Objects without widgets of their own lie as high as what they show, and children lie over their parents.
TEST_F(RouterTest, AButtonOnARowOfTheSameDepthIsInFront) {
  auto row = SceneObject::create("row");
  row->add<TouchArea>();
  // Spans -140 to 160 and holds the button, so it alone gives the row its area. It also gives the
  // row depth 3, the same as the button's, which leaves the choice to the tree.
  addBox("Background", row, {10, 0}, {300, 100}, 3);
  auto button = addBox("button", row, {100, 0}, {50, 50}, 3);
  button->add<TouchArea>();
  addBox("picture", {}, {}, {300, 100}, 2)->add<TouchArea>();
  EXPECT_EQ(router.objectAt({580, 360})->name(), "button");
  EXPECT_EQ(router.objectAt({480, 360})->name(), "row");
  EXPECT_EQ(row->get<TouchArea>()->area(), (Rect{-140, -50, 300, 100}));
}

TEST_F(RouterTest, EverythingMayGoInTheMiddleOfAPress) {
  const auto build = [&] {
    auto list = addBox("list", {}, {}, {400, 400});
    list->add<Scroller>()->stage = this;
    return addButton("a", list, {}, {100, 100}, 1);
  };
  const auto destroyIn = [](Event<> EventTrigger::*event) {
    return [=](Ref<UIButtonEx> button) {
      // The whole list goes, so the router loses the pressed object and those above it that it
      // would ask next, while it is still telling them.
      auto trigger = button->object()->get<EventTrigger>();
      (trigger.get()->*event).subscribe(trigger, [=] { button->object()->parent()->destroyAtOnce(); });
    };
  };
  const std::vector<std::function<void(Ref<UIButtonEx>)>> ways{
      destroyIn(&EventTrigger::press),
      destroyIn(&EventTrigger::release),
      destroyIn(&EventTrigger::click),
      destroyIn(&EventTrigger::hoverOver),
      destroyIn(&EventTrigger::hoverOut),
      destroyIn(&EventTrigger::dragOut),
      [](auto button) {
        button->dragStart = [=](Vec2) {
          button->object()->parent()->destroyAtOnce();
          // Claims the drag for a button that is already gone; the finger must still be led to its
          // end.
          return true;
        };
      },
      [](auto button) { button->longTap.subscribe(button, [=] { button->object()->setActive(false); }); }};
  // Each way meets a tap, a drag and a long press, so that the object vanishes at different points
  // of the router's walk, or not at all.
  for (auto& way : ways)
    for (const char* steps : {"down 0 0, up", "down 0 0, move 60 0, move 9 9, up", "down 0 0, wait 1, up"}) {
      auto button = build();
      auto list = button->object()->parent();
      way(button);
      play(steps);
      list->destroy();
      // A second press at the same place shows that nothing left over from the first disturbs it.
      play("down 0 0, up");
      EXPECT_FALSE(input.touchHeld());
    }
}

TEST_F(RouterTest, TheWheelTurnsTheNearestThatTakesIt) {
  auto pager = addBox("pager", {}, {}, {400, 400});
  auto list = addBox("list", pager, {}, {300, 300});
  pager->add<Scroller>()->stage = list->add<Scroller>()->stage = this;
  addButton("a", list, {}, {100, 100}, 1);
  for (const float steps : {1.f, -2.f}) {
    input.turnWheel({0, steps}, {480, 360});
    frame();
  }
  // The button in front doesn't take the wheel, so it climbs. The list takes the step of 1 and the
  // pager hears nothing; it lets -2 pass, and both note it.
  EXPECT_EQ(log, "list 1, list -2, pager -2");
}

TEST_F(RouterTest, EveryFingerHasAPressOfItsOwn) {
  input.multiTouch = true;
  addButton("a", {}, {-200, 0}, {100, 100});
  addButton("b", {}, {200, 0}, {100, 100});
  play("down -200 0");
  // Given in screen pixels, 480 + 200, while the scripts count from the middle.
  input.fingerDown(2, {680, 360});
  frame();
  input.fingerUp(2, {680, 360});
  frame();
  play("up");
  // `b` has its release and click while the first finger is still down on `a`, whose own tap is
  // not lost by it.
  EXPECT_EQ(log, "a, b, release, click, release, click");
}

}  // namespace
