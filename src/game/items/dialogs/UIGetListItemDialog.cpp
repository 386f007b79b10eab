#include "game/items/dialogs/UIGetListItemDialog.h"

#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"

const Bindings& UIGetListItemDialog::GetInitialData() const {
  using Self = UIGetListItemDialog;
  static const Bindings all{
      Bind::below("dialog_00"),
      Bind::add("", &Self::tm),
      Bind::add("btn_dialog_c", &Self::btnCenter),
      Bind::get("dialog_win/Label_item_text", &Self::mainLabel),
      Bind::get("dialog_win/Label_dialog", &Self::dialogLabel),
      Bind::get("cap_header/Label_cap_title", &Self::capLabel),
      Bind::get("dialog_win/item_ic_tex", &Self::icon_sp),
  };
  return all;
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
  if (const auto tap = onTapButton) tap();
  Close(false);
}

void UIGetListItemDialog::Close(bool submit) {
  if (std::exchange(isClosing_, true)) return;
  tm->playOnce(
      submit ? Submit : InOut, [this] { object()->destroy(); },
      submit ? TweenDirection::Forward : TweenDirection::Reverse);
}
