#pragma once
#include "data/gdParty.h"

namespace btl {

struct CMatchingTeamInfo {
  int team_id = 0;  // 0 red, 1 blue
  std::int64_t playerID = 0;
  std::string playerName;
  int win = 0, lose = 0, draw = 0;
  bsNetResCommonAvatarIcon avatarIcon;
};

// One try for an arena match, which a screen shares with those who work on it:
//
//   const auto match = std::make_shared<CMatchingInfo>(party, pvp_id);
//   co_await BattlePrepare::coPvPMatching(match);  // meanwhile show `status`, and set `cancelRequest`
//   if (match->status == CMatchingInfo::eSuccess) co_await BattlePrepare::coPvPBtlStart(Holder(), match);
//
// Afterwards `CBattleProxy_PvP::result` tells how it has ended.
struct CMatchingInfo {
  enum EMatchingStatus {
    eNone,
    eMatching,
    eMatchingDone,    // the opponent is known, and it can't be cancelled any more
    eMatchingCancel,  // for a second before `eCancel`
    eSuccess,         // from here on they are final
    eFail,
    eCancel,
    eServiceUnavailablePartially,
    eInternalError,  // the battle couldn't be prepared
  };

  CMatchingInfo(const gdParty& party, std::uint32_t pvp_id);

  std::uint32_t pvp_id;
  std::array<CMatchingTeamInfo, 2> teamInfo;  // the player, the opponent
  EMatchingStatus status = eNone;
  gdParty party;
  bool cancelRequest = false;
  std::string matchingServerURL, roundServerURL, masterHash, masterURL;

  bool isFinished() const { return status >= eSuccess && status != eServiceUnavailablePartially; }
};

}  // namespace btl
