#pragma once
#include "engine/scene/Component.h"

namespace btl {

// The windows that explain commands and fighters. None opens yet.
class BattleDialog : public Component {
 public:
  void UpdateUnitDetail(std::int64_t /*avatarID*/) {}
};

}  // namespace btl
