/*
 * Lets the player gather up to twenty pieces in a box and sell them together. SellBox holds only
 * the numbers of the pieces and decides what may go in; UIEquipmentSellTop shows the box beside
 * the list and turns taps and drags into changes to it. After each change the list is made anew
 * and the box redrawn, since the list leaves out whatever the box no longer accepts.
 * UIEquipmentSellView asks for confirmation, sends the sale and empties the box only when that has
 * succeeded.
 */
#include "app/ClassWide.h"
#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/equipment/list/PieceGrid.h"
#include "protocol/Equip.h"
#include "ui/widgets/UICommonButton_DragStart.h"
#include "ui/widgets/UISkillBlockDragging.h"

namespace {

// ---- the rules

// The pieces that are to be sold, in the order in which they were put in.
struct SellBox {
  // UpdateIcon looks up one place in the layout for each of these, item_01 to item_20, so the
  // layout has to offer as many.
  static constexpr std::size_t ICON_MAX = 20;
  std::vector<std::uint64_t> _equipIds;

  bool IsFull() const { return _equipIds.size() >= ICON_MAX; }
  // A piece is refused when it is a favourite, when it is worn, or when it is in the box already,
  // so no number can be in the box twice.
  bool IsOffered(const gdEquipment& piece) const {
    return !piece.is_favorite && !UIAvatarUtility::IsUsedAll(piece.equip_no) &&
           std::ranges::count(_equipIds, piece.equip_no) == 0;
  }
  // Checks everything again whatever the list has shown, and quietly does nothing for a piece that
  // is no longer held, not offered, or one too many.
  void AddSellItem(std::uint64_t equip_no) {
    const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
    if (piece && IsOffered(*piece) && !IsFull()) _equipIds.push_back(equip_no);
  }

  // Looks the pieces up afresh and skips those that are gone or have no master row, which is why
  // the price and the warnings can use Master() without a check.
  std::vector<gdEquipment> pieces() const {
    std::vector<gdEquipment> held;
    for (const std::uint64_t no : _equipIds)
      if (const gdEquipment* piece = gdUserData::Equipment().Equipment.find(no); piece && piece->Master())
        held.push_back(*piece);
    return held;
  }
  std::uint32_t GetSellValue() const {
    std::uint32_t sum = 0;
    for (const gdEquipment& piece : pieces()) sum += piece.Master()->sell_price;
    return sum;
  }
  // Each warning appears at most once, however many pieces call for it. With both, the result is a
  // line break, the rank line, the level line, each of these ending in a break; with neither it is
  // empty, so the question gets no blank lines.
  std::string GetWarning() const {
    std::string warning;
    if (std::ranges::any_of(pieces(), [](auto& piece) { return piece.Master()->rarity > 3; }))
      warning += gdTable::GetString(Text::EQUIP_WARNING_RANK) + "\n";
    if (std::ranges::any_of(pieces(), [](auto& piece) { return piece.lv > 1; }))
      warning += gdTable::GetString(Text::EQUIP_WARNING_LEVEL) + "\n";
    return warning.empty() ? "" : "\n" + warning;
  }
};

// ---- what is seen

struct UIEquipmentSellTop : UIBase {
  // Static, so the sorting outlives the view and is found again when it is next opened.
  static inline auto& _savedata = ClassWide::ofPlayer<PieceGrid::SortValues>();
  Add<PieceGrid> _list{this, ""};
  Add<UICommonButton> _btn_sell{this, "anchor_btn_sell/btn_sell"};
  Get<SceneObject> _iconClone{this, "_iconClone"};
  Get<Label> _sell_value{this, "sell/value"};
  Get<Label> _count{this, "sell/count"};
  Get<Sprite> _bg{this, "sell/bg/bg"};
  Get<SceneObject> _icon_pos{this, "sell/icon_pos"};
  SellBox _box;

  void FadeIn() {
    SetPageGuide(Text::VIEWCOMMENT_EquipSell);
    // The piece is lifted whichever way the finger sets off, but up and down the list scrolls as well.
    const auto drag = [this](std::uint64_t equip_no, Vec2 way) {
      // With a full box nothing is lifted, as a drop could not be taken in.
      if (_box.IsFull()) return false;
      lift(equip_no, [=, this](bool isInBox) {
        if (isInBox) AddSellBox(equip_no);
      });
      return IsDragHorizontal(way);
    };
    // A full box greys out and disables the icons in the list; taking one piece out enables them
    // again when the list is remade.
    const auto mark = [this](UIEquipmentIconBase& icon, const gdEquipment&) {
      icon.IsDeactive(_box.IsFull());
      icon._btn->setEnabled(!_box.IsFull());
    };
    _list->Open({.columns = 4,
                 .values = &_savedata,
                 .leavesOut = [this](const gdEquipment& piece) { return !_box.IsOffered(piece); },
                 .mark = mark,
                 .tap = [this](std::uint64_t equip_no) { AddSellBox(equip_no); },
                 .drag = drag,
                 .onFavorite = [this] { _list->MakeList(); }});
    UpdateIcon();
  }

