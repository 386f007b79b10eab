#include "server/account/PlayRecord.h"

#include "protocol/Account.h"
#include "server/Call.h"

namespace server {

ON_NEW_PLAYER { call.own<PlayRecord>().u_play_main.in_date = call.now; }

ANSWER(PlayerPlay) { body.u_play_main = call.own<PlayRecord>().u_play_main; }

}  // namespace server
