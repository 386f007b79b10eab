/*
 * Runs a GameServer in a process of its own until a signal ends it. main reads the options, blocks
 * the ending signals, starts the server, prints its address and waits; leaving the scope then
 * closes the server in order. It returns 0 after such an end or for the help, 2 for arguments it
 * doesn't understand and 1 when the server throws.
 */
#include <getopt.h>

#include <csignal>
#include <iostream>

#include "app/Folders.h"
#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "server/GameServer.h"
#include "tables/gdTable.h"

namespace {

constexpr const char* help = R"(game_server --data DIR [--port N]: the game's server alone, for this machine.
It prints its address, for the game's --server, and then which line refuses a request. Ctrl+C ends it.

  --data DIR  keeps the world in DIR; that of a game is the folder "server" in its own
  --port N    listens there instead of where it did the last time
  --help      shows this
)";

}  // namespace

int main(int argc, char** argv) try {
  static const option known[] = {{"data", required_argument, nullptr, 'd'},
                                 {"port", required_argument, nullptr, 'p'},
                                 {"help", no_argument, nullptr, 'h'},
                                 {}};
  GameServer::Options options;
  bool understood = true;
  for (int found; (found = getopt_long(argc, argv, "", known, nullptr)) != -1;) {
    if (found == 'h') {
      std::cout << help;
      return 0;
    }
    if (found == 'd') options.data = optarg;
    // A number that can't be read becomes 0, and a port of 0 counts as not understood below, so
    // "--port 0" is refused too.
    if (found == 'p') options.port = parseNumber<std::uint16_t>(optarg).value_or(0);
    if (found == '?' || (found == 'p' && !options.port)) understood = false;
  }
  if (!understood || optind < argc || options.data.empty()) {
    std::cerr << help;
    return 2;
  }

  // Threads inherit the mask of the one that starts them, so these signals wait for sigwait below
  // and interrupt none of the server's threads.
  sigset_t ends;
  sigemptyset(&ends);
  for (int signal : {SIGINT, SIGTERM}) sigaddset(&ends, signal);
  // A closed terminal ends it as well, except under nohup.
  struct sigaction hangUp;
  sigaction(SIGHUP, nullptr, &hangUp);
  if (hangUp.sa_handler != SIG_IGN) sigaddset(&ends, SIGHUP);
  sigprocmask(SIG_BLOCK, &ends, nullptr);  // before the server's threads are there

  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  Log::setLevel(Log::Level::Debug);
  options.content = server::Content::shipped();
  const GameServer server(std::move(options));
  std::cout << server.address() << std::endl;
  int signal;
  sigwait(&ends, &signal);
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
