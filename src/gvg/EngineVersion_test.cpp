/*
 * Plays thirty battles from fixed seeds and folds them into one number, which the test compares
 * with the one recorded beside the engine's version. A `Trial` takes its rows, its fighters and
 * its random commands from one generator, so adding, dropping or reordering a draw changes the
 * result just as a changed rule does. The constructor fills the rows before it adds fighters and
 * applies passives; `play` then goes through turns, continues and the second wave until nothing is
 * left to play.
 */
#include <gmock/gmock.h>

#include <random>

#include "gvg/BattleEngine.h"
#include "gvg/LoadedMaster.h"
#include "gvg/SkillKinds.h"
#include "tables/ids/Skills.h"

namespace gvg {
namespace {

using Effects = Table::eM_EffectEEffectID;
using Filters = Table::eM_TargetFilterESkillTarget;
using Teams = Table::eM_TeamTargetESkillTargetTeam;

// Two full teams on auto, and somebody who gives commands at random. The fighters and all rows are made here,
// so that the battle changes with the rules and with nothing else.
class Trial {
 public:
  explicit Trial(std::uint32_t seed) : chance_(seed) {
    // Thirty seeds give each kind of mission ten battles: seed 1 is `Guild`, 2 is `Arena` and 3 is
    // `Single`.
    makeMaster(static_cast<Master::Mission::Kind>(seed % 3));
    const auto battle = std::make_unique<SBattleContext>();
    initialize(*battle, mission);
    for (int id = 1; id <= maxFighters; ++id) addFighter(*battle, fighter(id));
    engine_.setContext(*battle);
    engine_.applyPassives();
  }

  // Sums up what the engines of two players compare after each turn.
  std::uint32_t play() {
    std::uint32_t sum = 0;
    do {
      while (engine_.executeTurn()) {
        // Multiplying after each XOR makes the order of the turns count, not only their hashes.
        // The unsigned sum wraps around at 32 bits.
        sum = (sum ^ static_cast<std::uint32_t>(engine_.hash(0))) * 16'777'619;
        engine_.copy(1, 0);
        for (int i = 0; i < 8; ++i) {
          // Giver and target are drawn apart from 1 to 26, so a wish may aim at a friend or at its
          // own giver.
          SBattleCommand wish{from(1, maxFighters), from(1, maxFighters),
                              static_cast<EBattleCommandID>(from(1, 7))};
          engine_.addCommand(wish);
        }
        while (auto command = engine_.askAI(999)) engine_.addCommand(*command);
      }
    } while (takeContinue() || meetNextWave());
    return sum;
  }

 private:
  static constexpr int mission = 1, plainAttack = 1, lastSet = 200, player = maxTeamSize + 1;

  // Both ends are included. The plain remainder gives the same numbers with any standard library,
  // as the standard fixes what `mt19937` yields but not what `uniform_int_distribution` makes of
  // it.
  int from(int least, int most) { return least + static_cast<int>(chance_() % (most - least + 1)); }
  int anySet() { return from(plainAttack + 1, lastSet); }

  bool takeContinue() {
    if (!engine_.canContinue(player)) return false;
    engine_.copy(1, 0);
    engine_.applyLogs(1, 0, engine_.generateContinueLogs(player).m_commandLogSize);
    engine_.copy(0, 1);
    return true;
  }

  bool meetNextWave() {
    const auto battle = std::make_unique<SBattleContext>(engine_.context(0));
    // The old number is compared: wave 0 goes on to wave 1, and wave 1 ends the trial, with only
    // this copy raised. These are the two waves in the mission's row.
    if (battle->battle++ == 1) return false;
    battle->cmds.cmdSize = battle->res.mres = 0;
    // Red gets up again as the foes of the next wave, while blue goes on with the HP and aura it
    // has left.
    for (SBattleAvatar& fighter : battle->fighters())
      if (fighter.team() == 0) fighter.param.bs = fighter.param.bs_max;
    engine_.setContext(*battle);
    engine_.applyPassives(0);
    return true;
  }

  void makeMaster(Master::Mission::Kind kind) {
    Master& master = *master_;
    master.skillSets.rows[plainAttack] = {
        {Teams::eSkillTargetTeam_Enemy_AliveOnly,
         {{Filters::eSkillTarget_Attack_HP1}},
         1,
         {{Effects::eEffectID_HPDamage_Attack_Percentage, Own, 0, 1, 100}}}};
    for (int id = plainAttack + 1; id <= lastSet; ++id) master.skillSets.rows[id] = {line(), line()};
    for (int judgement = 0; judgement < 8; ++judgement)
      master.judgements.rows[1].push_back(
          {judgement, from(0, 60), {from(0, 20), from(0, 20), from(0, 20), from(0, 20)}});
    master.missions.rows[mission] = {kind, from(10, 30), 2, 0, anySet()};
    master.useLimits.rows = {{1, {1, 20}}, {2, {2, 40}}};
    // Id 1 is long and id 2 is not; `command` draws either, so both ranges come up.
    master.longUnits = master.longWeapons = master.longSkills = {1};
  }

