/*
 * Builds the two windows of a sale on a common base, which wires the title, the button that sells
 * and the two that give up. The first window shows the item and hands over the chosen amount once
 * it has closed. The second shows that amount with its total, answers at the tap and stays open
 * until `Leave` closes it.
 */
#include "game/items/dialogs/UIItemSellDialog.h"

#include "game/Screens.h"
#include "game/items/dialogs/UIAmountField.h"
#include "game/items/dialogs/ValuePanels.h"

UIItemSellDialogBase::UIItemSellDialogBase() {
  _btnClose.bind(this, "btn_close_anchor/btn_close");
  _btn_r_sell.bind(this, "btn_set/btn_dialog_r_sell");
  _btn_l_cansel.bind(this, "btn_set/btn_dialog_l_cansel");
  _dialogName.bind(this, "cap_header/Label_title");
}

void UIItemSellDialogBase::Init(const SellItem& entry, std::function<void()> sell) {
  _dialogName->setText(gdTable::GetString(entry.title));
  // The flag says no, so it is turned round: with it set only the selling button is disabled, and
  // both ways out still work.
  _btn_r_sell->setEnabled(!entry.SaleNotFlag);
  _btn_r_sell->SetCallback(std::move(sell));
  for (const auto& button : {_btnClose, _btn_l_cansel}) button->SetCallback([this] { OnBack(); });
}

// ---- how many

UIItemSellDialogA::UIItemSellDialogA() {
  _iconTex.bind(this, "icon/ic");
  amount_.bind(this, "buy_sell");
  _name.bind(this, "item_by_type_00 /label_00");
  _count.bind(this, "item_by_type_00 /label_num_00");
  _sell.bind(this, "item_by_type_00 /realization");
}

Answer<std::uint32_t> UIItemSellDialogA::Open(const SellItem& entry) {
  const auto dialog = Create<UIItemSellDialogA>(Resource::ui_item_sell_dialog_00);
  dialog->Init(entry, [dialog] {
    // The amount is read at the tap and carried along, while the answer waits for the end of the
    // closing.
    dialog->Close([dialog, count = dialog->amount_->Count()] { dialog->question_.answer(count); });
  });
  ShowPicture(dialog->_iconTex, entry.Icon);
  dialog->_name->setText(entry.Name);
  dialog->_count->setText(std::to_string(entry.Num));
  dialog->_sell->SetValue(entry.Price);
  // `entry` is captured as a copy, because the field works out totals long after the caller's
  // reference may have ended.
  dialog->amount_->Set(entry.Num, [entry](std::uint32_t count) { return entry.Total(count); });
  return dialog->question_.answer();
}

// ---- is that right

UIItemSellDialogB::UIItemSellDialogB() {
  _count.bind(this, "sell/label_num_00");
  _price.bind(this, "sell/label_num_01");
}

Ref<UIItemSellDialogB> UIItemSellDialogB::Open(const SellItem& entry, std::uint32_t count) {
  const auto dialog = Create<UIItemSellDialogB>(Resource::ui_item_sell_dialog_01);
  dialog->Init(entry, [dialog] {
    // Set before answering, so that `OnBack` already does nothing by the time the asker carries
    // on.
    dialog->isMove = true;
    dialog->confirmed_.answer(true);
  });
  dialog->_count->setText(std::to_string(count));
  // The total has 64 bits: 50,000 pieces at 100,000 make 5,000,000,000, which 32 bits can't hold.
  dialog->_price->setText(formatText("{0:#,0}", entry.Total(count)));
  return dialog;
}

Answer<bool> UIItemSellDialogB::Leave() {
  Close([this] { left_.answer(true); });
  return left_.answer();
}
