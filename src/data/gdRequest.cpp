/*
 * Applies the replies about requests to the stored list and counts the requests that are complete
 * by the server's clock.
 */
#include "data/gdRequest.h"

#include "app/bsServerTime.h"
#include "data/Received.h"
#include "data/TakeOver.h"
#include "data/gdHome.h"
#include "protocol/Request.h"

void gdRequestReward::Setup(std::uint16_t id, const RequestResultResultProtocol& reply) {
  // Without a list the previous reward stays whole, its id and degree included.
  if (!reply.body.m_request_reward) return;
  *this = {id, reply.body.success_degree, {}};
  for (const auto& reward : *reply.body.m_request_reward)
    request_reward_id.push_back(reward.request_reward_id);
}

std::uint16_t gdUserDataRequest::CountComplete() const {
  // Read once, so that all requests are measured against the same moment.
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  return static_cast<std::uint16_t>(
      std::count_if(Request.begin(), Request.end(), [&](const gdRequest& r) { return r.IsComplete(now); }));
}

RECEIVED(RequestStart, UpdateRequestStart) { takeOver(reply.body); }
RECEIVED(RequestCancel, UpdateRequestCancel) { gdUserData::Request().Request.erase(sent.request_id); }

FORGET(RequestResult) { gdUserData::Request().Reward = {}; }
RECEIVED(RequestResult, UpdateRequestResult) {
  gdUserDataRequest& requests = gdUserData::Request();
  requests.Reward.Setup(sent.request_id, reply);
  // The collected request has to leave the list before the count below, or it would still be
  // counted as complete.
  requests.Request.erase(sent.request_id);
  gdUserData::Home().RequestCount = requests.CountComplete();
  gdUserData::Home().IsBoxChangedFlag = true;  // most of the pay goes there, and the reply doesn't say so
  takeOver(reply.body);
}
