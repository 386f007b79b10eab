#pragma once
#include <chrono>
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "engine/base/DateTime.h"
#include "server/Content.h"

class gdTable;

// The game server, for this machine only. It answers in threads of its own as long as it lives:
//
//   GameServer server({.data = folder / "server", .content = GameServer::read(content / "server.json")});
//   server.address();  // "http://127.0.0.1:40123/"
class GameServer {
 public:
  struct Options {
    std::filesystem::path data;  // players, and the port; one server at a time
    server::Content content;
    std::function<void(gdTable&)> tables;  // fills them; the game's own files if left out
    std::function<DateTime()> now = japanTime;
    std::uint64_t seed = 0;  // of chance; 0 makes it another one each time
  };
  // Throws std::runtime_error, also when another server uses the folder.
  explicit GameServer(Options options);
  ~GameServer();

  const std::string& address() const;

  static server::Content read(const std::filesystem::path& file);
  static DateTime japanTime();

  // For tests: what goes wrong with a request. Only with a status of its own is nothing done for it.
  struct Fault {
    std::chrono::milliseconds delay{};
    int status = 0;
    enum { None, Garbage, Cut, Drop } reply = None;
  };
  // Asked for every request, in any thread.
  void setFaults(std::function<Fault(const std::string& path)> faults);
  // All have to log in again.
  void endSessions();
  // Newer master data, as the master reply brings them: {"m_item":[…],"delete_list":[…]}
  void publish(DateTime date, const std::string& changes);

 private:
  struct Http;
  const std::unique_ptr<Http> http_;
};
