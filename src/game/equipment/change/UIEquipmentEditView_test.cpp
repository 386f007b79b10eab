/*
 * Plays the equipment change screens through taps and answers to dialogs, then checks what is
 * shown, what was asked of the server and what is stored. The tests built on Dressing give it the
 * ids of the pieces they need and then tap those pieces by their cells. The head slot is focused
 * when a set opens, so a test that taps a cell at once is filling the head. One test goes round
 * the panel and edits random sets directly, to hold the values promised by EditedSet against those
 * stored after the save.
 */
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "data/gdUserDataAvatar.h"
#include "engine/ui/Sprite.h"
#include "game/equipment/Dressing_test.h"
#include "game/equipment/change/EditedSet.h"
#include "net/netSeq.h"
#include "rules/Growth.h"
#include "rules/Outfit.h"
#include "ui/list/UIListBase.h"

using namespace UIAvatarUtility;
using testing::ElementsAre;

namespace {

// The avatar has to exist. It is looked up with each call, so a check after a save reads the store
// as it is then.
const gdAvatar& storedAvatar(int avatar_no = 1) { return *gdUserData::Avatar().GetAvatar(avatar_no); }

// Gives the sprite's name only while the arrow is enabled, so that a hidden arrow doesn't count as
// up or down because of a name it still holds.
std::string arrowAt(const Playing& game, const std::string& path) {
  const auto arrow = game.find(path)->get<Sprite>();
  return arrow->isEnabled() ? arrow->spriteName() : "";
}

// Needs a set that was changed: an unchanged one closes without the question that is answered
// here.
void saveSet(Playing& game) {
  game.tap("btn_decide");
  game.answer(Dialog::EQUIP_CHANGE_SET);
  game.checkStore();
}

std::vector<std::int64_t> valuesOfAvatar(const gdAvatar& avatar) {
  const BasicStatus basic = avatar.getAdjusted();
  const QelStatus qel = avatar.getAdjusted_Qel();
  // clang-format off
  return {avatar.getAdjusted_battle_power(true),
          basic.HP, basic.MOP, avatar.getAdjusted_charge_mop(), avatar.getAtk(), avatar.getDef(), avatar.getTurn(),
          basic.Power, basic.Toughness, basic.Speed, basic.Technique, basic.Sense, basic.Mental,
          qel.Enhance, qel.Transmute, qel.Emit, qel.Conjure, qel.Manipulate, qel.Special};
  // clang-format on
}

}  // namespace

// Fills head and weapon, moves an accessory between its two slots and empties the body slot, so
// that one save covers putting on, moving and taking off.
TEST(EquipmentChange, ComparesASetAndSavesIt) {
  Dressing game({119, 105, 201, 204, 305, 401, 412});
  game.open(View::UIEquipmentEditView);
  game.look("equipment/change_top");
  game.tap("btn_main");
  // No slot was tapped yet: only the two heads are listed, because the head is focused at the
  // start.
  EXPECT_THAT(game.listed(), ElementsAre(204, 201));
  game.tap(game.cell(204));
  game.tap("equip_03/ic_00");
  game.tap(game.cell(119));
  EXPECT_TRUE(game.shows(game.cell(119) + "/ic_active"));
  EXPECT_FALSE(game.shows(game.cell(2) + "/ic_equipment"));
  EXPECT_EQ(game.text("data_00/label_num_03"), "238");
  EXPECT_EQ(arrowAt(game, "data_00/arrow_03"), "equipment_arrow_up");
  EXPECT_EQ(arrowAt(game, "data_00/arrow_05"), "equipment_arrow_down") << "more turns are worse";
  EXPECT_EQ(arrowAt(game, "data_02/arrow_00"), "");
  game.look("equipment/change_main");
  game.tap("btn_sort");
  game.tap("btn_step_arrow_r");
  game.look("equipment/sort_weapon");
  game.back();

  game.tap("equip_02/ic_00");
  game.tap(game.cell(412));
  game.tap("equip_04/ic_00");
  game.tap(game.cell(412));
  // The piece 412 sits in the first accessory slot already, so choosing it for the second asks
  // first. That is why index 3 is 0 and index 4 holds it after the save.
  game.answer({Dialog::EQUIP_CHANGE_CONFIRM, {"かざり1", "かざり2"}});
  game.tap("avatar_data/btn_arrow_r");
  game.tap("avatar_data/btn_arrow_r");
  game.look("equipment/change_qel");
  game.tap("btn_sort");
  game.look("equipment/sort_accessory");
  game.back();
  game.tap("equip_01/ic_00");
  game.tap("btn_disequip");

  const std::string power = game.text("senryoku/label_num_00");
  game.tap("btn_decide");
  // A refusal sends nothing and keeps the edits, so the save that follows is the only request
  // counted.
  game.answer(Dialog::EQUIP_CHANGE_SET, Playing::No);
  saveSet(game);
  EXPECT_EQ(game.asked(endpoints::AvatarEquip).size(), 1u);
  EXPECT_THAT(storedAvatar().equipment_id, ElementsAre(game.no(119), game.no(204), 0, 0, game.no(412)));
  // The power promised while editing has to be the one that the first panel shows after the save.
  EXPECT_EQ(game.text("main_window/senryoku/label_num_01"), power);
}

