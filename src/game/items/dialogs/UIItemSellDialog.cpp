#include "game/items/dialogs/UIItemSellDialog.h"

#include "game/Screens.h"
#include "game/items/dialogs/UIAmountField.h"
#include "game/items/dialogs/ValuePanels.h"

const Bindings& UIItemSellDialogBase::GetInitialData() const {
  using Self = UIItemSellDialogBase;
  static const Bindings all{
      Bind::add("btn_close_anchor/btn_close", &Self::_btnClose),
      Bind::add("btn_set/btn_dialog_r_sell", &Self::_btn_r_sell),
      Bind::add("btn_set/btn_dialog_l_cansel", &Self::_btn_l_cansel),
      Bind::get("cap_header/Label_title", &Self::_dialogName),
  };
  return all;
}

void UIItemSellDialogBase::Init(const SellItem& entry, std::function<void()> sell) {
  _dialogName->setText(gdTable::GetString(entry.title));
  _btn_r_sell->setEnabled(!entry.SaleNotFlag);
  _btn_r_sell->SetCallback(std::move(sell));
  for (const auto& button : {_btnClose, _btn_l_cansel}) button->SetCallback([this] { OnBack(); });
}

// ---- how many

const Bindings& UIItemSellDialogA::GetInitialData() const {
  using Self = UIItemSellDialogA;
  static const Bindings all{
      Bind::below("", UIItemSellDialogBase::GetInitialData()),
      Bind::get("icon/ic", &Self::_iconTex),
      Bind::add("buy_sell", &Self::amount_),
      Bind::below("item_by_type_00 "),
      Bind::get("label_00", &Self::_name),
      Bind::get("label_num_00", &Self::_count),
      Bind::add("realization", &Self::_sell),
  };
  return all;
}

Answer<std::uint32_t> UIItemSellDialogA::Open(const SellItem& entry) {
  const auto dialog = Create<UIItemSellDialogA>(Resource::ui_item_sell_dialog_00);
  dialog->Init(entry, [dialog] {
    dialog->Close([dialog, count = dialog->amount_->Count()] { dialog->question_.answer(count); });
  });
  ShowPicture(dialog->_iconTex, entry.Icon);
  dialog->_name->setText(entry.Name);
  dialog->_count->setText(std::to_string(entry.Num));
  dialog->_sell->SetValue(entry.Price);
  dialog->amount_->Set(entry.Num, [entry](std::uint32_t count) { return entry.Total(count); });
  return dialog->question_.answer();
}

// ---- is that right

const Bindings& UIItemSellDialogB::GetInitialData() const {
  static const Bindings all{
      Bind::below("", UIItemSellDialogBase::GetInitialData()),
      Bind::get("sell/label_num_00", &UIItemSellDialogB::_count),
      Bind::get("sell/label_num_01", &UIItemSellDialogB::_price),
  };
  return all;
}

Ref<UIItemSellDialogB> UIItemSellDialogB::Open(const SellItem& entry, std::uint32_t count) {
  const auto dialog = Create<UIItemSellDialogB>(Resource::ui_item_sell_dialog_01);
  dialog->Init(entry, [dialog] {
    dialog->isMove = true;
    dialog->confirmed_.answer(true);
  });
  dialog->_count->setText(std::to_string(count));
  dialog->_price->setText(formatText("{0:#,0}", entry.Total(count)));
  return dialog;
}

Answer<bool> UIItemSellDialogB::Leave() {
  Close([this] { left_.answer(true); });
  return left_.answer();
}
