/*
 * Keeps the owned items of one category with the count chosen of each, and sums these counts up as
 * experience and price. MakeList fills _itemIds, from which the rows are drawn by index. A tap
 * goes through step, which changes the count, redraws the rows and then calls onChange.
 * UpdateButton has to allow more before anything can be added, since _is_plus starts as false.
 */
#include "game/powerup/GrowthItems.h"

#include "data/gdItem.h"
#include "game/Screens.h"
#include "ui/widgets/UICommonButton_Repeat.h"

const Table::M_ItemRow& CItemInfo::Master() const { return *gdTable::Instance()->Item.Item(_no); }

namespace {

struct UIPowerupItemListIcon : UIBase {
  Add<UICommonButton_Repeat> _btn_left{this, "btn_left"};
  Add<UICommonButton_Repeat> _btn_right{this, "btn_right"};
  Get<Label> _cost_value{this, "cost_value"};
  Get<Label> _total_value{this, "total_value"};
  Get<Label> _name{this, "name"};
  Get<Picture> _icon{this, "icon/ic"};
  Get<SceneObject> _chosen{this, "chosen"};
  std::uint16_t _no = 0;

  void SetItem(const CItemInfo& item, bool is_plus) {
    if (std::exchange(_no, item._no) != _no) ShowPicture(_icon, item.Master().icon);
    _name->setText(item.Master().name);
    _cost_value->setText(std::to_string(item._used_num));
    _total_value->setText(std::to_string(item._max_num));
    _chosen->setActive(item._used_num > 0);
    _btn_left->setEnabled(item._used_num > 0);
    _btn_right->setEnabled(is_plus && !item.IsExhausted());
  }
};

}  // namespace

UIPowerupItemList::UIPowerupItemList() { grid.bind(this, "item_scrollview/item_grid"); }

void UIPowerupItemList::OnAwake() {
  AddRow<UIPowerupItemListIcon>(Resource::ui_list_strengthening, "icon_{0:D3}", [this](auto& row, int index) {
    row.SetItem(_itemIds[index], _is_plus);
    // The callbacks hold the index and not the item, because MakeList replaces what is in
    // _itemIds.
    row._btn_left->SetCallback([this, index] { step(index, -1); });
    row._btn_right->SetCallback([this, index] { step(index, +1); });
  });
}

void UIPowerupItemList::MakeList(int category, Order order) {
  _itemIds.clear();
  // An item without a master row is left out here, as CItemInfo::Master() dereferences its row
  // unasked.
  for (const gdItem& item : gdUserData::Item().Item)
    if (item.num > 0 && item.Master() && item.Master()->category == category)
      _itemIds.push_back({._no = item.item_id, ._max_num = item.num});
  if (order == Order::ById) std::ranges::sort(_itemIds, {}, &CItemInfo::_no);
  UpdateListData(std::ssize(_itemIds));
  object()->find("no_items")->setActive(_itemIds.empty());
}

void UIPowerupItemList::UpdateButton(bool is_plus) {
  _is_plus = is_plus;
  ResetListData();
}

void UIPowerupItemList::step(int index, int by) {
  if (index >= std::ssize(_itemIds)) return;  // rows follow a frame later
  CItemInfo& item = _itemIds[index];
  // Keeps _used_num between 0 and the smaller of 99 and _max_num: with 3 owned, a fourth tap on
  // plus changes nothing.
  if (by > 0 ? !_is_plus || item.IsExhausted() : item._used_num == 0) return;
  item._used_num += by;
  ResetListData();
  // The new count is stored by now, so the callback can ask GetExp and GetCost. It must be set
  // before the first tap, as calling an empty std::function throws.
  onChange();
}

GrowthItems UIPowerupItemList::Chosen() const {
  GrowthItems chosen = _itemIds;
  std::erase_if(chosen, [](const CItemInfo& item) { return item._used_num == 0; });
  return chosen;
}

std::uint32_t UIPowerupItemList::GetExp(const ExpOf& expOf) const {
  std::uint32_t exp = 0;
  for (const CItemInfo& item : Chosen()) exp += expOf(item.Master(), item._used_num);
  return exp;
}

std::uint32_t UIPowerupItemList::GetCost(std::uint32_t priceOfOne) const {
  std::uint32_t cost = 0;
  // At a price of 100, items with 2, 0 and 3 chosen come to 500.
  for (const CItemInfo& item : _itemIds) cost += priceOfOne * item._used_num;
  return cost;
}
