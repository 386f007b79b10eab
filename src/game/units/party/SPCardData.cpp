/*
 * Shows a party's special card with a button that opens its details or, during an edit, the choice
 * of another. The setters each store one value and redraw everything through show, so they may
 * come in any order.
 */
#include "game/units/party/SPCardData.h"

#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"

SPCardData::SPCardData() {
  _btn.bind(this, "spcard_btn");
  _text.bind(this, "spcard_btn/text");
  _name.bind(this, "label");
  _iconTF.bind(this, "icon");
  _icon.bind(this, "icon/ic");
}

void SPCardData::OnAwake() {
  _btn->SetCallback([this] {
    if (isEditing_)
      ViewHolder()->ChangeView(View::UIPartySpecialCardSelectView);
    else
      UISpCardDialog::Open(_data, UISpCardDialog::Mode::CheckOnly);
  });
}

void SPCardData::SetData(std::uint16_t spcard_id) { _data = spcard_id, show(); }
void SPCardData::SetEditing(bool on) { isEditing_ = on, show(); }
void SPCardData::SetUsed(bool used) { _is_used = used, show(); }

void SPCardData::show() {
  // A card the player doesn't own gives no row, and shows the empty name without an icon.
  const gdSpCard* card = gdUserData::SpCard().SpCards.find(_data);
  const auto* row = card ? card->Master() : nullptr;
  std::string name = row ? std::string(row->name) : gdTable::GetString(Text::EMPTY);
  if (row && !row->name2.empty()) name += "\n" + row->name2;
  _name->setText(_is_used ? name : gdTable::GetString(Text::ARENA_DONT_USE_CARD));
  _text->setText(gdTable::GetString(isEditing_ ? Text::PARTY_EDIT_BUTTON_CARDCHANGE
                                               : Text::PARTY_EDIT_BUTTON_CARDDETAIL));
  _btn->SetActive(_is_used);
  // During an edit the button works without a card too, or an empty place couldn't be filled.
  _btn->setEnabled(row || isEditing_);
  _iconTF->setActive(row);
  ShowPicture(_icon, row ? row->icon : 0);
}
