/*
 * Plays the companion lists by taps and checks the marks on the icons, the views that follow and
 * the party that is being edited. The UnitList tests share an account cut down to twelve
 * companions. Rows are named by position, so the helpers turn a companion's id into the row it
 * holds under the current sorting and filter, and the tests can speak of ids. Data that the game
 * would get in other ways, such as a running request or a changed table row, is written in
 * directly.
 */
#include <gmock/gmock.h>

#include "data/gdParty.h"
#include "data/gdRequest.h"
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/units/list/UIRequestUnitView.h"
#include "game/units/list/UIUnitList_Sort.h"
#include "game/units/party/PartyEdit.h"
#include "server/Call.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tests/tools/Playing.h"
#include "ui/list/UIListBase.h"
#include "ui/view/UIViewHolder.h"
#include "ui/widgets/UICommonButton.h"

using namespace testing;

namespace {

// Asks the same Result() that fills the grid, so the order here is the order of the rows on the
// screen.
std::vector<int> listed() {
  std::vector<int> ids;
  for (const gdUnit& unit : UIUnitList_Sort::Result()) ids.push_back(unit.unit_id);
  return ids;
}

// The twelve first companions, the lowest id first in the list.
void Twelve(server::Call& call) {
  Veteran(call);
  std::erase_if(call.player.u_unit, [](const auto& unit) { return unit.unit_id > 12; });
  // The newest comes first by default: id 1 joined one minute ago and id 12 twelve minutes ago.
  for (auto& unit : call.player.u_unit) unit.in_date = call.now - TimeSpan::minutes(unit.unit_id);
}

struct UnitList : Test {
  // With the default order id 7 is at index 6 and gives "unit_006". An id that is filtered out
  // gives the index after the last row, which no icon has.
  static std::string icon(int unit_id) {
    const auto ids = listed();
    return formatText("unit_{0:D3}", std::ranges::find(ids, unit_id) - ids.begin());
  }
  bool has(int unit_id, const std::string& mark) { return shows(icon(unit_id) + "/" + mark); }
  bool shows(const std::string& path) { return game.find(path) && game.find(path)->isActive(); }
  // Needs an edit to be under way, since what Behind() returns is dereferenced unchecked.
  static auto edited() { return gdParty(PartyEdit::Behind()->party).unit_id; }
  static void sendAway(std::uint16_t unit_id) {
    gdRequest request;
    request.request_id = 1;
    request.unit_id = unit_id;
    gdUserData::Request().Request.set(request);
  }
  // A failed ASSERT_EQ leaves just this helper; the test that called it goes on.
  void edit(const char* what) {
    game.open(View::UIUnitTopView);
    game.tap("party_list_btn");
    game.tap(what);
    ASSERT_EQ(game.view(), View::UIUnitListView);
  }

