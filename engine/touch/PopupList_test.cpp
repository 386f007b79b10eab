/*
 * Drives a popup list with simulated taps and with its setters, then compares the log with what
 * was expected. The fixture hangs a list 200 by 40 with three items into a window that clips, and
 * its `changed` handler notes the value and position. takeLog hands over the notes and starts
 * afresh, so each check sees only what came since the last one.
 */
#include "engine/touch/PopupList.h"

#include <gtest/gtest.h>

#include "engine/touch/TouchStage_test.h"

namespace {

struct PopupTest : testing::Test, TouchStage {
  Ref<SceneObject> window = SceneObject::create("window");
  Ref<PopupList> list;

  PopupTest() {
    auto panel = window->add<Panel>();
    panel->setClips(true);
    panel->setClipSize({300, 100});
    list = addBox("list", window, {0, 0}, {200, 40})->add<PopupList>();
    SceneObject::create("Label", list->object())->add<Label>();
    list->itemHeight = 40;
    list->changed.subscribe(
        list, [this](PopupList& which) { note(which.value() + " " + std::to_string(which.position())); });
    list->setItems({"one", "two", "three"});
  }
  std::string shown() { return list->object()->find("Label")->get<Label>()->text(); }
};

TEST_F(PopupTest, AChoiceIsToldWhoeverMadeIt) {
  EXPECT_EQ(shown(), "one");
  EXPECT_EQ(takeLog(), "");
  // Three calls, one note: the second finds the value already chosen, and position 3 lies behind
  // the last item.
  list->setPosition(1);
  list->setPosition(1);
  list->setPosition(3);
  EXPECT_EQ(takeLog(), "two 1");
  list->setValue("other");
  EXPECT_EQ(takeLog(), "other -1");
  // New items leave the value alone, so nothing is told, though its position goes from -1 to 0.
  list->setItems({"other"});
  EXPECT_EQ(takeLog(), "");
  EXPECT_EQ(list->position(), 0);
}

TEST_F(PopupTest, OpensOverEverything) {
  addBox("in front", {}, {0, -100}, {500, 500})->add<TouchArea>();
  addBox("panel", {}, {0, -100}, {500, 500})->add<TouchArea>();
  world.find("panel")->add<Panel>()->setDepth(50);
  // Both areas cover the list and would take the first tap. The panel's comes back once the list
  // is open, to show that the rows lie above depth 50 too.
  world.find("panel")->get<TouchArea>()->setEnabled(false);
  world.find("in front")->get<TouchArea>()->setEnabled(false);
  tap({0, 0});
  ASSERT_TRUE(list->isOpen());
  world.find("panel")->get<TouchArea>()->setEnabled(true);
  tap({0, -120});  // the third, outside the window
  EXPECT_EQ(takeLog(), "three 2");
  EXPECT_EQ(shown(), "three");
  EXPECT_FALSE(list->isOpen());
}

TEST_F(PopupTest, ATapOnTheChosenItemIsToldThoughNothingChanges) {
  list->picked.subscribe(list, [this] { note("picked"); });
  tap({0, 0});
  // Rows are 40 high and begin below the box, so their centres are at -40, -80 and -120. This is
  // the first, "one".
  tap({0, -40});
  EXPECT_EQ(takeLog(), "picked");
  EXPECT_FALSE(list->isOpen());
}

TEST_F(PopupTest, ATouchElsewhereClosesIt) {
  tap({0, 0});
  tap({300, 0});
  EXPECT_FALSE(list->isOpen());
  tap({0, 0});
  window->setActive(false);
  EXPECT_FALSE(list->isOpen());
  EXPECT_EQ(takeLog(), "");
}

TEST_F(PopupTest, OpensUpwardsAtTheLowerEnd) {
  // Three rows below the box would reach down to -440.
  window->setPosition({0, -300});
  tap({0, -300});
  tap({0, -260});  // the lowest, just above
  EXPECT_EQ(takeLog(), "three 2");
}

}  // namespace
