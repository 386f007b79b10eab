/*
 * Plays the party selection against the test server, from the first look at the screen to the
 * request for the battle. Apart from the first, which walks there from home, the tests build a
 * BeforeMission, which chooses a mission and opens the screen; then they tap widgets by their
 * paths, answer dialogs by id, and compare stamina and labels with what baseCost reckons from the
 * tables. Failures come from faults set on the server, or from a player prepared to meet an
 * obstacle.
 */
#include <gmock/gmock.h>

#include "app/scene/bsSceneManager.h"
#include "data/gdOutGame.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/missions/MissionProgress_test.h"
#include "server/Stamina.h"
#include "server/missions/BattleMaster.h"
#include "tables/gdTable.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/Fighting.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

namespace {

using namespace eStatusCodeTable;
using testing::HasSubstr;
using testing::StartsWith;

constexpr int plainMission = 10020, campaignMission = 10011, gatedMission = 10048;

// Comes from the client's own data, so a comparison after a start also checks that the reply has
// been taken over.
std::uint32_t stamina() { return gdUserData::General().StaminaNow().now; }
bool battleIsNext() { return bsSceneManager::Instance()->Next == bsScene::BATTLE; }

// For one start at multiplier 1: the mission's own stamina plus the cost of the party's units. The
// party must exist and have its slots filled with units the player owns. Callers multiply the
// result themselves, so a start at multiplier 2 costs twice the whole sum, mission included.
std::uint32_t baseCost(int mission_id, int party_id = 1) {
  std::uint32_t cost = gdTable::Instance()->Mission.Item(mission_id)->add_stamina;
  for (const auto id : gdUserData::Party().GetParty(party_id)->unit_id)
    cost += gdUserData::Unit().GetUnit(id)->getCost();
  return cost;
}

// A player at home with a mission chosen, and then the screen that picks the party. The view can
// be replaced by the one for event missions, for which InitMission gets false.
struct BeforeMission : Playing {
  explicit BeforeMission(int mission_id, const Prepare& player = Veteran,
                         int view = View::UINormalMissionPartySelectView)
      : Playing(player, View::UIHomeView) {
    // The choice has to stand before the view opens, because the start request is built from
    // gdOutGame::Temp.
    btl::BattlePrepare::selectMission(mission_id, 1);
    gdOutGame::InitMission(view == View::UINormalMissionPartySelectView);
    open(view);
  }

