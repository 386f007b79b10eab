/*
 * Checks the tutorials from outside: which pages appear, how far the step counter moves, which
 * flag bits reach the server and which features stay locked. The first group plays a whole game
 * and compares the server's 64 flag bits. The TutorialParts fixture puts short scripts in place of
 * the real ones, sets the counter by hand and records callbacks in the order they come. The
 * FeatureLocks tests move a player on by cleared missions, then read locks, button texts and the
 * unlock notice. Much of this runs over several frames, so a test waits with until, settle or
 * followUntil before it compares.
 */
#include "game/tutorial/gsTutorial.h"

#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/scene/bsSceneManager.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Log.h"
#include "game/Screens.h"
#include "game/missions/MissionProgress_test.h"
#include "game/units/mission/WayIntoBattle.h"
#include "protocol/Account.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tables/rows/TutorialAdvTable.h"
#include "tables/rows/TutorialFlowTable.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Pupil.h"
#include "tests/tools/Scripts.h"

namespace {

using namespace testing;
using Tutorial = Table::eIdTutorial;

// The one is widened before the shift, since bits above 31 are used here, such as 47, and an int
// couldn't hold them.
constexpr std::uint64_t flag(int bit) { return std::uint64_t{1} << bit; }

// Reads the server's own record through a change that alters nothing, so a report that hasn't
// arrived can't be mistaken for one that has.
std::uint64_t flagsOnTheServer(Playing& game) {
  std::uint64_t flags = 0;
  game.server().change(game.playerId(), [&](server::Call& call) { flags = call.player.tutorial_scene; });
  return flags;
}

bool isBlocked() {
  return UIDialogHolder::Instance()->object()->findInChildren("InvalidTap")->isActiveInTree();
}

// Puts a handler of its own on top, presses back and tells whether it was run. The token takes the
// handler off again on return, so that later checks start alike.
bool takesTheBackKey(Playing& game) {
  bool isHeard = false;
  const Token handler = bs::App->PushApplicationBack([&] { isHeard = true; });
  game.back();
  return isHeard;
}

// Has seen the pages of every screen, but has been told of no feature.
Prepare untold(Prepare player) {
  // The given preparation runs first, so its flags are overwritten here. One less than bit 32 sets
  // bits 0 to 31 and leaves 32 to 63 clear.
  return [=](server::Call& call) { player(call), call.player.tutorial_scene = flag(32) - 1; };
}

std::vector<int> lockedFeatures() {
  std::vector<int> locked;
  // TLF_MAX is itself a feature to be asked about, hence the comparison that includes it.
  for (int feature = 0; feature <= TLF_MAX; ++feature)
    if (gsTutorial::IsLock(feature)) locked.push_back(feature);
  return locked;
}

TEST(gsTutorial, AScreenExplainsItselfOnce) {
  Playing game(withUnseen(Newcomer, {Tutorial::eT_SBUnitPowerUp}), View::UIUnitEnhanceView);
  EXPECT_TRUE(isBlocked());
  game.look("tutorial/pages");
  Pupil(game).followUntil([] { return !gsTutorial::IsPlay(); });
  EXPECT_FALSE(isBlocked());
  // All 64 bits are set again: the one that withUnseen left clear has been reported, and no other
  // was lost on the way.
  EXPECT_EQ(flagsOnTheServer(game), ~std::uint64_t{0});

  // After a restart the client has just what the server kept, so an empty dialog shows that the
  // report was stored there.
  game.restartLoggedIn(View::UIUnitEnhanceView);
  EXPECT_EQ(game.dialog(), "");
}

TEST(gsTutorial, TheFirstSystemBlockIsExplainedOnce) {
  Playing game(withUnseen(Newcomer, {Tutorial::eT_SBSystemBlock}), View::UIGiftBoxView);
  gsTutorial::CheckToPlaySceneByTutorialInPass_SystemBlock();
  game.answer(Dialog::UNLOCK_SYSTEMBLOCK_NOTICE);
  // The second call comes after the notice was answered and must find its flag set.
  gsTutorial::CheckToPlaySceneByTutorialInPass_SystemBlock();
  game.settle();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_EQ(flagsOnTheServer(game), ~std::uint64_t{0});
}

TEST(gsTutorial, TheServerEndsWithAllFlagsThoughAReportIsLateOrLost) {
  Playing game([](server::Call& call) { Newcomer(call), call.player.tutorial_scene = flag(47); },
               View::UIGiftBoxView);
  // The reply is held back, so the first report stays under way while the next two flags are
  // raised.
  Token held = game.hold(endpoints::PlayerTutorial);
  gsTutorial::OnClearSky();
  // The server has already taken in the first flag here, though the client hasn't heard of it.
  game.until([&] { return flagsOnTheServer(game) != flag(47); }, 100'000);
  gsTutorial::YesReview();
  gsTutorial::NoReview();
  game.settle();
  // Still one request: what is raised while a report is under way waits for its reply.
  EXPECT_THAT(game.asked(endpoints::PlayerTutorial), SizeIs(1));

  held.drop();
  game.failNext(endpoints::PlayerTutorial,
                {.status = eStatusCodeTable::SC_Unauthorized});  // it is sent again
  game.until([] { return !gsTutorial::IsTrans(); });
  // One request for the first flag, one that fails and one that repeats it make three, so the two
  // flags that waited went out together.
  EXPECT_THAT(game.asked(endpoints::PlayerTutorial), SizeIs(3));
  EXPECT_EQ(flagsOnTheServer(game), flag(47) | flag(18) | flag(19) | flag(20));
}

TEST(gsTutorial, AReportThatWasGivenUpIsSentAtTheNextHomecoming) {
  Playing game(withUnseen(Newcomer, {Tutorial::eT_SBClearSky}), View::UIGiftBoxView);
  // Unlike the status in the test before, this one isn't followed by a new attempt at once; the
  // flag stays unreported until the player comes home.
  game.failNext(endpoints::PlayerTutorial, {.status = eStatusCodeTable::SC_StaminaShortage});
  gsTutorial::OnClearSky();
  Pupil(game).followUntil([] { return !gsTutorial::IsTrans(); });
  game.leave();
  // The bit must still be missing here, or the check after the homecoming would prove nothing.
  ASSERT_EQ(flagsOnTheServer(game), ~flag(Tutorial::eT_SBClearSky));

  Pupil(game).comeHome();
  game.until([&] { return game.view() == View::UIHomeView && !gsTutorial::IsTrans(); });
  EXPECT_EQ(flagsOnTheServer(game), ~std::uint64_t{0});
}

// Scripts take three frames, on a screen that knows no tutorial.
class TutorialParts : public Test {
 protected:
  // By now `game` has been built, so its player data and tables are there to be changed. The
  // scripts are replaced before a test can start one.
  TutorialParts() {
    gdUserData::General().SetTutorialScene(0);
    replaceScripts({{"TestWait", {3}}});
  }
  void replaceScripts(const StorySteps& steps) {
    for (const auto& row : gdTable::Instance()->TutorialAdv) writeScript(game, row.res_id, steps);
  }
  void check(int tutorialId) {
    // The id is captured by value, because the callback runs after this method has returned. The
    // order of `calledBack` is thus the order in which tutorials ended.
    gsTutorial::CheckToPlayFirstTutorialInPass(tutorialId, [=, this] { calledBack.push_back(tutorialId); });
  }
  static void setCounter(int step) { gdUserData::General().SetTutorialInit(step); }

  // Declared first, so it is there for the constructor's body and is destroyed after the list.
  Playing game{Newcomer, View::UIGiftBoxView};
  std::vector<int> calledBack;
};

TEST_F(TutorialParts, WaitInLineAndCallBackOnceEach) {
  setCounter(11);
  // The second 40 comes while the first is still in line and is dropped: six are asked for, five
  // call back.
  for (const int id : {30, 40, 31, 40, 41, 32}) check(id);
  EXPECT_FALSE(takesTheBackKey(game));
  game.until([] { return !gsTutorial::IsPlay(); });
  EXPECT_THAT(calledBack, ElementsAre(30, 40, 31, 41, 32));
  // The counter goes from 11 to 14, so not each of the five that ended moved it.
  EXPECT_EQ(Pupil::counter(), 14);
  EXPECT_TRUE(takesTheBackKey(game));
}

TEST_F(TutorialParts, TellTheirWriterWhichCommandMissesItsButton) {
  replaceScripts({{"TutorialSetButtonNameActive", {"btn_none", 1}}, {"TutorialSetButtonNoActive", {7, 1}}});
  setCounter(11);
  std::vector<std::string> traces;
  Log::setLevel(Log::Level::Debug);
  Log::setSink([&](Log::Level, std::string_view line) { traces.emplace_back(line); });
  // Declared after `traces`, so it is released before it. Otherwise the sink would go on writing
  // to a vector that is gone, as the game outlives this body.
  const Token quiet([] { Log::setSink({}), Log::setLevel(Log::Level::Warning); });
  check(30);
  game.until([] { return !gsTutorial::IsPlay(); });
  game.settle();
  // Other lines may come between these and the order is left open, hence a superset and not an
  // exact list.
  EXPECT_THAT(traces, IsSupersetOf({"onTutorialSetButtonNameActive:ボタンが存在しません。>>> btn_none",
                                    "onTutorialSetButtonNoActive:ボタンが存在しません。>>> No =7",
                                    "ScriptUpdateFrameProc() : success!", "status_code=200"}));
  EXPECT_THAT(traces, Contains(StartsWith("tutorial adv end. tutorialAdvId = ")));
}

TEST_F(TutorialParts, WhatThePlayerHasDoneWaitsForTheOneThatIsEnding) {
  setCounter(16);
  check(Tutorial::eT_1STZindu);
  // The first one is still playing when this step is reported. It has to be kept until that one
  // ends; 16 to 19 then counts all three steps.
  gsTutorial::UpdateFirstTutorialStep(Tutorial::eT_1STZinduExecution);
  check(Tutorial::eT_1STZinduResult);
  game.until([] { return !gsTutorial::IsPlay(); });
  EXPECT_EQ(Pupil::counter(), 19);

  // The counter is at 19 and this step isn't the next one, so reporting it must change nothing.
  gsTutorial::UpdateFirstTutorialStep(Tutorial::eT_1STEditParty1st);
  EXPECT_EQ(Pupil::counter(), 19) << "no step is skipped";
}

TEST_F(TutorialParts, OfTheBattleCanBeSkippedByWhoHasntComeSoFar) {
  setCounter(5);
  gsTutorial::BattleSkipFirstTutorial();
  EXPECT_EQ(Pupil::counter(), 11);
  bool isHeard = false;
  gsTutorial::SetCallback([&] { isHeard = true; });
  // While the first tutorial goes on, a screen's own pages are passed over, but the callback still
  // has to come, or the screen would wait for it.
  gsTutorial::CheckToPlaySceneByTutorialInPass(Tutorial::eT_SBGuild);
  EXPECT_TRUE(isHeard) << "no screen explains itself yet";
  gsTutorial::DecideToFinishFirstTutorial();
  // Skipping the battle moves 5 up to 11. Done again after the end it must not pull the counter
  // back to 11.
  gsTutorial::BattleSkipFirstTutorial();
  EXPECT_EQ(Pupil::counter(), gsTutorial::FirstTutorialLastStep);
}

TEST_F(TutorialParts, LeaveTheBlockerThatTheirCallbackPutsOn) {
  setCounter(11);
  gsTutorial::CheckToPlayFirstTutorialInPass(Tutorial::eT_1STAvatarTop,
                                             gsTutorial::InvalidTapInFirstTutorial);
  game.until([] { return !gsTutorial::IsPlay(); });
  // The end of a tutorial lifts its own blocker, as other tests show, so the callback must come
  // after that for this one to stay.
  EXPECT_TRUE(isBlocked());
}

TEST_F(TutorialParts, PassRowsThatShowNothing) {
  auto& flows = gdTable::Instance()->TutorialFlow;
  // Copies are altered and handed back, so the table's own rows aren't written to through the
  // pointers.
  auto pages = *flows.Item(4), script = *flows.Item(5);
  pages.dialog_id = 999, script.type = 7;
  flows.AddParams(std::vector{pages, script});
  setCounter(3);
  check(Tutorial::eT_1STCreateAvatarReview);
  game.until([] { return !gsTutorial::IsPlay(); });
  // From 3 to 5: the tutorial gets past both rows instead of waiting at one, and calls back once
  // at the end.
  EXPECT_EQ(Pupil::counter(), 5);
  EXPECT_THAT(calledBack, SizeIs(1));
}

TEST_F(TutorialParts, EndUnrecordedWithTheirScreenOrTheirScene) {
  // The script waits for something from outside that doesn't come, so the tutorial is still
  // playing when its screen or scene goes.
  replaceScripts({{"TutorialWaitExternalOperation"}});
  for (const auto [id, counter] :
       {std::pair{Tutorial::eT_1STEditPartyReview, 24}, {Tutorial::eT_1STAvatarTop, 11}}) {
    setCounter(counter);
    check(id);
    // A second one stands in line behind it. It has to go as well, without being started or called
    // back.
    check(Tutorial::eT_1STDokiDoki);
    game.settle();
    ASSERT_TRUE(gsTutorial::IsPlay());
    // With counter 24 another view is opened over the same scene; with 11 the whole scene is left.
    counter == 24 ? game.open(View::UINewsView) : game.leave();
    EXPECT_FALSE(gsTutorial::IsPlay() || isBlocked());
    EXPECT_EQ(Pupil::counter(), counter);
    EXPECT_THAT(calledBack, IsEmpty());
    EXPECT_TRUE(takesTheBackKey(game));
  }
}

TEST(FeatureLocks, OpenAsThePlayerGoesOn) {
  Playing game(InTheFirstTutorial(26));
  // Ten features are locked at first. Clearing up to 10021 opens 2, 4, 6 and 14 and leaves six.
  EXPECT_THAT(lockedFeatures(), ElementsAre(2, 3, 4, 5, 6, 8, 9, 10, 11, 14));
  game.change(untold(clearedUpTo(10021)));
  EXPECT_THAT(lockedFeatures(), ElementsAre(3, 5, 8, 9, 10, 11));
  // No feature has been marked as told, yet those open by now lead to neither a forced way home
  // nor a notice.
  EXPECT_FALSE(gsTutorial::ForcedTransitionResult2Home());
  gsTutorial::NoticeUnlockFunc();
  EXPECT_FALSE(gsTutorial::IsNotice());

  game.change(untold(clearedUpTo(10028)));
  EXPECT_THAT(lockedFeatures(), ElementsAre(TLF_ChangeCard));
  // The lock is worked out anew at each question, so a value changed in the player's data opens
  // the last feature at once.
  gdUserData::General().PlayMain.gvg_btl_play = 1;
  EXPECT_THAT(lockedFeatures(), IsEmpty());
}

TEST(FeatureLocks, SayOnTheirButtonsAfterWhichIslandTheyOpen) {
  Playing game(untold(clearedUpTo(10021)), View::UIHomeView);
  game.frames(15);
  EXPECT_EQ(game.text("btn_weapon"), "装備の作成 かざはな峠のあとで");
  game.look("tutorial/locked");
  game.tap("anchor/btn_menu");
  EXPECT_EQ(game.text("btn_icon_guid"), "ギルド あまおと沼のあとで");
  // An open feature's button has its name alone, without the island that the locked ones add.
  EXPECT_EQ(game.text("btn_icon_unit"), "パーティ");
  game.look("tutorial/locked_menu");
  game.back();
  game.open(View::UIAvatarView);
  game.tap("btn_auramemory");
  EXPECT_EQ(game.text("menu_auraememory/btn_04"), "チップの強化 あまおと沼のあとで");
  game.look("tutorial/locked_submenu");
}

TEST(FeatureLocks, TheMissionThatOpensSomeLeadsHomeToTheirNotice) {
  Fighting game(untold(clearedUpTo(10021)));
  // Looks the button up at each call, since the home view is left and opened again during the
  // test.
  const auto isOpen = [&] { return game.find("btn_weapon")->get<UICommonButton>()->isEnabled(); };
  game.open(View::UIHomeView);
  EXPECT_FALSE(isOpen());

  btl::BattlePrepare::selectMission(10022, 1);
  // The lambda captures nothing, so its coroutine doesn't depend on the lambda object, which is
  // gone after this statement.
  UIBase::ViewHolder()->run(
      []() -> Task<> { co_await WayIntoBattle::MissionStart(WayIntoBattle::Request(1, 1)); });
  game.until([] { return bsSceneManager::Instance()->Next == bsScene::BATTLE; }, Fighting::longest);
  btl::BattleData::IsAutoMode() = true;
  // Strong attacks for team 1 end the battle sooner, within the longest wait.
  for (btl::SBattleAvatar& fighter : btl::BattlePrepare::I().avatars)
    if (fighter.team() == 1) fighter.param.equipAttack = 50'000;
  // The speed is set again at each check, so it holds even if the battle sets its own in between.
  game.until([&] { return btl::BattleData::TimerSpeed = 20, game.view() == View::UISingleResultView; },
             Fighting::longest);
  Pupil(game).followUntil([&] {
    if (game.reaches("ui_single_result02(Clone)/btn_next/btn00_m"))
      game.tap("ui_single_result02(Clone)/btn_next/btn00_m");
    return game.view() != View::UISingleResultView;
  });
  EXPECT_EQ(game.view(), View::UIHomeView);

  game.settles = true;
  game.until([] { return gsTutorial::IsNotice(); });
  game.settle();
  game.look("tutorial/unlock_notice");
  game.answer({Dialog::UNLOCK_NOTICE, {"\n装備の作成\nイベントミッション\nおつかい\n"}});
  EXPECT_TRUE(isOpen());
  EXPECT_FALSE(gsTutorial::ForcedTransitionResult2Home());

  game.restartLoggedIn(View::UIHomeView);
  game.frames(60);
  EXPECT_EQ(game.dialog(), "");
  // Six were locked after 10021. The mission opened the three that the notice named, which leaves
  // these three.
  EXPECT_THAT(lockedFeatures(), ElementsAre(TLF_Inchip, TLF_ChangeCard, TLF_GuildHome));
}

}  // namespace
