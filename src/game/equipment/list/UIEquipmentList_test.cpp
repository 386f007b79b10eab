/*
 * Checks the order and filters of Arrange on hand-made bags, then the list, its sort dialog and
 * the detail dialog by taps in a simulated game. The order tests compare numbers or ids; the
 * screen tests read labels, listed cells and requests. Steps within a screen test build on one
 * another, so moving or removing one can change what the later ones see.
 */
#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataGuild.h"
#include "engine/base/Format.h"
#include "engine/touch/PopupList.h"
#include "game/equipment/Dressing_test.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "game/equipment/detail/UIEquipmentDetailItem.h"
#include "game/equipment/list/UIEquipmentSortDialog.h"
#include "game/items/RewardDialog.h"
#include "protocol/Equip.h"
#include "protocol/GuildRoster.h"
#include "tables/gdTable.h"

using Sort = UIEquipmentSortDialog;
using Ids = std::vector<int>;

namespace {

// Numbers the pieces 1, 2, 3 in bag order. With the default settings, descending by number, the
// result is therefore the bag reversed, less what the filter drops.
Ids arranged(const Sort::SortValues& values, Sort::eSortType type, const Ids& bag) {
  std::vector<gdEquipment> pieces;
  for (const int id : bag) {
    pieces.push_back(gdEquipment::AtLevel(id, 1));
    pieces.back().equip_no = pieces.size();
  }
  Sort::Arrange(values, type, pieces);
  Ids ids;
  for (const auto& piece : pieces) ids.push_back(piece.equip_id);
  return ids;
}

}  // namespace

// In BP ascending, four pieces tie at 50. Weapons 4 and 1 go first by motion id, then hats 5 and 3
// by rarity 2 and 3, then coat 2 with 90. Descending moves the coat to the front and swaps the
// hats, while the weapons stay 4, 1 ahead of them.
TEST(EquipmentOrder, GoesByTheKeyThenTheKindThenTheRarity) {
  Playing game(Newcomer);
  const struct {
    Sort::eSortMode key;
    Ids ascending, descending;
  } cases[] = {
      {Sort::TIME, {1, 2, 3, 4, 5}, {5, 4, 3, 2, 1}}, {Sort::FAV, {1, 3, 4, 5, 2}, {2, 1, 3, 4, 5}},
      {Sort::RARE, {2, 5, 4, 1, 3}, {4, 1, 3, 5, 2}}, {Sort::LV, {1, 2, 4, 5, 3}, {3, 1, 2, 4, 5}},
      {Sort::BP, {4, 1, 5, 3, 2}, {2, 4, 1, 3, 5}},   {Sort::ATK, {5, 3, 2, 4, 1}, {4, 1, 3, 5, 2}},
      {Sort::DEF, {4, 1, 2, 5, 3}, {3, 5, 2, 4, 1}},
  };
  // A spear and a sword of rarity 3, a coat of 1, and hats of 3 and 2.
  const auto piece = [](int no, int id, int lv, int power, int atk, int def) {
    gdEquipment made;
    // One favourite, so FAV leaves four pieces tied, and they must stay in bag order in both
    // directions.
    made.equip_no = no, made.equip_id = id, made.lv = lv, made.is_favorite = no == 2;
    made.btl_power = power, made.atk = atk, made.def = def;
    return made;
  };
  const std::vector bag{piece(1, 109, 1, 50, 30, 0), piece(2, 301, 1, 90, 0, 5), piece(3, 203, 4, 50, 0, 9),
                        piece(4, 105, 1, 50, 30, 0), piece(5, 202, 1, 50, 0, 9)};
  for (const auto& [key, ascending, descending] : cases)
    for (const auto direction : {Sort::AS, Sort::DES}) {
      auto pieces = bag;
      Sort::Arrange({direction, key}, Sort::ALL, pieces);
      Ids numbers;
      for (const auto& each : pieces) numbers.push_back(static_cast<int>(each.equip_no));
      EXPECT_EQ(numbers, direction == Sort::AS ? ascending : descending) << key << " " << direction;
    }
}

