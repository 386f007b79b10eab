/*
 * Speaks to a battle server through a bare socket, so that a test decides which bytes go out and
 * when any are read. The constructor connects and sends the upgrade request without awaiting the
 * answer, which hears() later finds among the other bytes.
 */
#pragma once
#include <arpa/inet.h>
#include <unistd.h>

#include "protocol/Framing.h"

// A client of a battle server that writes its own bytes, and reads only when it is told to:
//
//   RawLink raw(battle_url);
//   raw.write(RawLink::framed("{}", 1000));
//   EXPECT_TRUE(raw.hears("s2c:invalidMessage"));
class RawLink {
 public:
  RawLink(const std::string& url, const std::string& headers = "Host: localhost\r\n",
          const std::string& early = "") {
    // The port follows the last colon, and stoi stops at the slash: ":8080/link/x" gives 8080.
    sockaddr_in address{AF_INET, htons(std::stoi(url.substr(url.rfind(':') + 1))), {htonl(INADDR_LOOPBACK)}};
    const timeval longest{.tv_sec = 20};
    ::setsockopt(socket_, SOL_SOCKET, SO_RCVTIMEO, &longest, sizeof longest);
    static_cast<void>(::connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address));
    write("GET " + url.substr(url.find('/', 5)) + " HTTP/1.1\r\n" + headers +
          "Upgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\n"
          "Sec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n\r\n" +
          early);
  }
  ~RawLink() { ::close(socket_); }

  static std::string framed(const std::string& message, int times = 1) {
    Framing framing(Framing::Client);
    while (times-- > 0) framing.send(message);
    return framing.output();
  }
  void write(const std::string& bytes) { ::send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  bool hears(const std::string& words) {
    char piece[4096];
    // What was heard is kept, so words from an earlier read still count. False after 20 silent
    // seconds or a closed socket.
    for (ssize_t size; heard_.find(words) == heard_.npos; heard_.append(piece, size))
      if ((size = ::recv(socket_, piece, sizeof piece, 0)) <= 0) return false;
    return true;
  }

 private:
  const int socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  std::string heard_;
};
