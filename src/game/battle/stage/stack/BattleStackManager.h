#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/ICmd.h"

namespace btl {

// The icons of the commands that wait. None is shown yet.
class BattleStackManager : public Component {
 public:
  void Init() {}
  void BattleInit() {}

  void OnAddCommand(const ICmd&, bool /*useEffect*/) {}
  void OnRemoveCommand(const ICmd&, ECommandRemoveReason) {}  // only its owner and id are filled in
  void OnCommandChange(const ICmd&, ECommandChangeReason) {}
  void OnSwapCommand(int /*id1*/, int /*id2*/, ECommandChangeReason) {}
  void EmptyStack_ForceRemove() {}
};

}  // namespace btl
