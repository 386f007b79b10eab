#pragma once
#include "engine/scene/Component.h"
#include "game/battle/core/facade/ICmd.h"

namespace btl {

// Touches on the fighters. None is taken yet.
class CharacterTouch : public Component {
 public:
  Task<> Load() { co_return; }
  Task<> CreateCharacterCollision() { co_return; }
  void BattleInit() {}
  void OnAddCommand(const ICmd&) {}
  void DeadCharacter(std::int64_t /*avatarID*/) {}
};

}  // namespace btl
