/*
 * Plays taps and the back key against a screen, a dialog and the indicator, and reads from a log
 * who received them. Each opened layout has a button that covers everything and notes its name, so
 * the log tells which one lies on top. An empty log means that the indicator took both the tap and
 * the key.
 */
#include "ui/common/cmnNetworkIndicator.h"

#include <gtest/gtest.h>

#include "app/Device_test.h"
#include "app/bs.h"
#include "app/bsApplication.h"
#include "engine/content/Parts.h"
#include "engine/content/Resources.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Tweens.h"
#include "engine/touch/TouchStage_test.h"
#include "engine/touch/UIButtonEx.h"
#include "tables/gdTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/rows/M_Resource.h"
#include "ui/common/cmnUIUtility.h"

namespace {

// A screen and a dialog over it, each with a button in the middle that covers everything.
struct NetworkIndicator : testing::Test, TouchStage {
  Canvas canvas{960, 720};
  Tweens tweens;
  Resources resources{{"content"}};
  TestDevice device;
  Token backKey;

  NetworkIndicator() {
    gdTable::CreateInstance();
    // The indicator is created by this id, so the test needs its row and the layout from the
    // content folder.
    gdTable::Instance()->Resource.AddParam({Table::eM_Resource::connecting, 0, 0, "UI/connecting.xml"});
    camera->setLayers("Default Gui2D");
    // Dialogs have a camera of their own, as their layer is not among those of the first.
    addCamera(50)->setLayers("Gui2DDialog");
    bs::App = SceneObject::create("application")->add<bsApplication>();
    // Lies below the handler of the indicator, so "back" is noted only while that is gone.
    backKey = bs::App->PushApplicationBack([this] { note("back"); });
    open("screen", "Gui2D");
  }
  ~NetworkIndicator() { gdTable::DestroyInstance(); }

  Ref<SceneObject> open(const char* name, const char* layer) {
    auto object = SceneObject::create(name);
    object->add<Panel>()->setDepth(252);
    auto button = addBox(name, object, {}, {960, 720})->add<UIButtonEx>();
    button->click.subscribe(button, [this, name] { note(name); });
    object->setLayerOfTree(world.layer(layer));
    cmnUIUtility::BringToFront(object);
    return object;
  }
  std::string tapAndGoBack() {
    tap({});
    input.releaseBack();
    pass(0);
    return takeLog();
  }
  // Tweens are stepped by hand; without this the closing animation would never end.
  void pass(double seconds) {
    frame(seconds);
    tweens.step();
  }
  bool isShown() const { return bool(world.find("connecting(Clone)")); }
};

TEST_F(NetworkIndicator, TakesAllTouchesWhileSomebodyHoldsIt) {
  EXPECT_EQ(tapAndGoBack(), "screen, back");
  Token first = cmnNetworkIndicator::Display(), second = cmnNetworkIndicator::Display();
  EXPECT_EQ(tapAndGoBack(), "");
  first.drop();
  EXPECT_EQ(tapAndGoBack(), "");
  second.drop();
  EXPECT_FALSE(isShown());  // without ado, after so short a time
  EXPECT_EQ(tapAndGoBack(), "screen, back");

  first = cmnNetworkIndicator::Display();
  // Longer than the one second below which it goes at once, so now the animation has to run first.
  pass(1.5);
  first.drop();
  EXPECT_TRUE(isShown());
  for (int i = 0; i < 10; ++i) pass(0.1);
  EXPECT_FALSE(isShown());
}

TEST_F(NetworkIndicator, LetsTouchesThroughForWorkInTheBackground) {
  const Token poll = cmnNetworkIndicator::Display(false);
  EXPECT_TRUE(isShown());
  // The tap goes through, but the back key is still held.
  EXPECT_EQ(tapAndGoBack(), "screen");
  Token sale = cmnNetworkIndicator::Display();
  EXPECT_EQ(tapAndGoBack(), "");
  // The poll still holds it: only the touches are given back, and the indicator stays.
  sale.drop();
  EXPECT_EQ(tapAndGoBack(), "screen");
}

TEST_F(NetworkIndicator, LiesOverOpenDialogsAndBelowLaterOnes) {
  open("dialog", "Gui2DDialog");
  const Token busy = cmnNetworkIndicator::Display();
  EXPECT_EQ(tapAndGoBack(), "");
  // Opened while the indicator is shown, so it comes to lie over it; once it is destroyed, the
  // indicator takes the taps again.
  const auto question = open("question", "Gui2DDialog");
  EXPECT_EQ(tapAndGoBack(), "question");
  question->destroy();
  EXPECT_EQ(tapAndGoBack(), "");
}

TEST_F(NetworkIndicator, HoldersOfOneThatWasClosedDontHoldTheNext) {
  Token old = cmnNetworkIndicator::Display();
  cmnNetworkIndicator::ForceClose();
  pass(0);
  EXPECT_EQ(tapAndGoBack(), "screen, back");
  const Token busy = cmnNetworkIndicator::Display();
  // If this counted down the new indicator, it would vanish and the screen would get the tap.
  old.drop();
  EXPECT_EQ(tapAndGoBack(), "");
}

}  // namespace
