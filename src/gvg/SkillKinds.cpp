/*
 * Maps the ids of effects, teams and filters to what they mean, through three tables built at
 * compile time. The constructors of Effects, Teams and Filters write them in runs through the
 * cursor `next`, so the order of the loops within a run is the order of the ids, and a kind added
 * or left out shifts those behind it up to the next `at`. Entries that no run reaches keep the
 * family or side Unknown. The lookup functions at the end hand out references into these tables,
 * which last as long as the program.
 */
#include "gvg/SkillKinds.h"

#include <array>
#include <initializer_list>

#include "tables/ids/Skills.h"

namespace gvg {
namespace {

template <class T>
using Each = std::initializer_list<T>;

// The kinds of a family stand side by side, so a table is written in runs: `at` a kind, then `add` after
// `add`.
template <class Kind, int Size>
struct Kinds {
  std::array<Kind, Size> all{};
  // Where the next `add` writes. It starts at 0, so Teams and Filters begin at id 0 without an
  // `at`.
  int next = 0;

  constexpr Kinds& at(unsigned id) { return next = static_cast<int>(id), *this; }
  // A write past Size is no constant expression, so it stops the build. A run that is merely one
  // too long or too short still compiles, and spills into its neighbour or leaves a gap.
  constexpr Kinds& add(const Kind& kind) { return all[next++] = kind, *this; }
  // Negative ids and those from Size on get a kind of default values instead of a read outside the
  // array. It is static, so that it can be returned by reference.
  const Kind& operator[](int id) const {
    static constexpr Kind unknown{};
    return id >= 0 && id < Size ? all[id] : unknown;
  }
};

using A = Aspect;
constexpr int good = 1, bad = -1;
// One bit for each command type: 4 + 8 + 16 + 32 + 64 are the types 2 to 6, and cards are type 7.
constexpr unsigned skillTypes = 0b111'1100, cardType = 1 << 7;
// In the order in which most families have them.
constexpr Each<Aspects> nineValues = {A::MaxHP, A::MaxAura,   A::Charge, A::Power, A::Toughness,
                                      A::Speed, A::Technique, A::Sense,  A::Mental};

struct Effects : Kinds<EffectKind, Table::eM_EffectEEffectID::MAX> {
  using Id = Table::eM_EffectEEffectID;
  using K = EffectKind;

  constexpr Effects() {
    amounts();
    changes(Id::eEffectID_Buff_MaxHP_Fixed, good);
    changes(Id::eEffectID_Debuff_MaxHP_Fixed, bad);
    at(Id::eEffectID_Buff_Recover_HP_Up).add({K::Change, A::Healing, K::Percent, good});
    at(Id::eEffectID_Buff_Recover_Aura_Up).add({K::Change, A::AuraHealing, K::Percent, good});
    byAttribute();
    ailments();
    guards();
    removals();
    commands();
  }

  // Damage and recovery come in five measures, and some in a sixth.
  constexpr void amounts(unsigned first, K::Family family, Aspects pool, K::Measure last, int sign) {
    // With first = n, damage has OfAttack at n and n+1, then Points, OfStrength, PerTurn, and
    // `last` at n+5. Recovery has a single OfAttack, so its `last` is at n+4.
    at(first).add({family, pool, K::OfAttack, sign});
    if (sign == bad) add({family, pool, K::OfAttack, sign});
    for (auto measure : {K::Points, K::OfStrength, K::PerTurn, last}) add({family, pool, measure, sign});
  }
  constexpr void amounts() {
    amounts(Id::eEffectID_HPDamage_Qel_Percentage, K::Damage, A::HP, K::OfCurrent, bad);
    amounts(Id::eEffectID_HPDamage_Direct_Qel_Percentage, K::DirectDamage, A::HP, K::OfCurrent, bad);
    amounts(Id::eEffectID_HPDamage_Absorption_Qel_Percentage, K::Absorption, A::HP, K::OfCurrent, bad);
    at(Id::eEffectID_HPDamage_Random_Fixed).add({K::Damage, A::HP, K::UpTo, bad});
    amounts(Id::eEffectID_AuraDamage_Qel_Percentage, K::Damage, A::Aura, K::OfMaximum, bad);
    amounts(Id::eEffectID_AuraDamage_Absorption_Qel_Percentage, K::Absorption, A::Aura, K::OfMaximum, bad);
    amounts(Id::eEffectID_HPRecover_Qel_Percentage, K::Recovery, A::HP, K::OfMaximum, good);
    amounts(Id::eEffectID_HPRecover_Distribute_Qel_Percentage, K::Distribution, A::HP, K::OfOwnMaximum, good);
    amounts(Id::eEffectID_HPRecover_Regenerate_Qel_Percentage, K::Regeneration, A::HP, K::OfMaximum, good);
    amounts(Id::eEffectID_HPRecover_Revive_Qel_Percentage, K::Revival, A::HP, K::OfMaximum, good);
    amounts(Id::eEffectID_AuraRecover_Qel_Percentage, K::Recovery, A::Aura, K::OfMaximum, good);
    amounts(Id::eEffectID_AuraRecover_Distribute_Qel_Percentage, K::Distribution, A::Aura, K::OfMaximum,
            good);
    amounts(Id::eEffectID_AuraRecover_Regenerate_Qel_Percentage, K::Regeneration, A::Aura, K::OfMaximum,
            good);
  }

