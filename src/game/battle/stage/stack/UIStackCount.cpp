/*
 * Splits the stack's count into tens and units, 12 giving 1 and 2, and writes both labels only
 * when it differs from the last one, initially 0.
 */
#include "game/battle/stage/stack/UIStackCount.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/stack/BattleStackManager.h"

namespace btl {

void UIStackCount::update() {
  const int count = InGame::StackManager->GetStackCount();
  if (std::exchange(beforeCount, count) == count) return;
  object()->find("value_10")->get<Label>()->setText(std::to_string(count / 10));
  object()->find("value_1")->get<Label>()->setText(std::to_string(count % 10));
}

}  // namespace btl
