/*
 * Lays an unseen touch area over the whole screen, on a panel at depth 209, one below the
 * tutorial.
 */
#include "ui/dialog/UITutorialInvalidTap.h"

#include "engine/scene/World.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Screen.h"

namespace {

constexpr int tutorialWindow = 210;  // the depth at which the tutorial itself lies

}  // namespace

void UITutorialInvalidTap::OnAwake() {
  const auto cover = SceneObject::create("InvalidTap", object());
  // Off until SetInvalidTap, which needs cover_ and so has to come after OnAwake.
  cover->setActive(false);
  cover->setLayer(World::get().layer("Gui2D"));
  cover_ = cover->add<Panel>();
  cover_->setDepth(tutorialWindow - 1);
  cover->add<TouchArea>()->size = Vec2{Screen::virtualWidth, Screen::virtualHeight};
}
