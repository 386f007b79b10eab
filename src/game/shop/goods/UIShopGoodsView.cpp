// The counters for diamonds, which buy stamina, and for coins, which buy goods.
#include "app/bsServerTime.h"
#include "data/gdUserGeneral.h"
#include "entities/gdBelongings.h"
#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/items/dialogs/UIItemStaminaDialog.h"
#include "game/shop/SaleEnd.h"
#include "game/shop/ShopDialogs.h"
#include "tables/ids/eWebViewTable.h"
#include "ui/list/UIListBase.h"

namespace {

using UIShopUtility::CItemInf, UIShopUtility::Shop;

// ---- the rules

DateTime shopTime() { return bsServerTime::get().GetDataTimeNow(); }

// Those without a place come first, then the highest.
std::vector<CItemInf> goodsOnSale(const Shop& shop) {
  std::vector<CItemInf> entries = shop.Entries();
  // The time is taken once, so that all offers are judged by the same moment. An offer is still on
  // sale at the very instants of its start and end.
  std::erase_if(entries, [now = shopTime()](const CItemInf& entry) {
    return entry._item.op_date > now || entry._item.ed_date < now;
  });
  // Sorts by descending tuples. True is greater than false, so a sort_no of 0 leads; then come
  // higher places, and of equal places the higher id. Ids 1 to 4 with places 0, 5, 5, 9 come out
  // as 1, 4, 3, 2.
  std::ranges::sort(entries, std::greater(), [](const CItemInf& entry) {
    return std::tuple(entry._item.sort_no == 0, entry._item.sort_no, entry._item.shop_item_id);
  });
  return entries;
}

// Looks at equipment alone; for other goods the server has to refuse. A group that isn't found
// counts as no pieces.
bool hasRoomForPieces(const gdMShopItem& offer, std::uint64_t count) {
  const auto& groups = gdUserData::Shop().ItemList;
  std::uint64_t pieces = 0;
  if (const auto group = groups.find(offer.shop_item_grp_id); group != groups.end())
    for (const gdShopItemList& goods : group->second)
      if (goods.type == RewardKind::eEquip) pieces += goods.num * count;
  // Without pieces the holder doesn't matter, even when it is overfull. With 5 places free, two
  // offers of 3 pieces each are too many.
  return pieces == 0 ||
         gdUserData::Equipment().Equipment.size() + pieces <= gdUserData::General().EquipmentHolderMax();
}

// ---- what is seen

struct UIShopDiaListItem : UIBase {
  Get<Picture> _icon{this, "icon/ic"};
  Add<SaleEnd> _sell_date{this, "sell_date"};
  Get<SceneObject> _list_note{this, "list_note"};
  Get<Label> _label_note{this, "list_note/label_note"};
  Get<Label> _label_itemname{this, "label_itemname"};
  Add<UICommonButton> _btn_buy{this, "btn_buy"};
  Get<Label> _btn_buy_label{this, "btn_buy/label_00"};
  Get<SceneObject> _data_coin{this, "subwin/data_coin"};
  Get<SceneObject> _data_dia{this, "subwin/data_dia"};
  Get<SceneObject> _another{this, "subwin/another"};
  Get<Label> _label_another{this, "subwin/another/label_num_00"};
  Get<Label> _label_num_00{this, "subwin/label_num_00"};

  void SetItem(const Shop& shop, const CItemInf& entry) {
    const gdMShopItem& offer = entry._item;
    // Without a price the row stays in the list, but shows 0 and its button is disabled.
    const auto price = shop.GetPrice(offer);
    ShowPicture(_icon, offer.icon);
    _label_itemname->setText(offer.name);
    _list_note->setActive(!offer.pop_comment.empty());
    _label_note->setText(offer.pop_comment);
    _sell_date->Show(offer.ed_date);
    // Must follow Show, which switches the element on. An end more than 365 days off is hidden.
    _sell_date->SetActive((offer.ed_date - shopTime()).totalDays() <= 365);
    _data_dia->setActive(shop.type == UIShopUtility::DIA);
    _data_coin->setActive(shop.type == UIShopUtility::COIN);
    _another->setActive(entry.rest().has_value());
    _label_another->setText(std::to_string(entry.rest().value_or(0)));
    _label_num_00->setText(std::to_string(price.value_or(0)));
    _btn_buy_label->setText(gdTable::GetString(Text::SHOP_LABEL_GET));
    _btn_buy->setEnabled(price.has_value());
  }
};

struct UIShopGoods : UIListBase {
  Get<SceneObject> lunchStall{this, "lunch_stall"};
  Get<SceneObject> goodsStall{this, "goods_stall"};
  Get<SceneObject> nothing{this, "nothing"};
  Get<Label> _label_coin{this, "dia_purchase/data_win/label"};
  Get<Sprite> _icon_coin{this, "dia_purchase/data_win/own_data/icon"};
  Get<Label> _value{this, "dia_purchase/data_win/own_data/label_num"};
  Get<Label> _label_unit{this, "dia_purchase/data_win/own_data/label_01"};
  Add<UICommonButton> _btn01{this, "dia_purchase/btn_anchor/btn00_s_01"};
  Get<Label> _label_btn01{this, "dia_purchase/btn_anchor/btn00_s_01/label"};
  // Null until FadeIn, so MakeList must not run before it.
  const Shop* shop = nullptr;
  // What the rows show, by their index.
  std::vector<CItemInf> _itemIds;

  UIShopGoods() { grid.bind(this, "scroll/scrollview/guild"); }

