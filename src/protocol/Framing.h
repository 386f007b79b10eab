#pragma once
#include <memory>
#include <optional>
#include <string>
#include <vector>

// One end of a WebSocket after the handshake, without the socket: bytes go in and come out.
//
//   for (const std::string& message : framing.receive(bytes)) framing.send(answerTo(message));
//   std::string& due = framing.output();
//   due.erase(0, write(due));
class Framing {
 public:
  enum End { Client, Server };
  struct Close {
    std::uint16_t code = 0;
    std::string message;
  };
  static constexpr std::uint16_t normal = 1000, abnormal = 1006, againstPolicy = 1008;

  explicit Framing(End end);
  ~Framing();

  // The binary messages that these bytes complete. Texts are left out, and pings answered.
  std::vector<std::string> receive(std::string_view bytes);
  void send(std::string_view message);
  void ping();
  void close(std::uint16_t code = normal);
  // Whoever writes it takes away what has gone. An answer to a ping stands behind all that was sent until
  // now, so it tells the other end that there is no more to come.
  std::string& output();

  int pongs() const;
  const std::optional<Close>& closedByPeer() const;
  bool isBroken() const;  // the peer has broken the protocol, or sent too long a message

  static std::string newKey();
  static std::string acceptanceOf(std::string_view key);

 private:
  struct State;
  const std::unique_ptr<State> state_;
};
