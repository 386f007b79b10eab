/*
 * Plays real battles and compares the row of icons with what the commands should give. The fixture
 * keeps foes and clock still, so a command is only given by a test and a turn only passes in
 * nextTurn(). Most tests give commands, wait until the row is at rest and read owners, places or
 * sprites from the grid. Some call the manager directly with commands that the engine doesn't
 * know, to bring the two out of step or to catch an icon in flight. The grid is also tested alone,
 * with plain objects.
 */
#include "engine/base/Format.h"
#include "engine/touch/Input.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/BattleUI.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
#include "game/battle/stage/stack/BattleUIGrid.h"
#include "game/battle/stage/stack/UIStackIcon.h"
#include "gvg/Battle_test.h"
#include "gvg/CGvG.h"
#include "tests/tools/Watching.h"
#include "ui/dialog/UIDialogHolder.h"

using namespace btl;
using gvg::effect, gvg::TestBattle;
using testing::ElementsAre, testing::IsEmpty;
using enum EBattleCommandID;

namespace {

// A battle in which nobody acts unasked and the turn's time stands still. The player's fighters have the ids
// from 1 on, the foes from 21 on; 1 is the avatar.
struct Stack : Watching {
  explicit Stack(int aSide = 3, const std::function<void(SBattleParam&)>& change = {}) {
    std::vector<SBattleAvatar> fighters;
    // With three a side, i from 0 to 2 gives the fighters 1 to 3, and i from 3 to 5 the foes 21 to
    // 23.
    for (int i = 0; i < 2 * aSide; ++i) {
      const bool isAlly = i < aSide;
      SBattleParam& p =
          fighters.emplace_back(TestBattle::plain(isAlly ? 1 + i : 21 + i - aSide, isAlly)).param;
      // The foes' looks repeat after ten, so 31 looks like 21 again.
      p.config.resset_id = isAlly ? i : 1001 + (i - aSide) % 10;
      // Runs last, so that a test can override whatever was set before.
      if (change) change(p);
    }
    master->missions.rows[TestBattle::mission].background = TestBattle::place;
    startWith(master, std::move(fighters),
              aSide > 5 ? EBattleMode::eGuildBattle : EBattleMode::eSingleBattle);
    // Both can only be stopped once the battle has been started.
    InGame::Game->IsEnemyAIEnabled = false;
    BattleData::TimerSpeed = 0;
    frames(2);
  }

  void give(std::int64_t id, EBattleCommandID command = eNormalAttack, std::int64_t target = 0) {
    // A refused command fails the test here, where the reason is plain, and not later through a
    // row that lacks an icon.
    if (!InGame::battle()->addBattleCommand(id, command, target)) fail(formatText("{0} refuses", id));
  }
  void cast(int id, int target, gvg::Effect what) {
    // The row of the table depends on the caster, so several fighters can cast different effects
    // in one test.
    master->skillSets.rows[100 + id] = {TestBattle::at(target, {what})};
    give(id, eSkill1);
  }
  void nextTurn() {
    // Lets the time race until the turn's number has grown, then stops it again, so that the
    // following checks aren't overtaken by another turn.
    BattleData::TimerSpeed = 1000;
    watch([turn = BattleData::Turn] { return BattleData::Turn > turn; });
    BattleData::TimerSpeed = 0;
  }

  static Ref<BattleUIGrid> grid() { return InGame::Variables->stackIconGrid->get<BattleUIGrid>(); }
  static Ref<SceneObject> iconOf(std::int64_t id) {
    // Only icons that have landed are children of the grid; for one in flight the result is null,
    // and idOf() must not be used yet.
    for (const auto& icon : grid()->GetChildList())
      if (icon->get<UIStackIcon>()->Cmd.avatarID == id) return icon;
    return nullptr;
  }
  static int idOf(std::int64_t owner) { return iconOf(owner)->get<UIStackIcon>()->Cmd.nID; }
  static std::string sprite(std::int64_t id, const char* child) {
    return iconOf(id)->find(child)->get<Sprite>()->spriteName();
  }
  // From right to left; 0 is an empty icon.
  std::vector<std::int64_t> owners() {
    // Unlike places(), this waits first, so commands that were just given are included.
    untilAtRest();
    std::vector<std::int64_t> all;
    for (const auto& icon : grid()->GetChildList()) all.push_back(icon->get<UIStackIcon>()->Cmd.avatarID);
    return all;
  }
  static std::vector<float> places() {
    std::vector<float> all;
    for (const auto& icon : grid()->GetChildList()) all.push_back(icon->position().x);
    return all;
  }
  static Vec2 onScreen(Vec2 inRow) {
    return InGame::Variables->guiCamera->toScreen({grid()->object()->transform()(inRow), 0});
  }

