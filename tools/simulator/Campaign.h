#pragma once
#include "tools/simulator/Simulator.h"

class gdTable;

namespace simulator {

// The game's own missions and people, from the packed tables and content/. What is missing is thrown.
class Campaign {
 public:
  Campaign();
  ~Campaign();
  const gdTable& tables() const { return *tables_; }
  static void fill(gdTable& tables);  // with the same rows, for a server

  // Whom everybody draws in the first tutorial, and takes along in the third place.
  static constexpr std::uint16_t firstDrawn = 6;
  // A new player's avatar and companions, or these companions, at a level; no point is spent, no block
  // placed.
  Fighters startingParty(int level, std::vector<int> unit_ids = {}) const;
  // The first four of these who may go on a mission together, or nobody. Left out, they are those of a new
  // player, and then those whom missions give, with an avatar that is strong enough.
  std::vector<int> companionsFor(int mission_id, std::vector<int> unit_ids = {},
                                 std::uint32_t avatar_btl_power = UINT32_MAX) const;

  // The seed also chooses among the rows of a wave. Difficulty 1 is normal, 2 hard.
  Plan plan(int mission_id, int difficulty, Fighters party, std::uint32_t seed) const;

  // What the result would say of a battle, with a new player's kind of avatar: D for one that was lost.
  struct Assessment {
    int score;
    std::uint8_t rank;
  };
  Assessment assess(const Plan& plan, int difficulty, const Outcome& outcome) const;

  // A mission on one difficulty, and the level that its row says a party should have.
  struct Trial {
    int mission_id, difficulty, level;
  };
  std::vector<Trial> trials() const;
  std::vector<std::vector<int>> islands() const;  // the missions of each, in the order of the journey

 private:
  struct NewPlayer;
  std::unique_ptr<const NewPlayer> first_;
  std::unique_ptr<gdTable> tables_;
  std::shared_ptr<const gvg::Master> master_;
};

}  // namespace simulator
