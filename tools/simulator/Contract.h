#pragma once
#include <map>

#include "gvg/Exchange.h"

namespace simulator {

// An invariant that doesn't hold.
struct Broken {
  const char* what;
};
inline void expect(bool holds, const char* what) {
  if (!holds) throw Broken{what};
}

// Reads a turn's log as the stage will, and throws `Broken` where it isn't as docs/battle.md promises.
class Contract {
 public:
  // `shown` is the slot to which the entries are applied, each after it has been read.
  explicit Contract(const btl::SBattleContext& shown);
  void read(const btl::SBattleCommandLog& entry);
  void end() const;

 private:
  using Entry = btl::SBattleCommandLog;
  void readAction(const Entry& entry);
  void readSight(const Entry& entry);
  void readNumber(const Entry& entry);
  void readCommand(const Entry& entry) const;
  const btl::SBattleAvatar& fighter(std::int64_t id) const;

  const btl::SBattleContext& shown_;
  enum { Start, Free, Motions, Targets, Strikes, Ended, Over } at_ = Start;
  std::int64_t actor_ = 0;
  int run_ = 0;
  std::vector<std::int64_t> targets_;
  std::size_t named_ = 0;
  std::map<std::int64_t, int> hpBefore_;  // of each fighter's last entry 17 that has had no number yet
  std::map<std::int64_t, bool> stands_;   // as the stage believes
};

}  // namespace simulator
