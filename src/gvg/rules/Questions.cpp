/*
 * Answers questions about a battle without changing it: one fighter's state and commands, the
 * fighters that a command reaches, and the warnings to show with it. The answers about reach share
 * one walk, forEachTarget, which goes from a command to its owner, then through its lines to the
 * targets of each. The callers differ in what they gather on the way: a list without duplicates,
 * sums and flags, or a single mark. Terms and aim come from the View.
 */
#include "gvg/rules/Commands.h"
#include "gvg/rules/Strike.h"
#include "tables/ids/Skills.h"

// What the screen asks: how a fighter stands, and whom a command would reach.
namespace gvg {
namespace {

using K = EffectKind;
using Id = Table::eM_EffectEEffectID;

// Serves groups without a command of their own, such as the change of position. A command is
// enabled exactly when no reason speaks against it.
template <class Group>
void describeCommand(const View& view, const Fighter& fighter, EBattleCommandID id, Group& group) {
  const Terms terms = view.terms(fighter, id);
  group.Enable = terms.reasons == 0, group.Reason = terms.reasons;
  group.turn = terms.delay, group.aura = terms.cost, group.remain = group.usage_count = terms.uses;
}

// The shorter overload has to run first: it sets usage_count to the uses in the terms, which the
// known command's own count then replaces, while `remain` keeps the former.
template <class Group>
void describeCommand(const View& view, const Fighter& fighter, EBattleCommandID id, const SCommandInfo& known,
                     Group& group) {
  describeCommand(view, fighter, id, group);
  group.commandID = known.cmd_id, group.usage_count = known.usage_count;
  group.commandType = static_cast<decltype(group.commandType)>(known.cmd_type);
}

// Appends at buffer_size, so the caller must have reset `info`. The id and its turns share one
// index, which moves on only with the second write.
void listEffects(const View& view, const Fighter& fighter, SBattleClientInfo& info) {
  for (const SEffect& effect : fighter.effects()) {
    if (!effect.m_eEffectID || !counts(fighter, effect)) continue;
    const EffectKind& kind = kindOf(effect);
    // Regeneration is shown under one of two ids, for HP or for aura, whatever the effect's own id
    // is.
    info.buffers[info.buffer_size] = kind.family != K::Regeneration ? effect.m_eEffectID
                                     : kind.value == Aspect::HP
                                         ? int{Id::eEffectID_HPRecover_Regenerate_Qel_Percentage}
                                         : int{Id::eEffectID_AuraRecover_Regenerate_Qel_Percentage};
    // An end of 0 means that there is none, and gives -1. An end of 12 after 9 turns played gives
    // 3, and one already past gives 0.
    info.param0[info.buffer_size++] =
        effect.end() ? std::max(0, effect.end() - turnsPlayed(view.battle)) : -1;
  }
}

// Calls the function for each line of a command and each of its targets.
void forEachTarget(const View& view, const SBattleCommand& command, auto function) {
  // A command whose owner isn't in the battle, or doesn't know it, reaches nobody.
  const Fighter* actor = view.battle.find(command.avatar_id);
  const SCommandInfo* info = actor ? infoOf(*actor, command.cmd_id) : nullptr;
  if (!info) return;
  // A change of position has no lines to search. The fighter it names is passed with an empty
  // line, so callers see whom it reaches but find no effects.
  if (meaningOf(command.cmd_id).kind == CommandMeaning::ePositionChange) {
    if (const Fighter* named = view.battle.find(command.tgt))
      function(Master::Line{}, Target{named, 0, ETargetReason::eTargeted});
    return;
  }
  // A fighter reached by several lines is passed once for each of them, so callers that want it
  // once must see to that themselves.
  forEachLine(view.master, *info, [&](const Master::Line& line) {
    for (const Target& target : view.aim(*actor, command).find(line)) function(line, target);
  });
}

// None has to stay zero, as hintOf also uses a danger as a plain yes or no.
enum Danger { None, Red, Purple, Blue };

Danger dangerOf(const Effect& effect) {
  const EffectKind& kind = effectKind(effect.kind);
  if (kind.sign >= 0 || kind.family == K::Removal || kind.family == K::Exchange || kind.family == K::Aim)
    return None;
  // The order decides: a kind that touches both HP and ailments is red.
  if (kind.value & (Aspect::HP | Aspect::Fuses)) return Red;
  return kind.value & Aspect::Ailments ? Purple : Blue;
}

}  // namespace

void describe(const View& view, const Fighter& fighter, SBattleClientInfo& info) {
  const SBattleParam& p = fighter.param;
  const Fighter* live = view.live.find(fighter.id());
  // The switches for auto mode and online come from the live battle where the fighter is found
  // there, and otherwise from its own state.
  const SBattleParam& switches = live ? live->param : p;
  auto value = [&](Aspects which) { return valueOf(fighter, which); };
  const Attribute hand = handOf(fighter);
  // This assignment also clears every field that it doesn't name, among them the number of
  // buffers, so commands and effects must be filled in after it.
  info = {.avatar_id = p.avatar_id,
          .user_id = p.user_id,
          .open_range = fighter.open_range,
          .btl_type = p.btl_type,
          .name = p.config.name,
          .level = p.level,
          .btl_power = p.btl_pow,
          .HP = p.bs.hp,
          .maxHP = p.bs_max.hp,
          .aura = view.auraOf(fighter),
          .maxAura = p.bs_max.op,
          .autoMode = switches.isAutoMode,
          .online = switches.isOnline,
          .attackAttribute = hand <= Nothing ? hand : bounded(p.attackAttr, Stone, Nothing),
          .position = p.position,
          .charge_mop = value(Aspect::Charge),
          .tec = value(Aspect::Technique),
          .tou = value(Aspect::Toughness),
          .pow = value(Aspect::Power),
          .spd = value(Aspect::Speed),
          .sen = value(Aspect::Sense),
          .men = value(Aspect::Mental),
          .tgt_pts = value(Aspect::TargetPoints),
          .team_id = p.team_id,
          .leader_role_type = fighter.guild.leader_role_type};

  using enum EBattleCommandID;
  describeCommand(view, fighter, eNormalAttack, p.attackCmd, info.attackCommand);
  describeCommand(view, fighter, eSpecialCard, p.specialCardCmd, info.skillCardCommand);
  describeCommand(view, fighter, ePositionChange, info.positionChangeCommand);
  info.skillCommandSize = std::min(p.skillCmdSize, 3);
  // All three places are filled, even those beyond skillCommandSize.
  for (int i = 0; i < 3; ++i) {
    describeCommand(view, fighter, skillCommand(i), p.skillCmds[i], info.skillCommand[i]);
    info.skillCommand[i].in_chip_id = p.skillCmds[i].qel_inchip_id;
  }
  listEffects(view, fighter, info);
}

// The first reason found for a fighter stays, and fighters already in the list aren't added again.
void listTargets(const View& view, const SBattleCommand& command, std::vector<SSelectedAvatar>& list) {
  forEachTarget(view, command, [&](const Master::Line&, const Target& target) {
    if (!std::ranges::count(list, target.fighter->id(), &SSelectedAvatar::avatar_id))
      list.push_back({target.fighter->id(), target.reason});
  });
}

// The command's owner must be in view.battle, as it is needed for the deed before any target is
// looked for.
SCommandDisplayInfo hintOf(const View& view, const SBattleCommand& command, const Fighter& viewer) {
  SCommandDisplayInfo hint{
      .targetAvatarID = viewer.id(), .nID = command.id, .isOwner = command.avatar_id == viewer.id()};
  const Deed deed = deedOf(view.master, *view.battle.find(command.avatar_id), command);
  forEachTarget(view, command, [&](const Master::Line& line, const Target& target) {
    // Sides are seen from the viewer, not from the command's owner, and the colours tell only of
    // harm to the viewer's foes.
    const bool foe = areFoes(*target.fighter, viewer);
    (foe ? hint.isEnemyInclude : hint.isAllyInclude) = 1;
    for (const Effect& effect : line.effects) {
      const Danger danger = foe ? dangerOf(effect) : None;
      hint.isEnemyNegative_Red |= danger == Red;
      hint.isEnemyNegative_Purple |= danger == Purple;
      hint.isEnemyNegative_Blue |= danger == Blue;
      // What chance may or may not strike is not counted on.
      const EffectKind& kind = effectKind(effect.kind);
      // The total runs over all targets, friend or foe: 3 strikes of 200 points at 2 targets add
      // 1200. The product is taken as Wide and bounded before it goes back into the hint.
      if (kind.isDamage() && kind.value == Aspect::HP && target.reason != ETargetReason::eRandom)
        hint.nTotalDamage =
            bounded(hint.nTotalDamage +
                    Wide{line.strikes} * reckon(view.battle, {deed, *target.fighter}, effect).points);
    }
  });
  return hint;
}

SAvatarDisplayInfo hintOf(const View& view, const Fighter& fighter, std::int64_t viewer) {
  SAvatarDisplayInfo hint{fighter.id(), viewer};
  for (const SBattleCommand& command : view.commands()) {
    if (command.avatar_id != fighter.id()) continue;
    hint.eThreatAuraEffect |= meaningOf(command.cmd_id).kind == CommandMeaning::eSkill;
    forEachTarget(view, command, [&](const Master::Line& line, const Target& target) {
      // The mark needs a line that both reaches the viewer and has a harmful effect. Its colour
      // doesn't matter.
      hint.isExclamationMark |= target.fighter->id() == viewer && std::ranges::any_of(line.effects, dangerOf);
    });
  }
  return hint;
}

}  // namespace gvg
