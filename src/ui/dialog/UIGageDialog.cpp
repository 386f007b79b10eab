/*
 * Runs a progress window by polling. Open stores the texts and the callback, begin fills in the
 * labels, and OnUpdate asks the callback until it reports a result. The callback is also the
 * state: while progress_ is set, OnBack does nothing; once it is null, the window can be
 * dismissed.
 */
#include "ui/dialog/UIGageDialog.h"

#include "tables/gdTable.h"
#include "tables/ids/eM_Resource.h"
#include "tables/ids/eStringTable.h"

UIGageDialog::UIGageDialog() {
  ok_.bind(this, "anchor_next_btn/next_btn");
  title_.bind(this, "cap_header/Label_title");
  status_.bind(this, "label_00");
  hint_.bind(this, "label_01");
  foot_.bind(this, "bg_fooot");
}

Answer<bool> UIGageDialog::Open(Texts texts, std::function<Progress()> progress) {
  const auto dialog = Create<UIGageDialog>(Table::eM_Resource::option_dl_dialog_02);
  if (!dialog) return {};
  dialog->texts_ = std::move(texts);
  dialog->progress_ = std::move(progress);
  dialog->begin();
  return dialog->question_.answer();
}

void UIGageDialog::OnAwake() {
  ok_->SetCallback([this] { OnBack(); });
  ok_->SetActive(false);
}

void UIGageDialog::begin() {
  title_->setText(texts_.title);
  status_->setText(texts_.status);
  hint_->setActive(texts_.title == gdTable::GetString(Table::eStringTable::OPTION_DL_DownloadingTitle));
  foot_->Show(texts_.progress, 0, 1);
}

void UIGageDialog::OnUpdate() {
  if (!progress_ || IsClosing()) return;
  const Progress now = progress_();
  foot_->Show(texts_.progress, now.now, now.max);
  if (!now.isSuccess) return;
  // Cleared before the result is handled, so the callback isn't asked again and OnBack can close
  // the window. After a failure end(false) has already begun closing, and Close ignores a later
  // end(true).
  progress_ = nullptr;
  if (*now.isSuccess)
    succeed();
  else
    end(false);
}

void UIGageDialog::succeed() {
  title_->setText(texts_.successTitle);
  status_->setText(texts_.successStatus);
  foot_->SetActive(false);
  hint_->setActive(false);
  ok_->SetActive(true);
}

void UIGageDialog::end(bool isSuccess) {
  Close([this, isSuccess] { question_.answer(isSuccess); });
}

void UIGageDialog::OnBack() {
  if (!progress_) end(true);
}
