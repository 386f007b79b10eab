/*
 * Plays through the library as a veteran and as a newcomer, comparing its tabs with pictures and
 * following taps into the details. Further tests sell things and see what the library still
 * counts, and turn on the developers' switch. The last one looks at the tables instead of the
 * screen, to prove that every item and recipe listed can be obtained somewhere. Tabs are addressed
 * by number, so the tests rely on the order of the library's table.
 */
#include <gmock/gmock.h>

#include <set>

#include "data/gdAchievement.h"
#include "data/gdGiftBox.h"
#include "data/gdShop.h"
#include "data/gdUserData.h"
#include "entities/gdBelongings.h"
#include "game/items/library/UILibrary.h"
#include "net/netSeq.h"
#include "protocol/Achievement.h"
#include "protocol/Equip.h"
#include "protocol/Inventory.h"
#include "protocol/Shop.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_MissionTreasure.h"
#include "tests/tools/Playing.h"
#include "ui/list/UIListBase.h"

using testing::HasSubstr;
using testing::Not;

namespace {

void chooseLibraryTab(Playing& game, int tab) { game.tap("option_lib_btn_0" + std::to_string(tab)); }

// The names follow the order of the tabs, so the newcomer's tab 0 is compared with
// `items/library_new_units`. It ends on tab 6, the items.
void lookThroughLibrary(Playing& game, const std::string& prefix) {
  for (int tab = 0;
       const char* name : {"units", "blocks", "chips", "cards", "equipment", "recipes", "items"}) {
    chooseLibraryTab(game, tab++);
    game.look("items/" + prefix + name);
  }
}

// Inactive buttons are passed over, and an active one counts as held when its `unacq` mark is off.
int entriesHeld(Playing& game) {
  int held = 0;
  for (const auto& button : game.find("list_win/scrollview/grid")->children())
    held += button->isActive() && !button->find("unacq")->isActive();
  return held;
}

}  // namespace

TEST(Library, ShowsAllToTheVeteranAndLeadsToTheDetails) {
  Playing game(Veteran, View::UILibraryView);
  lookThroughLibrary(game, "library_");
  // These tabs open dialogs. The words for the number held must be missing, since the library
  // opens them with a count of 0.
  for (const auto& [tab, says] :
       {std::pair(3, "ターン"), {5, "道場のはちまきの設計図"}, {6, "灯ろうチケット"}}) {
    chooseLibraryTab(game, tab);
    game.tap("button_0");
    EXPECT_THAT(game.dialog(), HasSubstr(says));
    EXPECT_THAT(game.dialog(), Not(HasSubstr("持っている数")));
    game.back();
  }

  // The first three tabs change the view instead, so going back has to restore both tab and scroll
  // position.
  const int details[] = {View::UIUnitStatusView, View::UISkillBlockDetailView, View::UIInChipDetailView};
  const auto list = [&] { return game.find("list_win/scrollview/grid")->get<UIListBase>(); };
  for (int tab = 0; const int detail : details) {
    chooseLibraryTab(game, tab++);
    list()->SetScrollPosition(130);
    game.frames(2);
    // The place is read back after two frames rather than taken to be 130, so the comparison is
    // with where the list really came to rest.
    const float place = list()->ScrollPosition();
    const std::string shown = game.text("list_win");
    game.longTap("button_11");
    EXPECT_EQ(game.view(), detail);
    game.back();
    EXPECT_NEAR(list()->ScrollPosition(), place, 0.5);
    EXPECT_EQ(game.text("list_win"), shown);
  }
  EXPECT_EQ(game.asked(endpoints::LibraryList).size(), 1u) << "coming back asks nothing";
}

TEST(Library, HidesWhatThePlayerHasNotMet) {
  Playing game(Newcomer, View::UILibraryView);
  lookThroughLibrary(game, "library_new_");
  // The look through the tabs ended on the items, so it is two items that are held. `button_0` is
  // a hidden one and opens nothing, while `button_8` is held and its arrow leads to the other.
  EXPECT_EQ(entriesHeld(game), 2);
  game.tap("button_0");
  EXPECT_EQ(game.dialog(), "");
  game.tap("button_8");
  game.tap("btn_step_arrow_r");
  game.frames(20);
  EXPECT_THAT(game.dialog(), HasSubstr("パーのしおり")) << "the arrows pass over what is hidden";
}

