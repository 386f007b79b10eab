/*
 * Shows a grid of special cards behind a cell that takes the card off, and a panel on top for the
 * card being tried. A tap goes through choose, which sets swap_.tried and then redraws both the
 * panel and the list, since both read swap_. Nothing leaves the picker until the enter button
 * hands swap_.tried to OnDecide, so OnDecide has to be set before that button is tapped.
 */
#include "game/cards/UISpCardPicker.h"

#include "game/Screens.h"
#include "game/cards/UIGuildSpecialCardSortDialog.h"
#include "ui/widgets/UIIconTemplete00Base.h"

UISpCardPicker::UISpCardPicker() {
  grid.bind(this, "list_scroll/scrollview/grid");
  buttonEnter.bind(this, "anchor_btn_01/btn00_s_01");
  buttonCardSort.bind(this, "anchor_top/btn_sort_00");
  labelCardName.bind(this, "anchor_top/subwin/name");
  labelCardNum.bind(this, "anchor_top/subwin/label_03");
  labelCardMask.bind(this, "anchor_top/subwin/label_04");
  iconCard.bind(this, "anchor_top/subwin/icon/ic");
  objIconCardNoSelect.bind(this, "anchor_top/subwin/ic_deactive");
}

void UISpCardPicker::Init(gdSpCard::Swap swap, int guide) {
  SetPageGuide(guide);
  buttonEnter->SetCallback([this] { OnDecide(swap_.tried); });
  buttonCardSort->SetCallback([this] {
    UIGuildSpecialCardSortDialog::Open([this] {
      UpdateCardList();
      SetScrollPosition(0);
    });
  });

  // Index 0 is the cell that takes the card off. The cards start at index 1, which is why their
  // row below reads _cardLists[index - 1].
  KindOf = [](int index) { return index == 0 ? 0 : 1; };
  AddRow<UICommonButton>(Resource::ui_btn_disequip, "remove",
                         [this](UICommonButton& button, int) { button.SetCallback([this] { choose(0); }); });
  AddRow<UIIconTemplete00Base>(Resource::ui_icon_template_00, "cards_{0:D3}", [this](auto& icon, int index) {
    const std::uint16_t id = _cardLists[index - 1];
    const gdSpCard& card = *gdUserData::SpCard().GetSpCard(id);
    icon.Clear();
    icon.Count(static_cast<int>(card.Num(swap_)));
    icon.IsEquip(id == swap_.tried);
    icon.IsActive(id == swap_.tried);
    icon._iconTex->setSize({75, 100});  // cards are upright
    ShowPicture(icon._iconTex, card.Master()->icon);
    icon._btn->SetCallback([this, id] { choose(id); });
    icon._btn->SetCallbackLongTap([this, id] { openDetail(id); });
  });

  swap_ = swap;
  SetEquipmentCardData();
  UpdateCardList();
}

void UISpCardPicker::choose(std::uint16_t spcard_id) {
  // exchange returns the earlier id, so a tap on the card already chosen ends here and leaves
  // hasChanged_ as it was.
  if (std::exchange(swap_.tried, spcard_id) == spcard_id) return;
  hasChanged_ = true;
  SetEquipmentCardData();
  UpdateCardList();
}

void UISpCardPicker::openDetail(std::uint16_t spcard_id) {
  // The id that the dialog reports is chosen, not the one tapped, since the dialog is given the
  // whole list.
  UISpCardDialog::Open(spcard_id, DetailMode, [this](auto button, std::uint16_t shown) {
    if (button != UISpCardDialog::BtnIdx::Close) choose(shown);
  })->SetList(_cardLists, swap_);
}

void UISpCardPicker::SetEquipmentCardData() {
  const gdSpCard* card = gdUserData::SpCard().SpCards.find(swap_.tried);
  const auto* row = card ? card->Master() : nullptr;
  ShowPicture(iconCard, row ? row->icon : 0);
  labelCardName->setText(row ? std::string(row->name) : gdTable::GetString(Text::EMPTY));
  labelCardNum->setText(row ? std::to_string(card->Num(swap_)) : "");
  labelCardMask->object()->setActive(!row);
  objIconCardNoSelect->setActive(!row);
}

void UISpCardPicker::UpdateCardList() {
  _cardLists = UIGuildSpecialCardSortDialog::MakeList(swap_);
  buttonCardSort->CheckMark(UIGuildSpecialCardSortDialog::GetValues().IsFiltered());
  // One more than the cards, for the removing cell: 12 cards make 13 cells, and an empty list
  // still has one.
  UpdateListData(static_cast<int>(_cardLists.size()) + 1);
}
