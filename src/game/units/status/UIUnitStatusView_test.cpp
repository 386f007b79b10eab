/*
 * Drives the companion's status screen through a simulated game and reads its labels, gauges,
 * icons and hit areas back by their paths. The screen tests make a gdUnit, either a copy of one
 * the player owns or one built from a table row, pass it to `open` and then tap through the tabs.
 * What a test alters in the tables or in the user's data has to be in place before the page that
 * reads it is shown. One test needs no screen and measures the texts of the tables instead.
 */
#include "game/units/status/UIUnitStatusView.h"

#include <gmock/gmock.h>

#include "app/input/bsInputTouch.h"
#include "data/gdRequest.h"
#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "engine/base/Format.h"
#include "engine/touch/Slider.h"
#include "engine/ui/Mesh.h"
#include "game/status/UIAvatarTopQelHex.h"
#include "game/status/UIStatusWindow.h"
#include "server/Call.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tests/tools/Playing.h"
#include "ui/common/cmnUtilities.h"

using namespace testing;

namespace {

struct UnitStatus : Test {
  void open(const gdUnit& unit, bool isEnhanceEnable = false) {
    ASSERT_TRUE(UIUnitStatusView::Open(unit, isEnhanceEnable));
    game.settle();
  }
  // A copy, so a test may change it without touching the user's data. The player has to own the
  // id, as the pointer is dereferenced.
  static gdUnit owned(int id) { return *gdUserData::Unit().GetUnit(id); }
  // A path that leads nowhere counts as not shown, so a false answer doesn't tell a missing object
  // from an inactive one.
  bool shows(const std::string& path) { return game.find(path) && game.find(path)->isActive(); }