  // A start that succeeds doesn't come to rest: WayIntoBattle::MissionStart keeps waiting after it
  // has asked for the battle scene. So settling is switched off before the tap, and stays off
  // until a test turns it on again.
  void tapStart() {
    settles = false;
    tap("mission_start_btn");
  }
  void startBattle() {
    tapStart();
    until(battleIsNext, 2000);
  }
};

// Spends whatever lies above the wanted points, counting the normal stamina and the surplus
// together: with 100 and 20, asking for 30 spends 90. It can lower the sum but not raise it.
Prepare withStamina(std::uint32_t points) {
  return [=](server::Call& call) {
    auto& status = call.player.u_status;
    ASSERT_TRUE(server::spendStamina(status, status.stamina + status.stamina_over - points, call.now));
  };
}

// The extra step runs second, so it can change what Veteran has set up, such as the first party's
// units.
Prepare veteranWith(const Prepare& more) {
  return [=](server::Call& call) { Veteran(call), more(call); };
}

TEST(PartySelect, LeadsFromHomeOverAnEditIntoTheBattle) {
  Playing game(Veteran, View::UIHomeView);
  for (const char* button : {"btn_mission", "mission_stage_list_001/stage", "btn_ok", "party_list_btn"})
    game.tap(button);
  ASSERT_EQ(game.view(), View::UIUnitTopView);
  // A copy, since the edit below changes the stored party.
  const gdParty before = *gdUserData::Party().GetParty(1);

  game.tap("party_00/avatar_window");
  game.tap("btn_arrow_r");
  game.tap("btn00_mini_00");
  // This button asks for the whole party, so the four cells fill its four slots. The tap on a
  // single window afterwards focuses one slot, and unit_004 replaces just that unit.
  game.tap("btn_change/btn00_s_00");
  for (const char* cell : {"unit_000", "unit_001", "unit_002", "unit_003", "anchor_bottom/btn00_s_01"})
    game.tap(cell);
  for (const char* cell : {"party_00/unit_window_3", "unit_004", "anchor_bottom/btn00_s_01"}) game.tap(cell);
  game.tap("spcard_btn");
  game.tap("cards_002");
  game.tap("anchor_btn_01/btn00_s_01");
  game.tap("party_list_btn");
  // When the save has gone through, endEdit finds the mission's party selection in the history and
  // returns there.
  game.answer(Dialog::PARTY_EDIT_SAVE_CONFIRM);
  ASSERT_EQ(game.view(), View::UINormalMissionPartySelectView);
  game.checkStore();
  const gdParty party = *gdUserData::Party().GetParty(1);
  EXPECT_EQ(party.avatar_no, 2);
  EXPECT_NE(party.unit_id, before.unit_id);
  EXPECT_NE(party.spcard_id, before.spcard_id);

  // Reckoned after the edit, because the new units change the cost, and before the start is paid.
  // It is doubled because the tap on cost_btn raises the multiplier from 1 to 2.
  const auto due = stamina() - 2 * baseCost(gdOutGame::Instance()->Temp.mission);
  game.tap("cost_btn");
  game.settles = false;
  game.tap("mission_start_btn");
  game.until([] { return btl::InGame::mode == btl::InGame::GameMode::Play; }, 3000);
  EXPECT_EQ(stamina(), due);
  std::vector<int> units;
  for (const auto& fighter : Fighting::slot(0).fighters()) {
    if (!std::ranges::count(Fighting::team(btl::BattleData::UserTeamID), fighter.id())) continue;
    // Units are told by their resset_id; the avatar has 0 there and is recognised by the hair of
    // avatar 2 and by the party's card.
    if (fighter.param.config.resset_id) {
      units.push_back(fighter.param.config.resset_id);
    } else {
      EXPECT_EQ(fighter.param.config.hair, gdUserData::Avatar().GetAvatar(2)->avatar_config.hair_id);
      EXPECT_EQ(fighter.param.specialCardCmd.cmd_id, party.spcard_id);
    }
  }
  // The avatar and four units. Without this count a missing avatar would go unnoticed, as its
  // checks run only when it is met in the loop.
  EXPECT_EQ(Fighting::team(btl::BattleData::UserTeamID).size(), 5u);
  EXPECT_THAT(units, testing::UnorderedElementsAreArray(party.unit_id));
}

TEST(PartySelect, ShowsEachPartyWithWhatItCosts) {
  BeforeMission game(campaignMission, veteranWith([](server::Call& call) {
                       // Party 3 gets avatar 2, units 5 to 8 and card 11. No party 2 is added,
                       // which leaves a gap between two filled pages.
                       call.player.u_party.push_back({3, 2, 5, 6, 7, 8, 11});
                       call.player.u_active_party.party_id = 3;
                     }));
  game.look("party/mission");
  const auto mark = [&](int page) {
    return game.find("anchor_pagecount")->child(page)->get<Sprite>()->spriteName();
  };
  // Pages count from 0 and parties from 1: page 0 has a party, page 1 has none, and page 2 is the
  // active party in front.
  EXPECT_EQ(mark(0), "avatar_pagecontrol_on");
  EXPECT_EQ(mark(1), "avatar_pagecontrol_off");
  EXPECT_EQ(mark(2), "avatar_pagecontrol_focus");
  EXPECT_EQ(game.text("spcard/label"), "ひみつの休憩所\n三時のおやつ");

  game.tap("spcard_btn");
  EXPECT_THAT(game.dialog(), HasSubstr("ひみつの休憩所"));
  game.back();
  // The windows count from 1, so the second one shows unit 6.
  game.longTap("party_02/unit_window_2");
  EXPECT_THAT(game.text("main_window"), HasSubstr(gdTable::Instance()->Unit.Item(6)->name1));
  game.back();

  // The taps go round from 1 to 2, 3 and back to 1. The cost grows by the full factor but the
  // bonus by half a step: 1 + (3 - 1) / 2 = 2 at multiplier 3.
  for (const auto& [times, exp] : {std::pair{2u, "1.5"}, {3u, "2"}, {1u, "1"}}) {
    game.tap("cost_btn");
    EXPECT_EQ(game.text("label_usecost_point"), std::to_string(times * baseCost(campaignMission, 3)));
    EXPECT_EQ(game.text("label_dropexp_point"), exp);
  }

  game.tap("btn_arrow_l");
  game.frames(60);
  game.look("party/mission_empty");
  EXPECT_FALSE(game.find("mission_start_btn")->get<UICommonButton>()->isEnabled());
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST(PartySelect, TheChosenPartyAndMultiplierAreStillThereAfterALook) {
  BeforeMission game(campaignMission, veteranWith([](server::Call& call) {
                       call.player.u_party.push_back({2, 2, 5, 6, 7, 8, 11});
                     }));
  game.tap("cost_btn");
  game.tap("btn_arrow_r");
  game.frames(60);
  // One way leads to a unit's status, the other to the party edit. Coming back from either must
  // keep page 1 and multiplier 2, which shows as 1.5.
  for (const char* elsewhere : {"party_01/unit_window_2", "party_list_btn"}) {
    game.longTap(elsewhere);
    game.back();
    EXPECT_TRUE(game.reaches("party_01/unit_window_2")) << elsewhere;
    EXPECT_EQ(game.text("label_dropexp_point"), "1.5") << elsewhere;
  }
  // Opened again from home, the screen starts afresh with the active party and multiplier 1.
  game.open(View::UIHomeView);
  game.open(View::UINormalMissionPartySelectView);
  EXPECT_TRUE(game.reaches("party_00/unit_window_2"));
  EXPECT_EQ(game.text("label_dropexp_point"), "1");
}

TEST(PartySelect, ANewMissionIsPlayedOnceAndTheCostIsRedUntilItCanBePaid) {
  BeforeMission game(campaignMission, [](server::Call& call) {
    Newcomer(call);
    // With active party 0 the pager clamps to party 1, so page 0 is in front.
    call.player.u_active_party.party_id = 0;
    withStamina(0)(call);
  });
  game.look("party/mission_first");
  EXPECT_TRUE(game.reaches("party_00/avatar_window")) << "without an active party";
  EXPECT_FALSE(game.find("cost_btn")->get<UICommonButton>()->isEnabled());
  // Takes the label's own text, which carries the colour code in front of the number.
  const auto shown = [&] { return game.find("label_usecost_point")->get<Label>()->text(); };
  EXPECT_THAT(shown(), StartsWith(gdTable::GetString(Text::FONT_COLOR_RED)));
  // Ten hours bring enough stamina back, and the red must go without a tap.
  game.pass(TimeSpan::minutes(600));
  game.frames(2);
  EXPECT_EQ(shown(), std::to_string(baseCost(campaignMission)));
}

TEST(PartySelect, EachObstacleIsToldAndCostsNothing) {
  struct Case {
    Prepare player;
    int mission;
    int dialog;  // 0: that of the stamina; -1: one of the stage's own
  };
  // Sends the second unit away for an hour. It is unit_id2 in the server's row and unit_id[1],
  // counted from 0, in the client's party.
  const auto sendAway = [](server::Call& call) {
    call.player.u_request.push_back({1, call.player.u_party[0].unit_id2, call.now + TimeSpan::minutes(60)});
  };
  const Case cases[] = {
      {Veteran, plainMission, Dialog::MISSION_JOIN_ERROR_DATE},
      {veteranWith(sendAway), plainMission, Dialog::MISSION_JOIN_ERROR_IRAI},
      {Veteran, gatedMission, -1},
      {veteranWith([](auto& call) { call.player.u_status.equip_max = 1; }), plainMission,
       Dialog::MISSION_EQUIP_OVER},
      {veteranWith([](auto& call) { call.player.u_status.inchip_max = 1; }), plainMission,
       Dialog::MISSION_INCHIP_OVER},
      {veteranWith(withStamina(0)), plainMission, 0},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.dialog);
    BeforeMission game(one.mission, one.player,
                       one.mission == gatedMission ? View::UIEventMissionPartySelectView
                                                   : View::UINormalMissionPartySelectView);
    if (one.mission == gatedMission) game.look("party/mission_event");
    // The area ends after the screen has opened, a minute in the past, so it is the tap on start
    // that runs into it.
    if (one.dialog == Dialog::MISSION_JOIN_ERROR_DATE)
      endArea(gdOutGame::Instance()->Temp.area, TimeSpan::minutes(-1));
    // The second round shows that the first dialog has left the screen usable.
    for (int time = 0; time < 2; ++time) {
      game.tap("mission_start_btn");
      if (one.dialog == Dialog::MISSION_JOIN_ERROR_IRAI)
        EXPECT_THAT(
            game.dialog(),
            HasSubstr(gdTable::Instance()->Unit.Item(gdUserData::Party().GetParty(1)->unit_id[1])->name1));
      if (one.dialog == 0) EXPECT_EQ(game.text("label_cost_num"), std::to_string(baseCost(one.mission)));
      if (one.dialog > 0) {
        const bool asks =
            one.dialog == Dialog::MISSION_EQUIP_OVER || one.dialog == Dialog::MISSION_INCHIP_OVER;
        game.answer(one.dialog, asks ? Playing::No : Playing::Yes);
      } else {
        EXPECT_NE(game.dialog(), "");
        game.back();
      }
    }
    // No request went out, so the client itself stopped these starts.
    EXPECT_THAT(game.asked(endpoints::MissionStart), testing::IsEmpty());
  }
}

TEST(PartySelect, EachRefusalIsToldAndTheStartCanBeTriedAgain) {
  BeforeMission game(plainMission);
  const auto before = stamina();
  // This player passes the client's own checks, so the status arrives with the server's reply, as
  // do the three below.
  game.failNext(endpoints::MissionStart, {.status = SC_StaminaShortage});
  game.tap("mission_start_btn");
  EXPECT_EQ(game.text("label_cost_num"), std::to_string(baseCost(plainMission)));
  game.back();
  for (const auto& [status, dialog] :
       {std::pair<int, int>{SC_NotSatisfyAreaConditions, Dialog::MISSION_JOIN_ERROR_DATE},
        {SC_NotSatisfyJoinConditions, Dialog::MISSION_JOIN_ERROR_PARTY},
        {SC_ContainedRequestingUnit, Dialog::MISSION_JOIN_ERROR_IRAI}}) {
    game.failNext(endpoints::MissionStart, {.status = status});
    game.tap("mission_start_btn");
    game.answer(dialog);
  }
  EXPECT_EQ(stamina(), before);
  game.startBattle();
  EXPECT_EQ(stamina(), before - baseCost(plainMission));
}

TEST(PartySelect, AStartWhoseReplyIsLostIsPaidOnce) {
  BeforeMission game(plainMission);
  const auto before = stamina();
  // The reply is held back until the game shows a dialog, and then dropped. Answering sends the
  // same start again: two requests, but one payment.
  Token lost = game.hold(endpoints::MissionStart);
  game.tapStart();
  game.until([&] { return !game.dialog().empty(); }, 10'000);
  lost.drop();
  game.answer();
  game.until(battleIsNext, 3000);
  EXPECT_EQ(game.asked(endpoints::MissionStart).size(), 2u);
  EXPECT_EQ(stamina(), before - baseCost(plainMission));
}

TEST(PartySelect, APaidStartIsNeitherLeftNorLost) {
  // Enough for one start, so that the checks would stop a second.
  BeforeMission game(plainMission);
  game.change(withStamina(baseCost(plainMission)));
  // Only paths ending in that of BattleMaster get a 404. The start itself is accepted and paid,
  // but its battle can't be prepared.
  game.server().setFaults([](const std::string& path) {
    return GameServer::Fault{.status = path.ends_with(server::BattleMaster::path) ? 404 : 0};
  });
  game.tapStart();
  game.until([] { return stamina() == 0; });
  game.frames(30);
  // The stamina is gone and the failure not yet told, so the view must refuse to be left.
  EXPECT_FALSE(UIView::Holder()->BackView());
  game.until([&] { return !game.dialog().empty(); });
  // A start that has failed does come to rest, so settling works again.
  game.settles = true;
  game.settle();
  game.answer(Dialog::BATTLE_NET_ERROR_UNKNOWN);

  game.server().setFaults([](const std::string&) { return GameServer::Fault{}; });
  game.longTap("party_00/unit_window_2");
  game.back();
  // Multiplier 2 makes it another start than the paid one, so the checks apply and find no
  // stamina. Two more taps go over 3 back to 1, and the paid start goes through at 0 stamina.
  game.tap("cost_btn");
  game.tap("mission_start_btn");
  EXPECT_EQ(game.text("label_cost_num"), std::to_string(2 * baseCost(plainMission))) << "another start";
  game.back();
  game.tap("cost_btn");
  game.tap("cost_btn");
  game.startBattle();
  EXPECT_EQ(stamina(), 0u);
}

}  // namespace
