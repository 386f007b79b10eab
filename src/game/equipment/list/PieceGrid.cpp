/*
 * Lists the player's pieces as icon cells and reacts to taps, long taps and drags on them. Open
 * stores the caller's settings, then MakeList collects, filters and sorts copies of the pieces and
 * tells the base list how many cells there are; the row callbacks fill cells from that array by
 * index. The settings must be in place first, since collecting, cell numbering and the callbacks
 * read them.
 */
#include "game/equipment/list/PieceGrid.h"

#include "game/Screens.h"
#include "game/download/gsDownload.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "ui/widgets/UICommonButton_DragStart.h"

PieceGrid::PieceGrid() {
  grid.bind(this, "item_scrollview/item_grid");
  _item_empty.bind(this, "item_empty");
}

void PieceGrid::OnAwake() {
  _btn_sort = object()->findInChildren("btn_sort")->add<UICommonButton_CheckMark>();
  _btn_sort->SetCallback([this] {
    // Open hides the button when there are no values, which keeps this dereference valid.
    UIEquipmentSortDialog::Open(*use_.values, use_.sortType, [self = Ref(this)] {
      self->MakeList();
      self->SetScrollPosition(0);
    });
  });
  // With a disequip cell at index 0, index 1 shows _equipIds[0].
  AddRow<SceneObject>(Resource::ui_icon_template_00, "piece", [this](SceneObject& cell, int index) {
    fill(cell, _equipIds[index - firstPiece()].equip_no);
  });
  AddRow<UICommonButton>(Resource::ui_btn_disequip, "btn_disequip",
                         [this](UICommonButton& button, int) { button.SetCallback(use_.disequip); });
  KindOf = [this](int index) { return index < firstPiece() ? DisequipCell : PieceCell; };
}

void PieceGrid::Open(Use use) {
  use_ = std::move(use);
  grid->maxPerLine = use_.columns;
  _btn_sort->object()->setActive(use_.values != nullptr);
  MakeList();
  SetScrollPosition(0);
}

std::vector<gdEquipment> PieceGrid::MakeIds() const {
  std::vector<gdEquipment> pieces;
  for (const gdEquipment& piece : gdUserData::Equipment().Equipment)
    if (piece.Master() && !(use_.leavesOut && use_.leavesOut(piece))) pieces.push_back(piece);
  return pieces;
}

void PieceGrid::MakeList() {
  _equipIds = MakeIds();
  if (use_.values) {
    UIEquipmentSortDialog::Arrange(*use_.values, use_.sortType, _equipIds);
    _btn_sort->CheckMark(UIEquipmentSortDialog::IsFilter(*use_.values));
  }
  // Goes by the pieces alone, so it also shows beside a disequip cell.
  _item_empty->setActive(_equipIds.empty());
  UpdateListData(firstPiece() + std::ssize(_equipIds));
}

void PieceGrid::fill(SceneObject& cell, std::uint64_t equip_no) {
  constexpr float iconCell = 120;
  cell.setName(formatText("piece_{0}", equip_no));
  // A cell height of 90 gives a scale of 0.75.
  cell.setScale(grid->cellHeight / iconCell);
  const auto button = cell.getOrAdd<UICommonButton_DragStart>();  // before the icon would add a plain one
  const auto icon = cell.getOrAdd<UIEquipmentIconBase>();
  icon->SetEquip(equip_no);
  const gdEquipment* piece = gdUserData::Equipment().Equipment.find(equip_no);
  if (piece && use_.mark) use_.mark(*icon, *piece);

  button->SetCallback([this, equip_no] {
    // Runs a copy, so the handler may call Open, which replaces use_, without destroying the
    // function that is running.
    if (const auto tap = use_.tap) tap(equip_no);
  });
  button->SetCallbackLongTap([this, equip_no] { OpenDetail(equip_no); });
  button->SetCallbackDragStart(use_.drag ? std::bind_front(use_.drag, equip_no)
                                         : UICommonButton_DragStart::OnDrag());
}

void PieceGrid::OpenDetail(std::uint64_t equip_no) {
  // The Ref is checked because the list may be gone by the time the dialog reports back.
  UIEquipmentDetailDialog::Open(equip_no, [self = Ref(this)] {
    if (!self) return;
    self->ResetListData();
    if (self->use_.onFavorite) self->use_.onFavorite();
  });
}

Task<> PieceGrid::Download() {
  gsDownload::Gather gather;
  gsDownload::UtilGatherAddUserDataEquipment(gather);
  return gsDownload::CheckAndDownload(gather);
}
