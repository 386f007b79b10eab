/*
 * Plays the skill block screens against a server that runs in the test, and checks sorting,
 * renaming, the detail pages, the popup and the drawing of the meshes. Each test starts a Playing
 * with a prepared player, goes through the screens by taps and answers, and reads labels and
 * objects back. Where a test needs particular master data, it writes into the loaded tables, so
 * that game code reads the changed rows. Changes to the player are made on the server's side
 * through game.change.
 */
#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "engine/content/Resources.h"
#include "engine/touch/Slider.h"
#include "engine/touch/Toggle.h"
#include "entities/gdBelongings.h"
#include "game/skillblocks/blocks/BlockFacts.h"
#include "game/skillblocks/blocks/UISkillBlockDetailView.h"
#include "game/skillblocks/blocks/UISkillBlockList_Sort.h"
#include "game/skillblocks/blocks/UISkillBlockNameDialog.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "game/skillblocks/shape/UISkillBlockMesh.h"
#include "net/netSeq.h"
#include "rules/Growth.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Filter.h"
#include "tests/tools/Playing.h"
#include "ui/dialog/UIInputDialog.h"
#include "ui/list/UISortDialog.h"
#include "ui/view/UIViewHolder.h"

using testing::HasSubstr, testing::IsEmpty;
using BlockSort = UISkillBlockList_Sort;
using FilterType = Table::eM_FilterFilterType;

namespace {

// The last one is the newest.
Prepare owningBlocks(std::vector<std::uint32_t> ids) {
  // Starts from a newcomer and replaces his blocks and chips, so that a test knows exactly what he
  // owns. Block 101 is laid on a memory of the first avatar, which the equipment sign in
  // AreRenamed relies on.
  return [=](server::Call& call) {
    Newcomer(call);
    call.player.u_skill_block.clear();
    call.player.u_inchip.clear();
    call.player.u_avatar[0].u_skillblock_position = {{3, 101, 0, 0}};
    for (int hour = 0; const std::uint32_t id : ids) {
      server::give(call, {.type = RewardKind::eSkillBlock, .value = id, .num = 1});
      // The hour is raised before use: the first block dates from 98 hours ago, the second from
      // 97, so no two dates are equal and sorting by date has one answer.
      call.player.u_skill_block.back().in_date = call.now - TimeSpan::hours(99 - ++hour);
    }
  };
}

// Opens a row of the shared tables for writing. Game code that looks the row up afterwards sees
// the change.
Table::M_SkillBlockRow& blockRow(int id) {
  return const_cast<Table::M_SkillBlockRow&>(*gdTable::Instance()->SkillBlock.Item(id));
}

// Sets all six needs. The three without a parameter become 0, so nothing from the real row can
// influence a filter or a label.
void setNeeds(int id, std::uint32_t enhance, std::uint32_t emit, std::uint32_t conjure = 0) {
  auto& row = blockRow(id);
  row.qel_trans_need_lv = row.qel_mani_need_lv = row.qel_spec_need_lv = 0;
  std::tie(row.qel_enha_need_lv, row.qel_emit_need_lv, row.qel_conj_need_lv) =
      std::tuple(enhance, emit, conjure);
}

}  // namespace

