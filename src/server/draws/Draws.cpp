/*
 * Works out who can come from a draw and with what chance, rolls the companions, and refuses draws
 * whose settings can't work. chancesOf is the centre: it splits each rarity's weight among the
 * pool, drawCompanions rolls on its result, and the check uses it to prove that every featured
 * companion and every promise is possible. The check has to come before the rolls, because they
 * index the weights by rarity and need at least one chance.
 */
#include "server/draws/Draws.h"

#include "engine/base/Format.h"
#include "server/Periods.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Resource.h"
#include "tables/rows/M_Unit.h"

namespace server {
namespace {

// An empty draw.pool admits everybody without the library_exclusion_flag. A pool that names its
// companions admits them even with that flag. The result follows the order of the unit table, not
// that of the draw.
std::vector<std::uint16_t> poolOf(const gdTable& tables, const Draw& draw, int rarity) {
  std::vector<std::uint16_t> unit_ids;
  for (const auto& unit : tables.Unit)
    if (unit.rarity == rarity &&
        (draw.pool.empty() ? !unit.library_exclusion_flag : std::ranges::count(draw.pool, unit.unit_id) != 0))
      unit_ids.push_back(unit.unit_id);
  return unit_ids;
}

std::uint16_t oneOf(const std::vector<DrawChance>& chances, std::mt19937_64& chance) {
  double at = std::uniform_real_distribution<double>(0, 1)(chance);
  for (const DrawChance& one : chances)
    if ((at -= one.chance) < 0) return one.unit_id;
  // Rounding can leave the sum a little under 1, so a roll close to 1 may get past all of them.
  // The last one then takes it.
  return chances.back().unit_id;
}

// Empty when there is none.
std::string mistakeOf(const gdTable& tables, const Draw& draw) {
  if (draw.tab_type != 1 && draw.tab_type != 2) return "stands on no tab";
  if (draw.steps.empty() || !(draw.single_flag || draw.multi_flag)) return "offers nothing";
  if (!draw.costsDiamonds() && !tables.Item.Item(draw.item_id)) return "costs an unknown item";
  if (!bannerOf(tables, draw)) return "has no banner";
  // This has to stand before the checks below, since they and chancesOf read the weights by
  // rarity.
  if (draw.weights.size() != Draw::rarities) return "needs a weight for each rarity";
  for (int rarity = 1; rarity <= Draw::rarities; ++rarity)
    if (draw.weights[rarity - 1] && poolOf(tables, draw, rarity).empty())
      return formatText("has nobody of rarity {0}", rarity);
  if (draw.pickup_unit_id_list.empty()) return "features nobody";
  // As somebody is featured by now, this also refuses a draw whose weights are all 0: its chances
  // are empty, so the featured companion isn't among them.
  const auto chances = chancesOf(tables, draw);
  for (const auto& unit_ids : {draw.pickup_unit_id_list, draw.pool})
    for (const std::uint16_t unit_id : unit_ids)
      if (!std::ranges::count(chances, unit_id, &DrawChance::unit_id))
        return formatText("names companion {0}, who can't come", unit_id);
  for (const DrawStep& step : draw.steps) {
    // The bound keeps drawCompanions from subtracting more promised places than a multi draw has.
    // The second half refuses a promise whose rarities all have a weight of 0.
    if (step.fixed_num > Draw::multi ||
        (step.fixed_num && chancesOf(tables, draw, step.fixed_rarity).empty()))
      return "promises what it can't keep";
    for (const auto& reward : step.bonus)
      if (reward.type != Table::eID_ResourceCategory::eItem || !tables.Item.Item(reward.value))
        return "has a bonus that is no item";
  }
  return {};
}

}  // namespace

void Draws::check(const gdTable& tables) const {
  for (const Draw& draw : draws) {
    // find gives the first draw with a number, so a later one with the same number finds another
    // address than its own.
    const std::string mistake = find(draw.zinda_id) != &draw ? "is there twice" : mistakeOf(tables, draw);
    if (!mistake.empty()) throw std::runtime_error(formatText("the draw {0} {1}", draw.zinda_id, mistake));
  }
}

const Draw* Draws::find(std::uint64_t zinda_id) const {
  const auto at = std::ranges::find(draws, zinda_id, &Draw::zinda_id);
  return at == draws.end() ? nullptr : &*at;
}

// The highest turn of any draw, or 0 when none is weekly. There must be at least one draw.
int Draws::weeks() const { return std::ranges::max(draws, {}, &Draw::week).week; }

// Goes on week by week until the draw's turn comes, so the draw must have a week of 1 or more, or
// the loop finds no end. With weeks() at 3 and turnOf giving 7, 8 and 9 for this week and the next
// two, the turns are 2, 3 and 1: a draw of week 1 begins two weeks on.
DateTime Draws::beginOf(const Draw& draw, DateTime now) const {
  while (turnOf(Period::Weekly, now) % weeks() + 1 != draw.week) now = now + TimeSpan::days(7);
  return startOf(Period::Weekly, now);
}

std::uint16_t bannerOf(const gdTable& tables, const Draw& draw) {
  for (const auto& row : tables.Resource)
    if (row.path == draw.banner + ".png") return static_cast<std::uint16_t>(row.resource_id);
  return 0;
}

std::vector<DrawChance> chancesOf(const gdTable& tables, const Draw& draw, int leastRarity) {
  std::vector<DrawChance> all;
  double total = 0;
  for (int rarity = Draw::rarities; rarity >= std::max(leastRarity, 1); --rarity) {
    const double weight = draw.weights[rarity - 1];
    if (weight == 0) continue;
    // Only the weights that take part are summed, so the division at the end spreads the chance of
    // the rarities left out. With the default weights and a leastRarity of 4, the total is 25:
    // five stars get 0.2 and four stars 0.8.
    total += weight;
    const auto pool = poolOf(tables, draw, rarity);
    const auto featured = std::ranges::count_if(pool, [&](auto id) { return draw.features(id); });
    const auto others = std::ssize(pool) - featured;
    for (const std::uint16_t unit_id : pool) {
      // With the boost, each half of the weight goes to one group. For a weight of 20 with 2
      // featured and 8 others, each featured one gets 20 / 4 = 5 and each other 20 / 16 = 1.25,
      // which makes 20 again. If either group is empty, all share evenly, or half the weight would
      // be lost.
      const auto sharing = !draw.boost_flag || !featured || !others ? std::ssize(pool)
                           : draw.features(unit_id)                 ? 2 * featured
                                                                    : 2 * others;
      all.push_back({unit_id, rarity, weight / static_cast<double>(sharing)});
    }
  }
  for (DrawChance& one : all) one.chance /= total;
  return all;
}

std::vector<std::uint16_t> drawCompanions(const gdTable& tables, const Draw& draw, const DrawStep& step,
                                          bool isMulti, std::mt19937_64& chance) {
  const std::size_t count = isMulti ? Draw::multi : 1, promised = isMulti ? step.fixed_num : 0;
  std::vector<std::uint16_t> unit_ids;
  const auto fill = [&](std::size_t upTo, int leastRarity) {
    if (unit_ids.size() == upTo) return;
    for (const auto chances = chancesOf(tables, draw, leastRarity); unit_ids.size() < upTo;)
      unit_ids.push_back(oneOf(chances, chance));
  };
  // The promised places come last. With a fixed_num of 1, nine of the ten are rolled at the usual
  // chances and the tenth from fixed_rarity up. A single draw promises nothing, so the second call
  // then returns at once.
  fill(count - promised, 1);
  fill(count, step.fixed_rarity);
  return unit_ids;
}

bsNetResCommonZindaDirection directionOf(const gdTable& tables, std::span<const std::uint16_t> unit_ids,
                                         std::mt19937_64& chance) {
  std::uint8_t best = 0;
  for (const std::uint16_t unit_id : unit_ids) best = std::max(best, known(tables.Unit, unit_id).rarity);
  // The best rarity bounds the variants: up to 3 for five stars, up to 2 for four, and only 1
  // below that.
  std::uniform_int_distribution<int> variants(1, std::clamp(best - 2, 1, 3));
  const auto variant = [&] { return static_cast<std::uint8_t>(variants(chance)); };
  return {.direction1 = variant(),
          .direction2 = variant(),
          .direction3 = variant(),
          .direction4 = best < 3 ? std::uint8_t(0) : best};
}

}  // namespace server
