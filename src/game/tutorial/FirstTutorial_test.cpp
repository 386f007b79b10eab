/*
 * Plays the first tutorial in a running game against the test's own server, and checks what the
 * screen shows as well as what the server has stored. A test prepares a player at some step, lets
 * a Pupil follow the lesson until a counter, view or dialog is reached, and then reads the player
 * back. The progress exists twice: Pupil::counter() tells the game's side and tutorial_init the
 * server's, so a test that jumps to a step has to think of both. Conditions are waited for in the
 * order of the lesson, since each check belongs to one moment of it.
 */
#include <gmock/gmock.h>

#include "app/device/UUID.h"
#include "assets/bundles/Download.h"
#include "data/gdParty.h"
#include "data/gdUserGeneral.h"
#include "engine/ui/Camera.h"
#include "game/Screens.h"
#include "game/battle/hud/BattleUI.h"
#include "game/download/Host_test.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Avatar.h"
#include "protocol/Home.h"
#include "protocol/Mission.h"
#include "protocol/MissionStart.h"
#include "server/Call.h"
#include "server/Rewards.h"
#include "tables/ids/eIdTutorial.h"
#include "tables/ids/eSoundBGMTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Fighting.h"
#include "tests/tools/Pupil.h"
#include "ui/view/bsFadeManager.h"
#include "ui/view/cmnUIManager.h"

