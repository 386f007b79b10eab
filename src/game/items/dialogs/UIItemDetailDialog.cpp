/*
 * Shows one item, recipe or shop offer in a window and answers with the button pressed and the id
 * shown. Each way to open it supplies a function that makes a Page from an id, and everything on
 * screen comes from that Page. open() checks the ids, creates the window and shows the first page;
 * the arrows then move through the list. SetData fills the labels and leaves the panel to
 * SetHeader and the buttons to SetButton. Whatever a page doesn't use has to be switched off,
 * because the same window shows the next one.
 */
#include "game/items/dialogs/UIItemDetailDialog.h"

#include "data/gdItem.h"
#include "data/gdShop.h"
#include "game/Screens.h"
#include "game/items/dialogs/ValuePanels.h"

// All that the window shows of one thing.
struct UIItemDetailDialog::Page {
  std::uint32_t icon;
  std::string name, description;
  // At 0 the count is hidden together with its caption.
  std::uint32_t num = 0;
  bool isDovin = false, isForSale = true;
  Mode mode = Mode::CheckOnly;
  Header header = Header::CountOnly;
  // The header decides what this is: a price for Sell and the shop, otherwise the item's
  // parameter.
  std::uint32_t value = 0;
  int growth_type = 0;
  // Stays empty for an offer without a limit.
  std::optional<std::int64_t> rest = {};
};

namespace {

using Detail = UIItemDetailDialog;
using DetailAnswer = Answer<Detail::Chosen>;

// The id whose count is shown with the Dovin mark.
constexpr std::uint16_t dovinItem = 2;

// By an item's category.
constexpr std::pair<Detail::Mode, Detail::Header> itemLooks[] = {
    {Detail::Mode::CheckOnly, Detail::Header::CountOnly}, {Detail::Mode::Sell, Detail::Header::CountOnly},
    {Detail::Mode::Sell, Detail::Header::Sell},           {Detail::Mode::Sell, Detail::Header::ExpUnit},
    {Detail::Mode::CheckOnly, Detail::Header::CountOnly}, {Detail::Mode::Use, Detail::Header::StaminaHeal},
    {Detail::Mode::All, Detail::Header::AddEquip},        {Detail::Mode::All, Detail::Header::AddInchip},
    {Detail::Mode::CheckOnly, Detail::Header::CountOnly}, {Detail::Mode::Use, Detail::Header::BPHeal},
    {Detail::Mode::Sell, Detail::Header::ExpEquip},
};

// A button can serve several modes. In Get, the sell button is the one that takes the offer, so
// whoever opened the shop dialog has to look for BtnIdx::Sell.
constexpr struct {
  const char* name;
  Detail::Mode mode;
  Detail::BtnIdx tells;
} detailButtons[] = {
    {"btn_dialog_l_close", Detail::Mode::Use, Detail::BtnIdx::Close},
    {"btn_dialog_r_use", Detail::Mode::Use, Detail::BtnIdx::Use},
    {"btn_dialog_l_close", Detail::Mode::Sell, Detail::BtnIdx::Close},
    {"btn_dialog_r_sell", Detail::Mode::Sell, Detail::BtnIdx::Sell},
    {"btn_dialog_c_close", Detail::Mode::CheckOnly, Detail::BtnIdx::Close},
    {"btn_dialog_mini_l_close", Detail::Mode::All, Detail::BtnIdx::Close},
    {"btn_dialog_mini_c_sell", Detail::Mode::All, Detail::BtnIdx::Sell},
    {"btn_dialog_mini_r_use", Detail::Mode::All, Detail::BtnIdx::Use},
    {"btn_dialog_l_close", Detail::Mode::Get, Detail::BtnIdx::Close},
    {"btn_dialog_r_sell", Detail::Mode::Get, Detail::BtnIdx::Sell},
};

// Without a count they are the player's own, with which something can be done.
Detail::PageOf itemPages(std::optional<std::uint32_t> num) {
  return [num](std::uint16_t id) -> std::optional<Detail::Page> {
    const auto* row = gdTable::Instance()->Item.Item(id);
    // No page for an unknown id. open() relies on this to refuse it or to drop it from the list.
    if (!row) return {};
    // Category 5, for instance, can be used and shows the stamina it restores. A category beyond
    // the table, such as 11, is treated like 0: a count and a button to close.
    const auto [mode, header] = itemLooks[row->category < std::size(itemLooks) ? row->category : 0];
    return Detail::Page{.icon = row->icon,
                        .name = row->name,
                        .description = row->description,
                        .num = num.value_or(column(gdUserData::Item().Item.find(id), &gdItem::num)),
                        .isDovin = id == dovinItem,
                        .isForSale = !row->sale_not_flag,
                        .mode = num ? Detail::Mode::CheckOnly : mode,
                        .header = header,
                        .value = header == Detail::Header::Sell ? row->sell_price : row->param,
                        .growth_type = row->growth_type};
  };
}

// Recipes have no panel of their own, so the header stays CountOnly. The player's own can be sold,
// while a given count makes the page one to look at only.
Detail::PageOf recipePages(std::optional<std::uint32_t> num) {
  return [num](std::uint16_t id) -> std::optional<Detail::Page> {
    const auto* row = gdTable::Instance()->Code.Item(id);
    if (!row) return {};
    return Detail::Page{.icon = row->icon,
                        .name = row->name,
                        .description = row->description,
                        .num = num.value_or(column(gdUserData::Code().Code.find(id), &gdCode::num)),
                        .isForSale = !row->sale_not_flag,
                        .mode = num ? Detail::Mode::CheckOnly : Detail::Mode::Sell};
  };
}

}  // namespace

