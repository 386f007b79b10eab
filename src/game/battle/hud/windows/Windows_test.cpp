/*
 * Drives the windows of a battle the way a player does and checks what they show and what they
 * leave behind. A test builds a Battle, alters its fighters, calls begin() and then opens windows
 * through dialog() or by taps, letting them come to rest before it looks. Changes to a battle that
 * already runs go through edit(). Two helpers carry most checks: windows() names what is open, and
 * isClear() tells that windows, backdrop, pause, blur, cost and time scale are all back to their
 * resting state.
 */
#include <gmock/gmock.h>

#include "assets/sound/gsSound.h"
#include "engine/layout/ScrollBar.h"
#include "engine/touch/Slider.h"
#include "engine/touch/Toggle.h"
#include "engine/touch/UIButtonEx.h"
#include "game/battle/Hud_test.h"
#include "game/battle/hud/windows/Windows.h"
#include "gvg/CGvG.h"
#include "server/Call.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tests/tools/Sight.h"
#include "ui/dialog/UIModalBackground.h"

using namespace btl;
using namespace testing;
using enum EBattleMode;
using State = BattleUI::UIState;

namespace {

BattleDialog& dialog() { return *InGame::Dialog; }

// Lists the BattleWindows below the GUI camera by object name. The option menu is a plain
// UIComponentBase, so it is missing here and isClear() has to ask for it separately.
std::vector<std::string> windows() {
  std::vector<std::string> names;
  for (const auto& window : InGame::Variables->guiCamera->object()->getAllInChildren<BattleWindow>())
    names.push_back(window->object()->name());
  return names;
}

// Nothing is left of any window.
bool isClear() {
  // A window can be gone while something it held stays behind, which is why the backdrop, the
  // pause sign, the blur, the cost and the time scale are checked besides the list.
  return windows().empty() && !InGame::Variables->menuWindow->isActive() &&
         !InGame::Variables->dialogBackground->isActive() && !InGame::Variables->pause->isActive() &&
         !UIModalBackground::Instance()->IsBlur() && InGame::UI->Cost() == 0 && Clock::get().timeScale() == 1;
}

// Everybody has a name and a look of their own.
struct Battle : Hud {
  explicit Battle(int blue = 2, int red = 2) : Hud(blue, red) {
    constexpr const char* names[] = {
        "ナギ", "ほしぞらのパンやさん", "ソラ", "[ff0000]あか", "こはる", "ゆうなぎ", "トビウオ"};
    // Names repeat after 7 fighters and looks after 13, so the pair stays different for 91
    // fighters: number 7 has the first name again, but look 7. The index may rise only in the last
    // statement, since the name needs it first.
    for (std::size_t i = 0; SBattleAvatar & one : fighters) {
      one.open_range = 1;
      one.param.config.name = names[i % std::size(names)];
      one.param.config.resset_id = static_cast<int>(i++ % 13);
    }
  }

  void tapBeside() { press({8, 8}), rest(); }
  void openMenu() { ::dialog().OpenCloseMenu(), rest(); }
  void see(const std::string& name) { rest(), look("battle/" + name); }
  // The bar's size is the visible share of the content, so anything below 1 means the list is
  // longer than its view.
  bool scrolls(const std::string& window) { return find(window + "/list_bar")->get<ScrollBar>()->size() < 1; }
};

// Takes a pointer to the member to be measured and returns the row where it is longest. On a tie
// the earlier row stays. The table must have at least one row, or a null pointer is dereferenced.
template <class Rows>
const auto& longest(const Rows& rows, auto text) {
  const typename Rows::Param* most = nullptr;
  for (const auto& row : rows)
    if (!most || (row.*text).size() > (most->*text).size()) most = &row;
  return *most;
}

}  // namespace

