/*
 * Shows the player's pieces in a grid, with totals above it: how many there are, the holder's size
 * and a count per type. The view waits for the icon downloads before the base view loads; when the
 * part awakes it writes the counts and opens the grid, where a tap opens the details.
 */
#include "app/ClassWide.h"
#include "data/gdUserGeneral.h"
#include "game/Screens.h"
#include "game/equipment/list/PieceGrid.h"

namespace {

// All that the player has, and how much of each type.
class UIEquipmentListTop : public UIBase {
 public:
  void OnAwake() override {
    _btn_decide->setActive(false);
    SetPageGuide(Text::VIEWCOMMENT_EquipList);
    showCounts();
    _ui_equipment_list->Open({.values = &_savedata, .tap = [this](std::uint64_t equip_no) {
                                _ui_equipment_list->OpenDetail(equip_no);
                              }});
  }

 private:
  void showCounts() {
    const auto show = [&](const std::string& path, auto count) {
      _labels->find(path)->get<Label>()->setText(std::to_string(count));
    };
    const auto& pieces = gdUserData::Equipment().Equipment;
    show("item_00/label_num_01", pieces.size());
    show("item_00/label_num_02", gdUserData::General().EquipmentHolderMax());
    _labels->find("item_01")->setActive(true);
    // Type 0 goes to label_num_00. A piece without a master row is in the total but in none of
    // these.
    for (int type = 0; type <= Table::eM_EquipEquipType::eAura; ++type)
      show(formatText("item_01/label_num_{0:D2}", type),
           std::ranges::count_if(pieces, [&](const gdEquipment& piece) {
             return piece.Master() && piece.Master()->type == type;
           }));
  }

  // A reference shared by every instance, so the sort settings outlive one opening of the view.
  static inline auto& _savedata = ClassWide::ofPlayer<PieceGrid::SortValues>();

  Add<PieceGrid> _ui_equipment_list{this, ""};
  Get<SceneObject> _labels{this, "anchor_top"};
  Get<SceneObject> _btn_decide{this, "anchor_btn/btn_decide"};
};
PART(UIEquipmentListTop);

class UIEquipmentListView : public UIView {
  Task<> Load() override {
    co_await PieceGrid::Download();
    co_await UIView::Load();
  }
};
PART(UIEquipmentListView);

}  // namespace
