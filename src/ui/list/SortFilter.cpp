/*
 * Pairs filter rows with the toggles in a grid, by position, and sets each toggle from the
 * player's saved values. Init starts afresh on each call, and buttons_ then holds the pairs in
 * use.
 */
#include "ui/list/SortFilter.h"

#include "engine/layout/Grid.h"
#include "engine/ui/Sprite.h"
#include "ui/common/cmnUIUtility.h"
#include "ui/common/cmnWidgetUtilities.h"

int SortFilter::Init(Rows rows, SortValues& values) {
  buttons_.clear();
  const auto grid = object()->getInChildren<Grid>();
  auto switches = grid->object()->getAllInChildren<Toggle>();
  // Stops at the first row without a resource, since a gap would pair the later rows with the
  // wrong toggles.
  for (std::size_t i = switches.size(); i < rows.size() && rows[i]->resource != 0; ++i)
    switches.push_back(cmnUIUtility::CreatePrefab(rows[i]->resource, grid->object())->get<Toggle>());
  grid->object()->setLayerOfTree(object()->layer());

  for (std::size_t i = 0; i < switches.size(); ++i) {
    const auto toggle = switches[i];
    toggle->object()->setActive(i < rows.size());
    if (i >= rows.size()) continue;
    const auto& row = *rows[i];
    cmnWidgetUtilities::SetLabelObject(toggle->object(), row.disp_text);
    const auto icon = toggle->object()->find("type");
    (icon ? icon : toggle->object()->find("checkmark"))->get<Sprite>()->setSpriteName(row.sprite);
    // The brackets enter a filter_id that is new as false, so values then knows each row that is
    // shown.
    toggle->setValue(values.values[row.filter_id]);
    // Only the pointer is kept, so the row must outlive buttons_.
    buttons_.push_back({&row, toggle});
  }
  grid->reposition();
  return static_cast<int>(buttons_.size());
}
