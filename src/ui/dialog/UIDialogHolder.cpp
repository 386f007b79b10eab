/*
 * Opens dialogs by layout and gives back their answers. Opening runs through the helper open,
 * which creates a dialog and shows it; where an answer is returned, answerOf turns a dialog that
 * was not made into an answer that is already over. The holder itself sits on the place of the
 * modal background and keeps the cover that blocks taps for tutorials.
 */
#include "ui/dialog/UIDialogHolder.h"

#include "app/bs.h"
#include "app/bsApplication.h"
#include "tables/gdTable.h"
#include "tables/ids/eM_Resource.h"
#include "ui/dialog/UIKiyakuDialog.h"
#include "ui/dialog/UIWebViewDialog.h"
#include "ui/dialog/UIWebViewFullDialog.h"

namespace {

using Table::eM_Resource;

constexpr int inFrontOfAll = 100'000;

// Null when Create gives none; the arguments are then left untouched.
template <class Dialog, class... Args>
Ref<Dialog> open(std::uint32_t layout, Args&&... args) {
  const auto dialog = UIModalBase::Create<Dialog>(layout);
  if (dialog) dialog->Show(std::forward<Args>(args)...);
  return dialog;
}

// What can't be opened counts as closed.
auto answerOf(const auto& dialog) { return dialog ? dialog->answer() : decltype(dialog->answer())(); }

// Without a row there is nothing to show, so the layout is not even created.
Ref<UINormalDialog> openText(std::uint32_t layout, const DialogReplaceText& text, UINormalDialog::Taps taps) {
  return text.row ? open<UINormalDialog>(layout, *text.row, std::move(taps)) : nullptr;
}

}  // namespace

// ---- texts

UIDialogHolder::Tapped UIDialogHolder::Open(const DialogReplaceText& text, Taps taps) {
  return answerOf(OpenNormal(text, std::move(taps)));
}
UIDialogHolder::Tapped UIDialogHolder::OpenVariable(const DialogReplaceText& text, Taps taps) {
  return answerOf(openText(eM_Resource::cmn_dialog_03, text, std::move(taps)));
}
UIDialogHolder::Tapped UIDialogHolder::OpenVariableForce(const DialogReplaceText& text, Taps taps) {
  const auto dialog = openText(eM_Resource::cmn_dialog_03, text, std::move(taps));
  // The dialog may be null here, as openText gives none for an unknown id.
  if (dialog) dialog->OutliveScreen();
  return answerOf(dialog);
}
Ref<UINormalDialog> UIDialogHolder::OpenNormal(const DialogReplaceText& text, Taps taps) {
  return openText(eM_Resource::cmn_dialog_00, text, std::move(taps));
}

Answer<std::string> UIDialogHolder::OpenInput(int dialog_input_id, const std::string& text, bool isEmptiable,
                                              UIInputDialog::OnTapButton tap) {
  const auto* row = gdTable::Instance()->DialogInput.Item(dialog_input_id);
  if (!row) {
    Log::warning("there is no input dialog " + std::to_string(dialog_input_id));
    // An empty Answer is over from the start, so a co_await on it goes on at once with nothing.
    return {};
  }
  return answerOf(open<UIInputDialog>(eM_Resource::cmn_dialog_01, *row, text, isEmptiable, std::move(tap)));
}

// ---- pages

Answer<bool> UIDialogHolder::OpenWebView(const UIWebPage& page, OnTap tap) {
  return answerOf(open<UIWebViewDialog>(eM_Resource::cmn_dialog_02, page, std::move(tap)));
}
Answer<bool> UIDialogHolder::OpenKiyaku(const UIWebPage& page, OnTap tap) {
  return answerOf(open<UIKiyakuDialog>(eM_Resource::ui_title_kiyaku_dialog, page, std::move(tap)));
}
Answer<bool> UIDialogHolder::OpenWebViewFull(const UIWebPage& page, OnTap tap) {
  return answerOf(open<UIWebViewFullDialog>(eM_Resource::cmn_dialog_05, page, std::move(tap)));
}
void UIDialogHolder::CloseWebViewFull() {
  // Does nothing when no such page is open.
  if (const auto open = UIModalBackground::Place()->getInChildren<UIWebViewFullDialog>()) open->Close(false);
}

Answer<bool> UIDialogHolder::OpenTutorial(UITutorialDialog::Pages pages, std::function<void()> tap) {
  return answerOf(
      open<UITutorialDialog>(eM_Resource::ui_tutorial_dialog, std::move(pages.all), std::move(tap)));
}

// ---- behind them

Ref<UIDialogHolder> UIDialogHolder::Instance() {
  return UIModalBackground::Place()->getOrAdd<UIDialogHolder>();
}

void UIDialogHolder::OnAwake() {
  // Made here once, as SetInvalidTap uses it without a check.
  invalidTap_ = SceneObject::create("Invalid Tap", object())->add<UITutorialInvalidTap>();
}

Token UIDialogHolder::lockScreen() {
  // Each lock has a cover of its own, apart from invalidTap_, so locks that overlap don't release
  // each other.
  const auto lock = SceneObject::create("ScreenLock", Instance()->object());
  const auto cover = lock->add<UITutorialInvalidTap>();
  cover->SetDepth(inFrontOfAll);
  cover->SetInvalidTap(true);
  // The empty handler takes the back key. It is shared, so a copy of the lambda below drops the
  // same token.
  const auto noWayBack = std::make_shared<Token>(bs::App->PushApplicationBack({}));
  return Token([lock, noWayBack] {
    lock->destroy();
    noWayBack->drop();
  });
}

bool UIDialogHolder::IsBlur() const { return UIModalBackground::Instance()->IsBlur(); }
