/*
 * Plays the life of a sword through the real screens against a test server: crafting,
 * strengthening, wearing, battle, use as material and sale. SwordSmith holds the steps that both
 * tests share, and makeAndStrengthen() returns the piece number that the later steps work on. The
 * steps depend on each other, since the starting money and items are measured for exactly this
 * course.
 */
#include <gmock/gmock.h>

#include "data/gdOutGame.h"
#include "game/battle/core/prepare/BattlePrepare.h"
#include "game/battle/core/scene/InGame.h"
#include "game/equipment/Smithing_test.h"
#include "game/missions/MissionProgress_test.h"

using testing::HasSubstr;

namespace {

// Goes from screen to screen by the avatar's menu.
struct SwordSmith : Smithing {
  // The values are the numbers in the menu's button names, so the order matters: Make is 2 and
  // becomes btn_02.
  enum Screen { Change, List, Make, Sale, Powerup };

  // The money adds up to 7950. The first sword costs 1200 and leaves 6750, strengthening takes 750
  // and leaves 6000, and the greater sword uses up those 6000. The 800 at the end of the second
  // test come from the sale.
  SwordSmith()
      : Smithing({plan(2), plan(3), item(12, 123), item(13, 5), item(14, 3), item(151, 3), item(153, 2)},
                 1'200 + 750 + 6'000, clearedUpTo(10028)) {
    open(View::UIAvatarView);
  }
  void go(Screen screen) {
    // Goes back three screens at most, so a wrong screen fails at the next tap and does not loop
    // forever.
    for (int left = 3; left > 0 && view() != View::UIAvatarView; --left) back();
    const std::string entry = formatText("menu_equip/btn_{0:D2}", static_cast<int>(screen));
    if (!reaches(entry)) tap("avatar_left/btn_equip");
    tap(entry);
  }
  void craft() {
    tap(make);
    answer(Dialog::EQUIP_NAKE_CONFIRM);
    watch("ui_equipment_making");
    checkStore();
  }
  void setWeapon(const std::string& cellToTap) {
    go(Change);
    tap("btn_main");
    tap("equip_03/ic_00");
    tap(cellToTap);
    // The power promised in the selection window is noted before it closes, and must equal the one
    // shown on the main window after the change.
    const std::string power = text("senryoku/label_num_00");
    tap("btn_decide");
    answer(Dialog::EQUIP_CHANGE_SET);
    EXPECT_EQ(text("main_window/senryoku/label_num_01"), power);
    checkStore();
  }

  std::uint64_t makeAndStrengthen() {
    go(Make);
    tap("code_2");
    craft();
    EXPECT_EQ(dovin(), 6'750u);
    const std::uint64_t sword = numberOf(105);

    go(Powerup);
    chooseTarget(sword);
    // Uses up the whole stock of the two materials: 3 of item 151 and 2 of item 153.
    add(0, 3);
    add(1, 2);
    // Reads the same two values from the page or, with a prefix, from the show that lies over it,
    // so the forecast and the outcome are held against the same text.
    const auto grown = [&](const std::string& part) {
      const std::string page = part + "tab_piece_status/values_powerup/";
      return text(page + "value_4") + " " + text(page + "value_1");
    };
    EXPECT_EQ(text("item/exp/value") + " " + text("level/after/value") + " " + text("cost/value"),
              "+1680 7 750");
    EXPECT_EQ(grown(""), "150 300");
    tap(strengthen);
    tap("btn_dialog_r");
    watch("ui_stronger");
    EXPECT_EQ(text("explain/value_02"), "7");
    EXPECT_EQ(grown("DialogHolder/…/"), "150 300");
    tap("btn00");
    checkStore();
    return sword;
  }
};

TEST(ASword, IsMadeStrengthenedAndTakenIntoBattle) {
  SwordSmith game;
  game.setWeapon(game.cell(game.makeAndStrengthen()));

  btl::BattlePrepare::selectMission(10012, 1);
  gdOutGame::InitMission(true);
  game.open(View::UINormalMissionPartySelectView);
  game.settles = false;
  game.tap("mission_start_btn");
  game.until([] { return btl::InGame::mode == btl::InGame::GameMode::Play; }, 3000);
  const auto& avatar = btl::BattlePrepare::I().avatars.front().param;
  EXPECT_EQ(avatar.equip_id[0], 105);
  // The attack that the strengthening screen promised, the 150 in "150 300", has to arrive in
  // battle.
  EXPECT_EQ(avatar.equipAttack, 150);
}

TEST(ASword, IsTakenOffToBecomeAGreaterOneWhichIsSold) {
  SwordSmith game;
  const std::uint64_t sword = game.makeAndStrengthen();
  game.setWeapon(game.cell(sword));
  game.go(game.Make);
  game.tap("code_3");
  game.tap(game.slot(1));
  // While it is worn, the sword is greyed out as material, so the test has to take it off first.
  EXPECT_TRUE(game.shows(game.cell(sword) + "/ic_deactive"));

  game.setWeapon("btn_disequip");
  game.go(game.Make);
  game.tap("code_3");
  game.choose(1, sword);
  game.craft();
  EXPECT_FALSE(game.held(sword));

  game.go(game.Sale);
  game.dragTo(game.cell(game.numberOf(106)), "grounds/ground_06");
  game.tap("btn_sell");
  EXPECT_THAT(game.dialog(), HasSubstr("★4以上"));
  game.answer(Dialog::EQUIP_SELL_CONFIRM);
  EXPECT_EQ(game.dovin(), 800u);
  game.checkStore();
}

}  // namespace