// Each case joins one sort key with at most one kind of filter; type 0 stands for no filter. By
// Level the expected order is just that in which the blocks were given. In the last case 103 drops
// out because it needs only Emit, while 106 stays although it needs nothing.
TEST(SkillBlocks, AreSortedAndFiltered) {
  Playing game(owningBlocks({101, 108, 110, 103, 106}));
  setNeeds(108, 3, 2);
  setNeeds(103, 0, 1);
  setNeeds(106, 0, 0);
  const struct {
    int key;
    bool isAsc;
    int type;
    std::vector<std::uint32_t> on;
    std::vector<AuraItem> expected;
  } cases[] = {
      {BlockSort::Date, false, 0, {}, {106, 103, 110, 108, 101}},
      {BlockSort::Name, true, 0, {}, {110, 106, 101, 103, 108}},
      {BlockSort::Level, false, 0, {}, {101, 108, 110, 103, 106}},
      {BlockSort::Size, false, 0, {}, {108, 101, 106, 110, 103}},
      {BlockSort::Cost, true, FilterType::eBlockType, {1}, {106, 101, 103, 108}},
      {BlockSort::Power, true, FilterType::eBlockHeight, {2}, {110, 106, 103}},
      {BlockSort::Turn, true, FilterType::eBlockWidth, {2, 3}, {106, 108}},
      {BlockSort::Rarity, false, FilterType::eBlockNeedQelType, {0, 1}, {108, 101, 110, 106}},
  };
  for (const auto& one : cases) {
    // Assigns new values for every case, so no filter is left over from the one before.
    SortValues& values = BlockSort::_savedata = SortValues(one.key);
    values.isAsc = one.isAsc;
    // Switches are kept by filter_id, while the case names the filter's own value, so the rows of
    // the table translate. The count is 1 for a listed value and 0 for the others.
    for (const auto& row : gdTable::Instance()->Filter)
      if (row.type == one.type) values.values[row.filter_id] = std::ranges::count(one.on, row.filter);
    EXPECT_EQ(BlockSort::Result(), one.expected) << "by key " << one.key;
  }

  // The choice of the last case is still saved. Its two switches now point at kind 7, beyond the
  // six of QelKinds, so no block may match, not even one without needs.
  for (const auto& row : gdTable::Instance()->Filter)
    if (row.type == FilterType::eBlockNeedQelType && row.filter <= 1)
      const_cast<Table::M_FilterRow&>(row).filter = 7;
  EXPECT_THAT(BlockSort::Result(), IsEmpty()) << "there is no such kind of Qel";
}

// The list has to come back from the detail page at the place where it was left, and its filter
// dialog has to keep switches that exclude each other apart.
TEST(SkillBlocks, TheListKeepsItsPlaceAndItsFilter) {
  Playing game(Veteran, View::UISkillBlockListView);
  // Looks the list up on every use, so no reference is kept across the change of views.
  const auto list = [&] { return game.find("list_scroll")->getInParents<UIAuraViewListFrame>(); };
  game.drag("list_scroll/scrollview/grid/button_" + std::to_string(list()->DataList()[12]), {0, 124});
  const float place = list()->ScrollPosition();
  // Makes sure that the drag has really moved the list; at place 0 the later comparison would
  // prove nothing.
  ASSERT_GT(place, 60);
  game.longTap("button_" + std::to_string(list()->DataList()[12]));
  // Ties the button to the sorted result: entry 12 on the screen must be entry 12 of Result().
  EXPECT_EQ(UISkillBlockDetailView::target(), BlockSort::Result()[12]);
  game.back();
  EXPECT_NEAR(list()->ScrollPosition(), place, 1);

  game.tap("btn_sort_00");
  const auto dialog = game.find("ui_aura_block_sort")->get<UISortDialog>();
  const auto types = dialog->Switches(FilterType::eBlockType),
             commands = dialog->Switches(FilterType::eCommandType);
  // The two taps contradict each other. Choosing a command has to bring the block type back to the
  // first switch, and choosing the second type again has to clear the command.
  game.tap(types[1].toggle->object());
  game.tap(commands[0].toggle->object());
  EXPECT_TRUE(types[0].toggle->value() && !types[1].toggle->value()) << "only active blocks have commands";
  game.look("skillblocks/sort");
  game.tap(types[1].toggle->object());
  EXPECT_FALSE(commands[0].toggle->value());
  game.tap("btn_dialog_r");
  EXPECT_TRUE(game.find("btn_sort_00/check_on")->isActiveInTree());
  // Active is 1 and Passive 2, so this one comparison rules out Unit and System.
  for (const AuraItem id : list()->DataList())
    EXPECT_LE(BlockFacts::KindOf(*BlockFacts::Owned(id)), BlockFacts::Passive);
  game.tap("button_" + std::to_string(list()->DataList()[1]));
  game.look("skillblocks/list");
}

