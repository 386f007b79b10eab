/*
 * Plays the party screen, with the avatar and card screens opened from it, by tapping as a player
 * would, then checks the running edit, the stored parties and what was asked of the server. Each
 * test builds its own player, either Veteran as it is or Veteran altered in a lambda, so none
 * depends on another. An edit lives apart from the stored party until it is saved, which is why
 * the tests compare edit() with stored().
 */
#include "game/units/party/UIUnitTopView.h"

#include <gmock/gmock.h>

#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "engine/data/Json.h"
#include "entities/gdUnit.h"
#include "game/units/party/UIUnitTop_Party.h"
#include "protocol/Unit.h"
#include "server/Call.h"
#include "tables/ids/eStatusCodeTable.h"
#include "tests/tools/Playing.h"
#include "ui/view/UIViewHolder.h"

namespace {

using testing::ElementsAre;

// Asks the view in front, so it only serves while the party top is that view. Null means that
// nothing is being edited.
PartyEdit* edit() { return UIView::Holder()->Current().as<UIUnitTopView>()->edit(); }
std::string stored(int party_id) { return toJson(PartyEdit::Stored(party_id)); }

void turnPage(Playing& game) {
  game.tap("btn_arrow_r");
  game.frames(60);
}

TEST(PartyTop, SavesAFullPartyAndMakesItTheActiveOne) {
  Playing game(Veteran, View::UIUnitTopView);
  game.look("party/top");
  turnPage(game);
  game.tap("party_list_btn");
  game.look("party/edit_empty");
  // Pages can't be turned during an edit, which belongs to the one party it was begun on.
  EXPECT_FALSE(game.reaches("btn_arrow_r"));
  game.tap("party_list_btn");
  game.answer(Dialog::PARTY_EDIT_SAVE_WARNING);

  game.tap("btn_change/btn00_s_01");
  game.look("party/edit");
  const std::string edited = toJson(edit()->party);
  // Refuses the first attempt to save. The second answer() below is for the dialog that reports
  // this, and the active party must still be 1.
  game.failNext(endpoints::UnitParty, {.status = eStatusCodeTable::SC_ExceedItemLimit});
  game.tap("party_list_btn");
  game.answer(Dialog::PARTY_EDIT_SAVE_CONFIRM);
  game.answer();
  ASSERT_TRUE(edit()) << "a refusal keeps the edit";
  EXPECT_EQ(gdUserData::Party().ActivePartyId, 1);

  game.tap("party_list_btn");
  game.answer(Dialog::PARTY_EDIT_SAVE_CONFIRM);
  EXPECT_FALSE(edit());
  // The text was taken before the refusal, so this also shows that the failed attempt left the
  // edit as it was.
  EXPECT_EQ(stored(2), edited);
  EXPECT_EQ(gdUserData::Party().ActivePartyId, 2);
  EXPECT_EQ(fromJson<UnitPartyRequestBody>(game.asked(endpoints::UnitParty).back())->u_party.size(), 2u);
  game.checkStore();
}

// Objects count pages from 0 and unit windows from 1: party_01 is the second party, unit_window_2
// its second companion. The party is added to give that page somebody to look at.
TEST(PartyTop, IsStillOnItsPageAfterALookAtACompanion) {
  Playing game(
      [](server::Call& call) {
        Veteran(call);
        call.player.u_party.push_back({2, 2, 5, 6, 7, 8, 11});
      },
      View::UIUnitTopView);
  turnPage(game);
  game.longTap("party_01/unit_window_2");
  game.back();
  EXPECT_TRUE(game.reaches("party_01/unit_window_2"));
}

// Cost may equal stamina but not exceed it: at a cost of 20, a stamina of 19 changes the label and
// 20 restores it. The lambda reads the variable anew, so changing that and letting frames pass is
// enough.
TEST(PartyTop, AWarningFollowsTheStaminaThatCounts) {
  Playing game(Veteran, View::UIUnitTopView);
  const auto party = game.find("party_00")->getInChildren<UIUnitTop_Party>();
  const auto cost = party->object()->find("cost/label_basecost_point")->get<Label>();
  const std::string affordable = cost->text();
  std::int64_t stamina = party->costTotal() - 1;
  party->SetHaveStamina([&] { return stamina; });
  game.frames();
  EXPECT_NE(cost->text(), affordable);
  ++stamina;
  game.frames();
  EXPECT_EQ(cost->text(), affordable);
}

TEST(PartyTop, LetsDevelopersTryWhereTheUnitsPicturesStand) {
  Playing game(Veteran, View::UIUnitTopView);
  const auto party = game.find("party_00")->getInChildren<UIUnitTop_Party>();
  const auto picture = party->object()->find("unit_window_2/unit/unit_tex/texture_01");
  auto places = party->Debug_GetDefaultPosScale();
  EXPECT_EQ(party->Debug_PosScaleBuff(), places);
  // Index 1 is unit_window_2. The scale is in thousandths and the place in hundredths, so 1250
  // becomes 1.25 and -300, 1200 become -3, 12.
  places[1] = {.scale = 1250, .pos_x = -300, .pos_y = 1200};
  party->Debug_PosScale(places);
  EXPECT_EQ(party->Debug_PosScaleBuff(), places);
  EXPECT_EQ(picture->position().xy(), Vec2(-3, 12));
  EXPECT_EQ(picture->scale().x, 1.25f);
}

TEST(PartyTop, ChangesAreDroppedOnlyWhenThePlayerSaysSoAndThenForGood) {
  Playing game(Veteran, View::UIUnitTopView);
  const std::string before = game.text("party_00");
  game.tap("party_list_btn");
  game.back();
  EXPECT_FALSE(edit()) << "nothing was changed";

  game.tap("party_list_btn");
  game.tap("btn_change/btn00_s_01");
  game.back();
  // Refusing to drop the changes keeps both the screen and the edit. Only the next attempt,
  // answered with consent, brings the old text back.
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, Playing::No);
  EXPECT_NE(game.text("party_00"), before);
  game.back();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  EXPECT_FALSE(edit());
  EXPECT_EQ(game.text("party_00"), before);

