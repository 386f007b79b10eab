/*
 * Draws whole battles by chance: the tables of skills, missions and limits, the fighters, and
 * their commands. Maker first fills a Master with numbered skill sets, and the commands, the
 * weather and the fighters then refer to these by number. One generator serves all draws, so a
 * draw that is added or moved changes what the later ones give for the same seed.
 */
#include <random>

#include "gvg/LoadedMaster.h"
#include "gvg/SkillKinds.h"
#include "tables/ids/Skills.h"
#include "tools/simulator/Simulator.h"

namespace simulator {
namespace {

using gvg::EffectKind;
using gvg::Master;
using Effects = Table::eM_EffectEEffectID;
using Teams = Table::eM_TeamTargetESkillTargetTeam;
using Filters = Table::eM_TargetFilterESkillTarget;

// set() draws from firstSet to lastSet, and master() fills exactly these, so each number drawn has
// its lines. Set 1 is kept apart for the plain attack.
constexpr int plainAttack = 1, firstSet = 2, lastSet = 80, mission = 1;

class Maker {
 public:
  explicit Maker(std::uint32_t seed) : chance_(seed) {}

  // Both ends are included: from(-9, 20) takes the remainder by 30, 0 to 29, and gives -9 to 20.
  // `most` must not be below `least`, since a span of 0 would divide by zero.
  int from(int least, int most) { return least + static_cast<int>(chance_() % (most - least + 1)); }
  bool oneIn(int times) { return from(1, times) == 1; }

  std::shared_ptr<Master> master(Master::Mission::Kind kind) {
    auto made = std::make_shared<Master>();
    made->skillSets.rows[plainAttack] = {
        {Teams::eSkillTargetTeam_Enemy_AliveOnly,
         {{Filters::eSkillTarget_Attack_HP1}},
         1,
         {{Effects::eEffectID_HPDamage_Attack_Percentage, gvg::Own, 0, 1, 200}}}};
    for (int id = firstSet; id <= lastSet; ++id)
      for (int lines = from(1, 3); lines > 0; --lines) made->skillSets.rows[id].push_back(line());
    for (int i = 0; i < 4; ++i)
      made->judgements.rows[1].push_back(
          {from(0, 7), from(0, 60), {from(-9, 20), from(0, 20), from(0, 20), from(0, 20)}});
    const int weather = oneIn(2) ? set() : 0;
    made->missions.rows[mission] = {kind, from(6, 24), 0, 0, weather};
    // Set 0 was given no lines, so without weather there is nothing to do. Otherwise the second
    // line gets the turn filter with 2 and the third with 3, as `turn` has been raised by then.
    // Each keeps just its first effect.
    for (int turn = 0; Master::Line & line : made->skillSets.rows[weather])
      if (turn++)  // all but the first wait for a turn
        line = {Teams::eSkillTargetTeam_Both_AliveOnly,
                {{Filters::eSkillTarget_Turn, turn}},
                1,
                {line.effects[0]}};
    made->useLimits.rows[1] = {1, from(1, 3)};
    made->longUnits = made->longSkills = {1};
    return made;
  }

