/*
 * Builds a map of effects from the table, then clones an effect's layout under a given parent when
 * it is played. `Create` has to run first: it fills the map and subscribes to touches, which
 * `touched` turns into plays on the 2D interface.
 */
#include "ui/widgets/bsEffectUiManager.h"

#include "app/input/bsInputTouch.h"
#include "engine/scene/World.h"
#include "engine/ui/Painter.h"
#include "tables/gdTable.h"
#include "tables/rows/EffUiTable.h"
#include "ui/common/bsEffectTouchEffect.h"
#include "ui/common/cmnUtilities.h"
#include "ui/view/cmnUIManager.h"

namespace {

constexpr int touch = 1;  // its key in EffUiTable

}  // namespace

void bsEffectUiManager::Create() {
  effects_.clear();
  // Rows without a resource are left out, so `Play` finds nothing for them.
  for (const auto& row : gdTable::Instance()->EffUi)
    if (row.resID != 0) effects_[row.key] = {row.resID, row.scale};
  touches_ = bsInputTouch::Instance()->OnTouchBegin.subscribe(
      [this](const bsTouchData& finger) { touched(finger); });
}

Ref<SceneObject> bsEffectUiManager::Play(int key, Ref<SceneObject> parent) {
  constexpr int frontMost = 4002;
  const auto found = effects_.find(key);
  if (found == effects_.end() || !parent) return {};
  auto& [resID, scale, layout] = found->second;
  // `layout` refers into the map, so a template that has loaded is kept for later plays.
  if (!layout) layout = cmnUtilities::CreateResource<const SceneObject>(resID);
  if (!layout) return {};
  const auto effect = layout->clone(parent);
  effect->setScale(effect->scale() * scale);
  const auto life = effect->add<bsEffectTouchEffect>();
  life->SetLayer(parent->layer());
  life->SetRenderQueue(frontMost);
  return effect;
}

// Over the dialogs, too.
void bsEffectUiManager::touched(const bsTouchData& finger) {
  const auto effect = Play(touch, cmnUIManager::Gui2d());
  if (!effect) return;
  // Comes after `Play`, which gives the effect its parent's layer.
  effect->setLayerOfTree(World::get().layer("Gui2DDialog"));
  if (const auto camera = Painter::get().cameraOf(*effect))
    effect->setWorldPosition(camera->toWorld(finger.PositionStart));
}