TEST(Library, ShowsDevelopersWhatItLeavesOut) {
  Playing game(Newcomer, View::UILibraryView);
  const auto blocks = [&] {
    // Passing by tab 0 has tab 1 filled anew, which is when the switch takes effect.
    for (const int tab : {0, 1}) chooseLibraryTab(game, tab);
    return game.find("list_win/scrollview/grid")->get<UIListBase>()->ListMax;
  };
  const int usual = blocks();
  UILibrary::debug_all_data = true;
  EXPECT_GT(blocks(), usual);
}

TEST(Library, RemembersEquipmentThatWasSoldButNotItems) {
  Playing game(Newcomer);
  game.change([](server::Call& call) { give(call, {RewardKind::eEquip, 105, 1}); });
  // The last piece is taken to be the one just given.
  const std::uint64_t piece = std::prev(gdUserData::Equipment().Equipment.end())->equip_no;
  Tasks::get().run([=]() -> Task<> {
    // The sales run one after the other, so once the item sale has been asked, the one for
    // equipment is over.
    co_await netSeqEquipSale::Ask({std::vector(1, piece)});
    co_await netSeqItemSale::Ask({101, 5});
  });
  game.until([&] { return !game.asked(endpoints::ItemSale).empty(); });
  game.open(View::UILibraryView);
  ASSERT_FALSE(gdUserData::Equipment().Equipment.contains(piece));
  EXPECT_THAT(gdUserData::Equipment().LibraryList, testing::Contains(105));
  chooseLibraryTab(game, 4);
  EXPECT_EQ(entriesHeld(game), 3) << "with the avatar's first weapon and clothes";
  game.tap("button_10");
  EXPECT_THAT(game.dialog(), HasSubstr("灯台守の剣"));
  game.back();
  chooseLibraryTab(game, 6);
  // One fewer than the two a newcomer starts with: an item sold out is hidden again, unlike the
  // sword.
  EXPECT_EQ(entriesHeld(game), 1);
}

TEST(Library, CanBeCompleted) {
  Playing game(Newcomer, View::UIGiftBoxView);
  Tasks::get().run([]() -> Task<> {
    co_await netSeqAchievementList::Ask();
    co_await netSeqShopList::Ask();
  });
  // The shop is asked last, so its offers arriving means that the achievements have been answered
  // too.
  game.until([] { return !gdUserData::Shop().ItemCoin.MShopItem.empty(); });
  const gdTable& tables = *gdTable::Instance();

  // Kind and id go together, because an item and a recipe may share a number.
  std::set<std::pair<int, std::uint32_t>> given;
  const auto note = [&](const auto& rewards) {
    for (const auto& reward : rewards) given.emplace(reward.type, reward.value);
  };
  note(gdUserData::GiftBox().Box);
  note(gdUserData::Achievement().LimitGrp);  // they come as gifts
  note(tables.MissionTreasure);
  for (const auto& offer : gdUserData::Shop().ItemCoin.MShopItem)
    note(gdUserData::Shop().ItemList[offer.shop_item_grp_id]);

  for (const auto& row : tables.Item) {
    const bool isMoney = row.item_id <= 4;
    // Checked both ways: the ids up to 4 must be left out of the library, and no other item may
    // be.
    EXPECT_EQ(row.library_exclusion_flag != 0, isMoney) << row.item_id;
    EXPECT_TRUE(isMoney || given.contains({RewardKind::eItem, row.item_id})) << row.item_id;
  }
  for (const auto& row : tables.Code) {
    // A recipe that the library leaves out needn't be obtainable.
    EXPECT_TRUE(row.library_exclusion_flag || given.contains({RewardKind::eCode, row.code_id}))
        << row.code_id;
    EXPECT_EQ(row.gene_type, Table::eM_CodeGeneType::Equip)
        << row.code_id << ": the forge makes nothing else";
  }
}