TEST(EquipmentChange, APieceFromAnotherSetCountsOnce) {
  Dressing game({202, 501});
  game.open(View::UIEquipmentEditView);
  // No set has been opened yet, so this is the mode that the view starts with.
  EXPECT_EQ(GetEquipMode(), MAIN);
  game.tap("btn_sub");
  EXPECT_EQ(GetEquipMode(), SUB);
  game.tap("equip_03/ic_00");
  EXPECT_TRUE(game.shows(game.cell(2) + "/ic_equipment"));
  game.tap(game.cell(2));
  game.answer({Dialog::EQUIP_CHANGE_CONFIRM, {"メイン", "サブ"}});
  EXPECT_EQ(game.text("data_00/label_num_03"), "30");
  game.look("equipment/change_sub");
  saveSet(game);
  // The weapon went to the second set, so the main set must have lost it: a piece is in one place
  // at a time.
  EXPECT_EQ(storedAvatar().equipment_id[0], 0u);

  game.tap("btn_fashion");
  EXPECT_FALSE(game.shows("equip_03") || game.shows("equip_04") || game.shows("btn_autoset"));
  game.tap(game.cell(202));
  game.tap("btn_sort");
  game.look("equipment/sort_head");
  game.back();
  // This is slot index 3, an accessory in the other sets but the aura in fashion, so 501 is
  // expected at that index.
  game.tap("equip_02/ic_00");
  game.tap(game.cell(501));
  EXPECT_EQ(arrowAt(game, "data_00/arrow_04"), "");
  game.look("equipment/change_fashion");
  game.tap("btn_sort");
  game.look("equipment/sort_aura");
  game.back();
  saveSet(game);
  EXPECT_THAT(storedAvatar().appearance_equipment_id, ElementsAre(0, game.no(202), 0, game.no(501), 0));
}

TEST(EquipmentChange, WhatWasTappedAndConfirmedIsWhatIsSaved) {
  // Forty equal pieces make a list long enough for scrolling to give an icon another piece.
  Dressing game(std::vector<std::uint16_t>(40, 105));
  game.open(View::UIEquipmentEditView);
  game.tap("btn_sub");
  game.tap("equip_03/ic_00");
  const auto list = game.find("ui_equipment_edit_02_new(Clone)")->get<UIListBase>();
  list->SetScrollPosition(9999);
  game.tap(game.cell(2));
  list->SetScrollPosition(0);  // its icon shows another piece by the time of the answer
  game.frames(2);
  game.answer(Dialog::EQUIP_CHANGE_CONFIRM);

  game.tap("btn_decide");
  // Holds the save open while back is pressed for twenty frames. Those presses must neither raise
  // the question about lost edits nor leave the screen, and the save must still arrive.
  Token slow = game.hold(endpoints::AvatarEquip);
  game.settles = game.waits = false;
  game.answer(Dialog::EQUIP_CHANGE_SET);
  for (int frame = 0; frame < 20; ++frame) game.back();
  slow.drop();
  game.settles = game.waits = true;
  game.settle();
  EXPECT_EQ(game.dialog(), "");
  EXPECT_TRUE(game.reaches("btn_sub"));
  EXPECT_THAT(storedAvatar().sub_equipment_id, ElementsAre(game.no(2), 0, 0, 0, 0));
}

