#pragma once
#include <string>

#include "net/netSeq.h"

// Another device that talks to the server while the game runs, without a screen or a store:
//
//   Peer other(game.server().address(), "other");
//   other.ask<netSeqRegist>({"ソラ"});
//   other.ask<netSeqAuth>();
//   EXPECT_EQ(other.ask<netSeqPlayer>().body.player_name, "ソラ");
class Peer {
  template <class Exchange>
  static Exchange partsOf(const netSequenceOf<Exchange>&);

 public:
  Peer(std::string server, std::string uuid) : server_(std::move(server)), uuid_(std::move(uuid)) {}

  // Waits for the reply. One with another status than is expected ends the test.
  template <class Sequence, class Of = decltype(partsOf(std::declval<Sequence>()))>
  typename Of::Reply ask(const typename Of::Request& sent = {}, int expected = 200) {
    return static_cast<const typename Of::Reply&>(*exchange(Of::endpoint, Of::receiver, &sent, expected));
  }

  std::string backupId;

 private:
  std::shared_ptr<BaseResultProtocol> exchange(const Endpoint& endpoint, const Receiver& receiver,
                                               const void* sent, int expected);

  std::string server_, uuid_, cookie_;
};
