#pragma once
#include "engine/touch/TextInput.h"
#include "ui/dialog/Answer.h"
#include "ui/dialog/UIModalBase.h"
#include "ui/widgets/UICommonButton.h"

struct gdSkillBlock;

// Asks for a skill block's name and its reading in one window. It saves nothing itself.
//
//   if (const auto named = co_await UISkillBlockNameDialog::Open(block)) rename(named->name, named->ruby);
class UISkillBlockNameDialog : public UIModalBase {
 public:
  UISkillBlockNameDialog();

  struct Named {
    std::string name, ruby;
  };
  static Answer<Named> Open(const gdSkillBlock& block);  // nothing when the player gives up

  void OnAwake() override;

 private:
  void accept();

  Add<UICommonButton> _btnClose, _btnOk, _btnCancel;
  Get<TextInput> _inputRuby, _inputName;
  Question<Named> question_;
};
