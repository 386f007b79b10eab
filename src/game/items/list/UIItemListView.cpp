// The bag: what the player has of items, recipes, materials and cards, to be looked at, used and sold.
#include "data/gdItem.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/items/ItemUse.h"
#include "game/items/UIIconTabs.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/items/dialogs/UIItemSellDialog.h"
#include "game/items/dialogs/UIItemStaminaDialog.h"
#include "protocol/Inventory.h"
#include "tables/ids/Values.h"
#include "ui/common/RewardCategory.h"

namespace {

using BagIds = std::vector<std::uint16_t>;

// ---- the rules

std::uint32_t itemsHeld(std::uint16_t id) { return column(gdUserData::Item().Item.find(id), &gdItem::num); }
// The filters below and the count shown on an icon read the same number through these functions,
// so an icon in the bag has a count other than zero at the time the list is built.
std::uint32_t recipesHeld(std::uint16_t id) { return column(gdUserData::Code().Code.find(id), &gdCode::num); }
std::uint32_t cardsHeld(std::uint16_t id) {
  return column(gdUserData::SpCard().SpCards.find(id), &gdSpCard::num);
}

// Both ends of the range count: itemsInBag<1, 2> takes the categories 1 and 2 and itemsInBag<3,
// 10> begins right after them, so an item is in one of the two tabs at most. An item whose
// category lies outside 1 to 10 appears in neither.
template <int firstCategory, int lastCategory>
BagIds itemsInBag() {
  using Row = Table::M_ItemRow;
  return sortedIds(gdTable::Instance()->Item, &Row::sort_no, &Row::item_id, [](const Row& row) {
    return row.category >= firstCategory && row.category <= lastCategory && itemsHeld(row.item_id) != 0;
  });
}

BagIds recipesInBag() {
  using Row = Table::M_CodeRow;
  return sortedIds(gdTable::Instance()->Code, &Row::sort_no, &Row::code_id,
                   [](const Row& row) { return recipesHeld(row.code_id) != 0; });
}

// The card's id is passed both as the sort key and as the id to collect, so cards come in the
// order of their ids rather than by a sort_no.
BagIds cardsInBag() {
  using Row = Table::M_SpCardRow;
  return sortedIds(gdTable::Instance()->SpCard, &Row::spcard_id, &Row::spcard_id,
                   [](const Row& row) { return cardsHeld(row.spcard_id) != 0; });
}

// Serves items and recipes alike, whose rows share these column names. The count is passed in,
// since the row doesn't know what the player holds.
SellItem onSale(int title, const auto& row, std::uint32_t num) {
  return {title, row.icon, row.name, num, row.sell_price, row.sale_not_flag != 0};
}

// The second name is joined with a space only if there is one: "A" and "B" give "A B", while "A"
// alone stays "A" without a space at its end.
SellItem onSale(const Table::M_SpCardRow& card) {
  const std::string name = card.name, name2 = card.name2;
  return {Text::ITEM_DIALOG_TITLE_CARD_SELL, card.icon,       name2.empty() ? name : name + " " + name2,
          cardsHeld(card.spcard_id),         card.sell_price, false};
}

// ---- what is seen

struct UIItemListMain : UIIconTabs {
  Get<SceneObject> _emptyLabel{this, "item_empty"};
};
PART(UIItemListMain);

// ---- what happens

class UIItemListView : public UIIconTabsView {
  using BtnIdx = UIItemDetailDialog::BtnIdx;

  // What differs between the tabs. The ids, the counts and the kind for the icon must be of the
  // same sort of thing, since one id is passed to all of them.
  struct Tab {
    BagIds (*entries)();
    int kind;
    std::uint32_t (*held)(std::uint16_t id);
    Task<> (UIItemListView::*tap)(std::uint16_t id, BagIds list);
  };

  Ref<UIItemListMain> main_;

  void OnStart() override {
    main_ = Show<UIItemListMain>(Resource::ui_items_list);
    // The callback ignores the index it gets, because ReloadList asks for the selected tab itself.
    // Scrolling to the top belongs here and not in ReloadList, which also runs after a sale or a
    // use and must then leave the player where he was.
    main_->Init(Text::VIEWCOMMENT_ItemList, [this](int) {
      ReloadList();
      main_->icons->SetScrollPosition(0);
    });
  }

