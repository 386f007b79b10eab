// The gift box: what the server keeps for the player, received one by one or a whole tab at once.
#include "data/gdGiftBox.h"
#include "data/gdHome.h"
#include "data/gdUserGeneral.h"
#include "entities/gdBelongings.h"
#include "game/Screens.h"
#include "game/items/GiftHistory.h"
#include "game/items/UIGiftRow.h"
#include "game/units/awakening/UIAutoSynthesisController.h"
#include "net/bsNetworkManager.h"
#include "protocol/Box.h"
#include "ui/list/UIListBase.h"
#include "ui/list/UITabs.h"
#include "ui/widgets/bsExclusiveOnClickMan.h"

namespace {

using Gifts = std::vector<gdGiftBox>;

// ---- the rules

enum ListKind : std::uint8_t { All, Item, Unit, Other };

// The rows of a tab go by the kind of reward.
Gifts shownOn(int tab) {
  // Indexed by the reward's type: 1 is a Unit, while 4, 6 and 7 are Items. Type 0 gives All, which
  // equals no other tab, so such a gift is seen on the first tab only.
  constexpr ListKind KindTable[] = {All,  Unit,  Other, Other, Item,  Other, Item,
                                    Item, Other, Other, Other, Other, Other};
  // A copy, so that erasing leaves the stored box as it is.
  Gifts gifts = gdUserData::GiftBox().Box;
  if (tab != All)
    std::erase_if(gifts, [&](auto& gift) {
      // Types from 13 on lie past the table and count as Other.
      return (gift.type < std::size(KindTable) ? KindTable[gift.type] : Other) != tab;
    });
  return gifts;
}

// Its count, and what is received at once, go by the server's category.
Gifts countedOn(int tab) {
  Gifts gifts = gdUserData::GiftBox().Box;
  std::erase_if(gifts, [&](auto& gift) {
    // On All, a category outside 1 to 3 is left out, so such a gift has a row there but isn't
    // received at once. A gift of type 4 and category 3 has its row under Item and is counted
    // under Other.
    return tab == All ? gift.category < Item || gift.category > Other : gift.category != tab;
  });
  return gifts;
}

// Whether there is room for this one alone; for several together the server decides.
bool MaxCheck(const gdGiftBox& gift) {
  const gdUserGeneral& player = gdUserData::General();
  // With 98 of 100 places taken, a gift of 2 fits and one of 3 doesn't.
  if (gift.type == RewardKind::eEquip)
    return gdUserData::Equipment().Equipment.size() + gift.num <= player.EquipmentHolderMax();
  if (gift.type == RewardKind::eInchip)
    return gdUserData::Inchip().QelInchip.size() + gift.num <= player.InchipHolderMax();
  // Other kinds have no limit on this side.
  return true;
}

// ---- what is seen

struct UIGiftBoxListButton : UIGiftRow {
  // Both buttons of a row do the same: they receive its gift.
  Add<UICommonButton> buttonDetail{this, "menu_btn_parts00/menu_btn"};
  Add<UICommonButton> buttonReceive{this, "menu_btn_parts00/menu_btn/btn_list_00"};
};

struct UIGiftBox : UIListBase {
  Add<UICommonButton> buttonReceiveHistory{this, "anchor_btn/btn_history"};
  Add<UICommonButton> buttonAllReceive{this, "anchor_btn/btn_allget"};
  Get<SceneObject> nothing{this, "nothing"};
  Get<SceneObject> objStockData{this, "stock"};
  Get<Label> labelStockNum{this, "stock/label_stock_num_01"};
  Get<SceneObject> objGiftData{this, "gift"};
  Get<Label> labelGiftAllNum{this, "gift/num_all_02"};
  Get<Label> labelGiftItemNum{this, "gift/num_item_02"};
  Get<Label> labelGiftUnitNum{this, "gift/num_unit_02"};
  Get<Label> labelGiftEtcNum{this, "gift/num_etc_02"};
  Get<SceneObject> tab{this, "anchor_btn_top/tab"};
  Add<UICommonButton> buttonCategoryAll{tab, "btn_all"};
  Add<UICommonButton> buttonCategoryItem{tab, "btn_item"};
  Add<UICommonButton> buttonCategoryUnit{tab, "btn_unit"};
  Add<UICommonButton> buttonCategoryEtc{tab, "btn_etc"};
  UITabs tabs;
  Gifts gifts;  // of the rows
  std::function<void(const gdGiftBox&)> onTap;

  UIGiftBox() { grid.bind(this, "list_scroll/scrollview/grid"); }

  void OnAwake() override {
    SetPageGuide(Text::VIEWCOMMENT_GiftBox);
    AddRow<UIGiftBoxListButton>(Resource::ui_list_00, "gift_box_list_{0:D3}", [this](auto& row, int index) {
      // The index is into the rows of the chosen tab, so gifts has to be filled before the list is
      // updated.
      const gdGiftBox& gift = gifts[index];
      row.SetListButton(gift, gift.box_message, gift.in_date);
      // Each callback holds its own copy of the gift, as gifts is replaced at every refresh.
      for (const auto& button : {row.buttonDetail, row.buttonReceive})
        button->SetCallback([this, gift] { onTap(gift); });
    });
    // The order must be that of ListKind, because the selected index is used as the kind.
    tabs.Set({{buttonCategoryAll}, {buttonCategoryItem}, {buttonCategoryUnit}, {buttonCategoryEtc}},
             [this](int) {
               if (objGiftData->isActive()) RefreshGiftBoxList();  // not before the box is known
               SetScrollPosition(0);
             });
  }