  // Each family as often as any other, however few kinds it has.
  Master::Effect effect() {
    const int family = from(EffectKind::Damage, EffectKind::Regeneration);
    // Kinds are drawn until one belongs to the family. A family in this range without any kind
    // would keep the loop running forever.
    int kind = 0;
    while (effectKind(kind).family != family) kind = from(1, Effects::MAX - 1);
    return {kind,        from(0, 6), from(0, 13),         from(0, 2),
            from(1, 40), from(0, 5), from(0, 3) ? 0 : 60, from(0, 3)};
  }

  Master::Line line() {
    Master::Line made{from(0, Teams::MAX - 1), {}, from(1, 2), {effect(), effect()}};
    for (int filters = from(0, 2); filters > 0; --filters)
      made.filters.push_back({from(0, Filters::MAX - 1), from(0, 3)});
    return made;
  }

  SCommandInfo command(int type, int skillSet, int uses) {
    return {.cmd_id = from(1, 2),
            .cmd_type = type,
            .turn = from(1, 3),
            .need_op = type == 1 ? 0 : from(0, 30),
            .limit_category_id = from(0, 2),
            .usage_count = uses,
            .remain = uses,
            .efficacy_id = {skillSet, from(0, 3) ? 0 : anySet()},
            .inc_tgt_pts = from(0, 30),
            .dec_tgt_pts = from(0, 30),
            .enabled = 1};
  }

  SBattleAvatar fighter(int id) {
    SBattleAvatar made;
    SBattleParam& p = made.param;
    // Ids 1 to 13 are red and 14 to 26 blue. The last of each team, 13 and 26, leaves no remainder
    // and becomes the support.
    p.avatar_id = p.user_id = id, p.team_id = id >= player, p.btl_type = id % maxTeamSize ? 1 : 2;
    p.config.resset_id = from(0, 2), p.level = from(0, 3), p.charaType0 = from(0, 3);
    p.attackAttr = from(0, 3), p.dmgCalcType = from(0, 5), p.btl_pow = from(100, 500);
    p.equipAttack = from(40, 100), p.equipDefence = from(0, 60), p.equipAdjust2 = from(900, 1100);
    p.bs_max = {from(300, 900), from(60, 120)}, p.charge_mop = from(10, 30);
    for (int& value : p.bs_max.st) value = from(0, 150);
    for (int& level : p.qel.m_params) level = from(0, 30);
    // This has to follow the loop over `st`, or the fighter would start with six zeros there.
    p.bs = p.bs_max;
    p.isOnline = p.isAutoMode = p.aiType = 1, p.addCmdCount = from(1, 2);
    // The seventh value stays 0, and `addFighter` takes it as the turn from which the fighter is
    // ready.
    p.aiParam = {from(0, 2500), 10, 20, 20, 20, from(0, 5)};
    p.attackCmd = command(1, plainAttack, -1);
    p.specialCardCmd = command(7, anySet(), 1);
    for (int type = 2; SCommandInfo & skill : p.skillCmds) skill = command(type++, anySet(), 6);
    p.skillCmdSize = 4;
    p.equip_efficacy_id = {plainAttack, anySet()}, p.skill_block_efficacy_id[0] = anySet();
    made.guild.lv1_efficacy_id = anySet();
    return made;
  }

  std::mt19937 chance_;
  const std::shared_ptr<Master> master_ = std::make_shared<Master>();
  // Members are made in the order of their declaration, so `master_` must stay above. The engine
  // gets it still empty, and the constructor's body fills the rows through the same pointer.
  Engine engine_{master_};
};

TEST(EngineVersion, IsANewOneForOtherRules) {
  // A version, and what its battles come to.
  constexpr std::pair known{std::int64_t{1'000'004}, 4'282'365'466u};
  std::uint32_t battles = 0;
  for (std::uint32_t seed = 1; seed <= 30; ++seed) battles = battles * 31 + Trial(seed).play();
  // If the battles differ while the version is still 1'000'004, this proposes 1'000'005. A version
  // that has already been raised is kept, and the message then only asks for a new `known`.
  const std::int64_t version = std::max(engineVersion, known.first + (battles != known.second));
  EXPECT_EQ(std::pair(engineVersion, battles), known)
      << "An older client and this one would see two different battles. `engineVersion` (gvg/Setup.h) has to "
         "be "
      << version << ", and `known` here {" << version << ", " << battles
      << "u}. See also whether docs/battle.md still says what is true.";
}

}  // namespace
}  // namespace gvg
