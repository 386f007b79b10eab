/*
 * Plays the arena's screens against the test server: the gate, the search for an opponent, the
 * match and its result. The helpers begin a search, answer dialogs that come up while it runs, and
 * set up records on the server for a result to be shown. Besides the pictures, the cases check
 * that each way out leads to the right view, frees the header and leaves the points and the
 * server's links in order.
 */
#include <gmock/gmock.h>

#include "data/gdParty.h"
#include "data/gdPvP.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/ui/Sprite.h"
#include "game/battle/online/CBattleProxy_PvP.h"
#include "game/guild/GuildTaps_test.h"
#include "protocol/PvP.h"
#include "server/BattlePoints.h"
#include "server/battle/BattleRecords.h"
#include "tables/gdTable.h"
#include "tables/rows/M_PVP.h"
#include "tests/tools/Online.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using guildTaps::isShown;
using server::Call;
using testing::HasSubstr;

constexpr const char* enterButton = "mission_start_btn";

// Both header buttons are locked during a search; the cases use this to see that each way out
// unlocks them.
bool isHeaderFree(Playing& game) {
  return game.find("btn_menu")->get<UICommonButton>()->isEnabled() &&
         game.find("andhor/title/btn_back")->get<UICommonButton>()->isEnabled();
}
// Name, matches and wins in one string, as "ナギ 12 7". Mind the names of the boxes: enemy_score
// holds the player's own figures and ally_score the opponent's.
std::string boxOf(Playing& game, const std::string& box) {
  return game.text(box + "/player_name") + " " + game.text(box + "/value") + " " +
         game.text(box + "/value_2");
}
// Empty when the title is hidden, as for a draw, so that a sprite left on a hidden object doesn't
// count.
std::string titleOf(Playing& game, std::string_view side) {
  return isShown(game, side) ? game.find(side)->get<Sprite>()->spriteName() : "";
}

// From the gate up to the first frame of the search.
void askForAMatch(Playing& game) {
  // Settling is switched off before the answer, so the caller gets control while the search is
  // still running. It stays off until the caller, or answerWhenAsked, switches it on.
  game.settles = true;
  game.tap(enterButton);
  game.settles = false;
  game.answer(Dialog::ARENA_MATCHING_CONFIRM);
  game.until([&] { return isShown(game, "enemy_score"); });
}
// For dialogs that come some frames after the tap. It leaves settling switched on, which ends the
// state that askForAMatch began.
void answerWhenAsked(Playing& game, const DialogReplaceText& dialog) {
  game.until([&] { return !game.dialog().empty(); });
  game.settle();
  game.settles = true;
  game.answer(dialog);
}

void spendAllPoints(Call& call) { server::spendBp(call, call.player.u_status.bp); }

// The player's twelfth match, whatever was before.
void countMatch(Call& call, int verdict) {
  using Record = server::ArenaRecord;
  // The match is stored for the player under the pairkey that the result view will ask with; with
  // another key it wouldn't be found.
  Record match{.pairkey = "key", .pvp_id = 1};
  match.sides[1] = {call.player.player_id, static_cast<Record::Outcome>(verdict)};
  call.store.get<Record>(call.player.player_id) = match;
  // 7 wins, 4 losses and 1 draw make the 12 matches that the box must show, whatever the verdict.
  call.own<server::ArenaCounts>().u_pvp = {{.pvp_id = 1, .win = 7, .lose = 4, .draw = 1}};
}

// The end is set to the beginning, so no time is left in which the arena is open. The row is
// copied first, as it is removed before the changed one goes in.
void closeArena() {
  auto row = *gdTable::Instance()->PVP.Item(1);
  row.ed_date = row.op_date;
  gdTable::Instance()->PVP.Remove(1);
  gdTable::Instance()->PVP.AddParam(row);
}

// Stands in for a battle: the result view reads this static value, so it has to be set before the
// view is opened.
void showResultOf(Playing& game, int outcome, std::string pairkey = "") {
  game.leave();
  btl::CBattleProxy_PvP::result = ArenaResultDispData{outcome, {"ナギ"}, {"こはる", 31, 17}, pairkey, 1};
  game.open(View::UIArenaResultView);
}

