#pragma once
#include <array>
#include <functional>

#include "net/Http.h"
#include "net/netSequence.h"
#include "protocol/Reply.h"

// Ways to put right what made a request fail, before it is sent again.
enum class Recovery : std::uint8_t { None, ChangeHost, LogIn, Refresh, NewDate };

// A request on its way: what is sent, what came back, and who waits for it.
struct NetRequest {
  const Endpoint& endpoint;
  const Receiver& receiver;
  std::shared_ptr<const void> sent;  // its XRequestBody, read at each sending
  std::function<bool(const BaseResultProtocol&)> callback;

  std::uint64_t id = 0;                       // under which it was first sent
  std::shared_ptr<BaseResultProtocol> reply;  // of the last sending
  netSequence::RESULT result = netSequence::NONE;
  bool waiting = true;              // neither on its way nor before the player
  std::array<int, 5> recoveries{};  // how often it took each
  std::array<bool, 5> isWithin{};   // those that it is itself a part of

  bool is(Endpoint::Flags flag) const { return (endpoint.flags & flag) != 0; }

  // Makes a reply of what came, with a status in any case; without anything the time has run out.
  void Receive(const HttpReply* answer);
};
