// Sells the chips that the player puts into the strip.
#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipViewListBase.h"
#include "protocol/Inchip.h"

struct UIInChipSell : UIInChipViewListBase {
  Get<Label> _sellMoney{this, "sell/label_num_00"};
  Add<UICommonButton> _sellBtn{this, "anchor_btn_bottom/btn00_m"};

  UIInChipSell() {
    _slots.bind(this, "sell/icon_pos");
    _slotArea.bind(this, "sell/subwin");
  }

  void OnAwake() override {
    UIInChipViewListBase::OnAwake();
    SetPageGuide(Text::VIEWCOMMENT_InChipSell);
    _sellBtn->SetCallback([this] { run(Connect()); });
  }

  // Chips that are set in a block don't appear at all, whereas favourites are listed but
  // blackened, so that a tap can't put them in.
  bool IsListed(const gdInchip& chip) const override {
    return UIInChipViewListBase::IsListed(chip) && !IsUsedIcon(chip.inchip_no);
  }
  bool IsBlack(const gdInchip& chip) const override {
    return chip.is_favorite || UIInChipViewListBase::IsBlack(chip);
  }

  void OnChangeSlot() override {
    const auto chips = strip().GetChips();
    std::uint64_t total = 0;
    // `showStrip` has removed chips that are no longer owned before it calls this, so each lookup
    // finds one. Prices of 1200 and 350 show as "1,550".
    for (const std::uint64_t no : chips) total += ChipFacts::owned(no)->SellPrice();
    _sellMoney->setText(formatText("{0:#,0}", total));
    _sellBtn->setEnabled(!chips.empty());
  }

  Task<> Connect() {
    const InchipSaleRequestBody request{strip().GetChips()};
    // Price and warning are copied now, because `Refresh` rewrites the label after the sale while
    // the closing dialog still needs both. Ranks from 4 up are worth a warning here.
    const std::string price = _sellMoney->text(), warning = WarningText([](int rank) { return rank > 3; });
    const DialogReplaceText question{Dialog::INCHIP_SELL_CHECK, {price, warning}};
    if (co_await UIDialogHolder::OpenVariable(question) != UINormalDialog::Right) co_return;
    if (!co_await netSeqInchipSale::Ask(request)) co_return;
    // Drops the sold chips from the strip, as they are no longer found among the player's.
    Refresh();
    UIDialogHolder::Open({Dialog::INCHIP_SELL_SUCCESS, {price, warning}});
  }
};
PART(UIInChipSell);

struct UIInChipSellView : UIInChipViewListViewBase {};
PART(UIInChipSellView);
