#pragma once
#include <array>
#include <span>

#include "protocol/common/ZindaRecords.h"
#include "server/Call.h"

// The prize draws of content/server/draws.json, and the chance that they are drawn by:
//
//   const Draw& draw = *call.content<Draws>().find(2);
//   const auto unit_ids = drawCompanions(call.tables, draw, draw.stepAt(1), true, call.world.chance);
namespace server {

// A price. Its promise and its bonus go with a multi draw.
struct DrawStep : bsNetResCommonZindaPriceStep {
  std::uint8_t fixed_rarity = 0;            // that the last `fixed_num` companions have at least
  std::vector<bsNetResCommonReward> bonus;  // items
  RECORD_EXTENDS(DrawStep, bsNetResCommonZindaPriceStep, fixed_rarity, bonus)
};

struct Draw : bsNetResCommonZinda {
  static constexpr int tutorial = 1, multi = 10, rarities = 5;

  std::string banner;                                     // the name of its picture
  std::vector<std::uint32_t> weights{10, 25, 40, 20, 5};  // from one star up
  std::vector<std::uint16_t> pool;                        // empty: all companions
  bool boost_flag = false;                                // the featured of a rarity share half its chance
  std::uint8_t week = 0;                                  // its turn among the weekly ones, from 1
  std::uint16_t first_days = 0;                           // it is open so long after a player's arrival
  std::vector<DrawStep> steps;
  RECORD_EXTENDS(Draw, bsNetResCommonZinda, banner, weights, pool, boost_flag, week, first_days, steps)

  // They count from 1, and the last one holds.
  const DrawStep& stepAt(std::size_t step) const {
    return steps[std::clamp<std::size_t>(step, 1, steps.size()) - 1];
  }
  bool costsDiamonds() const { return consume_type == 1; }
  bool features(std::uint16_t unit_id) const { return std::ranges::count(pickup_unit_id_list, unit_id) != 0; }
};

struct Draws {
  std::vector<Draw> draws;
  RECORD(Draws, draws)

  void check(const gdTable& tables) const;
  const Draw* find(std::uint64_t zinda_id) const;
  int weeks() const;  // after which the turns begin anew
  // When a weekly draw's turn begins: the one that is on, or else the next.
  DateTime beginOf(const Draw& draw, DateTime now) const;
};

std::uint16_t bannerOf(const gdTable& tables, const Draw& draw);  // its resource id; 0: there is none

// Who may come to one place of a draw, when it is to have at least that rarity: the rarest first. The chances
// add up to 1.
struct DrawChance {
  std::uint16_t unit_id;
  int rarity;
  double chance;
};
std::vector<DrawChance> chancesOf(const gdTable& tables, const Draw& draw, int leastRarity = 1);

std::vector<std::uint16_t> drawCompanions(const gdTable& tables, const Draw& draw, const DrawStep& step,
                                          bool isMulti, std::mt19937_64& chance);
// The clips for these companions. None of them raises a hope in vain.
bsNetResCommonZindaDirection directionOf(const gdTable& tables, std::span<const std::uint16_t> unit_ids,
                                         std::mt19937_64& chance);

}  // namespace server
