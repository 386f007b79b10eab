#pragma once
#include "net/netSequence.h"
#include "net/records/Reply.h"

// The requests that screens make, each with the values of its XRequestBody and its callback:
//
//   netSeqItemSale({item_id, num}, [](const ItemSaleResultProtocol& reply) { … });
//
// The callback is called once, at the end. By then the player's data have taken the reply over or, after an
// error, the player has seen and closed its dialog. With true even an error counts as a success.
template <const Endpoint& endpoint, class Request, class Reply>
class netSequenceOf : public netSequence {
 public:
  using Callback = std::function<bool(const Reply&)>;

  netSequenceOf(Request request, Callback callback)
      : netSequenceOf(std::make_shared<const Request>(std::move(request)), std::move(callback)) {}
  // One that is shared is read when it is sent, and again each time.
  netSequenceOf(std::shared_ptr<const Request> request, Callback callback, bool insertTop = false)
      : netSequence(
            endpoint, std::move(request),
            [callback = std::move(callback)](const BaseResultProtocol& reply) {
              return callback && callback(static_cast<const Reply&>(reply));
            },
            insertTop) {}
  // At the head of the queue it is sent before all that wait there.
  explicit netSequenceOf(Callback callback,
                         bool insertTop = false) requires std::derived_from<Request, NoFields>
      : netSequenceOf(std::make_shared<const Request>(), std::move(callback), insertTop) {}
};

#define ENDPOINT(name, ...)                                                                       \
  struct name##RequestBody;                                                                       \
  struct name##ResultProtocol;                                                                    \
  struct netSeq##name : netSequenceOf<endpoints::name, name##RequestBody, name##ResultProtocol> { \
    using netSequenceOf::netSequenceOf;                                                           \
  };
#include "net/records/Endpoints.inc"
#undef ENDPOINT
