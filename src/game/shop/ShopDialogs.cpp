/*
 * Builds the windows of a purchase on one base and opens each through the same template. Opening
 * creates the window from its layout, fills it with SetShopData and hands back the answer of its
 * question. The buy button closes the window and then answers with what count gives, while the
 * other buttons just close it. Prices and balances are asked of the Shop, so the windows hold no
 * rules of their own.
 */
#include "game/shop/ShopDialogs.h"

#include "game/Screens.h"
#include "game/items/dialogs/UIAmountField.h"
#include "game/items/dialogs/ValuePanels.h"

using UIShopUtility::Shop;

namespace {

// The three have their buttons and the signs of their currency in common.
struct ShopWindow : UIModalBase {
  Add<UICommonButton> _btn_close{this, "btn_close_anchor/btn_close"};
  Add<UICommonButton> _btn00_m{this, "btn_set/btn00_m", ifThere};
  Add<UICommonButton> _btn_dialog_l_cansel{this, "btn_set/btn_dialog_l_cansel", ifThere};
  Add<UICommonButton> _btn_dialog_r_buy{this, "btn_set/btn_dialog_r_buy", ifThere};
  Question<std::uint32_t> question;
  // Called when the buy button has closed the window, so that an amount changed until then still
  // counts. An empty std::function throws when called, so SetShopData has to set this wherever the
  // buy button is used.
  std::function<std::uint32_t()> count;

  void OnAwake() override {
    for (const auto& button : {_btn_close, _btn00_m, _btn_dialog_l_cansel})
      button->SetCallback([this] { Close(); });
    // The answer is given from the callback of Close, not before it, so that whoever waits does
    // not open the next window over this one.
    _btn_dialog_r_buy->SetCallback([this] { Close([this] { question.answer(count()); }); });
  }

  using Paths = std::initializer_list<const char*>;
  // Paths start at the window's own object and are used unchecked, so list just those its layout
  // has.
  void showCurrency(const Shop& shop, Paths signs, Paths units) const {
    for (const char* path : signs) object()->find(path)->get<Sprite>()->setSpriteName(shop.sprite);
    for (const char* path : units) object()->find(path)->get<Label>()->setText(gdTable::GetString(shop.unit));
  }
};

struct ShopAmountWindow : ShopWindow {
  Get<Picture> _iconTex{this, "icon/ic"};
  Get<Label> _nonEffectLabel_name{this, "item_by_type/label_00"};
  Add<DispShop> _shopDia{this, "item_by_type"};
  Add<UIAmountField> amount{this, "buy_sell"};

  void SetShopData(const Shop& shop, const UIShopUtility::CItemInf& entry) {
    constexpr std::int64_t most = 65'535;
    const gdMShopItem& offer = entry._item;
    showCurrency(shop, {"item_by_type/icon_00", "buy_sell/icon_01"},
                 {"item_by_type/label_02", "buy_sell/label_01"});
    ShowPicture(_iconTex, offer.icon);
    _nonEffectLabel_name->setText(offer.name);
    // Shows 0 when the next step has no price.
    _shopDia->SetValue(shop.GetPrice(offer).value_or(0), entry.rest());
    // A rest of 5 allows 5; without a limit the field stops at 65535. Entries leaves out offers
    // with no rest, so the cast meets no negative number. The callback copies the offer but refers
    // to the shop, which lives on because Of returns a static one.
    amount->Set(
        static_cast<std::uint32_t>(std::min(entry.rest().value_or(most), most)),
        [&shop, offer](std::uint32_t wanted) { return shop.GetPriceAll(offer, wanted); },
        UIAmountField::Signed);
    count = [this] { return amount->Count(); };
  }
};

struct ShopConfirmWindow : ShopWindow {
  Get<SceneObject> _buy_single{this, "buy_single"};
  Get<Picture> _iconTex{this, "buy_single/icon/ic"};
  Get<Label> _single_name{this, "buy_single/label_00"};
  Get<Label> _single_value{this, "buy_single/label_num_00"};
  Get<SceneObject> _buy_plural{this, "buy_plural"};
  Get<Label> _plural_count{this, "buy_plural/label_num_00"};
  Get<Label> _plural_value{this, "buy_plural/label_num_01"};
  Get<SceneObject> _buy_ticket{this, "buy_ticket"};
  Get<Label> _ticket_value{this, "buy_ticket/label_num_00"};
  Get<Label> _value_before{this, "label_num_00"};
  Get<Label> _value_after{this, "label_num_01"};

