#pragma once
#include "entities/gdRecords.h"
#include "protocol/common/MissionRecords.h"

struct RequestResultResultProtocol;

// A unit that is away on a request.
struct gdRequest : bsNetResCommonRequest {
  bool IsComplete(DateTime now) const { return ed_datetime <= now; }
};

// What came of the one that was collected last.
struct gdRequestReward {
  static constexpr std::uint8_t NormalSuccess = 1, BigSuccess = 2;
  std::uint16_t request_id = 0;
  std::uint8_t success_degree = NormalSuccess;
  std::vector<std::uint16_t> request_reward_id;

  void Setup(std::uint16_t id, const RequestResultResultProtocol& reply);  // when it brings a list
};

struct gdUserDataRequest {
  gdRecords<gdRequest, &gdRequest::request_id> Request;
  gdRequestReward Reward;

  std::uint16_t CountComplete() const;  // by the server's clock
  bool IsAway(std::uint16_t unit_id) const {
    return unit_id != 0 && std::ranges::count(Request, unit_id, &gdRequest::unit_id) > 0;
  }
};
