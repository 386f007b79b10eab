#pragma once
#include "game/equipment/detail/UIEquipmentIcons.h"
#include "game/equipment/list/UIEquipmentSortDialog.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/UICommonButton_CheckMark.h"

// The player's pieces as icons, each named piece_NUMBER; a long tap opens the details of one. It stands on a
// layout with "item_scrollview/item_grid", "item_empty" and somewhere a "btn_sort".
//
//   grid->Open({.values = &_savedata,
//               .leavesOut = [](const gdEquipment& piece) { return piece.is_favorite; },
//               .tap = [this](std::uint64_t equip_no) { choose(equip_no); }});
class PieceGrid : public UIListBase {
 public:
  using Inert = PieceGrid;
  using SortValues = UIEquipmentSortDialog::SortValues;
  PieceGrid();

  struct Use {
    int columns = 5;
    SortValues* values = nullptr;  // without them: in the store's order, and no sort button
    UIEquipmentSortDialog::eSortType sortType = UIEquipmentSortDialog::ALL;
    std::function<bool(const gdEquipment& piece)> leavesOut;
    std::function<void(UIEquipmentIconBase& icon, const gdEquipment& piece)> mark;  // beside the usual marks
    std::function<void(std::uint64_t equip_no)> tap;
    std::function<bool(std::uint64_t equip_no, Vec2 way)> drag;  // true: it takes the finger
    std::function<void()> onFavorite;                            // one has changed; the icons follow anyway
    std::function<void()> disequip;  // with it, the first cell is the button that takes a piece off
  };
  void Open(Use use);
  void OpenDetail(std::uint64_t equip_no);
  void MakeList();  // anew, where it is. ResetListData only sets the marks again

  static Task<> Download();  // the icons of all that the player has

  void OnAwake() override;

 protected:
  enum Cell { PieceCell, DisequipCell, OwnCell };    // the last is the kind of row that a derived list adds
  virtual std::vector<gdEquipment> MakeIds() const;  // before they are filtered and sorted
  std::vector<gdEquipment> _equipIds;

 private:
  int firstPiece() const { return use_.disequip ? 1 : 0; }  // its cell
  void fill(SceneObject& cell, std::uint64_t equip_no);

  Get<SceneObject> _item_empty;
  Ref<UICommonButton_CheckMark> _btn_sort;
  Use use_;
};
