#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "engine/touch/Uncopied.h"

// A change of looks that takes a moment, in real time.
class Glide {
 public:
  // Calls `show` each frame with how far it has come, from 0 to 1. At once with 1 when there is no time to
  // take or nobody to see it. Takes the place of the one before.
  void start(Component& owner, float seconds, std::function<void(float)> show);
  void finish();  // shows the end now
  void stop();    // stays where it is
  bool going() const { return show_ != nullptr; }

 private:
  Uncopied<std::function<void(float)>> show_;
  Uncopied<Running> running_;
};
