#pragma once
#include "app/scene/bsScene.h"
#include "net/NetRequest.h"

// What becomes of a failed request and of those behind it: Retry sends it again, all others end them.
enum class Closing : std::uint8_t { Through, Error, Retry, Title, Home, Store };

struct Reaction {
  Closing closing;
  Recovery recovery = Recovery::None;
  bool asks = false;  // in a dialog before that
  std::string caption, text, button;
};

// What the status of the request's reply calls for. The request may take this recovery.
Reaction reactionTo(const NetRequest& request, bsScene::ID scene);