TEST(OptionMenu, AMissionStandsStillUntilThePlayerGoesOnOrGivesUp) {
  Fighting game;
  game.start(Fighting::missionOf(3));
  // A snapshot of everything that would move: the seconds to the next turn, then x position and
  // animation frame of each character. Two equal snapshots mean that nothing has moved between
  // them.
  const auto moment = [] {
    std::vector<float> all{InGame::Game->GetUntilNextTurnSecond()};
    for (const auto& [id, character] : InGame::CM->Characters())
      all.insert(all.end(), {character->position().x,
                             static_cast<float>(character->animControl.GetActiveRoot()->frame())});
    return all;
  };
  // Waits until some character is in the middle of an action. With everybody idle, a pause that
  // failed to stop movement could go unnoticed.
  game.until(
      [] {
        return std::ranges::any_of(InGame::CM->Characters(),
                                   [](auto& one) { return one.second->isActionLock(); });
      },
      Fighting::longest);
  game.frames(3);

  dialog().OpenCloseMenu();
  game.frames(10);
  // Taken once the menu is open. The comparison after the next tap spans the change from the menu
  // to the question, so it also fails if time runs for a few frames between the two windows.
  const auto stopped = moment();
  EXPECT_EQ(InGame::UI->State(), State::Option);
  game.tap("menu_btn/option/escape/btn_escape");
  game.frames(20);
  EXPECT_EQ(moment(), stopped);

  game.tap("escape_dialog_single/decline");
  game.until(isClear);
  game.frames(3);
  // After a no, time has to run again and the mission has to go on: the snapshot changes, the mode
  // is Play and nobody is escaping.
  EXPECT_NE(moment(), stopped);
  EXPECT_EQ(InGame::mode, InGame::GameMode::Play);
  EXPECT_FALSE(InGame::Game->IsEscaping());

  dialog().OpenCloseMenu();
  game.frames(10);
  game.tap("menu_btn/option/escape/btn_escape");
  game.tap("escape_dialog_single/accept");
  // The yes doesn't act within the tap, so the test first waits for the escape to begin and then
  // for the battle to be left.
  game.until([] { return InGame::Game->IsEscaping(); });
  game.untilLeft();
  EXPECT_EQ(Fighting::result().clearWave, 0);
}

TEST(OptionMenu, SwitchesSoundsAndOpensTheHelp) {
  Battle game;
  game.begin();
  game.openMenu();
  game.tap("menu_btn/option/bgm/deactive");
  game.see("menu_mission");
  // Off and on again, so voice ends where it began. Together with the untouched SE this shows that
  // each switch changes its own setting only.
  game.tap("menu_btn/option/voice/deactive");
  game.tap("menu_btn/option/voice/active");
  EXPECT_EQ(std::tuple(gsSound::IsOptionBGM(), gsSound::IsOptionSE(), gsSound::IsOptionVoice()),
            std::tuple(false, true, true));

  game.tapAndRest("menu_btn/option/help/btn_help");
  ASSERT_TRUE(sight::frontDialog());
  // The help lies over the menu and must shield its buttons. The back key then closes one layer at
  // a time: first the help, which leaves the Option state, then the menu.
  EXPECT_FALSE(game.reaches("menu_btn/btn_close"));
  game.back(), game.rest();
  EXPECT_EQ(InGame::UI->State(), State::Option);
  game.back(), game.rest();
  EXPECT_TRUE(isClear());

  // The setting is changed while the menu is closed, so the toggles are right only if they are
  // read anew at each opening.
  gsSound::SetOptionBGM(true);
  game.openMenu();
  EXPECT_TRUE(game.find("menu_btn/option/bgm/active")->get<Toggle>()->value());
  EXPECT_FALSE(game.find("menu_btn/option/bgm/deactive")->get<Toggle>()->value());
  game.tap("menu_btn/option/escape/btn_escape");
  game.see("escape_mission");
  // A tap beside the question counts as a no: it closes everything and starts no escape.
  game.tapBeside();
  EXPECT_TRUE(isClear());
  EXPECT_FALSE(InGame::Game->IsEscaping());

  // The menu opens only in the normal state. The token keeps the HUD in SkillMenu until the end of
  // the test, so this call to open it must have no effect.
  const Token choosing = InGame::UI->HoldState(State::SkillMenu);
  game.openMenu();
  EXPECT_TRUE(isClear());
}