TEST(EquipmentChange, EditsThatAreNotSavedAreDropped) {
  Dressing game({201});
  game.open(View::UIAvatarView);
  game.open(View::UIEquipmentEditView);
  game.tap("btn_main");
  game.tap("btn_decide");
  // Nothing was edited, so deciding returns to the first panel without a request.
  EXPECT_TRUE(game.asked(endpoints::AvatarEquip).empty());

  game.tap("btn_main");
  game.tap(game.cell(201));
  game.back();
  game.answer(Dialog::EQUIP_CHANGE_RESET, Playing::No);
  game.tap("anchor/btn_menu");
  // Leaving through the menu asks the same question as the back button, and a refusal keeps the
  // view.
  game.tap("btn_icon_jisseki");
  game.answer(Dialog::EQUIP_CHANGE_RESET, Playing::No);
  EXPECT_EQ(game.view(), View::UIEquipmentEditView);
  game.back();
  game.answer(Dialog::EQUIP_CHANGE_RESET);

  game.tap("btn_main");
  // The set was built again from the store, so the piece that was given up is no longer marked.
  EXPECT_FALSE(game.shows(game.cell(201) + "/ic_active"));
  game.tap(game.cell(201));
  game.failNext(endpoints::AvatarEquip, {.status = eStatusCodeTable::SC_ExceedEquipLimit});
  game.tap("btn_decide");
  game.answer(Dialog::EQUIP_CHANGE_SET);
  game.answer();
  EXPECT_EQ(storedAvatar().equipment_id[gdEquipIndex::eHead], 0u);

  game.tap("btn_sub");
  // Nothing was edited in this set, so the view changes without a question. One back returns here
  // and the next reaches the avatar home; had the editing panel still been open, that one would
  // only have closed it.
  game.open(View::UIEquipmentListView);
  game.back();
  game.back();
  EXPECT_EQ(game.view(), View::UIAvatarView) << "it came back on its first panel";
}

TEST(EquipmentChange, TheAutomaticSetUpTakesTheStrongestThatIsFree) {
  Dressing game({119, 106, 104, 201, 7, 401, 402, 405});
  game.change([](server::Call& call) {
    auto other = call.player.u_avatar[0];
    // The copy would wear the same pieces as avatar 1, so it gets 119 as its weapon and its third
    // slot is emptied.
    other.avatar_no = 2, other.equip1 = Dressing::no(119), other.equip3 = 0;
    call.player.u_avatar.push_back(other);
  });
  game.open(View::UIEquipmentEditView);
  game.tap("btn_main");
  game.tap("equip_01/ic_00");
  game.tap(game.cell(7));
  game.tap("equip_03/ic_00");
  game.tap(game.cell(119));
  EXPECT_TRUE(game.shows(game.cell(119) + "/ic_deactive"));
  // The tap on 119 had no effect, because avatar 2 wears it; the weapon is still piece 2.
  EXPECT_TRUE(game.shows(game.cell(2) + "/ic_active"));
  game.tap("btn_autoset");
  saveSet(game);
  // The weapon is 106, as 119 isn't free. The body piece 6 is back in place of 7, which was put on
  // by hand above.
  EXPECT_THAT(storedAvatar().equipment_id,
              ElementsAre(game.no(106), game.no(201), game.no(6), game.no(405), game.no(402)))
      << "an equal of the stored piece isn't taken; of equal free ones the last is";
}

