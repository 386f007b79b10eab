#pragma once
#include "server/Call.h"

namespace server {

struct Request {
  std::string path;                                         // without the slash before it
  std::map<std::string, std::string, std::less<>> headers;  // their names in lower case
  std::string body;

  std::string header(std::string_view name) const;  // empty without it
};
struct Reply {
  int status;
  std::string body, cookie;
};

// The game behind the addresses: leads one request after the other to its answer, each in a transaction.
class Dispatcher {
 public:
  Dispatcher(World& world, std::function<DateTime()> now);

  Reply answer(const Request& request);
  Reply refuse(int status) const;  // as it is told without any answer
  // The same for what isn't a request. What it throws is passed on, and nothing is changed then.
  void change(std::uint64_t player_id, const std::function<void(Call&)>& how);
  // What battles have left to be stored, each in a transaction. It also comes before a request or a change.
  void doDeeds();
  void endSessions() { sessions_.clear(); }

 private:
  struct Route;
  struct Session {
    std::uint64_t player_id;
    std::string uuid;
    std::int64_t day;  // that the player knows of
    DateTime last;     // when something was asked
    std::uint64_t last_id = 0;
  };
  static const Route* routeOf(std::string_view path);
  Session* sessionOf(const Request& request);
  std::optional<Reply> repeat(const Route& route, const Request& request, Session& session);
  Reply run(const Route& route, const Request& request, Session* session);
  void keepPoints(Session& session, DateTime now);
  Reply replyOf(int status, const Shape& shape, void* body) const;
  std::string open(std::uint64_t player_id, const std::string& uuid);

  World& world_;
  const std::function<DateTime()> now_;
  std::map<std::string, Session, std::less<>> sessions_;
};

}  // namespace server
