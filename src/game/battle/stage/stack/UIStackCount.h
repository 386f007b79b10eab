#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The two digits that say how many commands are waiting.
class UIStackCount : public Component {
 public:
  void update() override;

 private:
  int beforeCount = 0;
};

}  // namespace btl