// Goes through renaming from the detail page: a forbidden word, a step back from the reading, an
// empty reading, and an empty name that restores the first one.
TEST(SkillBlocks, AreRenamed) {
  Playing game(owningBlocks({101, 110, 201}), View::UISkillBlockListView);
  // Three counts read as one text, not block 110: one active, one passive and none in the third
  // place.
  EXPECT_EQ(game.text("block_a/label_num") + game.text("block_p/label_num") + game.text("block_s/label_num"),
            "110");
  EXPECT_TRUE(game.find("button_101/ic_equipment")->isActiveInTree());
  EXPECT_FALSE(game.find("button_110/ic_equipment")->isActiveInTree());
  game.longTap("button_101");
  game.tap("btn01_s");
  // The block has an open slot, but owningBlocks has taken all chips away, so the button warns
  // instead of changing the view.
  game.answer(Dialog::SKILLBLOCK_INCHIP_EDIT_WARNING);

  std::string rude;
  // Takes the word from the server's own list, so the test holds whatever that list contains.
  game.change([&](server::Call& call) { rude = call.content<server::Limits>().ng_words.at(0); });
  game.tap("subwin_00/input_00");
  game.answerWith(rude);
  game.answerWith("");
  EXPECT_THAT(game.dialog(), HasSubstr("その名前はつかえません"));
  game.answer();
  // After the refusal the label still shows the first reading and name, as SetName runs only on
  // success.
  EXPECT_EQ(game.text("subwin_00/input_00"), "ともしびうち ともしび打ち");

  game.tap("subwin_00/input_00");
  game.answerWith("[あかり");
  // The left button gives up the reading, which leads back to the name. The dialog offers what was
  // typed before, with its bracket widened from [ to ［.
  game.answerWith("すてる", "btn_dialog_l");
  EXPECT_THAT(game.dialog(), HasSubstr("［あかり")) << "one step back";
  game.answerWith("［あかり］");
  game.answerWith("");
  game.checkStore();
  game.back();
  game.tap("button_101");
  EXPECT_EQ(game.text("block_name"), "［あかり］");
  // A second tap on the same block takes the selection away, and its name with it.
  game.tap("button_101");
  EXPECT_EQ(game.text("block_name"), "");

  game.longTap("button_101");
  game.tap("subwin_00/input_00");
  // An empty name ends the questions at once; no dialog for the reading has to be answered.
  game.answerWith("");
  EXPECT_EQ(game.text("subwin_00/input_00"), "ともしびうち ともしび打ち");
  game.checkStore();
}

// Tries the dialog that has both fields at once. It hands back what was typed and leaves the
// saving to its caller.
TEST(SkillBlocks, NameAndReadingCanBeAskedForTogether) {
  Playing game(owningBlocks({101}), View::UISkillBlockListView);
  std::optional<UISkillBlockNameDialog::Named> named;
  const auto open = [&] {
    Tasks::get().run([&]() -> Task<> {
      // Puts a value in before asking, so an empty result at the end can only come from the
      // dialog.
      named.emplace();
      named = co_await UISkillBlockNameDialog::Open(*BlockFacts::Owned(101));
    });
    game.settle();
  };
  const auto write = [&](const char* field, const std::string& text) {
    // Empties the field first, or the old text could remain beside what is typed.
    game.find(field)->get<TextInput>()->setText("");
    game.typeInto(field, text);
  };
  open();
  game.look("skillblocks/name_dialog");
  write("input_00", "");
  game.tap("btn_dialog_r");
  EXPECT_THAT(game.dialog(), HasSubstr("無効な名前です"));
  game.answer();
  write("input_00", "あかり");
  write("input_01", "[あかり");
  game.tap("btn_dialog_r");
  // input_00 holds the reading and input_01 the name, so the text typed second comes out first,
  // again with a widened bracket.
  EXPECT_EQ(named.value().name + " " + named->ruby, "［あかり あかり");

  open();
  game.back();
  EXPECT_FALSE(named) << "the player has given up";
  EXPECT_EQ(BlockFacts::Owned(101)->name, "ともしび打ち") << "it saves nothing itself";
}

