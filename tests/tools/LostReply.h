#pragma once
#include "tests/tools/Playing.h"

// Taps a button whose request the server carries out, but whose reply comes too late; the player tries again.
inline void tapAndSendTwice(Playing& game, std::string_view button, const Endpoint& endpoint) {
  Token lost = game.hold(endpoint);
  game.tap(button);
  game.pass(TimeSpan::seconds(61));
  game.until([&] { return !game.dialog().empty(); });
  lost.drop();
  game.answer();
}
