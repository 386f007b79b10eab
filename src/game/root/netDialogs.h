#pragma once
#include "engine/base/Token.h"
#include "net/netScreen.h"

// Shows what requests ask of the player and of the screen.
struct netDialogs : netScreen {
  void Ask(const std::string& caption, const std::string& text, const std::string& button,
           Answer answer) override;
  void Ask(int dialog_data, Answer answer) override;
  void Indicator(Busy busy) override;
  void LeaveTo(bsScene::ID scene) override;

 private:
  Token busy_;
};
