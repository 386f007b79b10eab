/*
 * Darkens or whitens the screen through the cover that Create finds in the scene, so Create comes
 * before Play.
 */
#include "ui/view/bsFadeManager.h"

#include "app/bs.h"
#include "engine/scene/World.h"
#include "engine/ui/Widget.h"
#include "ui/view/cmnUIManager.h"

void bsFadeManager::Create() {
  const auto cover = cmnUIManager::Gui2d()->find(bs::fade);
  if (cover) fade_ = cover->getOrAdd<UIFade>();
}

void bsFadeManager::Play(bool fadeIn, float seconds, int colorIndex, bool isDeepLayer) {
  const auto cover = fade_->object();
  if (const auto widget = cover->get<Widget>())
    widget->setColor(colorIndex == 1 ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1});
  cover->setLayer(World::get().layer(isDeepLayer ? "Gui2DDialog" : "Gui2DFade"));
  fade_->Play(fadeIn, seconds);
}

Task<> bsFadeManager::Fade(bool fadeIn) {
  Instance()->Play(fadeIn);
  // The manager may go during the wait, so it is looked up anew each time, and none counts as
  // finished.
  co_await until([] { return !Instance() || Instance()->IsFinish(); });
}
