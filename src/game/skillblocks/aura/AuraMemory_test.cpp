/*
 * Plays through the aura memory screens with a simulated finger and a server player made to
 * measure. withBoard prepares that player, EditingAura opens the select view and turns board cells
 * into screen points for its drags, and the tests compare the outcome as text. Two states matter:
 * places() reads the copy on the open board, storedPlaces() what the player's data hold, and after
 * an edit they differ until a save has succeeded. The texts keep the order of the contents, and a
 * block that is set again goes to the end, so the expected order also tells what was set last.
 */
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "engine/base/Format.h"
#include "engine/touch/Input.h"
#include "game/skillblocks/aura/UIAuraMemoryBoard.h"
#include "game/skillblocks/aura/UIAuraMemoryEditView.h"
#include "game/skillblocks/blocks/UISkillBlockList_Sort.h"
#include "net/netSeq.h"
#include "protocol/Avatar.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tests/tools/Playing.h"
#include "ui/view/UIViewHolder.h"

using testing::ElementsAre;

namespace {

// These blocks keep their shapes: 101 is three in a row, 103 and 110 two, 106 a small L, 108 a large one.
// 109 to 112 are passive.
Prepare withBoard(int size, std::vector<int> blocks,
                  std::vector<bsNetResCommonSkillBlockPosition> placed = {}) {
  return [=](server::Call& call) {
    // The newcomer's own blocks are cleared before the listed ones are given, so the lists in the
    // tests can be counted on.
    Newcomer(call);
    auto& player = call.player;
    player.u_skill_block.clear();
    for (const int id : blocks)
      server::give(call, {.type = RewardKind::eSkillBlock, .value = std::uint32_t(id), .num = 1});
    server::give(call, {.type = RewardKind::eInchip, .value = 101, .num = 1});
    player.u_status.am_width = player.u_status.am_length = static_cast<std::uint8_t>(size);
    player.u_status.a_skillblock_max = 3;
    // Passive blocks get two slots, or ten on the 9 by 9 board; active ones get three on either.
    player.u_status.p_skillblock_max = static_cast<std::uint8_t>(size == 9 ? 10 : 2);
    auto& avatar = player.u_avatar[0];
    avatar.u_skillblock_position = placed;
    // With all levels at 30, a block whose need is raised to 32 is exactly 2 out of reach.
    avatar.inc_qel_enha_lv = avatar.inc_qel_trans_lv = avatar.inc_qel_emit_lv = avatar.inc_qel_conj_lv =
        avatar.inc_qel_mani_lv = avatar.inc_qel_spec_lv = 30;
  };
}

// Both ends are included, which makes 28 blocks.
std::vector<int> allBoardBlocks() {
  std::vector<int> ids;
  for (int id = 101; id <= 128; ++id) ids.push_back(id);
  return ids;
}

// Each place ends in a space, the last one too, and an empty memory gives an empty text.
std::string placesOn(const gdAuraMemory& memory) {
  std::string all;
  for (const auto& [id, x, y] : memory.contents) all += formatText("{0}@{1},{2} ", id, x, y);
  return all;
}
// Looks at avatar 1 only, and am_no must be a memory that exists, since the result of Find is used
// unchecked.
std::string storedPlaces(int am_no) { return placesOn(*gdUserData::AuraMemory().Find(1, am_no)); }

struct EditingAura : Playing {
  explicit EditingAura(const Prepare& player) : Playing(player, View::UIAuraMemorySelectView) {}

  void edit() { tap("anchor_btn_bottom/btn00_s"); }
  // Answers only the question before the save. If the server refuses, another dialog comes up that
  // the test has to answer itself.
  void save() {
    tap("btn00_s_00");
    answer(Dialog::AURAMEMORY_EDIT_SAVECHECK);
  }
  Ref<UIAuraMemoryBoard> board() const { return find("memory_dodai")->parent()->get<UIAuraMemoryBoard>(); }
  std::string places() const { return placesOn(board()->Memory()); }

  // World positions count from the middle of the screen, which is at 480,360 for the finger.
  static Vec2 onScreen(Vec3 world) { return world.xy() + Vec2{480, 360}; }
  // Gives the middle of a cell of 48 pixels; y is subtracted because rows count downwards while
  // the world's y goes up. Cell 0,0 is thus 24 pixels right of the panel's corner and 24 below it.
  // Fractions are meant for blocks of even width: two in a row dropped at 0.5,2 have their middle
  // between two columns and land on 0,2.
  Vec2 cell(float x, float y) const {
    return onScreen(board()->panel->worldPosition()) + Vec2{x + 0.5f, -y - 0.5f} * 48;
  }
  Vec2 listed(int id) const { return onScreen(find("button_" + std::to_string(id))->worldPosition()); }

