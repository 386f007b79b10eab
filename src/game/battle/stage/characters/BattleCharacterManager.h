#pragma once
#include "game/battle/core/facade/CAction.h"
#include "game/battle/core/facade/CBattleAvatarInfo.h"
#include "game/battle/stage/characters/BattleCharacter.h"

namespace btl {

// Has a character for every fighter, and puts the player's side on the left. They don't move yet.
class BattleCharacterManager : public Component {
 public:
  void Init() {}
  void BattleInit() {}

  void CreateNewCharacter(std::int64_t avatarID, const SBattleAvatar& avatar);
  void RemoveCharacter(std::int64_t avatarID);
  const std::map<std::int64_t, Ref<BattleCharacter>>& Characters() const { return characters; }
  Ref<BattleCharacter> GetCharacter(std::int64_t avatarID) const;
  const CBattleAvatarInfo& GetAvatar(std::int64_t avatarID) const;

  void OnAddCommand(const ICmd&) {}
  void OnRemoveCommand(const ICmd&) {}
  void AttackBegin(CAction) {}
  void ExchangeFrontBack(std::int64_t /*toBack*/, std::int64_t /*toFront*/) {}
  Task<> WaitCharactersMotionEnd() { co_return; }

 private:
  std::map<std::int64_t, Ref<BattleCharacter>> characters;
};

}  // namespace btl
