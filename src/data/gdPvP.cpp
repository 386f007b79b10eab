/*
 * Keeps what the server answers when a PvP battle starts and when it ends, for later use through
 * gdUserData::PvP().
 */
#include "data/gdPvP.h"

#include "data/Received.h"
#include "data/TakeOver.h"
#include "protocol/PvP.h"

RECEIVED(PvPStart, UpdatePvPStart) {
  gdUserData::PvP().PvPStart = {reply.body.master_url, reply.body.master_hash, reply.body.lobby_url};
}

FORGET(PvPResult) { gdUserData::PvP().PvPResult = {}; }
RECEIVED(PvPResult, UpdatePvPResult) {
  gdUserData::PvP().PvPResult.battle_result = reply.body.battle_result;
  takeOver(reply.body);
}
