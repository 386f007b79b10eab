// The whole game from an empty device, by taps only, against the server as it is shipped.
#include <gmock/gmock.h>

#include <random>
#include <set>

#include "data/gdGiftBox.h"
#include "data/gdPvP.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataUnit.h"
#include "data/gdUserGeneral.h"
#include "engine/data/Json.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Screen.h"
#include "entities/gdEquipment.h"
#include "entities/gdInchip.h"
#include "game/battle/core/scene/InGame.h"
#include "game/guild/GuildTaps_test.h"
#include "game/missions/tree/MissionTree.h"
#include "game/tutorial/gsTutorial.h"
#include "protocol/Avatar.h"
#include "protocol/Request.h"
#include "protocol/Session.h"
#include "server/Call.h"
#include "tests/tools/AtTheTitle.h"
#include "tests/tools/Pupil.h"
#include "tests/tools/Sight.h"

namespace {

using namespace testing;

// From the title of a device without data.
struct FirstDay : Playing {
  Pupil pupil{*this};

  // Nobody watches, and the pictures would take nine tenths of the time.
  static void drawRarely() { Engine::get().setDrawEvery(2000); }

  // Goes from the title through the introduction and the first download to the home scene. The
  // tutorial itself is left to the pupil.
  void registerAs(const std::string& name) {
    drawRarely();
    settles = true;
    passCaution(*this);
    tap("btn_title01");
    introduce(*this, name);
    answer(Dialog::SYSTEM_FIRST_DOWNLOAD);
    settles = false;
    until([] { return isIn(bsScene::HOME); }, 3000);
  }
  bool hasReachedTheHarbour() const { return !gsTutorial::IsFirstTutorial() && view() == View::UIHomeView; }
  static bool isIn(bsScene::ID scene) { return bsSceneManager::Instance()->Current == scene; }

  // Whatever happened on the way.
  void expectWhatTheFirstTutorialGives() {
    // Reads the server's record rather than the screen, so it holds for a smooth run and a
    // disturbed one alike.
    settle();
    server().change(playerId(), [](server::Call& call) {
      server::Player& player = call.player;
      EXPECT_EQ(player.tutorial_init, 30);
      EXPECT_THAT(player.u_avatar, SizeIs(1));
      std::vector<int> companions, blocks;
      // Something given twice would not add a row but raise awake_cnt. The sum over companions and
      // blocks must therefore be 0, even after restarts.
      int copies = 0;
      for (const auto& unit : player.u_unit) companions.push_back(unit.unit_id), copies += unit.awake_cnt;
      for (const auto& block : player.u_skill_block)
        blocks.push_back(block.skillblock_id), copies += block.awake_cnt;
      EXPECT_THAT(companions, UnorderedElementsAre(1, 2, 8, 11, 6));
      EXPECT_THAT(blocks, UnorderedElementsAre(101, 110));
      EXPECT_EQ(copies, 0);
    });
    checkStore();
  }
};

// ---- the first tutorial, disturbed

// A restart may skip the next two steps, so each of three players has it after every third.
struct RestlessPupil : TestWithParam<int>, FirstDay {
  // Seeded with the parameter, so the stray taps of a failing run come again in the same order.
  std::mt19937 chance{static_cast<unsigned>(GetParam())};

