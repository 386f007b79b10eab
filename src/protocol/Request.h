/*
 * Describes starting, cancelling and finishing a request, all keyed by the same 16-bit request_id.
 * Starting also names a unit and returns the request list, cancelling returns just the common
 * members, and finishing returns reward ids together with unit and item records.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/OwnedRecords.h"

struct RequestStartRequestBody {
  std::uint16_t request_id = 0, unit_id = 0;
  RECORD(RequestStartRequestBody, request_id, unit_id)
};
struct RequestStartResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonRequest> u_request;
    RECORD_EXTENDS(BODY, CommonBody, u_request)
  };
  BODY body;
};
ENDPOINT(RequestStart, "api/request/start.json")

struct RequestCancelRequestBody {
  std::uint16_t request_id = 0;
  RECORD(RequestCancelRequestBody, request_id)
};
struct RequestCancelResultProtocol : EmptyResult {};
ENDPOINT(RequestCancel, "api/request/cancel.json")

struct RequestResultRequestBody {
  std::uint16_t request_id = 0;
  RECORD(RequestResultRequestBody, request_id)
};
struct RequestResultResultProtocol : BaseResultProtocol {
  // Carries an id alone, so what the reward consists of has to be looked up elsewhere.
  struct Reward {
    std::uint16_t request_reward_id = 0;
    RECORD(Reward, request_reward_id)
  };
  struct BODY : CommonBody {
    // Not the scale of GrowthResult::SuccessDegree, which runs from 1 to 3: a 2 is the top here
    // but BigSuccess there, so the two must not be mixed.
    std::uint8_t success_degree = 0;  // 0 to 2
    OptionalList<Reward> m_request_reward;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonItem> u_item;
    RECORD_EXTENDS(BODY, CommonBody, success_degree, m_request_reward, u_unit, u_item)
  };
  BODY body;
};
ENDPOINT(RequestResult, "api/request/result.json")
