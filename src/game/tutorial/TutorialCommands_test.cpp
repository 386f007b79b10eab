/*
 * Plays a tutorial story from start to end in one test, and in the others calls the script
 * commands one by one, without a script around them. Caller holds the last command with its values
 * and a retry count, so a test can start a wait, let frames pass and ask again. What the commands
 * did is then read from the buttons, views and battle state of the simulated game. A wait has to
 * be started before the event it waits for, and several tests depend on that order.
 */
#include "game/tutorial/TutorialCommands.h"

#include <gmock/gmock.h>

#include <cstring>

#include "game/Screens.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "game/story/gsAdv.h"
#include "game/tutorial/TutorialWidgets.h"
#include "game/tutorial/gsTutorial.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Pupil.h"
#include "tests/tools/Scripts.h"
#include "ui/view/cmnUIManager.h"

namespace {

using namespace btl;
using namespace testing;

// Calls commands as a script would: the same one again with `again`.
class Caller {
 public:
  struct Value {
    Value(std::int32_t number) : bytes(4) { std::memcpy(bytes.data(), &number, 4); }
    // The rest of the 256 bytes is filled with zeros, which also end the text: "btn_allget" takes
    // 10 bytes and 246 zeros follow. A text of 256 characters or more is cut and has no ending
    // zero.
    Value(const char* text) : kind(qk::QTID_STR256), bytes(text, text + std::strlen(text)) {
      bytes.resize(256);
    }
    qk::TypeId kind = qk::QTID_INT32;
    Bytes bytes;
  };

  // Setting the retries to 0 makes this a first call, even for the command that was called last.
  qk::CommandResult operator()(qk::Sysfunc_d command, std::vector<Value> values = {}) {
    command_ = command, values_ = std::move(values), retries_ = 0;
    return again();
  }
  qk::CommandResult again() {
    std::vector<qk::ValueInfo> arguments;
    for (const Value& value : values_) arguments.push_back({value.kind, value.bytes});
    // The command sees the count from before the increment: 0 on the first call, then 1, 2 and so
    // on.
    qk::Call call{engine, arguments, result_, retries_++};
    return command_(call);
  }
  // Asking is itself a retry of the command, so it can change what the command remembers.
  bool isDone() { return again() == qk::CMD_NEXT; }
  bool endsWithin(Playing& game, int frames) {
    // Frames run before each check, so 60 allows up to 60 retries, and 0 returns false without
    // asking.
    while (frames-- > 0)
      if (game.frames(), isDone()) return true;
    return false;
  }

  // Each Caller has an engine of its own, open to the tests so that they can call Recover on it.
  TutorialEngine engine{{}};

