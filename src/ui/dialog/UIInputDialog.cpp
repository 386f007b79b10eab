/*
 * Lets the player edit one text and reports the outcome twice: through the question behind
 * answer() and through the callback given to Show. All ways out meet in tap, which settles the
 * question, starts closing and then calls the callback. Left drops the question, Right answers it
 * with the text.
 */
#include "ui/dialog/UIInputDialog.h"

#include "ui/common/cmnUtilities.h"

UIInputDialog::UIInputDialog() {
  title_.bind(this, "cap_header/Label_title");
  explain_.bind(this, "explain/Label_explain");
  input_.bind(this, "input");
  left_.bind(this, "btn_dialog_l");
  right_.bind(this, "btn_dialog_r");
  close_.bind(this, "btn_close_anchor/btn_close");
}

void UIInputDialog::OnAwake() {
  left_->SetCallback([this] { tap(Left); });
  right_->SetCallback([this] { tap(Right); });
  close_->SetCallback([this] { tap(Left); });
}

void UIInputDialog::Show(const Table::DialogInputTableRow& row, const std::string& text, bool isEmptiable,
                         OnTapButton tap) {
  tap_ = std::move(tap);
  title_->setText(row.title);
  explain_->setText(row.explain);
  input_->setPlaceholder(row.default_text);
  input_->setLimit(row.char_limit);
  const auto check = [this, isEmptiable] { right_->setEnabled(isEmptiable || !this->text().empty()); };
  input_->changed.subscribe(this, check);
  input_->setText(text);
  // Sets the right button for the initial text, whether or not setText raises `changed`.
  check();
  // Return on a text that isn't acceptable goes back to editing.
  input_->submitted.subscribe(this, [this] { right_->isEnabled() ? this->tap(Right) : input_->edit(); });
  input_->edit();
}

std::string UIInputDialog::text() const { return cmnUtilities::GetStringEnable(input_->text()); }

void UIInputDialog::tap(ButtonIdx button) {
  const std::string written = text();
  if (button == Right)
    question_.answer(written);
  else
    question_.drop();
  Close();
  // Called from a local, so the function stays alive even if tap_ changes meanwhile.
  if (const auto tap = std::move(tap_)) tap(button, written);
}
