#pragma once
#include "server/World.h"

namespace server {

struct Request {
  std::string path;                                         // without the slash before it
  std::map<std::string, std::string, std::less<>> headers;  // their names in lower case
  std::string body;
};
struct Reply {
  int status;
  std::string body, cookie;
};

// The game behind the addresses: one request after the other.
class Game {
 public:
  Game(World& world, std::function<DateTime()> now) : world_(world), now_(std::move(now)) {}
  Reply answer(const Request& request);
  Reply refuse(int status) const;  // as it is told without any answer
  void endSessions() { sessions_.clear(); }

 private:
  struct Session {
    std::uint64_t player_id;
    std::int64_t day;   // that the player knows of
    std::string asked;  // last
    Player known;       // before that
  };
  Session* sessionOf(const Request& request);
  std::string open(std::uint64_t player_id);

  World& world_;
  const std::function<DateTime()> now_;
  std::map<std::string, Session, std::less<>> sessions_;
};

}  // namespace server
