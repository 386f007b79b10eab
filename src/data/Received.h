#pragma once
#include "app/bsJsonForm.h"
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"

// How the player's data take over what the server has said yes to. It stands in the file of the store that it
// fills, and has the BoxGetRequestBody `sent` and the BoxGetResultProtocol `reply`:
//
//   FORGET(BoxGet) { forgetAwakened(); }
//   RECEIVED(BoxGet, UpdateBoxGet) {
//     for (std::uint64_t box_no : *reply.body.get_box_no_list) gdUserData::GiftBox().DeleteBox(box_no);
//     takeOver(reply.body);  // data/TakeOver.h
//   }
//
// The second name is the function's, and may be left out; if others call it, the store's header declares it.
// An endpoint that the game asks without a RECEIVED can't be linked: `RECEIVED(MissionRestart) {}` changes
// nothing.
#define RECEIVED(name, ...) RECEIVING(name, FIRST_OF(__VA_ARGS__ __VA_OPT__(, ) received##name))

// What may stand above it. Before the request: what is left from the last time, and mustn't be shown if this
// one fails.
#define FORGET(name) static void forget([[maybe_unused]] const name##RequestBody& sent)
// What the reply changes when the server has refused.
#define FAILED(name) static void failed([[maybe_unused]] const name##ResultProtocol& reply)
// A `write` or `read` for its records takes the place of those below.

#define FIRST_OF(first, ...) first
#define RECEIVING(name, function)                                                    \
  void function(const name##RequestBody&, const name##ResultProtocol&);              \
  const Receiver name##Exchange::receiver = receiving::by<name##Exchange, function>; \
  void function([[maybe_unused]] const name##RequestBody& sent,                      \
                [[maybe_unused]] const name##ResultProtocol& reply)

// What the client does with the records of an endpoint.
struct Receiver {
  void (*forget)(const void* sent);
  void (*write)(const void* sent, bsJsonForm& form);
  std::shared_ptr<BaseResultProtocol> (*newReply)();
  // Takes a body over; the reason why it can't, or nothing.
  std::string (*read)(std::string_view body, BaseResultProtocol& reply);
  void (*received)(const void* sent, const BaseResultProtocol& reply);
  void (*failed)(const BaseResultProtocol& reply);
};

namespace receiving {

template <class Request>
void forget(const Request&) {}
template <class Reply>
void failed(const Reply&) {}

template <class Request>
void write(const Request& sent, bsJsonForm& form) {
  form.AddFields(Request::record(), &sent);
}

// Of any endpoint: `type` is that of the whole body.
std::string readBody(std::string_view text, const records::Type& type, BaseResultProtocol::CommonBody& body,
                     BaseResultProtocol::CommonBody& common);

template <class Reply>
std::string read(std::string_view text, Reply& reply) {
  std::string reason = readBody(text, records::typeOf<typename Reply::BODY>, reply.body, reply.cmnbody);
  if (!reason.empty()) {  // a body that was read in half is none
    std::destroy_at(&reply.body);
    std::construct_at(&reply.body);
  }
  return reason;
}

template <class Exchange, auto received>
inline constexpr Receiver by{
    [](const void* sent) { forget(*static_cast<const typename Exchange::Request*>(sent)); },
    [](const void* sent, bsJsonForm& form) {
      write(*static_cast<const typename Exchange::Request*>(sent), form);
    },
    []() -> std::shared_ptr<BaseResultProtocol> { return std::make_shared<typename Exchange::Reply>(); },
    [](std::string_view text, BaseResultProtocol& reply) {
      return read(text, static_cast<typename Exchange::Reply&>(reply));
    },
    [](const void* sent, const BaseResultProtocol& reply) {
      received(*static_cast<const typename Exchange::Request*>(sent),
               static_cast<const typename Exchange::Reply&>(reply));
    },
    [](const BaseResultProtocol& reply) { failed(static_cast<const typename Exchange::Reply&>(reply)); }};

}  // namespace receiving
