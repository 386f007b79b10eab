/*
 * Plays touches on buttons and compares the log of the callbacks they set off, in order.
 */
#include "ui/widgets/UICommonButton.h"

#include <gtest/gtest.h>

#include "engine/touch/TouchStage_test.h"
#include "ui/widgets/UICommonButton_DragStart.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

struct Buttons : testing::Test, TouchStage {
  Ref<UICommonButton_DragStart> button =
      addBox("button", {}, {}, {100, 100})->add<UICommonButton_DragStart>();

  Buttons() {
    button->SetCallback([this] { note("tap"); });
    button->SetCallbackTutorialTap([this] { note("tutorial"); });
  }
  std::string after(std::string_view steps) {
    play(steps);
    return takeLog();
  }
};

}  // namespace

TEST_F(Buttons, GiveOneThingForEachPress) {
  // The drag ends inside the box, which is 100 wide, so without a drag callback it still counts as
  // a tap.
  constexpr auto tap = "down 0 0, up", hold = "down 0 0, wait 1, up", drag = "down 0 0, move 30 0, up";
  EXPECT_EQ(after(tap), "tap, tutorial");
  EXPECT_EQ(after(hold), "tap, tutorial");

  button->SetCallbackLongTap([this] { note("long tap"); });
  button->SetCallbackDragStart([this](Vec2 way) {
    note("drag " + printNumber(way.x));
    return true;
  });
  EXPECT_EQ(after(tap), "tap, tutorial");
  EXPECT_EQ(after(hold), "long tap");
  EXPECT_EQ(after(drag), "drag 30, tutorial");

  // Empty callbacks must give the press back to the tap, not swallow it.
  button->SetCallbackLongTap({});
  button->SetCallbackDragStart({});
  EXPECT_EQ(after(hold), "tap, tutorial");
  EXPECT_EQ(after(drag), "tap, tutorial");

  button->setEnabled(false);
  EXPECT_FALSE(button->isEnabled());
  EXPECT_EQ(after(tap), "");
}

TEST_F(Buttons, KeepTheirDistanceInTimeForAllTogether) {
  const auto other = addBox("other", {}, {200, 0}, {100, 100})->add<UICommonButton>();
  other->SetCallback([this] { note("other"); });
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0.5f;
  bsExclusiveOnClickMan::Reset();
  // The second press is on another button but comes at once, within the 0.5 seconds that all
  // buttons share, so it is lost.
  EXPECT_EQ(after("down 0 0, up, down 200 0, up"), "tap, tutorial");
  bsExclusiveOnClickMan::Reset();
  // Waiting exactly 0.5 seconds is enough.
  EXPECT_EQ(after("down 200 0, up, wait 0.5, down 200 0, up"), "other, other");
  // Static, so it outlives this test and would hold back quick taps in others.
  bsExclusiveOnClickMan::OnClickExclusiveTime = 0;
}
