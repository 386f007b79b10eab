#include "data/gdRequest.h"

#include "app/bsServerTime.h"
#include "protocol/Request.h"

void gdRequestReward::Setup(std::uint16_t id, const RequestResultResultProtocol& reply) {
  if (!reply.body.m_request_reward) return;
  *this = {id, reply.body.success_degree, {}};
  for (const auto& reward : *reply.body.m_request_reward)
    request_reward_id.push_back(reward.request_reward_id);
}

std::uint16_t gdUserDataRequest::CountComplete() const {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  return static_cast<std::uint16_t>(
      std::count_if(Request.begin(), Request.end(), [&](const gdRequest& r) { return r.IsComplete(now); }));
}
