/*
 * Plays through the chip screens as a player would, by taps, drags and dialogs, against a server
 * whose replies can be held, lost or refused. Each test builds a Tinkering game from a list of
 * chips, sometimes with a function that alters the player on the server first, and then compares
 * what the screen shows with what was stored. In game.no, game.cell and game.chip a chip goes by
 * its place in that list, counted from 0, wherever the screen happens to sort it. The tests cover
 * the list, the detail view, sale, slots and powering up, with an eye on requests that must take
 * effect only once.
 */
#include <gmock/gmock.h>

#include "data/gdUserGeneral.h"
#include "engine/touch/Input.h"
#include "engine/touch/Slider.h"
#include "game/items/RewardDialog.h"
#include "game/skillblocks/Tinkering_test.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/chips/UIInChipDetailView.h"
#include "game/skillblocks/chips/UIInChipListBase.h"
#include "game/skillblocks/chips/UIInChipList_Sort.h"
#include "net/bsNetClient.h"
#include "protocol/Avatar.h"
#include "protocol/Inchip.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "ui/view/UIViewHolder.h"

using namespace testing;

namespace {

const GameServer::Fault refusal{.status = eStatusCodeTable::SC_ExceedItemLimit};

// Warnings are appended to a question, each on a line of its own, hence the leading line break.
std::string line(int text) { return "\n" + gdTable::GetString(text); }

// Block 101 has slots of the types 1, 2 and 3, which open at the awakenings 0, 1 and 3.
void seatTheFirst(server::Call& call) {
  // Puts the first chip of the test's list into the block, so tests can check how a chip in use is
  // treated.
  server::owned(call.player.u_skill_block, 101).slot1 = call.player.u_inchip[0].inchip_no;
}

// The list is opened first, so that the slot screen has a view to return to. The target has to be
// set before that screen opens.
void openSlots(Tinkering& game, std::uint16_t skillblock_id) {
  game.open(View::UIInChipListView);
  UISkillBlockDetailView::SetTarget(skillblock_id);
  game.open(View::UIInChipSelectView);
}

auto listOf(Tinkering& game) { return game.find("scrollview/grid")->getInParents<UIInChipListBase>(); }

// The server does it, but the player waits in vain and asks again.
void agreeAndLoseTheReply(Tinkering& game, const Endpoint& endpoint, const DialogReplaceText& question) {
  // A short timeout keeps the wait for the lost reply brief.
  bsNetClient::WWW_TIMEOUT_SEC = 2;
  // Held before the question is answered, because that answer sends the request.
  Token lost = game.hold(endpoint);
  game.settles = false;
  game.answer(question);
  game.until([&] { return game.dialog().find("返事がとどきません") != std::string::npos; });
  lost.drop();
  game.settles = true;
  // Confirms the message about the missing reply, which sends the request a second time. Callers
  // count two requests and check that the effect came once.
  game.answer();
}

TEST(ChipList, MarksNamesAndOpensItsChips) {
  Tinkering game({{101, 5},
                  {102},
                  {103},
                  {104},
                  {105},
                  {106},
                  {107},
                  {108},
                  {109},
                  {110},
                  {111},
                  {112},
                  {113},
                  {114, 3},
                  {115}},
                 [](server::Call& call) {
                   seatTheFirst(call);
                   call.player.u_inchip[0].is_favorite = true;
                   // Far more than the chip needs, so it ends at its cap and the slider in its
                   // detail view is full.
                   rules::addExp(call.tables, call.player.u_inchip[0], 99'999);
                 });
  game.open(View::UIInChipListView);
  EXPECT_EQ(game.text("block_a/label_num_01") + "/" + game.text("block_a/label_num_02"), "15/100");
  EXPECT_TRUE(game.shows(game.cell(0) + "/ic_lock") && game.shows(game.cell(0) + "/ic_equipment"));
  EXPECT_FALSE(game.shows(game.cell(1) + "/ic_lock") || game.shows(game.cell(1) + "/ic_equipment"));
  game.tap(game.cell(13));
  EXPECT_EQ(game.text("1line"), "竜のくしゃみ");
  game.look("chips/list");
  // A second tap on the same chip takes the focus away, and the name with it.
  game.tap(game.cell(13));
  EXPECT_EQ(game.text("1line"), "");

  game.longTap(game.cell(13));
  game.look("chips/detail");
  EXPECT_EQ(game.text("sell/label_num_00"), "5,000");
  game.back();
  // Looking at a chip and going back without touching the favourite toggle must not bother the
  // server.
  EXPECT_THAT(game.asked(endpoints::InchiFavorite), IsEmpty());

  game.longTap(game.cell(0));
  game.look("chips/detail_in_a_block");
  EXPECT_EQ(game.find("subwin_00/exp")->get<Slider>()->value(), 1);
  game.tap("btn_block/btn_fav");
  // The changed mark is saved on the way back. Refused, the player stays on the detail view; the
  // second attempt succeeds, returns to the list and removes the lock.
  game.failNext(endpoints::InchiFavorite, refusal);
  game.back();
  game.answer();
  EXPECT_EQ(game.view(), View::UIInChipDetailView);
  game.back();
  EXPECT_EQ(game.view(), View::UIInChipListView);
  EXPECT_FALSE(game.shows(game.cell(0) + "/ic_lock"));
  game.checkStore();
}

TEST(ChipList, IsSortedAndFiltered) {
  Tinkering game({{104}, {101, 4}, {104, 2}, {103}});
  const auto& no = game.no;
  game.open(View::UIInChipListView);
  const auto listed = [&] { return listOf(game)->DataList(); };
  // Unsorted by the player, the newest chip comes first.
  EXPECT_THAT(listed(), ElementsAre(no[3], no[2], no[1], no[0]));

  game.tap("btn_sort_00");
  game.look("chips/sort");
  game.tap("btn_step_arrow_r");
  // This switch lets the two chips 104 and the 103 through and drops the 101, which is no[1].
  game.tap(game.find("select_01/sort_00/switches")->child(1));
  game.look("chips/sort_types");
  game.tap("btn_dialog_r");
  EXPECT_THAT(listed(), ElementsAre(no[3], no[2], no[0]));
  EXPECT_TRUE(game.shows("btn_sort_00/check_on"));

  SortValues& values = UIInChipList_Sort::_savedata;
  // Also drops the filter set in the dialog, so all four chips are back in the results below.
  values.Reset();
  values.sortType = UIInChipList_Sort::Name;
  // The two chips 104 share a name and come oldest first.
  EXPECT_THAT(UIInChipList_Sort::Result(), ElementsAre(no[0], no[2], no[1], no[3]));
  values.sortType = UIInChipList_Sort::Rank;
  // The ranks are 4 for no[1] and 2 for no[2]. The last two are equal and come newest first, the
  // other way round than by name.
  EXPECT_THAT(UIInChipList_Sort::Result(), ElementsAre(no[1], no[2], no[3], no[0]));
}

TEST(ChipDetail, OfTheTablesHasNothingOfThePlayers) {
  Tinkering game({{101}});
  game.open(View::UIInChipListView);
  // Both views need a target that nobody has set here, so they have to leave by themselves.
  for (const int needsSomething : {View::UIInChipDetailView, View::UIInChipSelectView}) {
    UIView::Holder()->ChangeView(needsSomething);
    game.frames(60);
    game.settle();
    EXPECT_EQ(game.view(), View::UIInChipListView) << "with nothing to show it goes back";
  }
  RewardCategory::DialogOpen(RewardCategory::RC_Chip, 112, 1);
  game.settle();
  game.look("chips/popup_master");
  // A turn is stored in hundredths and shown with two decimals, so 7 reads as 0.07.
  EXPECT_EQ(game.text("status_00/label_num_04"), "0.07");
  EXPECT_FALSE(game.shows("ui_aura_inchip_data_dialog(Clone)/btn_fav") ||
               game.shows("ui_aura_inchip_data_dialog(Clone)/rank"));
  game.back();

  UIInChipDetailView::SetMaster(112);
  game.open(View::UIInChipDetailView);
  game.look("chips/detail_master");
  EXPECT_FALSE(game.shows("anchor_btn_top/btn_fav") || game.shows("btn_block") || game.shows("win_rank"));
  game.back();
  EXPECT_EQ(game.view(), View::UIInChipListView);
  // A chip of the tables has no mark to save, so neither the popup nor the view may have asked.
  EXPECT_THAT(game.asked(endpoints::InchiFavorite), IsEmpty());
}

// The first chip sits in a block and can't be sold. The other three bring 1,700 together; the last
// of them is worth 100 and becomes a favourite on the way, which leaves 1,600.
TEST(ChipSale, SellsWhatIsSpareOnceThoughTheReplyIsLost) {
  Tinkering game({{101}, {104, 4}, {104}, {103}}, seatTheFirst);
  const auto before = gdUserData::General().Dovin();
  game.open(View::UIInChipSellView);
  EXPECT_FALSE(game.shows(game.cell(0))) << "it sits in a block";
  EXPECT_FALSE(game.isOn("btn00_m") || game.shows("ui_aura_inchip_sell(Clone)/empty"));
  for (const int index : {1, 2, 3}) game.tap(game.cell(index));
  EXPECT_EQ(game.text("sell/label_num_00"), "1,700");

  // A favourite leaves the strip. Until that is saved, its popup stays and keeps the back key.
  game.longTap(game.slot(2));
  game.tap("btn_fav");
  game.look("chips/popup");
  EXPECT_EQ(game.text("ui_aura_inchip_data_dialog(Clone)/rank"), "ランクなし");
  EXPECT_TRUE(game.shows("ui_aura_inchip_sell(Clone)/empty"));
  // The first attempt to close the popup fails, so its button must still be within reach. The
  // second one saves and closes only the popup, not the screen below.
  game.failNext(endpoints::InchiFavorite, refusal);
  game.back();
  game.answer();
  EXPECT_TRUE(game.reaches("btn_fav"));
  game.back();
  ASSERT_EQ(game.view(), View::UIInChipSellView);
  // Now a favourite, the chip is greyed out and a tap no longer adds it, so the price stays.
  game.tap(game.cell(3));
  EXPECT_TRUE(game.shows(game.cell(3) + "/ic_deactive"));
  EXPECT_EQ(game.text("sell/label_num_00"), "1,600");
  game.look("chips/sell");

  game.tap("btn00_m");
  game.look("chips/sell_question");
  agreeAndLoseTheReply(game, endpoints::InchipSale,
                       {Dialog::INCHIP_SELL_CHECK,
                        {"1,600", line(Text::INCHIP_WARNING_RARITY) + line(Text::INCHIP_WARNING_RANK)}});
  game.answer({Dialog::INCHIP_SELL_SUCCESS, {"1,600"}});
  // Two requests went out, but the money may rise by one sale only.
  EXPECT_THAT(game.asked(endpoints::InchipSale), SizeIs(2));
  EXPECT_EQ(gdUserData::General().Dovin(), before + 1600);
  EXPECT_EQ(game.text("sell/label_num_00"), "0");
  game.checkStore();
}

// All forty chips are alike and worth 100 each, so the price tells how many are on the strip.
TEST(ChipStripScreen, TakesSidewaysDragsAndLeavesTheOthersToTheList) {
  Tinkering game({{101, 0, 40}});
  game.open(View::UIInChipSellView);
  const auto list = listOf(game);
  const auto price = [&] { return game.text("sell/label_num_00"); };

  game.drag(game.cell(39), {150, 0});
  EXPECT_EQ(price(), "0") << "dropped beside the strip";
  game.dragTo(game.cell(39), game.slot(9));
  EXPECT_EQ(price(), "100");
  EXPECT_EQ(list->DataList().size(), 39u);
  // Moved within the strip, the chip stays chosen. Dragged out of it, as in the next step, it goes
  // back to the list.
  game.dragTo(game.slot(0), game.slot(12));
  EXPECT_EQ(price(), "100");
  game.drag(game.slot(0), {500, 0});
  EXPECT_EQ(price(), "0");

  const Vec2 start = game.pointOf(game.cell(35));
  Input::get().fingerDown(1, start);
  // Eight steps of 20 run from 0 to 140 to the left, and the finger is lifted at that same point.
  // The finger stays down in between, so the test can look at a chip in mid-drag.
  for (int step = 0; step < 8; ++step)
    game.frames(), Input::get().fingerMoved(1, start - Vec2{20.f * step, 0});
  game.frames(5);
  // The chip has left the list as soon as it hangs on the finger, not only when it is dropped.
  EXPECT_THAT(list->DataList(), Not(Contains(game.no[35])));
  game.save("build/tour/chips/drag.png");
  Input::get().fingerUp(1, start - Vec2{140, 0});
  game.settle();
  EXPECT_EQ(price(), "100");
  // A sideways drag must not have scrolled the list as well.
  EXPECT_NEAR(list->ScrollPosition(), 0, 1);

  // Mostly upright, so it belongs to the list: it scrolls and chooses nothing.
  game.drag(game.cell(30), {-60, 200});
  EXPECT_GT(list->ScrollPosition(), 100);
  EXPECT_EQ(price(), "100");
}

TEST(ChipStripScreen, IsFoundAgainWithoutWhatIsNoLongerSpare) {
  Tinkering game({{101}, {102}, {103}, {104}, {105}});
  game.open(View::UIInChipEnhanceView);
  // The first tap chooses the chip to be powered up, the other three its materials, at 100 each.
  for (const int index : {4, 0, 1, 2}) game.tap(game.cell(index));
  EXPECT_EQ(game.text("subwin/label_num_00"), "300");
  game.open(View::UIInChipListView);
  // Changed while another screen is open. One material now sits in a block and another is gone, so
  // of 300 only 100 remains, while the chosen chip stays.
  game.change([&](server::Call& call) {
    seatTheFirst(call);
    server::remove(call.player.u_inchip, game.no[1]);
  });
  game.back();
  EXPECT_EQ(game.text("name_value") + game.text("subwin/label_num_00"), "どくの実100");

  game.open(View::UIInChipListView);
  game.change([&](server::Call& call) { server::remove(call.player.u_inchip, game.no[4]); });
  game.back();
  // Without the chip to be powered up, the screen asks for one again.
  EXPECT_EQ(game.text("name_value"), gdTable::GetString(Text::INCHIP_ENHANCE_TARGETSELECT));
}

TEST(ChipSlots, AreFilledPreviewedAndSaved) {
  // Block 120 has the types 2 1 3 2 1 2 3 1 2 2, of which six are open after two awakenings.
  Tinkering game({{101}, {102, 3}, {103}, {104, 5}, {105}, {111}, {109}}, [](server::Call& call) {
    seatTheFirst(call);
    give(call, {RewardKind::eSkillBlock, 120, 3});
  });
  const auto& no = game.no;
  openSlots(game, 120);
  EXPECT_TRUE(game.shows(game.slot(5)) && !game.shows(game.slot(6)));
  // Takes the first slot of its type by hand, and the button below then fills the other open slots
  // around it.
  game.tap(game.cell(3));
  game.look("chips/slots_chip");
  game.tap("btn00_s_01");
  EXPECT_TRUE(game.shows(game.cell(0) + "/ic_equipment")) << "it is left to the block that has it";
  EXPECT_TRUE(game.shows(game.cell(4) + "/ic_deactive")) << "the slot of its type is taken";
  // Unlike the button, the player may take a chip out of another block by dragging it here.
  game.dragTo(game.cell(0), "equip/subwin");
  EXPECT_EQ(game.text("block_data/data/label_num_03"), "545");
  // The 545 are a preview only; the stored block keeps its 300 until the change is saved.
  EXPECT_EQ(game.block(120).Power(gdUserData::Belongings()), 300);
  game.look("chips/slots");

  game.back();
  // Leaving with unsaved changes asks first, and No keeps the player on the screen.
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, Playing::No);
  const DialogReplaceText question{Dialog::INCHIP_EQUIP_SAVECHECK, {line(Text::INCHIP_WARNING_EQUIP)}};
  game.failNext(endpoints::SkillblockEdit, refusal);
  game.tap("btn00_s_00");
  game.answer(question);
  game.answer();
  // A refused save must not lose the arrangement, so the same question can be answered once more.
  EXPECT_EQ(game.text("block_data/data/label_num_03"), "545");
  game.tap("btn00_s_00");
  game.answer(question);
  EXPECT_EQ(game.view(), View::UIInChipListView);
  // The chips follow the slot types 2 1 3 2 1 2. The four slots that aren't open yet stay 0.
  EXPECT_THAT(game.block(120).chips(), ElementsAre(no[3], no[1], no[6], no[5], no[0], no[2], 0, 0, 0, 0));
  // A chip sits in one block at a time, so the block it came from has lost it.
  EXPECT_EQ(game.block(101).slot1, 0u);
  game.checkStore();
}

TEST(ChipSlots, DoNotBringBackWhatWasGivenUp) {
  Tinkering game({{101}, {102}}, seatTheFirst);
  openSlots(game, 101);
  game.tap(game.slot(0));
  game.tap(game.cell(1));
  game.tap(game.slot(0));
  // The power without any chip, after the seated one and its replacement were both taken out.
  EXPECT_EQ(game.text("block_data/data/label_num_03"), "120");
  game.tap(game.cell(1));
  UIView::Holder()->ChangeView(View::UIInChipSellView);
  game.settle();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  game.back();
  // The arrangement was given up when the view changed, so the block is back as saved, with its
  // first chip in place.
  EXPECT_EQ(game.text("block_data/data/label_num_03"), "140");
}

TEST(ChipPowerup, BringsWhatThePreviewShowsOnceThoughTheReplyIsLost) {
  Tinkering game({{101}, {103}, {105, 4}, {104, 5}, {102}}, seatTheFirst);
  game.open(View::UIInChipEnhanceView);
  game.look("chips/powerup_0_empty");
  // Chosen by a drag this time. The chip sits in a block, which doesn't keep it from being powered
  // up, only from being a material.
  game.drag(game.cell(0), game.way(game.cell(0), "item/bg") + Vec2{0, -30});
  for (const int index : {1, 2, 3}) game.tap(game.cell(index));
  game.look("chips/powerup_1_chosen");
  const auto preview = [&](const char* value) {
    return game.text(formatText("status/{0}/value_after", value));
  };
  // Noted before the request, to be compared with the values on the result page.
  const std::string expected = preview("senryoku") + " " + preview("aura") + " " + preview("turn");

  game.tap("btn00_m");
  game.look("chips/powerup_2_question");
  agreeAndLoseTheReply(game, endpoints::InchipGrowth,
                       {Dialog::INCHIP_ENHANCE_CHECK,
                        {150, line(Text::INCHIP_WARNING_RARITY) + line(Text::INCHIP_WARNING_RANK)}});
  // The animation takes a while, hence the higher limit.
  game.until([&] { return game.shows("ui_stronger/next"); }, 1500);
  game.look("chips/powerup_4_success");
  game.press({100, 100});
  game.look("chips/powerup_5_result");
  EXPECT_EQ(game.text("tab_inchip_status/values_powerup"), expected);
  game.tap("btn00");
  EXPECT_EQ(game.text("level/before/value"), "5");
  EXPECT_FALSE(game.isOn("btn00_m"));
  EXPECT_THAT(game.asked(endpoints::InchipGrowth), SizeIs(2));
  // The materials' experience was added once, though two requests were sent.
  EXPECT_EQ(game.chip(0)->exp, 397u);
  game.checkStore();

  game.tap(game.cell(4));
  // The reply is held to the end of the test, so the animation can be caught in its middle phases.
  // Settling and waiting are off, as they would run past these moments.
  const Token late = game.hold(endpoints::InchipGrowth);
  game.settles = game.waits = false;
  game.tap("btn00_m");
  game.tap("btn_dialog_r");
  game.until([&] { return game.shows("ui_kyouka"); });
  game.frames(22);
  game.save("build/tour/chips/powerup_3_materials.png");
  game.until([&] { return !game.shows("ui_kyouka/GameObject/icon"); });
  game.save("build/tour/chips/powerup_3_white_out.png");
}

TEST(ChipPowerup, StopsAtTheCapAndAtThePurse) {
  // The first is at its cap of 15, the second one point below it.
  Tinkering game({{101, 0, 2}, {103, 0, 3}}, [](server::Call& call) {
    rules::addExp(call.tables, call.player.u_inchip[0], 3920);
    rules::addExp(call.tables, call.player.u_inchip[1], 3919);
    call.player.u_status.dovin = 700;
  });
  game.open(View::UIInChipEnhanceView);
  game.tap(game.cell(1));
  game.tap(game.cell(2));
  // One material is enough to reach the cap, so the next one is greyed out.
  EXPECT_EQ(game.text("level/after/value"), "15");
  EXPECT_TRUE(game.isOn("btn00_m"));
  EXPECT_TRUE(game.shows(game.cell(3) + "/ic_deactive"));

  // Takes the chip out of its frame but leaves the material on the strip, so another chip can be
  // tried with it.
  game.tap("ic_frame_00");
  game.tap(game.cell(0));
  // For the chip at its cap the same material costs 750, which is 50 more than the purse holds.
  EXPECT_TRUE(game.shows("anchor_btn_bottom/error")) << "750";
  game.look("chips/powerup_too_dear");
  game.change([](server::Call& call) { call.player.u_status.dovin = 750; });
  game.tap("ic_frame_00");
  game.tap(game.cell(0));
  EXPECT_FALSE(game.shows("anchor_btn_bottom/error"));
  // The money would do now, but a chip at its cap gains nothing, so the button stays off.
  EXPECT_FALSE(game.isOn("btn00_m")) << "it would eat for nothing";

  game.tap("ic_frame_00");
  game.tap(game.cell(1));
  game.failNext(endpoints::InchipGrowth, refusal);
  game.tap("btn00_m");
  // Agrees to the question. The next answer, after the wait, closes the message about the refusal.
  game.answer();
  game.until([&] { return game.dialog() != ""; });
  game.answer();
  EXPECT_TRUE(game.reaches(game.cell(2))) << "a refusal empties the strip";
  game.checkStore();
}

}  // namespace