  // From a screen over the party top to one that leaves both in the history.
  game.tap("party_list_btn");
  game.tap("btn_change/btn00_s_01");
  game.tap("spcard_btn");
  UIView::Holder()->ViewHistoryCrearSkipOnce = UIView::Holder()->ChangeView(View::UIGiftBoxView);
  game.frames(2);
  game.settle();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  ASSERT_EQ(game.view(), View::UIGiftBoxView);
  // The gift box is in front now, so edit() can't be used. The edit lying behind must equal the
  // stored party again.
  EXPECT_EQ(toJson(PartyEdit::Behind()->party), stored(1));
}

TEST(PartyTop, TheAutomaticSetTakesTheStrongestWhoAreAtHome) {
  Playing game([](server::Call& call) {
    Veteran(call);
    auto& player = call.player;
    std::erase_if(player.u_unit, [](auto& unit) { return unit.unit_id > 4; });
    // Unit 1 is out on a request and must be passed over, which leaves 2, 3 and 4 in the order of
    // their levels 60, 10 and 1, and a 0 for the empty slot.
    for (auto& unit : player.u_unit) unit.lv = unit.unit_id == 2 ? 60 : unit.unit_id == 3 ? 10 : 1;
    player.u_request.push_back({1, 1, call.now + TimeSpan::minutes(60)});
    player.u_avatar[0].btl_power += 100'000;
    for (auto& card : player.u_spcard) card.num = card.spcard_id == 7 ? 9 : 8;
    player.u_party[0].spcard_id = 3;
  });
  PartyEdit edit{PartyEdit::Stored(2)};
  edit.AutoSet();
  EXPECT_EQ(edit.party.avatar_no, 1);
  EXPECT_THAT(gdParty(edit.party).unit_id, ElementsAre(2, 3, 4, 0));
  EXPECT_EQ(edit.party.spcard_id, 7);

  // Eight loose copies of card 9 and the one in the party make 9, level with the nine of card 7.
  game.change([](server::Call& call) { call.player.u_party[0].spcard_id = 9; });
  edit = {PartyEdit::Stored(1)};
  edit.AutoSet();
  EXPECT_EQ(edit.party.spcard_id, 9) << "the party's own copy counts, and of equal ones the last wins";
}