TEST(Arena, FromTheHarbourToARematch) {
  Online game([](Call& call) {
    Newcomer(call);
    // A second party, so that the choice made with the arrow can be told from the first in the
    // requests.
    call.player.u_party.push_back(call.player.u_party[0]);
    call.player.u_party.back().party_id = 2;
  });
  game.settles = true;
  game.open(View::UIHomeView);
  const auto points = gdUserData::General().BpNow().now;
  game.tap("btn_arena");
  game.tap("arrow_panel/btn_arrow_r");
  game.frames(30);
  game.look("arena/entry");
  game.tap(enterButton);
  game.answer(Dialog::ARENA_MATCHING_CONFIRM, Playing::No);
  // Saying no must leave the active party as it was, though the second one is on show.
  EXPECT_EQ(gdUserData::Party().ActivePartyId, 1);

  askForAMatch(game);
  game.frames(20);
  game.look("arena/search");
  EXPECT_EQ(boxOf(game, "enemy_score"), "ナギ 0 0");
  EXPECT_EQ(game.text("ally_score/player_name"), "？？？");
  EXPECT_FALSE(isHeaderFree(game));
  // During the search this button calls it off.
  game.tap("btn_battlelog");
  answerWhenAsked(game, Dialog::ARENA_MATCHING_ABORT);
  EXPECT_EQ(game.view(), View::UIArenaEntryView);
  EXPECT_TRUE(isHeaderFree(game));

  askForAMatch(game);
  // The question marks go once an opponent is found; from then on neither the button nor going
  // back may cancel.
  game.until([&] { return game.text("ally_score/player_name") != "？？？"; });
  EXPECT_FALSE(game.find("btn_battlelog")->get<UICommonButton>()->isEnabled());
  game.back();  // too late to cancel
  game.frames(20);
  game.look("arena/found");
  const std::string opponent = game.text("ally_score/player_name");
  // Read before the battle, since the result must show these figures with this one match added.
  const int itsBattles = std::stoi(game.text("ally_score/value"));
  const int itsWins = std::stoi(game.text("ally_score/value_2"));
  game.until([&] { return isShown(game, "ui_arena_loading(Clone)"); });

  game.hurryUntil([&] { return game.reaches("btn_auto"); });
  game.tap("btn_auto");
  game.hurryUntil([&] { return game.view() == View::UIArenaResultView; });
  game.settles = true;
  game.settle();
  game.frames(60);
  game.look("arena/result");

  game.checkStore();
  const gdUPvP record = *gdUserData::PvP().UPvP.find(1);
  // Just one match and one point, although two searches were begun: the one called off cost
  // nothing.
  EXPECT_EQ(record.battle(), 1u);
  EXPECT_EQ(gdUserData::General().BpNow().now, points - 1);
  EXPECT_EQ(boxOf(game, "enemy_score"), formatText("ナギ 1 {0}", record.win));
  // The opponent wins what the player loses. After a draw its matches go up by one and its wins
  // stay.
  EXPECT_EQ(boxOf(game, "ally_score"),
            formatText("{0} {1} {2}", opponent, itsBattles + 1, itsWins + record.lose));
  // Compares two truths, so it holds however the battle ends: result_title_00 stands over the
  // player exactly when the match was won.
  EXPECT_EQ(titleOf(game, "result_title_player") == "result_title_00", record.win == 1);

  game.tap(enterButton);
  game.answer(Dialog::ARENA_RESULT_MATCHING_CONFIRM, Playing::No);
  game.tap(enterButton);
  game.answer(Dialog::ARENA_RESULT_MATCHING_CONFIRM);
  // The rematch is being searched for, yet the player's box still shows the figures of the match
  // just played.
  EXPECT_EQ(boxOf(game, "enemy_score"), formatText("ナギ 1 {0}", record.win));
  // The search called off, the match played and the rematch; the two refusals sent nothing. All
  // three carry the second party.
  EXPECT_THAT(game.asked(endpoints::PvPStart),
              testing::AllOf(testing::SizeIs(3), testing::Each(HasSubstr(R"("party_id":2)"))));
  // Calling off a rematch leads back to the result, with its points still there.
  game.back();
  answerWhenAsked(game, Dialog::ARENA_MATCHING_ABORT);
  EXPECT_EQ(game.text("label_result_point_1"), "1");
  EXPECT_EQ(game.text("label_result_point_2"), std::to_string(record.win));
}

