/*
 * Fades a widget's alpha between 0 (open) and 1 (covering), by tween or at once, and keeps a flag
 * while a tween runs.
 */
#include "ui/view/UIFade.h"

#include "engine/motion/TweenKinds.h"
#include "engine/touch/TouchArea.h"
#include "engine/ui/Widget.h"

void UIFade::OnAwake() { object()->getOrAdd<TouchArea>(); }

void UIFade::Play(bool fadeIn, float seconds) {
  fading_ = bool(tweenTo<TweenAlpha>(object(), fadeIn ? 0 : 1, seconds, [this] { fading_ = false; }));
}

// Running tweens go first, as they would otherwise go on changing the alpha set here.
void UIFade::Immediately(bool fadeIn) {
  while (const auto tween = object()->get<TweenAlpha>()) object()->remove(tween);
  if (const auto cover = object()->get<Widget>()) cover->setAlpha(fadeIn ? 0 : 1);
  fading_ = false;
}

bool UIFade::IsCovered() const {
  const auto cover = object()->get<Widget>();
  return cover && cover->alpha() == 1;
}