TEST(OptionMenu, GuildBattlesAndTheArenaGoOnBehindIt) {
  for (const auto& [mode, name] : {std::pair{eTutorialGuildBattle, "gvg"}, {ePvPBattle, "pvp"}}) {
    Battle game;
    game.begin(mode);
    game.nextTurn(), game.frames(2);
    BattleData::TimerSpeed = 1;
    const float before = InGame::Game->GetUntilNextTurnSecond();
    game.openMenu();
    // The reverse of a mission: the countdown gets shorter while the menu is open, and no pause
    // sign appears.
    EXPECT_LT(InGame::Game->GetUntilNextTurnSecond(), before);
    EXPECT_FALSE(InGame::Variables->pause->isActive());
    // Only the guild battle offers the chat here; in the arena its button can't be reached.
    EXPECT_EQ(game.reaches("menu_btn/option/chat/btn_chat"), mode != ePvPBattle);
    game.see(std::string("menu_") + name);
    game.play(21, EBattleCommandID::eSpecialCard);
    // The condition has teeth in the arena alone, where btlCmn must stay hidden while a card is
    // played behind the menu. For a guild battle its first half is already true.
    game.watch([mode] { return mode != ePvPBattle || !InGame::Variables->btlCmn->isActive(); }, 300);
    EXPECT_TRUE(game.reaches("menu_btn/btn_close"));
    game.untilAtRest();
    game.tap("menu_btn/option/escape/btn_escape");
    game.see(std::string("escape_") + name);
    EXPECT_THAT(windows(), ElementsAre(std::string("escape_dialog_") + name));
    EXPECT_EQ(Clock::get().timeScale(), 1);
  }
}

TEST(BattleWindows, TheEndOfAWaveClosesThemForGood) {
  Battle game(6, 2);
  game.begin(eTutorialGuildBattle);
  // Each entry leaves a window open or one still on its way. The map runs them in the order of
  // their names, all in the same battle, so every round has to end as clean as the first one
  // began.
  const std::map<std::string, std::function<void()>> openings{
      {"menu", [&] { game.openMenu(); }},
      {"a yes to giving up that is still on its way",
       [&] {
         game.openMenu();
         game.tapAndRest("menu_btn/option/escape/btn_escape");
         // Tapped without a rest, so the wave ends while the answer is still under way. It must be
         // dropped: no escape may follow.
         game.tap("escape_dialog_gvg/accept");
       }},
      {"member change", [&] { dialog().OpenChangeWindow(); }},
      {"skill", [&] { dialog().OpenSkillDialog({.commandID = 101, .commandType = 2, .aura = 30}); }},
      {"on the way to a detail",
       [&] {
         dialog().OpenTeamInfoDialog(ETeamID::eBlue), game.rest();
         // Again no rest: the roster is closing and would open the detail from OnClosed, which
         // must not happen once the wave has ended.
         game.tap("memberinfo_00/btn_detail");
       }},
      {"status",
       [&] {
         dialog().OpenTeamInfoDialog(ETeamID::eBlue), game.rest();
         game.tapAndRest("memberinfo_00/btn_detail");
         game.tapAndRest("moreinfo_btn");
       }},
  };
  for (const auto& [name, open] : openings) {
    SCOPED_TRACE(name);
    open();
    ASSERT_FALSE(isClear());
    InGame::UI->BattleEndProc();
    // A request that comes after the end must open nothing either. The HUD stays in Disable until
    // SetStateNormal, which also readies it for the next round.
    dialog().OpenUnitDetail(1);
    game.rest();
    EXPECT_TRUE(isClear());
    EXPECT_EQ(InGame::UI->State(), State::Disable);
    EXPECT_FALSE(InGame::Game->IsEscaping());
    InGame::UI->SetStateNormal();
    EXPECT_EQ(InGame::UI->State(), State::Normal);
  }
}

