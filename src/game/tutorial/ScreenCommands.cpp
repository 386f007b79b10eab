// The commands 46 to 73: the screen's buttons, and what is laid over them.
#include "app/Debug.h"
#include "engine/scene/World.h"
#include "game/Screens.h"
#include "game/tutorial/Lesson.h"
#include "game/tutorial/gsTutorial.h"
#include "tables/rows/ViewSettingsTable.h"

using qk::Call;
using qk::CommandResult;
using Lesson = TutorialEngine::Lesson;

namespace {

// A retry calls the same command again later, with isFirst() false, so a waiting command has to
// tell its first call from the rest.
CommandResult goOnWhen(bool isDone) { return isDone ? qk::CMD_NEXT : qk::CMD_BREAK_RETRY; }

Ref<SceneObject> buttonByName(Call& call) {
  return Lesson::of(call).buttons.SearchButtonByName(call.text(0), call);
}
Ref<SceneObject> buttonByNo(Call& call) {
  return Lesson::of(call).buttons.SearchButtonByNo(call.integer(0), call);
}

// The second argument allows the button with 1 and forbids it with anything else. If the button is
// missing, the search has traced it and the script goes on.
CommandResult allowButton(Call& call, Ref<SceneObject> button) {
  if (button) Lesson::of(call).buttons.setActive(button, call.integer(1) == 1);
  return qk::CMD_NEXT;
}

// The button may appear later, or be made anew meanwhile.
CommandResult waitForTap(Call& call, Ref<SceneObject> (*search)(Call&)) {
  Lesson& lesson = Lesson::of(call);
  // Both the start of a wait and a tap end the former listening, so no callback stays behind on a
  // button.
  if (call.isFirst() || lesson.isTapped) {
    lesson.listening.drop();
    lesson.awaited = {};
    // The exchange stands first so that the flag is cleared in either case. On the first call a
    // tap left from an earlier wait is thus thrown away, and only one made during this wait
    // counts.
    if (std::exchange(lesson.isTapped, false) && !call.isFirst()) return qk::CMD_NEXT;
  }
  // The listener is in place, and only the tap is missing.
  if (lesson.awaited) return qk::CMD_BREAK_RETRY;

  // Takes a new picture of the screen before the second search, at most ten times a second. Its
  // answer is ignored, as other registered buttons don't matter here.
  if (!search(call)) lesson.buttons.lookAgain(call);
  if (const auto button = lesson.awaited = search(call)->get<UICommonButton>()) {
    // The callback refers to the lesson, so the Token that clears it is kept there and can't be
    // outlived by it.
    lesson.listening = Token([button] { button->SetCallbackTutorialTap({}); });
    button->SetCallbackTutorialTap([&lesson] { lesson.isTapped = true; });
  }
  return qk::CMD_BREAK_RETRY;
}

Vec2 offsetAt(const Call& call, int first) { return Vec2(call.integer(first), call.integer(first + 1)); }

// With no target the offset is the place itself, from arguments 1 and 2.
CommandResult pointAtPlace(Call& call, Ref<UITutorialArrow> pointer) {
  pointer->Appear({}, call.integer(0), UITutorialArrow::Big, offsetAt(call, 1));
  return qk::CMD_NEXT;
}

// Argument 1 is the button's number here, so a correction comes from 2 and 3. Without the button
// the pointer is left as it was.
CommandResult pointAtButton(Call& call, Ref<UITutorialArrow> pointer, Vec2 offset = {}) {
  if (const auto button = Lesson::of(call).buttons.SearchButtonByNo(call.integer(1), call))
    pointer->Appear(button, call.integer(0), UITutorialArrow::Big, offset);
  return qk::CMD_NEXT;
}

// Begins something on the window, and waits until it is at rest and has been read.
CommandResult onTheWindow(Call& call, auto begin) {
  const auto window = Lesson::of(call).window();
  // Begun on the first call alone; doing it on each retry would start it over and the wait would
  // not end.
  if (call.isFirst()) begin(*window);
  return goOnWhen(!window->IsMoving() && !window->IsUnread());
}

// Serves the arrow, the hand and the window alike, since all three are passed as a
// UITutorialWidget.
CommandResult setWidgetDepth(const Call& call, Ref<UITutorialWidget> widget) {
  widget->SetDepth(call.integer(0));
  return qk::CMD_NEXT;
}

}  // namespace

// ---- buttons

CommandResult onTutorialCreateButtonList(Call& call) {
  Lesson::of(call).buttons.CreateButtonList();
  return qk::CMD_NEXT;
}

// Holds the script until this button, and on a retry all those registered before it, are on the
// screen. Later commands can then rely on the numbers.
CommandResult onTutorialRegistButton(Call& call) {
  return goOnWhen(Lesson::of(call).buttons.Regist(call.integer(0), std::string(call.text(1)), call));
}

CommandResult onTutorialSetAllButtonActive(Call& call) {
  Lesson::of(call).buttons.setAllActive(call.integer(0) == 1);
  return qk::CMD_NEXT;
}

CommandResult onTutorialSetButtonNameActive(Call& call) { return allowButton(call, buttonByName(call)); }
CommandResult onTutorialSetButtonNoActive(Call& call) { return allowButton(call, buttonByNo(call)); }
// The search is handed over as a function because the wait may have to repeat it on a later call.
CommandResult onTutorialWaitButtonName(Call& call) { return waitForTap(call, buttonByName); }
CommandResult onTutorialWaitButtonNo(Call& call) { return waitForTap(call, buttonByNo); }

