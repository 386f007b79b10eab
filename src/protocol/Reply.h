#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

// What every reply of the game server is made of. Its body has the endpoint's own members beside the common
// ones; a record or array that the server left out is absent, which is not the same as an empty one.
struct BaseResultProtocol {
  struct DialogMessage {
    std::optional<std::string> header, body;
    RECORD(DialogMessage, header, body)
  };
  struct CommonBody {
    DateTime date;  // the server's time
    std::int32_t status_code = 0;
    std::string reason_phrase;
    DateTime master_max_update, master_max_opdate;  // the newest dates in the server's master tables
    std::optional<DialogMessage> dialog_message;
    RECORD(CommonBody, date, status_code, reason_phrase, master_max_update, master_max_opdate, dialog_message)
  };

  CommonBody cmnbody;  // how the request ended, whether or not there was a body
  std::int32_t StatusCode() const { return cmnbody.status_code; }

  void SetErrorStatus(std::int32_t status, std::optional<std::string> header = {},
                      std::optional<std::string> body = {});
  RECORD(BaseResultProtocol, cmnbody)
};

template <class T>
using OptionalList = std::optional<std::vector<T>>;

// For replies whose body another endpoint has too, or that have nothing of their own.
template <class Body>
struct ResultOf : BaseResultProtocol {
  using BODY = Body;
  BODY body;
};
using EmptyResult = ResultOf<BaseResultProtocol::CommonBody>;

// Of what was made stronger.
struct GrowthResult : BaseResultProtocol {
  enum SuccessDegree : std::uint8_t { NormalSuccess = 1, BigSuccess = 2, SuperSuccess = 3 };
};

// The server is closed for a while, or wants the player to go somewhere.
struct StatusCode5000Response : BaseResultProtocol::CommonBody {
  std::int8_t action_type = 0;
  static bool IsStatusCode5000(std::int32_t code) { return 5000 <= code && code <= 9999; }
  RECORD_EXTENDS(StatusCode5000Response, BaseResultProtocol::CommonBody, action_type)
};

// A request that carries nothing.
struct NoFields {
  RECORD(NoFields)
};
