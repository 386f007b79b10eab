#pragma once
#include "engine/base/Ref.h"
#include "net/netSequence.h"
#include "protocol/Reply.h"

// How a request has ended, for the task that asked: true when the server has said yes.
template <class Reply>
class Replied {
 public:
  explicit Replied(std::shared_ptr<const Reply> reply) : reply_(std::move(reply)) {}
  explicit operator bool() const { return StatusCode() == 200; }
  std::int32_t StatusCode() const { return reply_->StatusCode(); }
  const Reply& operator*() const { return *reply_; }
  const Reply* operator->() const { return reply_.get(); }

 private:
  std::shared_ptr<const Reply> reply_;
};

// The requests that screens make, each with the values of its XRequestBody; the header of its records in
// protocol/ names them all. A task asks, and gets the reply:
//
//   const auto reply = co_await netSeqItemSale::Ask({item_id, num});
//   if (reply) show(reply->body); else if (reply.StatusCode() == SC_ExceedDovinLimit) …
//
// By then the player's data have taken the reply over or, after an error, the player has seen and closed its
// dialog. The request goes on to its end even when the task doesn't.
//
// Outside tasks there is a callback, which is skipped when its owner is gone:
// `netSeqItemSale({item_id, num}, {this, [this](auto& reply) { … }})`. With true even an error counts as a
// success.
template <class Exchange>
class netSequenceOf : public netSequence {
 public:
  using Request = typename Exchange::Request;
  using Reply = typename Exchange::Reply;

  struct Callback {
    Callback(std::nullptr_t) {}
    Callback(Living* its, std::function<bool(const Reply&)> work) : owner(its), call(std::move(work)) {}
    Ref<Living> owner;
    std::function<bool(const Reply&)> call;
  };

  static Task<Replied<Reply>> Ask(Request request = {}) {
    const netSequenceOf sequence(std::move(request), nullptr);
    co_await sequence;
    co_return Replied(std::static_pointer_cast<const Reply>(sequence.reply()));
  }

  netSequenceOf(Request request, Callback callback)
      : netSequenceOf(std::make_shared<const Request>(std::move(request)), std::move(callback)) {}
  // One that is shared is read when it is sent, and again each time.
  netSequenceOf(std::shared_ptr<const Request> request, Callback callback, bool insertTop = false)
      : netSequence(
            Exchange::endpoint, Exchange::receiver, std::move(request),
            [callback = std::move(callback)](const BaseResultProtocol& reply) {
              return callback.owner && callback.call(static_cast<const Reply&>(reply));
            },
            insertTop) {}
  // For one that carries nothing. At the head of the queue it is sent before all that wait there.
  explicit netSequenceOf(Callback callback, bool insertTop = false)
      : netSequenceOf(std::make_shared<const Request>(), std::move(callback), insertTop) {
    static_assert(std::derived_from<Request, NoFields>);
  }
};
