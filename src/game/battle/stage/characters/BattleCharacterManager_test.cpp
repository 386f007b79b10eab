// Whole battles, in which the stage is held against the engine.
#include "game/battle/stage/characters/BattleCharacterManager.h"

#include "engine/ui/Camera.h"
#include "engine/ui/Sprite.h"
#include "game/battle/Duel_test.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/gauges/UIAvatarGauge.h"
#include "gvg/CGvG.h"

using namespace btl;
using namespace testing;

namespace {

using enum EBattleCommandID;
using enum EBattleMode;

constexpr int cast = 102;  // a skill block

// Counts the whole tree below the object but not the object itself: two children, one with a child
// of its own, make 3.
int objectsBelow(const SceneObject& object) {
  int count = 0;
  for (const auto& child : object.children()) count += 1 + objectsBelow(*child);
  return count;
}

TEST(Stage, AgreesWithAMissionThatEndsWithABoss) {
  Watching game;
  ASSERT_EQ(game.prepare(Fighting::missionOf(3, true)), std::nullopt);
  BattleData::IsAutoMode() = true;
  for (SBattleAvatar& fighter : BattlePrepare::I().avatars)
    if (fighter.team() == 1) fighter.param.equipAttack *= 2;  // enough to win
  game.enter();
  game.untilPlaying();
  game.watchToTheEnd();
  game.untilLeft();
  EXPECT_EQ(Fighting::result().clearWave, 3);
  EXPECT_GE(game.seen().comparisons, 3);
  EXPECT_GE(game.seen().numbers, 10);
}

// One at each speed. The seeds are such that between them everything happens.
void watchRandomBattles(EBattleMode mode, int atLeast, std::array<std::uint32_t, 3> seeds) {
  using Seen = Watching::Seen;
  std::vector<Seen> seen;
  for (const auto speed : {BattleData::SLOW, BattleData::NORMAL, BattleData::FAST}) {
    // The speed is also the index into seeds, so its three values have to stay within 0 to 2.
    SCOPED_TRACE(seeds[speed]);
    Watching game;
    game.startRandom(seeds[speed], mode, speed, atLeast);
    game.watchToTheEnd();
    seen.push_back(game.seen());
  }
  // Every counter must be above 0 in at least one of the three runs: 0, 2 and 0 pass, three times
  // 0 fails. A pointer to member says nothing in a failure message, so its position in the list is
  // traced instead, from 0 for comparisons to 9 for falls.
  for (int kind = 0;
       const auto what : {&Seen::comparisons, &Seen::numbers, &Seen::marks, &Seen::skills, &Seen::cards,
                          &Seen::covers, &Seen::doubles, &Seen::swaps, &Seen::rowChanges, &Seen::falls}) {
    SCOPED_TRACE(kind++);
    EXPECT_THAT(seen, Contains(Field(what, Gt(0))));
  }
}

TEST(Stage, AgreesWithRandomMissions) { watchRandomBattles(eSingleBattle, 1, {16, 17, 3}); }
TEST(Stage, AgreesWithRandomGuildBattlesOfThirteenASide) {
  watchRandomBattles(eGuildBattle, 13, {22, 10, 19});
}

TEST(Stage, FewFoesStandCloserToTheMiddleAndNobodyHidesAFace) {
  for (const auto [mode, foes] : {std::pair(eSingleBattle, 1),
                                  {eSingleBattle, 2},
                                  {eSingleBattle, 3},
                                  {eSingleBattle, 4},
                                  {eSingleBattle, 7},
                                  {eGuildBattle, 1}}) {
    SCOPED_TRACE(foes);
    Duel game(5, foes);
    game.begin(mode);
    const auto all = InGame::CM->GetFrontCharacters(ETeamID::eUnknown);
    // A side has five places in front, so 7 foes still make 10 characters here, while 2 make 7.
    ASSERT_THAT(all, SizeIs(5 + std::min(foes, 5)));
    for (const auto& one : all) {
      const Vec3 feet = one->position();
      EXPECT_THAT(feet.y, AllOf(Ge(-180), Le(-60)));
      // The division is of whole numbers, so the limit is 434 - 60 = 374 to either side of the
      // middle.
      EXPECT_LE(std::abs(feet.x), 869 / 2 - 60);
      for (const auto& other : all) {
        const Vec3 apart = other->position() - feet;
        // Distance in one direction is enough: two may share a column if one stands 90 higher. The
        // character compared with itself has distance 0 and is let through by the first test.
        EXPECT_TRUE(one == other || std::abs(apart.x) >= 130 || std::abs(apart.y) >= 90);
        // Whoever stands higher is also farther away, so that the nearer one covers the farther.
        // For the character itself both sides are false and agree.
        EXPECT_EQ(apart.y > 0, apart.z > 0);
      }
    }
    // The first mark is at the edge of its side; only five foes use it, and guilds.
    EXPECT_EQ(game.character(21)->position().x < 100, foes >= 5 || mode == eGuildBattle);
  }
}

TEST(Stage, ShowsABlowWithItsNumbers) {
  Duel game(5, 5);
  for (int unit = 0; SBattleAvatar & one : game.fighters) one.param.config.resset_id = unit++;
  game.fighter(1).equip_id = {2, 8, 6};
  game.rules.master->skillSets.rows[gvg::TestBattle::attackSet][0].strikes = 3;
  game.begin();
  game.play(1, eNormalAttack, 24);
  game.watch([&] { return game.seen().numbers == 3; });
  game.frames(5);
  InGame::Game->SetPause(true, true);
  game.look("battle/blow");
}

TEST(Stage, ANearerFighterCoversAFartherOneAndOneThatIsParkedIsNotSeen) {
  Duel game(1, 1);
  game.fighter(21).config.resset_id = 2;
  game.begin();
  InGame::Game->SetPause(true, true);
  const auto one = game.character(1), other = game.character(21);
  // A patch between the eyes of whoever stands in the middle of the stage.
  const auto patch = [&] {
    game.frames();
    const Image all = Engine::get().picture();
    // Four bytes to a pixel: row 360 - 120 = 240, column 476, and from there 8 pixels, or 32
    // bytes. They are copied out because the image ends with the lambda.
    const auto first = all.pixels.begin() + 4 * (all.width * (360 - 120) + 476);
    return std::vector(first, first + 4 * 8);
  };
  const auto nobody = patch();
  one->SetHome({0, 0});
  const auto face = patch();
  ASSERT_NE(face, nobody);
  // One unit higher is behind the first face and changes nothing; one unit lower, next, is in
  // front of it.
  other->SetHome({0, 1});
  EXPECT_EQ(patch(), face);
  other->SetHome({0, -1});
  EXPECT_NE(patch(), face);
  one->ofsZ = other->ofsZ = BattleCharacter::HideZ;
  EXPECT_EQ(patch(), nobody);
}

TEST(Stage, IsBroughtBackIntoStepBySync) {
  Duel game(7, 7);
  game.begin(eGuildBattle);
  const auto edited = std::make_unique<SBattleContext>(Fighting::slot(1));
  const auto of = [&](Duel::Id id) -> SBattleParam& { return edited->find(id)->param; };
  // Seven fighters are put out of step in all: 1, 7, 22 and 26 trade places, 2 and 27 lose their
  // hit points, as 26 does too, and 3 lies down although it lives. Hence the seven disagreements
  // asked for below.
  std::swap(of(1).position, of(7).position);
  std::swap(of(22).position, of(26).position);
  of(2).bs.hp = of(26).bs.hp = of(27).bs.hp = 0;
  game.character(3)->MotionFirstDead();
  ASSERT_TRUE(CGvG::battleSetBattleContext(*edited));
  ASSERT_TRUE(InGame::battle()->addBattleCommand(3, eNormalAttack, 0));
  CGvG::battleCopy(1, 0);
  game.character(3)->IsStandby = false;
  game.frames(30);
  ASSERT_THAT(game.disagreements(), SizeIs(Ge(7)));

  // One of them is in the middle of something.
  game.character(1)->MotionAttack({}, game.character(21));
  // The repair of 1 has to wait until its attack is over, so the stage is compared only once it is
  // at rest.
  InGame::CM->sync();
  game.untilAtRest();
  EXPECT_THAT(game.disagreements(), IsEmpty());
  EXPECT_TRUE(game.character(3)->animControl.IsPlayingStandby());
}

TEST(Stage, ABlowIsWaitedForAlsoAfterACardWhoseTurnWasClosed) {
  Duel game(7, 7);
  game.fighter(7).specialCardCmd.cmd_id = 2;  // of the rear
  game.begin(eGuildBattle);
  ASSERT_TRUE(InGame::battle()->addBattleCommand(7, eSpecialCard, 21));
  BattleData::TimerSpeed = 1000;
  game.until([] { return std::ranges::count(CommandLock::Holders(), "LabelPlay") > 0; });
  // The turn is closed by hand while the label still holds its lock; the timer was sped up just to
  // get to that moment.
  InGame::getProxy()->onSyncAction(BattleData::Turn);
  BattleData::TimerSpeed = 0;
  game.untilAtRest();
  game.play(1, eNormalAttack, 21);
  // The init capture reads the count once, when the lambda is made, so numbers from before do not
  // pass for the blow's.
  game.watch([&, before = game.seen().numbers] { return game.seen().numbers > before; });
}

TEST(Stage, AResumedBattleShowsItsFallenMarksAndWaitingCommands) {
  for (const EBattleMode mode : {eSingleBattle, eTutorialGuildBattle}) {
    Duel game(3, 2);
    game.fighter(22).bs.hp = 5;
    game.fighter(2).attackCmd.turn = 5;
    game.fighter(3).attackCmd.turn = 9;
    game.teach(1, cast,
               {TEAM(Enemy_AliveOnly),
                {},
                1,
                {gvg::effect(EFFECT(HPDamage_Fixed), 10), gvg::effect(EFFECT(AddStatus_Darkness), 10)}});
    game.begin(mode);
    ASSERT_TRUE(InGame::battle()->addBattleCommand(3, eNormalAttack, 21));
    game.play(2, eNormalAttack);
    game.play(1, eSkill1);
    game.nextTurn();
    BattlePrepare::I().dynamicData = std::make_unique<SBattleContext>(Fighting::slot(0));
    game.leave();
    game.enter();
    game.until([] {
      // Asked at each poll while the stage is being built, when the manager or the character may
      // not exist yet. An action lock at this point would mean that a resumed fighter makes an
      // entrance.
      if (InGame::CM && Duel::character(1)) EXPECT_FALSE(Duel::character(1)->isActionLock()) << "an entrance";
      return InGame::mode == InGame::GameMode::Play;
    });
    game.frames(2);
    ASSERT_FALSE(Fighting::slot(1).find(22)->isAlive());
    ASSERT_THAT(game.character(21)->Avatar().buffer.status, SizeIs(1));
    EXPECT_THAT(game.disagreements(), IsEmpty());
    EXPECT_TRUE(game.character(2)->animControl.IsPlayingStandby());
    const auto ring = game.character(2)->gauge->object()->find("characlass/turn_progress/class_fg");
    EXPECT_LT(ring->get<Sprite>()->fillAmount, 0.1f) << "it fills from here on";
    EXPECT_EQ(InGame::Variables->stackIconGrid->childCount(), 2 + 3) << "with the free turns between them";
  }
}

TEST(Stage, HoldsNoMoreAfterFiftyTurnsThanAfterFour) {
  Duel game(2, 2);
  for (auto& fighter : game.fighters) fighter.param.bs.hp = fighter.param.bs_max.hp = 9000;
  game.teach(1, cast,
             {TEAM(Enemy_AliveOnly),
              {},
              2,
              {gvg::effect(EFFECT(HPDamage_Fixed), 10), gvg::effect(EFFECT(AddStatus_DeadlyPoison), 1, 2)}});
  game.teach(
      21, cast,
      {TEAM(Ally_AliveOnly), {{FILTER(Self)}}, 1, {gvg::effect(EFFECT(AddStatus_Double_Attack), 1, 3)}});
  game.begin();
  const auto objectsAfter = [&](int turns) {
    for (int turn = 0; turn < turns; ++turn) {
      // Even turns use the skill, odd ones the attack. Both runs begin at 0 and end on an odd
      // turn, 3 and 45, so the two counts are taken at the same point of the cycle.
      InGame::battle()->addBattleCommand(21, turn % 2 ? eNormalAttack : eSkill1, 0);
      game.play(1, turn % 2 ? eNormalAttack : eSkill1);
    }
    for (int idle = 0; idle < 3; ++idle) game.nextTurn();
    game.frames(150);
    return objectsBelow(*InGame::Game->object()) + objectsBelow(*InGame::Variables->guiCamera->object());
  };
  // This has to be measured first: the second call goes on in the same battle, and 4 + 46 makes
  // the fifty turns.
  const int early = objectsAfter(4);
  EXPECT_EQ(objectsAfter(46), early);
  // 21 is given an attack on odd turns, 2 in the first run and 23 in the second, so there were 25
  // chances for a double.
  EXPECT_GE(game.seen().doubles, 20);
}

}  // namespace