// ---- arrow and hand

CommandResult onTutorialAppearArrowPos(Call& call) { return pointAtPlace(call, Lesson::of(call).arrow()); }
CommandResult onTutorialAppearArrowTarget(Call& call) {
  return pointAtButton(call, Lesson::of(call).arrow());
}
CommandResult onTutorialAppearArrowTargetCorr(Call& call) {
  return pointAtButton(call, Lesson::of(call).arrow(), offsetAt(call, 2));
}
// Goes through arrow(), so erasing before anything was shown makes the widget first.
CommandResult onTutorialEraseArrow(Call& call) {
  Lesson::of(call).arrow()->Erase();
  return qk::CMD_NEXT;
}

CommandResult onTutorialAppearHandPos(Call& call) { return pointAtPlace(call, Lesson::of(call).hand()); }
CommandResult onTutorialAppearHandTarget(Call& call) { return pointAtButton(call, Lesson::of(call).hand()); }
CommandResult onTutorialAppearHandTargetCorr(Call& call) {
  return pointAtButton(call, Lesson::of(call).hand(), offsetAt(call, 2));
}
CommandResult onTutorialEraseHand(Call& call) {
  Lesson::of(call).hand()->Erase();
  return qk::CMD_NEXT;
}

// ---- the window

CommandResult onTutorialOpenWindow(Call& call) {
  const auto window = Lesson::of(call).window();
  if (call.isFirst()) window->OpenWindow(call.integer(0) == 0);
  // Unlike the other window commands this waits for the movement alone, not for a message to be
  // read.
  return goOnWhen(!window->IsMoving());
}

CommandResult onTutorialCloseWindow(Call& call) {
  return onTheWindow(call, [](UITutorialWindow& window) { window.CloseWindow(); });
}

// The lambda may hold the call by reference, as it is run before onTheWindow returns.
CommandResult onTutorialAppearMessage(Call& call) {
  return onTheWindow(call,
                     [&](UITutorialWindow& window) { window.ApperMsg(std::string(call.text(0)), true); });
}

// Sets the message and goes on at once, so the next commands run while it is still showing. There
// is no retry, hence no test for the first call.
CommandResult onTutorialAppearMessageNoWait(Call& call) {
  Lesson::of(call).window()->ApperMsg(std::string(call.text(0)), false);
  return qk::CMD_NEXT;
}

CommandResult onTutorialEraseMessage(Call& call) {
  return onTheWindow(call, [](UITutorialWindow& window) { window.EraseMsg(); });
}

// ---- the screen

CommandResult onTutorialChangeView(Call& call) {
  const auto holder = UIBase::ViewHolder();
  if (!holder) {
    Debug::Log("_exeが見つかりません。");
    return qk::CMD_NEXT;
  }
  // Tried again until the holder accepts a change; a request made now could be lost, as the
  // command wouldn't be repeated.
  if (holder->IsDisableChange()) return qk::CMD_BREAK_RETRY;
  // Scripts name a view by its text, while the holder wants the key, so the table translates. A
  // name that isn't in it is traced and the script goes on where it is.
  for (const auto& view : gdTable::Instance()->ViewSettings)
    if (view.name == call.text(0)) {
      holder->ChangeViewSoon(view.key);
      return qk::CMD_NEXT;
    }
  Debug::Log("指定のViewIDが間違っています：" + std::string(call.text(0)));
  return qk::CMD_NEXT;
}

CommandResult onTutorialWaitExternalOperation(Call& call) {
  // Reading the flag also uses it up, so one signal ends one wait. The first call clears a signal
  // from before the wait and never goes on by it.
  return goOnWhen(std::exchange(gsTutorial::AdvNext, false) && !call.isFirst());
}

// An argument of 1 blocks the taps, and another lets them through. A script that blocks has to
// release them itself; only Recover does it otherwise.
CommandResult onTutorialInvalidScreenTap(Call& call) {
  UIDialogHolder::Instance()->SetInvalidTap(call.integer(0) == 1);
  return qk::CMD_NEXT;
}

// Moves the widgets and the blocker together, to the dialogs' layer with 1 and else to the usual
// one.
CommandResult onTutorialChangeLayer(Call& call) {
  Lesson::of(call).ChangeLayer(World::get().layer(call.integer(0) == 1 ? "Gui2DDialog" : "Gui2D"));
  return qk::CMD_NEXT;
}

CommandResult onTutorialSetDepthArrow(Call& call) { return setWidgetDepth(call, Lesson::of(call).arrow()); }
CommandResult onTutorialSetDepthHand(Call& call) { return setWidgetDepth(call, Lesson::of(call).hand()); }
CommandResult onTutorialSetDepthMsgWnd(Call& call) { return setWidgetDepth(call, Lesson::of(call).window()); }
// The blocker isn't one of the lesson's widgets, so it doesn't go through setWidgetDepth: its
// former depth has to be remembered and given back.
CommandResult onTutorialSetDepthInvalidTap(Call& call) {
  Lesson::of(call).SetInvalidTapDepth(call.integer(0));
  return qk::CMD_NEXT;
}
