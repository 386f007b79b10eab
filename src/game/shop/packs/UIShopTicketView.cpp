// The counter for card packs.
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/shop/SaleEnd.h"
#include "game/shop/packs/UIShopTicketEffect.h"
#include "game/shop/packs/UIShopTicketListView.h"
#include "game/shop/packs/UIShopTicketRoutine.h"
#include "ui/list/UIPager.h"

namespace {

using UIShopUtility::CItemInf, UIShopUtility::Shop;

// ---- what is seen

struct UIShopTicketItem : UIBase {
  Get<Label> _label_note{this, "list_note/label_note"};
  Get<Label> _label_text{this, "subwin/label_text"};
  Add<SaleEnd> _sell_date{this, "sell_date"};
  Get<SceneObject> _texture{this, "texture"};

  void SetItem(const gdMShopItem& pack) {
    _label_note->setText(pack.pop_comment);
    _label_text->setText(pack.description);
    _sell_date->Show(pack.ed_date);
    dressPack(_texture, pack);
  }
};

struct UIShopTicket : UIBase {
  Add<UIPager> strip{this, "scroll/scrollview/grid"};
  Add<UICommonButton> _btn00{this, "anchor_top/btn_00"};
  Get<Label> _ticket_value{this, "anchor_top/data_win_00/own_data/label_num"};
  Get<SceneObject> _data_win_01{this, "anchor_bottom/data_win_01"};
  Get<Label> _at_value{this, "anchor_bottom/data_win_01/label_num"};
  Get<Label> _set_value{this, "anchor_bottom/data_win_02/price_data/label_num"};
  Add<UICommonButton> _btn01{this, "anchor_bottom/data_win_02/btn_buy"};
  // Entry i belongs to page i of the strip. MakeList sets both, and centred relies on it.
  std::vector<CItemInf> _itemIds;

  void OnAwake() override {
    SetPageGuide(packShop().guide);
    // Price, rest and balance are shown once for the whole strip, so they have to follow the page
    // in the middle.
    strip->OnPage = [this](int) { UpdateInfo(); };
  }

  // Null when there are no entries, as no page is then below the size of 0. The pointer leads into
  // _itemIds and is good until the next MakeList.
  const CItemInf* centred() const {
    return strip->Page() < std::ssize(_itemIds) ? &_itemIds[strip->Page()] : nullptr;
  }

  void MakeList(std::uint16_t inFront) {  // a pack's shop_item_id; else the first
    _itemIds = packShop().Entries();
    strip->SetPages(std::ssize(_itemIds));
    object()->find("nothing")->setActive(_itemIds.empty());
    for (int i = 0; i < std::ssize(_itemIds); ++i) {
      strip->PageObject(i)->setName(formatText("item_{0:D3}", i));
      // A rebuild can meet pages that already have their item; getOrAdd fills that one again
      // instead of adding a second.
      strip->PageObject(i)->getOrAdd<UIShopTicketItem>()->SetItem(_itemIds[i]._item);
      if (_itemIds[i]._item.shop_item_id == inFront) strip->JumpTo(i);
    }
    // Called here as well as from OnPage, since rest and balance can change while the same page
    // stays in the middle, and an empty strip needs its "-" too.
    UpdateInfo();
  }

  void UpdateInfo() {
    const CItemInf* entry = centred();
    _ticket_value->setText(formatText("{0:#,0}", packShop().balance()));
    // The test is for whether there is a value, not for its size: a rest of 0 still shows the
    // window, and a pack without a value hides it.
    _data_win_01->setActive(entry && entry->rest());
    _at_value->setText(formatText("{0:#,0}", entry ? entry->rest().value_or(0) : 0));
    _set_value->setText(entry ? formatText("{0:#,0}", packShop().GetPriceAll(entry->_item, 1)) : "-");
  }
};
PART(UIShopTicket);

// ---- what happens

class UIShopTicketView : public UIView {
  Ref<UIShopTicket> counter_;
  std::uint16_t inFront_ = 0;  // the pack that was when it was left

  // The gathered card data is checked and fetched before the view's own loading begins.
  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddShopDataSpCard(gather);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    counter_ = Show<UIShopTicket>(Resource::ui_shop_ticket_exchange);
    counter_->MakeList(inFront_);
    // Both callbacks look up the pack at the tap, not when they are set, because the strip may
    // have moved or been rebuilt since. Without a pack they do nothing.
    counter_->_btn00->SetCallback([this] {
      if (counter_->centred() && !isBusy()) showCardsOfPack(counter_->centred()->_item);
    });
    counter_->_btn01->SetCallback([this] {
      if (counter_->centred()) runAlone(buy(counter_->centred()->_item));
    });
  }

  // Noted by id and not by page, as the pages may have shifted when OnStart builds the strip
  // again. An empty strip leaves the old id.
  void OnViewChange(int) override {
    if (counter_->centred()) inFront_ = counter_->centred()->_item.shop_item_id;
  }

  // The pack is a copy, since the task goes on long after the tap and the entry it came from is
  // lost when MakeList replaces _itemIds.
  Task<> buy(gdMShopItem pack) {
    const Shop::Receipt receipt = co_await UIShopTicketRoutine::StartBuy(pack);
    if (receipt) showDrawnCards(pack, receipt.cards);
    // The strip is built anew with the same pack in front; if that one is gone, the player is at
    // the first.
    if (receipt.wasOutOfDate()) counter_->MakeList(pack.shop_item_id);
  }
};
PART(UIShopTicketView);

}  // namespace
