/*
 * Plays battles through the HUD's buttons and checks which of them take taps, what they show,
 * which commands were given and who is operated next. Fighters are prepared before begin and
 * changed later with edit, so a button's state can turn while its menu is open. The tests use
 * tapAndRest where the HUD should settle, and a plain tap where the next step must fall into a
 * movement. An empty Hud::given proves that looking, opening and leaving give no command. One test
 * uses Fighting instead of Hud, as it leaves a battle and starts another.
 */
#include <gmock/gmock.h>

#include "engine/touch/Input.h"
#include "engine/touch/UIButtonEx.h"
#include "game/battle/Hud_test.h"
#include "game/battle/hud/gauges/BattleHeaders.h"
#include "game/battle/stage/staging/BattleTutorial.h"
#include "server/Call.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;
using enum EBattleMode;
using State = BattleUI::UIState;
using Given = Hud::Given;

namespace {

// The block decides how the friend is found: the first brings up the members' buttons, the second
// the single button 6, which sends the id 0.
constexpr int cureForOne = 113, cureForTheWeakest = 103;  // skill blocks
const gvg::Master::Line cure{
    TEAM(Ally_AliveOnly), {{FILTER(Recover_HP1), 1}}, 1, {gvg::effect(EFFECT(HPRecover_Fixed), 100)}};

bool takesTaps(Hud& game, std::string_view path) { return game.find(path)->get<UIButtonEx>()->isEnabled(); }

// The first tap opens the menu and the second takes its first entry. With a cure for friends this
// ends at the question whom it is for.
void chooseTheSkill(Hud& game) {
  game.tapAndRest("btn_skill");
  game.tapAndRest("btn_skill0");
}

}  // namespace

TEST(CommandButtons, EachRefusalHasItsLook) {
  using Fighter = SBattleParam&;
  // Applies one change to all three commands under test, so that their buttons are refused for the
  // same reason. The inner function copies `change`, since it is called after inAll has returned.
  const auto inAll = [](auto change) {
    return [=](Fighter one) { change(one.attackCmd), change(one.skillCmds[0]), change(one.specialCardCmd); };
  };
  // One more than the fighter has: the gauge in the next test falls from 0.5 to 0.2 for a cost of
  // 30, so it holds 100 and starts at 50.
  const auto tooDear = inAll([](SCommandInfo& command) { command.need_op = 51; });
  const auto usedUp = inAll([](SCommandInfo& command) { command.usage_count = 1, command.remain = 0; });
  // Beyond the 30 turns that the mission gets below.
  const auto tooLate = inAll([](SCommandInfo& command) { command.turn = 99; });
  const auto asleep = [](Fighter one) { Hud::afflict(one, EFFECT(AddStatus_Sleep)); };
  // Where two changes meet, the case fixes which reason wins: aura over uses, bad status over
  // aura, lateness over bad status. The busy and the fallen are refused without a word.
  const struct {
    const char* name;
    std::vector<std::function<void(Fighter)>> changes;
    std::string reason;
    // Lateness alone marks the card. With sleep on top the mark is gone, though attack and skill
    // still name the lateness.
    bool isCardMarked = false;
  } cases[] = {{"uses", {usedUp}, "使用回数不足"},
               {"aura", {usedUp, tooDear}, "オーラ不足"},
               {"asleep", {tooDear, asleep}, "状態異常"},
               {"late", {tooLate}, "コマンドオーバー", true},
               {"late_and_asleep", {tooLate, asleep}, "コマンドオーバー"},
               {"busy", {[](Fighter one) { one.addCmdCount = 0; }}, ""},
               {"fallen", {[](Fighter one) { one.bs.hp = 0; }}, ""},
               {"none", {}, ""}};

  Hud game(2, 2);
  game.rules.master->missions.rows[gvg::TestBattle::mission].turns = 30;
  game.teach(1, 101, cure);
  game.fighter(1).skillCmds[0].name1 = "ともしび打ち";
  game.begin();
  // Written back at the start of each case, so that no change reaches the next one.
  const SBattleParam well = Fighting::slot(0).find(1)->param;
  // A label keeps its last text when the reason goes, so the text counts only while its parent is
  // shown.
  const auto reasonOn = [&](const std::string& button) {
    return game.shows(button + "/command_over") ? game.text(button + "/command_over") : "";
  };
  for (const auto& [name, changes, reason, isCardMarked] : cases) {
    SCOPED_TRACE(name);
    const bool isRefused = !changes.empty();
    game.edit(1, [&](Fighter one) {
      one = well;
      for (const auto& change : changes) change(one);
    });
    for (const std::string button : {"attack", "card"}) {
      EXPECT_EQ(takesTaps(game, "btn_" + button), !isRefused) << button;
      EXPECT_EQ(game.shows(button + "_direction/…/disable_eff"), isRefused) << button;
    }
    EXPECT_EQ(reasonOn("attack/overlayer"), reason);
    EXPECT_EQ(game.shows("card/turn_over"), isCardMarked);
    EXPECT_EQ(game.shows("btn_skill/skill/disable_eff"), isRefused);
    EXPECT_EQ(game.shows("btn_skill/skill/light_eff"), !isRefused);
    // The rightmost lamp, as paths count from 1. It has the fighter's one skill: 2 + 1 - 3 = 0.
    EXPECT_EQ(game.shows("skill_lamp_bg3/skill_lamp"), !isRefused);

    // Dark or not, the button must open the menu, which is where the reason stands.
    game.tapAndRest("btn_skill");
    EXPECT_EQ(takesTaps(game, "btn_skill0"), !isRefused);
    EXPECT_EQ(reasonOn("skill_0"), reason);
    if (isCardMarked) game.see("refused");
    // An open menu would block attack and card in the next case.
    game.back(), game.rest();
  }
  EXPECT_THAT(Hud::given(), IsEmpty());
}