  void fidget() {
    // One time in four it goes back; otherwise it presses a random point with x from 0 to 959 and
    // y from 0 to 719.
    if (chance() % 4 == 0) return back();
    const float x = chance() % 960, y = chance() % 720;
    press({x, y});
  }
  // Waits for a change of scene to end before the restart. The player is registered by now, so the
  // title leads straight home without an introduction.
  void startAgain() {
    until([] { return !gsTutorial::IsTrans(); });
    restart();
    drawRarely();
    passCaution(*this);
    tap("btn_title01");
    until([] { return isIn(bsScene::HOME); }, 3000);
  }
};

TEST_P(RestlessPupil, ComesThroughTheFirstTutorialWithStrayTapsAndRestarts) {
  // Starting at 1 gives 1, 4, 7 up to 25, at 2 it gives 2, 5 up to 26, and at 3 it ends with 24.
  // The three players together have a restart after each step from 1 to 26.
  std::set<int> restartsAfter;
  for (int step = GetParam(); step <= 26; step += 3) restartsAfter.insert(step);
  registerAs("ソラ");
  for (int round = 0; !hasReachedTheHarbour(); ++round) {
    // Set in each round, because scenes bring their own frame rate.
    Engine::get().setFrameRate(15);
    if (round > 8000) fail(formatText("the tutorial doesn't go on after step {0}", Pupil::counter()));
    // erase() yields 1 the first time the counter stands at such a step, so there is one restart
    // for it even if the step takes many rounds. Otherwise the pupil gets a try in every fourth
    // round, and the rest goes to stray taps and waiting.
    if (restartsAfter.erase(Pupil::counter()))
      startAgain();
    else if (round % 4 == 0 && pupil.step())
      continue;
    else if (chance() % 3 == 0)
      fidget();
    else
      frames();
  }
  // A step that was jumped over would still be in the set, and its restart would not have been
  // tried.
  EXPECT_THAT(restartsAfter, IsEmpty());
  expectWhatTheFirstTutorialGives();
}
INSTANTIATE_TEST_SUITE_P(FromStep, RestlessPupil, Values(1, 2, 3));

// ---- one life

struct OneLife : Test, FirstDay {
  OneLife() { showsScenes = true; }

  bool tapIfReached(std::string_view path) { return reaches(path) && (tap(path), true); }

  // What only wants to be watched or read: stories, pages, notices, results, awakenings.
  bool readOn() {
    // A dialog in front is dealt with alone. Whatever lies behind it isn't tapped in the same
    // round, even if the dialog can't be closed yet.
    if (sight::frontDialog()) return pupil.step() || tapIfReached("DialogHolder/…/btn_ok");
    for (const char* path :
         {"win_serif/window/window_bg", "ui_single_result01(Clone)/btn_next/btn00_m",
          "ui_single_result02(Clone)/…/btn00_m", "ui_auto_gousei/btn_next", "obi_under/btn_next"})
      if (tapIfReached(path)) return true;
    return false;
  }
  // With few frames to the second.
  void readUntil(const std::function<bool()>& condition,
                 std::source_location where = std::source_location::current()) {
    settles = false;
    until(
        [&] {
          // Asked before anything is tapped, or readOn() might tap away the very state that is
          // being waited for.
          if (condition()) return true;
          Engine::get().setFrameRate(3);  // every scene sets its own
          readOn();
          return false;
        },
        3000, where);
    // Settling is on afterwards, whatever it was before. Callers that need it off for a tap into a
    // battle have to switch it off again after this.
    Engine::get().setFrameRate(30);
    settles = true;
  }
  // A screen explains itself when it opens for the first time.
  void readPages() {
    settle();
    readUntil([] { return !gsTutorial::IsPlay() && !gsTutorial::IsNotice() && !gsTutorial::IsTrans(); });
  }
  // Until the button has been free for three seconds.
  void readAllBefore(std::string_view button) {
    // At 3 frames a second, nine rounds in a row make the three seconds. If the button is covered
    // for one round, the count starts again at 0, since another notice may follow the last.
    int calm = 0;
    readUntil([&] { return (calm = reaches(button) ? calm + 1 : 0) > 8; });
  }
  // Reads the pages after each tap, because a screen that explains itself would cover the next
  // button.
  void go(std::initializer_list<std::string_view> buttons) {
    for (const auto button : buttons) tap(button), readPages();
  }
  void goHome() {
    if (view() != View::UIHomeView) tap("anchor/btn_menu"), tap("btn_menu_button");
    readAllBefore("btn_mission");
  }
  void fromTheMenu(const std::string& icon) {
    // The row of icons is wider than the screen. If the icon is out of reach, the row is dragged
    // 400 to the left by one that can be seen.
    tap("anchor/btn_menu");
    if (!reaches(icon)) drag("btn_icon_arena", {-400, 0});
    go({icon});
  }
  void watch(const std::string& show) {
    readUntil([&] { return shows(show + "/next"); });
    frames(2);
    press({100, 100});
  }
  // Plays one part, then checks the replies to the requests it made, goes home and compares the
  // game's data before and after a fresh load. Each stretch thus starts from the home screen, and
  // a mistake is reported under its name.
  void stretch(const char* name, const std::function<void()>& play) {
    SCOPED_TRACE(name);
    // The list of requests goes on growing, so its length marks where this stretch begins.
    const std::size_t first = asked().size();
    play();
    // Dialogs are closed unread, also those that would tell of a refusal.
    for (const Asked& one : std::span(asked()).subspan(first))
      if (one.path != endpoints::Auth.path) EXPECT_THAT(one.status, AnyOf(0, 200)) << one.path;
    goHome();
    const std::string held = standing();
    checkStore();
    EXPECT_EQ(standing(), held) << "after a fresh load";
  }
  // What a load brings beside the belongings that checkStore compares.
  static std::string standing() {
    const gdUserGeneral& player = gdUserData::General();
    // Of the corps that takes in all who have no guild, the game hears only when it goes there.
    const auto guild = gdUserData::Guild().IsGuildAffiliation() ? gdUserData::Guild().GuildId() : 0;
    std::string all =
        formatText("tutorials {0} {1}, guild {2}", int{player.TutorialInit()}, player.TutorialScene(), guild);
    for (const bsNetResCommonUPvP& record : gdUserData::PvP().UPvP) all += ", arena " + toJson(record);
    return all;
  }

