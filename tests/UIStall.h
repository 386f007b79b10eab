/*
 * Lists the items that have a sell price above zero and sells one after a question in a dialog.
 * The item's id travels from the row's button through ask() to sell(), which adds up the sum and
 * writes it to the purse. The list knows only a length and asks for rows by index, so things_ and
 * the length given to the list have to change together.
 */
#pragma once
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "tables/gdTable.h"
#include "tables/ids/eDialogDataTable.h"
#include "tables/rows/M_Item.h"
#include "ui/dialog/UIDialogHolder.h"
#include "ui/list/UIListBase.h"
#include "ui/widgets/ShowPicture.h"
#include "ui/widgets/UICommonButton.h"

// An example of a screen: a stall on the harbour, where the player sells what he has found. The frame does
// the rest: the tables say that this part stands on the layout "UI/example/stall", and what header it has.

// A line of the list.
class UIStallThing : public UIBase {
 public:
  Ref<Picture> icon;
  Ref<Label> name, price;
  Ref<UICommonButton> sell;

  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::get("icon", &UIStallThing::icon),
        Bind::get("name", &UIStallThing::name),
        Bind::get("price", &UIStallThing::price),
        Bind::add("btn_sell", &UIStallThing::sell),
    };
    return all;
  }
};

class UIStall : public UIBase {
 public:
  static constexpr std::uint32_t layout = 900'001, line = 900'002;  // in M_Resource

  const Bindings& GetInitialData() const override {
    static const Bindings all{
        Bind::get("purse/value", &UIStall::purse_),
        Bind::add("list_scroll/scrollview/grid", &UIStall::list_),
    };
    return all;
  }

  void OnAwake() override {
    // Items with a price of 0 are left out; the order of the table becomes the order of the rows.
    for (const auto& item : gdTable::Instance()->Item)
      if (item.sell_price > 0) things_.push_back(item.item_id);
    list_->AddRow<UIStallThing>(line, "thing_{0:D3}", [this](UIStallThing& row, int index) {
      show(row, things_[static_cast<std::size_t>(index)]);
    });
    list_->InitListData(static_cast<int>(things_.size()));
  }

 private:
  void show(UIStallThing& row, int id) {
    const auto& item = *gdTable::Instance()->Item.Item(id);
    ShowPicture(row.icon, item.icon);
    row.name->setText(item.name);
    row.price->setText(formatText("{0:#,0}", item.sell_price));
    // Captures the id and not the index: after a sale the things behind it move up by one, and the
    // same index means another item.
    row.sell->SetCallback([this, id] { ask(id); });
  }

  void ask(int id) {
    const auto& item = *gdTable::Instance()->Item.Item(id);
    UIDialogHolder::Open({Table::eDialogDataTable::EQUIP_SELL_CONFIRM, {item.sell_price, "\n" + item.name}},
                         {.right = [this, id] { sell(id); }});
  }

  void sell(int id) {
    earned_ += gdTable::Instance()->Item.Item(id)->sell_price;
    purse_->setText(formatText("{0:#,0}", earned_));
    // Has to come before UpdateListData, which is given the new size and whose rows are filled
    // from the shortened vector.
    std::erase(things_, id);
    list_->UpdateListData(static_cast<int>(things_.size()));
  }

  Ref<Label> purse_;
  Ref<UIListBase> list_;
  std::vector<int> things_;
  // Starts at zero for each new stall, so the purse shows what this one has earned.
  std::uint32_t earned_ = 0;
};