TEST(CommandButtons, ALongTapLooksUpWhatIsBrightOrDark) {
  Hud game(1, 1);
  game.teach(1, 101, cure);
  game.fighter(1).skillCmds[0].need_op = 30;
  game.begin();
  // An opened popup is left again, so that the next press starts from the same HUD.
  const auto opens = [&](const std::string& button, const std::string& popup) {
    game.longTap(button, 1.1), game.rest();
    const bool isOpen = game.reaches(popup + "/btn_close");
    game.back(), game.rest();
    return isOpen;
  };
  EXPECT_TRUE(opens("btn_attack", "ability_view_arms2"));
  EXPECT_TRUE(opens("btn_card", "ability_view_card"));
  // A long tap mustn't count as a short one too, which would have given the attack.
  EXPECT_THAT(Hud::given(), IsEmpty());

  // With the attack given, both buttons are dark and their overlays take the long tap.
  game.tapAndRest("btn_attack");
  EXPECT_TRUE(opens("attack_direction/btn_info", "ability_view_arms2"));
  EXPECT_TRUE(opens("card_direction/btn_info", "ability_view_card"));
  game.tapAndRest("btn_skill");
  game.longTap("skill_0/btn_info"), game.rest();
  // While the dialog is open the cost of 30 is taken off in advance, 0.5 - 0.3 = 0.2, and the
  // second gauge keeps the old level.
  EXPECT_FLOAT_EQ(game.find("auragage/Foreground")->get<Sprite>()->fillAmount, 0.2f);
  EXPECT_FLOAT_EQ(game.find("auracostgage")->get<Sprite>()->fillAmount, 0.5f);
  game.back(), game.rest();
  // Back closes the dialog alone. The menu stays, and the gauge shows the full aura again.
  EXPECT_EQ(InGame::UI->State(), State::SkillMenu);
  EXPECT_FLOAT_EQ(game.find("auragage/Foreground")->get<Sprite>()->fillAmount, 0.5f);
}

