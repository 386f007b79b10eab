/*
 * Plays small battles through the engine and compares the outcome with figures worked out by hand.
 * Most tests start from a fresh TestBattle, edit its fighters or master data where needed, have a
 * skill with chosen effects carried out, and read the state or the logs afterwards. Where chance
 * plays a part, Spread replays one waiting command over many seeds, so that the range and the
 * frequency of the results can be checked. The last tests do the same for passives, which
 * applyPassives or the weather brings instead of a command.
 */
#include <set>

#include "gvg/Battle_test.h"

namespace gvg {
namespace {

using EAvatarAction::eAttackBeginFlag, EAvatarAction::eEffect_HPDamage;
using enum EBattleCommandID;
using Id = TestBattle::Id;
using Info = SBattleClientInfo;
using testing::ElementsAre;
using testing::Pair;

// Through __VA_OPT__ the comma goes away when no numbers follow, so that E(Change_Paper) works as
// well as E(HPDamage_Fixed, 100).
#define E(name, ...) effect(EFFECT(name) __VA_OPT__(, ) __VA_ARGS__)

// A turn in which somebody's skill does this to somebody; without effects, in which it attacks, or nobody
// acts.
struct Step {
  // 0 stands for nobody: a step without actor and effects just lets a turn pass.
  Id actor = 0, target = 0;
  std::vector<Effect> effects;
};

// Each step takes one whole turn, so effects with a duration run on between the steps, and a row's
// idle steps are part of its sum.
void play(TestBattle& battle, const std::vector<Step>& steps) {
  for (const auto& [actor, target, effects] : steps) {
    // A failed ASSERT_TRUE leaves only this helper; the caller goes on to its own expectation with
    // the steps played so far.
    if (!effects.empty())
      battle.prepare(actor, {TestBattle::at(target, effects)});
    else if (actor)
      ASSERT_TRUE(battle.give(actor, eNormalAttack, target));
    battle.turn();
  }
}

// The rows start from 600 of 1000 HP, 50 aura, and 50 in power and speed. Where two rows have the
// same steps but another value or fighter, they show both sides of one rule, such as a raised
// maximum that heals nothing.
TEST(Effects, ComeToTheAmountsWorkedOutByHand) {
  // A hit takes 100 of the 600 HP, and a kill far more than anybody has. Poison takes 5 percent of
  // the maximum of 1000 each turn, so its two turns cost 100, and a third idle turn would cost no
  // more. The stronger and the weaker one act on the same value, so that power goes from 50 to 80
  // or 40, and to 70 with both.
  const Effect hit = E(HPDamage_Fixed, 100), kill = E(HPDamage_Direct_Fixed, 9999),
               poison = E(AddStatus_DeadlyPoison, 5, 2), stronger = E(Buff_Power_Fixed, 30),
               weaker = E(Debuff_Power_Fixed, 10), dodge = E(AddCaution_Avoid_HPDamage, 0, 0, 1);
  // The plain attack costs 10 HP, which makes it a probe in many rows: 590 means that it landed
  // and nothing else did. In the doubled row a skill of 100, a doubled attack of 20 and a plain
  // one of 10 leave 470, so the skill has not used up the doubling.
  const Step idle, attack{1, 21};
  // Some sums that are not plain from their row: an aura drain of 80 finds only 50, so the actor,
  // who first took 40 from its own 50, ends at 10 + 50 = 60. Power with 30 points, 20 percent and
  // a debuff of 10 is 50 + 30 + 10 - 10 = 80. Target points of 25 are a tenth of a battle power of
  // 400, less 15. A barrier of 130 lets 70 of two hits of 100 through, and the attack's 10 then
  // bring 600 down to 520.
  const struct {
    const char* what;
    std::vector<Step> steps;
    // The fighter that is looked at, often not the target: the row for absorbed HP looks at the
    // actor, the one for the protecting friend at 22.
    Id who;
    // Pointer to the member of the fighter's info that is compared, so that one table serves for
    // HP, aura and all the other values.
    int Info::*value;
    int expected;
  } cases[] = {
      // Damage
      {"points", {{1, 21, {hit}}}, 21, &Info::HP, 500},
      {"of the battle power", {{1, 21, {E(HPDamage_FightingStrength_Percentage, 10)}}}, 21, &Info::HP, 560},
      {"for each turn that has passed",
       {idle, idle, idle, {1, 21, {E(HPDamage_Turn, 7)}}},
       21,
       &Info::HP,
       579},
      {"of the HP that it has", {{1, 21, {E(HPDamage_TargetHP_Percentage, 25)}}}, 21, &Info::HP, 450},
      {"absorbed", {{1, 21, {E(HPDamage_Absorption_Fixed, 70)}}}, 1, &Info::HP, 670},
      {"of the most aura", {{1, 21, {E(AuraDamage_TargetMOP_Percentage, 20)}}}, 21, &Info::aura, 30},
      {"no more aura than it has",
       {{1, 1, {E(AuraDamage_Fixed, 40)}}, {1, 21, {E(AuraDamage_Absorption_Fixed, 80)}}},
       1,
       &Info::aura,
       60},
      // Recovery
      {"a cure", {{1, 2, {E(HPRecover_TargetMaxHP_Percentage, 30)}}}, 2, &Info::HP, 900},
      {"up to the maximum", {{1, 2, {E(HPRecover_Fixed, 999)}}}, 2, &Info::HP, 1000},
      {"a cure by the attack", {{1, 2, {E(HPRecover_Qel_Percentage, 150)}}}, 2, &Info::HP, 750},
      {"by a gifted healer",
       {{1, 1, {E(Buff_Recover_HP_Up, 20)}}, {1, 2, {E(HPRecover_Fixed, 100)}}},
       2,
       &Info::HP,
       720},
      {"not for the fallen", {{21, 2, {kill}}, {1, 2, {E(HPRecover_Fixed, 100)}}}, 2, &Info::HP, 0},
      {"a revival",
       {{21, 2, {kill}}, {1, 2, {E(HPRecover_Revive_TargetMaxHP_Percentage, 30)}}},
       2,
       &Info::HP,
       300},
      {"not for the living", {{1, 2, {E(HPRecover_Revive_Fixed, 30)}}}, 2, &Info::HP, 600},
      {"regeneration, two turns",
       {{1, 2, {E(HPRecover_Regenerate_TargetMaxHP_Percentage, 3, 2)}}, idle, idle},
       2,
       &Info::HP,
       660},
      {"aura that regenerates, once",
       {{1, 2, {E(AuraRecover_Regenerate_Fixed, 7, 0, 1)}}, idle},
       2,
       &Info::aura,
       57},
      // Values
      {"points and percent add up",
       {{1, 2, {stronger, E(Buff_BasicStatus_Percentage, 20), weaker}}},
       2,
       &Info::pow,
       80},
      {"one kind counts once",
       {{1, 2, {stronger, E(Buff_Power_Fixed, 40, 3), E(Buff_Power_Fixed, 35, 3)}}},
       2,
       &Info::pow,
       90},
      {"the weaker one is back", {{1, 2, {stronger, E(Buff_Power_Fixed, 40, 2)}}, idle}, 2, &Info::pow, 80},
      {"nine tenths at most", {{1, 21, {E(Debuff_Speed_Percentage, 300)}}}, 21, &Info::spd, 5},
      {"a faster charge", {{1, 2, {E(Buff_ChargeAura_Fixed, 8)}}, idle}, 2, &Info::aura, 66},
      {"a higher maximum", {{1, 2, {E(Buff_MaxHP_Percentage, 10)}}}, 2, &Info::maxHP, 1100},
      {"heals nothing", {{1, 2, {E(Buff_MaxHP_Percentage, 10)}}}, 2, &Info::HP, 600},
      {"a lower one cuts the HP", {{1, 21, {E(Debuff_MaxHP_Percentage, 50, 1)}}}, 21, &Info::HP, 500},
      {"and ends", {{1, 21, {E(Debuff_MaxHP_Percentage, 50, 1)}}}, 21, &Info::maxHP, 1000},
      {"less from skills",
       {{21, 21, {E(Buff_Def_Skill_Nothing_Percentage, 30)}}, {1, 21, {hit}}, attack},
       21,
       &Info::HP,
       520},
      {"more from attacks",
       {{1, 21, {E(Debuff_Def_Stone_Scissors_Paper_Nothing_Fixed, 5)}}, {1, 21, {hit}}, attack},
       21,
       &Info::HP,
       485},
      {"the newest hand",
       {{1, 2, {E(Change_Paper), E(Change_Scissors)}}},
       2,
       &Info::attackAttribute,
       Scissors},
      {"target points",
       {{1,
         2,
         {E(Change_TargetPoints_FightingStrength_Up_Percentage, 10), E(Change_TargetPoints_Down_Fixed, 15)}}},
       2,
       &Info::tgt_pts,
       25},
      // Ailments
      {"poison, two turns", {{1, 21, {poison}}, idle, idle}, 21, &Info::HP, 500},
      {"a curse", {{1, 21, {E(AddStatus_Curse, 10, 3)}}, idle}, 21, &Info::aura, 30},
      {"a burn stops cures",
       {{1, 21, {E(AddStatus_Burn, 3, 1), E(HPRecover_Fixed, 200)}}},
       21,
       &Info::HP,
       570},
      {"tolerance", {{1, 21, {E(AddTolerance_All, 100), poison}}}, 21, &Info::HP, 600},
      {"against another one", {{1, 21, {E(AddTolerance_Sleep, 100), poison}}}, 21, &Info::HP, 550},
      {"darkness", {{21, 1, {E(AddStatus_Darkness, 100)}}, attack}, 21, &Info::HP, 600},
      {"paralysis", {{21, 1, {E(AddStatus_Paralysis, 100)}}, attack}, 21, &Info::HP, 600},
      {"charm", {{21, 1, {E(AddStatus_Charm)}}, {1, 2}}, 2, &Info::HP, 590},
      {"a strike wakes", {{21, 1, {E(AddStatus_Sleep)}}, {21, 1}, attack}, 21, &Info::HP, 590},
      // Guards
      {"one strike is dodged", {{21, 21, {dodge}}, {1, 21, {hit, poison}}, attack}, 21, &Info::HP, 590},
      {"but no direct one",
       {{21, 21, {dodge}}, {1, 21, {E(HPDamage_Direct_Fixed, 100)}}},
       21,
       &Info::HP,
       500},
      {"nor another attribute", {{21, 21, {E(AddCaution_Avoid_HPDamage_Stone)}}, attack}, 21, &Info::HP, 590},
      {"only the ailment is dodged",
       {{21, 21, {E(AddCaution_Avoid_Status)}}, {1, 21, {poison, hit}}},
       21,
       &Info::HP,
       500},
      {"a barrier",
       {{21, 21, {E(AddCaution_Barrier_HPDamage, 130)}}, {1, 21, {hit, hit}}, attack},
       21,
       &Info::HP,
       520},
      {"a friend steps in",
       {{22, 22, {E(AddCaution_Protect_HPDamage, 0, 0, 1)}}, {1, 21, {hit}}, attack},
       22,
       &Info::HP,
       500},
      {"once",
       {{22, 22, {E(AddCaution_Protect_HPDamage, 0, 0, 1)}}, {1, 21, {hit}}, attack},
       21,
       &Info::HP,
       590},
      {"the spotlight", {{22, 22, {E(AddStatus_Spotlight)}}, attack}, 22, &Info::HP, 590},
      {"the next attack is doubled",
       {{1, 1, {E(AddStatus_Double_Attack, 0, 0, 1)}}, {1, 21, {hit}}, attack, attack},
       21,
       &Info::HP,
       470},
      // Bombs
      {"a bomb waits", {{1, 21, {E(CountDown_AddBomb, 300, 3)}}, idle}, 21, &Info::HP, 600},
      {"and bursts once", {{1, 21, {E(CountDown_AddBomb, 300, 3)}}, idle, idle, idle}, 21, &Info::HP, 300},
      {"a countdown is hastened",
       {{1, 21, {E(CountDown_AddCountDown, 20, 5)}}, {1, 21, {E(CountDown_CountDown, 3)}}},
       21,
       &Info::HP,
       400},
      {"a bomb is set off",
       {{1, 21, {E(CountDown_AddBomb, 300, 2), E(CountDown_HPDamage, 5)}}, idle},
       21,
       &Info::HP,
       295},
      // Taking away
      {"a cure takes the bad", {{1, 2, {stronger, weaker, E(StatusRecover_All)}}}, 2, &Info::pow, 80},
      {"only of its value", {{1, 2, {weaker, E(StatusRecover_Speed)}}}, 2, &Info::pow, 40},
      {"an ailment is cured", {{1, 2, {poison, E(StatusRecover_DeadlyPoison)}}}, 2, &Info::HP, 600},
      {"a reset takes both", {{1, 2, {stronger, weaker, E(StatusReset_Power)}}}, 2, &Info::pow, 50},
      {"the good is exchanged", {{1, 21, {stronger, weaker, E(Swap_Buff)}}}, 1, &Info::pow, 80},
      {"and the bad stays", {{1, 21, {stronger, weaker, E(Swap_Buff)}}}, 21, &Info::pow, 40},
  };
  // Each row gets a battle of its own, so no effect reaches the next row.
  for (const auto& [what, steps, who, value, expected] : cases) {
    SCOPED_TRACE(what);
    TestBattle battle;
    play(battle, steps);
    EXPECT_EQ(battle.info(who).*value, expected);
  }
}

// What fighter 1's waiting command does over many seeds.
struct Spread {
  // Each seed starts from a copy of the same state, so the runs differ by their dice alone. The
  // seeds are fixed numbers, which makes the result the same in every run of the test.
  Spread(TestBattle& battle, int seeds) {
    for (int seed = 1; seed <= seeds; ++seed) {
      const auto before = std::make_unique<SBattleContext>(battle.live());
      before->rSeed = seed;
      battle.engine.setContext(*before, 2);
      for (const SBattleCommandLog& entry : battle.engine.generateLogs(2).entries())
        if (entry.action() == eEffect_HPDamage) {
          (entry.m_param2 ? critical : plain).insert(entry.m_param1);
          // The log carries the points, whether the blow was critical, and the edge, in the order
          // in which wound shows them.
          ++struck[entry.m_targetavatarID], edge = entry.m_param3;
        }
    }
  }
  // Sorted and with duplicates kept: the first and last elements are the lowest and highest
  // damage, and the size is the number of hits.
  std::multiset<int> plain, critical;
  std::map<Id, int> struck;
  // The last hit's value, enough where each seed gives the same one.
  int edge = 0;
};

// The expected figures are those before the spread of 95 to 105 percent. Attack A against 50 in
// defence gives A² / (A + 200), and A is 50 more than the power or speed used: 100² / 300 at 600
// percent is 200, and a speed of 250 gives 300² / 500 at 400 percent, which is 720. A defence of
// 100 raises the 200 to 300.
TEST(Effects, DamageFollowsItsFormula) {
  using Edit = std::function<void(SBattleParam&)>;
  auto hand = [](Attribute attribute) { return Edit([=](SBattleParam& p) { p.attackAttr = attribute; }); };
  const Edit rear = [](SBattleParam& p) { p.position = 1; };
  const int attack = EFFECT(HPDamage_Attack_Percentage);
  // The common blow of 200 points, from which the later rows depart: a winning hand makes it 280,
  // a losing one 140, and a weakening of 40 percent 120.
  const Effect blow{attack, Own, 0, 1, 600};
  // Further sums: a weapon at 1500 makes the attack 150, and 150² / 350 at 600 percent is 385.
  // Fists with 50 percent and 10 points more reach 200 * 1.5 + 10 = 310; the 99 for plain attacks
  // does not count for a skill. From rear to rear three quarters apply twice, 200 * 0.75 * 0.75 =
  // 112, unless the skill is a long one.
  const struct {
    const char* what;
    int expected;
    Effect effect;
    // Left empty where the fighter stays as it is; the loop tests for that, because calling an
    // empty std::function throws.
    Edit actor, target;
    std::vector<Effect> before;
    int edge = 0;
    bool isLong = false;
  } cases[] = {
      {"600 percent of 100² / 300", 200, blow},
      {"without defence", 400, {attack, Own, 0, 0, 400}},
      {"direct", 400, {EFFECT(HPDamage_Direct_Attack_Percentage), Own, 0, 1, 400}},
      {"against mental: 100² / 400",
       100,
       {attack, Own, 0, 2, 400},
       {},
       [](auto& p) { p.bs.st[SBasicStatus::Mental] = 100; }},
      {"by speed: 300² / 500",
       720,
       {attack, Own, 4, 1, 400},
       [](auto& p) { p.bs.st[SBasicStatus::Speed] = 250; }},
      {"by emission: 150² / 350",
       257,
       {EFFECT(HPDamage_Qel_Percentage), Own, 8, 1, 400},
       [](auto& p) { p.qel.m_params[SQelStatus::Emit] = 25; }},
      {"by a tenth of the battle power", 200, {attack, Own, 13, 1, 600}, [](auto& p) { p.btl_pow = 500; }},
      {"with a fine weapon", 385, blow, [](auto& p) { p.equipAdjust2 = 1500; }},
      {"fist on scissors", 280, blow, hand(Stone), hand(Scissors), {}, 1},
      {"fist on palm", 140, blow, hand(Stone), hand(Paper), {}, 2},
      {"palm on fist", 280, blow, hand(Paper), hand(Stone), {}, 1},
      {"always winning", 280, blow, hand(Stone), hand(Paper), {E(Change_Skill_Advantage)}, 1},
      {"stronger fists",
       310,
       blow,
       hand(Stone),
       {},
       {E(Buff_Skill_Stone_Percentage, 50), E(Buff_Skill_Stone_Fixed, 10), E(Buff_Stone_Fixed, 99)}},
      {"weakened", 120, blow, {}, {}, {E(AddStatus_Hyposthenia, 40)}},
      {"from the rear to the rear", 112, blow, rear, rear},
      {"from afar", 200, blow, rear, rear, {}, 0, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    TestBattle battle;
    if (c.actor) battle.edit(1, c.actor);
    if (c.target) battle.edit(21, c.target);
    if (c.isLong) battle.master->longSkills = {1};
    // Fighter 2 casts the preparation, so that the command which Spread measures is fighter 1's
    // own.
    if (!c.before.empty()) battle.cast(2, 1, c.before);
    battle.prepare(1, {TestBattle::at(21, {c.effect})});
    // Each of the 11 steps of the spread should turn up among 80 seeds, so both ends can be
    // checked exactly. Critical hits go to the other set and cannot push the upper end.
    const Spread spread(battle, 80);
    // Divides whole numbers as damage does: 257 gives 244 at the lower end, and the fraction is
    // dropped.
    EXPECT_EQ(*spread.plain.begin(), c.expected * 95 / 100);
    EXPECT_EQ(*spread.plain.rbegin(), c.expected * 105 / 100);
    EXPECT_EQ(spread.edge, c.edge);
  }
}

TEST(Effects, SenseMakesStrikesCriticalAndSpeedMakesThemMiss) {
  TestBattle battle;
  // The 35 comes from 400 against the target's 50: a difference of 350, a tenth of which is added
  // to the basic 5.
  battle.edit(1, [](SBattleParam& p) { p.bs.st[SBasicStatus::Sence] = 400; });    // 5 + 35 percent
  battle.edit(21, [](SBattleParam& p) { p.bs.st[SBasicStatus::Speed] = 5000; });  // never more than 30
  battle.prepare(1, {TestBattle::at(21, {E(HPDamage_Attack_Percentage, 600)})});
  const Spread spread(battle, 1000);
  // At 30 percent misses, 700 of 1000 blows land, and 40 percent of those, 280, are critical. The
  // 45 is about three standard deviations.
  EXPECT_NEAR(spread.struck.at(21), 700, 45);
  EXPECT_NEAR(spread.critical.size(), 280, 45);
  // The blow of 200 times 1.5 is 300, and the spread makes that 285 to 315.
  EXPECT_EQ(std::pair(*spread.critical.begin(), *spread.critical.rbegin()), std::pair(285, 315));
}

TEST(Effects, ChanceHasItsSayWhereTheRowsAskForIt) {
  TestBattle battle;
  Effect sometimes = E(HPDamage_Random_Fixed, 4);
  // A quarter of 400 seeds should give about 100 hits. The amount of 4 is the upper end of a throw
  // from 1, so exactly four different values may appear.
  sometimes.chance = 25;
  battle.prepare(1, {TestBattle::at(1, {sometimes})});
  const Spread spread(battle, 400);
  EXPECT_NEAR(spread.plain.size(), 100, 30);
  EXPECT_THAT(std::set(spread.plain.begin(), spread.plain.end()), ElementsAre(1, 2, 3, 4));

  // With two fighters a side, four struck in 60 seeds means that friend, foe and the confused one
  // itself can all be hit.
  TestBattle confused;
  confused.cast(21, 1, {E(AddStatus_Confusion)});
  confused.give(1, eNormalAttack, 21);
  EXPECT_EQ(Spread(confused, 60).struck.size(), 4u) << "anybody, itself too";
}

TEST(Effects, ACureIsSharedAmongItsTargets) {
  // Three on the healer's side: 30 percent of 1000 HP is shared as 100 each, and 60 aura as 20
  // each, which gives 700 and 70.
  TestBattle battle(3, 1);
  battle.prepare(1, {{TEAM(Ally_AliveOnly),
                      {},
                      1,
                      {E(HPRecover_Distribute_MaxHP_Percentage, 30), E(AuraRecover_Distribute_Fixed, 60)}}});
  battle.turn();
  for (const Id id : {1, 2, 3})
    EXPECT_EQ(std::pair(battle.of(id).bs.hp, battle.of(id).bs.op), std::pair(700, 70));
}

TEST(Effects, ACounterAnswersAsOftenAsItMayAndCanEndTheAction) {
  TestBattle battle;
  // Two uses against a skill that strikes three times: the third strike goes unanswered.
  battle.cast(21, 21, {E(AddCaution_Counter_HPDamage, 30, 0, 2)});  // 9 or 10 points
  battle.prepare(1, {TestBattle::at(21, {E(HPDamage_Fixed, 100)}, 3)});
  battle.turn();
  // All three strikes land, since a counter does not stop them. The two answers of 9 or 10 points
  // leave fighter 1 between 580 and 582.
  EXPECT_EQ(battle.of(21).bs.hp, 300);
  EXPECT_NEAR(battle.of(1).bs.hp, 581, 1);

  // A long attack, so that 21's command is still waiting when the counter comes.
  battle.edit(21, [](SBattleParam& p) { p.attackCmd.turn = 5; });
  battle.cast(21, 21, {E(AddCaution_Counter_Command_HPDamage, 9999)});
  battle.give(21);
  battle.prepare(1, {TestBattle::at(21, {E(HPDamage_Fixed, 100)}, 3)});
  battle.turn();
  // The answer to the first strike fells fighter 1, and the other two strikes never come: 21 loses
  // just 100 of its 300.
  EXPECT_EQ(std::pair(battle.of(1).bs.hp, battle.of(21).bs.hp), std::pair(0, 200));
  EXPECT_THAT(battle.waiting(), ElementsAre(Pair(21, 6))) << "given in turn 2, and a turn sooner";
}

TEST(Effects, ACounterDoesNotReachASupportMember) {
  TestBattle battle;
  // Type 2 is what makes fighter 1 a support member here; the strike itself lands as usual, and
  // only the answer stays out.
  battle.edit(1, [](SBattleParam& p) { p.btl_type = 2; });
  battle.cast(21, 21, {E(AddCaution_Counter_HPDamage, 100)});
  battle.cast(1, 21, {E(HPDamage_Fixed, 100)});
  EXPECT_EQ(std::pair(battle.of(1).bs.hp, battle.of(21).bs.hp), std::pair(600, 500));
}

TEST(Effects, ADoubleWhoseFirstRunLeavesNoTargetIsAPlainAction) {
  // With 600 HP the only enemy survives the first run, and the runs are flagged 1 and 2. With 10
  // HP the attack's 10 points fell it, nobody is left for a second run, and the one run is flagged
  // 0.
  for (const auto& [hp, runs] : {std::pair{600, std::vector{1, 2}}, {10, {0}}}) {
    TestBattle battle(1, 1);
    battle.edit(21, [&](SBattleParam& p) { p.bs.hp = hp; });
    play(battle, {{1, 1, {E(AddStatus_Double_All)}}, {1, 21}});
    std::vector<int> flags;
    for (const auto& entry : battle.shown(eAttackBeginFlag)) flags.push_back(entry.m_param1);
    EXPECT_EQ(flags, runs);
  }
}

// Delays of 3, 4 and 6 make 22, 21 and 2 wait for turns 2, 3 and 5, as the turn of giving counts
// as the first. Each row moves 21's command from turn 3: a delay of 3 brings it to 6. Moved up by
// 9 it runs at once and is gone from the list. Two stuns of one turn delay it by one only, and the
// acceleration after them has no effect.
TEST(Effects, MoveTheCommandsThatWait) {
  using Waiting = std::vector<std::pair<Id, int>>;
  const struct {
    const char* what;
    std::vector<Effect> effects;  // on 21
    // In the order of the turns, so a command that moved past another also changes its place in
    // the list.
    Waiting expected;
  } cases[] = {
      {"later", {E(Command_Delay_Fixed, 3)}, {{22, 2}, {2, 5}, {21, 6}}},
      {"sooner", {E(Command_Accel_Fixed, 2)}, {{21, 1}, {22, 2}, {2, 5}}},
      {"in this very turn", {E(Command_Accel_Fixed, 9)}, {{22, 2}, {2, 5}}},
      {"stunned, and no help",
       {E(Command_Stun_Fixed, 1), E(Command_Stun_Fixed, 1), E(Command_Accel_Fixed, 2)},
       {{22, 2}, {21, 4}, {2, 5}}},
      {"never", {E(Command_Remove)}, {{22, 2}, {2, 5}}},
      {"with the other team's", {E(Command_Swap)}, {{22, 2}, {2, 3}, {21, 5}}},
      {"with the first", {E(Command_Swap_First)}, {{21, 2}, {22, 3}, {2, 5}}},
      {"with no such one", {E(Command_Swap_SkillRecover)}, {{22, 2}, {21, 3}, {2, 5}}},
      {"gone with its owner", {E(HPDamage_Fixed, 600)}, {{22, 2}, {2, 5}}},
  };
  for (const auto& [what, effects, expected] : cases) {
    TestBattle battle;
    for (const auto& [id, delay] : {std::pair{22, 3}, {21, 4}, {2, 6}}) {
      battle.edit(id, [&](SBattleParam& p) { p.attackCmd.turn = delay; });
      battle.give(id);
    }
    battle.cast(1, 21, effects);
    EXPECT_EQ(battle.waiting(), expected) << what;
  }
}

// Without the shuffle 21's attack would wait for turn 2 and 22's skill for turn 4. Afterwards the
// owners are the other way round, while the attack is still an attack on fighter 2.
TEST(Effects, AShuffleExchangesPlacesButNotWhatStandsInThem) {
  TestBattle battle;
  battle.edit(21, [](SBattleParam& p) { p.attackCmd.turn = 3; });
  battle.edit(22, [](SBattleParam& p) { p.skillCmds[0].turn = 5; });
  battle.give(21, eNormalAttack, 2), battle.give(22, eSkill1);
  battle.cast(1, 1, {E(Special_CommandOrderShuffle)});
  // An ASSERT, because the next line reads the second command and needs the list to hold it.
  ASSERT_THAT(battle.waiting(), ElementsAre(Pair(22, 2), Pair(21, 4)));
  const SBattleCommand& attack = battle.live().commands()[1];
  EXPECT_EQ(std::tuple(attack.id, attack.cmd_id, attack.cmd_type, attack.tgt),
            std::tuple(2, eNormalAttack, 1, 2));
}

TEST(Effects, ChangeWhatCommandsCostAndHowLongTheyTake) {
  TestBattle battle;
  battle.edit(2, [](SBattleParam& p) {
    SCommandInfo& skill = p.skillCmds[0];
    // No use is left and three are the most: the two recoveries of 2 would make 4, but stop at 3.
    skill.need_op = 40, skill.turn = 4, skill.usage_count = 3, skill.remain = 0;
  });
  battle.cast(1, 2,
              {E(Buff_NeedAura_Percentage, 25), E(Debuff_NeedAura_Fixed, 5), E(Buff_NeedSkillTurn_Fixed, 9),
               E(Debuff_NeedAttackTurn_Fixed, 2), E(Special_RecoverSkillRemain, 2),
               E(Special_RecoverSkillRemain, 2)});
  const Info info = battle.info(2);
  // A buff makes the skill cheaper: 40 less 25 percent is 30, and the debuff adds 5. Nine turns
  // off a delay of 4 still leave 1.
  EXPECT_EQ(std::tuple(info.skillCommand[0].aura, info.skillCommand[0].turn, info.skillCommand[0].remain),
            std::tuple(35, 1, 3));
  // A change of places goes by the attack's delay, so the debuff's two turns lengthen both.
  EXPECT_EQ(std::pair(info.attackCommand.turn, info.positionChangeCommand.turn), std::pair(3, 3));
}

TEST(Effects, AreListedWithTheirTurnsLeft) {
  TestBattle battle;
  battle.cast(1, 2,
              {E(Buff_Power_Fixed, 1), E(AddStatus_Sleep, 0, 4), E(HPRecover_Regenerate_Fixed, 1, 2),
               E(AuraRecover_Regenerate_Turn, 1)});
  const Info info = battle.info(2);
  EXPECT_THAT(std::span(info.buffers).first(info.buffer_size), ElementsAre(35, 150, 225, 245));
  // Turns left after the turn of the cast itself: 4 became 3, and 2 became 1. An effect given
  // without a number of turns shows -1.
  EXPECT_THAT(std::span(info.param0).first(info.buffer_size), ElementsAre(-1, 3, 1, -1));
  battle.cast(21, 2, {E(HPDamage_Fixed, 999)});
  // Of the four, the sleep goes with the fall, and the regeneration has had its two turns; the two
  // without an end remain.
  EXPECT_EQ(battle.info(2).buffer_size, 2) << "a fall takes the ailment";
}

// Fighter 1 has the set by its equipment and fighter 2 by its guild, and the weather brings
// another one to both sides. Fighter 2 is down from the start, to show that a passive raises its
// maximum without bringing it back.
TEST(Passives, HoldForGoodAlsoOnTheFallenAndComeWithEachNewTeam) {
  TestBattle battle;
  auto& sets = battle.master->skillSets.rows;
  sets[2] = {{TEAM(Ally_AliveOnly), {{FILTER(Self)}}, 1, {E(Buff_MaxHP_Percentage, 10)}}};
  sets[3] = {{TEAM(Both_AliveOnly), {}, 1, {E(Debuff_Speed_Percentage, 10), E(AuraRecover_Fixed, 5)}}};
  battle.master->missions.rows[TestBattle::mission].weather = 3;
  battle.edit([](SBattleContext& c) {
    c.find(1)->param.equip_efficacy_id = {TestBattle::attackSet, 2};
    c.find(2)->guild.lv3_efficacy_id = 2, c.find(2)->param.bs.hp = 0;
  });
  battle.engine.applyPassives();
  // Unlike the same buff from a skill, the passive also fills the HP by what it adds: 600 + 100.
  EXPECT_EQ(std::pair(battle.of(1).bs.hp, battle.of(1).bs_max.hp), std::pair(700, 1100));
  EXPECT_EQ(std::pair(battle.of(2).bs.hp, battle.of(2).bs_max.hp), std::pair(0, 1100));
  EXPECT_EQ(battle.live().team[0].btl_pow, 1200) << "a weapon's set is no passive";

  battle.engine.applyPassives(0);
  // The aura shows how often the weather's set came: fighter 1 still has 50 + 5, while 21 got the
  // 5 a second time.
  EXPECT_EQ(std::pair(battle.of(1).bs.op, battle.of(21).bs.op), std::pair(55, 60));
  // A reset of all status changes leaves passives in place: the maximum stays 1100, and the speed
  // stays 50 less a tenth.
  battle.cast(21, 1, {E(StatusReset_AllStatusChange)});
  EXPECT_EQ(std::pair(battle.info(1).maxHP, battle.info(1).spd), std::pair(1100, 45));
}

// The set has one row without a turn and two that name one. The fallen fighter 22 must get the
// same speed as fighter 1.
TEST(Passives, OfTheWeatherComeInTheTurnThatTheyNameAndAreNotShown) {
  TestBattle battle;
  // The aura is given at once and stays, so it tells how often a row came, while the speed tells
  // which row counts.
  const auto quicken = [](int percent) {
    return std::vector{E(Buff_Speed_Percentage, percent), E(AuraRecover_Fixed, 5)};
  };
  battle.master->skillSets.rows[3] = {{TEAM(Both_AliveOnly), {}, 1, quicken(10)},
                                      {TEAM(Both_AliveOnly), {{FILTER(Turn), 2}}, 1, quicken(30)},
                                      {TEAM(Both_AliveOnly), {{FILTER(Turn), 3}}, 1, {quicken(20)[0]}}};
  battle.master->missions.rows[TestBattle::mission].weather = 3;
  battle.edit(22, [](SBattleParam& p) { p.bs.hp = 0; });
  battle.engine.applyPassives();
  // The first row gives 50 + 10 percent and 5 aura, and does not come again in the second turn.
  // Turn 2 is the third one played, as turns count from 0; its 30 percent replaces the 10, which
  // gives 65, and its aura makes 60. The weaker 20 percent of turn 3 then changes nothing.
  for (const auto& [speed, aura] : {std::pair(55, 55), {55, 55}, {65, 60}, {65, 60}}) {
    battle.turn();
    EXPECT_EQ(std::tuple(battle.info(1).spd, battle.info(22).spd, battle.of(1).bs.op),
              std::tuple(speed, speed, aura));
    EXPECT_THAT(battle.shown(EAvatarAction::eCreateEffect), testing::IsEmpty());
  }
}

}  // namespace
}  // namespace gvg
