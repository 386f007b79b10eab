/*
 * Plays small battles through the Engine and checks the rules by what can be seen from outside:
 * slot 0, the entries of the shown turn, the client infos and the hints. Each test builds a
 * TestBattle, edits fighters or the master's rows, gives commands and plays turns, then compares
 * exact figures. The figures rest on the plain fighter, which starts with 600 of 1000 HP and 50
 * aura. Fighters from 1 up form team 1, those from 21 up team 0. The allocation functions are
 * replaced for the whole program, so that the last test can count.
 */
#include <cstring>

#include "gvg/Battle_test.h"

// Counts from the start of the program, so only the difference between two readings means
// something.
static int allocations = 0;
[[gnu::noinline]] void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
// Goes through the counting one, so these allocations are counted as well.
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  return operator new(size);
}
// Memory comes from malloc above, so both forms of delete have to hand it to free.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace gvg {
namespace {

using enum EAggregateIndex;
using EAvatarAction::eAttackBegin, EAvatarAction::eAttackEnd, EAvatarAction::eFirstCommand;
using enum EBattleCommandID;
using Id = TestBattle::Id;
using Reason = EReasonAddCommand;
using testing::ElementsAre;
using testing::Pair;

// More than the 1000 HP a plain fighter can have, so one hit is enough from any state.
const Effect kill = effect(EFFECT(HPDamage_Direct_Fixed), 9999);

Master::Mission& missionOf(TestBattle& battle) { return battle.master->missions.rows[TestBattle::mission]; }

std::vector<Id> sourcesOf(const std::vector<SBattleCommandLog>& entries) {
  std::vector<Id> ids;
  for (const auto& entry : entries) ids.push_back(entry.m_avatarID);
  return ids;
}

TEST(Commands, ArePaidWhenGivenAndComeDueTheQuickerFirst) {
  TestBattle battle;
  battle.edit(2, [](SBattleParam& p) {
    p.skillCmds[0].turn = 2, p.skillCmds[0].need_op = 30, p.skillCmds[0].remain = 4;
  });
  // One point of speed more puts 22 ahead. Its wait of 0 still brings the command due in turn 1,
  // not in the turn already shown.
  battle.edit(22, [](SBattleParam& p) { p.bs.st[SBasicStatus::Speed] = 51, p.attackCmd.turn = 0; });
  battle.beginTurn();  // turn 0 is shown
  battle.prepare(2, {TestBattle::at(21, {kill})});
  battle.give(21), battle.give(1), battle.give(22);
  // Paid before the turn is played: 50 - 30 = 20 aura, and 4 - 1 = 3 uses left.
  EXPECT_EQ(std::pair(battle.of(2).bs.op, battle.of(2).skillCmds[0].remain), std::pair(20, 3));
  // Pairs of fighter and due turn. The due turn counts first, then speed; 21 and 1 are equally
  // quick and stay in the order they were given.
  EXPECT_THAT(battle.waiting(), ElementsAre(Pair(22, 1), Pair(21, 1), Pair(1, 1), Pair(2, 2)));
  battle.turn();
  EXPECT_THAT(sourcesOf(battle.shown(eAttackBegin)), ElementsAre(22, 21, 1));
  ASSERT_THAT(sourcesOf(battle.shown(eFirstCommand)), ElementsAre(22));
  EXPECT_EQ(battle.shown(eFirstCommand)[0].m_param1, 1) << "red";
}

TEST(Commands, AreRefusedWithTheirReasons) {
  using Change = std::function<void(TestBattle&)>;
  auto own = [](std::function<void(SBattleParam&)> change) {
    return Change([=](TestBattle& b) { b.edit(1, change); });
  };
  auto ail = [](int kind) { return Change([=](TestBattle& b) { b.cast(21, 1, {effect(kind)}); }); };
  const struct {
    // Each case changes a fresh battle and names the reason expected for fighter 1's attack, first
    // skill and card, with 0 for accepted. The costs show the limit: with 50 aura a skill for 51
    // is refused, while a card for 50 passes.
    Change change;
    int attack, skill, card;
  } cases[] = {
      {own([](auto& p) { p.skillCmdSize = 0, p.specialCardCmd.enabled = 0; }), 0, 16, 16},
      {own([](auto& p) { p.skillCmds[0].need_op = 51, p.specialCardCmd.need_op = 50; }), 0, 256, 0},
      {[](TestBattle& b) { b.give(1); }, 512, 512, 512},
      {[](TestBattle& b) {
         // The mission has 2 turns, so an attack that takes 2 still comes due, but a skill that
         // takes 3 would come too late.
         missionOf(b).turns = 2, b.edit(1, [](auto& p) { p.attackCmd.turn = 2, p.skillCmds[0].turn = 3; });
       },
       0, 1024, 0},
      {ail(EFFECT(AddStatus_Sleep)), 2048, 2048, 2048},
      {ail(EFFECT(AddStatus_ForcedVosk)), 0, 2048, 0},
      {own([](auto& p) { p.bs.hp = 0; }), 4096, 4096, 4096},
      {own([](auto& p) { p.skillCmds[0].remain = 0; }), 0, 8192, 0},
      {[](TestBattle& b) {
         // Fighter 2 uses a card of category 6, and that is enough to refuse fighter 1 one of
         // category 5.
         b.master->useLimits.rows = {{5, {1, 1}}, {6, {1, 1}}};
         b.edit(1, [](auto& p) { p.specialCardCmd.limit_category_id = 5; });
         b.edit(2, [](auto& p) { p.specialCardCmd.limit_category_id = 6; });
         b.give(2, eSpecialCard);
       },
       0, 0, 8192},
      {[](TestBattle& b) {
         // The same category on both sides, yet the card used by 21 doesn't count against the
         // other team.
         b.master->useLimits.rows = {{5, {1, 1}}};
         for (const int id : {1, 21}) b.edit(id, [](auto& p) { p.specialCardCmd.limit_category_id = 5; });
         b.give(21, eSpecialCard);
       },
       0, 0, 0},
      {[](TestBattle& b) { b.edit([](SBattleContext& c) { c.res.mres = 1; }); }, 1024, 1024, 1024},
  };
  for (const auto& [change, attack, skill, card] : cases)
    for (const auto& [kind, expected] :
         {std::pair{eNormalAttack, attack}, {eAI_Skill1, skill}, {eSpecialCard, card}}) {
      // A new battle for each kind, since a command accepted in one round would be the reason for
      // a refusal in the next.
      TestBattle battle;
      change(battle);
      const SBattleClientInfo info = battle.info(1, 1);
      EXPECT_EQ(
          std::tuple(info.attackCommand.Reason, info.skillCommand[0].Reason, info.skillCardCommand.Reason),
          std::tuple(attack, skill, card));
      // The reason shown to the client and the engine's decision have to agree.
      EXPECT_EQ(battle.give(1, kind), expected == 0);
    }
  TestBattle battle;
  // An unknown fighter, an id that is no command, and a change of position that isn't possible
  // here. The expression is false only if all three are refused.
  EXPECT_FALSE(battle.give(99) || battle.give(1, EBattleCommandID{8}) || battle.give(1, ePositionChange));
}

TEST(Commands, AreWastedWhenAnAilmentComesFirstOrTheirTargetIsGone) {
  const Effect blow = effect(EFFECT(HPDamage_Fixed), 10);
  for (const auto& [target, mishap] : {std::pair{1, effect(EFFECT(AddStatus_Sleep))},
                                       {1, effect(EFFECT(AddStatus_ForcedVosk))},
                                       {22, kill}}) {
    TestBattle battle;
    // Prepared first, so 21 acts before fighter 1. It strikes fighter 1 with an ailment or takes
    // away the target.
    battle.prepare(21, {TestBattle::at(target, {mishap})});
    // Level 22 fits fighter 22 alone, so once that one has fallen the skill finds nobody.
    battle.prepare(1, {{TEAM(Enemy_AliveOnly), {{FILTER(Level), 22}}, 1, {blow}}});
    battle.turn();
    EXPECT_THAT(sourcesOf(battle.shown(eAttackBegin)), ElementsAre(21));
    const auto removal = std::ranges::find_if(battle.log, [](const SBattleCommandLog& entry) {
      return entry.m_type == ELogType::eLogType_RemoveCommand && entry.m_avatarID == 1;
    });
    ASSERT_NE(removal, battle.log.end());
    // The command must leave the list as wasted, not merely be missing among the attacks.
    EXPECT_EQ(removal->m_param6, static_cast<int>(ECommandRemoveReason::eWaste));
  }
}

TEST(Commands, KeepTheirIdsBelowThoseOfTheStagesEmptyIcons) {
  TestBattle battle;
  battle.give(1);
  // Fighter 2 gets 9999, the highest id. Then the count starts over, and as 1 still belongs to a
  // waiting command, fighter 21 gets 2.
  battle.edit([](SBattleContext& c) { c.genUID = 9'998; });
  battle.give(2), battle.give(21);
  std::vector<int> ids;
  for (const SBattleCommand& command : battle.live().commands()) ids.push_back(command.id);
  EXPECT_THAT(ids, ElementsAre(1, 2, 9'999));
}

TEST(Slots, WhatWasAcceptedCountsAtOnceButHasNoPartInTheShownTurn) {
  TestBattle battle;
  // In slot 0 the charge brings fighter 1 to 80 aura, enough for the 70 of its skill. The shown
  // slot still has 50.
  battle.edit(
      1, [](SBattleParam& p) { p.charge_mop = 30, p.skillCmds[0].need_op = 70, p.skillCmds[0].remain = 2; });
  battle.edit(2, [](SBattleParam& p) { p.skillCmds[0].need_op = 20; });
  battle.give(2);
  battle.beginTurn();
  EXPECT_EQ(battle.info(1, 1).skillCommand[0].Reason, Reason::eShortageAura) << "the charge isn't shown yet";
  EXPECT_EQ(battle.info(2, 1).attackCommand.Reason, Reason::eOverCommand) << "nor is its attack";

  const auto before = std::make_unique<SBattleContext>(battle.engine.context(1));
  battle.prepare(
      1, {TestBattle::at(22, {effect(EFFECT(HPDamage_Fixed), 40), effect(EFFECT(AddStatus_Sleep))}, 2)});
  battle.engine.setAutoMode(1, true);
  const SBattleClientInfo info = battle.info(1, 1);
  // In the shown slot 50 - 70 is held at 0. Once the turn has been shown, the charge is in and 50
  // + 30 - 70 = 10 are left.
  EXPECT_EQ(std::tuple(info.aura, info.skillCommand[0].remain, info.attackCommand.Enable, info.autoMode),
            std::tuple(0, 1, 0, 1));
  EXPECT_EQ(battle.info(2, 1).aura, 50) << "only who gives it pays";
  // One is fighter 2's attack, still waiting in the shown turn; the other is the skill that only
  // slot 0 has accepted.
  ASSERT_EQ(battle.engine.commands(1).cmdSize, 2);

  Engine::Selection targets;
  const SCommandDisplayInfo hint =
      battle.engine.commandHint(1, battle.engine.commands(1).cmds[1].id, targets);
  EXPECT_THAT(targets, ElementsAre(testing::Field(&SSelectedAvatar::avatar_id, 22)));
  // 40 damage in each of 2 strikes makes 80.
  EXPECT_EQ(std::tuple(hint.isOwner, hint.isEnemyInclude, hint.isAllyInclude, hint.nTotalDamage),
            std::tuple(1, 1, 0, 80));
  EXPECT_EQ(std::tuple(hint.isEnemyNegative_Red, hint.isEnemyNegative_Purple, hint.isEnemyNegative_Blue),
            std::tuple(1, 1, 0));
  auto threat = [&](Id of, Id to) {
    const SAvatarDisplayInfo seen = battle.engine.avatarHint(of, to);
    return std::pair(seen.isExclamationMark, seen.eThreatAuraEffect);
  };
  EXPECT_THAT((std::array{threat(1, 22), threat(1, 21), threat(2, 21)}),
              ElementsAre(Pair(1, 1), Pair(0, 1), Pair(1, 0)));
  // Slot 1 must be the same byte for byte, although a command was accepted and several questions
  // were asked in between.
  EXPECT_EQ(std::memcmp(before.get(), &battle.engine.context(1), sizeof *before), 0);

  battle.showTurn();
  EXPECT_EQ(battle.info(1, 1).aura, 10);
  // The attack has been played, and the skill waits only in slot 0 until that is copied.
  EXPECT_EQ(battle.engine.context(1).cmds.cmdSize, 0);
}

TEST(AI, PlaysThoseOnAutoThoseWhoHaveGoneAndSupportMembers) {
  TestBattle battle(4, 1);
  battle.edit([](SBattleContext& c) {
    // No wait before acting, and a weight only for the normal attack.
    for (SBattleAvatar& fighter : c.fighters()) fighter.param.aiParam = {0, 1};
    c.find(4)->param.btl_type = 2;
  });
  battle.beginTurn();
  battle.engine.setAutoMode(2, true), battle.engine.setAI(3, true), battle.engine.setAutoMode(21, true);
  std::vector<Id> played;
  // The loop ends because a fighter whose command is accepted isn't proposed again. If one were
  // refused it would come up forever, hence the ASSERT.
  while (auto command = battle.engine.askAI(0, 1)) {
    played.push_back(command->avatar_id);
    ASSERT_TRUE(command->cmd_id == eAI_NormalAttack && battle.engine.addCommand(*command));
  }
  // Fighter 1 is online and not on auto, so it is left to its player.
  EXPECT_THAT(played, ElementsAre(2, 3, 4));
  EXPECT_EQ(battle.engine.askAI(0)->avatar_id, 21);
}

TEST(AI, LetsAnEnemysWaitPassFirst) {
  TestBattle battle(1, 0);
  SBattleAvatar enemy = TestBattle::plain(21, 0);
  // The first value is the wait after an action, the last the wait before the first one, both in
  // thousandths of a turn.
  enemy.param.isAutoMode = 1, enemy.param.aiParam = {1400, 1, 0, 0, 0, 0, 2000};
  battle.engine.addFighter(enemy);
  std::vector<int> moments;
  for (int turn = 0; turn < 7; ++turn) {
    battle.turn();
    for (int progress = 0; progress <= 1000; progress += 100)
      if (auto command = battle.engine.askAI(progress); command && battle.engine.addCommand(*command))
        moments.push_back(1000 * turn + progress);
  }
  // The first command comes at 2000 and is played in the next turn, 3000. With the wait of 1400
  // the second comes at 4400. That one is played at 5000, so the third comes at 6400.
  EXPECT_THAT(moments, ElementsAre(2000, 4400, 6400));
}

TEST(AI, WeighsItsChoicesByTheJudgementsThatHold) {
  using J = Master::Judgement;
  // In turn 4 the fighter has 60 percent of its HP and 50 aura; a friend has 30 percent.
  const std::tuple<int, int, int> limits[] = {{J::OwnHPAtMost, 60, 59},    {J::OwnHPAbove, 59, 60},
                                              {J::FromTurn, 4, 5},         {J::EveryTurns, 2, 3},
                                              {J::FriendHPAtMost, 30, 29}, {J::AuraAtLeast, 50, 51}};
  TestBattle battle;
  battle.edit([](SBattleContext& c) {
    // The foe with 1 HP must not pass for a friend, or FriendHPAtMost would hold for 29 as well.
    c.turn = 4, c.find(22)->param.bs.hp = 300, c.find(1)->param.bs.hp = 1;
    c.find(21)->param.isAutoMode = 1, c.find(21)->param.aiParam = {0, 10};
  });
  auto choiceWith = [&](int kind, int value) {
    // If the judgement holds, the attack's weight falls from 10 to 0 and the skill's rises from 0
    // to 5. If it fails, only the attack has any weight.
    battle.master->judgements.rows[0] = {{kind, value, {-10, 5, 99}}};
    return battle.engine.askAI(0).value_or(SBattleCommand{}).cmd_id;
  };
  for (const auto& [kind, holds, fails] : limits)
    EXPECT_EQ(std::pair(choiceWith(kind, holds), choiceWith(kind, fails)),
              std::pair(eAI_Skill1, eAI_NormalAttack))
        << kind;
  EXPECT_EQ(choiceWith(J::FriendDown, 0), eAI_NormalAttack);
  battle.edit(22, [](SBattleParam& p) { p.bs.hp = 0; });
  EXPECT_EQ(choiceWith(J::FriendDown, 0), eAI_Skill1);

  battle.edit([](SBattleContext& c) {
    // Type 3 makes the skill a cure. With both friends at 900 of 1000 HP it isn't worth using, and
    // the attack has no weight left, so there is no command at all.
    c.find(21)->param.skillCmds[0].cmd_type = 3;
    c.find(21)->param.bs.hp = c.find(22)->param.bs.hp = 900;
  });
  EXPECT_EQ(choiceWith(J::Always, 0), EBattleCommandID::eNull) << "nobody needs its cure";
}

TEST(TargetPoints, GoToWhoActsAndLeaveAFoeWhoWasTheOnlyTarget) {
  TestBattle battle;
  battle.edit([](SBattleContext& all) {
    for (SBattleAvatar& fighter : all.fighters()) fighter.param.tgt_pts = 100;
  });
  battle.edit(1, [](SBattleParam& p) {
    // Different figures for gain and loss, so a mix-up would show: who acts goes from 100 to 107,
    // the only target from 100 to 97.
    for (SCommandInfo* info : {&p.attackCmd, &p.skillCmds[0]}) info->inc_tgt_pts = 7, info->dec_tgt_pts = 3;
  });
  battle.give(1, eNormalAttack, 21), battle.turn();
  EXPECT_EQ(std::pair(battle.of(1).tgt_pts, battle.of(21).tgt_pts), std::pair(107, 97));
  battle.prepare(1, {{TEAM(Enemy_AliveOnly), {}, 1, {effect(EFFECT(HPDamage_Fixed), 1)}}}), battle.turn();
  EXPECT_EQ(std::tuple(battle.of(1).tgt_pts, battle.of(21).tgt_pts, battle.of(22).tgt_pts),
            std::tuple(114, 97, 100))
      << "neither foe was the only target";
}

TEST(Rows, AreChangedOnRequestAndRefilledAfterAFall) {
  TestBattle battle(8, 1);
  auto rear = [&] {
    std::vector<Id> ids;
    for (const SBattleAvatar& fighter : battle.live().fighters())
      if (!fighter.isInFront()) ids.push_back(fighter.id());
    return ids;
  };
  // Five stand in front, the rest behind.
  ASSERT_THAT(rear(), ElementsAre(6, 7, 8));
  battle.edit(7, [](SBattleParam& p) { p.bs.hp = 700; });
  // Three kinds of request: 1 names nobody and gets 7, the healthiest behind; 2 names 8. Both
  // change at once. 6 stands behind and can only ask 3, who has to agree.
  battle.give(1, ePositionChange), battle.give(2, ePositionChange, 8), battle.give(6, ePositionChange, 3);
  battle.turn();
  EXPECT_THAT(rear(), ElementsAre(1, 2, 6)) << "the healthiest, and the one named";
  EXPECT_TRUE(battle.engine.hasChangeRequest(1, 3, 6));
  EXPECT_FALSE(battle.engine.hasChangeRequest(1, 4, 6));

  // Now fighter 1 is the healthiest behind, but the grant must still go to 6, who asked.
  battle.edit(1, [](SBattleParam& p) { p.bs.hp = 900; });
  battle.engine.setAI(3, true);
  auto grant = battle.engine.askAI(0);
  ASSERT_TRUE(grant && battle.engine.addCommand(*grant));
  battle.turn();
  EXPECT_THAT(rear(), ElementsAre(1, 2, 3));
  // Granting clears the request, and none is left the other way round.
  EXPECT_FALSE(battle.engine.hasChangeRequest(1, 3, 6) || battle.engine.hasChangeRequest(1, 6, 3));

  battle.cast(21, 4, {kill});
  // The place of the fallen goes to fighter 1 with its 900 HP, and 4 moves to the rear.
  EXPECT_THAT(rear(), ElementsAre(2, 3, 4));
}

TEST(Teams, ThreeCommandsInARowByDifferentMembersAreACombo) {
  // A combo is worth 5 aura to its team. In 1, 2, 1, 3 the last three differ, so it counts. A foe
  // in between breaks the row. Six in turn make two combos and not four, as each starts a new row.
  for (const auto& [order, aura] : {std::pair<std::vector<Id>, int>{{1, 2, 3}, 55},
                                    {{1, 2, 1}, 50},
                                    {{1, 2, 1, 3}, 55},
                                    {{1, 2, 21, 3}, 50},
                                    {{1, 2, 3, 1, 2, 3}, 60}}) {
    TestBattle battle(3, 1);
    for (const Id id : order) battle.give(id), battle.turn();
    EXPECT_EQ(std::pair(battle.of(2).bs.op, battle.of(21).bs.op), std::pair(aura, 50));
  }
}

TEST(Teams, ATakenIdBecomesTheNextFreeOneAndThirteenIsTheLimit) {
  TestBattle battle(13, 0);
  // Team 1 has its thirteen, so the answer is 0, which is no fighter's id.
  EXPECT_EQ(battle.engine.addFighter(TestBattle::plain(40, 1)), 0);
  // Ids are shared by both teams: 12 and 13 are taken in team 1, so the newcomer to team 0 becomes
  // 14.
  EXPECT_EQ(battle.engine.addFighter(TestBattle::plain(12, 0)), 14);
}

TEST(Ends, ComeWithTheLastFallOrTheLastTurn) {
  using Kind = Master::Mission::Kind;
  using End = std::tuple<int, int, int>;  // finished, winner, time-up
  // At most one side is hurt, in the last of two turns. 500 leaves an enemy standing, and in a
  // Single mission the time-up then goes to team 0. In Guild and Arena it goes to whoever lost
  // less, and 2 means a draw. 600 is all a fighter has and ends the battle without a time-up.
  const struct {
    Kind kind;
    int redLoses, blueLoses;
    End expected;
  } cases[] = {{Kind::Single, 500, 0, {1, 0, 1}}, {Kind::Single, 600, 0, {1, 1, 0}},
               {Kind::Guild, 1, 0, {1, 1, 1}},    {Kind::Arena, 0, 1, {1, 0, 1}},
               {Kind::Arena, 0, 0, {1, 2, 1}},    {Kind::Guild, 0, 600, {1, 0, 0}}};
  for (const auto& [kind, redLoses, blueLoses, expected] : cases) {
    TestBattle battle(2, 1);
    missionOf(battle) = {kind, 2};
    // So the party is beaten when fighter 1 falls, though this one still stands.
    battle.edit(2, [](SBattleParam& p) { p.btl_type = 2; });  // who keeps nobody alive
    battle.turn();
    EXPECT_FALSE(battle.live().isFinished());
    if (redLoses || blueLoses)
      battle.prepare(
          1, {TestBattle::at(redLoses ? 21 : 1, {effect(EFFECT(HPDamage_Fixed), redLoses + blueLoses)})});
    battle.turn();
    const SBattleResult& result = battle.live().res;
    EXPECT_EQ(End(result.mres, result.winTeam, result.isTurnOver), expected);
    // Only a Guild battle shows the effect for a first fall; the Single case with a fall must not.
    EXPECT_EQ(battle.showed(static_cast<int>(EEffectCreateType::eFirstDown)),
              kind == Kind::Guild && blueLoses == 600);
    EXPECT_FALSE(battle.engine.executeTurn());
  }
}

TEST(Ends, AWaveAfterAWinInTheLastTurnHasNoTime) {
  TestBattle battle(1, 1);
  missionOf(battle).turns = 1;
  battle.cast(1, 21, {kill});
  // Sets up a next wave by hand: the battle is open again and the enemy is back with 5 HP.
  battle.edit([](SBattleContext& c) { c.res.mres = 0, c.find(21)->param.bs.hp = 5; });
  battle.turn();
  EXPECT_TRUE(battle.live().res.isTurnOver);
  // The turn that only ended the time isn't counted.
  EXPECT_EQ(battle.of(1).aggregate[eClearTurn], 1);
}

TEST(Continue, BringsThePartyBackForTheCardAndGrantsTenTurns) {
  TestBattle battle;
  missionOf(battle).turns = 30;
  battle.edit([](SBattleContext& c) {
    // Late enough that ten more turns need the count to go back, with a slow command waiting and a
    // wait set for the enemy.
    c.turn = 25, c.find(22)->param.attackCmd.turn = 4, c.find(21)->param.aiParam[0] = 1500;
  });
  battle.give(22);
  battle.prepare(21, {{TEAM(Enemy), {}, 1, {effect(EFFECT(Buff_Power_Fixed), 1, 4), kill}}});
  // Refused as long as the battle isn't lost.
  EXPECT_FALSE(battle.engine.canContinue(1));
  battle.turn();
  EXPECT_FALSE(battle.engine.canContinue(21)) << "it has won";
  missionOf(battle).kind = Master::Mission::Arena;
  EXPECT_FALSE(battle.engine.canContinue(1));
  missionOf(battle).kind = Master::Mission::Single;
  ASSERT_TRUE(battle.engine.canContinue(1));

  // Set in slot 0 alone. The copy below overwrites slot 0 with the shown slot, so the entries
  // themselves have to carry this setting over.
  battle.engine.setAutoMode(2, true);
  battle.engine.applyLogs(1, 0, battle.engine.generateContinueLogs(1).m_commandLogSize);
  battle.engine.copy(0, 1);
  // 30 turns less the ten granted gives 20.
  EXPECT_EQ(std::tuple(battle.live().turn, battle.live().res.mres, battle.live().team[1].btl_pow),
            std::tuple(20, 0, 2000));
  // Given in turn 25 and now due in turn 22: waiting commands are moved back together with the
  // turn, or they would come too late. The enemy's next moment to act moves as well.
  EXPECT_THAT(battle.waiting(), ElementsAre(Pair(22, 22)));
  EXPECT_EQ(battle.info(1).param0[0], 3);
  EXPECT_EQ(battle.of(21).work[ReadyAt], 20'500);
  EXPECT_EQ(std::pair(battle.of(2).isAutoMode, battle.of(1).specialCardCmd.remain), std::pair(1, 0));
  battle.turn();
  // 25 turns, the one that was lost and the one after. Going back in the count doesn't take played
  // turns away.
  EXPECT_EQ(battle.of(1).aggregate[eClearTurn], 27);
}

TEST(Statistics, CountWhatEachAndItsPartyDidAndTook) {
  TestBattle battle;
  Effect fist = effect(EFFECT(HPDamage_Fixed), 300);
  fist.attribute = Stone;
  battle.cast(
      1, 21,
      {effect(EFFECT(AddStatus_Paralysis), 0, 2), effect(EFFECT(Debuff_Power_Fixed), 1, 4), fist, fist});
  // The poison takes 10 HP in each of its 2 turns, the 20 that appears among the party's damage
  // below.
  battle.cast(22, 1, {effect(EFFECT(AddStatus_DeadlyPoison), 1, 2), fist});
  battle.give(22, eNormalAttack, 1), battle.give(1, eSpecialCard), battle.turn();
  // From here on the skill counts as recovery, and the new position keeps this command out of
  // ePlayerCommand_Forward.
  battle.edit(1, [](SBattleParam& p) { p.skillCmds[0].cmd_type = 3, p.position = 1; });
  battle.cast(1, 2, {effect(EFFECT(HPRecover_Fixed), 999), effect(EFFECT(Buff_Speed_Fixed), 1, 3)});
  // Before the last turn, so fighter 1 is online for 4 of the 5 turns and fighter 2 for all of
  // them.
  battle.engine.setAI(1, true), battle.engine.countChat(1);
  battle.cast(22, 2, {kill});

  // Shared by both members. The hits are those the party dealt, two with Stone and one without an
  // attribute, while the damage is what it took. Damage counts in full, 9999 even against 1000 HP,
  // but recovery only as far as it heals: 999 on a fighter with 600 counts as 400.
  const std::map<EAggregateIndex, int> party = {{eClearTurn, 5},
                                                {ePartySkillFinish, 1},
                                                {ePartyDead, 1},
                                                {ePartyTotalHit_Stone, 2},
                                                {ePartyTotalHit_Nothing, 1},
                                                {ePartyTotalDamage_Stone, 300},
                                                {ePartyTotalDamage_Nothing, 20 + 10 + 9999},
                                                {ePartyTotalTurn_GetDeadlyPoison, 2},
                                                {ePartyTotalDamage_NormalAttack, 10},
                                                {ePartyTotalDamage_SkillAttack, 300 + 9999},
                                                {ePartyTotalDamage_Etc, 20},
                                                {ePartyCommand_Ally, 3},
                                                {ePartyCommand_Enemy, 3}};
  const std::map<EAggregateIndex, int> own[] = {
      {{ePlayerTotalHit, 3},
       {ePlayerEnemyAttackCount, 2},
       {ePlayerTotalRecovery, 400},
       {ePlayerBuffTurn, 3},
       {ePlayerDebuffTurn, 4},
       {ePlayerBuffStatusTurn, 2},
       {ePlayerSpecialCardCommand, 1},
       {ePlayerGotCommand, 3},
       {ePlayerKills, 1},
       {ePlayerCommand, 3},
       {ePlayerCommand_Forward, 2},
       {ePlayerSkillCommand1, 2},
       {ePlayerSkillAttackCommand, 1},
       {ePlayerSkillRecoverCommand, 1},
       {ePlayerOnline_Count, 4},
       {ePlayerSkillFinish, 1},
       {ePlayerMaxDamage, 300},
       {ePlayerChat, 1},
       {ePlayerTotalDamage, 300 + 300 + 10}},
      {{ePlayerEnemyAttackCount, 1}, {ePlayerDead, 1}, {ePlayerOnline_Count, 5}}};
  for (const int id : {1, 2}) {
    // Figures that aren't listed stay 0 and are compared too, so one counted by mistake fails
    // here.
    SAggregate expected;
    for (const auto* figures : {&party, &own[id - 1]})
      for (const auto& [index, value] : *figures) expected[index] = value;
    EXPECT_THAT(battle.of(id).aggregate.sample, testing::ElementsAreArray(expected.sample)) << id;
  }
  const SAggregate& red = battle.of(22).aggregate;
  EXPECT_EQ(std::pair(red[ePartyTotalTurn_DeadlyPoison], red[ePlayerAttackCommand]), std::pair(2, 1));
  EXPECT_EQ(red[ePlayerTotalDamage], 300 + 20 + 10 + 9999) << "with its poison";

  battle.edit(22, [](SBattleParam& p) { p.bs.st[SBasicStatus::Sence] = 2000; });
  battle.cast(22, 1, {effect(EFFECT(HPDamage_Attack_Percentage), 1)});
  // The party's figure is also kept for 21, who fell in the first turn.
  EXPECT_EQ(std::pair(battle.of(22).aggregate[ePlayerCritical], battle.of(21).aggregate[ePartyCritical]),
            std::pair(1, 1));
}

TEST(Log, WhatDoesNotFitIsPutOffAndOnlyAFirstActionLosesStrikes) {
  TestBattle battle(13, 13);
  auto volley = [](int strikes) {
    // Every strike hits all thirteen enemies, so 10 strikes make 130 hits and 40 make 520.
    return Master::Line{TEAM(Enemy), {}, strikes, {effect(EFFECT(HPDamage_Fixed), 1)}};
  };
  battle.prepare(1, {volley(10)}), battle.prepare(2, {volley(10)}), battle.prepare(3, {volley(40)}),
      battle.give(4);
  battle.turn();
  EXPECT_THAT(sourcesOf(battle.shown(eAttackBegin)), ElementsAre(1));
  // An action that doesn't fit behind another is put off whole and keeps its due turn. The small
  // attack of 4 waits too, so nobody overtakes.
  EXPECT_THAT(battle.waiting(), ElementsAre(Pair(2, 1), Pair(3, 1), Pair(4, 1)));
  battle.turn();
  EXPECT_THAT(sourcesOf(battle.shown(eAttackBegin)), ElementsAre(2));
  battle.turn();
  // As the first action of its turn it can't be put off again, or it would never be played. It
  // loses strikes instead.
  EXPECT_THAT(sourcesOf(battle.shown(eAttackEnd)), ElementsAre(3));
  EXPECT_GE(battle.log.size(), 509u) << "no strike is lost that would have fitted";
  // Both slots must have lost the same strikes, although slot 1 got there only through the
  // entries.
  EXPECT_EQ(battle.engine.hash(1), battle.engine.hash(0));
}

TEST(Engine, TheHashSeesTheBattleButNotWhoIsWatching) {
  TestBattle battle;
  const int hash = battle.engine.hash(0);
  // These touch just the fields that `hash` clears in its copy.
  battle.engine.setAI(1, true), battle.engine.setAutoMode(2, true), battle.engine.countChat(1);
  EXPECT_EQ(battle.engine.hash(0), hash);
  // One point of aura on one fighter has to be enough.
  battle.edit(22, [](SBattleParam& p) { --p.bs.op; });
  EXPECT_NE(battle.engine.hash(0), hash);
}

TEST(Engine, ATurnAndAFramesQuestionsAllocateNothing) {
  TestBattle battle(13, 13);
  for (const SBattleAvatar& fighter : battle.live().fighters())
    battle.prepare(
        fighter.id(),
        {{TEAM(Both),
          {{FILTER(Random3)}},
          1,
          {effect(EFFECT(AddStatus_Random), 5, 2), effect(EFFECT(HPDamage_Attack_Percentage), 99)}}});
  Engine& engine = battle.engine;
  // Sized for every fighter in advance. Clearing keeps the capacity, so filling it needn't
  // allocate.
  Engine::Selection list(maxFighters);
  SBattleClientInfo26 infos;
  char text[4096];
  // Read after all the preparation, as building the battle and its skills allocates.
  const int before = allocations;
  // The copy comes first, so that the turn played on slot 0 and the one played for the entries
  // start from the same state.
  engine.copy(1, 0), engine.executeTurn(text), engine.generateLogs();
  engine.clientInfos(1, infos), engine.askAI(0), engine.commandHint(1, 2, list), engine.avatarHint(2, 1);
  battle.showTurn();
  EXPECT_EQ(allocations, before);
}

}  // namespace
}  // namespace gvg
