#include "net/netSequence.h"

#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "net/NetRequest.h"
#include "net/bsNetworkManager.h"

netSequence::netSequence(const Endpoint& endpoint, std::shared_ptr<const void> sent,
                         std::function<bool(const BaseResultProtocol&)> callback, bool insertTop)
    : request_(new NetRequest{endpoint, std::move(sent), std::move(callback)}) {
  auto& manager = *bsNetworkManager::Instance();
  if (request_->is(Endpoint::NewSession)) {
    gdUserData::General().PlayerId = 0;
    manager.SetPlayerID(0);
    manager.ClearCookie();
  }
  endpoint.forget(request_->sent.get());
  manager.Request(request_, insertTop);
}

netSequence::RESULT netSequence::Result() const { return request_->result; }

std::shared_ptr<const BaseResultProtocol> netSequence::reply() const { return request_->reply; }

void netSequence::Maintenance() {
  bsNetworkManager::Instance()->ClearRequestQueue();
  bsNetworkManager::Instance()->screen->LeaveTo(bsScene::MAINTENANCE);
}
