#pragma once
#include <cstdint>
#include <string>

// How a reward is shown: by its kind and the key of what is given.
namespace RewardCategory {

// The same numbers as those of Table::eID_ResourceCategory.
enum : std::int32_t {
  RC_Character = 1,
  RC_Block,
  RC_Chip,
  RC_SpecialCard,
  RC_Equip,
  RC_Item,
  RC_Blueprint,
  RC_Dovin,
  RC_Diamond,
  RC_Coin,
  RC_Ticket,
  RC_Post
};

std::uint32_t GetIconResourceId(std::int32_t category, std::uint32_t key);  // 0 when it has none
// Characters and cards have two names: 0 is the first, 1 the second, anything else both.
std::string GetName(std::int32_t category, std::uint32_t key, std::int32_t pos);
// The name and how many, in at most maxLen UTF-16 units. Characters and skill blocks come one at a time.
std::string GetNameAndNum(std::int32_t category, std::uint32_t key, std::uint32_t num, std::int32_t maxLen);

// Errands and guilds' classes list their rewards with one icon for all plans, and with the guilds' posts.
struct Listed {
  std::uint32_t icon = 0;
  std::string name;
};
Listed GetListed(std::int32_t category, std::uint32_t key);

}  // namespace RewardCategory
