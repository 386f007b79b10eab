/*
 * Lays out a scrolled list with row objects just for the entries near the window. Changes to the
 * data or position mark it stale, and the next update rebuilds it once, however many there were. A
 * rebuild measures the lines, settles the position and fills the rows anew; after that, moving the
 * scroll view calls showWindow, which fills the entries that came in with rows that went out.
 * HeightOf and KindOf have to fit ListMax when the rebuild comes, not before.
 */
#include "ui/list/UIListBase.h"

#include <algorithm>
#include <ranges>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "ui/common/cmnUIUtility.h"

void UIListBase::start() {
  scrollEx()->moved.subscribe(this, [this] {
    // While the list is stale, its heights and rows belong to the old data, so moves wait for the
    // rebuild; this also covers those that the rebuild makes itself.
    if (isActiveAndEnabled() && !isStale_) showWindow();
  });
  UIBase::start();
}

void UIListBase::update() {
  if (isStale_) rebuild();
  UIBase::update();
}

void UIListBase::InitListData(int count) {
  UpdateListData(count);
  SetScrollPosition(0);
}

void UIListBase::UpdateListData(int count) {
  ListMax = count;
  ResetListData();
}

void UIListBase::SetScrollPosition(float position) {
  // Kept as it is and cut to the list's range in rebuild, as the heights may not be known yet.
  goal_ = position;
  ResetListData();
}

// ---- where everything is

float UIListBase::topOf(int line) const {
  return tops_.empty() ? static_cast<float>(line) * grid->cellHeight : tops_[static_cast<std::size_t>(line)];
}

// Those whose middle lies above a place.
int UIListBase::linesAbove(float place) const {
  const auto all = std::views::iota(0, lines());
  // Compares the sum of both edges with twice the place, which saves halving. With lines of 104
  // and place 417, the middles 52, 156, 260 and 364 lie above: 4.
  const auto isAbove = [&](int line) { return topOf(line) + topOf(line + 1) < 2 * place; };
  return static_cast<int>(std::ranges::partition_point(all, isAbove) - all.begin());
}

float UIListBase::top() const {
  // The grid's origin is the middle of its first cell, so the list begins half a cell higher.
  float place = grid->cellHeight / 2;
  const auto scroll = scrollEx()->object();
  for (auto at = grid->object(); at && at != scroll; at = at->parent()) place += at->position().y;
  return place;
}

float UIListBase::scrolled() const { return top() - scrollEx()->window().top(); }

void UIListBase::measure() {
  tops_.clear();
  if (HeightOf) tops_.push_back(0);
  // Heights of 60, 110 and 110 give 0, 60, 170, 280: one more than there are lines, so that
  // topOf(line + 1) holds for the last.
  for (int line = 0; HeightOf && line < lines(); ++line) tops_.push_back(tops_.back() + HeightOf(line));
  const auto view = scrollEx();
  Rect whole = view->window();
  whole.height = topOf(lines());
  whole.y = top() - whole.height;
  view->wholeContent = whole;
}

// ---- rows

void UIListBase::rebuild() {
  // Comes first, since the end of the list, to which a goal is cut, depends on the heights.
  measure();
  const auto view = scrollEx();
  if (const auto goal = std::exchange(goal_, {})) {
    view->resetPosition();
    view->moveBy({0, std::clamp(*goal, 0.f, std::max(0.f, topOf(lines()) - view->window().height))});
  }
  view->updatePosition();
  isStale_ = false;
  std::erase_if(rows_, [](const Row& row) { return !row.object; });  // who clears the grid takes them along
  for (Row& row : rows_) row.index = -1;
  // No real window is like this, so show can't stop early and leave the rows unfilled.
  window_ = {-1, -1};
  showWindow();
}

// One line more than can be seen on either side.
void UIListBase::showWindow() {
  const float place = scrolled();
  int first = std::max(0, linesAbove(place) - 1);
  const int last = linesAbove(place + scrollEx()->window().height);
  // At place 417 in a window of 420, with 20 lines of 104, first is 3 and last 8, so end is 9. At
  // the end of the list, 20 lines cut end to 20 and first moves back from 15 to 14, keeping six.
  const int end = std::min(lines(), std::max(first + MaxListObjects, last + 1));
  first = std::clamp(end - MaxListObjects, 0, first);
  show(first * columns(), std::min(end * columns(), ListMax));
}

void UIListBase::show(int first, int end) {
  const std::pair window(first, end);
  if (std::exchange(window_, window) == window) return;

  std::vector<bool> has(static_cast<std::size_t>(end - first));
  for (Row& row : rows_)
    if (row.index >= first && row.index < end)
      has[static_cast<std::size_t>(row.index - first)] = true;
    else
      row.index = -1;
  // Rows that left the window have been freed above, so fill can take them; what is still spare
  // afterwards is hidden.
  for (int index = first; index < end; ++index)
    if (!has[static_cast<std::size_t>(index - first)]) fill(index);
  for (const Row& row : rows_)
    if (row.index < 0 && row.object->isActive()) {
      row.object->setName("spare");
      row.object->setActive(false);
    }
}

void UIListBase::fill(int index) {
  const auto kind = static_cast<std::size_t>(KindOf ? KindOf(index) : 0);
  // A kind that was not added gets no row; a negative one has become a huge number and ends here,
  // too.
  if (kind >= kinds_.size()) return;
  Row& row = take(kind);
  if (!row.object) return;
  row.index = index;
  row.object->setName(formatText(kinds_[kind].name, index));
  const int line = index / columns(), column = index % columns();
  row.object->setPosition(
      {(static_cast<float>(column) - static_cast<float>(columns() - 1) / 2) * grid->cellWidth,
       (grid->cellHeight - topOf(line) - topOf(line + 1)) / 2});
  row.object->setActive(true);
  // One entry that fails is reported and the others are still filled.
  try {
    kinds_[kind].fill(*row.object, index);
  } catch (...) {
    reportException("row of a list");
  }
}

UIListBase::Row& UIListBase::take(std::size_t kind) {
  for (Row& row : rows_)
    if (row.kind == kind && row.index < 0) return row;
  const auto object = cmnUIUtility::CreatePrefab(kinds_[kind].res_id, grid->object());
  object->setLayerOfTree(grid->object()->layer());
  // The reference holds until rows_ grows again, so fill uses it before the next take.
  return rows_.emplace_back(Row{object, kind, -1});
}
