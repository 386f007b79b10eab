// Blocks, boards and chips together, by the ways that a player takes.
#include <gmock/gmock.h>

#include "data/gdOutGame.h"
#include "data/gdUserGeneral.h"
#include "engine/touch/Input.h"
#include "entities/gdAuraMemory.h"
#include "game/missions/MissionProgress_test.h"
#include "game/skillblocks/Tinkering_test.h"
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"
#include "tests/tools/Fighting.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/view/UIViewHolder.h"

namespace {

struct WithBoards : Tinkering {
  using Tinkering::Tinkering;

  // The values are the numbers of the menu's buttons, so Sale taps btn_03.
  enum Entry { Memories, Blocks, Chips, Sale, Feeding };
  void choose(Entry entry) {
    // Goes back three steps at most, so a way that doesn't lead to the avatar view fails at the
    // tap below instead of running on without end.
    for (int step = 0; step < 3 && view() != View::UIAvatarView; ++step) back();
    tap("btn_auramemory");
    tap(formatText("menu_auraememory/btn_{0:D2}", int{entry}));
  }
  void edit() { tap("anchor_btn_bottom/btn00_s"); }

  Ref<UIAuraMemoryBoard> board() const { return find("memory_dodai")->getInParents<UIAuraMemoryBoard>(); }
  // Turns a place on the board into a touch point. A cell measures 48 and the added half aims at
  // its middle, so cell (1, 0) lies at 72, -24 from the panel. An x of 0.5 aims at the border of
  // cells 0 and 1, which is the middle of a block two cells wide.
  Vec2 onBoard(float x, float y) const {
    return board()->panel->worldPosition().xy() + Vec2{480, 360} + Vec2{x + 0.5f, -y - 0.5f} * 48;
  }
  // It sets off sideways; the block's middle ends at `to`.
  void carry(Vec2 from, Vec2 to) {
    Input::get().fingerDown(1, from);
    // The comma ties the two frames to each point, so the game sees the short move sideways before
    // the long one to the target.
    for (const Vec2 point : {from - Vec2{20, 0}, to}) Input::get().fingerMoved(1, point), frames(2);
    Input::get().fingerUp(1, to);
    frames(3);
  }
  void standBefore(int mission_id) {
    btl::BattlePrepare::selectMission(mission_id, 1);
    gdOutGame::InitMission(true);
    open(View::UINormalMissionPartySelectView);
  }
};

TEST(WholeWay, FromTheBoardOverChipsAndANameIntoTheBattle) {
  // The chips go by their places in this list from here on: 0 is fed and kept, 1 to 3 are fed to
  // it, and 4 and 5 are sold.
  WithBoards game({{101}, {103}, {105, 4}, {104, 5}, {102}, {106}}, clearedUpTo(10028));
  game.open(View::UIAvatarView);

  game.choose(game.Memories);
  game.tap("btn_arrow_r");
  game.edit();
  game.carry(game.pointOf("button_101"), game.onBoard(1, 0));
  game.carry(game.pointOf("button_110"), game.onBoard(0.5f, 2));
  // Takes up the second block again by one of its cells, not by its middle, and moves it from row
  // 2 to row 4. The saved board must have the later place.
  game.carry(game.onBoard(0, 2), game.onBoard(3.5f, 4));
  game.tap("btn00_s_00");
  game.answer(Dialog::AURAMEMORY_EDIT_SAVECHECK);
  game.tap("btn05_m_01");
  game.answer(Dialog::AURAMEMORY_SETTING_SINGLE);
  EXPECT_EQ(gdUserData::AuraMemory().Find(1, 2)->contents.at(1).pos_y, 4);
  EXPECT_THAT(game.text("data_01/block_a"), testing::EndsWith(" 120"));
  EXPECT_THAT(game.text("data_01/block_ｐ"), testing::EndsWith(" 80"));
  // The two values above together: 120 + 80.
  EXPECT_EQ(game.text("subwin/label_num_01"), "200");
  game.checkStore();

  game.choose(game.Feeding);
  for (const int index : {0, 1, 2, 3}) game.tap(game.cell(index));
  EXPECT_EQ(game.text("exp/value") + " " + game.text("level/after/value"), "+397 5");
  EXPECT_EQ(game.text("senryoku/value_after") + " " + game.text("turn/value_after"), "36 0.00");
  EXPECT_EQ(game.text("subwin/label_num_00"), "150");
  game.feed();
  // feed leaves the tap that ends the show to its caller.
  game.press({100, 100});
  EXPECT_EQ(game.text("explain/value_02") + " " + game.text("tab_inchip_status/values_powerup"),
            "5 36 4 0.00");
  game.tap("btn00");
  game.checkStore();

  game.choose(game.Blocks);
  game.longTap("button_101");
  game.tap("btn01_s");
  game.dragTo(game.cell(0), game.slot(0));
  const auto preview = [&](int label) {
    return game.text(formatText("block_data/data/label_num_{0:D2}", label));
  };
  // 156 is the block's 120 and the chip's 36. The 34 comes back at the end, as the aura value in
  // the battle.
  EXPECT_EQ(preview(3) + " " + preview(4) + " " + preview(5), "156 34 3.75");
  game.tap("btn00_s_00");
  game.answer(Dialog::INCHIP_EQUIP_SAVECHECK);
  ASSERT_EQ(game.view(), View::UISkillBlockDetailView);
  game.checkStore();

  game.tap("subwin_00/input_00");
  // Two questions follow each other. The first answer is the name that the battle shows later, the
  // second the same in kana alone.
  game.answerWith("あさやけ打ち");
  game.answerWith("あさやけうち");
  game.checkStore();

  game.choose(game.Memories);
  game.tap("btn_arrow_r");
  // The chip counts on the board as well, without a new edit: 200 + 36.
  EXPECT_EQ(game.text("subwin/label_num_01"), "236");

  // Noted right before the sale, so what the earlier steps did to the purse doesn't matter.
  const auto purse = gdUserData::General().Dovin();
  game.choose(game.Sale);
  for (const int index : {4, 5}) game.tap(game.cell(index));
  game.tap("btn00_m");
  game.answer(Dialog::INCHIP_SELL_CHECK);
  game.answer({Dialog::INCHIP_SELL_SUCCESS, {"1,100"}});
  EXPECT_EQ(gdUserData::General().Dovin(), purse + 1100);
  // Of six chips three were fed away and two sold.
  EXPECT_EQ(gdUserData::Inchip().QelInchip.size(), 1u);
  game.checkStore();

  game.standBefore(10012);
  // The battle goes on by itself, so the test waits for its state and counts frames from here on.
  game.settles = false;
  game.tap("mission_start_btn");
  game.until([] { return btl::InGame::mode == btl::InGame::GameMode::Play; }, 3000);
  game.tap("btn_skill");
  game.frames(10);  // the menu slides in
  EXPECT_EQ(game.text("skill_0/name_value") + " " + game.text("skill_0/…/aura_value"), "あさやけ打ち 34");
}

TEST(WholeWay, AnEditOfTheBoardIsGivenUpWithTheChipsUnlessTheWayLeadsBack) {
  WithBoards game({{101}});
  game.open(View::UIAuraMemorySelectView);
  game.tap("btn_arrow_r");
  game.edit();
  game.carry(game.pointOf("button_101"), game.onBoard(1, 0));
  // Goes from the block on the board to the chips while the edit is still unsaved, which both
  // halves of the test need.
  const auto toTheChips = [&] {
    game.press(game.onBoard(1, 0));
    game.tap("data_a/btn01_s");
  };
  toTheChips();
  game.tap(game.cell(0));
  game.back();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  // The way led straight back to the board, so the unsaved block still lies on it.
  EXPECT_EQ(game.board()->Blocks().size(), 1u);

  toTheChips();
  // Now the player goes on to another view instead. The same question is answered, but the block
  // is gone when the board is reached again.
  UIView::Holder()->ChangeView(View::UIInChipListView);
  game.settle();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  game.back();
  game.back();
  ASSERT_EQ(game.view(), View::UIAuraMemoryEditView);
  EXPECT_EQ(game.board()->Blocks().size(), 0u);
}

TEST(WholeWay, AFullShelfLeadsToTheSaleAndAChipToItsBlock) {
  WithBoards game({{101, 0, 2}}, [](server::Call& call) {
    call.player.u_status.inchip_max = 2;
    // The first chip is put into a block beforehand, because the second half of the test goes from
    // the chip to the block that holds it.
    server::owned(call.player.u_skill_block, 101).slot1 = call.player.u_inchip[0].inchip_no;
  });
  game.standBefore(10011);
  game.tap("mission_start_btn");
  // Two chips on a shelf for two: the mission doesn't start, and the answer leads to the sale.
  game.answer({Dialog::MISSION_INCHIP_OVER, {2, 2}});
  EXPECT_EQ(game.view(), View::UIInChipSellView);

  game.open(View::UIInChipListView);
  game.longTap(game.cell(0));
  game.tap("btn_block/btn_fav");
  game.tap("btn00_mini");
  EXPECT_THAT(game.text("subwin_00/input_00"), testing::EndsWith("ともしび打ち"));
  EXPECT_TRUE(game.chip(0)->is_favorite);
}

TEST(WholeWay, BackFromTheLibraryOneFindsWhatOneLookedAt) {
  WithBoards game({{101}, {104}});
  // Looks up another entry than the one in view and goes back twice, out of the entry and out of
  // the library. If the library's choice replaced the view's own, the texts below would show the
  // wrong chip or block.
  const auto lookUp = [&](const char* tab, const char* entry) {
    UIView::Holder()->ChangeView(View::UILibraryView);
    game.settle();
    game.tap(tab);
    game.tap(entry);
    game.back();
    game.back();
  };
  game.open(View::UIInChipListView);
  game.longTap(game.cell(0));
  lookUp("option_lib_btn_02", "button_3");
  EXPECT_EQ(game.text("subwin_00/Label_00"), "いそぐ砂時計");
  EXPECT_TRUE(game.reaches("btn_fav"));

  game.open(View::UISkillBlockListView);
  game.longTap("button_101");
  lookUp("option_lib_btn_01", "button_9");
  game.tap("btn01_s");
  // The same once more from the next view, which must also find block 101 again and not the 9 from
  // the library.
  lookUp("option_lib_btn_01", "button_9");
  EXPECT_EQ(game.text("block_data/label_00"), gdTable::Instance()->SkillBlock.Item(101)->name);
}

}  // namespace
