/*
 * Checks the tables of kinds against the names of their ids. Each test goes through the names of a
 * list, looks up the kind by its id, and derives from the words in the name what its fields must
 * be, so a shifted run shows as mismatches from the first wrong id on. The first test also holds
 * lasting effects against their statuses, and effects against the messages of the battle log. The
 * checks are EXPECT and print the name, so one run reports all that is wrong.
 */
#include "gvg/SkillKinds.h"

#include <gmock/gmock.h>

#include "engine/base/Text.h"
#include "gvg/Statuses.h"
#include "gvg/rules/Story.h"
#include "tables/ids/Skills.h"

// The tables are written in runs, where one kind too few shifts all that follow. So they are held against the
// names.
namespace gvg {
namespace {

// Without the prefix, and between underscores: "_Buff_Power_Fixed_".
std::map<int, std::string> namesOf(std::string_view list, std::string_view prefix) {
  std::map<int, std::string> names;
  // With the prefix eEffectID, an item "eEffectID_Buff_Power_Fixed = 57" would become 57 and
  // "_Buff_Power_Fixed_". An item that has the prefix needs " = " and a decimal number; items
  // without it are left out.
  for (const std::string& item : split(list, ","))
    if (const auto sides = split(trim(item), " = "); sides[0].starts_with(prefix))
      names[std::stoi(sides[1])] = sides[0].substr(prefix.size()) + "_";
  return names;
}

// The underscores on both sides make a word match a whole part of a name. The spellings are those
// of the ids, such as _Sence_. Aspects that aren't listed, MaxHP and Cost among them, go unchecked
// by expectAspects().
const std::pair<const char*, Aspects> words[] = {{"_Power_", Aspect::Power},
                                                 {"_Toughness_", Aspect::Toughness},
                                                 {"_Speed_", Aspect::Speed},
                                                 {"_Technique_", Aspect::Technique},
                                                 {"_Sence_", Aspect::Sense},
                                                 {"_Mental_", Aspect::Mental},
                                                 {"_ChargeAura_", Aspect::Charge},
                                                 {"_DeadlyPoison_", Aspect::Poison},
                                                 {"_Curse_", Aspect::Curse},
                                                 {"_Sleep_", Aspect::Sleep},
                                                 {"_Paralysis_", Aspect::Paralysis},
                                                 {"_Confusion_", Aspect::Confusion},
                                                 {"_Charm_", Aspect::Charm},
                                                 {"_Darkness_", Aspect::Darkness},
                                                 {"_Hyposthenia_", Aspect::Weakness},
                                                 {"_ForcedVosk_", Aspect::Seal},
                                                 {"_Burn_", Aspect::Burn},
                                                 {"_TargetPoints_", Aspect::TargetPoints}};

bool has(const std::string& name, const char* word) { return name.find(word) != name.npos; }

void expectAspects(const std::string& name, Aspects value) {
  // Several words add up: _Sleep_ and _Confusion_ in one name ask for the bits 18 and 20, and for
  // no others. A name without a listed word passes.
  Aspects named = 0;
  for (const auto& [word, aspect] : words) named |= has(name, word) ? aspect : 0;
  if (named) EXPECT_EQ(value, named) << name;
}

TEST(Kinds, EffectsAreWhatTheirNamesSay) {
  using K = EffectKind;
  // The first beginning that fits counts.
  const std::pair<const char*, K::Family> families[] = {{"_HPDamage_Direct", K::DirectDamage},
                                                        {"_HPDamage_Absorption", K::Absorption},
                                                        {"_HPDamage", K::Damage},
                                                        {"_AuraDamage_Absorption", K::Absorption},
                                                        {"_AuraDamage", K::Damage},
                                                        {"_Buff_Def", K::Taken},
                                                        {"_Debuff_Def", K::Taken},
                                                        {"_Buff_Stone", K::Dealt},
                                                        {"_Buff_Scissors", K::Dealt},
                                                        {"_Buff_Paper", K::Dealt},
                                                        {"_Buff_Skill", K::Dealt},
                                                        {"_Buff", K::Change},
                                                        {"_Debuff", K::Change},
                                                        {"_Change_Target", K::Aim},
                                                        {"_Change", K::NewHand},
                                                        {"_AddStatus_Random", K::AnyAilment},
                                                        {"_AddStatus_Spot", K::Spotlight},
                                                        {"_AddStatus_Double", K::Double},
                                                        {"_AddStatus", K::Ailment},
                                                        {"_AddTolerance", K::Tolerance},
                                                        {"_AddCaution_Avoid", K::Avoid},
                                                        {"_AddCaution_Counter_Command", K::CounterCommand},
                                                        {"_AddCaution_Counter", K::Counter},
                                                        {"_AddCaution_Barrier", K::Barrier},
                                                        {"_AddCaution_Protect", K::Protect},
                                                        {"_CountDown_Add", K::Fuse},
                                                        {"_CountDown_CountDown", K::Shortening},
                                                        {"_CountDown", K::SettingOff},
                                                        {"_HPRecover_Dis", K::Distribution},
                                                        {"_HPRecover_Regen", K::Regeneration},
                                                        {"_HPRecover_Revive", K::Revival},
                                                        {"_HPRecover", K::Recovery},
                                                        {"_AuraRecover_Dis", K::Distribution},
                                                        {"_AuraRecover_Regen", K::Regeneration},
                                                        {"_AuraRecover", K::Recovery},
                                                        {"_StatusRe", K::Removal},
                                                        {"_Swap", K::Exchange},
                                                        {"_Command_Delay", K::Delay},
                                                        {"_Command_Accel", K::Acceleration},
                                                        {"_Command_Stun", K::Stun},
                                                        {"_Command_Remove", K::Cancellation},
                                                        {"_Command_Swap", K::CommandSwap},
                                                        {"_Special_CommandOrder", K::Shuffle},
                                                        {"_Special_Recover", K::Refill},
                                                        {"_", K::Unknown}};
  // Unlike with the families, every word that occurs is checked, not just the first. "_Qel_" and
  // "_Attack_Percentage" share OfAttack, which amounts() therefore writes twice for damage.
  const std::pair<const char*, K::Measure> measures[] = {{"Fixed_", K::Points},
                                                         {"_Qel_", K::OfAttack},
                                                         {"_Attack_Percentage", K::OfAttack},
                                                         {"_Turn_", K::PerTurn},
                                                         {"_FightingStrength_", K::OfStrength},
                                                         {"_TargetHP_", K::OfCurrent},
                                                         {"_TargetM", K::OfMaximum}};

  for (const auto& [id, name] : namesOf(Table::eM_EffectEEffectID::names, "eEffectID")) {
    const EffectKind& kind = effectKind(id);
    // Longer beginnings have to stand before shorter ones in `families`, or "_HPDamage" would
    // catch "_HPDamage_Direct" too. The last entry, "_", fits every name, so the search always
    // finds one, and an id that no other entry claims must be Unknown.
    EXPECT_EQ(kind.family,
              std::ranges::find_if(families, [&](auto& f) { return name.starts_with(f.first); })->second)
        << name;
    expectAspects(name, kind.value);
    // Random is left out because of HPDamage_Random_Fixed, which is measured UpTo although its
    // name says Fixed.
    for (const auto& [word, measure] : measures)
      if (has(name, word) && !has(name, "Random")) EXPECT_EQ(kind.measure, measure) << name;
    if (name.starts_with("_Buff") || name.starts_with("_Debuff")) {
      EXPECT_EQ(kind.sign, name.starts_with("_Buff") ? 1 : -1) << name;
      EXPECT_EQ(kind.measure == K::Points, name.ends_with("Fixed_")) << name;
    }
    // Stone gives 1, Scissors 2 and Paper 4, so "_Buff_Def_Stone_Fixed_" asks for 1. The mask 7
    // drops the bit of Nothing and the other harms. NewHand is not compared, as its scope is a
    // number in which Stone is 0.
    const unsigned named = has(name, "_Stone") | has(name, "_Scissors") << 1 | has(name, "_Paper") << 2;
    if (named && (kind.family == K::Dealt || kind.family == K::Taken || kind.value == Aspect::Guard))
      EXPECT_EQ(kind.scope & 7, named) << name;

    // What lasts brings a status: one with an icon, or a value that rises or falls.
    const bool hasIcon = has(name, "_AddStatus") || has(name, "_AddCaution") || has(name, "_CountDown_Add");
    // A new lasting kind also needs a row in Statuses.inc that covers it. Regeneration is an
    // example of one that lasts but must have no icon.
    if (kind.lasts()) EXPECT_EQ(statusOf(kind)->hasIcon(), hasIcon) << name;

    // Where the text log has a row of the kind's name, that is the one.
    auto row = [&](const char* end) {
      // Takes off the underscore that namesOf() has added: "_Buff_Power_Fixed_" is looked up as
      // "eBtlLog_Msg_Buff_Power_Fixed", followed by `end`.
      return Table::valueOf(Message::names, "eBtlLog_Msg" + name.substr(0, name.size() - 1) + end);
    };
    // This relies on the order of Family: Unknown and Damage to Revival are passed over, Removal
    // and all that follow are checked.
    if (row("") && kind.family > K::Revival) EXPECT_EQ(messagesOf(id).begins, row("")) << name;
    if (row("_Disappear_Turn")) EXPECT_EQ(messagesOf(id).ends, row("_Disappear_Turn")) << name;
  }
}

TEST(Kinds, TeamsAndFiltersAreWhatTheirNamesSay) {
  // Indexed by TeamKind::Side, so a side added to that enum needs its word at the same place here.
  const char* sides[] = {"", "_None", "_Red", "_Blue", "_Ally", "_Enemy", "_Both", "_Self"};
  for (const auto& [id, name] : namesOf(Table::eM_TeamTargetESkillTargetTeam::names, "eSkillTargetTeam")) {
    const TeamKind& kind = teamKind(id);
    EXPECT_TRUE(kind.side && name.starts_with(sides[kind.side])) << name;
    // Dead in a name shuts out the living, Alive shuts out the fallen, and a name with neither
    // admits both.
    EXPECT_EQ(std::tuple(kind.living, kind.fallen, kind.support),
              std::tuple(!has(name, "Dead"), !has(name, "Alive"), has(name, "_Supp")))
        << name;
  }
  for (const auto& [id, name] : namesOf(Table::eM_TargetFilterESkillTarget::names, "eSkillTarget")) {
    const FilterKind& kind = filterKind(id);
    // This holds both ways: an id that no run of Filters reaches fails unless its name is one of
    // these, and so does a run that spills onto one of these.
    EXPECT_EQ(!kind.family, has(name, "Reserved") || has(name, "RandomAll") || has(name, "AllStatusChange"))
        << name;
    // Command filters stop here. Command_First1, for one, leaves `number` at 0, which the check of
    // the digit below would refuse.
    if (!kind.family || name.starts_with("_Command")) continue;
    expectAspects(name, kind.value);
    // These have no family of their own: _Dead_ is Alive negated, _None_ is All negated, _Other_
    // is Self negated, and _LE_ is the opposite of above.
    EXPECT_EQ(kind.negated, has(name, "_Not_") || has(name, "_LE_") || has(name, "_Dead_") ||
                                name == "_None_" || name == "_Other_")
        << name;
    if (has(name, "_High_") || has(name, "_Buff_")) EXPECT_EQ(kind.sign, 1) << name;
    if (has(name, "_Low_") || has(name, "_Debuff_")) EXPECT_EQ(kind.sign, -1) << name;
    // The last character is the added underscore, so the digit stands just before it: "_Random1_"
    // asks for 1. One digit is enough, as choices() counts to 4 at most.
    if (const char last = name[name.size() - 2]; std::isdigit(last))
      EXPECT_EQ(kind.number, last - '0') << name;
  }
}

}  // namespace
}  // namespace gvg
