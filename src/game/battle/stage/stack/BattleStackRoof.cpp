/*
 * Stretches the bar from the first icon of a turn to the last, and hides the number where it would
 * be covered or cut off. This is done anew in update(), since the icons move.
 */
#include "game/battle/stage/stack/BattleStackRoof.h"

#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"

namespace btl {

Ref<BattleStackRoof> BattleStackRoof::create(const Template& prefab, Ref<SceneObject> firstIcon) {
  const auto object = prefab->clone(firstIcon);
  object->setName("turn_roof_clone");
  object->setLayerOfTree(firstIcon->layer());
  const auto roof = object->add<BattleStackRoof>();
  roof->sprite_bg1 = object->find("bg_1")->get<Sprite>();
  roof->plate_ = object->find("plate")->get<Sprite>();
  roof->turnLabel = object->find("value")->get<Label>();
  // Has to be read before update() first widens the bar, as it is the base of every later width.
  roof->offsetWidth = roof->sprite_bg1->width();
  return roof;
}

void BattleStackRoof::SetTurn(int turns) { turnLabel->setText(std::to_string(turns)); }

// Half a number would mislead, be it covered by that of a sooner turn or cut off at the row's end.
bool BattleStackRoof::hasRoomForNumber() const {
  const Affine& place = object()->transform();
  const float room = plate_->width() * 0.8f;
  // Roofs whose number is hidden cover nothing, so the nearest one that shows its number counts.
  auto shown = sooner_;
  while (shown && !shown->plate_->object()->isActive()) shown = shown->sooner_;
  if (shown && place({room, 0}).x > shown->object()->worldPosition().x) return false;
  const auto window = sprite_bg1->panel()->worldWindow();
  return !window || place({-room, 0}).x > window->x;
}

void BattleStackRoof::update() {
  if (!tailTransform) return;
  // The row runs to the left, so the tail has a negative x. A tail at -90 widens the bar by 90;
  // one that is the first icon itself adds nothing.
  const float reach = -object()->transform().inverse()(tailTransform->worldPosition().xy()).x;
  sprite_bg1->setWidth(offsetWidth + std::max(0.0f, std::round(reach)));
  const bool isInSight = hasRoomForNumber();
  plate_->object()->setActive(isInSight);
  turnLabel->object()->setActive(isInSight);
}

}  // namespace btl
