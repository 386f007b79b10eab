// The counter for card packs, and the list of what a pack can give or has given.
#include "app/ClassWide.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/download/gsDownload.h"
#include "game/items/UIIconGrid.h"
#include "game/shop/SaleEnd.h"
#include "game/shop/ShopDialogs.h"
#include "game/shop/packs/UIShopTicketEffect.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_SpCard.h"
#include "ui/list/UIPager.h"

namespace {

using UIShopUtility::CItemInf, UIShopUtility::Shop;
using CardIds = std::vector<std::uint16_t>;

// ---- the rules

const Shop& packShop() { return Of(UIShopUtility::CARD); }

// What the counter hands to the list.
struct ChosenPack {
  enum eType { LIST, RESULT };
  gdMShopItem pack;
  eType _list_type = LIST;
  CardIds _list_id = {};  // drawn, and not yet seen
};
ChosenPack& chosenPack = ClassWide::ofPlayer(ChosenPack{});

CardIds cardsOfPack(const gdMShopItem& pack) {
  CardIds ids;
  for (const auto& row : gdTable::Instance()->CardPackList)
    if (row.card_list_id != 0 && row.card_pack_grp_id == pack.card_pack_grp_id) ids.push_back(row.spcard_id);
  return ids;
}

// An empty receipt when the player can't pay, or doesn't want to.
Task<Shop::Receipt> StartBuy(gdMShopItem pack) {
  if (!packShop().CanPay(pack, 1)) co_return Shop::Receipt();
  if (!co_await UIShopConfirmDialog::Open(packShop(), pack, 1)) co_return Shop::Receipt();
  co_return co_await packShop().Buy(pack, 1);
}

// ---- what is seen

struct UIShopTicketItem : UIBase {
  Ref<Label> _label_note, _label_text;
  Ref<SaleEnd> _sell_date;
  Ref<SceneObject> _texture;

  const Bindings& GetInitialData() const override {
    using Self = UIShopTicketItem;
    static const Bindings all{
        Bind::get("list_note/label_note", &Self::_label_note),
        Bind::get("subwin/label_text", &Self::_label_text),
        Bind::add("sell_date", &Self::_sell_date),
        Bind::get("texture", &Self::_texture),
    };
    return all;
  }

  void SetItem(const gdMShopItem& pack) {
    _label_note->setText(pack.pop_comment);
    _label_text->setText(pack.description);
    _sell_date->Show(pack.ed_date);
    dressPack(_texture, pack);
  }
};

struct UIShopTicket : UIBase {
  Ref<UICommonButton> _btn00, _btn01;
  Ref<Label> _ticket_value, _at_value, _set_value, _page_guide;
  Ref<SceneObject> _data_win_01;
  Ref<UIPager> strip;
  std::vector<CItemInf> _itemIds;

  const Bindings& GetInitialData() const override {
    using Self = UIShopTicket;
    static const Bindings all{
        Bind::add("scroll/scrollview/grid", &Self::strip),
        Bind::get("page_guide/page_guide_bg/Panel/Label", &Self::_page_guide),
        Bind::add("anchor_top/btn_00", &Self::_btn00),
        Bind::get("anchor_top/data_win_00/own_data/label_num", &Self::_ticket_value),
        Bind::below("anchor_bottom"),
        Bind::get("data_win_01", &Self::_data_win_01),
        Bind::get("data_win_01/label_num", &Self::_at_value),
        Bind::get("data_win_02/price_data/label_num", &Self::_set_value),
        Bind::add("data_win_02/btn_buy", &Self::_btn01),
    };
    return all;
  }

  void OnAwake() override {
    _page_guide->setText(gdTable::GetString(packShop().guide));
    strip->OnPage = [this](int) { UpdateInfo(); };
  }

  const CItemInf* centred() const {
    return strip->Page() < std::ssize(_itemIds) ? &_itemIds[strip->Page()] : nullptr;
  }

  void MakeList() {
    _itemIds = packShop().Entries();
    strip->SetPages(std::ssize(_itemIds));
    for (int i = 0; i < std::ssize(_itemIds); ++i) {
      strip->PageObject(i)->setName(formatText("item_{0:D3}", i));
      strip->PageObject(i)->getOrAdd<UIShopTicketItem>()->SetItem(_itemIds[i]._item);
    }
    UpdateInfo();
  }

