#pragma once
#include "app/bsSingleton.h"

// Tells the install-attribution service that a player has finished the first tutorial. It stays off without
// its settings.
class gsAttribution : public bsSingleton<gsAttribution> {
 public:
  void Start();
  bool IsEnabled() const { return on_; }
  void EventTutorial();

 private:
  bool on_ = false;
};