TEST(ArenaResult, ShowsTheServersVerdictOnce) {
  Playing game(Newcomer, View::UIArenaResultView);
  EXPECT_EQ(game.view(), View::UIHomeView) << "there was no match";
  showResultOf(game, ArenaResultType::AllyWin, "nobody's");
  while (!game.dialog().empty()) game.answer();
  EXPECT_EQ(game.view(), View::UIHomeView) << "the server knows of none";

  showResultOf(game, ArenaResultType::NoContest);
  EXPECT_FALSE(isShown(game, "result_title_nocontest")) << "it comes a second later";
  game.frames(60);
  game.look("arena/no_contest");
  EXPECT_TRUE(isShown(game, "result_title_nocontest"));
  EXPECT_EQ(boxOf(game, "enemy_score"), "ナギ 0 0");
  // The one request is that for the unknown key; the result without a contest adds none.
  EXPECT_EQ(game.asked(endpoints::PvPResult).size(), 1u);

  const struct {
    const char *picture, *ownTitle, *itsTitle;
    int verdict;
  } verdicts[] = {{"win", "result_title_00", "result_title_01", ArenaResultType::AllyWin},
                  {"loss", "result_title_01", "result_title_00", ArenaResultType::EnemyWin},
                  {"draw", "", "", ArenaResultType::Draw}};
  for (const auto& one : verdicts) {
    SCOPED_TRACE(one.picture);
    game.server().change(game.playerId(), [&](Call& call) { countMatch(call, one.verdict); });
    // The battle's own outcome is made to differ from the server's: verdicts 1, 2 and 3 give 2, 3
    // and 1. So the titles can be right only if the server's verdict is the one shown.
    showResultOf(game, one.verdict % 3 + 1, "key");
    game.frames(35);
    game.look(std::string("arena/") + one.picture);
    EXPECT_EQ(titleOf(game, "result_title_player"), one.ownTitle);
    EXPECT_EQ(titleOf(game, "result_title_enemy"), one.itsTitle);
    EXPECT_EQ(isShown(game, "result_title_draw"), one.verdict == ArenaResultType::Draw);
    EXPECT_EQ(boxOf(game, "enemy_score"), "ナギ 12 7");
    EXPECT_EQ(boxOf(game, "ally_score"), "こはる 31 17");
  }
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);
  // The result was used up by the showing before, so opening the view again leads home as if there
  // had been no match.
  game.open(View::UIArenaResultView);
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST(ArenaResult, LeadsHomeWhenThereCanBeNoRematch) {
  Playing game(Newcomer);
  // A result without a contest already offers the rematch, so no record on the server is needed
  // here.
  const auto refuses = [&](int dialog) {
    showResultOf(game, ArenaResultType::NoContest);
    game.tap(enterButton);
    game.answer(dialog);
    EXPECT_EQ(game.view(), View::UIHomeView);
  };
  closeArena();
  refuses(Dialog::ARENA_MATCHING_CANT);
  game.change(spendAllPoints);
  refuses(Dialog::ARENA_MATCHING_CANT_BP);
}

