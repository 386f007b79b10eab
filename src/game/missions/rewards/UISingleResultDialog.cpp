/*
 * Shows a list of awards in a modal, one row for each, which either of its two buttons closes.
 */
#include "game/missions/rewards/UISingleResultDialog.h"

#include "game/Screens.h"
#include "game/missions/rewards/UISingleResultList14.h"
#include "ui/list/UIListBase.h"

Ref<UISingleResultDialog> UISingleResultDialog::Open(std::vector<ResultAwardInfo> lines) {
  const auto dialog = Create<UISingleResultDialog>(Resource::ui_result_dialog);
  // The row callback holds its own copy of the awards, so it doesn't depend on the argument, which
  // is gone once Open has returned.
  dialog->list_->AddRow<UISingleResultList14>(
      Resource::ui_list_14, "result_list_{0:D3}",
      [lines](auto& row, int index) { row.Show(lines[index], row.Paid); });
  dialog->list_->InitListData(std::ssize(lines));
  return dialog;
}

UISingleResultDialog::UISingleResultDialog() {
  list_.bind(this, "award_list_view/grid");
  buttonCloseMark.bind(this, "btn_close_anchor/btn_close");
  buttonClose.bind(this, "btn_dialog_c");
}

void UISingleResultDialog::OnCreate() {
  for (const auto& button : {buttonCloseMark, buttonClose}) button->SetCallback([this] { Close(); });
  tm_->InitFromObject(object());
  tm_->SetDelay(OpenAnim, 0.5f);
  UIModalBase::Open();
}