  Fighters team(int team_id) {
    // One team in three is full for certain, so that large battles are common. No team is empty.
    Fighters all(oneIn(3) ? maxTeamSize : from(1, maxTeamSize));
    // Ids beyond 32 bits, as those of players may be; the same in both teams, so that the engine has to part
    // them.
    for (std::int64_t id = 5'000'000'001; SBattleAvatar & one : all)
      one = fighter(id++, team_id, &one != &all[0] && oneIn(8));
    return all;
  }

 private:
  int set() { return from(firstSet, lastSet); }

  // Each family as often as any other, however few kinds it has.
  Master::Effect effect() {
    // The family is drawn first, and then kinds until one belongs to it. Each family in this range
    // therefore needs at least one kind, or the loop would not end.
    const int family = from(EffectKind::Damage, EffectKind::Regeneration);
    int kind = 0;
    while (gvg::effectKind(kind).family != family) kind = from(1, Effects::MAX - 1);
    // For these families the amount stays at 3 or less instead of going up to 60.
    const bool countsTurns = family >= EffectKind::Shortening && family <= EffectKind::Stun;
    return {kind,
            from(0, 6),
            from(0, 13),
            from(0, 2),
            from(0, countsTurns ? 3 : 60),
            from(0, 5),
            oneIn(4) ? from(1, 99) : 0,
            oneIn(2) ? from(1, 3) : 0};
  }

  Master::Line line() {
    // Two lines in three aim at a team in the narrower range, and the rest at whatever target
    // there is, including the rare ones.
    Master::Line made{
        oneIn(3) ? from(0, Teams::MAX - 1)
                 : from(Teams::eSkillTargetTeam_Ally_AliveOnly, Teams::eSkillTargetTeam_Both_AliveOnly)};
    for (int filters = from(0, 2); filters > 0; --filters) {
      const int kind = oneIn(2) ? from(Filters::eSkillTarget_Attack_HP1, Filters::eSkillTarget_Attack_Aura4)
                                : from(0, Filters::MAX - 1);
      // Kinds without a family are dropped, so a line may end up with fewer filters than were
      // drawn.
      if (gvg::filterKind(kind).family) made.filters.push_back({kind, from(0, 3)});
    }
    const bool floods = oneIn(25);  // more than a log can hold
    // 9 strikes with 8 effects, where an ordinary line has at most 2 with 3.
    made.strikes = floods ? 9 : from(1, 2);
    for (int effects = floods ? 8 : from(1, 3); effects > 0; --effects) made.effects.push_back(effect());
    return made;
  }

  SCommandInfo command(int id, int type, int skill_set, int uses) {
    // Type 1, the plain attack, costs no aura, so a fighter without any can still act. Type 7
    // alone belongs to a limit category.
    return {.cmd_id = id,
            .cmd_type = type,
            .turn = from(0, 3),
            .need_op = type == 1 ? 0 : from(0, 40),
            .limit_category_id = type == 7 ? 1 : -1,
            .usage_count = uses,
            .remain = uses,
            .efficacy_id = {skill_set, oneIn(5) ? set() : 0},
            .inc_tgt_pts = from(0, 30),
            .dec_tgt_pts = from(0, 30),
            .enabled = 1};
  }

  SBattleAvatar fighter(std::int64_t id, int team_id, bool isSupport) {
    SBattleAvatar made;
    SBattleParam& p = made.param;
    p.avatar_id = p.user_id = id, p.team_id = team_id, p.btl_type = isSupport ? 2 : 1;
    // The quote and the backslash are there on purpose: names with them show whether the text log,
    // which is read back as JSON, escapes them.
    p.config.resset_id = from(0, 2), p.config.name = (team_id ? "青\"" : "赤\\") + std::to_string(id % 100);
    p.level = from(1, 3), p.charaType0 = from(0, 3), p.attackAttr = from(0, 4), p.dmgCalcType = from(0, 5);
    p.btl_pow = from(0, 900), p.charge_mop = from(0, 30), p.addCmdCount = oneIn(6) ? 4 : 1;
    p.equipAttack = from(0, 90), p.equipDefence = from(0, 90), p.equipAdjust2 = from(800, 1200);
    p.bs_max = {from(100, 900), from(0, 120)};
    for (int& value : p.bs_max.st) value = from(0, 120);
    for (int& level : p.qel.m_params) level = from(0, 30);
    // Copied after the loops above have filled bs_max, so that everybody starts with full values.
    p.bs = p.bs_max;
    p.isOnline = p.aiType = 1, p.isAutoMode = team_id == 0;
    p.aiParam = {oneIn(4) ? from(0, 2500) : 0, 20, 10, 10, 10, from(0, 5)};
    p.attackCmd = command(1, 1, plainAttack, -1);
    p.specialCardCmd = command(from(0, 1), 7, set(), 1);
    // Before each command there is one chance in six to stop, so about 48 in 100 fighters get all
    // four and some get none.
    for (p.skillCmdSize = 0; p.skillCmdSize < 4 && !oneIn(6);)
      p.skillCmds[p.skillCmdSize++] = command(from(1, 3), from(2, 6), set(), from(1, 6));
    if (oneIn(6)) p.skill_block_efficacy_id[0] = set();
    return made;
  }

  std::mt19937 chance_;
};

}  // namespace

Plan randomPlan(std::uint32_t seed) {
  Maker maker(seed);
  // Seeds in a row go through the three kinds in turn, so any three of them cover all.
  const auto kind = static_cast<Master::Mission::Kind>(seed % 3);
  // The braces are evaluated from left to right, so the master is drawn before the party.
  Plan plan{maker.master(kind), mission, seed, maker.team(1)};
  // Only a mission of the kind Single has several waves. The others get one opposing team.
  for (int waves = kind == Master::Mission::Single ? maker.from(1, 3) : 1; waves > 0; --waves)
    plan.waves.push_back(maker.team(0));
  plan.meddles = true;
  return plan;
}

}  // namespace simulator
