/*
 * Shows one special card at a time and reports the button that closed it. Open stores the callback
 * and the card, Init picks the buttons, and SetList ends in SetData, which fills the labels. The
 * arrows come back to SetData through TurnPage. shown_ ties these together: paging starts from it,
 * and the callback gets it.
 */
#include "game/cards/UISpCardDialog.h"

#include "game/Screens.h"
#include "tables/rows/M_UseLimit.h"

namespace {

using Mode = UISpCardDialog::Mode;
using BtnIdx = UISpCardDialog::BtnIdx;

// A mode has a row for each of its buttons, and the same button can serve several modes.
constexpr struct {
  Mode mode;
  const char* name;
  BtnIdx tells;
} buttons[] = {
    {Mode::Use, "btn_dialog_l_close", BtnIdx::Close},
    {Mode::Use, "btn_dialog_r_use", BtnIdx::Use},
    {Mode::Sell, "btn_dialog_l_close", BtnIdx::Close},
    {Mode::Sell, "btn_dialog_r_sell", BtnIdx::Sell},
    {Mode::CheckOnly, "btn_dialog_c_close", BtnIdx::Close},
    {Mode::Guild, "btn_dialog_l_close", BtnIdx::Close},
    {Mode::Guild, "btn_dialog_r_guild", BtnIdx::Equip},
    {Mode::All, "btn_dialog_mini_l_close", BtnIdx::Close},
    {Mode::All, "btn_dialog_mini_c_sell", BtnIdx::Sell},
    {Mode::All, "btn_dialog_mini_r_use", BtnIdx::Use},
};

const Table::M_SpCardRow* cardOf(std::uint16_t spcard_id) {
  return gdTable::Instance()->SpCard.Item(spcard_id);
}

}  // namespace

std::optional<int> useLimitOf(const Table::M_SpCardRow& card) {
  const auto* row = gdTable::Instance()->UseLimit.Item(card.use_limit_id);
  return row ? std::optional<int>(row->use_limit_num) : std::nullopt;
}

Ref<UISpCardDialog> UISpCardDialog::Open(std::uint16_t spcard_id, Mode mode, Callback callback) {
  if (!cardOf(spcard_id)) return {};
  const auto dialog = Create<UISpCardDialog>(Resource::ui_item_spcard_dialog);
  dialog->callback_ = std::move(callback);
  // Has to be set before SetList, which does nothing while shown_ has no row.
  dialog->shown_ = spcard_id;
  dialog->Init(mode);
  dialog->SetList({spcard_id});
  return dialog;
}

Ref<UISpCardDialog> UISpCardDialog::Open(const Table::M_SpCardRow& card, std::uint32_t num) {
  const auto dialog = Open(card.spcard_id, Mode::CheckOnly);
  if (!dialog) return {};
  // The first Open has already filled the labels with the player's count, so they are filled again
  // once this number is set. It then holds for each card the arrows lead to.
  dialog->masterModeNum = num;
  dialog->SetData(card.spcard_id);
  return dialog;
}

Ref<UISpCardDialog> UISpCardDialog::OpenReward(const Table::M_SpCardRow& card, std::uint32_t num) {
  const auto dialog = Open(card, num);
  dialog->_haveText00->setText(gdTable::GetString(Text::ITEM_DIALOG_REWARDMODE));
  return dialog;
}

UISpCardDialog::UISpCardDialog() {
  _btnClose.bind(this, "btn_close_anchor/btn_close");
  _btnLeft.bind(this, "btn_arrow_01_l");
  _btnRight.bind(this, "btn_arrow_01_r");
  _dialogName.bind(this, "cap_header/Label_title");
  _tex.bind(this, "spcard_img");
  _btn_setTF.bind(this, "btn_set");
  _rarity.bind(this, "spcard_text/spcard_value_00");
  _name.bind(this, "spcard_text/spcard_label_00");
  _haveText00.bind(this, "spcard_text/spcard_label_01");
  _count.bind(this, "spcard_text/spcard_value_01");
  _turn.bind(this, "spcard_text/spcard_value_02");
  _limit.bind(this, "spcard_text/spcard_value_03");
  _text.bind(this, "spcard_text/scroll_view/spcard_label_04");
}

void UISpCardDialog::OnAwake() {
  _dialogName->setText(gdTable::GetString(Text::ITEM_DIALOG_TITLE_CARD));
  _btnClose->SetCallback([this] { close(BtnIdx::Close); });
  _btnLeft->SetCallback([this] { run(ChangeData(-1)); });
  _btnRight->SetCallback([this] { run(ChangeData(+1)); });
}

void UISpCardDialog::Init(Mode mode) {
  // All are hidden before any is shown. In a single loop, btn_dialog_l_close would be shown for
  // Use and then hidden again by the row for Sell.
  for (const auto& one : buttons) _btn_setTF->find(one.name)->setActive(false);
  for (const auto& one : buttons) {
    if (one.mode != mode) continue;
    const auto button = _btn_setTF->find(one.name);
    button->setActive(true);
    button->getOrAdd<UICommonButton>()->SetCallback([this, tells = one.tells] { close(tells); });
  }
}

void UISpCardDialog::SetList(std::vector<std::uint16_t> spcard_ids, gdSpCard::Swap swap) {
  if (!cardOf(shown_)) return;
  cardList = std::move(spcard_ids);
  // SetData reads the row without checking, so ids without one must not be reachable by the
  // arrows. They are dropped before the arrows are decided: one known and one unknown id leave no
  // arrows.
  std::erase_if(cardList, [](std::uint16_t id) { return !cardOf(id); });
  swap_ = swap;
  for (const auto& arrow : {_btnLeft, _btnRight}) arrow->SetActive(cardList.size() > 1);
  // Drawn again because the swap may have changed the count.
  SetData(shown_);
}

void UISpCardDialog::SetData(std::uint16_t spcard_id) {
  shown_ = spcard_id;
  const Table::M_SpCardRow& card = *cardOf(spcard_id);
  const gdSpCard* owned = gdUserData::SpCard().SpCards.find(spcard_id);
  // A set count wins even when it is 0; otherwise a card that the player lacks counts 0.
  const std::uint32_t num = masterModeNum.value_or(owned ? owned->Num(swap_) : 0);
  const std::string name = card.name, name2 = card.name2;
  const auto limit = useLimitOf(card);

  ShowPicture(_tex, card.card_res);
  _rarity->setText(std::to_string(card.rarity));
  _name->setText(name2.empty() ? name : name + "\n" + name2);
  _count->setText(std::to_string(num));
  _turn->setText(std::to_string(card.turn));
  _limit->setText(limit ? std::to_string(*limit) : "-");
  _text->setText(card.description);
  // At 0 the caption goes along with the number.
  for (const auto& label : {_haveText00, _count}) label->object()->setActive(num != 0);
}

void UISpCardDialog::close(BtnIdx button) {
  // shown_ is read when the callback runs, not when the button is tapped, so it gets the card that
  // was shown last.
  CloseAtRest([this, button] {
    if (callback_) callback_(button, gdUserData::SpCard().SpCards.contains(shown_) ? shown_ : 0);
  });
}
