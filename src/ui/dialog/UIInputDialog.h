#pragma once
#include "engine/touch/TextInput.h"
#include "engine/ui/Label.h"
#include "tables/rows/DialogInputTable.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

// Asks the player for a text, which can be typed at once: the right button or the return key accepts it.
class UIInputDialog : public UIModalBase {
 public:
  UIInputDialog();

  enum ButtonIdx { Left, Right };
  using OnTapButton = std::function<void(ButtonIdx, const std::string& text)>;

  // `isEmptiable`: no text is one, too.
  void Show(const Table::DialogInputTableRow& row, const std::string& text, bool isEmptiable,
            OnTapButton tap);
  // The text that was accepted; nothing when the player or anybody else closed the dialog.
  Answer<std::string> answer() const { return question_.answer(); }

  void OnAwake() override;

 protected:
  void OnBack() override { tap(Left); }

 private:
  std::string text() const;
  void tap(ButtonIdx button);

  Get<Label> title_, explain_;
  Get<TextInput> input_;
  Add<UICommonButton> left_, right_, close_;
  OnTapButton tap_;
  Question<std::string> question_;
};
