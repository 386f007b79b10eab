#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The countdown to a guild battle's start. It isn't shown yet.
class UIWaiting : public Component {
 public:
  void SetUntilTime(float /*seconds*/) {}
};

}  // namespace btl