namespace {

using namespace testing;
using btl::InGame;

// Through the title, so that the device has the first download and nothing more.
void startOnANewDevice(Playing& game, const Prepare& player) {
  // The player is added under this device's identifier and prepared before the title is tapped, so
  // that the game begins with the progress the test wants.
  game.server().change(game.server().addPlayer(UUID::Identifier(), "ナギ"), player);
  passCaution(game);
  game.tap("btn_title01");
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  game.until([] { return bsSceneManager::Instance()->Current == bsScene::HOME; }, 3000);
}

// Uses change() only to get at the call: the lambda copies the player out and alters nothing. The
// result is a snapshot, to be fetched again once the game has gone on.
server::Player onTheServer(Playing& game) {
  server::Player player;
  game.server().change(game.playerId(), [&](server::Call& call) { player = call.player; });
  return player;
}

// Looks at each message once, and tries all that it isn't asked to do.
void beCurious(Playing& game, Pupil& pupil, const std::string& name) {
  // The count and the last message live in the mutable lambda, from one call to the next. The name
  // is copied because beCurious has returned by the time of the first message, while the game is
  // held by reference and must outlive the callback.
  pupil.onLed = [&game, name, count = 0, last = std::string()](const std::string& message) mutable {
    // exchange stores the new message and hands back the former one, so a message that is led
    // through in several calls is tried once. One that returns after another counts as new.
    if (std::exchange(last, message) == message) return;
    // A screen may still be fetching its pictures.
    game.until([&] { return game.dialog().empty() || game.find("ui_avatar_submenu"); });
    const std::string dialog = game.dialog();
    // The count is raised before it is used: the first picture of "battle" is tutorial/battle_01.
    game.look(formatText("tutorial/{0}_{1:D2}", name, ++count));
    const int view = game.view();
    game.back();
    // The header is pressed only if neither background of the window can be reached. The places
    // are given in the 2D camera's space and have to be turned into screen points first.
    if (!game.reaches("bg_window_under") && !game.reaches("bg_window_upper"))
      for (const Vec2 ofAHeader : {Vec2{-440, 320}, Vec2{276, 320}, Vec2{356, 320}, Vec2{436, 320}})
        game.press(cmnUIManager::Cam2d()->get<Camera>()->toScreen({ofAHeader, 0}));
    // A wrong reaction needs some frames to show, so the comparison with the view and dialog from
    // before waits for them.
    game.frames(10);
    EXPECT_EQ(game.view(), view);
    EXPECT_EQ(game.dialog(), dialog);
    EXPECT_FALSE(InGame::IsInBattle() && btl::BattleData::IsAutoMode());
  };
}

TEST(FirstTutorial, LeadsThroughStoryBattleAndResult) {
  Playing game;
  startOnANewDevice(game, InTheFirstTutorial(5));
  TestHost host(game);
  Pupil pupil(game);
  beCurious(game, pupil, "battle");
  // Only the gain is checked at the end, so the amount before the battle has to be read here,
  // ahead of the first step.
  const auto dovinBefore = onTheServer(game).u_status.dovin;
  pupil.followUntil([] { return Pupil::counter() == 6; });
  pupil.followUntil([] { return Pupil::counter() == 7; });
  EXPECT_FALSE(game.reaches("btn_auto"));
  // The counter alone doesn't say that the pages are on the screen, hence the second condition
  // before the picture is taken.
  pupil.followUntil([&] { return Pupil::counter() == 8 && !game.dialog().empty(); });
  game.look("tutorial/battle_pages");
  EXPECT_FALSE(bsFadeManager::Instance()->Cover()->IsCovered()) << "the stage lies behind them";
  EXPECT_EQ(gsSound::BgmId(), Table::eSoundBGMTable::BGM002_HOME) << "the story's music goes on";
  pupil.followUntil([] { return Pupil::counter() == 9; });
  EXPECT_EQ(Fighting::result().clearWave, 2);
  // The server is read next, so the counter isn't enough: gsTutorial must also have stopped
  // reporting IsTrans.
  pupil.followUntil([] { return Pupil::counter() == 11 && !gsTutorial::IsTrans(); });

  const server::Player player = onTheServer(game);
  EXPECT_EQ(player.tutorial_init, 11);
  EXPECT_GT(player.u_avatar.at(0).lv, 1);
  EXPECT_EQ(player.u_status.dovin, dovinBefore + 100);
  EXPECT_THAT(player.u_skill_block, SizeIs(2));
  game.until([&] { return game.view() == View::UIAvatarView; });
  EXPECT_EQ(host.fetched(), 0u) << "a download would hold up the lesson";
}

TEST(FirstTutorial, LeadsThroughTheAuraMemoryAndTheFirstDraw) {
  Playing game;
  startOnANewDevice(game, InTheFirstTutorial(11));
  TestHost host(game);
  Pupil pupil(game);
  beCurious(game, pupil, "draw");
  pupil.followUntil([] { return Pupil::counter() == 22 && !gsTutorial::IsTrans(); }, 5000);

  server::Player player = onTheServer(game);
  EXPECT_EQ(player.tutorial_init, 22);
  // ElementsAre asks for exactly one position on the board, and for block 101 in it.
  EXPECT_THAT(player.u_avatar.at(0).u_skillblock_position,
              ElementsAre(Field(&bsNetResCommonSkillBlockPosition::skillblock_id, 101)));
  EXPECT_TRUE(server::find(player.u_unit, 6));
  EXPECT_EQ(player.u_status.free_dia, 50u);
  EXPECT_EQ(host.fetched(), 0u) << "a download would hold up the draw";
}

TEST(FirstTutorial, GoesOnWhenTheSubmenuIsTappedAsSoonAsItCanBe) {
  Playing game(InTheFirstTutorial(11));
  Pupil pupil(game);
  pupil.comeHome();
  // This condition also acts: whenever it is asked, it taps the submenu's button if a tap can
  // reach it, and so gets ahead of the Pupil. The lesson must arrive at 12 all the same.
  const auto hurry = [&] {
    if (game.reaches("menu_auraememory/btn_00")) game.tap("menu_auraememory/btn_00");
    return Pupil::counter() == 12;
  };
  pupil.followUntil(hurry, 900);
}

// A poll's reply is lost just before a lesson begins, and again at the first tap that it asks for.
TEST(FirstTutorial, LeavesThePupilTheAnswerToTheNetwork) {
  for (const bool byTheBackKey : {false, true}) {
    Playing game(Newcomer, View::UIUnitTopView);
    game.tap("party_00/unit_window_3");
    game.change([](server::Call& call) { call.player.tutorial_init = 22; });
    Pupil pupil(game);
    // In the first round the network's dialog is up before the lesson starts; in the second the
    // lesson is there already and the dialog comes over it.
    for (const bool isBefore : {true, false}) {
      // The reply is held from before the poll is made, so that it can't slip through in the two
      // frames that follow.
      Token lost = game.hold(endpoints::BaseInterval);
      const netSeqBaseInterval poll(nullptr);
      game.frames(2);
      if (!isBefore) pupil.step();
      game.pass(TimeSpan::seconds(61));
      game.until([&] { return !game.dialog().empty(); });
      if (isBefore) gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STSelectUnit);
      game.frames(60);
      EXPECT_TRUE(game.find("tutorial_hand(Clone)")->isActiveInTree());
      // The hold has to end before the dialog is answered, or the poll could not finish
      // afterwards.
      lost.drop();
      byTheBackKey ? game.back() : game.tap("btn_dialog_c");
      game.until([&] { return poll.IsFinish(); });
    }
    pupil.followUntil([] { return Pupil::counter() == 23; });
  }
}

