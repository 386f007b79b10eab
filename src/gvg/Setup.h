#pragma once
#include "gvg/Context.h"

// Contexts before an engine has them.
//
//   auto battle = std::make_unique<SBattleContext>();
//   gvg::initialize(*battle, mission_id);
//   for (const SBattleAvatar& fighter : party) gvg::addFighter(*battle, fighter);
namespace gvg {

using namespace btl;

// It changes whenever the same commands would give another battle, or the bytes of a context another meaning.
constexpr std::int64_t engineVersion = 1'000'004;

// A battle without fighters, always with the same seeds.
void initialize(SBattleContext& battle, int mission_id);

// The id that the fighter has in the battle: the next free one when its own is taken. 0 when its team is full
// or the record is unsound. The sixth of a team and all later ones stand in the rear.
std::int64_t addFighter(SBattleContext& battle, const SBattleAvatar& fighter);

// Why the rules can't be trusted with this context, or null when they can. Whatever comes from a file or from
// another machine goes through here.
const char* checkContext(const SBattleContext& battle);

}  // namespace gvg
