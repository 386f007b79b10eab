#include <csignal>
#include <iostream>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "server/GameServer.h"
#include "tables/gdTable.h"

// game_server TABLES CONTENT DATA: serves until it is told to end, and says which line refuses a request.
int main(int argc, char** argv) try {
  if (argc != 4) {
    std::cerr
        << "game_server needs the folder of the packed tables, server.json, and a folder for its data\n";
    return 2;
  }
  sigset_t ends;
  sigemptyset(&ends);
  for (int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
  sigprocmask(SIG_BLOCK, &ends, nullptr);  // before the server's threads are there

  gdTable::BuiltIn = [tables = std::filesystem::path(argv[1])](const std::string& path) {
    return readBytes(tables / path);
  };
  Log::setLevel(Log::Level::Debug);
  GameServer server({.data = argv[3], .content = GameServer::read(argv[2])});
  std::cout << server.address() << std::endl;
  int signal;
  sigwait(&ends, &signal);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