TEST(FirstTutorial, TeachesTheBoardAgainAfterARestartThoughItsBlockWasSaved) {
  Playing game(InTheFirstTutorial(11));
  Pupil pupil(game);
  for (const int saves : {1, 2}) {
    if (saves == 2) game.restartLoggedIn();
    pupil.comeHome();
    // Seeing 12 again proves that the lesson went back. Without this wait, a counter still at 14
    // after the restart would satisfy the next one at once.
    pupil.followUntil([] { return Pupil::counter() == 12; }, 900);
    pupil.followUntil([] { return Pupil::counter() == 14 && !gsTutorial::IsTrans(); }, 900);
    // The requests of both rounds are counted together: one after the first, two after the
    // restart, as the board is saved anew.
    EXPECT_THAT(game.asked(endpoints::AmEdit), SizeIs(saves));
  }
}

TEST(FirstTutorial, LeadsThroughThePartyAndTheSecondDownloadToHome) {
  Playing game;
  startOnANewDevice(game, [](server::Call& call) {
    // The lessons before 21 aren't played here, so unit 6, which must end up third in the party,
    // is given by hand.
    InTheFirstTutorial(21)(call);
    give(call, {.type = RewardKind::eUnit, .value = 6, .num = 1});
  });
  Pupil pupil(game);
  beCurious(game, pupil, "party");
  pupil.followUntil([&] { return Pupil::counter() == 25 && game.dialog() != ""; });
  game.frames(30);
  game.look("tutorial/home");

  // Refuses one request only, so that the download first ends in the dialog that offers another
  // try and then succeeds.
  game.failNext(endpoints::BaseDate, {.status = eStatusCodeTable::SC_StaminaShortage});
  pupil.followUntil([&] { return game.view() == View::UITutorialDownloadView && game.dialog() != ""; });
  game.settle();
  game.look("tutorial/download");
  // The server already has 30 while the download is still being offered; it doesn't wait for the
  // files.
  EXPECT_EQ(onTheServer(game).tutorial_init, 30);
  game.answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
  game.frames(10);
  game.back();
  pupil.followUntil([&] { return game.dialog().find("もう一度") != std::string::npos; });
  EXPECT_EQ(game.view(), View::UITutorialDownloadView);
  pupil.followUntil([&] { return game.view() == View::UIHomeView; });
  game.settle();

  EXPECT_TRUE(Download::missing(Table::eM_AssetbundleAttr::SECOND_DOWNLOAD).empty());
  EXPECT_THAT(gdParty(onTheServer(game).u_party.at(0)).unit_id, ElementsAre(1, 2, 6, 11));
  EXPECT_TRUE(game.reaches("anchor/btn_menu"));
}

// Over any screen, as they point at nothing. The last one is still talking when the game ends.
TEST(FirstTutorial, PlaysThePartsThatOnlyTalk) {
  Playing game(Newcomer, View::UIAvatarView);
  Pupil pupil(game);
  beCurious(game, pupil, "avatar");
  // The step is set on both sides, as the parts are started directly and not by way of the steps
  // before them.
  gdUserData::General().SetTutorialInit(2);
  game.change([](server::Call& call) { call.player.tutorial_init = 2; });
  gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STCreateAvatar);
  gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STCreateAvatarReview);
  pupil.followUntil([] { return !gsTutorial::IsPlay(); });
  EXPECT_EQ(onTheServer(game).tutorial_init, 5);
  EXPECT_TRUE(game.reaches("avatar_left/btn_equip"));

  gdUserData::General().SetTutorialInit(2);
  gsTutorial::CheckToPlayFirstTutorialInPass(Table::eIdTutorial::eT_1STCreateAvatar);
  game.until([&] { return game.reaches("bg_window_under"); });
}

