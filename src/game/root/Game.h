#pragma once
#include <optional>
#include <string>

#include "app/device/Device.h"
#include "engine/base/Token.h"
#include "server/GameServer.h"

class Engine;

struct GameOptions {
  std::string server;        // where it plays; empty: with a server of its own
  std::string link;          // that started it
  bool battleDebug = false;  // battles show the developers' overlay
  bool designRoom = false;   // in place of the game
  bool wholeLibrary = false;
};

// The game in a running engine, from its first scene to the end of the process.
class Game {
 public:
  // False when it can't begin. The window then says why.
  static bool start(Engine& engine, const GameOptions& options = {});

  Game(Engine& engine, const GameOptions& options);
  ~Game();

 private:
  Token alone_;
  Device device_;
  std::optional<GameServer> server_;
};
