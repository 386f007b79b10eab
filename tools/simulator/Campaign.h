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

  // A new player's avatar and companions, or these companions, at a level; no point is spent, no block
  // placed.
  Fighters startingParty(int level, std::vector<int> unit_ids = {}) const;
  // The seed also chooses among the rows of a wave. Difficulty 1 is normal, 2 hard.
  Plan plan(int mission_id, int difficulty, Fighters party, std::uint32_t seed) const;

  // A mission on one difficulty, and the level that its row says a party should have.
  struct Trial {
    int mission_id, difficulty, level;
  };
  std::vector<Trial> trials() const;

 private:
  std::unique_ptr<gdTable> tables_;
  std::shared_ptr<const gvg::Master> master_;
};

}  // namespace simulator