TEST(EquipmentChange, TheServerAgreesWithEveryComparison) {
  Playing game(Veteran, View::UIEquipmentListView);
  game.change([](server::Call& call) {
    auto third = rules::newAvatar(call.tables, 1);
    third.avatar_no = 3;
    call.player.u_avatar.push_back(third);
  });
  // A fixed seed gives the same rounds in every run, so a failing round can be repeated by its
  // number.
  std::mt19937 chance(21);
  const auto& bag = gdUserData::Equipment().Equipment;
  for (int round = 0; round < 60; ++round) {
    const int avatar_no = 1 + chance() % 3;
    EditedSet set(avatar_no, static_cast<eEquip>(chance() % 3));
    for (int step = 0; step < 40; ++step) {
      const int slot = chance() % gdEquipIndex::MAX;
      const auto type = rules::typeOfSlot(set.mode(), slot);
      const auto* own = GetEquipment(static_cast<eEquip>(chance() % 3), set.Avatar());
      // Three steps in four take a piece from the whole bag. The fourth takes what one of this
      // avatar's sets has stored in the same slot, which makes moves between sets frequent; if
      // that slot is empty, no piece is found and the step empties the slot.
      const gdEquipment* piece = chance() % 4 ? &bag[chance() % bag.size()] : bag.find((*own)[slot]);
      if (set.mode() != FASHION && chance() % 60 == 0)
        set.AutoSetting();
      else if (type && (!piece || (piece->Master()->type == type && !set.IsWornByAnother(piece->equip_no))))
        set.Put(slot, piece ? piece->equip_no : 0);
    }
    // Worked out before the request, since the save changes the stored avatar that it is compared
    // with.
    const auto promised = valuesOfAvatar(set.Compared());
    netSeqAvatarEquip(set.Request(), nullptr);
    game.settle();
    ASSERT_EQ(game.asked().back().status, 200) << round;
    ASSERT_FALSE(set.IsChangeEquip()) << round;
    if (set.mode() != FASHION) ASSERT_EQ(valuesOfAvatar(storedAvatar(avatar_no)), promised) << round;

    std::set<std::uint64_t> worn;
    for (const gdAvatar& avatar : gdUserData::Avatar().Character)
      for (const eEquip each : {MAIN, SUB, FASHION})
        for (const std::uint64_t no : *GetEquipment(each, &avatar))
          ASSERT_TRUE(no == 0 || worn.insert(no).second) << round;
  }
  game.checkStore();
}

TEST(EquipmentChange, IsReachedFromTheAvatarHomeLikeTheOtherScreens) {
  Playing game(Veteran, View::UIAvatarView);
  // Moves on to the second avatar, whose name the change screen must then show: it takes the
  // avatar from the home view behind it.
  game.tap("avatar_left/btn_arrow_r");
  int button = 0;
  for (const int view : {View::UIEquipmentEditView, View::UIEquipmentListView, View::UIEquipmentMakeView,
                         View::UIEquipmentSellView, View::UIEquipmentPowerupView}) {
    game.tap("avatar_left/btn_equip");
    game.tap(formatText("menu_equip/btn_{0:D2}", button++));
    ASSERT_EQ(game.view(), view);
    if (view == View::UIEquipmentEditView) EXPECT_EQ(game.text("label_avater_name"), "アバター2");
    game.back();
  }
}

TEST(EquipmentChange, TheStatusPagesOpenWhatIsWorn) {
  Dressing game({204});
  game.open(View::UIEquipmentEditView);
  game.tap("btn_main");
  game.tap(game.cell(204));
  saveSet(game);
  game.tap("btn_soubi");
  game.tap("tab_soubi/…/list_equip_00");
  EXPECT_EQ(game.text("item/name_value"), "けいこの木刀");
  game.back();
  game.tap("btn_tokusei");
  game.tap("tab_tokusei/…/list_special_00");
  EXPECT_EQ(game.text("tab_effect"), "守りが10％上がる。");
  // The effect page is filled whether or not it is open, so its text alone wouldn't prove that the
  // tap opened it.
  EXPECT_TRUE(game.shows("tab_effect"));
}
