#pragma once
#include <memory>

#include "engine/base/Token.h"

class Playing;

// While it lives, one request in ten goes wrong: the reply is late, never comes, is cut off or is garbage,
// the connection breaks, or the server has an error or has forgotten the session. That holds for files, pages
// and the handshakes of links too, and now and then a link breaks.
//
//   FaultyNetwork network(game, 7);
//   game.restartLoggedIn();
//   network.connect();
class FaultyNetwork {
 public:
  FaultyNetwork(Playing& game, std::uint64_t seed);
  ~FaultyNetwork();

  void connect();  // again, after the game was started anew
  Token spare();   // nothing goes wrong, and nothing is counted, until the token is dropped

  bool withholdsReply() const;
  int requests() const;
  int faults() const;

 private:
  struct Line;
  class SlowHttp;

  Playing& game_;
  const std::shared_ptr<Line> line_;
};
