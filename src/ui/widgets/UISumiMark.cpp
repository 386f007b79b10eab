/*
 * Hides a mark, then brings it down by fading it in and shrinking it from 2.5 times its size, and
 * plays an effect on it when the shrinking ends.
 */
#include "ui/widgets/UISumiMark.h"

#include "engine/motion/TweenKinds.h"
#include "engine/ui/Widget.h"
#include "ui/widgets/bsEffectUiManager.h"

void UISumiMark::InitSumiMark() {
  if (const auto mark = object()->get<Widget>()) mark->setAlpha(0);
}

void UISumiMark::StartSumiMark() {
  constexpr int stamp = 11;  // in EffUiTable
  constexpr float fall = 0.2f;
  object()->setScale(2.5f);
  tweenTo<TweenAlpha>(object(), 1, fall);
  tweenTo<TweenScale>(object(), {1, 1}, fall, [this] {
    if (bsEffectUiManager::Instance()) bsEffectUiManager::Instance()->Play(stamp, object());
  })->curve = Curve::EaseIn;
}
