#pragma once
#include "engine/base/Event.h"
#include "protocol/BattlePackets.h"

// The link to a battle server. It has no thread: `update`, once a frame, moves it on and hands over what has
// come.
//
//   ws = CWebSocketFactory::createWebSocket(url);
//   ws->onMessage.subscribe(this, [this](std::string_view message) { hear(message); });
//   ws->connect();
//   ws->sendBinary(CPacket_c2s_enter{});  // lost unless it `isOpen`
//
// Its end comes the same way, as one last packet of the type `PacketType::linkClosed` or `linkFailed`. It
// fails when it isn't open after 30 seconds, or no ping is answered for as long.
//
// A test's Driver lets no frame pass until the server has said all that it has to say by then.
namespace btl {

class CWebSocket {
 public:
  virtual ~CWebSocket() = default;

  Event<std::string_view> onMessage;  // a handler may disconnect or destroy the link

  virtual void connect() {}
  // Drops what hasn't been handed over. A link that was open or opening brings the closed packet.
  virtual void disconnect() {}
  virtual void send(std::string_view /*message*/) {}
  virtual bool isOpen() const { return true; }
  virtual void update() {}

  template <class Packet>
  void sendBinary(const Packet& packet) {
    send(packetText(packet));
  }
};

struct CWebSocketFactory {
  // For ws and wss. Its patience goes by `seconds`, or else by the real time of the `Clock`.
  static std::unique_ptr<CWebSocket> createWebSocket(const std::string& url,
                                                     std::function<double()> seconds = {});
};

}  // namespace btl
