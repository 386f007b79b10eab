#pragma once
#include "gvg/Setup.h"
#include "gvg/SkillKinds.h"

// What a fighter is like just now, with all that lasts on it.
namespace gvg {

using Fighter = SBattleAvatar;
using Wide = std::int64_t;  // numbers from contexts are multiplied in this, then `bounded`

constexpr int mostPoints = 9'999'999;
constexpr int bounded(Wide number, int least = 0, int most = mostPoints) {
  return static_cast<int>(std::clamp<Wide>(number, least, most));
}

// The engine's words in `SBattleParam::work` and `SBattleResult::work`.
enum FighterWord {
  ExtraHP,
  ExtraAura,
  ReadyAt,
  FighterWords
};  // what effects add to the maxima; the wait's end
enum BattleWord { TurnsSetBack, SomebodyFell };

// Effects and statistics go by this, as a continue sets the turn back.
inline int turnsPlayed(const SBattleContext& battle) { return battle.turn + battle.res.work[TurnsSetBack]; }
inline bool areFoes(const Fighter& a, const Fighter& b) { return a.team() != b.team(); }
inline bool fights(const Fighter& fighter) { return fighter.isAlive() && !fighter.isSupport(); }
inline const EffectKind& kindOf(const SEffect& effect) { return effectKind(effect.m_eEffectID); }

// The effects of a family on some aspects; with a scope, only those that share a bit with it.
struct Sort {
  EffectKind::Family family;
  Aspects value = Aspect::Everything;
  unsigned scope = 0;
  bool has(const SEffect& effect) const;
};

// Of several of one kind only the strongest counts.
bool counts(const Fighter& fighter, const SEffect& effect);
const SEffect* strongest(const Fighter& fighter, Sort sort);  // null when there is none
inline const SEffect* ailment(const Fighter& fighter, Aspects which) {
  return strongest(fighter, {EffectKind::Ailment, which});
}

// What the effects of a sort come to, good ones above zero.
struct Bonus {
  Wide points = 0, percent = 0;
  // Percentages never take more than nine tenths.
  int on(Wide base) const { return bounded(base * (100 + bounded(percent, -90, 100'000)) / 100 + points); }
  int off(Wide base) const { return Bonus{-points, -percent}.on(base); }
};
Bonus bonus(const Fighter& fighter, Sort sort);

// One of the six values, a pool or its maximum, the charge, the target points, or what filters rank by.
int valueOf(const Fighter& fighter, Aspects value);
int maximumOf(const Fighter& fighter, Aspects pool);
// The fighter's own attribute, or that of its skills; `Own` where nothing changes those.
Attribute handOf(const Fighter& fighter, Aspects which = Aspect::Hand);

}  // namespace gvg
