#pragma once
#include <cstdint>
#include <functional>
#include <string>

#include "app/bsSingleton.h"
#include "engine/base/DateTime.h"
#include "engine/base/Token.h"

// While the game is in the background, notices tell the player when stamina and battle points are full again.
class gsLocalNotification : public bsSingleton<gsLocalNotification> {
 public:
  struct Refill {
    std::uint32_t value, max;
    DateTime full;  // when it will be, on the server's clock
  };
  // What the player's data and the string table know.
  struct Source {
    std::function<Refill()> stamina, battlePoints;
    std::function<std::string(int id)> text;
  };

  bool NotifyStamina = false;  // both notices

  void Create(Source source);

 private:
  void onPause();
  void onResume();

  Source source_;
  Token whenPaused_, whenResumed_;
};