TEST(BattleWindows, AMenuThatClosesAtTheEndLetsTimeRunAndLeavesTheModeAlone) {
  Battle game;
  game.begin();
  game.openMenu();
  // The mode is already End when the menu is made to close. Closing has to let time run again, but
  // must not put the mode back to Play.
  InGame::mode = InGame::GameMode::End;
  InGame::UI->BattleEndProc();
  game.rest();
  EXPECT_TRUE(isClear());
  EXPECT_EQ(InGame::mode, InGame::GameMode::End);
}

TEST(BattleWindows, ASceneThatIsLeftUnderThemLeavesNothingHeld) {
  Battle game;
  game.begin();
  game.openMenu();
  game.tapAndRest("menu_btn/option/escape/btn_escape");
  // Makes sure that time is stopped and the picture blurred before the scene goes; otherwise the
  // checks below would pass without proving anything.
  ASSERT_TRUE(Clock::get().timeScale() == 0 && UIModalBackground::Instance()->IsBlur());
  game.leave();
  EXPECT_EQ(Clock::get().timeScale(), 1);
  // The background may be gone together with the scene, so a null instance counts as not blurred.
  EXPECT_FALSE(UIModalBackground::Instance() && UIModalBackground::Instance()->IsBlur());
  EXPECT_TRUE(game.isBackKeyFree());
}

TEST(AbilityPopups, OneThatClosesTakesNothingFromTheNext) {
  Battle game;
  game.begin();
  const CSkillInfo attack = InGame::battle()->getAttackCommandInfo(1);
  // Stands for the skill menu under the popups. They come and go above it, and its state must
  // still be there after the last one has closed.
  Token menu = InGame::UI->HoldState(State::SkillMenu);
  dialog().OpenAttackDialog(attack, 1), game.rest();
  dialog().OpenSkillDialog({.commandID = 101, .commandType = 2, .aura = 30}), game.rest();
  EXPECT_THAT(windows(), ElementsAre("ability_view_skill"));
  // The attack popup closes after the skill popup has set its cost. The 30 must survive that, and
  // fall back to 0 only when the skill popup itself is closed.
  EXPECT_EQ(InGame::UI->Cost(), 30);
  game.tapBeside();
  EXPECT_TRUE(isClear());
  EXPECT_EQ(InGame::UI->State(), State::SkillMenu);
  menu.drop();

  dialog().OpenAttackDialog(attack, 1), game.rest();
  // One frame is too short for the popup to finish closing, so the next one opens while the old
  // one is still leaving. The last call comes without a rest too, and still only one window may
  // remain.
  dialog().CloseInfoDialogs(), game.frames();
  dialog().OpenAttackDialog(attack, 1), game.rest();
  dialog().OpenAttackDialog(attack, 2);
  EXPECT_THAT(windows(), ElementsAre("ability_view_arms2"));
  EXPECT_EQ(game.text("armsname"), "通常攻撃");
  // The token is dropped by now, and an open popup on its own leaves the HUD in its normal state.
  EXPECT_TRUE(InGame::UI->IsNormalState());
  game.back(), game.rest();
  EXPECT_TRUE(isClear());
}

