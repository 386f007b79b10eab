/*
 * Puts a request into the manager's queue and lets its maker watch the result through a shared
 * `NetRequest`. Since the queue shares it too, the request outlives the `netSequence`.
 */
#include "net/netSequence.h"

#include "data/Received.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "net/NetRequest.h"
#include "net/bsNetworkManager.h"
#include "protocol/Session.h"

// The id is kept with the player's data and in the headers of coming requests, and the two have to
// agree.
static void logIn(std::uint64_t player_id) {
  gdUserData::General().PlayerId = player_id;
  bsNetworkManager::Instance()->SetPlayerID(player_id);
}

RECEIVED(Auth) { logIn(reply.body.player_id); }

netSequence::netSequence(const Endpoint& endpoint, const Receiver& receiver, std::shared_ptr<const void> sent,
                         std::function<bool(const BaseResultProtocol&)> callback, bool insertTop)
    : request_(new NetRequest{endpoint, receiver, std::move(sent), std::move(callback)}) {
  auto& manager = *bsNetworkManager::Instance();
  // The old player and cookie go before the request is queued, so that it can't be sent with them.
  // The `Auth` reply then brings the new id.
  if (request_->is(Endpoint::NewSession)) {
    logIn(0);
    manager.ClearCookie();
  }
  receiver.forget(request_->sent.get());
  manager.Request(request_, insertTop);
}

netSequence::RESULT netSequence::Result() const { return request_->result; }

std::shared_ptr<const BaseResultProtocol> netSequence::reply() const { return request_->reply; }

void netSequence::Maintenance() {
  bsNetworkManager::Instance()->ClearRequestQueue();
  bsNetworkManager::Instance()->screen->LeaveTo(bsScene::MAINTENANCE);
}