  // Shared, so the tables outlive the temporary TestBattle from which they are taken.
  const std::shared_ptr<gvg::Master> master = TestBattle().master;
};

// The attack of fighter 1 takes one turn, of 2 two, of 21 one …
void attacksByPlace(SBattleParam& p) { p.attackCmd.turn = p.avatar_id % 10; }

}  // namespace

TEST(Stack, SoonerAndQuickerCommandsStandToTheRightAndFreeTurnsGetEmptyIcons) {
  Stack game(3, [](SBattleParam& p) {
    // Fighters 1, 21 and 22 act in 5 turns, 2 in 2 turns and 23 in 20, which is beyond the turns
    // that get empty icons.
    p.attackCmd.turn = p.avatar_id == 2 ? 2 : p.avatar_id == 23 ? 20 : 5;
    // The same turn as 1 and 21 but much higher values, so 22 has to stand to their right although
    // its command is given after theirs.
    if (p.avatar_id == 22) p.bs.st = p.bs_max.st = {90, 90, 90, 90, 90, 90};
  });
  for (const int id : {1, 21, 22, 2}) game.give(id);
  EXPECT_EQ(InGame::StackManager->GetTriggerTurn(21), 5) << "in flight";
  // From the right: turn 1 is free, 2 belongs to fighter 2, 3 and 4 are free, and three commands
  // share turn 5.
  EXPECT_THAT(game.owners(), ElementsAre(0, 2, 0, 0, 22, 1, 21));
  // The icons are 45 apart. The first stands at -56 and not at 0, because nothing is due in the
  // current turn.
  EXPECT_THAT(game.places(), ElementsAre(-56, -101, -146, -191, -236, -281, -326));
  // The three empty icons aren't counted.
  EXPECT_EQ(game.text("stackcount/value_1"), "4");
  EXPECT_THAT(game.disagreements(), IsEmpty());

  // Turn 2 has an icon to carry its marker. Turn 9 has none, so that marker goes behind the last
  // icon, which is 21's.
  InGame::StackManager->SetTurnRoofMarker(2, -1, 9);
  game.frames();
  EXPECT_TRUE(game.iconOf(2)->find("turn_roof_marker(Clone)"));
  EXPECT_TRUE(game.iconOf(21)->find("turn_roof_marker(Clone)")) << "beyond the row";
  game.look("battle/stack_choosing");
  InGame::StackManager->SetTurnRoofMarker(-1, -1, -1);

  game.give(23);
  // Of the turns 1 to 12 only 2 and 5 are taken, which leaves ten.
  EXPECT_EQ(std::ranges::count(game.owners(), 0), 10) << "up to twelve turns ahead";
  EXPECT_FALSE(game.iconOf(2)->find("turn_roof_marker(Clone)"));

  game.nextTurn();
  game.nextTurn();
  game.frames(10);
  EXPECT_TRUE(game.iconOf(2)->get<UIStackIcon>()->IsNextIcon());
  // The tolerance allows for an icon that is still sliding to its place.
  EXPECT_NEAR(game.iconOf(2)->position().x, 0, 2);
  game.untilAtRest();
  EXPECT_FALSE(game.iconOf(2));
  EXPECT_THAT(game.disagreements(), IsEmpty());
}

