#include "data/gdRequest.h"

#include "app/bsServerTime.h"

void gdRequestReward::Setup(std::uint16_t id, std::uint8_t degree,
                            const std::vector<RequestResultResultProtocol::Reward>& rewards) {
  *this = {id, degree, {}};
  for (const auto& reward : rewards) request_reward_id.push_back(reward.request_reward_id);
}

std::uint16_t gdUserDataRequest::CountComplete() const {
  const DateTime now = bsServerTime::get().GetDataTimeNow();
  return static_cast<std::uint16_t>(
      std::count_if(Request.begin(), Request.end(), [&](const gdRequest& r) { return r.IsComplete(now); }));
}