  // The game starts in the gift box, so that is where `back` has to lead once the status screen is
  // left.
  Playing game{Veteran, View::UIGiftBoxView};
};

TEST_F(UnitStatus, EachTabShowsItsPage) {
  gdUnit unit = owned(7);
  // Changed in the copy only, so the gauge has to follow the unit that was passed to Open. 250
  // must fill a quarter of it.
  unit.friendly = 250;
  open(unit);
  game.look("units/status");
  EXPECT_EQ(game.text("label_lv/label_num_00"), std::to_string(unit.lv));
  EXPECT_EQ(game.text("tab_status/left/label_status_num_00"), std::to_string(unit.hp));
  EXPECT_EQ(game.text("tab_status/right/label_status_num_09"), std::to_string(unit.men));
  EXPECT_FLOAT_EQ(game.find("sinmitudo_gauge")->get<Slider>()->value(), 0.25f);

  game.tap("btn_qelkeitou_lv");
  game.look("units/status_qel");
  EXPECT_THAT(game.text("tab_qel/left/label_status_num_09"),
              StartsWith(std::to_string(unit.Master()->qel_spec_lv)));
  game.tap("btn_skill");
  game.look("units/status_skills");
  // The cells count from 00, so `list_skill_01` is the second block and belongs to skillblock_id2.
  const auto& block = *gdTable::Instance()->SkillBlock.Item(unit.Master()->skillblock_id2);
  EXPECT_EQ(game.text("list_skill_01/label_01"), std::string(block.name));
  EXPECT_EQ(game.text("list_skill_01/label_num_01"), std::to_string(block.need_mop));
  game.tap("btn_tokusei");
  game.look("units/status_special");
  EXPECT_TRUE(shows("list_special_00/skill_icon"));
  EXPECT_TRUE(shows("list_special_01/lock_icon"));
  game.tap("list_special_00");
  game.answer({Dialog::UNIT_SKILLSET_DESCRIPTION, {std::string(unit.Master()->init_skill_description)}});

  game.tap("btn_get_item");
  game.look("units/status_rewards");
  game.tap("page/Grid/list_reward_01");
  EXPECT_THAT(game.text("spcard_label_00"), StartsWith("ほどけない結び目"));
}

TEST_F(UnitStatus, EverySpecialSkillFitsItsCell) {
  const gdTable& tables = *gdTable::Instance();
  std::vector<std::string> texts;
  for (const auto& row : tables.Unit)
    texts.insert(texts.end(),
                 {row.init_skill_description, row.aw1_skill_description, row.aw2_skill_description,
                  row.aw3_skill_description, row.aw4_skill_description});
  for (const auto& row : tables.SkillBlock)
    if (row.type == Table::eM_SkillBlockBlockType::eBlockType_Passive) texts.push_back(row.description);
  for (const auto& row : tables.Equip)
    if (row.type != Table::eM_EquipEquipType::eWeapon) texts.push_back(row.skill_description);
  // A text that fits comes back from StringCutter as it was. A longer one in the tables fails here
  // instead of being cut on the screen.
  for (const std::string& text : texts)
    EXPECT_EQ(cmnUtilities::StringCutter(text, UIStatus_Special::longest), text);
}

TEST_F(UnitStatus, WhoHasNothingShowsEmptyCells) {
  auto& master = const_cast<Table::M_UnitRow&>(*gdTable::Instance()->Unit.Item(1001));
  // Has to come before the edits below: `was` copies the row as it stands, and the function writes
  // that copy back into the table, which other tests read too.
  const Token restore([&master, was = master] { master = was; });
  master.skillblock_id1 = master.skillblock_id2 = master.skillblock_id3 = 0;
  master.qel_type = 20;
  open(gdUnit(master));
  EXPECT_TRUE(shows("name_only"));
  EXPECT_FALSE(shows("name_hutatuna"));
  EXPECT_EQ(game.text("tab_status/left/label_status_num_03"), "なし");
  EXPECT_EQ(game.find("sinmitudo_gauge")->get<Slider>()->value(), 1);
  game.tap("btn_skill");
  EXPECT_EQ(game.text("tab_skill"), "-");
  game.tap("btn_tokusei");
  EXPECT_EQ(game.text("tab_tokusei"), "-");
  game.tap("btn_get_item");
  EXPECT_EQ(game.text("tab_get_item"), "");
  EXPECT_FALSE(game.reaches("tab_get_item/btn_arrow/btn_arrow_r"));
}

TEST_F(UnitStatus, BlocksAreTaughtInTheirOrder) {
  std::string rows;
  // Seven blocks for one companion: rows 1 to 4 ask for one awakening, rows 5 to 7 for three. The
  // doubled braces are how the format prints a single one.
  for (int n = 1; n <= 7; ++n)
    rows += formatText(
        "{0}{{\"aw_get_skillblock_id\":{1},\"unit_id\":1002,\"skillblock_id\":{2},\"awake_cnt\":{3},\"get_"
        "rate\":500}}",
        n > 1 ? "," : "", 9000 + n, 100 + n, n > 4 ? 3 : 1);
  ASSERT_EQ(gdTable::Instance()->Find("AwakeGetSkillBlock")->AddParams("[" + rows + "]"), "");
  gdUnit unit(*gdTable::Instance()->Unit.Item(1002));
  // With one awakening and one block taught, the first cell is done. The second shows its rate,
  // where 500 in the row reads as 50.
  unit.awake_cnt = unit.get_num = 1;
  open(unit);
  game.tap("btn_get_item");
  game.look("units/status_blocks");
  const std::string pages = "tab_get_item/Scroll View/Grid/", right = "tab_get_item/btn_arrow/btn_arrow_r";
  EXPECT_TRUE(shows(pages + "page/Grid/list_reward_00/lean_done_icon"));
  EXPECT_THAT(game.text(pages + "page/Grid/list_reward_01/label_syutoku/label_syutoku_num"), "50");
  EXPECT_TRUE(shows(pages + "page/Grid/list_reward_02/next_learn_icon"));
  game.tap(right);
  game.frames(60);
  game.look("units/status_blocks_locked");
  EXPECT_TRUE(shows(pages + "page_01/Grid/list_reward_00/lock_icon"));
  // The row asks for 3 awakenings and the unit has 1, so 2 are still needed.
  EXPECT_EQ(game.text(pages + "page_01/Grid/list_reward_01/label_hituyoukakusei_01/label_syutoku_num"), "2");
  game.tap(right);
  game.frames(60);
  EXPECT_FALSE(game.reaches(right));

  // Leaving the tab and coming back must start the list at its first page again, not at the last
  // one reached.
  game.tap("btn_status");
  game.tap("btn_get_item");
  EXPECT_TRUE(game.reaches(pages + "page/Grid/list_reward_00"));
}

TEST_F(UnitStatus, TheChartGivesEachLevelItsSpoke) {
  open(owned(1));
  game.tap("btn_qelkeitou_lv");
  const auto chart = game.find("pos_hex");
  chart->get<UIAvatarTopQelHex>()->UpdateInfoHex({.Enhance = 0, .Transmute = 6, .Emit = 150, .Conjure = 99});
  // A reference, so it also sees the mesh that the second UpdateInfoHex leaves.
  const auto& points = chart->get<Mesh>()->vertices();
  const auto at = [](float x, float y) {
    return Field(&Vertex::position,
                 AllOf(Field(&Vec2::x, FloatNear(x, 0.1f)), Field(&Vec2::y, FloatNear(y, 0.1f))));
  };
  // The spokes stand 60 degrees apart. The points at (-69.28, 40) and (69.28, -40) are both 80
  // from the centre, so 150 reaches no further than 99, while 0 still keeps a short spoke of 8.08.
  EXPECT_THAT(points, IsSupersetOf({at(0, 8.08f), at(13.3f, 7.68f), at(-69.28f, 40), at(69.28f, -40)}));
  chart->get<UIAvatarTopQelHex>()->UpdateInfoHex({.Special = 1000});
  EXPECT_THAT(points, IsEmpty());
}

TEST_F(UnitStatus, TheIllustrationIsPinchedAndClosedBeforeTheScreen) {
  open(owned(9));
  game.tap("btn_skill");
  game.tap("btn_detail");
  game.look("units/status_detail");
  const auto touch = bsInputTouch::Instance();
  // Each pinch goes on from the scale the last one left, held between 0.5 and 1: 1 x 2 stays 1, 1
  // x 0.1 stops at 0.5, and 0.5 x 1.5 gives 0.75.
  for (const auto& [pinch, scale] : {std::pair{2.f, 1.f}, {0.1f, 0.5f}, {1.5f, 0.75f}}) {
    touch->OnPinchBegin(1);
    touch->OnPinch(pinch);
    touch->OnPinchEnd();
    EXPECT_FLOAT_EQ(game.find("ui_chr_tex")->scale().x, scale);
  }
  // The first `back` closes only the illustration and leaves the skill tab as it was. Further down
  // a tap on the picture does the same, so there one `back` leaves the screen.
  game.back();
  EXPECT_EQ(game.view(), View::UIUnitStatusView);
  EXPECT_TRUE(game.reaches("list_skill_00"));
  game.tap("btn_detail");
  game.tap("status_chr_tex");
  game.back();
  EXPECT_EQ(game.view(), View::UIGiftBoxView);
}

TEST_F(UnitStatus, ShowsWhatTheCompanionHasGainedMeanwhile) {
  open(owned(7));
  game.open(View::UIItemListView);
  // Changed on the server while another view covers the status screen, so the old count would stay
  // if the screen didn't read the unit again on return.
  game.change([](server::Call& call) { ++server::find(call.player.u_unit, 7)->awake_cnt; });
  game.back();
  EXPECT_EQ(game.text("kakusei/label_num_01"), std::to_string(owned(7).awake_cnt));

  game.back();
  // The same companion built from its table row. It must keep 0 awakenings although the player
  // owns one with more.
  open(gdUnit(*owned(7).Master()));
  game.open(View::UIItemListView);
  game.back();
  EXPECT_EQ(game.text("kakusei/label_num_01"), "0") << "the library's is nobody's";
}

TEST_F(UnitStatus, WhoIsAwayCannotBePoweredUp) {
  gdRequest request;
  // A pending request that names unit 3 is what makes it count as away. The button is still
  // offered, but leads to the error dialog.
  request.unit_id = 3;
  gdUserData::Request().Request.set(request);
  open(owned(3), true);
  game.look("units/status_own");
  game.tap("btn_pow_up");
  game.answer(Dialog::UNIT_ENHANCE_ERROR_IRAI);
  EXPECT_EQ(game.view(), View::UIUnitStatusView);
}

}  // namespace
