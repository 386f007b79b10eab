/*
 * Shows and hides the window with two tween groups, 0 for the way in and 1 for the way out. Both
 * the end of the way out and the waiting task read is_disp, so a ReverseIn() meanwhile keeps the
 * window active and ends the wait.
 */
#include "game/avatars/status/UIAvatarTopMainWindowPlus.h"

void UIAvatarTopMainWindowPlus::play(int group, std::function<void()> done) {
  const auto tween = object()->getOrAdd<UITweenManager>();
  tween->InitFromObject(object(), false);
  tween->SetEnabled(1 - group, false);
  tween->playOnce(group, std::move(done));
}

void UIAvatarTopMainWindowPlus::ReverseIn() {
  is_disp = true;
  SetActive(true);
  play(0);
}

Task<> UIAvatarTopMainWindowPlus::FadeOut() {
  if (std::exchange(is_disp, false) && object()->isActiveInTree())
    play(1, [this] { SetActive(is_disp); });
  else
    SetActive(false);
  // self is a parameter because a capture would be gone with this temporary lambda once the task
  // suspends.
  return [](Ref<UIAvatarTopMainWindowPlus> self) -> Task<> {
    while (self && !self->is_disp && self->object()->isActiveInTree()) co_await nextFrame();
  }(this);
}
