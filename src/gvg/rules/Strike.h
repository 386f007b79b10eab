#pragma once
#include "gvg/Statuses.h"
#include "gvg/rules/Play.h"
#include "gvg/rules/Targets.h"

// What the files of the effects' families share.
namespace gvg {

using Effect = Master::Effect;

// Somebody's command, or passives, at work.
struct Deed {
  const Fighter& actor;
  enum Kind { Attack, Skill, Other, Passive } kind;  // `Other`: cards and counters
  bool isLong = false;
  int command = 0;  // its id

  Aspects damage() const { return kind == Attack ? Aspect::AttackDamage : Aspect::SkillDamage; }
};
Deed deedOf(const Master& master, const Fighter& actor, const SBattleCommand& command);

// One strike of a line at one of its targets.
struct Strike {
  const Deed& deed;
  const Fighter& target;
  int command = 0;           // the target's, where the line aims at commands
  int index = 0, among = 1;  // of the line's targets
};
// Its effects from left to right, with the misses, guards and counters on the way.
void strike(Play& play, const Strike& strike, const Master::Line& line);

// One function for each family. False when nothing came of it.
bool damage(Play& play, const Strike& strike, const Effect& effect);
bool recover(Play& play, const Strike& strike, const Effect& effect);
bool bestow(Play& play, const Strike& strike, const Effect& effect);  // all that lasts
bool takeAway(Play& play, const Strike& strike, const Effect& effect);
bool exchange(Play& play, const Strike& strike, const Effect& effect);
bool hasten(Play& play, const Strike& strike, const Effect& effect);  // bombs and countdowns
bool refill(Play& play, const Strike& strike, const Effect& effect);
bool moveCommand(Play& play, const Strike& strike, const Effect& effect);
bool shuffle(Play& play, const Strike& strike, const Effect& effect);

// Amounts, before chance has a say.
int measure(const SBattleContext& battle, const Strike& strike, const Effect& effect);
struct Reckoning {
  int points = 0;
  Attribute attribute = Nothing;
  enum Edge { Even, Good, Poor } edge = Even;
};
Reckoning reckon(const SBattleContext& battle, const Strike& strike, const Effect& effect);
Attribute attributeOf(const Strike& strike, const Effect& effect);  // one of the four
// What of an effect guards can be against.
unsigned harmOf(const Strike& strike, const Effect& effect);

// A loss of HP with all that follows from it, up to the fall.
struct Wound {
  const Fighter* giver;  // null when it has left the battle
  Reckoning amount;
  Deed::Kind cause = Deed::Other;
  EAvatarAction shown = EAvatarAction::eEffect_HPDamage;
  int message = Message::eBtlLog_Msg_Damage_HP;
  bool isStrike = true, isCritical = false;
};
void wound(Play& play, const Fighter& victim, const Wound& wound, int spared = 0);  // a command that stays
void revive(Play& play, const Fighter& fighter, const Fighter& giver, int hp);
// Sets off those of a fighter's bombs and countdowns that have at most so many turns left.
bool setOff(Play& play, const Fighter& fighter, int within, int morePoints = 0, int spared = 0);
bool shiftCommand(Play& play, SBattleCommand command, Wide turns);
const SBattleCommand* nextCommand(const SBattleContext& battle, const Fighter& owner, int other_than);

// An effect has worked once, or all that count of a sort have: those that work only so often are used up.
void wear(Play& play, const Fighter& fighter, const SEffect& effect);
void wearAll(Play& play, const Fighter& fighter, Sort sort);

}  // namespace gvg
