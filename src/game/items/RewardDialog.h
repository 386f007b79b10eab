#pragma once
#include "ui/common/RewardCategory.h"

namespace RewardCategory {

// Opens the window of a reward's own kind. Companions and posts have none.
void DialogOpen(std::int32_t category, std::uint32_t key, std::uint32_t num);

}  // namespace RewardCategory