TEST(AbilityPopups, ShowTheLongestTextsAndSurviveMissingRows) {
  Battle game;
  game.fighter(2).attackAttr = 1;
  game.begin();
  const gdTable& tables = *gdTable::Instance();

  // The longest text of each table is the hardest case for the layout, so it is looked up instead
  // of being fixed to one row.
  const auto& weapon = longest(tables.Equip, &Table::M_EquipRow::skill_description);
  dialog().OpenAttackDialog({.commandID = weapon.equip_id, .turn = 3}, 1);
  game.see("popup_weapon");
  EXPECT_EQ(game.text("ability_view_arms2/label"), weapon.skill_description);
  dialog().OpenAttackDialog({.commandID = 105, .turn = 3}, 1);
  EXPECT_EQ(game.text("ability_view_arms2/armsname"), tables.Equip.Item(105)->name);
  EXPECT_EQ(game.sprite("ability_view_arms2/type_icon"), "Btl_icn_command_002");
  dialog().OpenAttackDialog(InGame::battle()->getAttackCommandInfo(2), 2);
  game.see("popup_attack");
  EXPECT_EQ(game.text("charge_value"), std::to_string(tables.Unit.Item(1)->charge_mop));

  dialog().OpenChangeDialog();
  game.see("popup_change");
  dialog().OpenCardDialog({.commandID = longest(tables.SpCard, &Table::M_SpCardRow::description).spcard_id});
  game.see("popup_card");

  const auto& block = longest(tables.SkillBlock, &Table::M_SkillBlockRow::description);
  CSkillInfo skill{block.skillblock_id, 5, 4, 45, 6, 5, true, "[00ff00]わたしのひっさつわざ"};
  // Fills every chip slot with 101 to 106 and then starts over at 101, so that the text grows too
  // long for the window and the list has to scroll.
  std::ranges::generate(skill.in_chip_id, [id = 0]() mutable { return 101 + id++ % 6; });
  dialog().OpenSkillDialog(skill);
  game.see("popup_skill");
  EXPECT_TRUE(game.scrolls("ability_view_skill"));
  EXPECT_THAT(game.text("skill_labelview"), StartsWith(block.description + "\n＜インチップ＞\n"));
  EXPECT_EQ(game.sprite("ability_view_skill/colors_pos"), "cmd_type_03");
  // An id without a chip is passed over: what follows the skill's description is the text of chip
  // 102 alone, with no gap for the -1.
  skill.in_chip_id = {-1, 102};
  dialog().OpenSkillDialog(skill);
  EXPECT_EQ(game.text("skill_labelview"), block.description + "\n" + tables.Inchip.Item(102)->description);

  // Ids that no table has, a command type without a picture and an avatar that isn't in the
  // battle. Names and sprites must come out empty, and nothing may crash.
  const CSkillInfo unknown{.commandID = 60'000, .commandType = 9, .in_chip_id = {0, 60'000}};
  dialog().OpenSkillDialog(unknown);
  EXPECT_EQ(game.sprite("ability_view_skill/colors_pos"), "");
  dialog().OpenCardDialog(unknown);
  EXPECT_EQ(game.text("cardname"), "");
  dialog().OpenAttackDialog(unknown, 999), game.rest();
  EXPECT_EQ(game.text("armsname"), "");
}

