#pragma once
#include "ui/common/RewardCategory.h"

namespace RewardCategory {

// Opens the window of a reward's own kind. Cards and skill blocks have one so far.
void DialogOpen(std::int32_t category, std::uint32_t key, std::uint32_t num);

}  // namespace RewardCategory