TEST(ArenaEntry, TellsWhyAPartyCannotGoIn) {
  Playing game(Veteran, View::UIArenaEntryView);
  EXPECT_EQ(game.text("spcard/label"), gdTable::GetString(Text::ARENA_DONT_USE_CARD));
  // The change is made between leaving and opening, so that the view starts from the new state. A
  // refusal on the tap must keep the player at the gate.
  const auto refuses = [&](const Prepare& how, int dialog) {
    game.leave();
    game.change(how);
    game.open(View::UIArenaEntryView);
    game.tap(enterButton);
    game.answer(dialog);
    EXPECT_EQ(game.view(), View::UIArenaEntryView);
  };
  refuses(spendAllPoints, Dialog::ARENA_MATCHING_CANT_BP);
  constexpr int onAnErrand = 28;
  refuses([](Call& call) { call.player.u_party[0].unit_id4 = onAnErrand; }, Dialog::ARENA_MATCHING_CANT_UNIT);

  closeArena();
  // The arena closes while the gate is open: the tap is refused. Opened anew, the gate says so by
  // itself and leads home.
  game.tap(enterButton);
  game.answer(Dialog::ARENA_MATCHING_CANT);
  game.leave();
  game.open(View::UIArenaEntryView);
  game.answer(Dialog::ARENA_MATCHING_CANT);
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST(ArenaMatching, LeadsOnAfterEachFailure) {
  Playing game(Newcomer, View::UIArenaMatchingView);
  EXPECT_EQ(game.view(), View::UIArenaEntryView) << "no arena is chosen yet";

  // The start itself fails here, which leads home; further down the start succeeds and the link
  // fails, which leads back to the gate.
  game.failNext(endpoints::PvPStart, {.status = 5001});
  askForAMatch(game);
  game.settle();
  game.settles = true;
  game.answer();
  EXPECT_EQ(game.view(), View::UIHomeView);

  game.open(View::UIArenaEntryView);
  EXPECT_TRUE(isHeaderFree(game));
  // Stays in force for each request to come, but touches only paths with link/ in them; a status
  // of 0 lets the others through.
  game.server().setFaults([](const std::string& path) {
    return GameServer::Fault{.status = path.find("link/") != path.npos ? 500 : 0};
  });
  askForAMatch(game);
  answerWhenAsked(game, Dialog::ARENA_MATCHING_ERROR);
  EXPECT_EQ(game.view(), View::UIArenaEntryView);
}

TEST(ArenaMatching, CanBeCalledOffBeforeTheServerHasAnswered) {
  Playing game(Newcomer, View::UIArenaEntryView);
  const auto points = gdUserData::General().BpNow().now;
  // Holds back the reply to the start, so that the search is called off while the client still
  // knows of no match.
  Token held = game.hold(endpoints::PvPStart);
  askForAMatch(game);
  game.frames(60);
  game.tap("btn_battlelog");
  game.until([&] { return !game.dialog().empty(); });
  game.frames(30);
  game.answer(Dialog::ARENA_MATCHING_ABORT);
  game.until([&] { return game.view() == View::UIArenaEntryView && game.reaches(enterButton); });
  EXPECT_TRUE(isHeaderFree(game));

  // The server has taken the start all the same, and waits in vain.
  held.drop();
  game.settles = true;
  game.frames(60);
  // The late reply must not make the client open a link for a search it has given up.
  EXPECT_EQ(game.server().load().links, 0u);
  // Long enough for the server to drop the waiting entry by itself; its load must then equal an
  // empty one, and the points must be untouched.
  game.pass(TimeSpan::minutes(11));
  game.until([&] { return game.server().load() == GameServer::Load{}; });
  EXPECT_EQ(game.view(), View::UIArenaEntryView);
  game.checkStore();
  EXPECT_EQ(gdUserData::General().BpNow().now, points);
}

TEST(ArenaMatching, LeavesNoLockAndNoLinkWhenItIsLeft) {
  Playing game(Newcomer, View::UIArenaEntryView);
  // Leaves the search at different depths, from its very first frame to well into it, to catch a
  // lock or link that is let go only at some steps.
  for (const int frames : {0, 1, 2, 3, 5, 8, 20, 50}) {
    askForAMatch(game);
    game.frames(frames);
    // Changes the view directly, without the dialog, so the clearing up can't depend on the
    // player's answer.
    UIBase::ViewHolder()->ChangeViewSoon(View::UIArenaEntryView);
    game.settle();
    // Stops the case at once, since the next round has to begin at the gate.
    ASSERT_EQ(game.view(), View::UIArenaEntryView) << frames;
    EXPECT_TRUE(isHeaderFree(game)) << frames;
    // The server may notice the closed link a little later, so this waits instead of comparing at
    // once.
    game.until([&] { return game.server().load().links == 0; });
  }
}

}  // namespace