  // Writes 24 kinds: the nine values and the six together in Points, the same ten in Percent, then
  // costs and delays. With first = n, Power as the fourth value is n+3 in Points and n+13 in
  // Percent.
  constexpr void changes(unsigned first, int sign) {
    at(first);
    for (auto measure : {K::Points, K::Percent}) {
      for (Aspects value : nineValues) add({K::Change, value, measure, sign});
      add({K::Change, A::Six, measure, sign});
    }
    add({K::Change, A::Cost, K::Points, sign}).add({K::Change, A::Cost, K::Percent, sign});
    add({K::Change, A::AttackDelay, K::Points, sign}).add({K::Change, A::SkillDelay, K::Points, sign});
  }

  // All scopes of attack damage come first, then those of skill damage. A scope holds the bit 1 <<
  // attribute: 1 Stone, 2 Scissors, 4 Paper, 8 Nothing, and 15 for all four. Only the good Taken
  // kinds have the 8 by itself.
  constexpr void byAttribute(K::Family family, K::Measure measure, int sign, Each<unsigned> scopes) {
    for (Aspects value : {A::AttackDamage, A::SkillDamage})
      for (unsigned scope : scopes) add({family, value, measure, sign, scope});
  }
  constexpr void byAttribute() {
    at(Id::eEffectID_Buff_Stone_Fixed);
    for (auto measure : {K::Points, K::Percent}) {
      byAttribute(K::Dealt, measure, good, {1, 2, 4, 15});
      add({K::Dealt, A::Damages, measure, good, 15});
    }
    at(Id::eEffectID_Buff_Def_Stone_Fixed);
    for (auto measure : {K::Points, K::Percent}) byAttribute(K::Taken, measure, good, {1, 2, 4, 8, 15});
    at(Id::eEffectID_Debuff_Def_Stone_Fixed);
    for (auto measure : {K::Points, K::Percent}) byAttribute(K::Taken, measure, bad, {1, 2, 4, 15});

    // Here the scope is the attribute's number and not a bit: Stone 0, Scissors 1, Paper 2,
    // Nothing 3, Advantage 5. Status::Cause::covers() compares it with its `hand` in that form.
    at(Id::eEffectID_Change_Stone);
    for (Aspects value : {A::Hand, A::SkillHand})
      for (unsigned hand : {Stone, Scissors, Paper, Nothing, Advantage})
        add({K::NewHand, value, K::Points, good, hand});
    for (auto measure : {K::Points, K::OfStrength})
      for (int sign : {1, -1}) add({K::Aim, A::TargetPoints, measure, sign});
  }

  constexpr void ailments() {
    at(Id::eEffectID_AddStatus_DeadlyPoison);
    for (int i = 0; i < 10; ++i) add({K::Ailment, A::Poison << i, K::Percent, bad});
    add({K::AnyAilment, A::Ailments, K::Percent, bad});
    for (int i = 0; i < 10; ++i) add({K::Tolerance, A::Poison << i, K::Percent, good});
    add({K::Tolerance, A::Ailments, K::Percent, good});
    at(Id::eEffectID_CountDown_AddBomb).add({K::Fuse, A::Bomb, K::Points, bad});
    add({K::Fuse, A::CountDown, K::OfMaximum, bad});
    add({K::Shortening, A::Fuses, K::Points, bad}).add({K::SettingOff, A::Fuses, K::Points, bad});
  }

