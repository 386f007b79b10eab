/*
 * Plays whole battles through the Hud fixture and checks whom the HUD aims at, whom it operates
 * and where sights remain. Touches are real presses at screen positions, so the size and order of
 * the colliders are tested along with the choices. In these tests the player's fighters have ids
 * from 1 and the foes from 21.
 */
#include <gmock/gmock.h>

#include "engine/ui/Camera.h"
#include "game/battle/Hud_test.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/touch/TargetCursors.h"

using namespace btl;
using namespace testing;
using enum EBattleCommandID;
using Id = Hud::Id;

namespace {

Vec3 middleOf(Id id) { return placeAbove(*Hud::character(id), 0.5f); }
// Without seconds it is a tap; the tests pass 1 for a long touch.
void touch(Hud& game, Id id, double seconds = 0) {
  game.press(InGame::Variables->guiCamera->toScreen(middleOf(id)), seconds);
}

// Those on whom a sight stays.
std::vector<Id> lockedOn() {
  // A sight carries no id that could be read here, so it is matched by position: it belongs to the
  // fighter whose middle is less than one unit away.
  std::vector<Id> ids;
  for (const auto& sight : InGame::Variables->gaugeParent->getAllInChildren<UILockonCursol>(false))
    for (const auto& [id, character] : InGame::CM->Characters())
      if ((sight->object()->worldPosition() - middleOf(id)).xy().length() < 1) ids.push_back(id);
  return ids;
}

}  // namespace

TEST(CharacterTouch, ATapAimsAtAFoeAndALongOneLooksAnybodyUp) {
  Hud game(5, 5);
  // Its collider is enlarged to fit, and must still not swallow the touches meant for its
  // neighbours.
  game.fighter(21).config.resset_id = 1009;  // the largest
  game.begin();
  for (Id foe = 25; foe >= 21; --foe) {
    touch(game, foe);
    // A tap on a friend, 5 after 25 and so on, has to leave the target as it was.
    touch(game, foe - 20);
    EXPECT_EQ(BattleData::TargetAvatarID, foe);
  }
  for (const Id id : {3, 23}) {
    touch(game, id, 1), game.rest();
    EXPECT_THAT(game.text("unit_detail"), HasSubstr("名" + std::to_string(id)));
    game.back(), game.rest();
  }
  // Foe 21 was the last to be tapped; the long touch on 23 must not have moved the aim.
  EXPECT_EQ(BattleData::TargetAvatarID, 21);
}

TEST(CharacterTouch, ATargetThatFallsOrGoesToTheRearIsGivenUp) {
  Hud game(1, 6);
  game.begin(EBattleMode::eTutorialGuildBattle);
  const auto at = [](int place) { return InGame::CM->GetAvatarIDFromPlaceIdx(place, ETeamID::eRed); };
  const auto fell = [&](Id id) { game.edit(id, [](SBattleParam& one) { one.bs.hp = 0; }); };
  touch(game, at(2));
  // The targeted foe changes places with 26 from the rear. The target does not pass to the
  // newcomer in place 2 but to the next place, 3.
  game.play(at(2), ePositionChange, 26);
  game.nextTurn(), game.untilAtRest();
  ASSERT_EQ(at(2), 26);
  EXPECT_EQ(BattleData::TargetAvatarID, at(3));

  // Place 4 falls first, so when the target in place 3 falls the search passes over 4 and wraps
  // round to 0.
  fell(at(4)), fell(at(3));
  EXPECT_EQ(BattleData::TargetAvatarID, at(0));
  fell(at(0)), fell(at(1)), fell(at(2));
  EXPECT_EQ(BattleData::TargetAvatarID, 0);
  EXPECT_FALSE(InGame::Variables->chara_select_target->isActive());
  // With one foe on his feet again, the next update finds him without any touch.
  game.edit(at(1), [](SBattleParam& one) { one.bs.hp = 50; });
  EXPECT_EQ(BattleData::TargetAvatarID, at(1)) << "the next who stands there";
}

