#pragma once
#include <span>

#include "gvg/Context.h"

namespace gvg {

struct Master;

// More than any strike of a party can take from these foes, whoever helps and however lucky it is: for
// results that are only told. `foes` are those of all waves.
int mostDamage(const Master& master, int mission, std::span<const btl::SBattleAvatar> party,
               std::span<const btl::SBattleAvatar> foes);

}  // namespace gvg
