#pragma once
#include <chrono>

#include "engine/base/DateTime.h"
#include "server/ServerContent.h"
#include "server/battle/LinkFault.h"

namespace server {
struct Call;
}

// The game server, for this machine only. It answers in threads of its own as long as it lives:
//
//   GameServer server({.data = folder / "server", .content = server::Content::shipped()});
//   server.address();  // "http://127.0.0.1:40123/"
class GameServer {
 public:
  struct Options {
    std::filesystem::path data;  // for one server at a time; left out, the world lives in memory
    server::Content content;
    std::function<void(gdTable&)> tables;       // fills them; the game's own files if left out
    std::function<DateTime()> now = japanTime;  // asked in any thread
    std::uint64_t seed = 0;                     // of chance; 0 makes it another one each time
    std::uint16_t port = 0;                     // left out, the one of the last time, or any
    std::chrono::seconds patience{10};          // with a connection on which nothing happens
  };
  static constexpr unsigned mostConnections = 128;

  // Throws std::runtime_error, also when another server uses the folder.
  explicit GameServer(Options options);
  ~GameServer();

  const std::string& address() const;
  static DateTime japanTime();

  // Registers one who skips the first tutorial; its id.
  std::uint64_t addPlayer(const std::string& uuid, const std::string& player_name);
  std::uint64_t playerOf(const std::string& uuid);  // 0 when the device has none
  // Between two requests, with all that an answer has (server/Call.h). What it throws is passed on, and
  // nothing is changed then. Id 0 is for what concerns no single player.
  //
  //   server.change(id, [](server::Call& call) { give(call, {.type = eDovin, .num = 100}); });
  void change(std::uint64_t player_id, const std::function<void(server::Call&)>& how);
  void setChance(std::uint64_t seed);

  // For tests: what goes wrong with a request. Only with a status of its own is nothing done for it.
  struct Fault {
    std::chrono::milliseconds delay{};
    int status = 0;
    enum { None, Garbage, Cut, Drop } reply = None;
  };
  // Asked for every request, also for files, pages and the handshakes of links ("link/…"), in any thread.
  void setFaults(std::function<Fault(const std::string& path)> faults);
  void setLinkFaults(server::LinkFaults faults);
  struct Load {
    std::size_t links = 0, rooms = 0;  // pairings, battles, visits to the lobby and matches
    bool operator==(const Load&) const = default;
  };
  Load load();
  // All have to log in again.
  void endSessions();
  // Newer master data, as the master reply brings them: {"m_item":[…],"delete_list":[…]}
  void publish(DateTime date, const std::string& changes);

 private:
  struct Http;
  const std::unique_ptr<Http> http_;
};