TEST(Stack, AnIconSaysWhatItsCommandDoesAndToWhichSide) {
  Stack game(5, [](SBattleParam& p) {
    // The integer division spreads the commands over turns 1 to 3: fighter 1 gets 1, 2 and 3 get
    // 2, 4 and 5 get 3.
    p.attackCmd.turn = p.skillCmds[0].turn = 1 + p.avatar_id % 10 / 2;
    p.skillCmds[0].cmd_type = p.avatar_id == 3 ? 6 : p.avatar_id == 4 ? 4 : 3;
  });
  game.give(1);
  game.give(2);
  game.cast(3, 21, effect(EFFECT(AddStatus_Sleep), 0, 2));
  game.cast(4, 21, effect(EFFECT(Debuff_Power_Percentage), 20, 2));
  game.cast(5, 1, effect(EFFECT(HPRecover_Fixed), 20));
  game.give(21, eNormalAttack, 1);
  game.cast(22, 21, effect(EFFECT(HPRecover_Fixed), 20));
  game.untilAtRest();

  // The border follows the side of the target and not the kind of command: 21's attack on an ally
  // is green, while 22's healing of a foe is red. Fighter 1 has the plain frame because it is
  // being operated. None of the foes' commands shows a threat.
  const struct {
    int owner;
    const char *type, *border, *threat;
  } icons[] = {{1, "cmd_type_99", "frame_choicecommand", "threatening_red"},
               {2, "cmd_type_99", "frame_choicecommand_red", "threatening_red"},
               {3, "cmd_type_04", "frame_choicecommand_red", "threatening_purple"},
               {4, "cmd_type_02", "frame_choicecommand_red", "threatening_blue"},
               {5, "cmd_type_01", "frame_choicecommand_green", ""},
               {21, "cmd_type_99", "frame_choicecommand_green", ""},
               {22, "cmd_type_01", "frame_choicecommand_red", ""}};
  for (const auto& icon : icons) {
    SCOPED_TRACE(icon.owner);
    EXPECT_EQ(game.sprite(icon.owner, "type"), icon.type);
    EXPECT_EQ(game.sprite(icon.owner, "frame_choice"), icon.border);
    EXPECT_EQ(game.sprite(icon.owner, "threatening"), icon.threat);
  }
  game.look("battle/stack_marks");

  InGame::UI->OnActiveAvatarChange(5, false);
  // No frame is run in between: the borders have to change within the call itself.
  EXPECT_EQ(game.sprite(5, "frame_choice"), "frame_choicecommand");
  EXPECT_NE(game.sprite(1, "frame_choice"), "frame_choicecommand");
}

TEST(Stack, AStunnedCommandAndOneOfAParalysedFighterAreLockedWhileThatLasts) {
  Stack game(3, [](SBattleParam& p) { p.attackCmd.turn = 9; });
  // Fighter 23 is left alone, to show that only the affected commands are locked.
  for (const int id : {21, 22, 23}) game.give(id);
  game.cast(1, 21, effect(EFFECT(Command_Stun_Fixed), 1, 2));
  game.cast(2, 22, effect(EFFECT(AddStatus_Paralysis), 1, 2));
  const auto locked = [&] {
    game.nextTurn();
    game.untilAtRest();
    std::vector<int> all;
    for (const int id : {21, 22, 23})
      if (game.iconOf(id)->findInChildren("stack_lock_ef")) all.push_back(id);
    return all;
  };
  EXPECT_THAT(locked(), ElementsAre(21, 22));
  game.look("battle/stack_locks");
  // Two more turns pass here and another in the check below, which makes four in all. Only the
  // paralysis is then expected to be over.
  locked(), locked();
  EXPECT_THAT(locked(), testing::Not(testing::Contains(22)));
}

TEST(Stack, ASwapCountsAtOnceSoThatTheRightIconIsRemoved) {
  Stack game(3, attacksByPlace);
  for (const int id : {1, 22, 3}) game.give(id);
  ASSERT_THAT(game.owners(), ElementsAre(1, 22, 3));

  const int first = game.idOf(1);
  // A delay isn't an exchange, so fighter 1 has to keep its id.
  InGame::StackManager->OnSwapCommand(first, game.idOf(3), ECommandChangeReason::eDelay);
  EXPECT_EQ(game.idOf(1), first);
  InGame::StackManager->OnSwapCommand(first, game.idOf(3), ECommandChangeReason::eSwap);
  // After the swap this id belongs to the icon of fighter 3, so that one has to go and not the one
  // that first had it.
  InGame::StackManager->OnRemoveCommand({.nID = first}, ECommandRemoveReason::eCommand);
  EXPECT_EQ(CommandLock::LockNum(), 0) << "the other swaps of a shuffle may still begin";
  game.until([] { return CommandLock::IsLocked(); });
  EXPECT_THAT(CommandLock::Holders(), ElementsAre("SwapIconCmd"));
  // Fighter 1 now stands in turn 3, and its former turn 1 has become free.
  EXPECT_THAT(game.owners(), ElementsAre(0, 22, 1));

  // The engine knows nothing of all this.
  InGame::StackManager->OnAddCommand({.avatarID = 23, .nTurnTrigger = 7, .nID = 77}, false);
  EXPECT_THAT(game.disagreements(), testing::Not(IsEmpty()));
  // The engine still has the original commands. Fighter 1's icon carries the id of 3's command and
  // is made anew, 3's icon is added again, and 77 is dropped because no record has it.
  InGame::StackManager->sync();
  EXPECT_THAT(game.owners(), ElementsAre(1, 22, 3));
  EXPECT_THAT(game.disagreements(), IsEmpty());
}

