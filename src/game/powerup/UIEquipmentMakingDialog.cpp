/*
 * Shows the chosen items with their counts and waits for a yes or no. Open fills the list and then
 * sleeps on _question. The three buttons and OnBack all end in close, which hands the answer to
 * Close as a callback.
 */
#include "game/powerup/UIEquipmentMakingDialog.h"

#include "data/gdItem.h"
#include "game/Screens.h"
#include "ui/widgets/UIIconTemplete00Base.h"

UIEquipmentMakingDialog::UIEquipmentMakingDialog() {
  _btn_close.bind(this, "btn_close_anchor/btn_close");
  _btn_dialog_l.bind(this, "btn_dialog_l");
  _btn_dialog_r.bind(this, "btn_dialog_r");
  _list.bind(this, "item_scrollview/grid");
}

void UIEquipmentMakingDialog::OnAwake() {
  _btn_close->SetCallback([this] { close(false); });
  _btn_dialog_l->SetCallback([this] { close(false); });
  _btn_dialog_r->SetCallback([this] { close(true); });
}

void UIEquipmentMakingDialog::close(bool agreed) {
  Close([this, agreed] { _question.answer(agreed); });
}

Task<bool> UIEquipmentMakingDialog::Open(GrowthItems chosen) {
  const auto dialog = Create<UIEquipmentMakingDialog>(Resource::ui_equipment_making_dialog);
  // The rows keep their own copy of chosen, so they don't depend on the parameter of this
  // coroutine.
  dialog->_list->AddRow<UIIconTemplete00Base>(Resource::ui_icon_template_00, "material_{0:D3}",
                                              [chosen](auto& icon, int index) {
                                                ShowPicture(icon._iconTex, chosen[index].Master().icon);
                                                icon.Count(chosen[index]._used_num);
                                                icon._btn->SetButtonSe(-1);
                                              });
  dialog->_list->InitListData(std::ssize(chosen));
  // If the question ends without an answer, that counts as a refusal.
  co_return (co_await dialog->_question.answer()).value_or(false);
}