TEST(EquipmentOrder, EachListGoesByItsOwnFilters) {
  Playing game(Newcomer);
  // The -1 must not count as raised: the last case below expects 999 under NON, where 407 is
  // filtered out.
  const char* weakening = R"([{"equip_id":999,"type":3,"rarity":1,"inc_qel_emit_lv":-1}])";
  ASSERT_EQ(gdTable::Instance()->Find("Equip")->AddParams(weakening), "");
  const Ids weapons{105, 108, 116}, accessories{401, 407, 412}, all{105, 108, 116, 203, 303, 401, 501};
  // The mask 0b00110 admits rarity 2 and 3. Some cases also set groups that their list ignores:
  // ALL with _attribute and _qel still lists both pieces, yet IsFilter must be true for it.
  const struct {
    Sort::SortValues values;
    Sort::eSortType type;
    Ids bag, listed;
  } cases[] = {
      {{._rare = 0b00110}, Sort::ALL, all, {501, 303, 203, 108, 105}},
      {{._speccial = 1 << Sort::SKILL}, Sort::ALL, all, {203, 116, 108}},
      {{._speccial = 1 << Sort::NONE}, Sort::ALL, {105, 108, 203, 303}, {303, 105}},
      {{._weapon = 1 << 16}, Sort::ALL, all, {116}},
      {{._protect = 0b1001}, Sort::ALL, all, {501, 203}},
      {{._weapon = 1 << 5, ._protect = 0b0010}, Sort::MAKE, all, {303, 105}},
      {{._attribute = 1, ._qel = 1}, Sort::ALL, {105, 401}, {401, 105}},
      {{._protect = 1, ._attribute = 1 << 1}, Sort::WEAPON, weapons, {116, 105}},
      {{._weapon = 1 << 8}, Sort::WEAPON, weapons, {108}},
      {{._weapon = 1 << 8, ._qel = 1 << Sort::TARNS}, Sort::ACCE, accessories, {412, 407}},
      {{._qel = 1 << Sort::EMIT | 1 << Sort::NON}, Sort::ACCE, accessories, {412, 401}},
      {{._qel = 1 << Sort::NON}, Sort::ACCE, {407, 999}, {999}},
  };
  for (const auto& [values, type, bag, listed] : cases) {
    EXPECT_EQ(arranged(values, type, bag), listed);
    EXPECT_TRUE(Sort::IsFilter(values));
  }
  EXPECT_FALSE(Sort::IsFilter({Sort::AS, Sort::DEF}));
}

TEST(EquipmentList, CountsSortsAndFilters) {
  Dressing game({105, 116, 203, 303, 401, 407, 501});
  game.open(View::UIEquipmentListView);
  // Seven pieces were given, but the counts add up to nine: the avatar wears a weapon and a piece
  // of type 2, listed as 6 and 2 at the end.
  EXPECT_EQ(game.text("item_01"), "3 1 2 2 1") << "with what the avatar wears";
  EXPECT_EQ(game.listed(), (Ids{501, 407, 401, 303, 203, 116, 105, 6, 2}));
  game.look("equipment/list");

  game.tap("btn_sort");
  game.look("equipment/sort_all");
  game.tap("btn01_s_01");
  // A position in the pull-down, not a mode; the two agree here because the ALL list offers the
  // modes in enum order.
  game.find("btn_pull_00")->get<PopupList>()->setPosition(Sort::RARE);
  game.tap("btn_step_arrow_r");
  game.tap("weapons/…/btn06_s_15");
  game.tap("protectors/…/btn06_s_02");
  game.look("equipment/sort_all_kinds");
  game.tap("btn_dialog_r");
  // Rarity ascending. The weapon comes last although ties put weapons first, so it is rarer than
  // both accessories.
  EXPECT_EQ(game.listed(), (Ids{401, 407, 116}));
  EXPECT_TRUE(game.shows("btn_sort/check_on"));

  game.tap("btn_sort");
  // Resets the shared settings at once, but going back closes without the callback, so the grid
  // isn't rebuilt until it is opened again.
  game.tap("btn_dialog_l");
  game.back();
  EXPECT_EQ(game.listed().size(), 3u) << "only OK lists anew";
  game.leave();
  game.open(View::UIEquipmentListView);
  EXPECT_EQ(game.listed().front(), 501) << "but the change was kept";
  EXPECT_FALSE(game.shows("btn_sort/check_on"));
}

TEST(EquipmentList, IsSortedByTheKeyThatItsDialogShows) {
  Playing game(Newcomer, View::UIEquipmentListView);
  Sort::SortValues values{._sort_mode = Sort::ATK};
  // OTHERS doesn't offer ATK, so its pull-down shows TIME, and OK stores what is shown.
  Sort::Open(values, Sort::OTHERS, {});
  game.tap("btn_dialog_r");
  EXPECT_EQ(values._sort_mode, Sort::TIME);
}

