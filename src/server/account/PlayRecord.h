#pragma once
#include <limits>

#include "protocol/common/PlayerRecords.h"

namespace server {

// What a player has done since the registration: `add(call.own<PlayRecord>().u_play_main.pvp_win, 1)`
struct PlayRecord {
  static constexpr const char* kind = "play record";
  bsNetResCommonUPlayMain u_play_main;
  RECORD(PlayRecord, u_play_main)
};

// A full counter stays full.
inline void add(std::uint32_t& counter, std::uint32_t more) {
  counter += std::min(more, std::numeric_limits<std::uint32_t>::max() - counter);
}

}  // namespace server
