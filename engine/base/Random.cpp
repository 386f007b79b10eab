#include "engine/base/Random.h"

int Random::between(int least, int most) {
  if (most <= least) return least;
  const std::uint64_t range = static_cast<std::uint64_t>(std::int64_t{most} - least + 1);
  // Draws from the uneven end are thrown away, so that each number is equally likely.
  const std::uint64_t limit = ~0ull - ~0ull % range;
  std::uint64_t draw;
  do draw = engine_();
  while (draw >= limit);
  return static_cast<int>(least + static_cast<std::int64_t>(draw % range));
}
