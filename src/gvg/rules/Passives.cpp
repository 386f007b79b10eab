#include "gvg/rules/Strike.h"
#include "gvg/rules/Turn.h"

namespace gvg {
namespace {

void applySet(Play& play, const Fighter& actor, int set, auto reaches) {
  const Deed deed{actor, Deed::Passive};
  for (const Master::Line& line : play.master.skillSets[set]) {
    Targets targets = Aim{play.battle, play.battle.commands(), actor, 0, 0, &play.dice, true}.find(line);
    targets.keep([&](const Target& target) { return reaches(*target.fighter); });
    for (int round = 0; round < line.strikes; ++round)
      for (int i = 0; i < targets.size(); ++i)
        strike(play, {deed, *targets[i].fighter, targets[i].command, i, targets.size()}, line);
  }
}

}  // namespace

void applyPassives(Play& play, int team) {
  const auto all = play.battle.fighters();
  if (all.empty()) return;
  auto isNew = [&](const Fighter& fighter) { return team != 1 - fighter.team(); };
  for (const Fighter& fighter : all) {
    if (!isNew(fighter)) continue;
    auto apply = [&](int set) { applySet(play, fighter, set, [](const Fighter&) { return true; }); };
    // The sets of the two weapons are their attacks.
    for (int i = 0; const int set : fighter.param.equip_efficacy_id)
      if (i++ % 5) apply(set);
    for (const int set : fighter.param.skill_block_efficacy_id) apply(set);
    const SGuildParam& post = fighter.guild;
    for (const int set : {post.lv1_efficacy_id, post.lv2_efficacy_id, post.lv3_efficacy_id,
                          post.lv4_efficacy_id, post.lv5_efficacy_id})
      apply(set);
  }
  // The weather sees friends and foes as the player does.
  const auto blue = std::ranges::find(all, 1, &Fighter::team);
  applySet(play, blue == all.end() ? all[0] : *blue, play.master.missions[play.battle.mis].weather, isNew);
  play.writeFigures();
}

}  // namespace gvg
