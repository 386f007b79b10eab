/*
 * Checks what lies over the screens: which touches a fade holds back, by its layer and progress,
 * and the spark that a finger leaves. The fixture puts two equal buttons in the same place on
 * different layers, so the layer decides which one a fade covers.
 */
#include "ui/view/bsFadeManager.h"

#include "app/input/bsInputTouch.h"
#include "engine/touch/Input.h"
#include "engine/ui/Picture.h"
#include "tables/rows/EffUiTable.h"
#include "ui/Scenes_test.h"
#include "ui/view/cmnUIManager.h"
#include "ui/widgets/UICommonButton.h"
#include "ui/widgets/bsEffectUiManager.h"

namespace {

struct OverTheScreens : testing::Test, TestScenes {
  Driver& client = start();

  OverTheScreens() : TestScenes(bsScene::NULL_) {
    client.frames(5);
    place("screen", "Default");
    place("dialog", "Gui2DDialog");
  }
  // A button in the middle.
  void place(const char* name, const char* layer) {
    const auto object = SceneObject::create(name, cmnUIManager::Gui2d());
    object->add<Picture>()->setSize({100, 100});
    object->add<UICommonButton>();
    object->setLayer(World::get().layer(layer));
  }
};

}  // namespace

TEST_F(OverTheScreens, AFadeTakesTheTouchesBelowIt) {
  bsFadeManager& fade = *bsFadeManager::Instance();
  const auto dialog = World::get().find("dialog");
  const auto reached = [&] {
    // The dialog's button lies over the screen's, so it is shown for its own question and hidden
    // before the screen is asked.
    dialog->setActive(true);
    const bool isDialogReached = client.reaches("dialog");
    dialog->setActive(false);
    return std::pair(client.reaches("screen"), isDialogReached);
  };
  const auto finish = [&] { client.until([&] { return fade.IsFinish(); }); };
  EXPECT_EQ(reached(), std::pair(true, true));
  fade.Play(false), finish();
  EXPECT_EQ(reached(), std::pair(false, true));
  fade.Play(true);
  // The fade is still running after these frames, and it holds the touches until its end.
  client.frames(3);
  EXPECT_EQ(reached(), std::pair(false, true));
  finish();
  EXPECT_EQ(reached(), std::pair(true, true));
  fade.Play(false, 1, 0, true), finish();
  EXPECT_FALSE(reached().second);
  fade.Immediately(true);
  EXPECT_EQ(reached(), std::pair(true, true));
}

TEST_F(OverTheScreens, FingersLeaveAShortSpark) {
  bsInputTouch::CreateInstance();
  tables().EffUi.AddParam({.key = 1, .resID = 7, .scale = 1});
  addLayout(7, "UI/ui_tuch_01");
  bsEffectUiManager::CreateInstance();
  bsEffectUiManager::Instance()->Create();

  Input::get().fingerDown(1, {300, 200});
  client.frames();
  bsInputTouch::Instance()->Update();
  const auto spark = client.find("_gui2D/ui_tuch_01(Clone)");
  ASSERT_TRUE(spark);
  // World positions count from the middle of the screen, so the touch at (300, 200) gives (-180,
  // -160).
  EXPECT_EQ(spark->worldPosition().xy(), Vec2(300 - 480, 200 - 360));
  client.until([&] { return !spark; }, 60);
}
