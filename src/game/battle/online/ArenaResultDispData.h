#pragma once
#include "protocol/common/OwnedRecords.h"

struct ArenaResultType {
  enum { AllyWin = 1, EnemyWin, Draw, NoContest };
};

struct ArenaResultPlayerDispData {
  std::string Name;
  int BattleCnt = 0, Win = 0;
  bsNetResCommonAvatarIcon Icon;
};

// How an arena match has ended, as this device has seen it. The result screen takes it once:
//
//   const auto match = std::exchange(CBattleProxy_PvP::result, std::nullopt);
struct ArenaResultDispData {
  int Result = 0;  // an `ArenaResultType`
  ArenaResultPlayerDispData Ally, Enemy;
  std::string pairkey;  // empty when the server hasn't told it
  std::uint32_t PvPId = 0;
};