  void RefreshGiftBoxList() {
    // The box is read again each time, so this serves a change of tab as well as a new reply.
    gifts = shownOn(tabs.Selected());
    UpdateListData(std::ssize(gifts));
    nothing->setActive(gifts.empty());
    labelStockNum->setText(std::to_string(gdUserData::GiftBox().Box.size()));
    // The whole box, including gifts whose category countedOn leaves out.
    labelGiftAllNum->setText(labelStockNum->text());
    labelGiftItemNum->setText(std::to_string(countedOn(Item).size()));
    labelGiftUnitNum->setText(std::to_string(countedOn(Unit).size()));
    labelGiftEtcNum->setText(std::to_string(countedOn(Other).size()));
    // A count of 0 is hidden instead of shown.
    for (const auto& count : {labelGiftAllNum, labelGiftItemNum, labelGiftUnitNum, labelGiftEtcNum})
      count->object()->setActive(count->text() != "0");
    objStockData->setActive(true);
    // From now on a change of tab refreshes the rows too.
    objGiftData->setActive(true);
  }
};
PART(UIGiftBox);

// ---- what happens

class UIGiftBoxView : public UIView {
  Ref<UIGiftBox> uiGiftBoxMain;

  void OnStart() override {
    uiGiftBoxMain = Show<UIGiftBox>(Resource::ui_gift_box);
    // The callbacks are set before the list is fetched, so no row can be tapped while onTap is
    // empty.
    uiGiftBoxMain->onTap = [this](const gdGiftBox& gift) { run(receive(gift)); };
    uiGiftBoxMain->buttonAllReceive->SetCallback([this] { run(receiveAll()); });
    uiGiftBoxMain->buttonReceiveHistory->SetCallback([this] { run(SeqConnectGiftBoxHistory()); });
    gsSound::PlaySE(SE::SE_UI_OPEN);
    run(SeqConnectGiftBoxList());
  }

  Task<> SeqConnectGiftBoxList(bool hasReceived = false) {
    // The server is asked only if the box has changed; otherwise the stored box is shown. After an
    // error the rows stay as they were.
    if (gdUserData::Home().IsBoxChangedFlag && !co_await netSeqBoxList::Ask()) co_return;
    uiGiftBoxMain->RefreshGiftBoxList();
    // The gift box is hidden while this plays and comes back before the fade in. It is skipped
    // when nothing has arrived.
    if (hasReceived)
      co_await UIAutoSynthesisController::Play({.fadeIn = true,
                                                .FadeOutAfter = [this] { uiGiftBoxMain->SetActive(false); },
                                                .FadeInBefore = [this] { uiGiftBoxMain->SetActive(true); }});
    // Comes last, so that it isn't opened while the box is hidden.
    if (gdUserData::GiftBox().Box.empty()) UIDialogHolder::Open(Dialog::GIFT_BOX_EMPTY);
  }

  // The gift is taken by value because the task outlives the tap that started it.
  Task<> receive(gdGiftBox gift) {
    const auto received = co_await SeqConnectGiftBoxGet({gift});
    // No value is an error and ends here, while 0 is an answer and leads to the failure dialog.
    if (!received) co_return;
    if (*received == 1)
      co_await UIDialogHolder::Open({Dialog::GIFT_BOX_RECEIVED_SUCCESS_SIMPLE, {GetGiftName(gift, true)}});
    else
      co_await UIDialogHolder::Open(Dialog::GIFT_BOX_RECEIVED_FAILURE);
    co_await SeqConnectGiftBoxList(*received > 0);
  }

  Task<> receiveAll() {
    bsExclusiveOnClickMan::Reset();
    const Gifts gifts = countedOn(uiGiftBoxMain->tabs.Selected());
    // An empty tab ends without asking for confirmation.
    if (gifts.empty()) co_return;
    if (co_await UIDialogHolder::Open(Dialog::GIFT_BOX_ALL_RECEIVED_CONFIRM) != UINormalDialog::Right)
      co_return;
    const auto received = co_await SeqConnectGiftBoxGet(gifts);
    if (!received) co_return;
    // Measured against all that were wanted, including those that MaxCheck held back: 8 received
    // of 10 is a part, even if only 8 were asked for.
    const int result = *received == gifts.size() ? Dialog::GIFT_BOX_RECEIVED_SUCCESS_MULTIPLE
                       : *received > 0           ? Dialog::GIFT_BOX_PART_RECEIVED_SUCCESS
                                                 : Dialog::GIFT_BOX_ALL_RECEIVED_FAILURE;
    co_await UIDialogHolder::Open({result, {*received}});
    co_await SeqConnectGiftBoxList(*received > 0);
  }

  // How many of them have arrived; nothing after an error, of which the player has been told.
  Task<std::optional<std::size_t>> SeqConnectGiftBoxGet(Gifts gifts) {
    // The tab goes along with the box numbers, as its index in ListKind.
    BoxGetRequestBody request{static_cast<std::uint8_t>(uiGiftBoxMain->tabs.Selected())};
    for (const gdGiftBox& gift : gifts)
      if (MaxCheck(gift)) request.box_no_list.push_back(gift.box_no);
    bsNetworkManager::Instance()->SetXDebugMode(false);
    // With no room for any of them the request is saved, and the callers tell of the failure as
    // they do for a 0 from the server.
    if (request.box_no_list.empty()) co_return 0;
    const auto reply = co_await netSeqBoxGet::Ask(request);
    if (!reply) co_return std::nullopt;
    // A reply without a list means that none has arrived.
    co_return reply->body.get_box_no_list ? reply->body.get_box_no_list->size() : 0;
  }
};
PART(UIGiftBoxView);

}  // namespace