  void UpdateInfo() {
    const CItemInf* entry = centred();
    _ticket_value->setText(formatText("{0:#,0}", packShop().balance()));
    _data_win_01->setActive(entry && entry->rest());
    _at_value->setText(formatText("{0:#,0}", entry ? entry->rest().value_or(0) : 0));
    _set_value->setText(entry ? formatText("{0:#,0}", packShop().GetPriceAll(entry->_item, 1)) : "-");
  }
};
PART(UIShopTicket);

struct UIShopTicketList : UIBase {
  Ref<UICommonButton> _btn00, _btn01;
  Ref<Label> _page_guide, _ticket_value;
  Ref<UIIconGrid> icons;

  const Bindings& GetInitialData() const override {
    using Self = UIShopTicketList;
    static const Bindings all{
        Bind::get("page_guide/page_guide_bg/Panel/Label", &Self::_page_guide),
        Bind::below("card"),
        Bind::add("btn_anchor/btn00_shop", &Self::_btn00),
        Bind::add("btn_anchor/btn00_s_01", &Self::_btn01),
        Bind::get("data_win/own_data/label_num", &Self::_ticket_value),
        Bind::add("list_scroll/scrollview/grid", &Self::icons),
    };
    return all;
  }

  void OnAwake() override { _page_guide->setText(gdTable::GetString(Text::VIEWCOMMENT_ShopTicketList)); }

  void MakeList(CardIds ids) {
    const auto& cards = gdTable::Instance()->SpCard;
    std::erase_if(ids, [&](std::uint16_t id) { return id == 0 || !cards.Item(id); });
    std::ranges::sort(ids);
    // The dialog turns its pages by id, so it gets each card once.
    CardIds pages = ids;
    pages.erase(std::unique(pages.begin(), pages.end()), pages.end());

    std::vector<UIIconGrid::Entry> entries;
    for (const std::uint16_t id : ids) {
      const auto& card = *cards.Item(id);
      entries.push_back({.icon = card.icon, .rarity = card.rarity, .tap = [card, pages] {
                           UISpCardDialog::Open(card, 0)->SetList(pages);
                         }});
    }
    icons->Show(std::move(entries));
    _ticket_value->setText(formatText("{0:#,0}", packShop().balance()));
  }
};
PART(UIShopTicketList);

// ---- what happens

class UIShopTicketView : public UIView {
  Ref<UIShopTicket> counter_;
  Running buying_;

  Task<> Load() override {
    gsDownload::Gather gather;
    gsDownload::UtilGatherAddShopDataSpCard(gather);
    co_await gsDownload::CheckAndDownload(gather);
    co_await UIView::Load();
  }

  void OnStart() override {
    counter_ = Show<UIShopTicket>(Resource::ui_shop_ticket_exchange);
    counter_->MakeList();
    counter_->_btn00->SetCallback([this] {
      if (counter_->centred() && buying_.finished()) showCards({counter_->centred()->_item});
    });
    counter_->_btn01->SetCallback([this] {
      if (counter_->centred() && buying_.finished()) buying_ = run(buy(counter_->centred()->_item));
    });
  }

  Task<> buy(gdMShopItem pack) {
    const Shop::Receipt receipt = co_await StartBuy(pack);
    if (receipt) showCards({pack, ChosenPack::RESULT, receipt.cards});
    if (receipt.wasOutOfDate()) counter_->MakeList();
  }

  static void showCards(ChosenPack chosen) {
    chosenPack = std::move(chosen);
    Holder()->ChangeViewSoon(View::UIShopTicketList);
  }
};
PART(UIShopTicketView);

class UIShopTicketListView : public UIView {
  Ref<UIShopTicketList> list_;
  Running buying_;

  void OnStart() override {
    const bool isResult = chosenPack._list_type == ChosenPack::RESULT;
    list_ = Show<UIShopTicketList>(Resource::ui_shop_cardlist);
    list_->_btn01->SetCallback([] { Holder()->BackView(); });
    list_->_btn00->SetActive(isResult);
    list_->_btn00->SetCallback([this] {
      if (buying_.finished()) buying_ = run(buyAgain());
    });
    if (isResult)
      buying_ = run(open(std::exchange(chosenPack._list_id, {})));
    else
      list_->MakeList(cardsOfPack(chosenPack.pack));
  }

  Task<> open(CardIds cards) {
    list_->MakeList({});
    co_await UIShopTicketEffect::Open(chosenPack.pack, cards);
    list_->MakeList(cards);
  }

  Task<> buyAgain() {
    const Shop::Receipt receipt = co_await StartBuy(chosenPack.pack);
    if (receipt) co_await open(receipt.cards);
    if (receipt.wasOutOfDate()) Holder()->BackViewSoon();
  }
};
PART(UIShopTicketListView);

}  // namespace
