/*
 * Slides a window out, swaps its entry and slides it in again, with isMove as the lock that
 * sliding and closing share.
 */
#include "ui/dialog/UIPagingDialog.h"

#include "assets/sound/gsSound.h"
#include "engine/base/Clock.h"
#include "engine/ui/Screen.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

Task<> UIPagingDialog::ChangeData(int dir) {
  constexpr float width = Screen::virtualWidth;
  bsExclusiveOnClickMan::Reset();  // one can leaf quickly
  while (isMove) co_await nextFrame();
  isMove = true;
  gsSound::PlaySE(Table::eSoundSETable::SE_PAGE_EJECTION);
  // With dir 1 it leaves from 0 to -width and returns from +width to 0.
  co_await MovePosition(0, -dir * width);
  TurnPage(dir);
  co_await MovePosition(dir * width, 0);
  isMove = false;
}

Task<> UIPagingDialog::MovePosition(float from, float to) {
  constexpr float seconds = 0.1f;
  for (float time = 0; time < seconds; time += Clock::get().frameTime()) {
    object()->setPosition({std::lerp(from, to, time / seconds), 0, 0});
    co_await nextFrame();
  }
  object()->setPosition({to, 0, 0});
}

void UIPagingDialog::CloseAtRest(std::function<void()> then) {
  // isMove stays set from here on, so a ChangeData that still waits never gets its turn.
  if (!std::exchange(isMove, true)) Close(std::move(then));
}
