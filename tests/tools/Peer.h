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
  template <const Endpoint& endpoint, class Request, class Reply>
  struct Parts {
    static constexpr const Endpoint* where = &endpoint;
    using Sent = Request;
    using Got = Reply;
  };
  template <const Endpoint& endpoint, class Request, class Reply>
  static Parts<endpoint, Request, Reply> partsOf(const netSequenceOf<endpoint, Request, Reply>&);

 public:
  Peer(std::string server, std::string uuid) : server_(std::move(server)), uuid_(std::move(uuid)) {}

  // Waits for the reply. One with another status than is expected ends the test.
  template <class Sequence, class Of = decltype(partsOf(std::declval<Sequence>()))>
  typename Of::Got ask(const typename Of::Sent& sent = {}, int expected = 200) {
    return static_cast<const typename Of::Got&>(*exchange(*Of::where, &sent, expected));
  }

  std::string backupId;

 private:
  std::shared_ptr<BaseResultProtocol> exchange(const Endpoint& endpoint, const void* sent, int expected);

  std::string server_, uuid_, cookie_;
};
