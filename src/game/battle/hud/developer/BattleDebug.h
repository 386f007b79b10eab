#pragma once
#include "engine/scene/Component.h"

namespace btl {

// What developers see over the battle. Nothing so far.
class BattleDebug : public Component {
 public:
  void Init() {}
};

}  // namespace btl
