/*
 * Shows one chip's values in a dialog and, on closing, stores the favourite mark before it reports
 * to the caller. `Open` creates the dialog, keeps the callback and fills it through `Init`. Both
 * close buttons lead to `OnBack` and from there to `saveAndClose`, which uses the chip number that
 * `Init` has kept in `target`.
 */
#include "game/skillblocks/chips/UIInChipPopup.h"

#include "game/Screens.h"
#include "game/missions/rewards/RankLook.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "ui/list/ValueRows.h"

Ref<UIInChipPopup> UIInChipPopup::Open(const gdInchip& chip, std::function<void(bool)> closed) {
  const auto popup = Create<UIInChipPopup>(Resource::ui_aura_inchip_data_dialog);
  popup->callback = std::move(closed);
  popup->Init(chip);
  return popup;
}

// Goes the same way as an owned chip, but with an empty callback, which is why `saveAndClose`
// tests `callback` before calling it.
Ref<UIInChipPopup> UIInChipPopup::Open(const Table::M_InchipRow& master) {
  return Open(ChipFacts::ofMaster(master), {});
}

UIInChipPopup::UIInChipPopup() {
  _favoriteBtn.bind(this, "btn_fav");
  _closeBtn1.bind(this, "btn_close_anchor/btn_close");
  _closeBtn2.bind(this, "btn_00");
}

void UIInChipPopup::OnAwake() {
  for (const auto& button : {_closeBtn1, _closeBtn2}) button->SetCallback([this] { OnBack(); });
}

void UIInChipPopup::Init(const gdInchip& chip) {
  static const ValueRows<gdInchip> rows{{"label_00", ChipFacts::name},
                                        {"label_01", ChipFacts::description},
                                        {"label_num_00", ChipFacts::rarity},
                                        {"status_00/label_num_00", &gdInchip::lv},
                                        {"status_00/label_num_02", ChipFacts::lvMax},
                                        {"status_00/label_num_03", &gdInchip::btl_power},
                                        {"status_00/label_num_04", ChipFacts::turn, ChipFacts::turnForm},
                                        {"status_00/label_num_05", &gdInchip::need_mop}};
  target = chip.inchip_no;
  rows.Show(object(), chip);
  ShowPicture(object()->find("icon_block/icon/ic")->get<Picture>(), chip.Master()->icon);
  ChipFacts::showType(object()->find("type"), chip);
  ChipFacts::showFavorite(_favoriteBtn, chip);
  const auto rank = object()->find("rank");
  // A rank of 0 is not looked up in `RankLook`; the sentence is then formatted with the text
  // `EMPTY` in place of a letter.
  const std::string letter =
      chip.get_rank ? RankLook::of(chip.get_rank).name : gdTable::GetString(Text::EMPTY);
  rank->find("label_00")
      ->get<Label>()
      ->setText(formatText(gdTable::GetString(Text::INCHIP_GETRANK_TEXT), letter));
  // Rank and favourite mark belong to an owned chip, so a chip number of 0 hides both.
  for (const auto& ofOwned : {rank, _favoriteBtn->object()}) ofOwned->setActive(target != 0);
}

void UIInChipPopup::OnBack() { runAlone(saveAndClose()); }

Task<> UIInChipPopup::saveAndClose() {
  // Compared before the save, because a stored mark that has caught up with the button would no
  // longer differ from it.
  const bool changed = ChipFacts::isFavoriteChanged(_favoriteBtn, target);
  // If the save fails, the dialog isn't closed here and the callback isn't called.
  if (!co_await ChipFacts::SaveFavorite(_favoriteBtn, target)) co_return;
  Close([this, changed] {
    if (callback) callback(changed);
  });
}