  // It sets off sideways, and leaves the finger down. A block hangs from the finger by its middle.
  void carry(Vec2 from, Vec2 to) {
    // The short step to the left makes the list take this for a horizontal drag and lift the
    // block; a mostly vertical start would scroll the list. The frames in between let the lifting
    // happen before the finger jumps to its goal.
    Input::get().fingerDown(1, from);
    Input::get().fingerMoved(1, from - Vec2{20, 0});
    frames(2);
    Input::get().fingerMoved(1, to);
    frames(2);
    // Remembered so that drop() lets go right here and a test can carry on from the same point.
    finger = to;
  }
  void drop() {
    Input::get().fingerUp(1, finger);
    frames(3);
  }
  void move(Vec2 from, Vec2 to) {
    carry(from, to);
    drop();
  }
  Vec2 finger;
};

}  // namespace

TEST(AuraMemory, IsFilledSavedAndChosenForMissions) {
  // The slots are 3 active and 2 passive, which the labels below count against.
  EditingAura game(withBoard(5, {101, 103, 106, 108, 109, 110}));
  EXPECT_FALSE(game.reaches("btn_arrow_l"));
  game.tap("btn_arrow_r");
  game.edit();
  // 6.4 is past the last of the five columns, so the picture shows the block hanging free from the
  // finger instead of snapped to a cell.
  game.carry(game.listed(101), game.cell(6.4f, 2));
  game.look("skillblocks/edit_dragging");
  game.move(game.finger, game.cell(1, 0));
  game.move(game.listed(110), game.cell(0.5f, 2));
  // It is gripped by its left cell but hangs by its middle, so 3.3 comes to 3.8 - 1 = 2.8 in
  // columns, rounded to 3, and row 4.4 is rounded to 4.
  game.move(game.cell(0, 2), game.cell(3.3f, 4.4f));
  EXPECT_EQ(game.places(), "101@0,0 110@3,4 ");
  EXPECT_FALSE(game.find("button_101")) << "it has left the list";

  // Only the next request fails, so the second save below goes through with the same board.
  game.failNext(endpoints::AmEdit, {.status = eStatusCodeTable::SC_ForbiddenDeleteAvatar});
  game.save();
  game.answer();
  EXPECT_EQ(game.places(), "101@0,0 110@3,4 ") << "a refused save keeps the board";
  EXPECT_EQ(storedPlaces(2), "");

  game.save();
  ASSERT_EQ(game.view(), View::UIAuraMemorySelectView);
  EXPECT_EQ(storedPlaces(2), "101@0,0 110@3,4 ");
  EXPECT_EQ(game.text("data_01/block_a"), "アクティブ 1 / 3 120");
  EXPECT_EQ(game.text("data_01/block_ｐ"), "パッシブ 1 / 2 80");
  // The sum of both kinds: 120 active and 80 passive.
  EXPECT_EQ(game.text("subwin/label_num_01"), "200");

  game.tap("btn05_m_01");
  game.answer(Dialog::AURAMEMORY_SETTING_SINGLE);
  EXPECT_EQ(game.text("btn05_m_01"), "ミッションで使用中");
  EXPECT_EQ(gdUserData::Avatar().GetAvatar(1)->am_no_single, 2);
  // Choosing the memory for missions must leave the other choice where it was.
  EXPECT_EQ(gdUserData::Avatar().GetAvatar(1)->am_no_gvg, 1);
  game.look("skillblocks/select");
  game.checkStore();
}