 private:
  qk::Sysfunc_d command_ = nullptr;
  std::vector<Value> values_;
  std::array<std::uint8_t, qk::SCR_RETVAL_SIZE> result_{};
  int retries_ = 0;
};

TEST(TutorialCommands, ShowEveryWidgetAndLeaveNothingBehind) {
  Playing game(Veteran, View::UIHomeView);
  const Running script = Tasks::get().run([]() -> Task<> {
    gsAdv adv;
    adv.Initialize(Resource::resource_test_tutorial_bbq);
    co_await adv.Play();
  });
  Pupil pupil(game);
  std::vector<float> turns;
  pupil.onLed = [&](const std::string&) {
    // Only a message that waits for a tap is recorded; the other calls pass without a picture.
    if (!cmnUIManager::Cam2d()->getInChildren<UITutorialWindow>()->IsUnread()) return;
    game.frames(8);
    // The size is taken before the new turn is added, so the pictures are numbered from 0.
    game.look(formatText("tutorial/widgets_{0}", turns.size()));
    turns.push_back(
        cmnUIManager::Cam2d()->getInChildren<UITutorialArrow>()->object()->find("Sprite")->turn());
  };
  pupil.followUntil([&] { return script.finished(); });
  // 180, 0, 270 and 90 are the arrow's turns for up, down, left and right. A direction outside
  // these leaves the last turn as it was.
  EXPECT_THAT(turns, ElementsAre(180, 0, 270, 90, 90));
  // Arrow, hand and window share this base class, so one lookup covers them all.
  EXPECT_FALSE(cmnUIManager::Gui2d()->getInChildren<UITutorialWidget>());

  UIDialogHolder::Instance()->SetInvalidTap(true);
  UIDialogHolder::Open(Dialog::GENERIC_OK);
  game.answer(Dialog::GENERIC_OK);  // the blocker is under the dialogs again
}

TEST(TutorialCommands, WaitForAButtonThatComesLaterAndForAViewThatStillChanges) {
  Playing game(Veteran, View::UIHomeView);
  Caller call;
  call(onTutorialCreateButtonList);
  ASSERT_TRUE(UIBase::ViewHolder()->ChangeView(View::UINewsView));
  game.frames(2);
  // Two frames after ChangeView the news view is still coming in, so the command has to ask for a
  // retry instead of failing.
  EXPECT_EQ(call(onTutorialChangeView, {"UIGiftBoxView"}), qk::CMD_BREAK_RETRY);
  EXPECT_TRUE(call.endsWithin(game, 60));

  call(onTutorialWaitButtonName, {"btn_allget"});
  // Time alone must not end this wait; only the tap below does.
  EXPECT_FALSE(call.endsWithin(game, 60));
  game.tap("btn_allget");
  EXPECT_TRUE(call.isDone());
  game.answer(Playing::No);

  game.tap("btn_allget");
  game.answer(Playing::No);
  call(onTutorialWaitButtonName, {"btn_allget"});
  EXPECT_FALSE(call.isDone()) << "an earlier tap doesn't count";

  // A value left over from before the wait must not count, so the first call has to discard it.
  // Only the one set during the wait ends it.
  gsTutorial::AdvNext = true;
  call(onTutorialWaitExternalOperation);
  EXPECT_FALSE(call.isDone());
  gsTutorial::AdvNext = true;
  EXPECT_TRUE(call.isDone());
}

TEST(TutorialCommands, AFailedRunGivesTheScreenBackAsItWas) {
  Playing game(Veteran, View::UIUnitTopView);
  const auto isEnabled = [&](const char* name) {
    return game.find(name)->get<UICommonButton>()->isEnabled();
  };
  // Disabled before the button list is made, to show that Recover restores what each button was
  // and doesn't simply enable them all.
  game.find("btn_unit_01")->get<UICommonButton>()->setEnabled(false);
  {
    Caller call;
    call(onTutorialCreateButtonList);
    call(onTutorialSetAllButtonActive, {0});
    call(onTutorialSetButtonNameActive, {"btn_top/btn_unit_00", 1});
    call(onTutorialInvalidScreenTap, {1});
    call(onTutorialWaitButtonName, {"btn_unit_00"});
    EXPECT_TRUE(isEnabled("btn_unit_00") && !isEnabled("party_list_btn"));
    // There is no battle on this view, so the command fails, as one in a broken script would.
    EXPECT_EQ(call(onTutorialBattle_SetAura, {10}), qk::CMD_FAIL);
    call.engine.Recover();
  }
  EXPECT_TRUE(isEnabled("party_list_btn") && !isEnabled("btn_unit_01"));
  // The tap gets through only if Recover has also lifted the block set by
  // onTutorialInvalidScreenTap.
  game.tap("btn_unit_00");
  EXPECT_EQ(game.view(), View::UIUnitListView);
}

TEST(TutorialCommands, SteerABattleAndHearOfIt) {
  Fighting game;
  writeScript(game, Resource::tu1st_battle_adv1_bbq, {});  // its story
  game.start(2);
  const auto ours = [](int place) {
    return InGame::CM->GetAvatarIDFromPlaceIdx(place, BattleData::UserTeamID);
  };
  // A Caller remembers one command, so a second one is needed to keep a wait open while other
  // commands are given.
  Caller call, waiting;
  call(onTutorialBattle_SetAI, {0});
  call(onTutorialBattle_SetTimer, {0});
  waiting(onTutorialBattle_WaitTurn, {0});
  EXPECT_FALSE(waiting.endsWithin(game, 90));

  waiting(onTutorialBattle_WaitSelectTarget, {0});
  EXPECT_FALSE(waiting.isDone());
  game.tap("chara_collision0");
  EXPECT_TRUE(waiting.isDone());

  EXPECT_EQ(waiting(onTutorialBattle_WaitCharaChange, {2}), qk::CMD_BREAK_RETRY);
  call(onTutorialBattle_SetChara, {2});
  EXPECT_TRUE(waiting.isDone());
  // Acts on the fighter chosen above, the one at place 2, who is then the fallen one in the next
  // command.
  call(onTutorialBattle_SetHP, {0});
  game.frames();
  // A command for a fighter who can't act must let the script go on, or the lesson would stop
  // there for good.
  EXPECT_EQ(call(onTutorialBattle_Command, {0, 2, 1, 0, 0, 0}), qk::CMD_NEXT) << "fallen";
  EXPECT_EQ(call(onTutorialBattle_Command, {1, 9, 0, 0, 0, 0}), qk::CMD_NEXT) << "missing";
  EXPECT_EQ(call(onTutorialBattle_WaitCommandDone, {0, 2}), qk::CMD_NEXT);

  // Begun before the command is given, so that its arrival on the stack falls within the wait.
  waiting(onTutorialBattle_WaitCommandLine, {0, 1});
  EXPECT_EQ(call(onTutorialBattle_Command, {0, 1, 1, 0, 1, 0}), qk::CMD_NEXT);
  EXPECT_TRUE(waiting.endsWithin(game, 90));
  EXPECT_TRUE(InGame::StackManager->ThereIsCommand(ours(1)));
  EXPECT_EQ(call(onTutorialBattle_WaitAllInput), qk::CMD_BREAK_RETRY);

  const auto mark = game.find("btn_attack")->add<BattleTutorialButton>();
  call.engine.Recover();
  EXPECT_TRUE(mark->IsScriptEnabled && InGame::Game->IsEnemyAIEnabled);
  const int turn = BattleData::Turn;
  // The number is counted from the current turn: started in turn 3, the wait ends in turn 5.
  call(onTutorialBattle_WaitTurn, {2});
  waiting(onTutorialBattle_WaitCommandDone, {0, 1});
  EXPECT_TRUE(call.endsWithin(game, 600));
  EXPECT_EQ(BattleData::Turn, turn + 2);
  EXPECT_TRUE(waiting.endsWithin(game, 1200));
}

}  // namespace
