/*
 * Checks modals through a simulated player: what touches reach, where keys go and when callbacks
 * run. The fixture starts a scene and puts a button called "screen" behind the dialogs; whether it
 * can be reached shows if the cover is up. Window opens and closes with tweens, while Lock only
 * takes a place in the stack.
 */
#include "ui/dialog/UIModalBase.h"

#include "engine/content/Resources.h"
#include "engine/touch/Input.h"
#include "engine/touch/TextInput.h"
#include "ui/Scenes_test.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/view/cmnUIManager.h"

namespace {

struct Window : UIModalBase {};

// Keeps touches away from the screen while something goes on there.
struct Lock : UIModalBase {
  void OnCreate() override { Push(false); }
};

struct Modals : testing::Test, TestScenes {
  Ref<SceneObject> screen;

  Modals() : TestScenes(bsScene::NULL_) {
    // Gives the layout the id 1 that the tests pass to Create.
    addLayout(1, "UI/cmn_dialog_00");
    start().frames(2);
    Resources::get().makeBlankPictures();
    screen = Resources::get().layout("UI/parts/button")->clone(cmnUIManager::Cam2d());
    screen->setName("screen");
  }
};

}  // namespace

TEST_F(Modals, GoOnceAndTellWhenTheyHaveGone) {
  const auto window = UIModalBase::Create<Window>(1);
  client().frames(10);
  int gone = 0;
  const auto close = [&] { window->Close([&] { ++gone; }); };
  // Two calls in one frame and a third a frame later: only the first counts, so `gone` ends at 1,
  // not 3.
  close(), close();
  client().frames();
  close();
  EXPECT_EQ(gone, 0);
  EXPECT_FALSE(client().reaches("screen"));  // a second tap doesn't fall through
  client().until([&] { return !window; });
  EXPECT_EQ(gone, 1);
  client().frames(2);
  EXPECT_TRUE(client().reaches("screen"));
}

TEST_F(Modals, LeaveTheScreenAloneWhileSomebodyWantsThat) {
  int backs = 0;
  const Token wayBack = bs::App->PushApplicationBack([&] { ++backs; });
  Token first = UIDialogHolder::lockScreen();
  {
    const Token second = UIDialogHolder::lockScreen();
    EXPECT_FALSE(client().reaches("screen"));
  }
  // The second token was dropped at the brace, but the first still holds the screen.
  EXPECT_FALSE(client().reaches("screen"));
  client().back();
  EXPECT_EQ(backs, 0);
  first.drop();
  EXPECT_TRUE(client().reaches("screen"));
  client().back();
  EXPECT_EQ(backs, 1);
}

TEST_F(Modals, TakeTheKeyboardFromAFieldBehindThem) {
  const auto field = Resources::get().layout("UI/parts/input")->clone(cmnUIManager::Cam2d());
  field->setName("field");
  const auto input = field->get<TextInput>();
  int sent = 0;
  const Token sending = input->submitted.subscribe([&] { ++sent; });
  client().typeInto("field", "おは");
  // Two characters are typed and two are still being composed when the window appears. Put
  // deselects the field: the text keeps all four, while the "!" and the Return after it don't
  // arrive.
  Input::get().compose("よう", 2);
  client().frames(1);
  UIModalBase::Create<Window>(1);
  client().type("!");
  client().key("Return");
  EXPECT_EQ(input->text(), "おはよう");
  EXPECT_EQ(sent, 0);
}

TEST_F(Modals, MayStandOnTheScreenItself) {
  const auto lock = screen->add<Lock>();
  client().frames(2);
  EXPECT_FALSE(client().reaches("screen"));
  // Lock passes false to Push, so no blur is held.
  EXPECT_FALSE(UIModalBackground::Instance()->IsBlur());
  // Put after the lock, the window comes in front of it and its button isn't covered.
  const auto window = UIModalBase::Create<Window>(1);
  client().tap("DialogHolder/…/btn_dialog_c");
  window->Close();
  client().until([&] { return !window; });
  // The window's entry has gone, but the lock's remains and keeps the cover up.
  EXPECT_FALSE(client().reaches("screen"));
  // Removing the component drops its token, which empties the stack and lifts the cover.
  screen->remove(lock);
  client().frames(2);
  EXPECT_TRUE(client().reaches("screen"));
}