TEST(AuraMemory, TakesDropsOnlyOnFreeCells) {
  EditingAura game(withBoard(5, {101, 103, 108, 110}, {{1, 108, 0, 0}, {1, 110, 3, 4}}));
  game.edit();
  const std::string start = game.places();
  // Three in a row dropped at column 1 would start at 0,0, where 108 lies. Coming from the list it
  // has no earlier place, so it is taken off again.
  game.move(game.listed(101), game.cell(1, 0));
  game.move(game.listed(101), game.cell(-1, 2));
  EXPECT_EQ(game.places(), start) << "from the list onto a block, and beside the board";
  game.move(game.cell(3, 4), game.cell(0.5f, 1));
  EXPECT_EQ(game.places(), start) << "from the board onto a block: it goes back";

  // 103 goes into the hollow of the L, onto 1,1 and 2,1. The L is then dropped on 0,0 again, which
  // moves its entry behind that of 103.
  game.move(game.listed(103), game.cell(1.5f, 1));
  game.move(game.cell(0, 0), game.cell(1, 1));
  EXPECT_EQ(game.places(), "110@3,4 103@1,1 108@0,0 ");
  // The L was set last, yet a press inside its outline but off its own cells has to reach the
  // block that lies there.
  game.press(game.cell(1, 1));
  EXPECT_EQ(game.text("data_a/block_00/label_00"), "なみまくら") << "the corner of the L isn't the L's";

  // Dropped beside the board it returns to the list, where the next tap can find its button.
  game.move(game.cell(3, 4), game.cell(7, 2));
  EXPECT_EQ(game.places(), "103@1,1 108@0,0 ");
  game.tap("button_110");
  game.look("skillblocks/edit_preview");
  game.move(game.cell(0.5f, 0.5f), game.cell(2.5f, 3));
  EXPECT_EQ(game.places(), "103@1,1 108@0,0 110@2,3 ") << "the preview is lifted, once";
  // Lifting the preview makes a new block on the board and hides the preview, which isn't counted
  // among the blocks.
  EXPECT_EQ(game.board()->Blocks().size(), 3u);
}

TEST(AuraMemory, KeepsAnEditOnlyOnTheWayToTheChips) {
  EditingAura game(withBoard(5, {101, 110}));
  game.edit();
  game.move(game.listed(101), game.cell(1, 0));
  game.press(game.cell(1, 0));
  // The chip view is the one way out that asks nothing, and coming back finds the edit as it was.
  game.tap("data_a/btn01_s");
  ASSERT_EQ(game.view(), View::UIInChipSelectView);
  game.back();
  EXPECT_EQ(game.places(), "101@0,0 ");

  game.back();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW, Playing::No);
  EXPECT_EQ(game.places(), "101@0,0 ");
  // The edit view stays in the history here. Agreeing to leave throws the edit away at once, so
  // the way back shows the stored, empty memory.
  UIBase::ViewHolder()->ChangeView(View::UISkillBlockListView);
  game.settle();
  game.answer(Dialog::AURAMEMORY_EDIT_CHANGEVIEW);
  game.back();
  ASSERT_EQ(game.view(), View::UIAuraMemoryEditView);
  EXPECT_EQ(game.places(), "");
}

TEST(AuraMemory, WarnsOfBlocksThatCannotGoOn) {
  EditingAura game(withBoard(2, {101, 103, 106, 109, 110, 113, 201}, {{1, 103, 0, 0}}));
  // 103 already lies on the board and fills the only active slot, so 113 is one too many.
  game.change([](server::Call& call) { call.player.u_status.a_skillblock_max = 1; });
  // Four needs go up to 32 against levels of 30, and two go down to 1, so only the four fall
  // short.
  auto& needy = const_cast<Table::M_SkillBlockRow&>(*gdTable::Instance()->SkillBlock.Item(106));
  needy.qel_enha_need_lv = needy.qel_emit_need_lv = needy.qel_mani_need_lv = needy.qel_spec_need_lv = 32;
  needy.qel_trans_need_lv = needy.qel_conj_need_lv = 1;
  game.edit();
  // First 110, which can go on, and 113, which only lacks a slot; then 106 with its missing
  // levels; last 101 and 109, too large for 2 by 2. 103 is missing because it is on the board, 201
  // because it is neither active nor passive.
  EXPECT_THAT(game.board()->object()->get<UIAuraViewListFrame>()->DataList(),
              ElementsAre(110, 113, 106, 101, 109));
  EXPECT_EQ(game.text("button_113/deactive"), "数がいっぱい");
  EXPECT_EQ(game.text("button_109/deactive"), "大きすぎる");
  // Four levels fall short, but the button shows three icons.
  std::vector<std::string> icons;
  for (const auto& icon : game.find("button_106/deactive/qel")->getAllInChildren<Sprite>(false))
    icons.push_back(icon->spriteName());
  EXPECT_THAT(icons, ElementsAre("aura_icon_qel_01", "aura_icon_qel_03", "aura_icon_qel_00"));

  // A block with a warning can be neither dragged from the list nor previewed by a tap.
  game.move(game.listed(113), game.cell(0.5f, 1));
  game.tap("button_113");
  EXPECT_EQ(game.places(), "103@0,0 ");
  EXPECT_FALSE(game.find("dummyMesh")->isActiveInTree());
  game.look("skillblocks/edit_warnings");

  game.longTap("button_106");
  // The level of 30 less the need of 32.
  EXPECT_EQ(game.text("qel/red_00"), "-2");
  EXPECT_FALSE(game.find("qel/red_01")->isActiveInTree());
  game.look("skillblocks/popup_active");
}

