/*
 * Checks which fighters or waiting commands Aim::find returns for a team and a chain of filters.
 * One small battle gives the filters something to tell apart, and Field::find turns the targets
 * into plain ids whose order can be compared. The first test runs a table of cases on one
 * unchanged field without dice. The second puts a fighter in the spotlight and looks at what a
 * hundred draws have in common.
 */
#include "gvg/Battle_test.h"

namespace gvg {
namespace {

using Ids = std::vector<TestBattle::Id>;

// Blue: 1 who aims, 2 hurt, 3 fallen, 4 a support member. Red: 21 to 25 in front, 26 in the rear.
struct Field : TestBattle {
  Field() : TestBattle(4, 6) {
    // 23 gets a curse, more speed and a change to paper, so that several status filters and the
    // one for the highest speed single it out.
    cast(
        1, 23,
        {effect(EFFECT(AddStatus_Curse)), effect(EFFECT(Buff_Speed_Fixed), 9), effect(EFFECT(Change_Paper))});
    cast(1, 24,
         {effect(EFFECT(CountDown_AddBomb), 1, 9), effect(EFFECT(AddTolerance_Curse), 9),
          effect(EFFECT(Debuff_Speed_Fixed), 9)});
    // 26 has the most tgt_pts but stands in the rear, so Attack_HP1 takes it only once RegionRear
    // has left nobody else. The 5 turns of 21's attack put its command 3 behind 4, although it was
    // given first.
    edit([](SBattleContext& c) {
      c.find(2)->param.bs = {550, 90}, c.find(3)->param.bs.hp = 0, c.find(4)->param.btl_type = 2;
      c.find(22)->param.tgt_pts = 5, c.find(25)->param.bs.hp = 100, c.find(21)->param.charaType1 = 3;
      c.find(26)->param.tgt_pts = 99, c.find(21)->param.addCmdCount = 2, c.find(21)->param.attackCmd.turn = 5;
    });
    give(21), give(21, EBattleCommandID::eSkill1), give(26, EBattleCommandID::eSpecialCard);  // 3, 4, 5
  }

  // The fighters, or their commands.
  Ids find(int team, std::vector<Master::Filter> filters, Id chosen = 0, Id actor = 1,
           Dice* dice = nullptr) const {
    // Commands are negated so that one list can hold both kinds: command 4 becomes -4, fighter 21
    // stays 21.
    Ids ids;
    for (const Target& target :
         Aim{live(), live().commands(), *live().find(actor), chosen, 0, dice}.find({team, filters}))
      ids.push_back(target.command ? -target.command : target.fighter->id());
    return ids;
  }
};

TEST(Targets, AreATeamNarrowedByFilters) {
  const int foes = TEAM(Enemy_AliveOnly), friends = TEAM(Ally_AliveOnly);
  // A choice comes before the filter's own order: Attack_HP2 gives {22, 25}, but {24, 22} when 24
  // is chosen. Choosing 26 behind the front changes nothing, and 22 is still taken.
  const struct {
    int team;
    std::vector<Master::Filter> filters;
    Ids expected;  // commands below zero
    TestBattle::Id chosen = 0, actor = 1;
  } cases[] = {
      {TEAM(Ally), {}, {1, 2, 3}},
      {TEAM(Blue_DeadOnly), {}, {3}, 0, 21},
      {TEAM(Ally_AliveOnly_Supprot), {{FILTER(Other)}}, {2, 4}},
      {friends, {}, {1, 2}, 0, 4},
      {friends, {{FILTER(Self)}}, {4}, 0, 4},
      {TEAM(Self_DeadOnly_Support), {}, {}},
      {foes, {{FILTER(None)}}, {}},
      {foes, {{FILTER(RegionRear)}}, {26}},
      {friends, {{FILTER(RegionRear)}}, {1, 2}},
      {foes, {{FILTER(Param_High_Speed)}}, {23}},
      {foes, {{FILTER(Param_Low_HP), 2}}, {25, 21}, 24},
      {foes, {{FILTER(Attack_HP2)}}, {22, 25}},
      {foes, {{FILTER(Attack_HP2)}}, {24, 22}, 24},
      {foes, {{FILTER(Attack_HP1)}}, {22}, 26},
      {foes, {{FILTER(RegionRear)}, {FILTER(Attack_HP1)}}, {26}},
      {friends, {{FILTER(Recover_HP1)}}, {2}},
      {friends, {{FILTER(Recover_HP1)}}, {1}, 1},
      {friends, {{FILTER(Recover_Aura1)}}, {1}},
      {foes, {{FILTER(AttackAttribute_Paper)}}, {23}},
      {foes, {{FILTER(CharacterType), 3}}, {21}},
      {TEAM(Ally), {{FILTER(AvatarStatus_Dead)}}, {3}},
      {foes, {{FILTER(AvatarStatus_Buff)}}, {23}},
      {foes, {{FILTER(AvatarStatus_Debuff_Speed)}}, {24}},
      {foes, {{FILTER(AvatarStatus_Change_Stone)}}, {}},
      {foes, {{FILTER(AvatarStatus_Change_Paper)}}, {23}},
      {foes, {{FILTER(AvatarStatus_Status_Curse)}}, {23}},
      {foes, {{FILTER(AvatarStatus_Status_Not)}, {FILTER(CountDown_Not)}, {FILTER(Level_GT), 22}}, {25, 26}},
      {friends, {{FILTER(Turn), 2}, {FILTER(Level_LE), 1}}, {1}},
      {friends, {{FILTER(Turn_GT), 2}}, {}},
      {foes, {{FILTER(Command_First1)}}, {-4, -5}},
      {foes, {{FILTER(Command_NormalAttackAll)}}, {-3}},
      {foes, {{FILTER(Command_SpecialCardAll_Not)}}, {-4, -3}},
      {foes, {{FILTER(Command_SpecialCard1_Not)}}, {-4}},
      {foes, {{FILTER(Command_SpecialCardAll_Not)}, {FILTER(CommandToAvatar)}}, {21}},
  };
  const Field field;
  for (int line = 0; const auto& c : cases)
    EXPECT_EQ(field.find(c.team, c.filters, c.chosen, c.actor), c.expected) << "case " << line++;
}

TEST(Targets, ChanceChoosesAmongAllButTheSpotlightComesFirst) {
  Field field;
  EXPECT_EQ(field.find(TEAM(Enemy), {{FILTER(Random2)}}).size(), 6u) << "a preview has all who may be chosen";
  field.cast(1, 25, {effect(EFFECT(AddStatus_Spotlight))});
  std::map<Ids, int> seen;
  Dice dice{1};
  // 25 has the first place in each draw and one of the five others has the second, hence five
  // different lists. The fixed seed makes the draws repeatable.
  for (int i = 0; i < 100; ++i) ++seen[field.find(TEAM(Enemy), {{FILTER(Random2)}}, 0, 1, &dice)];
  EXPECT_EQ(seen.size(), 5u);
  for (const auto& [ids, times] : seen) EXPECT_THAT(ids, testing::ElementsAre(25, testing::Ne(25)));
  EXPECT_EQ(field.find(TEAM(Enemy), {{FILTER(Attack_HP1)}}, 24), Ids{25});
}

}  // namespace
}  // namespace gvg
