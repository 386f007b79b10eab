/*
 * Plays the show of awakened skill blocks and companions, mostly by way of a gift box that holds
 * copies of what the player already has. Receiving goes as far as accepting the gifts; the tests
 * built on it then wait for a named object before they read or tap. The last two call Play
 * directly, to watch its callbacks and what becomes of the cover.
 */
#include "game/units/awakening/UIAutoSynthesisController.h"

#include <gmock/gmock.h>

#include "data/gdUserData.h"
#include "data/gdUserDataUnit.h"
#include "engine/base/Files.h"
#include "engine/ui/Picture.h"
#include "entities/gdSkillBlock.h"
#include "game/missions/MissionProgress_test.h"
#include "game/tutorial/gsTutorial.h"
#include "server/Rewards.h"
#include "tables/gdTable.h"
#include "tables/ids/eIdTutorial.h"
#include "tests/tools/Playing.h"
#include "tests/tools/Pupil.h"
#include "ui/view/bsFadeManager.h"

namespace {

// A new player who takes all that is in the gift box.
struct Receiving : Playing {
  // The gifts are in place before the box is opened, and both dialogs are answered here, so a test
  // starts with the show about to run.
  explicit Receiving(const Prepare& gifts) : Playing(Pauper) {
    createFolders("build/tour/awakening");
    change(gifts);
    open(View::UIGiftBoxView);
    tap("btn_allget");
    answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
    answer(Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE);
  }

