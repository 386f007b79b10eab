/*
 * Applies the effects that nobody has to command: those of equipment, skill blocks, guild posts
 * and the weather. Each set is gone through line by line, and applyLine finds the targets of a
 * line and strikes them. applyPassives leaves out the weather lines that name a turn;
 * changeWeather applies just those, to everybody.
 */
#include "gvg/rules/Strike.h"
#include "gvg/rules/Turn.h"

namespace gvg {
namespace {

void applyLine(Play& play, const Fighter& actor, const Master::Line& line, auto reaches) {
  const Deed deed{actor, Deed::Passive};
  Targets targets = Aim{play.battle, play.battle.commands(), actor, 0, 0, &play.dice, true}.find(line);
  // Targets are found once, before the first round, so all rounds strike the same ones. The number
  // passed to strike is what this filter leaves.
  targets.keep([&](const Target& target) { return reaches(*target.fighter); });
  for (int round = 0; round < line.strikes; ++round)
    for (int i = 0; i < targets.size(); ++i)
      strike(play, {deed, *targets[i].fighter, targets[i].command, i, targets.size()}, line);
}

bool isAnybody(const Fighter&) { return true; }

bool namesTurn(const Master::Line& line) {
  return std::ranges::any_of(line.filters, [](const Master::Filter& filter) {
    return filterKind(filter.kind).family == FilterKind::Turn;
  });
}

// The lines that name a turn, or all others. The weather sees friends and foes as the player does.
void applyWeather(Play& play, bool byTurn, auto reaches) {
  const auto all = play.battle.fighters();
  if (all.empty()) return;
  const auto blue = std::ranges::find(all, 1, &Fighter::team);
  const Fighter& viewer = blue == all.end() ? all[0] : *blue;
  play.narrate(viewer, false);
  for (const Master::Line& line : play.master.skillSets[play.master.missions[play.battle.mis].weather])
    if (namesTurn(line) == byTurn) applyLine(play, viewer, line, reaches);
}

}  // namespace

void applyPassives(Play& play, int team) {
  // With team 0 only the fighters of team 0 are new, with 1 only those of team 1, and with another
  // number, such as -1, all are.
  auto isNew = [&](const Fighter& fighter) { return team != 1 - fighter.team(); };
  for (const Fighter& fighter : play.battle.fighters()) {
    if (!isNew(fighter)) continue;
    auto apply = [&](int set) {
      for (const Master::Line& line : play.master.skillSets[set]) applyLine(play, fighter, line, isAnybody);
    };
    // The sets of the two weapons are their attacks.
    for (int i = 0; const int set : fighter.param.equip_efficacy_id)
      if (i++ % 5) apply(set);
    for (const int set : fighter.param.skill_block_efficacy_id) apply(set);
    const SGuildParam& post = fighter.guild;
    for (const int set : {post.lv1_efficacy_id, post.lv2_efficacy_id, post.lv3_efficacy_id,
                          post.lv4_efficacy_id, post.lv5_efficacy_id})
      apply(set);
  }
  // The sets above may reach anybody, but this weather reaches only the new.
  applyWeather(play, false, isNew);
  play.writeFigures();
}

void changeWeather(Play& play) { applyWeather(play, true, isAnybody); }

}  // namespace gvg