TEST(SkillMenu, ClosesByATapBesideItAndEvenWhileItComes) {
  Hud game(2, 2);
  game.begin();
  game.tapAndRest("btn_skill");
  EXPECT_EQ(InGame::UI->State(), State::SkillMenu);
  // The open menu keeps taps from the other buttons and from the fighters behind it.
  EXPECT_FALSE(takesTaps(game, "btn_menu") || takesTaps(game, "btn_attack") ||
               game.reaches("chara_collision1"));
  game.tapAndRest("skill_touch_collider");
  EXPECT_TRUE(InGame::UI->IsNormalState() && game.reaches("chara_collision1"));

  // No rest here: the battle has to end while the menu is still sliding in.
  game.tap("btn_skill");
  InGame::UI->BattleEndProc();
  game.rest();
  EXPECT_FALSE(game.shows("skillwindow_direction"));
  // The end of the battle must hold, even though the menu closes after it.
  EXPECT_EQ(InGame::UI->State(), State::Disable);
  InGame::UI->SetStateNormal();
  EXPECT_TRUE(InGame::UI->IsNormalState());
}

TEST(AllyChooser, TheCureReachesTheFriendWhoWasTappedFirst) {
  Hud game(4, 1);
  game.teach(1, cureForOne, cure);
  // Fighter 4 has so little left that the blow below fells him. Fighter 2 is hurt, yet mustn't get
  // the cure by that.
  game.fighter(2).bs.hp = 100, game.fighter(4).bs.hp = 1;
  game.begin();
  game.play(21, eNormalAttack, 4), game.untilAtRest();
  // The buttons are numbered by place, so a fighter's id has to be turned into one first.
  const auto buttonOf = [](Hud::Id id) {
    return "btn_charaselect" + std::to_string(InGame::CM->GetFrontPlaceIdx(id, ETeamID::eBlue));
  };
  chooseTheSkill(game);
  game.rest();
  EXPECT_FALSE(takesTaps(game, buttonOf(4)));
  game.see("fallen_friend");

  // Without a rest the menu is still open for the second tap, which Choose has to turn down.
  game.tap(buttonOf(3));
  game.tapAndRest(buttonOf(2));
  game.rest();
  EXPECT_THAT(Hud::given(), ElementsAre(Given{1, eSkill1, 3}));
  // One step on from 1. A second accepted choice could have moved the HUD further.
  EXPECT_EQ(BattleData::ActiveAvatarID, 2);
  EXPECT_TRUE(InGame::UI->IsNormalState());
  for (int turn = 0; turn < 2; ++turn) game.nextTurn();
  EXPECT_EQ(Fighting::slot(1).find(3)->param.bs.hp, 700);
}

TEST(AllyChooser, CanBeLeftAndEndsWithTheFighterWhoAsked) {
  Hud game(3, 1);
  game.teach(1, cureForTheWeakest, cure), game.teach(2, cureForOne, cure);
  game.begin();
  chooseTheSkill(game);
  game.see("any_friend");
  // The skill becomes impossible while the question is open, so the button must go dark, and come
  // back once the sleep is gone.
  game.edit(1, [](SBattleParam& one) { Hud::afflict(one, EFFECT(AddStatus_Sleep), 9); });
  EXPECT_FALSE(takesTaps(game, "btn_charaselect6"));
  game.see("asleep");
  game.edit(1, [](SBattleParam& one) { one.effects = {}; });
  EXPECT_TRUE(takesTaps(game, "btn_charaselect6"));
  game.back(), game.rest();
  // Leaving the question neither gives a command nor moves the HUD on.
  EXPECT_EQ(BattleData::ActiveAvatarID, 1);
  EXPECT_THAT(Hud::given(), IsEmpty());

  chooseTheSkill(game);
  game.tapAndRest("btn_charaselect6"), game.rest();
  // The target 0 leaves the choice of the friend to the rules.
  EXPECT_THAT(Hud::given(), ElementsAre(Given{1, eSkill1, 0}));

  game.nextTurn(), game.untilAtRest();
  // Weak enough to fall by the next blow, while the question is still open.
  game.edit(2, [](SBattleParam& one) { one.bs.hp = 1; });
  chooseTheSkill(game);
  game.play(21, eNormalAttack, 2);
  game.watch([] { return BattleData::ActiveAvatarID != 2; }, 600);
  // The fall has moved the HUD from 2 to 3. Closing without a choice mustn't add a step.
  EXPECT_EQ(BattleData::ActiveAvatarID, 3);
  EXPECT_TRUE(InGame::UI->IsNormalState());
}