  void untilShown(std::string_view path) {
    until([&] { return shows(path); });
  }
  // Waits until the object is gone, so that a later wait can't match the show just closed.
  void next() {
    tap("obi_under/btn_next");
    until([&] { return !find("ui_auto_synthesis"); });
  }
  static bool isCovered() { return bsFadeManager::Instance()->Cover()->IsCovered(); }
};

constexpr std::uint16_t blockId = 101;  // its first awakening opens the second of three slots

TEST(Awakening, ShowsBlocksThenCompanionsThenTheGiftBoxAgain) {
  // The block is given outright first, so the one in the box is a second copy and awakens it. The
  // posts come in the reverse of the order in which they must be shown.
  Receiving game([](server::Call& call) {
    give(call, {RewardKind::eSkillBlock, blockId, 1});
    post(call, {RewardKind::eUnit, 1, 1}, "ごほうびです。");
    post(call, {RewardKind::eSkillBlock, blockId, 1}, "ごほうびです。");
  });
  game.untilShown("ui_auto_gousei");
  EXPECT_FALSE(game.shows("btn_allget"));
  game.back();
  game.untilShown("obi_under/prompt");
  game.look("awakening/3_block");
  const auto& block = *gdTable::Instance()->SkillBlock.Item(blockId);
  EXPECT_EQ(game.text("awakening_block/…/block_name"), block.name);
  // One awakening raises the cap by inc_lv_awake: a cap of 20 with 5 more would read 25.
  EXPECT_EQ(game.text("awakening_block/…/lv/no_red"), std::to_string(block.lv_max + block.inc_lv_awake));
  EXPECT_EQ(game.text("win_waku/inchip"), "スロット 2 / 3 ＋ 1");
  EXPECT_TRUE(game.shows("slot_release_bg"));
  game.next();

  game.untilShown("ui_auto_gousei");
  game.frames(55);
  game.save("build/tour/awakening/1_copies.png");
  game.frames(40);
  game.save("build/tour/awakening/2_one.png");
  // The white flash passes quickly, so the test mustn't wait for the screen to come to rest before
  // the result has appeared.
  game.settles = false;
  game.tap("ui_auto_gousei/btn_next");
  game.until([&] { return game.shows("white_out"); }, 5);
  game.frames(3);
  game.save("build/tour/awakening/2_white.png");
  game.until([&] { return game.shows("ui_auto_synthesis"); }, 30);
  game.settles = true;
  game.tap("obi_under/btn_next");  // too early to count
  game.untilShown("obi_under/prompt");
  game.look("awakening/3_companion");
  const gdUnit& unit = *gdUserData::Unit().GetUnit(1);
  EXPECT_EQ(game.text("awakening_unit/…/lv/no_red"), std::to_string(unit.lv_max));
  EXPECT_EQ(game.text("special_label"), unit.Master()->aw1_skill_description);
  EXPECT_EQ(game.text("awakening_unit/…/block_name"), "灯台返し");
  game.next();

  game.answer(Dialog::GIFT_BOX_EMPTY);
  EXPECT_TRUE(game.reaches("btn_allget"));
  game.back();
  EXPECT_EQ(game.view(), View::UIHomeView);
  game.open(View::UIGiftBoxView);
  game.answer(Dialog::GIFT_BOX_EMPTY);
  EXPECT_FALSE(game.isCovered()) << "it isn't shown twice";
}

TEST(Awakening, BringsARewardAtTheLimit) {
  Receiving game([](server::Call& call) {
    // Counting from 1 gives awake_max - 1 copies. With a limit of 5 that makes 4; the first post
    // then reaches the limit and the second can only become the reward.
    for (int n = 1; n < call.tables.Unit.Item(1)->awake_max; ++n) give(call, {RewardKind::eUnit, 1, 1});
    for (int n = 0; n < 2; ++n) post(call, {RewardKind::eUnit, 1, 1}, "ごほうびです。");
  });
  game.untilShown("obi_under/prompt");
  EXPECT_EQ(game.text("awakening_unit/…/awakening/no_red"),
            game.text("awakening_unit/…/awakening/no_black1"));
  EXPECT_FALSE(game.shows("pink_obi_02")) << "the last one teaches nothing";
  game.next();
  game.untilShown("obi_under/prompt");
  game.look("awakening/3_reward");
  EXPECT_FALSE(game.shows("awakening_unit"));
  EXPECT_EQ(game.text("bonus/…/Label"), "1");
  EXPECT_TRUE(game.find("icon_pos/…/ic")->get<Picture>()->texture());
}

TEST(Awakening, IsExplainedTheFirstTimeThoughTheScreenIsHidden) {
  const auto copy = [](server::Call& call) { post(call, {RewardKind::eUnit, 1, 1}, "ごほうびです。"); };
  Receiving game(withUnseen(copy, {Table::eIdTutorial::eT_SBAwake}));
  game.untilShown("obi_under/prompt");
  game.settle();
  EXPECT_NE(game.dialog(), "");
  game.look("awakening/4_explained");
  Pupil(game).followUntil([] { return !gsTutorial::IsPlay(); });
  game.next();
  game.answer(Dialog::GIFT_BOX_EMPTY);
}

TEST(Awakening, LeavesTheScreenCoveredEvenWhenNothingIsForIt) {
  Playing game(Veteran, View::UIGiftBoxView);
  // The option leaves the blocks out and the companion list names nobody, so nothing can be shown;
  // both callbacks must still run, once and in order.
  gdUserData::SkillBlock().AwakeList = {{{blockId, 1}}};
  gdUserData::Unit().AwakeList = {{{9999, 1}}};  // nobody whom the player has
  // Declared before the scope, so it outlives the task whose callbacks write to it.
  std::string calls;
  TaskScope scope;
  const Running show = scope.run(UIAutoSynthesisController::Play({.withSkillBlocks = false,
                                                                  .FadeOutAfter = [&] { calls += "out "; },
                                                                  .FadeInBefore = [&] { calls += "in"; }}));
  game.until([&] { return show.finished(); }, 30);
  EXPECT_EQ(calls, "out in");
  EXPECT_TRUE(Receiving::isCovered());
}

TEST(Awakening, LeavesNoDarkScreenWhenItIsCutShort) {
  Playing game(Veteran, View::UIGiftBoxView);
  gdUserData::SkillBlock().AwakeList = {{{blockId, 1}}};
  {
    // The scope ends while the screen is covered and drops the show halfway. The cover must go
    // with it, or the button could not be reached again.
    TaskScope view;
    view.run(UIAutoSynthesisController::Play({}));
    game.until(Receiving::isCovered);
  }
  game.until([&] { return game.reaches("btn_allget"); });
}

}  // namespace
