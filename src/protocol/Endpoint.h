#pragma once

// An endpoint of the game server. It stands below its records:
//
//   struct BoxGetRequestBody { … };                          // what is sent
//   struct BoxGetResultProtocol : BaseResultProtocol { … };  // what comes
//   ENDPOINT(BoxGet, "api/box/get.json")
//
// The server answers it with ANSWER(BoxGet), see server/Call.h. The client asks with netSeqBoxGet, see
// net/netSeq.h, and its data take the reply over with RECEIVED(BoxGet), see data/Received.h.
struct Endpoint {
  enum Flags : unsigned {
    WithoutCookie = 1,
    GivesCookie = 2,     // its reply opens the session
    NewSession = 4,      // the player and the session are forgotten before
    OffersRetry = 8,     // when the network fails, wherever the player is
    QuietConflict = 16,  // the screen itself tells of 409
    Poll = 32            // the player goes on meanwhile
  };

  const char* path;
  unsigned flags = 0;
};

struct Receiver;
template <class Exchange>
class netSequenceOf;

#define ENDPOINT(name, ...)                               \
  struct name##Exchange {                                 \
    using Request = name##RequestBody;                    \
    using Reply = name##ResultProtocol;                   \
    static constexpr Endpoint endpoint{__VA_ARGS__};      \
    static const Receiver receiver;                       \
  };                                                      \
  using netSeq##name = netSequenceOf<name##Exchange>;     \
  namespace endpoints {                                   \
  inline constexpr auto& name = name##Exchange::endpoint; \
  }