  Playing game{Twelve};
  static constexpr const char* enter = "anchor_bottom/btn00_s_01";
};

TEST_F(UnitList, ShowsCompanionsAndLeadsToTheirStatus) {
  game.open(View::UIUnitListView);
  game.look("units/list");
  EXPECT_EQ(game.text("subwin/label_num_00"), "12");
  EXPECT_TRUE(has(gdUserData::Party().LeadingUnit(), "ic_unit_party"));
  EXPECT_FALSE(has(10, "ic_unit_party"));
  // The plain list has no slots to confirm, so the enter button must stay out of reach.
  EXPECT_FALSE(game.reaches(enter));
  game.tap(icon(7));
  EXPECT_EQ(game.text("name_hutatuna/label_11"), "ノーチェ");
  EXPECT_TRUE(game.reaches("btn_pow_up"));
}

TEST_F(UnitList, OneSlotTakesOnlyWhoIsInNoOther) {
  // The window numbers count from 1, so window 2 edits the slot at index 1.
  edit("party_00/unit_window_2");
  const auto before = edited();
  // This companion holds slot 0, so the tap must change nothing: slot 1 keeps its mark.
  game.tap(icon(before[0]));
  EXPECT_TRUE(has(before[0], "ic_deactive"));
  EXPECT_TRUE(has(before[1], "ic_active"));
  game.tap(icon(10));
  game.look("units/list_one_slot");
  // The pick has moved to 10, but the party mark goes by the edit as it was opened, so the former
  // holder still has it.
  EXPECT_FALSE(has(before[1], "ic_active"));
  EXPECT_TRUE(has(before[1], "ic_unit_party"));
  // Picks stay in the list's own slots until enter is tapped.
  EXPECT_EQ(edited(), before);

  // A long tap on 9 shows the status without picking 9, and 10 is still the pick after the way
  // back.
  game.longTap(icon(9));
  ASSERT_EQ(game.view(), View::UIUnitStatusView);
  EXPECT_FALSE(game.reaches("btn_pow_up"));
  game.back();
  EXPECT_TRUE(has(10, "ic_active"));

  game.tap(enter);
  EXPECT_EQ(game.view(), View::UIUnitTopView);
  // Opens the list for another slot, so that there is an edit behind it for edited() to read.
  game.tap("party_00/unit_window_1");
  EXPECT_THAT(edited(), ElementsAre(before[0], 10, before[2], before[3]));
}

TEST_F(UnitList, StillShowsItsRowsWhileItIsLeftForHome) {
  edit("party_00/unit_window_2");
  const auto list = game.find(icon(1))->getInParents<UIListBase>();
  UIBase::ViewHolder()->ChangeView(View::UIHomeView);
  // Waits for the moment when the edit is gone but the list's rows can still be drawn. Redrawing
  // them must then work from the view's own copy of the edit.
  game.until([] { return !PartyEdit::Behind(); });
  list->ResetListData();
  game.settle();
  EXPECT_EQ(game.view(), View::UIHomeView);
}

TEST_F(UnitList, AllSlotsAreFilledFromTheLowestThatIsFree) {
  edit("btn_change/btn00_s_00");
  // Leaves the slots as 9, 3, 7, 0; one is still free, so enter is disabled.
  for (const int id : {9, 3, 7}) game.tap(icon(id));
  EXPECT_FALSE(game.find(enter)->get<UICommonButton>()->isEnabled());
  // 1 takes the last slot: 9, 3, 7, 1. Tapping 3 again clears its slot, and 12 gets it as the
  // lowest free one: 9, 12, 7, 1.
  for (const int id : {1, 5, 3, 12}) game.tap(icon(id));  // 5 finds no room; 3 makes some
  game.look("units/list_all_slots");
  // The number on the icon is the slot index plus one, so index 1 reads "2".
  EXPECT_EQ(game.text(icon(12) + "/ic_equipment"), "2");
  EXPECT_FALSE(has(5, "ic_deactive"));
  std::uint32_t cost = 0;
  for (const int id : {9, 12, 7, 1}) cost += gdUserData::Unit().GetUnit(id)->getCost();
  EXPECT_EQ(game.text("label_basecost_point"), std::to_string(cost));
  game.tap(enter);

  // The back key drops what was picked.
  game.tap("btn_change/btn00_s_00");
  game.tap(icon(2));
  game.back();
  game.tap("party_00/unit_window_1");
  EXPECT_THAT(edited(), ElementsAre(9, 12, 7, 1));
}

TEST_F(UnitList, ChangesThatWereDroppedOnAWayRoundDontComeBackWithThePick) {
  game.open(View::UIUnitTopView);
  const auto before = gdParty(PartyEdit::Stored(1)).unit_id;
  // Puts 10 into the first slot of the edit, then opens the second slot, so the list has seen a
  // party with 10 in it.
  game.tap("party_00/unit_window_1");
  game.tap(icon(10));
  game.tap(enter);
  game.tap("party_00/unit_window_2");
  game.tap("anchor/btn_menu");
  game.tap("btn_icon_kyokai");
  // This answer gives up the changes, so on the way back the list meets a party without 10 and
  // must take its slots afresh. Had it kept the old ones, enter would bring 10 back into the first
  // slot.
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  ASSERT_EQ(game.view(), View::UIRequestView);
  game.back();
  game.tap(icon(9));
  game.tap(enter);
  game.tap("party_00/unit_window_1");
  EXPECT_THAT(edited(), ElementsAre(before[0], 9, before[2], before[3]));
}

TEST_F(UnitList, APartyDearerThanAllStaminaIsRedButAllowed) {
  // The table row is shared beyond this test, so the token puts the old cost back when the test
  // ends, even after a failed assertion.
  auto& dear = const_cast<Table::M_UnitRow&>(*gdTable::Instance()->Unit.Item(10));
  const Token restore([&dear, cost = std::exchange(dear.cost, 900)] { dear.cost = cost; });
  edit("party_00/unit_window_1");
  const auto cost = game.find("label_basecost_point")->get<Label>();
  game.tap(icon(10));
  // These are the bytes of 0xee3f3f, the colour for a total above the full stamina. It is a
  // warning, and enter stays enabled.
  EXPECT_EQ(cost->color(), Color::bytes(238, 63, 63));
  EXPECT_TRUE(game.find(enter)->get<UICommonButton>()->isEnabled());
  // In a single slot the new pick replaces the old one, so the 900 drops out of the total.
  game.tap(icon(9));
  EXPECT_EQ(cost->color(), Color::bytes(255, 255, 255));
}

TEST_F(UnitList, ChoosesWhoIsPoweredUpButNobodyWhoIsAway) {
  game.open(View::UIUnitListView);
  sendAway(3);
  game.tap(icon(7));
  game.tap("btn_pow_up");
  ASSERT_EQ(game.view(), View::UIUnitEnhanceView);
  const std::string screen = "ui_equipment_strengthening_01(Clone)";
  EXPECT_THAT(game.text(screen), HasSubstr("ノーチェ"));
  // Leads from the enhance view to the list, which now has that view behind it in the history and
  // so chooses whom to power up.
  game.tap("bg_1");
  game.look("units/list_enhance");
  EXPECT_TRUE(has(3, "ic_deactive"));
  game.tap(icon(3));
  // The tap on 3 must do nothing, so the list is still the current view.
  ASSERT_EQ(game.view(), View::UIUnitListView);
  game.tap(icon(5));
  EXPECT_THAT(game.text(screen), HasSubstr("ヒバナ"));
}

TEST_F(UnitList, TheDialogSortsAndFiltersOnlyWithOk) {
  game.open(View::UIUnitListView);
  game.tap("btn_sort_00");
  game.look("units/sort");
  game.tap("sort_00/switches/btn06_s_04");
  // Leaves the dialog without OK, so the switch just tapped must not count.
  game.back();
  EXPECT_THAT(listed(), SizeIs(12));

  game.tap("btn_sort_00");
  game.tap("sort_00/switches/btn06_s_04");
  game.tap("btn01_s_01");
  game.tap("btn_dialog_r");
  // By default the lowest id comes first, so this shows the order turned round as well as the
  // filter at work.
  EXPECT_THAT(listed(), ElementsAre(10, 9, 7));
  EXPECT_TRUE(shows("btn_sort_00/check_on"));
  // The number is that of all companions held, not of the three rows left.
  EXPECT_EQ(game.text("subwin/label_num_00"), "12");
  game.look("units/list_filtered");
  game.tap("unit_000");
  EXPECT_EQ(game.text("name_hutatuna/label_11"), "クロウタ");
}

TEST_F(UnitList, FiltersKnowThoseWithoutQelSupportersAndSkillsThatAwaken) {
  auto& first = const_cast<Table::M_UnitRow&>(*gdTable::Instance()->Unit.Item(1));
  // Keeps a copy of the whole row, because several of its columns are changed below.
  const Token restore([&first, was = first] { first = was; });
  first.qel_type = Table::eID_QelType::NoLearm;
  first.btl_type = Table::eM_UnitBattleType::eBT_SupportChara;
  first.init_skillset_id = first.aw_skillset_id1 = 0;
  first.aw_skillset_id2 = 1;
  // Switches on one filter and turns the other listed ones off, so no earlier call has a say in
  // the result.
  const auto withOnly = [](int filter_id) {
    for (const int id : {101, 102, 103, 104, 105, 106, 107, 111, 112, 113, 114, 115, 121, 122})
      UIUnitList_Sort::_savedata.values[id] = id == filter_id;
    return listed();
  };
  EXPECT_THAT(withOnly(101), AllOf(Contains(1), Not(Contains(3))));
  EXPECT_THAT(withOnly(102), AllOf(Contains(3), Not(Contains(1))));
  EXPECT_THAT(withOnly(115), AllOf(Contains(1), Not(Contains(3))));
  EXPECT_THAT(withOnly(111), AllOf(Contains(3), Not(Contains(1))));
  // Awakened once, companion 1 has the first two skill sets, both 0, and is left out. The second
  // awakening adds aw_skillset_id2, which is 1, and it is listed once.
  for (const int awake : {1, 2}) {
    gdUserData::Unit().Character.find(1)->awake_cnt = awake;
    EXPECT_THAT(withOnly(121), Contains(1).Times(awake - 1));
  }
}

TEST_F(UnitList, SortsByEachKey) {
  // Each key gets its own winner, so a sort by the wrong key puts the wrong id in front. Date
  // needs no change, as id 1 is already the newest.
  gdUnit& best = *gdUserData::Unit().Character.find(8);
  best.lv = 999;
  gdUserData::Unit().Character.find(2)->hp = 999'999;
  gdUserData::Unit().Character.find(4)->mop = 999'999;
  gdUserData::Unit().Character.find(6)->friendly = 999;
  using Sort = UIUnitList_Sort;
  for (const auto& [key, first] :
       {std::pair{Sort::Date, 1}, {Sort::Level, 8}, {Sort::HP, 2}, {Sort::MOP, 4}, {Sort::Friendly, 6}}) {
    Sort::_savedata.sortType = key;
    EXPECT_EQ(listed().front(), first) << key;
  }
}

TEST_F(UnitList, ARequestGreysThoseWhoAreAway) {
  game.open(View::UIGiftBoxView);
  const int leader = gdUserData::Party().LeadingUnit();
  sendAway(leader);
  // Must come before the view opens, because OnAwake takes the id and sets it back to 0.
  UIRequestUnitView::SetReq(2);
  game.open(View::UIRequestUnitView);
  game.look("units/list_request");
  for (const char* mark : {"ic_unit_irai", "ic_unit_party", "ic_deactive"})
    EXPECT_TRUE(has(leader, mark)) << mark;
  EXPECT_FALSE(has(10, "ic_deactive"));
  game.longTap(icon(leader));
  EXPECT_EQ(game.view(), View::UIUnitStatusView);
  EXPECT_FALSE(game.reaches("btn_pow_up"));
  // The view has to remember its request id over the look at the status, or it would leave again
  // at once.
  game.back();
  EXPECT_EQ(game.view(), View::UIRequestUnitView);
}

TEST(RequestUnits, StayWhereTheyWereScrolledToDuringALook) {
  Playing game(Veteran, View::UIRequestView);
  game.tap("item_000/btn_00");
  // Looks the list up anew at each call, since the one on screen after the way back need not be
  // the one from before.
  const auto list = [&] { return game.find("ui_request_unitserect(Clone)")->get<UIListBase>(); };
  list()->SetScrollPosition(100);
  game.longTap("unit_010");
  game.back();
  EXPECT_NEAR(list()->ScrollPosition(), 100, 1);
}

}  // namespace
