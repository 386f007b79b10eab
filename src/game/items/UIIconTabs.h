#pragma once
#include "game/items/UIIconGrid.h"
#include "ui/list/UITabs.h"
#include "ui/view/UIView.h"

// What the bag and the library share: a row of tabs over one grid of icons, and the line at the foot.
struct UIIconTabs : UIBase {
  UIIconTabs();

  Add<UIIconGrid> icons;
  UITabs tabs;

  // The tabs are the children of "sort_grid".
  void Init(int guideText, std::function<void(int tab)> chosen, int first = 0);

 private:
  Get<SceneObject> tabRow_;
};

// Both can show any card that the player has.
struct UIIconTabsView : UIView {
  Task<> Load() override;
};

// The ids of the rows of a table that are wanted, in the order of a column and then of their ids.
template <class Rows, class Row>
std::vector<std::uint16_t> sortedIds(const Rows& rows, std::uint16_t Row::*order, std::uint16_t Row::*id,
                                     auto isWanted) {
  std::vector<std::uint16_t> ids;
  for (const Row& row : rows)
    if (row.*id != 0 && isWanted(row)) ids.push_back(row.*id);
  std::ranges::sort(ids, {}, [&](std::uint16_t one) { return std::pair(rows.Item(one)->*order, one); });
  return ids;
}