TEST(ChangeButton, StepsOverTheFallenAndItsNeighbourShowsTheFaces) {
  Hud game(5, 1);
  game.fighter(2).bs.hp = 0;
  game.begin();
  game.tapAndRest("btn_change");
  EXPECT_EQ(BattleData::ActiveAvatarID, 3);

  game.tapAndRest("btn_faces");
  EXPECT_EQ(InGame::UI->State(), State::ChangeMenu);
  EXPECT_FALSE(takesTaps(game, "btl_single_new/…/chara_1/btn_charachange"));
  game.see("faces");
  // The number in the path is no fighter's id: this one leads to fighter 5.
  game.tapAndRest("btl_single_new/…/chara_3/btn_charachange");
  EXPECT_EQ(BattleData::ActiveAvatarID, 5);
  EXPECT_TRUE(InGame::UI->IsNormalState());

  game.edit([](SBattleContext& battle) {
    // Fighter 2 fell at the start, so 5 is now alone and there is nobody to change to.
    for (const int id : {1, 3, 4}) battle.find(id)->param.bs.hp = 0;
  });
  EXPECT_FALSE(takesTaps(game, "btn_change") || takesTaps(game, "btn_faces"));
}

TEST(ChangeButton, InAGuildBattleThePlayerAloneIsOperatedInEitherRow) {
  Hud game(13, 13);
  game.begin(eTutorialGuildBattle);
  game.edit([](SBattleContext& battle) {
    // The brackets belong to the name and must come through unchanged in the header and in the
    // title of the info window.
    battle.team[1].name = "ひかりをまもる灯台守たち", battle.team[0].name = "[ff0000]かぜ";
  });
  game.find("guild_left")->get<UIGuildHeader>()->Init(ETeamID::eBlue);  // names are read once
  game.find("guild_right")->get<UIGuildHeader>()->Init(ETeamID::eRed);
  game.tapAndRest("chara_collision1");
  game.tapAndRest("btn_attack");
  EXPECT_EQ(game.text("guild_right/label"), "[ff0000]かぜ 7800");
  EXPECT_THAT(Hud::given(), ElementsAre(Given{1, eNormalAttack, InGame::CM->GetAvatarIDFromPlaceIdx(1)}));
  // A command given doesn't pass the HUD to a team mate here, unlike in the other battles.
  EXPECT_EQ(BattleData::ActiveAvatarID, 1);
  for (int turn = 0; turn < 2; ++turn) game.nextTurn();
  game.untilAtRest();

  game.tapAndRest("btn_change");
  game.tapAndRest("switch_back/btn_auto_send");
  for (int turn = 0; turn < 2; ++turn) game.nextTurn();
  game.untilAtRest();
  EXPECT_THAT(game.text("state_back"), HasSubstr("前に出られます"));
  EXPECT_EQ(BattleData::ActiveAvatarID, 1);
  game.see("guild_rear");

  game.tapAndRest("btn_auto");
  // Auto takes the player's own fighter and none of the other 25.
  EXPECT_EQ(
      std::ranges::count_if(Fighting::slot(0).fighters(), [](auto& one) { return one.param.isAutoMode; }), 1);
  game.tapAndRest("guild_right/info/btn_info");
  EXPECT_EQ(game.text("guildinfo_enemy/guildinfo_title"), "[ff0000]かぜ");
  game.back(), game.rest();
  game.tapAndRest("btn_change");
  EXPECT_TRUE(game.find("switch_front"));

  game.back(), game.rest();
  // Turns auto off again, so that the skill menu can be opened and the fall comes while it is
  // there.
  game.tapAndRest("btn_auto");
  game.untilAtRest();
  game.tapAndRest("btn_skill");
  game.edit(1, [](SBattleParam& own) { own.bs.hp = 0; });
  // Cached answers are dropped before the characters are brought in line with the fall.
  InGame::battle()->cacheAllClear();
  InGame::CM->sync();
  game.untilAtRest();
  EXPECT_EQ(game.text("state_back"), "たおれても、チャットとメニューはつかえます");
  game.see("guild_fallen");
  game.tapAndRest("chat_btn");
  EXPECT_TRUE(game.reaches("gift_fixed_phrase_list_000/btn_btn03_b_00"));
  game.back(), game.rest();
  game.tapAndRest("btn_menu");
  EXPECT_TRUE(game.reaches("btn_escape"));
}