TEST(AuraMemory, FillsItselfWithTheStrongestBlocksActiveOnesFirst) {
  // The powers are raised after withBoard has given the blocks, as there is nothing to find
  // before.
  EditingAura game([](server::Call& call) {
    withBoard(5, {201, 110, 108, 101, 103, 113}, {{1, 110, 3, 4}})(call);
    server::find(call.player.u_skill_block, 103)->btl_power += 1000;
    server::find(call.player.u_skill_block, 110)->btl_power += 2000;
  });
  game.edit();
  game.tap("btn00_s_01");
  // 110 is the strongest but passive, so it comes after the active ones. 103, 108 and 101 use up
  // the three active slots, which leaves 113 out. The L at 2,0 leaves two cells free to its left:
  // too few for 101, which goes down to row 3, but enough for 110.
  EXPECT_EQ(game.places(), "103@0,0 108@2,0 101@0,3 110@0,1 ");
}

TEST(AuraMemory, KeepsWhatIsStrongerThanItsOwnFilling) {
  EditingAura game([](server::Call& call) {
    withBoard(2, {103, 106, 110}, {{1, 103, 0, 0}, {1, 110, 0, 1}})(call);
    auto& blocks = call.player.u_skill_block;
    // One point more puts 106 first in the filling. Its three cells leave a single one of the four
    // free, so neither 103 nor 110 fits beside it, and 106 alone is weaker than the two together.
    server::find(blocks, 106)->btl_power = server::find(blocks, 103)->btl_power + 1;
  });
  game.edit();
  game.tap("btn00_s_01");
  EXPECT_EQ(game.places(), "103@0,0 110@0,1 ");
}

TEST(AuraMemory, IsRepairedWhenShownAndCanBeCopied) {
  // 103 covers the third cell of 101, 108 would need more than the two columns left from 3 on, and
  // 109 isn't among the blocks given.
  EditingAura game(
      withBoard(5, {101, 103, 108, 110},
                {{1, 101, 0, 0}, {1, 103, 2, 0}, {1, 108, 3, 3}, {1, 109, 0, 2}, {1, 110, 0, 4}}));
  EXPECT_EQ(storedPlaces(1), "103@2,0 110@0,4 ")
      << "without the covered, the overhanging and the unowned one";
  // Nothing can be pasted before something has been copied.
  EXPECT_FALSE(game.find("btn06_m_01")->get<UICommonButton>()->isEnabled());
  game.tap("btn06_m_00");
  game.answer(Dialog::AURAMEMORY_QUICKSAVE);
  game.longTap("memory_00/Panel/block_110");
  game.look("skillblocks/popup_passive");
  game.back();
  // The drag starts on a block, but on this view it moves on to the second memory instead of
  // lifting the block.
  game.drag("memory_00/Panel/block_103", {-300, 0});
  game.tap("btn06_m_01");
  game.answer(Dialog::AURAMEMORY_QUICKLOAD);
  EXPECT_EQ(storedPlaces(2), "103@2,0 110@0,4 ");
  EXPECT_TRUE(game.find("memory_01/Panel/block_103"));

  game.leave();
  game.open(View::UIAuraMemorySelectView);
  EXPECT_FALSE(game.find("btn06_m_01")->get<UICommonButton>()->isEnabled())
      << "the copy has gone with the scene";
}

TEST(AuraMemory, IsCopiedFromOneAvatarToAnother) {
  Playing game(Veteran, View::UIAvatarView);
  game.change([](server::Call& call) { call.player.u_avatar[0].u_skillblock_position = {{1, 101, 1, 2}}; });
  const auto openMemories = [&] {
    game.tap("btn_auramemory");
    game.tap("menu_auraememory/btn_00");
  };
  openMemories();
  game.tap("btn06_m_00");
  game.answer(Dialog::AURAMEMORY_QUICKSAVE);
  game.back();
  game.tap("avatar_left/btn_arrow_r");
  openMemories();
  game.tap("btn06_m_01");
  game.answer(Dialog::AURAMEMORY_QUICKLOAD);
  // Avatar 2, memory 1: the copy takes the places along but not the avatar it came from.
  EXPECT_EQ(placesOn(*gdUserData::AuraMemory().Find(2, 1)), "101@1,2 ");
  game.checkStore();
}

