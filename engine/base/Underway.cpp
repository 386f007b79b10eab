#include "engine/base/Underway.h"

#include <algorithm>

Token Underway::note(IsOver isOver) {
  if (!exists()) return {};
  const auto all = get().noted_;
  return Token([all, place = all->insert(all->end(), std::move(isOver))] { all->erase(place); });
}

bool Underway::isOver() const {
  return std::ranges::all_of(*noted_, [](const IsOver& one) { return one(); });
}