  // ---- the stretches

  void passTheFirstTutorial() {
    registerAs("ソラ");
    // The rate is set inside the condition, which is asked again and again, since a new scene
    // would undo a single setting.
    pupil.followUntil([&] { return Engine::get().setFrameRate(15), hasReachedTheHarbour(); });
    expectWhatTheFirstTutorialGives();
  }

  void fightOnAuto() {
    readUntil([] { return btl::InGame::IsInBattle() && btl::InGame::IsPlayMode(); });
    // readUntil() has just switched settling on, and the battle keeps moving.
    settles = false;
    // Tapped only if it isn't on yet, for the setting may still hold from an earlier battle and a
    // tap would then turn it off.
    if (!btl::BattleData::IsAutoMode()) tap("btn_auto");
    if (btl::BattleData::TimerSpeed == 1) tapIfReached("btn_speed");
    readUntil([] { return isIn(bsScene::HOME); });
  }
  // The newest stage stands first, and its newest mission is chosen.
  void winMissionsUpTo(std::uint16_t last) {
    // Plays until the given mission is cleared. The three checks of the view follow one another
    // without else: from home all of them are passed through, while after a battle that ended
    // further in, the earlier ones are skipped. The thirteenth battle is the last before it fails.
    for (int battles = 0; !gdOutGameMissionSet{last}.IsClear(); ++battles) {
      if (battles > 12) fail("the missions don't go on");
      if (view() == View::UIHomeView) goHome(), go({"btn_mission"});
      if (view() == View::UINormalMissionView) go({"mission_stage_list_001/stage"});
      go({"btn_ok"});
      settles = false;
      tap("mission_start_btn");
      fightOnAuto();
      // Waits for a view to be there that isn't the result any more, so that the next round can
      // tell where it stands.
      readUntil([&] { return view() != 0 && view() != View::UISingleResultView; });
      readPages();
    }
  }

  void takeAllGifts() {
    fromTheMenu("btn_icon_giftbox");
    tap("btn_allget");
    answer(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM);
    answer(Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE);
    readAllBefore("btn_allget");
    EXPECT_THAT(gdUserData::GiftBox().Box, IsEmpty());
  }

