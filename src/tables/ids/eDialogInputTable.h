#pragma once
#include "tables/Ids.h"

namespace Table {

// The dialogs in which the player writes.
IDS(eDialogInputTable, std::int32_t,
    NEWPLAYERNAME = 1,
    PLAYERNAME = 2,
    AVATARNAME = 3,
    GUILDNAME = 4,
    SKILLNAME = 5,
    SKILLBLOCKNAME = 6,
    SKILLBLOCKNAME_RUBY = 7,
    PUBLICID = 8,
    INHERITINGCODE = 9);

}  // namespace Table
