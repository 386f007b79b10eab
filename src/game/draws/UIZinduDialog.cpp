#include "game/draws/UIZinduDialog.h"

#include "engine/base/Text.h"
#include "game/Screens.h"
#include "ui/common/RedIf.h"

Answer<UIZinduDialog::BtnIdx> UIZinduDialog::Open(const DrawRules::Offer& offer) {
  const auto dialog = Create<UIZinduDialog>(Resource::ui_zindu_buy_dialog);
  dialog->object()->setName("ui_zindu_buy_dialog");
  dialog->SetData(offer);
  return dialog->question_.answer();
}

const Bindings& UIZinduDialog::GetInitialData() const {
  using Self = UIZinduDialog;
  static const Bindings all{
      Bind::add("btn_close_anchor/btn_close", &Self::_btnClose),
      Bind::get("cap_header/Label_title", &Self::_dialogName),
      Bind::add("btn_set/btn_dialog_r_buy", &Self::_btn_r_buy),
      Bind::add("btn_set/btn_dialog_l_cansel", &Self::_btn_l_cansel),
      Bind::get("btn_set/btn_dialog_r_buy/Background/Label_btn_dialog_r", &Self::_btn_r_label),
      Bind::get("zinduname_label", &Self::_name),
      Bind::get("zinducount_num", &Self::_count),
      Bind::below("item_by_type_top/buy_by_dia_single_top",
                  {Bind::get("", &Self::_diaTF01), Bind::get("buy_by_dia_value_01", &Self::_useD)}),
      Bind::below("item_by_type_top/buy_by_ticket_single_top",
                  {Bind::get("", &Self::_ticketTF01), Bind::get("buy_by_dia_value_01", &Self::_useT)}),
      Bind::below("item_by_type_bottom/buy_by_dia_bottom",
                  {Bind::get("", &Self::_diaTF02), Bind::get("buy_by_dia_value_03", &Self::_beforeD),
                   Bind::get("buy_by_dia_value_04", &Self::_afterD),
                   Bind::get("buy_by_dia_label_07", &Self::_replaceLabel01),
                   Bind::get("buy_by_dia_label_11", &Self::_replaceLabel02)}),
      Bind::below("item_by_type_bottom/buy_by_ticket_bottom",
                  {Bind::get("", &Self::_ticketTF02), Bind::get("buy_by_ticket_value_03", &Self::_beforeT),
                   Bind::get("buy_by_ticket_value_04", &Self::_afterT),
                   Bind::get("buy_by_ticket_label_07", &Self::_replaceLabel03),
                   Bind::get("buy_by_ticket_label_11", &Self::_replaceLabel04)}),
  };
  return all;
}

void UIZinduDialog::OnAwake() {
  for (const auto& button : {_btnClose, _btn_l_cansel}) button->SetCallback([this] { OnBack(); });
  _btn_r_buy->SetCallback([this] { answer(Buy); });
}

void UIZinduDialog::answer(BtnIdx button) {
  Close([this, button] { question_.answer(button); });
}

void UIZinduDialog::SetData(const DrawRules::Offer& offer) {
  const std::int64_t balance = DrawRules::Balance(offer.zinda), after = balance - offer.cost();
  _name->setText(offer.zinda.name + " " +
                 gdTable::GetString(offer.isMulti() ? Text::BUTTON_ZINDU_MULTI : Text::BUTTON_ZINDU_ONE));
  _count->setText(std::to_string(offer.user.buy_cnt + 1));
  for (const auto& label : {_useD, _useT}) label->setText(std::to_string(offer.cost()));
  for (const auto& label : {_beforeD, _beforeT}) label->setText(std::to_string(balance));
  for (const auto& label : {_afterD, _afterT}) label->setText(redIf(after < 0, std::to_string(after)));

  const bool costsDia = DrawRules::CostsDia(offer.zinda);
  for (const auto& part : {_diaTF01, _diaTF02}) part->setActive(costsDia);
  for (const auto& part : {_ticketTF01, _ticketTF02}) part->setActive(!costsDia);
  const std::string& word =
      gdTable::GetString(costsDia ? Text::ZINDU_REPLACE_DIA : Text::ZINDU_REPLACE_TICKET);
  _btn_r_label->setText(word);
  for (const auto& label : {_dialogName, _replaceLabel01, _replaceLabel02, _replaceLabel03, _replaceLabel04})
    label->setText(replace(label->text(), gdTable::GetString(Text::ZINDU_REPLACE_TARGET), word));
}