TEST(CharacterTouch, NobodyAimsAtASupporterOrTheFallen) {
  Hud game(1, 5);
  game.fighter(21).btl_type = 2, game.fighter(25).bs.hp = 1;
  game.begin();
  // The battle starts by aiming at place 0, but a supporter stands there, so the aim moves on to
  // 22.
  EXPECT_EQ(BattleData::TargetAvatarID, 22);
  touch(game, 21);
  EXPECT_EQ(BattleData::TargetAvatarID, 22);
  touch(game, 21, 1), game.rest();
  EXPECT_THAT(game.text("unit_detail"), HasSubstr("名21"));
  game.back(), game.rest();

  // Presses halfway between 23 and 25, where their colliders overlap and the depth decides.
  const auto touchWhereTwoStand = [&] {
    const auto& camera = *InGame::Variables->guiCamera;
    game.press((camera.toScreen(middleOf(23)) + camera.toScreen(middleOf(25))) / 2);
  };
  touchWhereTwoStand();
  EXPECT_EQ(BattleData::TargetAvatarID, 25);
  game.play(1, eNormalAttack, 25), game.untilAtRest();
  // From place 4 the search wraps to 0, skips supporter 21 and stops at 22.
  EXPECT_EQ(BattleData::TargetAvatarID, 22);
  touchWhereTwoStand();
  // The same spot now reaches 23, since the collider of the fallen 25 has been switched off.
  EXPECT_EQ(BattleData::TargetAvatarID, 23);
}

TEST(CharacterTouch, TheHudLeavesAFighterWhomPoisonHasFelled) {
  Hud game(2, 1);
  game.begin();
  ASSERT_EQ(BattleData::ActiveAvatarID, 1);
  // One HP and a poison: the turn's end fells the operated fighter without any blow, and the HUD
  // must still go on to 2.
  game.edit(1, [](SBattleParam& one) {
    one.bs.hp = 1;
    Hud::afflict(one, EFFECT(AddStatus_DeadlyPoison));
  });
  game.nextTurn(), game.untilAtRest();
  ASSERT_FALSE(Fighting::slot(1).find(1)->isAlive());
  EXPECT_EQ(BattleData::ActiveAvatarID, 2);
}

TEST(CharacterTouch, NoMarkOutlastsTheLastFoe) {
  Hud game(2, 1);
  // Three turns of waiting keep the first command pending, so that its sight is still there when
  // the last foe falls.
  game.fighter(21).bs.hp = 1, game.fighter(1).attackCmd.turn = 3;
  game.begin();
  game.tapAndRest("btn_attack");
  // After the attack the HUD has gone on to 2; this returns to 1, whose waiting command shows the
  // sight.
  game.tapAndRest("btn_change");
  ASSERT_THAT(lockedOn(), ElementsAre(21));
  BattleData::IsAutoMode() = true;  // the turn ends with its last blow
  game.play(2, EBattleCommandID::eNormalAttack, 21);
  game.until([] { return InGame::UI->State() == BattleUI::UIState::Disable; });
  EXPECT_THAT(lockedOn(), IsEmpty());
  EXPECT_FALSE(InGame::Variables->chara_select_target->isActive());
}

TEST(CharacterTouch, TheHudGoesOnToWhoIsFreeOrWillBeFirst) {
  Hud game(5, 3);
  // Fighters 1 and 5 wait four turns for an attack and 4 only two, while 2 is down and 3 is a
  // supporter.
  game.fighter(1).attackCmd.turn = game.fighter(5).attackCmd.turn = 4, game.fighter(4).attackCmd.turn = 2;
  game.fighter(2).bs.hp = 0, game.fighter(3).btl_type = 2;
  game.begin();
  // After 1 the next who is free is 4, then 5. After 5 nobody is, so the HUD returns to 4, whose
  // command is due first.
  for (const auto& [foe, next] : {std::pair(21, 4), {22, 5}, {23, 4}}) {
    touch(game, foe);
    game.tapAndRest("btn_attack");
    EXPECT_EQ(BattleData::ActiveAvatarID, next);
  }

  // From 4 the button leads to 5, who attacks 23, and then round to 1, who attacks 21.
  game.tapAndRest("btn_change");
  EXPECT_THAT(lockedOn(), ElementsAre(23));
  game.tapAndRest("btn_change");
  EXPECT_THAT(lockedOn(), ElementsAre(21));
  // Long enough for the passing sights of the three commands to have destroyed themselves.
  game.frames(20);
  EXPECT_FALSE(InGame::Variables->guiEffectParent->getInChildren<UILockonCursol>());
  game.see("three_marks");
}
