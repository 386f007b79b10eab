#pragma once
#include "engine/base/Token.h"
#include "engine/task/Task.h"

// Lets one task at a time go on: `const Token turn = co_await turns.take();`
class Turns {
 public:
  Task<Token> take() { return takeWhenFree(isTaken_); }

 private:
  static Task<Token> takeWhenFree(std::shared_ptr<bool> isTaken) {
    co_await until([&] { return !*isTaken; });
    *isTaken = true;
    co_return Token([isTaken] { *isTaken = false; });
  }

  std::shared_ptr<bool> isTaken_ = std::make_shared<bool>(false);  // a turn may end after its giver
};
