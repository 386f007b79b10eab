#pragma once
#include "ui/list/UIListBase.h"

namespace Table {
struct M_ItemRow;
}

// The items that make a companion or a piece of equipment grow, and how many of each the player chooses.
//
//   Add<UIPowerupItemList> _item_list{this, ""};
//
//   _item_list->onChange = [this] { preview(_item_list->GetExp(expOf), _item_list->GetCost(price)); };
//   _item_list->MakeList(eM_ItemCategory::eCat03);
//   if (co_await UIEquipmentMakingDialog::Open(_item_list->Chosen())) feed();

struct CItemInfo {
  static constexpr int most = 99;  // of a kind at a time

  std::uint16_t _no = 0;  // the item's id
  int _used_num = 0;
  std::uint32_t _max_num = 0;  // owned

  const Table::M_ItemRow& Master() const;
  bool IsExhausted() const { return _used_num >= most || std::cmp_greater_equal(_used_num, _max_num); }
};
using GrowthItems = std::vector<CItemInfo>;

class UIPowerupItemList : public UIListBase {
 public:
  UIPowerupItemList();

  enum class Order { AsStored, ById };
  using ExpOf = std::function<std::uint32_t(const Table::M_ItemRow& item, std::uint32_t num)>;

  std::function<void()> onChange;  // of a count

  void MakeList(int category, Order order = Order::AsStored);  // those that are owned, with none chosen
  void UpdateButton(bool is_plus);                             // whether more may be chosen

  GrowthItems Chosen() const;
  std::uint32_t GetExp(const ExpOf& expOf) const;
  std::uint32_t GetCost(std::uint32_t priceOfOne) const;

  void OnAwake() override;

 private:
  void step(int index, int by);

  GrowthItems _itemIds;
  bool _is_plus = false;
};