TEST(GuildWindows, FromTheRosterToTheStatusAndBack) {
  Battle game(13, 13);
  game.fighter(3).isOnline = 0;
  // Both values are larger than their fields can show. The status has to stop at the highest
  // number that fits: 123456 becomes 99999 and 12345 becomes 9999.
  game.fighter(1).btl_pow = 123'456, game.fighter(1).bs.st[SBasicStatus::Power] = 12'345;
  // The second skill starts as a copy of the first, so that fields the loop doesn't set are filled
  // in as well. The loop then gives each its own row, 101 and 102.
  game.fighter(1).skillCmdSize = 2, game.fighter(1).skillCmds[1] = game.fighter(1).skillCmds[0];
  for (int i = 0; i < 2; ++i) {
    const auto& block = *gdTable::Instance()->SkillBlock.Item(101 + i);
    SCommandInfo& skill = game.fighter(1).skillCmds[i];
    skill.cmd_id = block.skillblock_id, skill.name1 = block.name, skill.name2 = block.name_kana;
    skill.turn = 3, skill.need_op = 30;
  }
  game.begin(eTutorialGuildBattle);
  game.edit([](SBattleContext& battle) { battle.team[1].name = "ミナモ灯台守の会"; });

  dialog().OpenTeamInfoDialog(ETeamID::eBlue);
  game.see("roster");
  EXPECT_TRUE(game.scrolls("guildinfo_ally"));
  // Rows count from 0, so memberinfo_02 is fighter 3, the one set offline above. Only the offline
  // label may appear in the text.
  EXPECT_EQ(game.text("memberinfo_02"), "ソラ オフライン 戦闘力 400 くわしく");
  game.tapAndRest("memberinfo_01/btn_detail");
  EXPECT_THAT(windows(), ElementsAre("unit_detail"));
  for (const auto& [button, level] : {std::pair{"prev_btn", "1"}, {"prev_btn", "5"}, {"next_btn", "1"}}) {
    game.tap(button);
    EXPECT_EQ(game.text("unit_detail/level_value"), level);
  }

  game.tap("moreinfo_btn");
  // The state is checked in every frame of the wait. Between the detail and the status it must
  // never fall back to normal, where a tap could reach the battle.
  game.until([] {
    EXPECT_EQ(InGame::UI->State(), State::Dialog);
    return windows() == std::vector<std::string>{"ingame_avatar_status"};
  });
  game.see("status");
  EXPECT_EQ(game.text("senryoku/label_num_01"), "99999");
  EXPECT_EQ(game.text("right/label_status_num_04"), "9999");
  game.tap("tab/btn_skill");
  game.see("status_skills");
  EXPECT_EQ(game.find("tab_skill/Grid")->childCount(), 2);
  EXPECT_EQ(game.text("list_skill_01/label_num_02"), "3.00");

  // The way back goes window by window: the status returns to the detail of the same fighter, and
  // closing that brings back the roster it was opened from.
  game.back(), game.rest();
  EXPECT_EQ(game.text("unit_detail/level_value"), "1");
  game.tapAndRest("unit_detail/btn_close");
  EXPECT_THAT(windows(), ElementsAre("guildinfo_ally"));
  // Thirteen rows don't fit into the view, so the list is pulled up before the last one can be
  // tapped.
  game.swipe({480, 500}, {0, 700}), game.frames(30);
  game.tapAndRest("memberinfo_12/btn_detail");
  game.tap("prev_btn");
  EXPECT_EQ(game.text("unit_detail/level_value"), "5");
  game.tapBeside();
  game.tapAndRest("guildinfo_ally/btn_enter");
  EXPECT_TRUE(isClear());
  EXPECT_TRUE(InGame::UI->IsNormalState());
}

TEST(GuildWindows, TheDetailFollowsTheBattle) {
  Battle game;
  game.change([](server::Call& call) { call.player.u_status.system_release = 0; });
  game.begin();
  dialog().OpenUnitDetail(21), game.rest();
  EXPECT_FALSE(game.find("moreinfo_btn")->get<UIButtonEx>()->isEnabled());
  EXPECT_EQ(game.text("unit_detail/list"), "");

  game.edit([](SBattleContext& battle) {
    SBattleParam& p = battle.find(21)->param;
    p.bs.hp = 480;
    const auto add = [&](int id, int end) {
      // Appends one effect; the last number is the turn in which it ends, and 0 means that it
      // never does. Darkness is therefore shown as permanent, the other with 3 turns left.
      p.effects.m_effects[p.effects.m_nSize++] = {1, id, 0, 0, 0, {1, end}};
    };
    add(EFFECT(AddStatus_Darkness), 0), add(EFFECT(AddStatus_Hyposthenia), battle.turn + 3);
    // Ids 36 to 53 make the 18 entries expected in the buff grid, enough for the window to scroll.
    for (int id = 36; id < 54; ++id) add(id, 0);
  });
  game.see("unit_detail");
  EXPECT_EQ(game.text("unit_detail/hp_value"), "480");
  EXPECT_EQ(game.find("buff_grid")->childCount(), 18);
  EXPECT_TRUE(game.scrolls("unit_detail"));
  EXPECT_EQ(game.text("debuff_grid"), "暗闇（永続） 脱力(残り3ターン)");
  // Five turns are more than the three that were left, so the timed effect must be gone while the
  // permanent one stays.
  for (int turn = 0; turn < 5; ++turn) game.nextTurn();
  EXPECT_EQ(game.text("debuff_grid"), "暗闇（永続）");
}