  void ReloadList() {
    using Self = UIItemListView;
    // In the order of the tab buttons, as Selected() is the index. It must stay static: the taps
    // keep a reference to their tab and run long after ReloadList has returned.
    static constexpr Tab tabs[] = {
        {itemsInBag<3, 10>, RewardKind::eItem, itemsHeld, &Self::openItem},
        {recipesInBag, RewardKind::eCode, recipesHeld, &Self::openRecipe},
        {itemsInBag<1, 2>, RewardKind::eItem, itemsHeld, &Self::openItem},
        {cardsInBag, RewardKind::eSpCard, cardsHeld, &Self::openCard},
    };
    const Tab& tab = tabs[main_->tabs.Selected()];
    std::vector<UIIconGrid::Entry> entries;
    // A tap collects the ids anew for the window to page through, so it doesn't hold on to the
    // list from the last reload.
    for (const std::uint16_t id : tab.entries())
      entries.push_back({.icon = RewardCategory::GetIconResourceId(tab.kind, id),
                         .count = tab.held(id),
                         .tap = [this, &tab, id] { run((this->*tab.tap)(id, tab.entries())); }});
    main_->_emptyLabel->setActive(entries.empty());
    main_->icons->Refresh(std::move(entries));
  }

  Task<> openItem(std::uint16_t tapped, BagIds list) {
    const auto chosen = co_await UIItemDetailDialog::Open_FromItemList(tapped, std::move(list));
    if (!chosen || chosen->button == BtnIdx::Close) co_return;
    // From here on chosen->id counts and not tapped, for the player may have paged to another item
    // before pressing a button.
    const Table::M_ItemRow item = *gdTable::Instance()->Item.Item(chosen->id);
    if (chosen->button == BtnIdx::Sell) {
      co_await sell<netSeqItemSale>(chosen->id,
                                    onSale(Text::ITEM_DIALOG_TITLE_ITEM_SELL, item, itemsHeld(chosen->id)));
    } else if (item.category == Table::eM_ItemCategory::eCat05) {
      co_await recoverStamina(chosen->id, item.param);
    } else {
      // The list is reloaded whatever came of the use, so that the counts follow the player's
      // data.
      co_await ItemUse(chosen->id);
      ReloadList();
    }
  }

  Task<> openRecipe(std::uint16_t tapped, BagIds list) {
    const auto chosen = co_await UIItemRecipeDialog::Open_FromItemList(tapped, std::move(list));
    if (!chosen || chosen->button != BtnIdx::Sell) co_return;
    co_await sell<netSeqCodeSale>(
        chosen->id, onSale(Text::ITEM_DIALOG_TITLE_CODE_SELL, *gdTable::Instance()->Code.Item(chosen->id),
                           recipesHeld(chosen->id)));
  }

  // Cards are only looked at here, but the window could offer to sell them.
  Task<> openCard(std::uint16_t tapped, BagIds list) {
    using Dialog = UISpCardDialog;
    // This is a plain callback and can't wait, so the sale is started as a task of its own. An id
    // of 0 sells nothing.
    const auto sold = [this](Dialog::BtnIdx button, std::uint16_t id) {
      if (button == Dialog::BtnIdx::Sell && id != 0)
        run(sell<netSeqSpcardSale>(id, onSale(*gdTable::Instance()->SpCard.Item(id))));
    };
    Dialog::Open(tapped, Dialog::Mode::CheckOnly, sold)->SetList(std::move(list));
    // Nothing is awaited here, but this makes the function a coroutine, as the type of Tab::tap
    // demands.
    co_return;
  }

  Task<> recoverStamina(std::uint16_t item_id, std::uint32_t points) {
    // Anything but a plain yes ends it before a request is sent.
    if (co_await UIItemStaminaDialog::OpenRequest(points, Text::ITEM_USE_STAMINA_CONFIRM_LABEL,
                                                  Text::ITEM_USE_STAMINA_CONFIRM_OVER) != true)
      co_return;
    if (co_await netSeqItemUse::Ask({item_id}))
      UIItemStaminaDialog::OpenResult();
    else
      UIDialogHolder::Open(Dialog::ITEM_USE_ERROR);
    ReloadList();
  }

  // Sale is the request to send, the one thing in which selling items, recipes and cards differs.
  // Leaving either window ends the sale with nothing sent.
  template <class Sale>
  Task<> sell(std::uint16_t id, SellItem entry) {
    const auto count = co_await UIItemSellDialogA::Open(entry);
    if (!count) co_return;
    const auto confirmation = UIItemSellDialogB::Open(entry, *count);
    if (!co_await confirmation->Confirmed()) co_return;
    // The confirmation stays open until the reply is there, and has left before the result is
    // opened, so the two don't overlap. The list is reloaded first and thus is already right
    // behind the message of success. After a refusal nothing was sold and it stays as it is.
    const auto reply = co_await Sale::Ask({id, *count});
    co_await confirmation->Leave();
    if (reply) ReloadList();
    UIDialogHolder::Open(reply ? Dialog::ITEM_SELL_SUCCESS : Dialog::ITEM_SELL_ERROR);
  }
};
PART(UIItemListView);

}  // namespace
