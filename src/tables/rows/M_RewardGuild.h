/*
 * Defines the reward rows for guilds.
 */
#pragma once
#include "tables/BaseTable.h"

namespace Table {

// Rewards for guilds.
struct M_RewardGuildRow {
  std::uint16_t guild_reward_id = 0;
  std::int8_t dl_flag = 0;
  std::uint32_t pk_value = 0;
  std::uint8_t type = 0;
  // Two bytes here but four in M_RequestRewardRow and M_UnitRewardRow, so a number above 65535
  // does not fit.
  std::uint16_t value = 0;
  std::uint32_t num = 0;
  // Plain text, so the compiler checks neither name against the table types.
  std::string table_name, column_name;
  RECORD(M_RewardGuildRow, guild_reward_id, dl_flag, pk_value, type, value, num, table_name, column_name)
};

struct M_RewardGuild : BaseTable<M_RewardGuildRow> {
  // The 14 is 2 × 4 + 2 × 2 + 2 × 1 bytes, without the two strings.
  M_RewardGuild() : BaseTable("f6b24ebac213973336b204390399f360", 14) {}
};

}  // namespace Table