TEST(EquipmentDetail, SavesAChangedFavouriteWhenItCloses) {
  Dressing game({119});
  game.open(View::UIEquipmentListView);
  game.tap(game.cell(119));
  game.tap("btn_fav");
  // The two taps cancel out, so closing must send no request.
  game.tap("btn_fav");
  game.back();
  EXPECT_TRUE(game.asked(endpoints::EquipFavorite).empty());

  game.tap(game.cell(119));
  EXPECT_EQ(game.text("tab_status/…/speed/value"), "-16");
  game.tap("btn_fav");
  game.look("equipment/detail_own");
  game.tap("btn_close");
  EXPECT_TRUE(game.shows(game.cell(119) + "/ic_lock"));
  game.checkStore();

  // The refused request must leave the favourite set earlier in place, so the lock still shows.
  game.failNext(endpoints::EquipFavorite, {.status = eStatusCodeTable::SC_ExceedEquipLimit});
  game.longTap(game.cell(119));
  game.tap("btn_fav");
  game.back();
  game.answer();
  EXPECT_TRUE(game.shows(game.cell(119) + "/ic_lock"));
  game.checkStore();
}

TEST(EquipmentDetail, ShowsKindsAndWhatOthersWear) {
  Dressing game({105});
  game.open(View::UIEquipmentListView);
  const auto isOpen = [&] {
    game.settle();
    return game.shows("ui_equipment_detail_dialog");
  };
  RewardCategory::DialogOpen(RewardCategory::RC_Equip, 412, 1);
  ASSERT_TRUE(isOpen());
  game.tap("btn_qelkeitou");
  EXPECT_EQ(game.text("tab_qel"), "炎 0 波 3 風 3 土 0 糸 0 星 0");
  EXPECT_EQ(game.text("turn/value"), "-");
  // A kind, not a piece of the player's: no favourite or level button, and no power, since 412 is
  // an accessory.
  EXPECT_FALSE(game.shows("btn_fav") || game.shows("btn01_b") || game.shows("item/power"));
  game.look("equipment/detail_kind");
  game.back();

  UIEquipmentDetailDialog::OpenCode(105);
  ASSERT_TRUE(isOpen());
  // Switches to the values at the highest level; the second tap returns to 108.
  game.tap("btn01_b");
  EXPECT_EQ(game.text("item/level/value"), game.text("item/level/max_value"));
  EXPECT_GT(std::stoi(game.text("item/power/value")), 108);
  game.look("equipment/detail_plan");
  game.tap("btn01_b");
  EXPECT_EQ(game.text("item/power/value"), "108");
  game.back();

  bool isDecided = false;
  UIEquipmentDetailDialog::Open(game.no(105), 0, UIEquipmentDetailDialog::Mode::Make,
                                [&] { isDecided = true; });
  ASSERT_TRUE(isOpen());
  const auto item = game.find("ui_equipment_detail_dialog/item");
  item->get<UIEquipmentDetailItem>()->SetValue(*gdUserData::Equipment().GetEquipment(game.no(105)));
  EXPECT_EQ(game.text("item/power/value"), "108");
  game.look("equipment/detail_make");
  game.tap("ui_equipment_detail_dialog/btn00");
  EXPECT_TRUE(isDecided && !isOpen());

  constexpr std::uint64_t stranger = 77;
  // Nothing is cached for this owner yet, and the other two don't exist, so no dialog may open.
  UIEquipmentDetailDialog::Open(game.no(105), stranger);
  UIEquipmentDetailDialog::Open(99999);
  UIEquipmentDetailDialog::OpenId(9999);
  EXPECT_FALSE(isOpen());

  GuildAvatarDetailResultProtocol reply;
  reply.body.u_avatar.emplace(1);
  reply.body.u_skill_block.emplace();
  reply.body.u_inchip.emplace();
  // The same number as the player's own 105 but another id, so the name shows whose piece was
  // looked up.
  reply.body.u_equip.emplace().push_back({.equip_no = game.no(105), .equip_id = 204, .lv = 5});
  gdUserData::Guild().AddCachedAvatarDetail(stranger, reply);
  UIEquipmentDetailDialog::OpenEffectPage(game.no(105), stranger);
  ASSERT_TRUE(isOpen());
  EXPECT_EQ(game.text("item/name_value"), "灯台かぶと");
  EXPECT_EQ(game.text("tab_effect"), "守りが10％上がる。");
  EXPECT_FALSE(game.shows("btn_fav"));
  game.look("equipment/detail_other");
}

TEST(EquipmentList, AReusedIconKeepsNothingOfThePieceBefore) {
  Dressing game({});
  game.open(View::UIEquipmentListView);
  const auto icon = game.find(game.cell(2))->get<UIEquipmentIconBase>();
  ASSERT_TRUE(icon->_iconTex->texture());
  // No such piece: the id becomes 0, so does the picture, and the marks must go too.
  icon->SetEquip(99999);
  EXPECT_FALSE(icon->_iconTex->texture());
  for (const char* mark : {"level", "rare", "ic_equipment"})
    EXPECT_FALSE(icon->object()->find(mark)->isActiveInTree()) << mark;
}
