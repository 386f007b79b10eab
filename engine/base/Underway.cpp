/*
 * Keeps the checks for unfinished work in two lists, and is over when each check in both says so.
 */
#include "engine/base/Underway.h"

#include <algorithm>

Token Underway::note(IsOver isOver, Kind kind) {
  if (!exists()) return {};
  const auto all = kind == Lasting ? get().lasting_ : get().noted_;
  // The token shares the list, so it can still erase its entry when the manager is gone.
  return Token([all, place = all->insert(all->end(), std::move(isOver))] { all->erase(place); });
}

bool Underway::isOver() const {
  const auto over = [](const IsOver& one) { return one(); };
  return std::ranges::all_of(*noted_, over) && std::ranges::all_of(*lasting_, over);
}
