#pragma once
#include <string>

#include "app/bsSingleton.h"

// Tells the push-notification service which topics the player wants. It stays off without its settings.
class gsPushService : public bsSingleton<gsPushService> {
 public:
  void Create();
  void SetTag(const std::string& name, const std::string& value);

 private:
  bool on_ = false;
};
