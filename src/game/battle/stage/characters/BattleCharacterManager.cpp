#include "game/battle/stage/characters/BattleCharacterManager.h"

#include "game/battle/core/scene/InGame.h"

namespace btl {

void BattleCharacterManager::CreateNewCharacter(std::int64_t avatarID, const SBattleAvatar& avatar) {
  BattleData::UserAvatarID = InGame::battle()->getUserAvatarID();
  BattleData::UserTeamID = GetAvatar(BattleData::UserAvatarID).teamID;
  BattleData::RightTeamID = BattleData::OppositTeamID();
  characters[avatarID] =
      SceneObject::create(avatar.param.config.name.text(), object())->add<BattleCharacter>();
  characters[avatarID]->avatarID = avatarID;
}

void BattleCharacterManager::RemoveCharacter(std::int64_t avatarID) {
  if (const auto character = GetCharacter(avatarID)) character->object()->destroy();
  characters.erase(avatarID);
}

Ref<BattleCharacter> BattleCharacterManager::GetCharacter(std::int64_t avatarID) const {
  return characters.contains(avatarID) ? characters.at(avatarID) : nullptr;
}

const CBattleAvatarInfo& BattleCharacterManager::GetAvatar(std::int64_t avatarID) const {
  return InGame::battle()->getAvatar(avatarID);
}

}  // namespace btl
