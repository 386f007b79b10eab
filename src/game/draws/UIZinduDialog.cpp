/*
 * Shows what a draw costs and what balance it would leave, and hands the pressed button to the
 * awaiting caller. Open creates the dialog, fills it from the offer and returns the answer of the
 * question the dialog owns. The layout holds a dia and a ticket version of the price parts; both
 * are filled, and the draw's currency decides which is seen.
 */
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

UIZinduDialog::UIZinduDialog() {
  _btnClose.bind(this, "btn_close_anchor/btn_close");
  _dialogName.bind(this, "cap_header/Label_title");
  _btn_r_buy.bind(this, "btn_set/btn_dialog_r_buy");
  _btn_l_cansel.bind(this, "btn_set/btn_dialog_l_cansel");
  _btn_r_label.bind(this, "btn_set/btn_dialog_r_buy/Background/Label_btn_dialog_r");
  _name.bind(this, "zinduname_label");
  _count.bind(this, "zinducount_num");
  _diaTF01.bind(this, "item_by_type_top/buy_by_dia_single_top");
  _useD.bind(_diaTF01, "buy_by_dia_value_01");
  _ticketTF01.bind(this, "item_by_type_top/buy_by_ticket_single_top");
  // The child has the same name as the one for _useD, but it is looked up beneath _ticketTF01 and
  // so is another label.
  _useT.bind(_ticketTF01, "buy_by_dia_value_01");
  _diaTF02.bind(this, "item_by_type_bottom/buy_by_dia_bottom");
  _beforeD.bind(_diaTF02, "buy_by_dia_value_03");
  _afterD.bind(_diaTF02, "buy_by_dia_value_04");
  _replaceLabel01.bind(_diaTF02, "buy_by_dia_label_07");
  _replaceLabel02.bind(_diaTF02, "buy_by_dia_label_11");
  _ticketTF02.bind(this, "item_by_type_bottom/buy_by_ticket_bottom");
  _beforeT.bind(_ticketTF02, "buy_by_ticket_value_03");
  _afterT.bind(_ticketTF02, "buy_by_ticket_value_04");
  _replaceLabel03.bind(_ticketTF02, "buy_by_ticket_label_07");
  _replaceLabel04.bind(_ticketTF02, "buy_by_ticket_label_11");
}

void UIZinduDialog::OnAwake() {
  // Both buttons take the way of OnBack, so the caller gets BtnIdx::Close from either.
  for (const auto& button : {_btnClose, _btn_l_cansel}) button->SetCallback([this] { OnBack(); });
  _btn_r_buy->SetCallback([this] { answer(Buy); });
}

void UIZinduDialog::answer(BtnIdx button) {
  // The question is answered from Close's callback, not at the tap, so the caller doesn't go on
  // before that. The button is copied for this later call.
  Close([this, button] { question_.answer(button); });
}

void UIZinduDialog::SetData(const DrawRules::Offer& offer) {
  // The remainder may be negative: a balance of 300 and a cost of 500 leave -200, which is passed
  // through redIf below.
  const std::int64_t balance = DrawRules::Balance(offer.zinda), after = balance - offer.cost();
  _name->setText(offer.zinda.name + " " +
                 gdTable::GetString(offer.isMulti() ? Text::BUTTON_ZINDU_MULTI : Text::BUTTON_ZINDU_ONE));
  // Counts the offered draw as well: with a buy_cnt of 4 it shows 5.
  _count->setText(std::to_string(offer.user.buy_cnt + 1));
  for (const auto& label : {_useD, _useT}) label->setText(std::to_string(offer.cost()));
  for (const auto& label : {_beforeD, _beforeT}) label->setText(std::to_string(balance));
  for (const auto& label : {_afterD, _afterT}) label->setText(redIf(after < 0, std::to_string(after)));

  const bool costsDia = DrawRules::CostsDia(offer.zinda);
  for (const auto& part : {_diaTF01, _diaTF02}) part->setActive(costsDia);
  for (const auto& part : {_ticketTF01, _ticketTF02}) part->setActive(!costsDia);
  for (const auto& icon :
       {_ticketTF01->find("icon"), _ticketTF02->find("field_0/icon"), _ticketTF02->find("field_1/icon")})
    icon->get<Sprite>()->setSpriteName(DrawRules::TicketIcon(offer.zinda));
  const std::string& word =
      gdTable::GetString(costsDia ? Text::ZINDU_REPLACE_DIA : Text::ZINDU_REPLACE_TICKET);
  _btn_r_label->setText(word);
  // The labels' own text serves as the template and is overwritten, so a second call would no
  // longer start from the layout's wording.
  for (const auto& label : {_dialogName, _replaceLabel01, _replaceLabel02, _replaceLabel03, _replaceLabel04})
    label->setText(replace(label->text(), gdTable::GetString(Text::ZINDU_REPLACE_TARGET), word));
}