TEST(PartyAvatar, TheCarouselOpensOnTheLeaderWhereverThatStands) {
  Playing game(
      [](server::Call& call) {
        Veteran(call);
        // Shifts the numbers so that they differ from the positions: leader 2 now stands first,
        // and there is nothing to its left.
        for (auto& avatar : call.player.u_avatar) ++avatar.avatar_no;
        call.player.u_party[0].avatar_no = 2;
      },
      View::UIUnitTopView);
  game.tap("party_00/avatar_window");
  game.frames(10);
  game.look("party/avatar");
  EXPECT_FALSE(game.reaches("avatar_left/…/btn_arrow_l"));
  turnPage(game);
  game.back();
  // Turning the carousel and going back takes nobody. There is an edit although party_list_btn was
  // never tapped, as the avatar's window begins one too.
  EXPECT_EQ(edit()->party.avatar_no, 2);

  game.tap("party_00/avatar_window");
  turnPage(game);
  game.tap("btn00_mini_00");
  EXPECT_EQ(edit()->party.avatar_no, 3);
}

TEST(PartyCard, CountsFollowTheCardThatIsTriedAndOnlyDecidingTakesIt) {
  Playing game(
      [](server::Call& call) {
        Veteran(call);
        // The comparison gives one loose copy of card 2 and none of the others.
        for (auto& card : call.player.u_spcard) card.num = card.spcard_id == 2;
        call.player.u_party[0].spcard_id = 3;
      },
      View::UIUnitTopView);
  game.tap("party_list_btn");
  game.tap("spcard_btn");
  EXPECT_EQ(game.text("subwin/name"), "落ちる星");
  EXPECT_FALSE(game.reaches("cards_002"));
  game.tap("cards_001");  // the only copy leaves the list, and the party's own takes its place
  EXPECT_EQ(game.text("subwin/name"), "父さんの金づち");
  EXPECT_EQ(game.text("subwin/label_03"), "0");
  EXPECT_FALSE(game.reaches("cards_002"));
  game.tap("remove");
  // With no card tried, both the loose copy and the one from the party are free, so the list grows
  // to two.
  EXPECT_TRUE(game.reaches("cards_002"));
  game.look("party/card_none");
  game.back();
  // Going back forgets what was tried. The same removal counts below, once it is confirmed with
  // the button.
  EXPECT_EQ(edit()->party.spcard_id, 3);

  game.tap("spcard_btn");
  game.tap("remove");
  game.tap("anchor_btn_01/btn00_s_01");
  EXPECT_EQ(edit()->party.spcard_id, 0);
}

TEST(PartyCard, TheSortDialogFiltersTheList) {
  Playing game(Veteran, View::UIUnitTopView);
  game.tap("party_list_btn");
  game.tap("spcard_btn");
  game.tap("cards_003");
  game.look("party/card");
  game.tap("btn_sort_00");
  game.tap("select_00/sort_00/…/btn06_s_03");
  game.tap("select_00/sort_01/…/btn06_s_01");
  game.look("party/card_sort");
  game.tap("btn_dialog_r");
  EXPECT_TRUE(game.find("btn_sort_00/check_on")->isActiveInTree());
  game.longTap("cards_001");
  game.tap("btn_dialog_r_use");
  EXPECT_EQ(game.text("subwin/name"), "ただいまの鐘");
}

}  // namespace
