/*
 * Clears the interface off the 2D camera and puts a layout there instead, each until its token
 * goes. DisableGameObject has to come first, or it would hide the new layout too.
 */
#include "game/powerup/UIEquipmentEffectBase.h"

#include "ui/common/cmnNetworkIndicator.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/view/cmnUIManager.h"

Token UIEquipmentEffectBase::DisableGameObject() {
  std::vector<Ref<SceneObject>> hidden;
  for (const auto& child : cmnUIManager::Cam2d()->children())
    if (child->isActive() && !cmnNetworkIndicator::Is(*child)) hidden.emplace_back(*child);
  for (const auto& object : hidden) object->setActive(false);
  return Token([hidden] {
    for (const auto& object : hidden) object->setActive(true);
  });
}

FullScreen::FullScreen(std::uint32_t res_id)
    : object_(cmnUIUtility::CreatePrefab(res_id, cmnUIManager::Cam2d())),
      gone_([object = object_] { object->destroy(); }) {
  // Cuts the name at its first bracket; without one, it stays whole.
  object_->setName(object_->name().substr(0, object_->name().find('(')));
  cmnUIUtility::BringToFront(object_);
}
