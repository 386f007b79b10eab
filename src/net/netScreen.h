#pragma once
#include <functional>
#include <string>

#include "app/scene/bsScene.h"

// What requests ask of the screen and of the player. game/root/netDialogs.h fills it in.
struct netScreen {
  virtual ~netScreen() = default;

  // Called once: with true after a tap on the button, with false when the dialog was closed in any other way.
  using Answer = std::function<void(bool tapped)>;
  // One button. Nothing else goes on until it is answered.
  virtual void Ask(const std::string& caption, const std::string& text, const std::string& button,
                   Answer answer) = 0;
  // The same with the texts of a row of the dialog-data table.
  virtual void Ask(int dialog_data, Answer answer) = 0;

  // That the network is busy. What the player hasn't asked for goes on in the background and takes no
  // touches.
  enum class Busy { No, InBackground, Waiting };
  virtual void Indicator(Busy busy) = 0;
  virtual void LeaveTo(bsScene::ID scene) = 0;  // fades out for a second, then asks for the scene
};
