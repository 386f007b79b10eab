/*
 * Small duels are played up to a chosen moment of a motion, and the poses, places, textures and
 * hit points found there are held against what they should be. Poses and places are read from the
 * stage's characters, hit points from the engine's context, so a blow can be seen from both sides.
 * Fighters, weapons and skills have to be set before begin. After that the motions are started by
 * commands through the engine or by calls to the characters and their manager, and most cases let
 * the stage come to rest before they go on.
 */
#include "engine/ui/Camera.h"
#include "game/battle/Duel_test.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/stage/characters/FaceCamera.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/M_WeaponMotion.h"

using namespace btl;
using namespace testing;

namespace {

using Anim = AnimConrtol::Anim;
using enum EBattleCommandID;

constexpr int sword = 2, bow = 4, spear = 5;
constexpr int strike = 101, cast = 102, cure = 103;  // skill blocks

// Takes exactly 10 points, so the 590 expected after it means one hit from 600, neither none nor
// two.
const gvg::Master::Line hurts{
    TEAM(Enemy_AliveOnly), {{FILTER(Attack_HP1)}}, 1, {gvg::effect(EFFECT(HPDamage_Fixed), 10)}};

bool plays(Duel::Id id, Anim anim) { return Duel::character(id)->animControl.IsPlayinAnim(anim); }
Vec2 placeOf(Duel::Id id) { return Duel::character(id)->position().xy(); }
Vec2 homeOf(Duel::Id id) { return Duel::character(id)->originalPos.xy(); }
int hpOf(Duel::Id id) { return Fighting::slot(1).find(id)->param.bs.hp; }
auto doubles() { return InGame::Variables->sspDoubleParent->getAllInChildren<BattleCharacter>(); }

CAction blow(Duel::Id source, Duel::Id target, CAction::EDoubleFlag flag = {}) {
  return {.eDoubleFlag = flag,
          .source = source,
          .targets = {target},
          .param2 = 1,
          .battleCommandID = eNormalAttack};
}

TEST(BattleCharacter, StrikesFromItsWeaponsDistanceAndTheReplayWaitsForTheBlow) {
  struct Case {
    Duel::Id id, target;
    int weapon;
    float standOff;
  };
  // The distance is signed and added to the target's place: the left side strikes from -103 or
  // -199, the right side from 301 or 103. No weapon, 0, has the distance of a sword.
  constexpr Case cases[] = {{1, 21, sword, -103}, {2, 21, spear, -199}, {21, 1, bow, 301}, {22, 2, 0, 103}};
  Duel game(2, 2);
  for (const Case& one : cases) game.fighter(one.id).equip_id[0] = one.weapon;
  game.begin();

  for (const auto& [id, target, weapon, standOff] : cases) {
    SCOPED_TRACE(weapon);
    const int hp = hpOf(target);
    game.play(id, eNormalAttack, target);
    game.watch([&] { return plays(id, Anim::Attack); });
    EXPECT_EQ(placeOf(id), homeOf(target) + (Vec2{standOff, 0}));
    // The smaller z is the nearer one, so the striker is drawn over its target.
    EXPECT_LT(game.character(id)->position().z, game.character(target)->position().z);
    // The attack has begun but has not landed; the engine's hit points must not run ahead of what
    // is shown.
    EXPECT_EQ(hpOf(target), hp);

    game.watch([&] { return hpOf(target) < hp; });
    EXPECT_TRUE(plays(id, Anim::Attack));
    EXPECT_TRUE(plays(target, Anim::Damage));
    game.untilAtRest();
    EXPECT_EQ(placeOf(id), homeOf(id));
  }
}

TEST(BattleCharacter, ASkillHasTheBodyOfItsUserAndNoWeaponAndACureHurtsNobody) {
  Duel game(2, 1);
  game.fighter(2).config.body = 1;
  for (const Duel::Id id : {1, 2}) {
    game.fighter(id).equip_id[0] = sword;
    game.teach(id, cure,
               {TEAM(Ally_AliveOnly), {{FILTER(Other)}}, 1, {gvg::effect(EFFECT(HPRecover_Fixed), 10)}});
  }
  game.begin();

  const auto& bodies =
      *gdTable::Instance()->WeaponMotion.Item(gdTable::Instance()->SkillBlock.Item(cure)->weapon_type);
  // Body 0 takes the small model of the skill and body 1 the large one.
  for (const auto [id, body] :
       {std::pair(1, bodies.atk_motion_res4_s), std::pair(2, bodies.atk_motion_res4_l)}) {
    const AnimConrtol& anim = game.character(id)->animControl;
    // Kept from before the skill, because GetActiveRoot gives another body while the skill plays.
    // The resting one has no weapon for that time and must get the same texture back.
    const auto rests = anim.GetActiveRoot();
    const TexturePtr weapon = rests->texture(AvatarDress::Weapon);
    ASSERT_TRUE(weapon);
    game.play(id, eSkill1);
    game.watch([&] { return anim.IsPlayingSkillAnim(); });
    const auto skill = anim.GetActiveRoot();
    EXPECT_THAT(skill->object()->parent()->name(), StartsWith(BattleResource::LoadTemplate(body)->name()));
    EXPECT_EQ(skill->texture(AvatarDress::Face), rests->texture(AvatarDress::Face));
    EXPECT_FALSE(rests->texture(AvatarDress::Weapon));
    EXPECT_EQ(placeOf(id), homeOf(id));

    // Ends when the skill's body is gone or the friend flinches, whichever comes first; 3 - id is
    // the other of 1 and 2. The next line tells which it was, as a cure must hurt nobody.
    game.watch([&] { return !skill || plays(3 - id, Anim::Damage); });
    EXPECT_FALSE(skill);
    EXPECT_EQ(rests->texture(AvatarDress::Weapon), weapon);
    game.untilAtRest();
  }
}

TEST(BattleCharacter, ACoverTakesTheBlowWhereItStandsAndStepsBackAfterAnyLastHit) {
  Duel game(1, 2);
  game.begin();
  for (const int skill : {strike, cure}) {
    SCOPED_TRACE(skill);
    CAction act = blow(1, 21);
    act.param1 = skill;
    act.motionTargets = {{.target = 21, .cover = 22}};
    game.character(1)->MotionSkill(act, game.character(21));
    // Also stops at a flinch of 21, so that a blow which wrongly reaches the covered fighter is
    // noticed and not passed over.
    game.watch([] { return !CommandLock::IsLocked() || plays(21, Anim::Damage); });
    EXPECT_FALSE(plays(21, Anim::Damage));

    // A hit that comes after the lock is released must still find the cover in front of its
    // friend, 51 towards the middle, and only then may it go home.
    game.character(22)->MotionDamage();
    game.frames(2);
    EXPECT_TRUE(plays(22, Anim::Damage));
    EXPECT_EQ(placeOf(22), homeOf(21) - (Vec2{51, 0}));
    game.watch([] { return placeOf(22) == homeOf(22); }, 30);
    game.untilAtRest();
  }
}

TEST(BattleCharacter, LeapsToAFriendsSideAndBackAgain) {
  Duel game(1, 2);
  game.begin();
  game.character(22)->MotionCoverInIE_org(game.character(21));
  game.frames(10);
  EXPECT_EQ(placeOf(22), homeOf(21) - (Vec2{51, 0}));
  game.character(22)->MotionCoverOutIE(game.character(22));
  game.frames(14);
  EXPECT_EQ(placeOf(22), homeOf(22));
  EXPECT_FALSE(plays(22, Anim::Dash));
}

TEST(BattleCharacter, ADoubleStrikesSecondAndNeverOutstaysItsTurn) {
  using enum CAction::EDoubleFlag;
  Duel game(1, 1);
  game.fighter(1).equip_id[0] = sword;
  game.begin();
  // Leaves one double waiting on the stage, which each of the cases below then uses up or lets
  // expire.
  const auto first = [&] {
    InGame::CM->AttackBegin(blow(1, 21, eDouble1));
    game.untilAtRest();
    ASSERT_THAT(doubles(), SizeIs(1));
  };

  first();
  const auto twin = doubles().front();
  EXPECT_FALSE(twin->gauge);
  EXPECT_EQ(twin->animControl.GetActiveRoot()->texture(AvatarDress::Weapon),
            game.character(1)->animControl.GetActiveRoot()->texture(AvatarDress::Weapon));
  InGame::CM->AttackBegin(blow(1, 21, eDouble2));
  game.watch([] { return plays(21, Anim::Damage); });
  EXPECT_TRUE(twin->animControl.IsPlayinAnim(Anim::Attack));
  // The twin strikes in place of the fighter, who does not leave its place for the second blow.
  EXPECT_EQ(placeOf(1), homeOf(1));
  game.untilAtRest();
  EXPECT_THAT(doubles(), IsEmpty());

  // The twin is used up by now, so the fighter has to strike the second blow itself.
  InGame::CM->AttackBegin(blow(1, 21, eDouble2));
  game.watch([] { return plays(1, Anim::Attack); }, 30);

  first();
  // A double whose second blow does not come is gone with the next turn, and likewise when the
  // battle is left.
  game.nextTurn();
  EXPECT_THAT(doubles(), IsEmpty());

  first();
  InGame::Game->SetEscape();
  game.watch([] { return InGame::mode == InGame::GameMode::End; });
  EXPECT_THAT(doubles(), IsEmpty());
}

TEST(BattleCharacter, MotionsThatWaitKeepTheirOrder) {
  Duel game(1, 1);
  game.begin();
  const auto one = game.character(1);
  one->MotionAttack(blow(1, 21), game.character(21));
  // This call comes in the very frame in which the attack ends, before the fall has noticed.
  Tasks::get().run([one]() -> Task<> {
    co_await until([] { return plays(1, Anim::BackStep); });
    // The revival is called after MotionDead, which is already waiting for the attack to end. If
    // it overtook the fall, the fighter would end up dead on the stage and alive in the engine,
    // which the last check would find.
    co_await until([] { return !plays(1, Anim::BackStep); });
    one->MotionRevive();
  });
  one->MotionDead();
  game.watch([] { return plays(1, Anim::Death); });
  game.untilAtRest();
  EXPECT_THAT(game.disagreements(), IsEmpty());
}

TEST(BattleCharacter, TheFallenAreThrownBackButNotOffTheScreen) {
  Duel game(5, 5);
  game.begin();
  for (const auto& [id, character] : InGame::CM->Characters()) character->MotionDead();
  game.frames(24);
  EXPECT_EQ(placeOf(21), homeOf(21) + (Vec2{100, 0}));
  EXPECT_EQ(placeOf(1), homeOf(1) - (Vec2{100, 0}));
  // Two thirds of the height is half the width of a 4:3 picture. With 105 kept for the lying body,
  // one stopped at 325 passes only if the edge is beyond 430.
  const float edge = InGame::Variables->spriteAnimCamera->viewHeight * 2 / 3;
  for (const auto& [id, character] : InGame::CM->Characters())
    EXPECT_LT(std::abs(placeOf(id).x), edge - 105) << id;
}

TEST(BattleCharacter, StandsStillInTheMiddleOfAnAttackWhileTimeIsStopped) {
  Duel game(1, 1);
  game.begin();
  InGame::Variables->guiCamera->setEnabled(false);  // the HUD moves in real time
  game.play(1, eNormalAttack);
  const auto picture = [] { return Engine::get().picture().pixels; };
  // The three moments follow each other within one blow, so their order matters: each pass resumes
  // the same attack and stops it again farther on.
  for (const auto& [id, anim] :
       {std::pair(1, Anim::Dash), std::pair(1, Anim::Attack), std::pair(21, Anim::Damage)}) {
    game.watch([&] { return plays(id, anim); });
    InGame::Game->SetPause(true, true);
    game.frames(30);  // the stack's icons slide to their places in real time
    EXPECT_TRUE(plays(id, anim));
    picture();  // letters that grow are sharpened once they stand still
    const auto before = picture();
    game.frames(40);
    EXPECT_TRUE(picture() == before) << static_cast<int>(anim);
    InGame::Game->SetPause(false);
  }
  game.untilAtRest();
  EXPECT_EQ(hpOf(21), 590);
  EXPECT_THAT(game.disagreements(), IsEmpty());
}

TEST(BattleCharacter, FightsOnWithoutItsBodyOrItsSkillsBody) {
  Duel game(1, 1);
  game.expectsErrors = true;
  gdTable& tables = *gdTable::Instance();
  const auto& unit = *tables.Unit.begin();
  game.fighter(21).config.resset_id = unit.unit_id;
  // Both bodies are taken out before begin, so that the stage meets the gap while it makes the
  // fighter and again when the skill is played.
  tables.Resource.Remove(tables.UnitResSet.Item(unit.unit_res_id)->model2);
  tables.Resource.Remove(
      tables.WeaponMotion.Item(tables.SkillBlock.Item(cast)->weapon_type)->atk_motion_res4_s);
  for (const Duel::Id id : {1, 21}) game.teach(id, cast, hurts);
  game.begin();
  EXPECT_THAT(game.errors, Contains("fighter 21 has no body"));

  for (const Duel::Id id : {1, 21}) {
    game.play(id, eSkill1);
    game.untilAtRest();
    // 22 - id is the opponent: 21 for 1, and 1 for 21.
    EXPECT_EQ(hpOf(22 - id), 590);
  }
  EXPECT_THAT(game.disagreements(), IsEmpty());
}

TEST(FaceCamera, HasTheFaceInTheMiddleWhateverTheBody) {
  Duel game(2, 1);
  game.fighter(2).config.body = 1;
  game.begin();
  for (const Duel::Id id : {1, 2}) {
    game.character(id)->animControl.Play(Anim::Wait);
    // The portrait must not depend on whether the character can be seen on the stage.
    game.character(id)->SetInvisible();
    const auto [small, large] = FaceCamera::CreateTextureOne(*game.character(id));
    for (const auto& [face, side] : {std::pair(small->read(), 64), std::pair(large->read(), 256)}) {
      ASSERT_EQ(face.width, side);
      // Between the eyes there is skin, and the corner below is clear.
      const auto at = [&](float x, float y) {
        // Fractions of the side become a pixel, four bytes each: on the small picture 0.56 and
        // 0.54 give column 35 and row 34, so the offset is 4 * (34 * 64 + 35) = 8844.
        return &face.pixels[4 * (int(y * side) * side + int(x * side))];
      };
      EXPECT_THAT(std::vector(at(0.56f, 0.54f), at(0.56f, 0.54f) + 4),
                  ElementsAre(Gt(240), Gt(200), Lt(220), 255));
      EXPECT_EQ(at(0.99f, 0.9f)[3], 0);
    }
  }
}

}  // namespace