  // The box has to change first, because the list asks it which pieces to leave out and the icons
  // are drawn from it.
  void AddSellBox(std::uint64_t equip_no) {
    _box.AddSellItem(equip_no);
    _list->MakeList();
    UpdateIcon();
  }
  void RemoveSellBox(std::uint64_t equip_no) {
    std::erase(_box._equipIds, equip_no);
    _list->MakeList();
    UpdateIcon();
  }
  void ClearSellItems() {
    _box = {};
    _list->ResetListData();
    UpdateIcon();
  }

  void UpdateIcon() {
    for (std::size_t place = 0; place < SellBox::ICON_MAX; ++place) {
      // Places count from 1 in the layout: the first number in the box goes to item_01. When a
      // piece is removed, those behind it move up one place.
      const auto icon = _icon_pos->find(formatText("item_{0:D2}/piece", place + 1));
      icon->setActive(place < _box._equipIds.size());
      if (icon->isActive()) showInBox(*icon, _box._equipIds[place]);
    }
    _count->setText(formatText("{0} / {1}", _box._equipIds.size(), SellBox::ICON_MAX));
    _sell_value->setText(std::to_string(_box.GetSellValue()));
    _btn_sell->setEnabled(!_box._equipIds.empty());
  }

  void showInBox(SceneObject& icon, std::uint64_t equip_no) {
    // Runs again for the same place on each redraw, so the components are reused and the callbacks
    // replaced; they hold the number of the piece that is there now.
    const auto button = icon.getOrAdd<UICommonButton_DragStart>();
    icon.getOrAdd<UIEquipmentIconBase>()->SetEquip(equip_no);
    button->SetCallback([=, this] { RemoveSellBox(equip_no); });
    button->SetCallbackDragStart([=, this](Vec2) {
      lift(equip_no, [=, this](bool isInBox) {
        // Dropped within the box, a piece stays where it was; only a drop outside takes it out.
        if (!isInBox) RemoveSellBox(equip_no);
      });
      return true;
    });
  }

  // A copy of its icon follows the finger until that is lifted.
  void lift(std::uint64_t equip_no, std::function<void(bool isInBox)> dropped) {
    // There is one copy to carry, so a second lift is ignored while the first is under way.
    if (_iconClone->isActive()) return;
    _iconClone->setActive(true);
    _iconClone->find("piece")->getOrAdd<UIEquipmentIconBase>()->SetEquip(equip_no);
    const auto finger = _iconClone->add<UISkillBlockDragging>();
    const auto follow = [=, this](Vec2) { _iconClone->setPosition(finger->FingerIn(*object())); };
    finger->Init(follow, follow, [=, this](Vec2) {
      // The finger is taken in the background's own coordinates, to match its local area, while
      // the copy above is placed in those of the whole screen object.
      const bool isInBox = _bg->localArea().contains(finger->FingerIn(*_bg->object()));
      // Hidden before the drop is handled, which also allows the next lift.
      _iconClone->setActive(false);
      dropped(isInBox);
    });
  }
};
PART(UIEquipmentSellTop);

// ---- what happens

class UIEquipmentSellView : public UIView {
  Task<> Load() override {
    co_await PieceGrid::Download();
    co_await UIView::Load();
  }

  void OnStart() override {
    _top = Show<UIEquipmentSellTop>(Resource::ui_equipment_sell_01);
    _top->FadeIn();
    _top->_btn_sell->SetCallback([this] { runAlone(OnButtonSell(_top->_box)); });
  }

  // Takes the box by value, so the pieces that are priced in the question are the ones that are
  // sent, whatever happens to the box while the dialog or the request is waiting.
  Task<> OnButtonSell(SellBox box) {
    const DialogReplaceText question{Dialog::EQUIP_SELL_CONFIRM, {box.GetSellValue(), box.GetWarning()}};
    if (co_await UIDialogHolder::OpenVariable(question) != UINormalDialog::Right) co_return;
    const EquipSaleRequestBody sale{box._equipIds};
    // A refused sale leaves the box as it was, so the player can try again.
    if (co_await netSeqEquipSale::Ask(sale)) _top->ClearSellItems();
  }

  Ref<UIEquipmentSellTop> _top;
};
PART(UIEquipmentSellView);

}  // namespace