TEST(SkillBlocks, TakeAnotherTextureThatADeveloperTries) {
  Playing game(owningBlocks({101}), View::UISkillBlockListView);
  // Uses a picture of the running game as the other texture, which spares the test a file of its
  // own. The folder must be added before the change, so that the texture can be found.
  game.save(game.dataFolder() / "skillblock_mesh2.png");
  Resources::get().addFolder(game.dataFolder());
  const auto shown = game.find("button_101")->getInChildren<UISkillBlockMesh>();
  const TexturePtr before = shown->texture();
  UISkillBlockMesh::Debug_TexChange();
  EXPECT_NE(shown->texture(), before);
  // A mesh made after the change has to take the new texture as well, not just those already on
  // the screen.
  const auto next = UISkillBlockMesh::Create(shown->object()->parent(), 1);
  next->InitBlock_Small(blockRow(101));
  EXPECT_EQ(next->texture(), shown->texture());
}

// Writes the name straight into the server's player, past the input dialogs, and takes pictures of
// the list with it.
TEST(SkillBlocks, TheLongestNameCanBeRead) {
  Playing game(Veteran);
  game.change([](server::Call& call) {
    auto& block = *server::find(call.player.u_skill_block, 101);
    block.name = "夕なぎの灯ろう返し改";
    block.name_kana = "ゆうなぎのとうろうがえしあらため";
  });
  game.open(View::UISkillBlockListView);
  game.tap("button_101");
  game.look("skillblocks/list_long_name");
}

// Opens the detail view for an active, a passive and a system block, and for a master row that
// isn't owned. Block 101 gets an awakening, some experience and a chip first, so that those parts
// of the page have something to show.
TEST(SkillBlocks, EachKindHasItsPage) {
  Playing game(Veteran, View::UISkillBlockListView);
  game.change([](server::Call& call) {
    auto& block = *server::find(call.player.u_skill_block, 101);
    block.awake_cnt = 1;
    block.exp = 4;
    block.slot1 = call.player.u_inchip[0].inchip_no;
  });
  setNeeds(101, 20, 8, 13);
  const auto show = [&](auto choose, std::uint16_t id, const std::string& picture) {
    // The view reads its target in OnStart, so an open one has to be left before the next block
    // can appear.
    if (game.view() == View::UISkillBlockDetailView) game.back();
    choose(id);
    game.open(View::UISkillBlockDetailView);
    game.look("skillblocks/" + picture);
  };
  show(UISkillBlockDetailView::SetTarget, 101, "detail_active");
  EXPECT_EQ(game.text("data/label_num_00"),
            std::to_string(BlockFacts::Owned(101)->Power(gdUserData::Belongings())) + " 戦闘力");
  // Emit is 8 and Conjure 13. The labels go by the page's own order, in which Conjure comes fifth,
  // after Manipulate, unlike in QelKinds.
  EXPECT_EQ(game.text("label_hex_num_02") + " " + game.text("label_hex_num_04"), "8 13");
  // The first slot holds the chip, the second is open and empty at full alpha, and the third is
  // closed and faded.
  EXPECT_TRUE(game.find("icon_chip_00")->isActiveInTree());
  EXPECT_EQ(game.find("icon_chip_none_01")->get<Sprite>()->alpha(), 1);
  EXPECT_LT(game.find("icon_chip_none_02")->get<Sprite>()->alpha(), 0.3);
  EXPECT_LT(game.find("subwin_00/exp")->get<Slider>()->value(), 1);

  game.change([](server::Call& call) {
    // Far more experience than the block can use, so that it stops at its cap, where the bar must
    // be full and not empty.
    rules::addExp(call.tables, *server::find(call.player.u_skill_block, 102), 99'999'999);
  });
  show(UISkillBlockDetailView::SetTarget, 102, "detail_at_its_cap");
  EXPECT_EQ(game.find("subwin_00/exp")->get<Slider>()->value(), 1);

  // The same row as a fresh block: nothing that was given to the owned one may show, and nothing
  // on the page may be edited.
  show(UISkillBlockDetailView::SetMaster, 101, "detail_master");
  EXPECT_EQ(game.text("data/label_num_00"), "120 戦闘力");
  EXPECT_LT(game.find("icon_chip_none_01")->get<Sprite>()->alpha(), 0.3);
  EXPECT_FALSE(game.reaches("btn01_s") ||
               game.find("subwin_00/input_00")->get<UICommonButton>()->isEnabled() ||
               game.find("awakening")->isActiveInTree());

  show(UISkillBlockDetailView::SetTarget, 111, "detail_passive");
  EXPECT_EQ(game.text("subwin_00/Label_00"), "のこり火");
  show(UISkillBlockDetailView::SetTarget, 401, "detail_system");
  UISkillBlockPopup::Open(blockRow(401));
  game.settle();
  EXPECT_TRUE(game.find("ui_aura_block_data_s_dialog"));
  game.look("skillblocks/popup_system");
}