TEST(FirstTutorial, GoesOnAfterARestartWhereItCan) {
  constexpr int battle = 0;
  // Each row holds for all steps from "from" to "to". With {15, 17, "avatar", UIZinduTop, 16},
  // resuming at 15, 16 or 17 leads to UIZinduTop and leaves the counter at 16. Steps may stand in
  // several rows: at 8 a player without the block goes back to the battle and 5, one with it goes
  // on at 11.
  const struct {
    int from, to;
    std::string_view has;
    int view, counter;  // -1: it stays
  } cases[] = {
      {0, 0, "", View::UIAvatarView, 0},
      {1, 3, "", View::UIAvatarView, 1},
      {1, 9, "avatar", battle, 5},
      {8, 14, "avatar, block", View::UIAvatarView, 11},
      {15, 17, "avatar", View::UIZinduTop, 16},
      {18, 22, "avatar", View::UIUnitTopView, 21},
      {23, 25, "avatar", View::UIHomeView, 25},
      {26, 26, "avatar", View::UITutorialDownloadView, 26},
      {4, 9, "avatar, result", View::UISingleResultView, -1},
  };
  Playing game(InTheFirstTutorial(3));
  for (const auto& [from, to, has, view, counter] : cases) {
    const auto owns = [has](const char* what) { return has.find(what) != has.npos; };
    game.change([&](server::Call& call) {
      InTheFirstTutorial(owns("avatar") ? 3 : 0)(call);
      // All rows share one game, so blocks from an earlier row must go before this row's own is
      // given.
      call.player.u_skill_block.clear();
      if (owns("block")) give(call, {.type = RewardKind::eSkillBlock, .value = 101, .num = 1});
    });
    for (int step = from; step <= to; ++step) {
      // Resume moves the counter, so it is set afresh for each step.
      gdUserData::General().SetTutorialInit(step);
      EXPECT_EQ(gsTutorial::Resume(owns("result") ? View::UISingleResultView : View::UIHomeView), view)
          << step;
      EXPECT_EQ(Pupil::counter(), counter < 0 ? step : counter) << step;
      UIDialogHolder::Instance()->object()->destroyAtOnce();  // and with it the way into the battle
    }
  }

  gdUserData::General().SetTutorialInit(28);
  EXPECT_EQ(gsTutorial::Resume(View::UIHomeView), std::nullopt);
  EXPECT_EQ(Pupil::counter(), 30);

  // With the scene at 2, step 12 leads to the download instead of back into a lesson, and nothing
  // stays locked.
  gdUserData::General().SetTutorialInit(12);
  gdUserData::General().SetTutorialScene(2);
  EXPECT_EQ(gsTutorial::Resume(View::UIHomeView), View::UITutorialDownloadView);
  game.settle();
  EXPECT_EQ(onTheServer(game).tutorial_init, 30);
  for (int feature = 0; feature < TLF_MAX; ++feature) EXPECT_FALSE(gsTutorial::IsLock(feature));
}

TEST(FirstTutorial, TriesItsBattleAgainUntilItIsStartedAndWon) {
  Playing game(InTheFirstTutorial(7));
  Pupil pupil(game);
  game.failNext(endpoints::MissionStart, {.status = eStatusCodeTable::SC_StaminaShortage});
  pupil.comeHome();
  pupil.followUntil([&] { return game.dialog().find("もう一度") != std::string::npos; });
  game.frames(10);
  game.look("tutorial/retry");
  EXPECT_FALSE(bsFadeManager::Instance()->Cover()->IsCovered()) << "the sky lies behind the dialog";
  pupil.followUntil([] { return InGame::IsPlayMode(); });
  EXPECT_EQ(Pupil::counter(), 6);

  // Leaves the battle without winning it, so that the result has to send the player back.
  InGame::Game->SetEscape();
  game.until([&] { return game.view() == View::UISingleResultView; }, 3000);
  std::string told;
  pupil.onLed = [&](const std::string& message) {
    game.look("tutorial/again");
    told = message;
  };
  pupil.followUntil([] { return bsSceneManager::Instance()->Current == bsScene::BATTLE; }, 3000);
  EXPECT_THAT(told, HasSubstr("もう一度"));
  EXPECT_EQ(Pupil::counter(), 5);
  // One start was refused, one led to the battle that was left, and one began the battle after it.
  EXPECT_THAT(game.asked(endpoints::MissionStart), SizeIs(3));
}

TEST(FirstTutorial, FightsItsBattleAgainWhenTheResultIsRefused) {
  Playing game(InTheFirstTutorial(5));
  Pupil pupil(game);
  game.failNext(endpoints::MissionResult, {.status = eStatusCodeTable::SC_StaminaShortage});
  pupil.comeHome();
  pupil.followUntil([&] { return game.view() == View::UISingleResultView; });
  EXPECT_EQ(Pupil::counter(), 9);
  // Waits without the Pupil: the way back into the battle must need no tap.
  game.until([] { return bsSceneManager::Instance()->Current == bsScene::BATTLE; });
  EXPECT_EQ(Pupil::counter(), 5) << "without the lesson's block the board can't be taught";
}

}  // namespace
