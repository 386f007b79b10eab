#pragma once
#include <algorithm>

#include "protocol/common/PlayerRecords.h"

// What a player has done. An answer counts a deed where it happens, so a refusal or a repeat counts nothing:
//
//   count(call, &Play::pvp_win);
//   count(call, &Play::gvg_max_dmg, damage);
//   count(call, {"equip_create", row.rarity});
//
// `give` counts what it hands over, and levels and the like are counted after every answer.
namespace server {

struct Call;
using Play = bsNetResCommonUPlayMain;

// A column of the play record. An unknown name is a std::invalid_argument.
class Counter {
 public:
  Counter(std::uint32_t Play::*column);
  Counter(std::uint32_t PlayCounts::*column) : Counter(static_cast<std::uint32_t Play::*>(column)) {}
  explicit Counter(std::string_view name);
  Counter(const std::string& stem, int rarity) : Counter(stem + std::to_string(std::clamp(rarity, 1, 10))) {}

  std::uint32_t of(const Play& play) const;
  // The rank and the columns with "max" keep the highest value. The others add up, and stay full when full.
  void feed(Play& play, std::uint64_t amount) const;

 private:
  const records::Field* field_;
};

struct PlayRecord {
  static constexpr const char* kind = "play record";
  Play u_play_main;  // since the registration
  DateTime day;      // on which the next two were last counted
  Play of_day, of_week;
  DateTime arrival;  // from when a newcomer's days count
  RECORD(PlayRecord, u_play_main, day, of_day, of_week, arrival)
};

void count(Call& call, Counter counter, std::uint64_t amount = 1);
// The highest levels and the like among all that the player has.
void countBests(Call& call);
// Ends the day and the week of the record if they are over, and gives the record.
PlayRecord& currentRecord(Call& call);

}  // namespace server