TEST(Stack, AnIconThatIsRemovedInFlightGivesItsPlaceBack) {
  Stack game;
  game.give(1);
  game.untilAtRest();
  const ICmd command{.avatarID = 2, .nTurnTrigger = 1, .nID = 77};
  InGame::StackManager->OnAddCommand(command, true);
  InGame::StackManager->OnAddCommand(command, true);
  // The second call must not reserve another place: one icon at -56 and one reservation at -101
  // leave -146, while two would leave -191.
  EXPECT_EQ(game.grid()->CalcNextPosition(), -146);
  InGame::StackManager->OnRemoveCommand(command, ECommandRemoveReason::eDead);
  EXPECT_THAT(game.owners(), ElementsAre(1));
  EXPECT_EQ(game.grid()->CalcNextPosition(), -101);
  // The removed icon must not stay behind in the place from which icons start.
  EXPECT_EQ(InGame::Variables->tmpGUIPlace->childCount(), 0);
}

TEST(Stack, AFighterWithoutAFaceGetsAPlainOne) {
  Stack game;
  // No row of the table has this number, so there is no picture to load.
  InGame::CM->GetCharacter(21)->ressetId = 99'999;
  InGame::StackManager->CreateFaceTextureOne(21);
  EXPECT_THAT(game.warnings, testing::Contains(testing::HasSubstr("21 has no face")));
  game.give(21);
  // There is no fighter 404, so its command must not wait for a face that never comes.
  InGame::StackManager->OnAddCommand({.avatarID = 404, .nTurnTrigger = 2, .nID = 77}, true);
  ASSERT_THAT(game.owners(), ElementsAre(21, 404));
  for (const int id : {21, 404})
    EXPECT_TRUE(game.iconOf(id)->find("enemy/icon_trim/icon")->get<Picture>()->texture());
}

TEST(Stack, AFullRowOpensUnderTheFinger) {
  Stack game(13, [](SBattleParam& p) {
    // The turns run from 1 to 7 and both sides together take every one of them, so no empty icon
    // lies between the commands.
    p.attackCmd.turn = p.skillCmds[0].turn = p.specialCardCmd.turn = 1 + p.avatar_id % 7;
    p.skillCmds[0].cmd_type = 2 + p.avatar_id % 5, p.specialCardCmd.cmd_id = 2;
    // The values range from 40 to 59, so that commands of one turn differ in speed; fighter 3 has
    // 41, for instance.
    p.bs.st.fill(40 + p.avatar_id * 7 % 20), p.bs_max.st = p.bs.st;
  });
  for (int i = 1; i <= 13; ++i)
    for (const int id : {i, 20 + i}) {
      if (id == 1)
        game.give(id, eSpecialCard);
      else if (id == 22)
        game.give(id, ePositionChange, 27);
      else if (id % 3)
        game.give(id);
      else
        game.cast(id, 21, effect(EFFECT(HPDamage_Fixed), 10));
    }
  const auto owners = game.owners();
  // The tens and the ones are separate labels, "2" and "6".
  EXPECT_EQ(game.text("stackcount/value_10") + game.text("stackcount/value_1"), "26");
  EXPECT_THAT(game.disagreements(), IsEmpty());
  const auto resting = game.places();

  const auto enlarged = [&](Vec2 inRow) {
    // The finger stays down for 40 frames so that the icon reaches its full size, and as many
    // follow its release so that the row has closed again before the next touch.
    Input::get().fingerDown(1, game.onScreen(inRow));
    game.frames(40);
    if (inRow.x == -370) game.look("battle/stack_touched");
    std::vector<std::int64_t> all;
    for (const auto id : owners)
      if (game.iconOf(id)->scale().x == 1.5f) all.push_back(id);
    Input::get().fingerUp(1, game.onScreen(inRow));
    game.frames(40);
    return all;
  };
  EXPECT_THAT(enlarged({-56, 0}), ElementsAre(owners[0]));
  // The third icon rests at -56 - 2 * 45 = -146, so -150 lies on it. A height of 40 still hits it,
  // one of 60 further down doesn't.
  EXPECT_THAT(enlarged({-150, 40}), ElementsAre(owners[2]));
  EXPECT_THAT(enlarged({-370, 0}), testing::SizeIs(1));
  EXPECT_THAT(enlarged({-20, 0}), IsEmpty());
  EXPECT_THAT(enlarged({-150, 60}), IsEmpty());
  // Held to the end of the test: while a dialog has the screen, the row mustn't react.
  const Token window = InGame::UI->HoldState(BattleUI::UIState::Dialog);
  EXPECT_THAT(enlarged({-56, 0}), IsEmpty());
  // Opening and closing must leave no offset behind, however small.
  EXPECT_EQ(game.places(), resting);

  game.nextTurn();
  game.frames(12);
  game.look("battle/stack_full");
}