  void drawTen() {
    const auto before = gdUserData::Unit().Character.size();
    go({"btn_zindu", "zindu_2/zindu_btn_b/zindu_btn00"});
    settles = false;
    tap("btn_dialog_r_buy");
    // While the result isn't there, each round also presses the upper edge of the screen to hurry
    // the show along; the comma makes that count as not yet reached.
    readUntil([&] { return view() == View::UIZinduResult || (press({480, 30}), false); });
    go({"btn_return"});
    EXPECT_GT(gdUserData::Unit().Character.size(), before);
  }

  void growACompanion() {
    // Looks the companion up anew each time, since the data may have been replaced by the reply.
    const auto exp = [] { return gdUserData::Unit().GetUnit(1)->exp; };
    const auto before = exp();
    go({"btn_unit"});
    longTap("party_00/unit_window_1");
    go({"btn_pow_up", "item_grid/icon_000/btn_right", "btn_decide", "btn_dialog_r"});
    watch("ui_stronger");
    tap("btn00");
    EXPECT_GT(exp(), before);
  }

  void craftAndWearASword() {
    go({"btn_weapon", "code_2", "ui_equipment_making_02(Clone)/btn_decide"});
    answer(Dialog::EQUIP_NAKE_CONFIRM);
    watch("ui_equipment_making");
    // The new piece is known by its equip_id, but the grid names its cells by equip_no, which the
    // server hands out. If none was made, the number stays 0 and the following steps can't
    // succeed.
    std::uint64_t sword = 0;
    for (const gdEquipment& piece : gdUserData::Equipment().Equipment)
      if (piece.equip_id == 105) sword = piece.equip_no;
    fromTheMenu("btn_icon_abater");
    go({"avatar_left/btn_equip", "menu_equip/btn_00", "btn_main", "equip_03/ic_00",
        formatText("item_grid/piece_{0}", sword), "btn_decide"});
    answer(Dialog::EQUIP_CHANGE_SET);
    EXPECT_EQ(gdUserData::Avatar().GetAvatar(1)->equipment_id[gdEquipIndex::eWeapon], sword);
  }

  void putAChipIntoABlock() {
    // As with the sword, the cell is named by the number of this one chip and not by its kind.
    std::uint64_t chip = 0;
    for (const gdInchip& one : gdUserData::Inchip().QelInchip)
      if (one.inchip_id == 101) chip = one.inchip_no;
    go({"btn_avatar", "btn_auramemory", "menu_auraememory/btn_01"});
    longTap("button_101");
    go({"btn01_s"});
    const std::string cell = formatText("grid/button_{0}", chip);
    dragTo(cell, "icon_pos/slot_00");
    tap("btn00_s_00");
    answer(Dialog::INCHIP_EQUIP_SAVECHECK);
    // Exactly one request was sent, and it names the chip. A drag that missed the slot would show
    // here.
    EXPECT_THAT(asked(endpoints::SkillblockEdit), ElementsAre(HasSubstr(std::to_string(chip))));
  }

  void runAnErrand() {
    fromTheMenu("btn_icon_kyokai");
    go({"item_000/btn_00", "unit_000", "btn_decide"});
    // Moves the clock on instead of waiting, so that the errand can be collected.
    pass(TimeSpan::minutes(3));
    go({"item_000/btn_02", "btn_next", "btn_dialog_c"});
    EXPECT_THAT(asked(endpoints::RequestResult), SizeIs(1));
  }

  void buyWithCoins() {
    const auto coins = gdUserData::General().RovarCoin();
    go({"btn_shop", "shop_button03", "item_000/btn_buy", "btn_dialog_r_sell", "btn_dialog_r_buy",
        "btn_dialog_r_buy"});
    back();
    EXPECT_EQ(gdUserData::General().RovarCoin(), coins - 10);
  }