TEST(AuraMemory, TheLargestBoardFitsAndItsListScrolls) {
  EditingAura game([](server::Call& call) {
    withBoard(9, allBoardBlocks())(call);
    auto& avatar = call.player.u_avatar[0];
    avatar.inc_qel_enha_lv = 0;
    rules::AuraBoard board(9, 9);
    // Places each block on the first free spot, in this order, and notes only those that displaced
    // nothing.
    for (const std::uint16_t id : {120, 108, 104, 128, 127, 126, 125, 124, 112, 111, 109, 123, 110}) {
      const auto shape = rules::BlockShape::of(call.tables, id);
      const auto cell = board.firstFit(shape);
      if (cell && board.set(id, shape, *cell).empty())
        avatar.u_skillblock_position.push_back({1, id, std::uint8_t(cell->x), std::uint8_t(cell->y)});
    }
    // 110 took part in the filling and is removed afterwards, so that it is in the list for the
    // swipe below.
    std::erase_if(avatar.u_skillblock_position, [](auto& place) { return place.skillblock_id == 110; });
  });
  game.look("skillblocks/select_full");
  game.edit();
  const std::string placed = game.places();
  game.find("block_120")->get<UICommonButton>()->OnTapButton();
  // More upwards than sideways, so the list has to scroll although the finger starts on a block.
  game.swipe(game.listed(110), {-20, 100});
  EXPECT_GT(game.board()->object()->get<UIAuraViewListFrame>()->ScrollPosition(), 50);
  // Lifting 110, a passive block, would have replaced the active block's panel.
  EXPECT_TRUE(game.find("data_a")->isActiveInTree()) << "nothing was lifted";
  EXPECT_EQ(game.places(), placed);
  game.look("skillblocks/edit_full");
}

// AURA_DRAGS in the environment says how many drags there are on each board.
TEST(AuraMemory, TheServerTakesWhateverTheScreenCanMake) {
  EditingAura game(withBoard(5, allBoardBlocks()));
  // The fixed seed gives the same drags on each run.
  std::mt19937 chance(20);
  const auto below = [&](std::size_t end) { return chance() % end; };
  const char* wanted = std::getenv("AURA_DRAGS");
  const int drags = wanted ? std::atoi(wanted) : 40;
  std::size_t most = 0;
  for (int size = 5; size <= 9; ++size) {
    game.change([&](server::Call& call) {
      call.player.u_status.am_width = static_cast<std::uint8_t>(size);
      // Even sizes are one row shorter than wide, so the boards are 5x5, 6x5, 7x7, 8x7 and 9x9.
      call.player.u_status.am_length = static_cast<std::uint8_t>(size - (size % 2 == 0));
      // From 2 slots on the smallest board to 10 on the largest, as in withBoard.
      call.player.u_status.p_skillblock_max = static_cast<std::uint8_t>(2 * size - 8);
    });
    game.edit();
    // Tenths of a cell over the whole width, from the left edge on. On the boards with a row less,
    // some points fall below the board.
    const auto anywhere = [&] {
      return game.cell(float(below(size * 10u)) / 10 - 0.5f, float(below(size * 10u)) / 10 - 0.5f);
    };
    for (int step = 0; step < drags; ++step) {
      const auto list = game.board()->object()->get<UIAuraViewListFrame>();
      // About one step in thirty lets the board fill itself, so drags also start from a crowded
      // board.
      if (below(30) == 0) game.find("btn00_s_01")->get<UICommonButton>()->OnTapButton();
      list->SetScrollPosition(124.f * float(below(7)));
      game.frames();
      // Half the drags start on the board, the others on one of three by three buttons of the
      // list; both may hit nothing.
      game.move(
          below(2) ? anywhere() : Vec2{577.f + 134.f * float(below(3)), 490.f - 124.f * float(below(3))},
          anywhere());

      std::set<std::pair<int, int>> covered;
      // insert fails on a cell that is already covered, so two blocks on one cell end the test.
      for (const auto& [id, x, y] : game.board()->Memory().contents)
        for (const auto cell : rules::BlockShape::of(*gdTable::Instance(), id).cells())
          ASSERT_TRUE(covered.insert({x + cell.x, y + cell.y}).second) << game.places();
      most = std::max(most, game.board()->Blocks().size());
      // A drag that changed nothing needs no request.
      if (storedPlaces(1) == game.places()) continue;
      // Saves without leaving the view or answering a dialog. The stored places follow only if the
      // server agrees, so a refusal shows as a wait that isn't fulfilled.
      Tasks::get().run([memory = game.board()->Memory()]() -> Task<> { co_await SaveAuraMemory(memory); });
      game.until([&] { return storedPlaces(1) == game.places(); }, 20);
    }
    game.settle();
    game.back();
    game.checkStore();
  }
  // Makes sure that the drags did fill a board and didn't just miss.
  EXPECT_GE(most, 5u);
}
