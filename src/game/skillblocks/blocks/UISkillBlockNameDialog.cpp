/*
 * Lets the player edit a skill block's name and reading and hands both back to whoever awaits the
 * answer. Open fills the fields from the block, OnAwake sets limits and buttons, and accept either
 * answers and closes or complains and stays. The block itself isn't changed here.
 */
#include "game/skillblocks/blocks/UISkillBlockNameDialog.h"

#include "entities/gdSkillBlock.h"
#include "game/Screens.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/DialogInputTable.h"
#include "ui/common/cmnUtilities.h"

UISkillBlockNameDialog::UISkillBlockNameDialog() {
  _btnClose.bind(this, "btn_close_anchor/btn_close");
  _btnOk.bind(this, "btn_dialog_r");
  _btnCancel.bind(this, "btn_dialog_l");
  _inputRuby.bind(this, "input_00");
  _inputName.bind(this, "input_01");
}

Answer<UISkillBlockNameDialog::Named> UISkillBlockNameDialog::Open(const gdSkillBlock& block) {
  const auto dialog = Create<UISkillBlockNameDialog>(Resource::ui_aura_block_name_dialog);
  dialog->_inputName->setText(block.name);
  dialog->_inputRuby->setText(block.name_kana);
  return dialog->question_.answer();
}

void UISkillBlockNameDialog::OnAwake() {
  using Input = Table::eDialogInputTable;
  const auto& inputs = gdTable::Instance()->DialogInput;
  _inputName->setLimit(inputs.Item(Input::SKILLBLOCKNAME)->char_limit);
  _inputRuby->setLimit(inputs.Item(Input::SKILLBLOCKNAME_RUBY)->char_limit);
  _btnOk->SetCallback([this] { accept(); });
  // Both close without answering, which the caller sees as no result.
  for (const auto& button : {_btnClose, _btnCancel}) button->SetCallback([this] { Close(); });
}

void UISkillBlockNameDialog::accept() {
  // What GetStringEnable returns is checked and handed on, not the raw input.
  const Named named{cmnUtilities::GetStringEnable(_inputName->text()),
                    cmnUtilities::GetStringEnable(_inputRuby->text())};
  // Both fields are required. The window stays open behind the message, so the player can correct
  // the input.
  if (named.name.empty() || named.ruby.empty()) {
    UIDialogHolder::Open({gdTable::GetString(Text::Error_Msg_Com_TitleError), "無効な名前です",
                          gdTable::GetString(Text::BUTTONok)});
    return;
  }
  // Answered before closing, since closing without an answer means giving up.
  question_.answer(named);
  Close();
}
