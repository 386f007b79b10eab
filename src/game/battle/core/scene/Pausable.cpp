/*
 * Reacts to changes of a flag: when it rises, freeze stops puppets and lists them, and when it
 * falls, Resume empties that list and restarts them.
 */
#include "game/battle/core/scene/Pausable.h"

#include "engine/content/Parts.h"
#include "engine/puppet/Puppet.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"

namespace btl {

void Pausable::update() {
  // The exchange stores the new value and returns the old, so each change is acted on once.
  if (std::exchange(prevPausing, pausing) != pausing) pausing ? Pause() : Resume();
  if (pausing) PauseCharacter();
}

void Pausable::Pause() {
  for (const auto& puppet : pauseGameObject->getAllInChildren<Puppet>(false))
    if (std::ranges::find(ignoreGameObjects, puppet->object()) == ignoreGameObjects.end()) freeze(puppet);
  PauseCharacter();
}

void Pausable::Resume() {
  for (const auto& puppet : std::exchange(pausingList, {})) puppet->setPaused(false);
}

void Pausable::PauseCharacter() {
  if (!InGame::CM) return;
  for (const auto& [id, character] : InGame::CM->Characters())
    if (character && character->IsPlayingWaitAnim()) freeze(character->animControl.GetActiveRoot());
}

void Pausable::freeze(Ref<Puppet> puppet) {
  // An already paused puppet isn't listed, so repeated calls add no duplicates and Resume leaves
  // pauses set elsewhere.
  if (!puppet || puppet->paused()) return;
  puppet->setPaused(true);
  pausingList.push_back(puppet);
}

PART(Pausable);

}  // namespace btl