  void SetShopData(const Shop& shop, const gdMShopItem& offer, std::uint32_t wanted) {
    const std::uint64_t total = shop.GetPriceAll(offer, wanted);
    const bool isPack = shop.type == UIShopUtility::CARD;
    showCurrency(shop, {"buy_single/icon_06", "buy_plural/icon", "icon_00", "icon_01"},
                 {"buy_single/label_03", "buy_plural/label_02", "label_02", "label_05"});
    // Exactly one of the three blocks is seen. Two or more take the plural one, even for packs; a
    // single pack takes the ticket one, and any other single offer the last.
    _buy_plural->setActive(wanted >= 2);
    _buy_ticket->setActive(wanted < 2 && isPack);
    _buy_single->setActive(wanted < 2 && !isPack);
    ShowPicture(_iconTex, offer.icon);
    _single_name->setText(offer.name);
    _plural_count->setText(std::to_string(wanted));
    // All three get the total, as the hidden ones do no harm.
    for (const auto& label : {_single_value, _plural_value, _ticket_value})
      label->setText(std::to_string(total));
    _value_before->setText(std::to_string(shop.balance()));
    // Both are unsigned, so a total above the balance would wrap round to a huge number. CanPay
    // must have agreed before this window opens: 100 less 65 leaves 35.
    _value_after->setText(std::to_string(shop.balance() - total));
    count = [wanted] { return wanted; };
  }
};

struct ShopThanksWindow : ShopWindow {
  Get<Label> _Label_title{this, "cap_header/Label_title"};
  Get<Label> _before{this, "buy/label_num_00"};
  Get<Label> _after{this, "buy/label_num"};
  Get<Label> _label_06{this, "buy/label_06"};
  Get<Label> _label_00{this, "buy/label_00"};
  Get<Label> _label_03{this, "buy/label_03"};

  // The balances are handed in because shop.balance() already gives the new one by now; the old
  // one survives only in the receipt.
  void SetShopData(const Shop& shop, std::uint64_t before, std::uint64_t after) {
    showCurrency(shop, {"buy/icon_00", "buy/icon_01"}, {"buy/label_02", "buy/label_05"});
    _Label_title->setText(gdTable::GetString(Text::SHOP_COMFIRM_GET));
    _label_06->setText(gdTable::GetString(Text::SHOP_COMFIRM_GET_MSG));
    _label_00->setText(gdTable::GetString(Text::SHOP_LABEL_GET_BEFOR));
    _label_03->setText(gdTable::GetString(Text::SHOP_LABEL_GET_AFTER));
    _before->setText(std::to_string(before));
    _after->setText(std::to_string(after));
  }
};

// The data must fit the parameters of the window's SetShopData, in their order.
template <class Window>
Answer<std::uint32_t> openShopWindow(std::uint32_t res_id, const auto&... data) {
  const auto window = UIModalBase::Create<Window>(res_id);
  // Filled before the answer is handed out, so that count is in place when a caller begins to
  // wait.
  window->SetShopData(data...);
  return window->question.answer();
}

}  // namespace

Answer<std::uint32_t> UIShopDetailDialog::Open(const Shop& shop, const UIShopUtility::CItemInf& entry) {
  return openShopWindow<ShopAmountWindow>(Resource::ui_shop_order_dialog, shop, entry);
}

Answer<std::uint32_t> UIShopConfirmDialog::Open(const Shop& shop, const gdMShopItem& offer,
                                                std::uint32_t count) {
  return openShopWindow<ShopConfirmWindow>(Resource::ui_shop_order_confirmation_dialog, shop, offer, count);
}

Answer<std::uint32_t> UIShopBuyDialog::Open(const Shop& shop, std::uint64_t before, std::uint64_t after) {
  return openShopWindow<ShopThanksWindow>(Resource::ui_shop_buy_dialog, shop, before, after);
}
