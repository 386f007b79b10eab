// Among the options: fetches all bundles ahead, or deletes those that are fetched on demand.
#include "assets/bundles/Download.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "ui/dialog/UIGageDialog.h"

namespace {

// ---- what is seen

struct UIDownloadMain : UIBase {
  Add<UICommonButton> dl_btn_{this, "anchor_dl_btn/dl_btn"};
  Add<UICommonButton> delete_btn_{this, "anchor_delete_btn/delete_btn"};

  void OnAwake() override { SetPageGuide(Text::VIEWCOMMENT_Download); }
};
PART(UIDownloadMain);

// Asks whether so much is to be fetched. Only its yes is an answer.
struct UIDownloadDialog : UIModalBase {
  Add<UICommonButton> yes_btn_{this, "next_btn/btn_dialog_c"};
  Add<UICommonButton> cancel_btn_{this, "close_btn/btn_dialog_c"};
  Add<UICommonButton> close_btn_{this, "btn_close_anchor/btn_close"};
  Get<Label> size_{this, "label_01"};
  // Answered by yes alone. After cancel or close no true answer comes, and downloadAll goes on
  // only for one.
  Question<bool> question;

  static Answer<bool> Open(int megabytes) {
    const auto dialog = Create<UIDownloadDialog>(Resource::option_dl_dialog_00);
    // The label gets the bare number, without a unit.
    dialog->size_->setText(std::to_string(megabytes));
    return dialog->question.answer();
  }

  void OnAwake() override {
    // The answer is given in the callback handed to Close, not directly at the tap.
    yes_btn_->SetCallback([this] { Close([this] { question.answer(true); }); });
    cancel_btn_->SetCallback([this] { Close(); });
    close_btn_->SetCallback([this] { Close(); });
  }
};

const std::string& text(int id) { return gdTable::GetString(id); }

// A notice with one button, to be awaited when the next step has to wait for it.
auto tell(int title, int explain) {
  DialogReplaceText notice(text(title), text(explain), text(Text::BUTTONok));
  notice.row->close_mode = Table::eDialogDataTableCloseButtonMode::CP_CENTER;
  return UIDialogHolder::Open(notice);
}

auto ask(int title, int explain) {
  DialogReplaceText question(text(title), text(explain), "");
  question.row->mode = Table::eDialogDataTableButtonMode::BUTTON_2;
  question.row->close_mode = Table::eDialogDataTableCloseButtonMode::CP_LEFT;
  // No is on the left and yes on the right. deleteAll compares the answer with
  // UINormalDialog::Right, so the two sides cannot be swapped here alone.
  question.row->left_label = text(Text::BUTTONno);
  question.row->right_label = text(Text::BUTTONyes);
  question.row->right_col = Table::eDialogDataTableButtonColor::YELLOW;
  return UIDialogHolder::Open(question);
}

// ---- what happens

using Progress = UIGageDialog::Progress;

// Ends early when nothing is missing or the player does not agree. Otherwise the gauge opens first
// and the download runs behind it, and a notice follows only on failure.
Task<> downloadAll() {
  const Token noTouch = UIDialogHolder::lockScreen();  // between two dialogs, too
  const Download download = Download::missing();
  if (download.empty()) {
    co_await tell(Text::OPTION_DL_DownloadNoNeedTitle, Text::OPTION_DL_DownloadNoNeed);
    co_return;
  }
  if (!co_await UIDownloadDialog::Open(download.megabytes())) co_return;

  // Shared, because the gauge reads it through its own copy of the pointer while this task writes
  // to it.
  const auto progress = std::make_shared<Progress>(0, download.count());
  const Answer<bool> gauge =
      UIGageDialog::Open({text(Text::OPTION_DL_DownloadingTitle), text(Text::OPTION_DL_Downloading),
                          text(Text::OPTION_DL_DownloadProgress), text(Text::OPTION_DL_DownloadCompleteTitle),
                          text(Text::OPTION_DL_DownloadComplete)},
                         [progress] { return *progress; });
  const bool hasRoom = download.hasRoom();
  // Without room the right side of && is skipped and nothing is fetched. Each report replaces the
  // whole Progress, its isSuccess included, so the result can only be written after run has ended.
  progress->isSuccess = hasRoom && co_await download.run([&](int now, int max) { *progress = {now, max}; });
  // co_await binds more tightly than !=, so it is the gauge's result that is compared. Only false
  // leads on to a notice, and hasRoom decides which one.
  if (co_await gauge != false) co_return;
  if (hasRoom)
    co_await tell(Text::OPTION_DL_DownloadFailureTitle, Text::OPTION_DL_DownloadFailure);
  else
    co_await UIDialogHolder::OpenVariable(Dialog::SYSTEM_DOWNLOAD_STOREGE_EMPTY);
}

Task<> deleteAll() {
  const Token noTouch = UIDialogHolder::lockScreen();
  // Counted before the question, and used as the gauge's maximum afterwards.
  const int files = gsDownload::GetRemoveOndemandDLFiles();
  if (files == 0) {
    co_await tell(Text::OPTION_DL_DeleteNoNeedTitle, Text::OPTION_DL_DeleteNoNeed);
    co_return;
  }
  if (co_await ask(Text::OPTION_DL_DeleteSelectTitle, Text::OPTION_DL_DeleteSelect) != UINormalDialog::Right)
    co_return;

  // The files are deleted here, before the gauge opens. Braces evaluate from left to right, so the
  // last value counts what is left after the deletion. Success means that nothing is left, not
  // that the numbers agree: if 5 were counted and one vanished during the question, 4 of 5 are
  // deleted and it still succeeds.
  const Progress done{gsDownload::RemoveOndemandDLFiles(), files,
                      gsDownload::GetRemoveOndemandDLFiles() == 0};
  const Answer<bool> gauge = UIGageDialog::Open(
      {text(Text::OPTION_DL_DeleteTitle), text(Text::OPTION_DL_Delete), text(Text::OPTION_DL_DeleteProgress),
       text(Text::OPTION_DL_DeleteCompleteTitle), text(Text::OPTION_DL_DeleteComplete)},
      [done] { return done; });
  if (co_await gauge == false)
    co_await tell(Text::OPTION_DL_DeleteFailureTitle, Text::OPTION_DL_DeleteFailure);
}

class UIDownloadView : public UIView {
  void OnStart() override {
    const auto uiDownloadMain = Show<UIDownloadMain>(Resource::option_dl);
    uiDownloadMain->dl_btn_->SetCallback([this] { run(downloadAll()); });
    uiDownloadMain->delete_btn_->SetCallback([this] { run(deleteAll()); });
  }
};
PART(UIDownloadView);

}  // namespace
