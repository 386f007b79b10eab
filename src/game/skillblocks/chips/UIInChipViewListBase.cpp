/*
 * Moves chips between a list and a strip by taps and drags, and opens a chip's popup on a long
 * tap. Each gesture changes the strip and then calls `Refresh`, which removes chips that may not
 * stay, redraws the slots, tells the subclass through `OnChangeSlot` and reloads the list. A chip
 * being dragged is in neither place until `OnDragFinish` decides where it goes.
 */
#include "game/skillblocks/chips/UIInChipViewListBase.h"

#include "game/Screens.h"
#include "game/skillblocks/chips/ChipFacts.h"
#include "game/skillblocks/chips/UIInChipPopup.h"

UIInChipViewListBase::UIInChipViewListBase() {
  grid.bind(this, "scroll/scrollview/grid");
  _sortBtn.bind(this, "anchor_btn_top/btn_sort_00");
}

void UIInChipViewListBase::OnAwake() {
  // Must come first, as `strip()` reaches the strip through `view_`.
  view_ = View().as<UIInChipViewListViewBase>();
  _slots->Init(SlotGestures([this](std::uint64_t no) { strip().Remove(no); }));
  strip().slots.resize(_slots->size());

  // The drag object has to exist before the list is built, because `CreateDataList` asks it which
  // chip is being carried.
  const auto icon = cmnUIUtility::CreatePrefab(Resource::ui_icon_template_02, object());
  icon->setLayerOfTree(object()->layer());
  _dragObj = icon->add<UIInChipDragObject>();
  _dragObj->SetActive(false);

  showStrip();
  UIInChipListBase::OnAwake();
}

// ---- the rules that most screens go by

bool UIInChipViewListBase::IsListed(const gdInchip& chip) const { return !strip().holds(chip.inchip_no); }
bool UIInChipViewListBase::IsBlack(const gdInchip& chip) const {
  return !strip().takes(ChipFacts::type(chip));
}
bool UIInChipViewListBase::Put(const gdInchip& chip) {
  return strip().Set(chip.inchip_no, ChipFacts::type(chip));
}

std::string UIInChipViewListBase::WarningText(bool (*isRankOfNote)(int)) const {
  std::string text;
  // Adds a line at most once, however many chips it applies to. Each line brings its own leading
  // break, so the result can be appended to a question and is empty when no reason applies.
  const auto warn = [&](int line, auto applies) {
    if (std::ranges::any_of(strip().GetChips(), [&](auto no) { return applies(*ChipFacts::owned(no)); }))
      text += "\n" + gdTable::GetString(line);
  };
  warn(Text::INCHIP_WARNING_RARITY, [](const gdInchip& chip) { return ChipFacts::rarity(chip) > 2; });
  warn(Text::INCHIP_WARNING_RANK, [=](const gdInchip& chip) { return isRankOfNote(chip.get_rank); });
  warn(Text::INCHIP_WARNING_LEVEL, [](const gdInchip& chip) { return chip.lv > 1; });
  return text;
}

// ---- what is seen

void UIInChipViewListBase::Refresh() {
  showStrip();
  ReloadListFixedPos();
}

// The strip is cleaned before anything is drawn. If the popup marks a chip in the strip as a
// favourite, for example, the default `IsKept` refuses it and it returns to the list.
void UIInChipViewListBase::showStrip() {
  for (const std::uint64_t no : strip().GetChips())
    if (const gdInchip* chip = ChipFacts::owned(no); !chip || !IsKept(*chip)) strip().Remove(no);
  _slots->Show(strip());
  OnChangeSlot();
}

UIInChipViewListBase::Items UIInChipViewListBase::CreateDataList() {
  Items chips = UIInChipListBase::CreateDataList();
  // The carried chip is left out too, or it would be seen both in the list and under the finger.
  std::erase_if(chips,
                [this](AuraItem no) { return no == _dragObj->data() || !IsListed(*ChipFacts::owned(no)); });
  return chips;
}

void UIInChipViewListBase::OnChangeButton(UIInChipList_Button& btn, AuraItem inchip_no) {
  UIInChipListBase::OnChangeButton(btn, inchip_no);
  const gdInchip* chip = ChipFacts::owned(inchip_no);
  btn.IsBlack(!chip || IsBlack(*chip));
}

// ---- what the player does

void UIInChipViewListBase::OnTapButton(UIInChipList_Button& btn) {
  const gdInchip* chip = ChipFacts::owned(btn._data);
  // `Put` stands last because it changes the strip; it is reached only by an owned chip that isn't
  // black. If any test fails, the tap is handled as in a plain list.
  if (!chip || IsBlack(*chip) || !Put(*chip)) return UIInChipListBase::OnTapButton(btn);
  SetForcus(chip->inchip_no, true);
  gsSound::PlaySE(SE::SE_PARTS_SET);
  Refresh();
}

bool UIInChipViewListBase::OnDragStartButton(UIInChipList_Button& btn, Vec2 delta) {
  // Only a sideways drag lifts a chip, and only one can be carried at a time.
  if (btn.IsBlack() || !IsDragHorizontal(delta) || _dragObj->data()) return false;
  lift(btn._data);
  return true;
}

UIInChipList_Slot::Gestures UIInChipViewListBase::SlotGestures(std::function<void(std::uint64_t)> takeOut) {
  const auto onTap = [=, this](std::uint64_t no) {
    SetForcus(0, true);
    if (!no) return;
    takeOut(no);
    gsSound::PlaySE(SE::SE_PARTS_REMOVE);
    Refresh();
  };
  const auto onDragStart = [=, this](std::uint64_t no) {
    if (!no || _dragObj->data()) return SetForcus(0, true);
    // The slot is emptied before `lift`, whose `Refresh` would otherwise still draw the chip
    // there.
    takeOut(no);
    lift(no);
  };
  return {onTap, [this](std::uint64_t no) { OpenPopup(no); }, onDragStart};
}

void UIInChipViewListBase::OpenPopup(std::uint64_t inchip_no) {
  SetForcus(inchip_no, true);
  if (const gdInchip* chip = ChipFacts::owned(inchip_no))
    UIInChipPopup::Open(*chip, [this](bool isChangeFavorite) {
      if (isChangeFavorite) Refresh();
    });
}

void UIInChipViewListBase::lift(std::uint64_t inchip_no) {
  SetForcus(inchip_no, true);
  // Starts before `Refresh`, so that the new list already leaves the chip out.
  _dragObj->DragStart(inchip_no, [=, this] { OnDragFinish(inchip_no); });
  Refresh();
}

void UIInChipViewListBase::OnDragFinish(std::uint64_t inchip_no) {
  const gdInchip* chip = ChipFacts::owned(inchip_no);
  // `Put` is tried only for a drop inside the area. A chip dropped elsewhere or refused needs no
  // undoing: it left the strip when it was lifted.
  const bool isPut = chip && _dragObj->IsDragArea(DropArea()) && Put(*chip);
  gsSound::PlaySE(isPut ? SE::SE_PARTS_SET : SE::SE_PARTS_REMOVE);
  SetForcus(0, true);
  Refresh();
}