TEST(SmallButtons, SpeedAndAutoOutlastTheBattle) {
  Fighting game;
  const auto icon = [&] { return game.find("btn_speed/speed/icon")->get<Sprite>()->spriteName(); };
  const auto onAuto = [] {
    return std::ranges::count_if(Fighting::slot(0).fighters(),
                                 [](auto& one) { return one.team() == 1 && one.param.isAutoMode; });
  };
  game.start(Fighting::missionOf(3));
  // Three taps go once round the speeds. The fourth leaves 2, which differs from the starting
  // speed and so shows that the next battle keeps it.
  for (const auto& [sprite, speed] :
       {std::pair("speed_01", 2.0f), {"speed_02", 0.5f}, {"speed_00", 1}, {"speed_01", 2}}) {
    game.tap("btn_speed");
    EXPECT_EQ(std::pair(icon(), BattleData::TimerSpeed), std::pair(std::string(sprite), speed));
  }
  game.tap("btn_auto");
  EXPECT_EQ(onAuto(), 5);

  game.leave();
  game.start(Fighting::missionOf(3));
  EXPECT_EQ(icon(), "speed_01");
  EXPECT_EQ(onAuto(), 5);
  EXPECT_EQ(game.find("btn_auto/Background")->get<Sprite>()->spriteName(), "btn_000_nor");
  // One tap is enough to end it, so the button knew that auto was on.
  game.tap("btn_auto");
  EXPECT_EQ(onAuto(), 0);
}

TEST(SmallButtons, AutoTellsItsStateUnderARestingMouseAndClosesAnOpenMenu) {
  Hud game(2, 2);
  game.begin();
  const auto background = [&] { return game.sprite("btn_auto/Background"); };
  const auto letters = [&] { return game.find("btn_auto/text")->get<Label>()->color(); };
  const Color white = letters();
  game.tapAndRest("btn_skill");
  // The mouse stays over the button, whose hover look mustn't hide whether auto is on.
  Input::get().pointAt(game.pointOf("btn_auto"));
  game.tapAndRest("btn_auto");
  EXPECT_TRUE(InGame::UI->IsNormalState() && takesTaps(game, "btn_menu"));
  EXPECT_EQ(background(), "btn_000_nor");
  // The letters turn dark while auto is on and get their first colour back afterwards.
  EXPECT_LT(letters().r, 0.2f);
  game.see("auto_on");
  game.tapAndRest("btn_auto");
  EXPECT_EQ(background(), "btn_000_dis");
  EXPECT_EQ(letters(), white);
  game.see("auto_off");
}

TEST(CommandButtons, InTheFirstTutorialOnlyWhatTheLessonAllowsCanBeUsed) {
  Hud game(2, 2);
  game.change([](server::Call& call) { call.player.tutorial_init = 20; });
  game.begin();
  // The marker forbids the attack until IsScriptEnabled is set, which shows that the lesson and
  // not the battle holds the button back.
  const auto marker = game.find("btn_attack")->add<BattleTutorialButton>();
  game.rest();
  for (const char* button : {"btn_attack", "btn_faces", "btn_menu", "btn_auto", "btn_speed"})
    EXPECT_FALSE(takesTaps(game, button)) << button;
  EXPECT_TRUE(game.shows("attack/overlayer/disable_eff"));
  // Back has nothing to close here and must leave the state as it is.
  game.back(), game.rest();
  EXPECT_TRUE(InGame::UI->IsNormalState());

  marker->IsScriptEnabled = true;
  game.rest();
  game.tap("btn_attack");
  EXPECT_THAT(Hud::given(), SizeIs(1));
}
