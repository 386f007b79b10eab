/*
 * Sets up one try for an arena match with the player's own name, record and icon in the first
 * entry; the second stays blank until an opponent is found.
 */
#include "game/battle/online/CMatchingInfo.h"

#include "data/gdPvP.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserGeneral.h"

namespace btl {

CMatchingInfo::CMatchingInfo(const gdParty& chosen, std::uint32_t arena) : pvp_id(arena), party(chosen) {
  const gdUserDataPvP& record = gdUserData::PvP();
  // No team_id yet: its 0 doesn't mean red until the matching assigns the sides.
  teamInfo[0] = {.playerID = static_cast<std::int64_t>(gdUserData::General().PlayerId),
                 .playerName = gdUserData::General().PlayerName(),
                 .win = static_cast<int>(record.win),
                 .lose = static_cast<int>(record.lose),
                 .draw = static_cast<int>(record.draw),
                 .avatarIcon = iconOf(gdUserData::Avatar().GetAvatar(party.avatar_no))};
}

}  // namespace btl
