#pragma once
#include "engine/task/Task.h"
#include "protocol/Endpoint.h"

struct BaseResultProtocol;
struct NetRequest;

// A request to the game server, as whoever made it sees it: `netSeqAvatarName({1, name}, callback)`, see
// netSeq.h. It is queued at once, and goes on to its end whether or not this is kept. A task can wait for it
// with `co_await sequence;`.
class netSequence {
 public:
  enum RESULT { NONE, SUCCESS, RETRY, TITLE, ERROR };
  RESULT Result() const;
  bool IsFinish() const { return Result() != NONE && Result() != RETRY; }
  auto operator co_await() const {
    return until([self = *this] { return self.IsFinish(); });
  }

  // The server is closed: drops all requests and leaves for the scene that says so.
  static void Maintenance();

 protected:
  netSequence(const Endpoint& endpoint, const Receiver& receiver, std::shared_ptr<const void> sent,
              std::function<bool(const BaseResultProtocol&)> callback, bool insertTop);
  std::shared_ptr<const BaseResultProtocol> reply() const;

 private:
  std::shared_ptr<NetRequest> request_;
};
