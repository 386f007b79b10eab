/*
 * Fills the labels of a small notice and closes it at a tap. The tap first runs the opener's
 * callback, if there is one, and then Close plays an animation that destroys the object at its
 * end.
 */
#include "game/items/dialogs/UIGetListItemDialog.h"

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

UIGetListItemDialog::UIGetListItemDialog() {
  tm.bind(this, "dialog_00");
  btnCenter.bind(tm, "btn_dialog_c");
  mainLabel.bind(tm, "dialog_win/Label_item_text");
  dialogLabel.bind(tm, "dialog_win/Label_dialog");
  capLabel.bind(tm, "cap_header/Label_cap_title");
  icon_sp.bind(tm, "dialog_win/item_ic_tex");
}

void UIGetListItemDialog::OnAwake() {
  tm->InitFromObject(tm->object());
  for (const Anim group : {InOut, Submit}) tm->SetDelay(group, 0.1f);
  btnCenter->SetCallback([this] { OnTap(); });
}

void UIGetListItemDialog::Init(int itsId, const std::string& text, const std::string& caption,
                               const std::string& label) {
  id = itsId;
  SetText(text, caption, label);
}

void UIGetListItemDialog::SetText(const std::string& text, const std::string& caption,
                                  const std::string& label) {
  mainLabel->setText(text);
  capLabel->setText(caption);
  dialogLabel->setText(label);
}

void UIGetListItemDialog::OnTap() {
  if (isClosing_) return;
  // A copy, so the function stays alive while it runs, even if it sets another callback.
  if (const auto tap = onTapButton) tap();
  Close(false);
}

void UIGetListItemDialog::Close(bool submit) {
  // Only the first call gets through, so one animation plays and the object is destroyed once.
  if (std::exchange(isClosing_, true)) return;
  tm->playOnce(
      submit ? Submit : InOut, [this] { object()->destroy(); },
      submit ? TweenDirection::Forward : TweenDirection::Reverse);
}