// ---- the ways to open it

DetailAnswer UIItemDetailDialog::Open_FromItemList(std::uint16_t item_id, Ids list) {
  return open(Text::ITEM_DIALOG_TITLE_ITEM, itemPages({}), item_id, std::move(list));
}

DetailAnswer UIItemDetailDialog::Open(std::uint16_t item_id, std::uint32_t num, Ids list) {
  return open(Text::ITEM_DIALOG_TITLE_ITEM, itemPages(num), item_id, std::move(list));
}

// With no list there are no arrows, and the caption beside the count speaks of a reward instead of
// what the player has.
DetailAnswer UIItemDetailDialog::OpenReward(std::uint16_t item_id, std::uint32_t num) {
  return open(Text::ITEM_DIALOG_TITLE_ITEM, itemPages(num), item_id, {}, true);
}

DetailAnswer UIItemDetailDialog::OpenShop(Header header, const gdMShopItem& offer, std::uint32_t price,
                                          std::int64_t rest) {
  // The count stays 0 and is therefore hidden. With a limit of 5 and a rest of 3 the 3 is passed
  // on; with a limit of 0 the rest is dropped.
  const Page page{.icon = offer.icon,
                  .name = offer.name,
                  .description = offer.description,
                  .mode = Mode::Get,
                  .header = header,
                  .value = price,
                  .rest = offer.max_buy_cnt != 0 ? std::optional(rest) : std::nullopt};
  // The page is fixed, so the function gives the same one for any id.
  return open(Text::ITEM_DIALOG_TITLE_ITEM, [page](std::uint16_t) { return page; }, offer.shop_item_id, {});
}

DetailAnswer UIItemRecipeDialog::Open_FromItemList(std::uint16_t code_id, Ids list) {
  return Detail::open(Text::ITEM_DIALOG_TITLE_CODE, recipePages({}), code_id, std::move(list));
}

DetailAnswer UIItemRecipeDialog::Open(std::uint16_t code_id, std::uint32_t num, Ids list) {
  return Detail::open(Text::ITEM_DIALOG_TITLE_CODE, recipePages(num), code_id, std::move(list));
}

DetailAnswer UIItemRecipeDialog::OpenReward(std::uint16_t code_id, std::uint32_t num) {
  return Detail::open(Text::ITEM_DIALOG_TITLE_CODE, recipePages(num), code_id, {}, true);
}

DetailAnswer UIItemDetailDialog::open(int title, PageOf pageOf, std::uint16_t id, Ids list, bool isReward) {
  // Without a page for the first id no window is created.
  if (!pageOf(id)) return {};
  // Every id that the arrows can reach must have a page, as SetData takes it without asking. This
  // has to come before pageOf is moved away.
  std::erase_if(list, [&](std::uint16_t other) { return !pageOf(other); });
  const auto dialog = Create<UIItemDetailDialog>(Resource::ui_item_detail_dialog);
  dialog->_dialogName->setText(gdTable::GetString(title));
  if (isReward)
    for (const auto& caption : {dialog->_haveText00, dialog->_haveText01})
      caption->setText(gdTable::GetString(Text::ITEM_DIALOG_REWARDMODE));
  for (const auto& arrow : {dialog->_btnLeft, dialog->_btnRight}) arrow->SetActive(list.size() > 1);
  dialog->pageOf_ = std::move(pageOf);
  dialog->itemList = std::move(list);
  // Comes after pageOf_ is set, because SetData calls it.
  dialog->SetData(id);
  return dialog->question_.answer();
}

// ---- the window

UIItemDetailDialog::UIItemDetailDialog() {
  _btnClose.bind(this, "btn_close_anchor/btn_close");
  _btnLeft.bind(this, "btn_arrow/btn_step_arrow_l");
  _btnRight.bind(this, "btn_arrow/btn_step_arrow_r");
  _dialogName.bind(this, "cap_header/Label_title");
  _iconTex.bind(this, "icon/ic");
  _description.bind(this, "scroll_view/name_label");
  _btn_setTF.bind(this, "btn_set");
  _rewardTF.bind(this, "item_by_type_02");
  _nonEffectLabelTF.bind(this, "item_by_type_01");
  _nonEffectLabel_name.bind(this, "item_by_type_01/label_00");
  _haveText01.bind(this, "item_by_type_01/label_01");
  _nonEffectLabel_count.bind(this, "item_by_type_01/label_num_00");
  _dovinnTF00.bind(this, "item_by_type_01/label_02");
  // The path ends in a space and is looked up just as it is written.
  _effectLabelTF.bind(this, "item_by_type_00 ");
  _name.bind(_effectLabelTF, "label_00");
  _countTF02.bind(_effectLabelTF, "possessions_num");
  _haveText00.bind(_effectLabelTF, "possessions_num/label_01");
  _count.bind(_effectLabelTF, "possessions_num/label_num_00");
  _dovinnTF01.bind(_effectLabelTF, "possessions_num/label_02");
  _exp.bind(_effectLabelTF, "str_mat");
  _sell.bind(_effectLabelTF, "realization");
  _addEquip.bind(_effectLabelTF, "eq");
  _addInchip.bind(_effectLabelTF, "inchip");
  _heal.bind(_effectLabelTF, "recovery");
  _shopDia.bind(_effectLabelTF, "shop_dia");
  _shipCoin.bind(_effectLabelTF, "shop_coin");
}

