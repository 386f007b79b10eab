/*
 * Lays out children in equal cells, from left to right and downwards, then shifts them all so that
 * the pivot lies on the object. wake() places what is there already; start() does it once more for
 * children added since, and settles the grid. After that only reposition() moves them.
 */
#include "engine/layout/Grid.h"

#include <algorithm>

std::span<const std::string_view> namesOf(Arrangement) {
  static constexpr std::string_view names[] = {"horizontal", "vertical"};
  return names;
}

const ComponentKind Grid::kind = ComponentKind::of<Grid>(
    "grid", nullptr,
    {property("arrangement", &Grid::arrangement), property("cell-width", &Grid::cellWidth),
     property("cell-height", &Grid::cellHeight), property("max-per-line", &Grid::maxPerLine),
     property("hide-inactive", &Grid::hideInactive), property("sorts-by-name", &Grid::sortsByName),
     property("pivot", &Grid::pivot)});

std::vector<Ref<SceneObject>> Grid::items() const {
  std::vector<Ref<SceneObject>> all;
  for (auto& child : object()->children())
    if (child->isActive() || !hideInactive) all.emplace_back(*child);
  if (sortsByName)
    std::ranges::stable_sort(all, {}, [](auto& item) -> const std::string& { return item->name(); });
  return all;
}

void Grid::wake() {
  if (!settled_) place();
}

// Again when what was added after it stands there too.
void Grid::start() {
  if (!settled_) reposition();
}

void Grid::reposition() {
  settled_ = true;
  place();
}

void Grid::place() {
  const auto all = items();
  const int count = static_cast<int>(all.size());
  // No more than there are items, or empty cells would count towards the width that the pivot
  // divides.
  const int perLine = maxPerLine > 0 ? std::min(maxPerLine, count) : count;
  // Seven items at three per line give 6 / 3 = 2 further lines.
  const int lines = perLine > 0 ? (count - 1) / perLine : 0;  // after the first
  const auto cell = [&](int along, int across) {
    const bool across_ = arrangement == Arrangement::Vertical;
    return Vec2{static_cast<float>(across_ ? across : along) * cellWidth,
                -static_cast<float>(across_ ? along : across) * cellHeight};
  };
  const Vec2 last = cell(std::max(0, perLine - 1), lines);
  // Four items in two lines of 10 by 20 cells have their last cell at 10,-20. A pivot of 0.5 0.5
  // shifts by 5,-10, so the first item lands at -5,10.
  const Vec2 shift = last * Vec2{pivot.x, 1 - pivot.y};
  for (int i = 0; i < count; ++i) {
    SceneObject& item = *all[static_cast<std::size_t>(i)];
    item.setPosition({cell(i % perLine, i / perLine) - shift, item.position().z});
  }
}