  constexpr void guards() {
    // The first four are HP damage of one attribute, the fifth is HP damage of any. The ranges
    // below exclude their end: 0 to 8 takes the whole list, 0 to 6 leaves out debuffs and
    // ailments, 4 to 6 is HP and aura damage as a whole.
    constexpr unsigned harms[] = {1, 2, 4, 8, Harm::HPDamage, Harm::AuraDamage, Harm::Debuff, Harm::Ailment};
    auto guard = [&](K::Family family, int from, int to) {
      for (int i = from; i < to; ++i) add({family, A::Guard, K::Points, good, harms[i]});
    };
    at(Id::eEffectID_AddStatus_Spotlight).add({K::Spotlight, A::Spotlight, K::Points, good});
    for (auto family : {K::Avoid, K::Counter, K::CounterCommand}) guard(family, 0, 8);
    guard(K::Barrier, 0, 6);
    guard(K::Protect, 4, 6);
    for (unsigned types : {1u << 1, 1u << 2, 1u << 3, 1u << 4, 1u << 5, 1u << 6, skillTypes, 0xFEu})
      add({K::Double, A::Double, K::Points, good, types});
  }

  constexpr void removals() {
    auto remove = [&](int side, Each<Aspects> values) {
      for (Aspects value : values) add({K::Removal, value, K::Points, side});
    };
    at(Id::eEffectID_StatusRecover_MaxHP);
    remove(bad, nineValues);
    // These ids have the ailments in another order than the bits of Aspect, Weakness before Sleep,
    // so they are written out and not shifted as in ailments().
    remove(bad, {A::Values, A::AttackDamage, A::SkillDamage, A::Poison, A::Curse, A::Weakness, A::Sleep,
                 A::Paralysis, A::Confusion, A::Charm, A::Darkness, A::Seal, A::Burn});
    remove(0, {A::Guard});
    remove(bad, {A::Values | A::Damages | A::Ailments | A::Fuses});
    at(Id::eEffectID_StatusReset_MaxHP);
    remove(0, nineValues);
    remove(0, {A::Values, A::AttackDamage, A::SkillDamage, A::Damages, A::Spotlight, A::Guard, A::Double,
               A::Bomb, A::CountDown, A::Everything});

    at(Id::eEffectID_Swap_Buff);
    for (int side : {good, bad}) add({K::Exchange, A::Values | A::Damages, K::Points, side});
    add({K::Exchange, A::Hand | A::SkillHand | A::TargetPoints})
        .add({K::Exchange, A::Ailments, K::Points, bad});
    for (Aspects value : {A::Spotlight, A::Guard, A::Double, A::Everything}) add({K::Exchange, value});
  }

  constexpr void commands() {
    at(Id::eEffectID_Command_Delay_Fixed);
    // Commands are no aspect of a fighter, so `value` stays 0 and isAbout() is false for all these
    // kinds.
    for (auto [family, sign] : {std::pair{K::Delay, bad}, {K::Acceleration, good}, {K::Stun, bad}})
      for (auto measure : {K::Points, K::PerTurn}) add({family, 0, measure, sign});
    add({K::Cancellation, 0, K::Points, bad});
    // Partners start at 8, above the command types, which go up to 7 for cards. ByAttribute is 10,
    // so 10, 11 and 12 mean Stone, Scissors and Paper.
    for (unsigned partner : Each<unsigned>{K::OtherTeam, K::ByAttribute, K::ByAttribute + 1,
                                           K::ByAttribute + 2, K::First, 1, 2, 3, 4, 5})
      add({K::CommandSwap, 0, K::Points, 0, partner});
    at(Id::eEffectID_Special_CommandOrderShuffle).add({K::Shuffle});
    at(Id::eEffectID_Special_RecoverSkillRemain).add({K::Refill, 0, K::Points, good});
  }
};

struct Teams : Kinds<TeamKind, Table::eM_TeamTargetESkillTargetTeam::MAX> {
  using K = TeamKind;

  // Sides change fastest, then living and fallen, then support. Id 0 is Nobody and the loops fill
  // 1 to 30: id 8 is 1 + 5 + 2, the living Friends without support. The two Self kinds are 31 and
  // 32.
  constexpr Teams() {
    add({K::Nobody});
    for (bool support : {false, true})
      for (auto [living, fallen] : {std::pair{true, true}, {true, false}, {false, true}})
        for (auto side : {K::Red, K::Blue, K::Friends, K::Foes, K::Both})
          add({side, living, fallen, support});
    add({K::Self, true, false, true}).add({K::Self, false, true, true});
  }
};

struct Filters : Kinds<FilterKind, Table::eM_TargetFilterESkillTarget::MAX> {
  using Id = Table::eM_TargetFilterESkillTarget;
  using K = FilterKind;