// Views that lack what they need have to leave by themselves instead of failing on missing data.
TEST(SkillBlocks, TheirScreensGoBackWithNothingToShow) {
  Playing game(Newcomer, View::UIInChipListView);
  const auto expectToGoBack = [&](int view) {
    ASSERT_TRUE(UIView::Holder()->ChangeView(view));
    // Waits for the view to arrive before waiting for the return. The first screen is also the
    // last, so the second wait alone could end before anything had happened.
    game.until([&] { return game.view() == view; });
    game.until([&] { return game.view() == View::UIInChipListView; });
    game.settle();
  };
  expectToGoBack(View::UIAuraMemoryEditView);
  expectToGoBack(View::UISkillBlockDetailView);
  UISkillBlockDetailView::SetTarget(120);  // not the player's
  expectToGoBack(View::UISkillBlockDetailView);

  // With no avatars left ActiveAvatar gives 0, on which the memory view turns back.
  gdUserData::Avatar().Character.clear();
  expectToGoBack(View::UIAuraMemorySelectView);
  expectToGoBack(View::UISkillBlockListView);
}

// The player owns no chips here, so chip 77 can be found only in the belongings handed to the
// popup.
TEST(SkillBlocks, OfAnotherPlayerCountThatPlayersChips) {
  Playing game(owningBlocks({101}), View::UISkillBlockListView);
  setNeeds(101, 99, 0);
  gdBelongings theirs;
  auto chip = rules::newInchip(*gdTable::Instance(), 101);
  chip.inchip_no = 77;
  theirs.Inchip.QelInchip.set(gdInchip{chip});
  gdSkillBlock block = *BlockFacts::Owned(101);
  block.slot1 = 77;
  UISkillBlockPopup::Open(block, theirs);
  game.settle();
  // A fresh block 101 shows 120 in EachKindHasItsPage; the other 20 must come from the chip. The
  // need of 99 isn't marked red, either.
  EXPECT_EQ(game.text("status_00/label_num_03"), "140 戦闘力");
  EXPECT_FALSE(game.find("qel/red_00")->isActiveInTree());
}

TEST(SkillBlocks, AreDrawnInTheColourOfTheirCommand) {
  Playing game(Newcomer, View::UISkillBlockListView);
  const auto mesh = UISkillBlockMesh::Create(game.find("anchor_top"), 99);
  mesh->object()->setWorldPosition({0, 0});
  for (const int id : {101, 103, 105, 107, 108}) {
    mesh->InitBlock_Large(blockRow(id));
    // Steps from the first corner into the inside of a cell, where the plain colour is expected.
    const Vec2 inCell = mesh->vertices()[0].position + Vec2{10, 24};
    const Image screen = Engine::get().picture();
    // Turns a position with its origin in the middle and y upwards into an index of 4 bytes per
    // pixel, counted from the top row. The point (20, 30) lies in row 330, column 500.
    const std::uint8_t* pixel =
        &screen.pixels[std::size_t(4 * ((360 - int(inCell.y)) * screen.width + 480 + int(inCell.x)))];
    const Color seen = Color::bytes(pixel[0], pixel[1], pixel[2]);
    const Color wanted = gdSkillBlock::CommandTypeColor(blockRow(id).cmd_type);
    // The three differences are added up. One step of a byte is about 0.004, so rounding stays
    // well below the limit.
    EXPECT_LT(std::abs(seen.r - wanted.r) + std::abs(seen.g - wanted.g) + std::abs(seen.b - wanted.b), 0.03)
        << id;
  }
  // The mesh still carries the last block's vertices. An unknown shape has to clear them, not
  // leave the old block standing.
  blockRow(101).skill_block_shape_id = 999;
  mesh->InitBlock_Large(blockRow(101));
  EXPECT_THAT(mesh->vertices(), IsEmpty());
}
