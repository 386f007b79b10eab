/*
 * Estimates the highest HP damage that one blow of the party can do to a foe in a mission.
 * strongestIn gathers the largest amount of each kind of effect from the skill sets, underAll puts
 * the fitting ones on copies of the fighters, and blowsOf lists what a party member may strike
 * with. mostDamage then tries these blows on the foes and keeps the highest result.
 */
#include "gvg/MostDamage.h"

#include <map>

#include "gvg/rules/Strike.h"
#include "tables/ids/Skills.h"

namespace gvg {
namespace {

using K = EffectKind;
using Kinds = Table::eM_EffectEEffectID;
using Amounts = std::map<int, int>;  // by kind

// The strongest of each kind of effect that the mission can know: all but the weather of others.
Amounts strongestIn(const Master& master, int mission) {
  const int weather = master.missions[mission].weather;
  const auto isElsewhere = [&](int set) {
    // A weather is the id of a skill set. Left out is a set that is some mission's weather but not
    // this one's; a set that is nobody's weather stays in.
    return set != weather && std::ranges::any_of(master.missions.rows,
                                                 [&](const auto& row) { return row.second.weather == set; });
  };
  Amounts amounts;
  for (const auto& [id, set] : master.skillSets.rows)
    if (!isElsewhere(id))
      for (const Master::Line& line : set)
        for (const Effect& effect : line.effects)
          amounts[effect.kind] = std::max(amounts[effect.kind], effect.amount);
  return amounts;
}

// As if all of that lasted at once: for the one who strikes (1) what is good, for the target (-1) what is
// bad. Both have as much HP as they can, since some skills take a share of it.
Fighter underAll(const Amounts& amounts, Fighter fighter, int sign) {
  SBattleParam& p = fighter.param;
  p.effects = {}, p.position = 0;
  const auto add = [&](int kind, int amount) {
    p.effects.m_effects[p.effects.m_nSize++] = {.m_eEffectID = kind, .m_param = {amount}};
  };
  for (const auto& [id, amount] : amounts) {
    const K& kind = effectKind(id);
    // More maximum HP goes to both sides, even to the target, which otherwise gets only what is
    // bad for it.
    if (kind.family == K::Change && kind.sign == (kind.value == Aspect::MaxHP ? 1 : sign)) add(id, amount);
    if (kind.family == (sign > 0 ? K::Dealt : K::Taken) && kind.sign == sign) add(id, amount);
  }
  if (sign > 0) add(Kinds::eEffectID_Change_Advantage, 0), add(Kinds::eEffectID_Change_Skill_Advantage, 0);
  // Reads the effects just added, so it has to come after them. With 30 percent more, 10,000 HP
  // become 13,000, and the pool is full.
  p.bs.hp = p.bs_max.hp = bonus(fighter, {K::Change, Aspect::MaxHP}).on(p.bs_max.hp);
  return fighter;
}

std::vector<Effect> blowsOf(const Master& master, const Amounts& amounts, const SBattleParam& fighter) {
  std::vector<Effect> blows;
  const auto add = [&](const SCommandInfo& command) {
    for (const int set : command.efficacy_id)
      for (const Master::Line& line : master.skillSets[set])
        std::ranges::copy_if(line.effects, std::back_inserter(blows), [](const Effect& effect) {
          return effectKind(effect.kind).isDamage() && effectKind(effect.kind).value == Aspect::HP;
        });
  };
  add(fighter.attackCmd), add(fighter.specialCardCmd);
  std::ranges::for_each(fighter.skillCmds, add);
  // Each party member gets a blow for every kind of counter in the tables, whether it owns one or
  // not, at the strongest amount found.
  for (const auto& [id, amount] : amounts)
    if (effectKind(id).family == K::Counter || effectKind(id).family == K::CounterCommand)
      blows.push_back({Kinds::eEffectID_HPDamage_Attack_Percentage, Own, 0, 1, amount});
  return blows;
}

}  // namespace

int mostDamage(const Master& master, int mission, std::span<const Fighter> party,
               std::span<const Fighter> foes) {
  constexpr int turnsOfAContinue = 10;
  const Amounts amounts = strongestIn(master, mission);
  const auto battle = std::make_unique<SBattleContext>();
  // A mission of 30 turns is reckoned as at turn 40.
  battle->turn = master.missions[mission].turns + turnsOfAContinue;
  std::vector<Fighter> targets;
  for (const Fighter& foe : foes) targets.push_back(underAll(amounts, foe, -1));

  Wide most = 0;
  for (const Fighter& one : party) {
    const Fighter actor = underAll(amounts, one, 1);
    for (const Effect& blow : blowsOf(master, amounts, one.param))
      for (const Fighter& target : targets)
        for (const auto kind : {Deed::Attack, Deed::Skill}) {
          const Deed deed{actor, kind};
          const bool varies = effectKind(blow.kind).measure == K::OfAttack;
          // reckon is given no dice, so the top of the spread is put on here: 1000 points measured
          // by attack become 1600, others stay 1000.
          most =
              std::max(most, Wide{reckon(*battle, {deed, target}, blow).points} * (varies ? 160 : 100) / 100);
        }
  }
  return bounded(most);
}

}  // namespace gvg
