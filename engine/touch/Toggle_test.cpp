/*
 * Taps and sets three toggles of one group in a window, and reads from the log who changed and in
 * which order. The later tests clone the window, hide it, and add a mark and a disabled button.
 */
#include "engine/touch/Toggle.h"

#include <gtest/gtest.h>

#include "engine/touch/TouchStage_test.h"
#include "engine/touch/UIButtonEx.h"

namespace {

struct ToggleTest : testing::Test, TouchStage {
  Ref<SceneObject> window = SceneObject::create("window");
  Ref<Toggle> a = add("a", 0), b = add("b", 100), c = add("c", 200);

  Ref<Toggle> add(std::string name, float x) {
    auto toggle = addBox(name, window, {x, 0}, {50, 50})->add<Toggle>();
    toggle->group = 10;
    toggle->changed.subscribe(toggle, [=, this](bool on) { note(name + (on ? " on" : " off")); });
    return toggle;
  }
};

TEST_F(ToggleTest, OfAGroupOnlyOneIsOn) {
  tap({0, 0});
  tap({0, 0});  // stays on
  EXPECT_EQ(takeLog(), "a on");
  tap({100, 0});
  EXPECT_EQ(takeLog(), "a off, b on");
  b->setValue(true);  // no change
  EXPECT_EQ(takeLog(), "");
  c->setSilently(true);
  EXPECT_EQ(takeLog(), "");
  // Turned off by `c`, and as silently as `c` was turned on.
  EXPECT_FALSE(b->value());
  c->canBeNone = true;
  tap({200, 0});
  EXPECT_EQ(takeLog(), "c off");
  a->group = 0;
  tap({0, 0});
  tap({0, 0});
  EXPECT_EQ(takeLog(), "a on, a off");
}

TEST_F(ToggleTest, AGroupKeepsToItsWindow) {
  a->setValue(true);
  auto dialog = window->clone();
  // The clone keeps its group number, so only the layer parts the two windows.
  dialog->setLayerOfTree(world.layer("dialogs"));
  dialog->find("b")->get<Toggle>()->setValue(true);
  EXPECT_FALSE(dialog->find("a")->get<Toggle>()->value());
  EXPECT_TRUE(a->value());

  // Hidden, `b` looks for its group below the window alone, and the dialog's `b` stays on.
  window->setActive(false);
  b->setValue(true);
  EXPECT_FALSE(a->value());
  EXPECT_TRUE(dialog->find("b")->get<Toggle>()->value());
}

TEST_F(ToggleTest, ShowsItsMarkAndObeysItsButton) {
  auto mark = addBox("checkmark", a->object(), {}, {10, 10})->get<Picture>();
  a->setValue(false);
  a->setValue(true);
  EXPECT_EQ(mark->alpha(), 1);
  b->setValue(true);
  EXPECT_EQ(mark->alpha(), 0);
  a->object()->add<UIButtonEx>()->setEnabled(false);
  // `b` has turned `a` off, so a tap that got through would turn it on.
  tap({0, 0});
  EXPECT_FALSE(a->value());
}

}  // namespace