  void collectAnAchievement() {
    // The pay goes by way of the gift box. The sum is therefore read before collecting and
    // compared after the box has been emptied of it: 5 more.
    const auto diamonds = gdUserData::General().FreeDia();
    fromTheMenu("btn_icon_jisseki");
    tap("achievement_list_000/…/btn_list_00");
    answer({Dialog::ACHIEVEMENT_GET_SUCCESS, {"ダイヤ", 5}});
    fromTheMenu("btn_icon_giftbox");
    tap("gift_box_list_000/…/btn_list_00");
    answer(Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE);
    readAllBefore("btn_allget");
    EXPECT_EQ(gdUserData::General().FreeDia(), diamonds + 5);
  }

  void foundAGuild() {
    go({"btn_guild"});
    readAllBefore("btn00_m");
    guildTaps::fromMenu(*this, 7);
    guildTaps::tap(*this, "subwin_00/btn_ok");
    guildTaps::write(*this, "input_00", "ともしび");
    guildTaps::choose(*this, "style_00", 1);
    guildTaps::tap(*this, "btn00_s_00");
    guildTaps::answer(*this, Dialog::GUILD_NEW_CREATE_GUILD_CREATE);
    EXPECT_EQ(gdUserData::Guild().Name(), "ともしび");
  }

  // The first tap pairs the guilds, and the second enters.
  void fightForTheGuild() {
    go({"btn_guild"});
    readAllBefore("btn00_m");
    guildTaps::tap(*this, "btn04_m");
    // The first visit must end in the matching view. If it doesn't, ASSERT leaves this stretch at
    // once, as there would be no battle to enter.
    ASSERT_EQ(view(), View::UIGuildMatchingView);
    back();
    settles = false;
    guildTaps::tap(*this, "btn04_m");
    fightOnAuto();
    readUntil([&] { return view() == View::UIGvGResultView && shows("result_title"); });
    frames(150);
    EXPECT_GT(gdUserData::Guild().BtlResult.btl_result.value().mg_gvg_btl_result_rank.size(), 0u);
    go({"btn_guildhome"});
    readAllBefore("btn04_m");
  }

  void fightInTheArena() {
    go({"btn_arena", "mission_start_btn"});
    settles = false;
    answer(Dialog::ARENA_MATCHING_CONFIRM);
    fightOnAuto();
    readUntil([&] { return view() == View::UIArenaResultView; });
    settle();
    EXPECT_EQ(gdUserData::PvP().UPvP.find(1)->battle(), 1u);
  }
};

// The order is part of the test: later stretches live on what earlier ones brought, such as gifts,
// companions, materials and a guild. Each of them would fail on a fresh device.
TEST_F(OneLife, LeadsFromAnEmptyDeviceToTheArena) {
  stretch("the first tutorial", [&] { passTheFirstTutorial(); });
  stretch("the welcome", [&] { takeAllGifts(); });
  stretch("a draw", [&] { drawTen(); });
  stretch("a growth", [&] { growACompanion(); });
  stretch("the first island", [&] { winMissionsUpTo(10016); });
  stretch("a purchase", [&] { buyWithCoins(); });
  stretch("an achievement", [&] { collectAnAchievement(); });
  stretch("the second island", [&] { winMissionsUpTo(10022); });
  stretch("a sword", [&] { craftAndWearASword(); });
  stretch("an errand", [&] { runAnErrand(); });
  // Checked on both sides of the third island, so it is those missions that open the guild and not
  // something before them.
  EXPECT_TRUE(gsTutorial::IsLock(TLF_GuildHome));
  stretch("the third island", [&] { winMissionsUpTo(10028); });
  EXPECT_FALSE(gsTutorial::IsLock(TLF_GuildHome));
  stretch("a chip", [&] { putAChipIntoABlock(); });
  stretch("a guild", [&] { foundAGuild(); });
  stretch("a guild battle", [&] { fightForTheGuild(); });
  stretch("an arena match", [&] { fightInTheArena(); });
}

}  // namespace
