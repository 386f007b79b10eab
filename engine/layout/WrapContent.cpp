/*
 * Sends children on by whole rounds of the row whenever the scroll view moves, so that they stay
 * around the middle of its window. `refill` lists the children, `limit` tells the view its ends or
 * that it has none, and `wrap` moves children and announces their items through `fill`.
 */
#include "engine/layout/WrapContent.h"

#include <cmath>

#include "engine/layout/UIScrollViewEx.h"

const ComponentKind WrapContent::kind =
    ComponentKind::of<WrapContent>("wrap-content", nullptr, {property("item-size", &WrapContent::itemSize)});

Ref<UIScrollViewEx> WrapContent::view() const { return object()->getInParents<UIScrollViewEx>(); }

void WrapContent::start() {
  if (const auto around = view())
    around->moved.subscribe(this, [this] {
      if (isActiveAndEnabled()) wrap(false);
    });
  refill();
}

void WrapContent::setRange(int first, int last) {
  range_ = Range{first, last};
  limit();
}

void WrapContent::refill() {
  items_.clear();
  // With a range, hidden children count too: `wrap` may have hidden them for lack of an item.
  for (auto& child : object()->children())
    if (range_ || child->isActive()) items_.emplace_back(*child);
  limit();
  wrap(true);
}

void WrapContent::limit() {
  const auto around = view();
  if (!around) return;
  around->endless = !range_ && !items_.empty();
  around->wholeContent.reset();
  if (!range_ || fill.empty()) return;
  const Vec2 origin = around->object()->transform().inverse()(object()->worldPosition().xy());
  // Item 0 is centred on this object, so items 0 to 99 of size 40 start at -20 and are 4000 long.
  const float start = (static_cast<float>(range_->first) - 0.5f) * itemSize;
  const float length = static_cast<float>(range_->last - range_->first + 1) * itemSize;
  Rect whole = around->window();
  if (around->movement == ScrollMovement::Horizontal)
    whole.x = origin.x + start, whole.width = length;
  else
    whole.y = origin.y - start - length, whole.height = length;
  around->wholeContent = whole;
}

void WrapContent::disabled() {
  const auto around = object() ? view() : nullptr;
  if (!around) return;
  around->endless = false;
  around->wholeContent.reset();
}

void WrapContent::wrap(bool all) {
  const auto around = view();
  if (!around || itemSize <= 0 || (range_ && fill.empty())) return;
  const bool across = around->movement == ScrollMovement::Horizontal;
  const auto along = [&](Vec2 place) { return across ? place.x : -place.y; };
  const Vec2 window = around->object()->transform()(around->window().center());
  const float middle = along(object()->transform().inverse()(window));

  std::erase_if(items_, [this](auto& item) { return !item || item->parent() != object(); });
  const int count = static_cast<int>(items_.size());
  // By index and with a copy, as a handler of `fill` may change `items_`.
  for (std::size_t i = 0; i < items_.size(); ++i) {
    const auto child = items_[i];
    if (!child) continue;  // a handler destroyed it
    Vec3 position = child->position();
    const float place = along(position.xy());
    const int before = static_cast<int>(std::lround(place / itemSize));
    const int item = itemFor(before, (place - middle) / itemSize, count);
    const bool shows = !range_ || range_->has(item);
    if (all) child->setActive(shows);
    if (!shows || (item == before && !all)) continue;
    // Moved by whole places, so a child that stands a little off its place keeps that offset.
    const float next = place + static_cast<float>(item - before) * itemSize;
    (across ? position.x : position.y) = across ? next : -next;
    child->setPosition(position);
    fill(child, item);
  }
}

// Of the places that a child can have, `count` apart: the nearest to the middle that has an item.
int WrapContent::itemFor(int now, float off, int count) const {
  // Rounds up to full rounds: with 5 children, 1 too far gives 5.
  const auto turns = [count](int way) { return (way + count - 1) / count * count; };
  int item = now;
  // With 5 children, range 0 to 99 and the middle at 98.25, child 0 is 98.25 behind, about 20
  // rounds, which gives 100; that is past the last item, so it goes back one round to 95.
  if (2 * std::abs(off) > static_cast<float>(count))
    item -= count * static_cast<int>(std::lround(off / static_cast<float>(count)));
  if (range_ && item > range_->last) item -= turns(item - range_->last);
  // With fewer items than children this can end past the last one again; `wrap` then hides the
  // child.
  if (range_ && item < range_->first) item += turns(range_->first - item);
  return item;
}