TEST(Stack, ATouchedCommandIsExplainedUntilATapBesideIt) {
  Stack game(3, attacksByPlace);
  for (const int id : {1, 2}) game.give(id);
  game.untilAtRest();
  const auto press = [&](Vec2 point) { game.press(point), game.frames(10); };
  // The second icon is pressed while the first one's explanation is still open, so it has to
  // change over without a tap in between.
  for (const float x : {-56.0f, -101.0f}) {
    press(game.onScreen({x, 0}));
    EXPECT_TRUE(game.reaches("ability_view_arms2/btn_close")) << x;
  }
  press({8, 8});
  EXPECT_FALSE(game.find("ability_view_arms2"));

  UIDialogHolder::Instance()->SetInvalidTap(true);
  press(game.onScreen({-56, 0}));
  EXPECT_FALSE(game.find("ability_view_arms2")) << "the tap is meant for a lesson";
  // Set back because the holder is shared through Instance() and would go on swallowing the taps
  // that follow.
  UIDialogHolder::Instance()->SetInvalidTap(false);

  UIDialogHolder::Open(Dialog::BATTLE_NET_ERROR_UNKNOWN);
  game.frames(20);
  press(game.onScreen({-56, 0}));
  EXPECT_FALSE(game.find("ability_view_arms2")) << "it lies behind the dialog";
}

TEST(Stack, TheGridAlsoPutsPlainObjectsIntoCells) {
  using A = BattleUIGrid::Arrangement;
  Playing game(Newcomer);
  // The cells are 80 by 50 and two make a line, so the third object starts a new one. The centred
  // pivot moves the same cells by -40 and 25. For CellSnap the expected places are in order of
  // creation, c, a, b: 120 / 80 = 1.5 and 200 / 80 = 2.5 both go to the even cell 2, at 160.
  const struct {
    A arrangement;
    Vec2 pivot;
    std::vector<Vec2> places;
  } cases[] = {{A::Horizontal, {0, 1}, {{0, 0}, {80, 0}, {0, -50}}},
               {A::Horizontal, {0.5f, 0.5f}, {{-40, 25}, {40, 25}, {-40, -25}}},
               {A::Vertical, {0, 1}, {{0, 0}, {0, -50}, {80, 0}}},
               {A::CellSnap, {0, 1}, {{160, 0}, {160, 50}, {0, 0}}}};
  for (const auto& one : cases) {
    const auto grid = SceneObject::create("grid")->add<BattleUIGrid>();
    grid->arrangement = one.arrangement, grid->pivot = one.pivot,
    grid->sorting = BattleUIGrid::Sorting::Alphabetic;
    // Without smooth movement the objects are in their places as soon as Reposition() returns, so
    // no frames are needed.
    grid->maxPerLine = 2, grid->cellHeight = 50, grid->animateSmoothly = false;
    grid->SetNextIsEmpty(false);
    // Created out of alphabetical order, so that the sorting has something to do.
    SceneObject::create("c", grid->object())->setPosition({120, 10});
    SceneObject::create("a", grid->object())->setPosition({200, 30});
    SceneObject::create("b", grid->object())->setPosition({39, -20});
    grid->Reposition();
    std::vector<Vec2> places;
    for (const auto& child : grid->GetChildList()) places.push_back(child->position().xy());
    EXPECT_EQ(places, one.places);
  }
}

TEST(Stack, AnIconHasItsFrameAgainWhenAnotherFighterIsOperated) {
  Stack game(5, [](SBattleParam&) {});
  game.give(1);
  game.give(2);
  game.untilAtRest();
  // Only the second round shows that a fighter gets the frame back after having lost it.
  for (int round = 0; round < 2; ++round)
    for (const std::int64_t operated : {1, 2}) {
      InGame::UI->OnActiveAvatarChange(operated, false);
      game.frames(3);
      EXPECT_EQ(game.sprite(operated, "frame_choice"), "frame_choicecommand");
      // 3 - operated is the other of the two fighters; its attack is aimed at the foes, hence the
      // red frame.
      EXPECT_EQ(game.sprite(3 - operated, "frame_choice"), "frame_choicecommand_red") << "in round " << round;
    }
}