  constexpr Filters() {
    bothWays({K::All}).bothWays({K::Self});
    at(Id::eSkillTarget_RegionAll).add({K::All}).add({K::Row, 0, 0, 0}).add({K::Row, 0, 0, 1});
    at(Id::eSkillTarget_AttackAttribute_Stone);
    for (bool negated : {false, true})
      for (int hand : {Stone, Scissors, Paper, Nothing}) add({K::OfAttribute, 0, 0, hand, 0, negated});
    bothWays({K::OfType});
    // The opposite has the lower id here, so bothWays() would swap the two.
    add({.family = K::Alive, .negated = true}).add({K::Alive});
    at(Id::eSkillTarget_Level);
    for (auto family : {K::Level, K::LevelAbove, K::Turn, K::TurnAbove}) bothWays({family});
    choices();
    affected();
    commands();
  }

  // A kind, and the next one as its opposite.
  constexpr Filters& bothWays(K kind) {
    add(kind);
    kind.negated = true;
    add(kind);
    return *this;
  }

  // The count changes fastest: with first = n, Needy has HP for one to three targets at n to n+2,
  // and Aura at n+3 to n+5.
  constexpr void choices(unsigned first, K::Family family, Each<Aspects> values, int most) {
    at(first);
    for (Aspects value : values)
      for (int count = 1; count <= most; ++count) add({family, value, 0, count});
  }
  constexpr void choices() {
    choices(Id::eSkillTarget_Random1, K::Random, {0}, 3);
    choices(Id::eSkillTarget_Recover_HP1, K::Needy, {A::HP, A::Aura}, 3);
    choices(Id::eSkillTarget_Attack_HP1, K::Attack, {A::HP, A::Aura}, 4);
    at(Id::eSkillTarget_Param_High_HP);
    for (int sign : {1, -1})
      for (Aspects value :
           {A::HP, A::Aura, A::Technique, A::Toughness, A::Power, A::Speed, A::Sense, A::Mental, A::Strength,
            A::Weapon, A::Armour, A::MaxHP, A::MaxAura, A::TargetPoints})
        add({K::Ranked, value, sign, 1});
  }

  constexpr void affected() {
    at(Id::eSkillTarget_AvatarStatus_Buff_MaxHP);
    for (int sign : {good, bad}) {
      for (Aspects value : nineValues) add({K::Affected, value, sign});
      add({K::Affected, A::Values | A::Damages, sign});
    }
    for (Aspects value : {A::Hand, A::SkillHand}) {
      // The attribute is stored plus 1 because Stone is 0, and 0 is needed for a new hand of any
      // attribute. Stone becomes 1, Advantage 6.
      for (int hand : {Stone, Scissors, Paper, Nothing, Advantage}) add({K::Affected, value, 0, hand + 1});
      add({K::Affected, value});
    }
    // The sign agrees with that of the effects which bring these: Spotlight is good, ailments and
    // fuses are bad.
    for (Aspects value :
         Each<Aspects>{A::Poison, A::Curse, A::Weakness, A::Sleep, A::Paralysis, A::Confusion, A::Charm,
                       A::Darkness, A::Spotlight, A::Seal, A::Burn, A::Sleep | A::Confusion | A::Charm,
                       A::Ailments, A::Bomb, A::CountDown, A::Fuses})
      bothWays({K::Affected, value, value == A::Spotlight ? good : bad});
  }

  constexpr void commands() {
    at(Id::eSkillTarget_Command_First1).add({K::NextCommands}).add({K::RandomCommand, 0, 0, 1});
    // Each set of types comes twice, first to choose one command, then with 0 for all of them.
    // ~cardType has every bit but that of cards.
    for (unsigned types :
         {1u << 1, 1u << 2, 1u << 3, 1u << 4, 1u << 5, 1u << 6, skillTypes, cardType, ~cardType})
      for (int count : {1, 0}) add({K::Commands, 0, 0, count, types});
    at(Id::eSkillTarget_CommandToAvatar).add({K::Owners});
  }
};

// As constants these need no start-up code, so lookups work even while other static objects are
// being built.
constexpr Effects effects;
constexpr Teams teams;
constexpr Filters filters;

}  // namespace

const EffectKind& effectKind(int id) { return effects[id]; }
const TeamKind& teamKind(int id) { return teams[id]; }
const FilterKind& filterKind(int id) { return filters[id]; }

}  // namespace gvg
