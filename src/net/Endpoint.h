#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "protocol/EndpointFlags.h"

struct BaseResultProtocol;
class bsJsonForm;

// What all code that sends requests has to know of one endpoint.
struct Endpoint {
  using Flags = EndpointFlags::Flags;
  using enum EndpointFlags::Flags;

  const char* path;
  unsigned flags;
  // What of the player's data is left from the last time.
  void (*forget)(const void* sent);
  void (*write)(const void* sent, bsJsonForm& form);
  std::shared_ptr<BaseResultProtocol> (*newReply)();
  // Takes a body over; the reason why it can't, or nothing.
  std::string (*read)(std::string_view body, BaseResultProtocol& reply);
  // What the reply changes in the player's data.
  void (*succeeded)(const void* sent, const BaseResultProtocol& reply);
  void (*failed)(const BaseResultProtocol& reply);
};

namespace endpoints {
#define ENDPOINT(name, ...) extern const Endpoint name;
#include "protocol/Endpoints.inc"
#undef ENDPOINT
}  // namespace endpoints