TEST(GuildWindows, TheStatusShowsWhatItsOwnerAllows) {
  Battle game(4, 4);
  // Gives ids 1 to 4 and 21 to 24 the ranges 1 to 4 on either side. As the table below expects,
  // range 1 is open to both teams, 2 and 3 to the own team, and 4 hides the values even from team
  // mates.
  for (SBattleAvatar& fighter : game.fighters) fighter.open_range = static_cast<int>(fighter.id() % 20);
  game.begin(eTutorialGuildBattle);
  for (const auto& [id, isOpen] : {std::pair{1, true},
                                   {2, true},
                                   {3, true},
                                   {4, false},
                                   {21, true},
                                   {22, false},
                                   {23, false},
                                   {24, false}}) {
    SCOPED_TRACE(id);
    dialog().OpenUnitStatusDialog(id), game.rest();
    EXPECT_EQ(game.text("left/label_status_num_00"), "1000");
    EXPECT_EQ(game.text("right/label_status_num_09"), isOpen ? "50" : "????");
    // The senryoku part appears for the player's own avatar, id 1, and for nobody else.
    EXPECT_EQ(game.find("main_window/senryoku")->isActive(), id == 1);
    game.tap("tab/btn_skill");
    EXPECT_EQ(game.text("list_skill_00/label_num_02"), isOpen ? "1.00" : "????");
    game.tap("main_window/btn_close");
  }
}

TEST(GuildWindows, ThePlayerGoesToTheRearAndAsksToComeBack) {
  Battle game(13, 13);
  // Three special cases for the rear: 7 is offline, 8 is badly hurt and 12 has fallen.
  game.fighter(7).isOnline = 0, game.fighter(8).bs.hp = 150, game.fighter(12).bs.hp = 0;
  game.begin(eTutorialGuildBattle);
  const auto notice = game.find("trade_notice/mark");
  EXPECT_FALSE(notice->isActive());
  InGame::getProxy()->changeRequest(9, 1);
  for (int turn = 0; turn < 2; ++turn) game.nextTurn();
  EXPECT_TRUE(notice->isActive());
  game.see("trade_notice");

  dialog().OpenChangeWindow();
  game.see("change_to_rear");
  // The rows count from 1 and begin with fighter 6, the first behind the five in front. So
  // member_03 is fighter 8 with 150 of 1000 HP, and member_07 is 12.
  EXPECT_FLOAT_EQ(game.find("member_03/btn_focus/hp_gage")->get<Slider>()->value(), 0.15f);
  EXPECT_FALSE(game.isOn("member_07/btn_focus")) << "the fallen can't come";
  // Leaving by this button without having picked anyone must send no command for the player.
  game.tapAndRest("switch_back/btn_enter");
  EXPECT_THAT(Fighting::slot(0).commands(), Not(Contains(Field(&SBattleCommand::avatar_id, 1))));
  dialog().OpenChangeWindow(), game.rest();
  game.tap("member_03/btn_focus");
  for (int turn = 0; turn < 2; ++turn) game.nextTurn();
  game.untilAtRest();
  ASSERT_FALSE(Fighting::slot(1).find(1)->isInFront());
  EXPECT_TRUE(Fighting::slot(1).find(8)->isInFront());
  EXPECT_FALSE(notice->isActive());

  // Lets two turns pass, so that the requests can arrive, and then keeps those in front who have
  // been asked by avatar 1. Each call therefore moves the battle on.
  const auto askedOfThePlayer = [&] {
    for (int turn = 0; turn < 2; ++turn) game.nextTurn();
    auto front = InGame::CM->GetFrontAvatarIDs(ETeamID::eBlue);
    std::erase_if(front, [](auto id) { return !CGvG::battleCheckChangeRequest(1, id, 1); });
    return front;
  };
  dialog().OpenChangeWindow();
  game.see("change_to_front");
  game.tap("member_05/btn_focus");
  // Rows count from 1 and places from 0, so member_05 is the one at place 4.
  EXPECT_THAT(askedOfThePlayer(), ElementsAre(InGame::CM->GetAvatarIDFromPlaceIdx(4, ETeamID::eBlue)));
  game.until(isClear);
  dialog().OpenChangeWindow(), game.rest();
  game.tap("btn_all_send");
  EXPECT_THAT(askedOfThePlayer(), SizeIs(5));
  game.until(isClear);
}
