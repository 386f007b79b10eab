#pragma once
#include <cstdint>

// What the kinds of effects, teams and filters in tables/ids/Skills.h mean. The rules never ask for a kind by
// name where its family, value and measure will do.
//
//   effectKind(eEffectID_Debuff_Power_Percentage)  is  {Change, Power, Percent, bad}
namespace gvg {

// What of a fighter a kind is about: bits, as one kind may be about several.
using Aspects = std::uint64_t;
struct Aspect {
  enum : Aspects {
    Technique = 1ull << 0,  // the six values, in the order of `SBasicStatus`
    Toughness = 1ull << 1,
    Power = 1ull << 2,
    Speed = 1ull << 3,
    Sense = 1ull << 4,
    Mental = 1ull << 5,
    MaxHP = 1ull << 6,
    MaxAura = 1ull << 7,
    Charge = 1ull << 8,
    Cost = 1ull << 9,
    AttackDelay = 1ull << 10,
    SkillDelay = 1ull << 11,
    Healing = 1ull << 12,
    AuraHealing = 1ull << 13,
    AttackDamage = 1ull << 14,
    SkillDamage = 1ull << 15,
    Poison = 1ull << 16,  // the ten ailments, in the order of their kinds
    Curse = 1ull << 17,
    Sleep = 1ull << 18,
    Paralysis = 1ull << 19,
    Confusion = 1ull << 20,
    Charm = 1ull << 21,
    Darkness = 1ull << 22,
    Weakness = 1ull << 23,
    Seal = 1ull << 24,
    Burn = 1ull << 25,
    Hand = 1ull << 26,  // the attribute of attacks, and of skills
    SkillHand = 1ull << 27,
    TargetPoints = 1ull << 28,
    Spotlight = 1ull << 29,
    Guard = 1ull << 30,
    Double = 1ull << 31,
    Bomb = 1ull << 32,
    CountDown = 1ull << 33,
    HP = 1ull << 34,
    Aura = 1ull << 35,
    Strength = 1ull << 36,  // the battle power
    Weapon = 1ull << 37,
    Armour = 1ull << 38,

    Six = MaxHP - Technique,
    Values = AttackDamage - Technique,
    Damages = AttackDamage | SkillDamage,
    Ailments = Hand - Poison,
    Fuses = Bomb | CountDown,
    Everything = ~0ull,
  };
};

enum Attribute { Stone, Scissors, Paper, Nothing, Own, Advantage, Disadvantage };
constexpr int betterHand = 140, worseHand = 70;  // percent of the damage

// What a strike brings, and guards are against: HP damage has a bit for each attribute.
struct Harm {
  enum : unsigned { HPDamage = 0xF, AuraDamage = 1 << 4, Debuff = 1 << 5, Ailment = 1 << 6 };
};

struct EffectKind {
  enum Family : std::uint8_t {
    Unknown,
    // These happen once.
    Damage,
    DirectDamage,
    Absorption,
    Recovery,
    Distribution,
    Revival,
    Removal,
    Exchange,
    AnyAilment,
    Shortening,
    SettingOff,
    Refill,
    Delay,
    Acceleration,
    Stun,
    Cancellation,
    CommandSwap,
    Shuffle,
    // These last.
    Change,
    Dealt,
    Taken,
    NewHand,
    Aim,
    Ailment,
    Tolerance,
    Spotlight,
    Avoid,
    Counter,
    CounterCommand,
    Barrier,
    Protect,
    Double,
    Fuse,
    Regeneration,
  };
  enum Measure : std::uint8_t {
    Points,
    Percent,     // of the value that it changes
    OfAttack,    // these four are percentages too
    OfStrength,  // of the giver's battle power
    OfCurrent,   // of what the target has
    OfMaximum,   // of what the target can have
    OfOwnMaximum,
    PerTurn,
    UpTo,  // from 1 to so many points, by chance
  };
  // The command with which a target's changes places, where `scope` is no command type.
  enum Partner : unsigned { OtherTeam = 8, First, ByAttribute };

  Family family = Unknown;
  Aspects value = 0;
  Measure measure = Points;
  int sign = 0;  // 1 good or up, -1 bad or down; for removals and exchanges the side they take, 0 both
  // Dealt, Taken: a bit for each attribute. NewHand: the attribute. Guards: `Harm`. Double: a bit for each
  // command type. CommandSwap: a command type, or a `Partner` (plus the attribute).
  unsigned scope = 0;

  bool lasts() const { return family >= Change; }
  bool isDamage() const { return family >= Damage && family <= Absorption; }
  bool isAbout(Aspects aspects, int side) const { return (value & aspects) && (!side || side == sign); }
};

struct TeamKind {
  enum Side : std::uint8_t { Unknown, Nobody, Red, Blue, Friends, Foes, Both, Self } side = Unknown;
  bool living = true, fallen = true, support = false;
};

struct FilterKind {
  enum Family : std::uint8_t {
    Unknown,
    // These keep those of whom something is true.
    All,
    Self,
    Row,
    OfAttribute,
    OfType,
    Alive,
    Affected,
    Level,
    LevelAbove,
    Turn,
    TurnAbove,
    // These choose so many.
    Random,
    Ranked,
    Needy,
    Attack,
    // These go from fighters to their commands, and back.
    NextCommands,
    RandomCommand,
    Commands,
    Owners,
  };
  Family family = Unknown;
  Aspects value = 0;
  int sign = 0;  // Ranked: 1 the most, -1 the least. Affected: by something good, bad, or 0 either.
  // A row or attribute; how many are chosen (0: all); for Affected by a new hand, its attribute plus 1.
  int number = 0;
  unsigned types = ~0u;  // of commands, a bit for each
  bool negated = false;
};

// Of the family or side `Unknown` for a number that the rules can't play.
const EffectKind& effectKind(int id);
const TeamKind& teamKind(int id);
const FilterKind& filterKind(int id);

}  // namespace gvg