void UIItemDetailDialog::OnAwake() {
  _rewardTF->setActive(false);
  _btnClose->SetCallback([this] { close(BtnIdx::Close); });
  _btnLeft->SetCallback([this] { run(ChangeData(-1)); });
  _btnRight->SetCallback([this] { run(ChangeData(+1)); });
}

void UIItemDetailDialog::SetData(std::uint16_t id) {
  // Kept for close(), which answers with it.
  shown_ = id;
  // open() has made sure that this id has a page.
  const Page page = *pageOf_(id);
  ShowPicture(_iconTex, page.icon);
  _description->setText(page.description);
  // The name and the count stand in two blocks of the layout. Both are filled here, and SetHeader
  // then shows the one that fits.
  for (const auto& label : {_name, _nonEffectLabel_name}) label->setText(page.name);
  for (const auto& label : {_count, _nonEffectLabel_count}) label->setText(std::to_string(page.num));
  _countTF02->setActive(page.num != 0);
  for (const auto& label : {_haveText01, _nonEffectLabel_count}) label->object()->setActive(page.num != 0);
  for (const auto& mark : {_dovinnTF00, _dovinnTF01}) mark->setActive(page.num != 0 && page.isDovin);
  SetHeader(page);
  SetButton(page);
}

void UIItemDetailDialog::SetHeader(const Page& page) {
  _nonEffectLabelTF->setActive(page.header == Header::CountOnly);
  _effectLabelTF->setActive(page.header != Header::CountOnly);
  // All panels go off first, or the one from the page before would stay beside the new one.
  for (const Ref<DispValue>& panel :
       std::initializer_list<Ref<DispValue>>{_exp, _sell, _addEquip, _addInchip, _heal, _shopDia, _shipCoin})
    panel->SetActive(false);
  switch (page.header) {
    case Header::ExpEquip:
      // The growth type is added to the number of the first text, so a type of 2 takes the second
      // text after it. The texts have to stay in that order.
      return _exp->SetValue(page.value, gdTable::GetString(Text::ITEM_EQUIPTYPE_00 + page.growth_type));
    case Header::ExpUnit:
      return _exp->SetValue(page.value, gdTable::GetString(Text::ITEM_UNITTYPE_00 + page.growth_type));
    case Header::Sell:
      return _sell->SetValue(page.value);
    case Header::AddEquip:
      return _addEquip->SetValue(page.value);
    case Header::AddInchip:
      return _addInchip->SetValue(page.value);
    case Header::StaminaHeal:
      return _heal->SetValue(page.value, gdTable::GetString(Text::ITEM_HEAL_STAMINA));
    case Header::BPHeal:
      return _heal->SetValue(page.value, gdTable::GetString(Text::ITEM_HEAL_BP));
    case Header::ShopDia:
      return _shopDia->SetValue(page.value, page.rest);
    case Header::ShopCoin:
      return _shipCoin->SetValue(page.value, page.rest);
    // Neither has a panel. CountOnly uses the plain block, while a Ticket shows its name and count
    // in the other one.
    case Header::CountOnly:
    case Header::Ticket:
      return;
  }
}

void UIItemDetailDialog::SetButton(const Page& page) {
  // Hiding needs a pass of its own because names recur in the table. In a single pass, the row for
  // Sell would hide the close button that the row for Use had just shown.
  for (const auto& one : detailButtons) _btn_setTF->find(one.name)->setActive(false);
  for (const auto& one : detailButtons) {
    if (one.mode != page.mode) continue;
    const auto object = _btn_setTF->find(one.name);
    object->setActive(true);
    const auto button = object->getOrAdd<UICommonButton>();
    button->SetCallback([this, tells = one.tells] { close(tells); });
    if (one.tells != BtnIdx::Sell) continue;
    // A thing that can't be sold keeps its button, but the button is disabled.
    button->setEnabled(page.isForSale);
    if (page.mode == Mode::Get)
      object->getInChildren<Label>()->setText(gdTable::GetString(Text::SHOP_DIA_BUTTON_LABEL_GET));
  }
}

void UIItemDetailDialog::close(BtnIdx button) {
  // shown_ is read when this function runs and not when the button is pressed, so the answer names
  // the page that is shown at that moment.
  CloseAtRest([this, button] { question_.answer({button, shown_}); });
}