  void FadeIn(const Shop& of, std::function<void(const CItemInf&)> onBuy) {
    shop = &of;
    SetPageGuide(of.guide);
    _icon_coin->setSpriteName(of.sprite);
    _label_coin->setText(gdTable::GetString(of.name));
    _label_unit->setText(gdTable::GetString(of.unit));
    _label_btn01->setText(gdTable::GetString(Text::SHOP_DIA_BUTTON_LABEL));
    lunchStall->setActive(of.type == UIShopUtility::DIA);
    goodsStall->setActive(of.type == UIShopUtility::COIN);
    _btn01->SetActive(of.type == UIShopUtility::DIA);
    _btn01->SetCallback([] { UIDialogHolder::OpenWebViewFull(Table::eWebViewTable::SHOP_TRADE); });
    // The row looks its entry up when it is filled, so it finds whatever MakeList has put there
    // last.
    AddRow<UIShopDiaListItem>(Resource::ui_list_31, "item_{0:D3}", [this, onBuy](auto& row, int index) {
      row.SetItem(*shop, _itemIds[index]);
      // The button keeps a copy of its entry, which stays valid when MakeList replaces the vector.
      row._btn_buy->SetCallback([onBuy, entry = _itemIds[index]] { onBuy(entry); });
    });
    MakeList();
  }

  // Rebuilds rows and balance from the stored data without asking the server. Called again after a
  // purchase, when rests, prices and balance may have changed.
  void MakeList() {
    // Must be in place before UpdateListData, since the rows index into it.
    _itemIds = goodsOnSale(*shop);
    UpdateListData(std::ssize(_itemIds));
    nothing->setActive(_itemIds.empty());
    _value->setText(formatText("{0:#,0}", shop->balance()));
  }
};
// Adds nothing of its own: the counters differ by the Shop that FadeIn is given.
struct UIShopDia : UIShopGoods {};
PART(UIShopDia);
struct UIShopCoin : UIShopGoods {};
PART(UIShopCoin);

// ---- what happens

class UIShopGoodsView : public UIView {
  Ref<UIShopGoods> list_;

  bool sellsStamina() const { return ViewId() == View::UIShopDia; }
  // Of is found through the namespace of its argument.
  const Shop& shop() const { return Of(sellsStamina() ? UIShopUtility::DIA : UIShopUtility::COIN); }

  Task<> Load() override {
    gsDownload::Gather gather;
    // Takes all entries, also those whose sale has not begun, so that their icons are there if it
    // begins while the list is open.
    for (const CItemInf& entry : shop().Entries()) gather.AddResourceId(entry._item.icon);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    list_ = Show<UIShopGoods>(Resource::ui_shop_dia_shop);
    list_->FadeIn(shop(), [this](const CItemInf& entry) {
      runAlone(sellsStamina() ? buyStamina(entry._item) : buyGoods(entry));
    });
  }

  // The offer is a copy, because the list is rebuilt before this ends.
  Task<> buyStamina(gdMShopItem offer) {
    const auto isWanted = co_await UIItemStaminaDialog::OpenRequest(
        offer.stamina_recovery, Text::SHOP_STAMINA_CONFIRM_LABEL, Text::SHOP_STAMINA_CONFIRM_OVER);
    // Nothing and false both mean no. Payment is checked before the confirmation, which subtracts
    // the price from the balance.
    if (isWanted != true || !shop().CanPay(offer, 1)) co_return;
    if (!co_await UIShopConfirmDialog::Open(shop(), offer, 1)) co_return;

    const Shop::Receipt receipt = co_await shop().Buy(offer, 1);
    // Also after a refusal, since Buy may have fetched new offers.
    list_->MakeList();
    if (receipt) UIItemStaminaDialog::OpenResult();
  }

  // By value for the same reason as above; offer refers into this copy and so lasts through every
  // wait.
  Task<> buyGoods(CItemInf entry) {
    const gdMShopItem& offer = entry._item;
    // An offer without a limit is passed with a rest of 1, one without a price with 0.
    const auto chosen =
        co_await UIItemDetailDialog::OpenShop(UIItemDetailDialog::Header::ShopCoin, offer,
                                              shop().GetPrice(offer).value_or(0), entry.rest().value_or(1));
    if (!chosen || chosen->button != UIItemDetailDialog::BtnIdx::Sell) co_return;
    const auto count = co_await UIShopDetailDialog::Open(shop(), entry);
    // Too few coins are reported before too little room. Both are checked before the confirmation,
    // so nothing has been sent by then.
    if (!count || !shop().CanPay(offer, *count)) co_return;
    if (!hasRoomForPieces(offer, *count)) {
      UIDialogHolder::Open(Dialog::SHOP_CAPA_OVER_EQUIP);
      co_return;
    }
    if (!co_await UIShopConfirmDialog::Open(shop(), offer, *count)) co_return;

    const Shop::Receipt receipt = co_await shop().Buy(offer, *count);
    // The list behind the thanks window already shows the new rest and balance.
    list_->MakeList();
    if (!receipt) co_return;
    co_await UIShopBuyDialog::Open(shop(), receipt.before, receipt.after);
    // Once more, because the time has moved on while the window was open and an offer may have
    // ended.
    list_->MakeList();
  }
};
struct UIShopDiaView : UIShopGoodsView {};
PART(UIShopDiaView);
struct UIShopCoinView : UIShopGoodsView {};
PART(UIShopCoinView);

}  // namespace
