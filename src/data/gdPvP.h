/*
 * Holds the player's PvP standing in memory: a record for each arena, what the last battle start
 * brought and how the last battle ended.
 */
#pragma once
#include "entities/gdRecords.h"
#include "protocol/Reply.h"
#include "protocol/common/PlayerRecords.h"

// The player's record in one arena.
struct gdUPvP : bsNetResCommonUPvP {
  std::uint32_t battle() const { return win + lose + draw; }
};

struct gdPvPStart {
  std::string master_url, master_hash, lobby_url;
};
struct gdPvPResult {
  std::uint8_t battle_result = 0;
};

struct gdUserDataPvP {
  gdRecords<gdUPvP, &gdUPvP::pvp_id> UPvP;
  std::uint32_t win = 0, lose = 0, draw = 0;  // of the record that came last
  gdPvPStart PvPStart;
  gdPvPResult PvPResult;

  // Nothing is added up: records with 3 and then 5 wins give 5. Without records the old totals
  // stay.
  void SetTotals(const OptionalList<bsNetResCommonUPvP>& records) {
    if (records && !records->empty())
      win = records->back().win, lose = records->back().lose, draw = records->back().draw;
  }
};
