/*
 * Lists the cards of a pack, and plays its opening first when they have just been drawn. The two
 * functions at the end put the pack, the kind of list and the ids into chosenPack and then ask for
 * the change of view; OnStart reads them from there, so they must be set first. Buying again stays
 * in this view, replaces the ids in chosenPack and goes through the same opening.
 */
#include "game/shop/packs/UIShopTicketListView.h"

#include "app/ClassWide.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/items/UIIconGrid.h"
#include "game/shop/packs/UIShopTicketEffect.h"
#include "game/shop/packs/UIShopTicketRoutine.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_SpCard.h"

namespace {

using CardIds = std::vector<std::uint16_t>;

// ---- the rules

// What the counter hands to the list.
struct ChosenPack {
  enum eType { LIST, RESULT };
  gdMShopItem pack;
  eType _list_type = LIST;
  CardIds _list_id = {};  // what is listed
};
// Lives outside the view, so the ids are still here when the player comes back from another
// screen.
ChosenPack& chosenPack = ClassWide::ofPlayer(ChosenPack{});

CardIds cardsOfPack(const gdMShopItem& pack) {
  CardIds ids;
  for (const auto& row : gdTable::Instance()->CardPackList)
    if (row.card_list_id != 0 && row.card_pack_grp_id == pack.card_pack_grp_id) ids.push_back(row.spcard_id);
  return ids;
}

// ---- what is seen

struct UIShopTicketList : UIBase {
  Add<UICommonButton> _btn00{this, "card/btn_anchor/btn00_shop"};
  Add<UICommonButton> _btn01{this, "card/btn_anchor/btn00_s_01"};
  Get<Label> _ticket_value{this, "card/data_win/own_data/label_num"};
  Get<SceneObject> opened{this, "card/opened"};
  Get<SceneObject> spread{this, "card/list_scroll"};
  Add<UIIconGrid> icons{this, "card/list_scroll/scrollview/grid"};

  void OnAwake() override { SetPageGuide(Text::VIEWCOMMENT_ShopTicketList); }

  void MakeList(CardIds ids) {
    const auto& cards = gdTable::Instance()->SpCard;
    // Ids that are 0 or have no row must go first, since the loop below uses the result of Item
    // without a check.
    std::erase_if(ids, [&](std::uint16_t id) { return id == 0 || !cards.Item(id); });
    std::ranges::sort(ids);
    // The dialog turns its pages by id, so it gets each card once.
    CardIds pages = ids;
    // unique drops equal neighbours, so it needs the sort above: 7, 3, 7 becomes 3, 7, 7 in the
    // grid and 3, 7 in the dialog.
    pages.erase(std::unique(pages.begin(), pages.end()), pages.end());

    std::vector<UIIconGrid::Entry> entries;
    for (const std::uint16_t id : ids) {
      const auto& card = *cards.Item(id);
      // The tap comes after this method has returned, so the row and the pages are captured as
      // copies.
      entries.push_back({.icon = card.icon, .rarity = card.rarity, .tap = [card, pages] {
                           UISpCardDialog::Open(card, 0)->SetList(pages);
                         }});
    }
    // Cards that fit into one line stand in the middle.
    constexpr float perLine = 5, halfACell = 84;
    // Each card short of five moves the line by half a cell: three cards leave 2 to spare and an x
    // of 168, five give 0. With more than five the number is negative, and the list stands at its
    // origin.
    const float spare = perLine - static_cast<float>(ids.size());
    spread->setPosition(spare >= 0 ? Vec2{spare * halfACell, -halfACell} : Vec2{});
    icons->Show(std::move(entries));
    _ticket_value->setText(formatText("{0:#,0}", packShop().balance()));
  }
};
PART(UIShopTicketList);

// ---- what happens

class UIShopTicketListView : public UIView {
  Ref<UIShopTicketList> list_;

  void OnStart() override {
    const bool isResult = chosenPack._list_type == ChosenPack::RESULT;
    list_ = Show<UIShopTicketList>(Resource::ui_shop_cardlist);
    list_->_btn01->SetCallback([] { Holder()->BackView(); });
    list_->opened->setActive(isResult);
    dressPack(list_->opened->find("wrapper"), chosenPack.pack);
    list_->_btn00->SetActive(isResult);
    list_->_btn00->SetCallback([this] { runAlone(buyAgain()); });
    // Coming back by the back button lists the drawn cards at once, so a pack isn't opened a
    // second time.
    if (isResult && !IsFromTheBackButton())
      runAlone(open(chosenPack._list_id));
    else
      list_->MakeList(chosenPack._list_id);
  }

  Task<> open(CardIds cards) {
    // The grid is emptied so that it doesn't give the cards away before the opening does. This
    // also brings the ticket count up to date after a purchase.
    list_->MakeList({});
    co_await UIShopTicketEffect::Open(chosenPack.pack, cards);
    list_->MakeList(cards);
  }

  Task<> buyAgain() {
    const auto receipt = co_await UIShopTicketRoutine::StartBuy(chosenPack.pack);
    // The new ids replace the old ones in chosenPack too, so a later return to this view finds the
    // last draw and not the first.
    if (receipt) co_await open(chosenPack._list_id = receipt.cards);
    // The view before this one is the counter, which reads the shop's entries anew when it starts.
    if (receipt.wasOutOfDate()) Holder()->BackViewSoon();
  }
};
PART(UIShopTicketListView);

}  // namespace

void showCardsOfPack(const gdMShopItem& pack) {
  chosenPack = {pack, ChosenPack::LIST, cardsOfPack(pack)};
  UIView::Holder()->ChangeViewSoon(View::UIShopTicketList);
}

void showDrawnCards(const gdMShopItem& pack, CardIds spcard_ids) {
  chosenPack = {pack, ChosenPack::RESULT, std::move(spcard_ids)};
  UIView::Holder()->ChangeViewSoon(View::UIShopTicketList);
}
