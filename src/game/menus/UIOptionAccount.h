#pragma once
#include "ui/dialog/UIModalBase.h"

// Fetches the player's transfer code and shows it beside the public id. It keeps the screen dark from the
// request to the last of its dialogs, and then goes by itself.
//
//   UIOptionAccount::Begin();
class UIOptionAccount : public UIModalBase {
 public:
  static void Begin();

 private:
  void OnCreate() override;
  Task<> flow();
};
