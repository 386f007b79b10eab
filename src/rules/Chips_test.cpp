/*
 * Checks the chip rules on small tables written in place: feeding values and price, growth to the
 * cap, and how a strip fills and closes up. The table tests load just the columns they need, and
 * the strip tests build their slots directly, without a block row.
 */
#include "rules/Chips.h"

#include <gmock/gmock.h>

#include "rules/Growth.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tables/rows/M_SkillBlock.h"

using rules::ChipStrip;
using testing::ElementsAre;

namespace {

// Keeps the zeros, unlike GetChips, so a test can see which slot a chip is in.
std::vector<std::uint64_t> contentsOf(const ChipStrip& strip) {
  std::vector<std::uint64_t> numbers;
  for (const auto& slot : strip.slots) numbers.push_back(slot.inchip_no);
  return numbers;
}

TEST(Chips, BringMoreByRankAndLevel) {
  gdTable tables;
  tables.Find("Inchip")->AddParams(
      R"([{"inchip_id":1,"unique_exp":100,"rarity":4},{"inchip_id":2,"unique_exp":3}])");
  // The last case is (1 + 0.5) * 3 = 4.5, which rounds down to the even 4; the third is (1.5 +
  // 0.1) * 100 = 160.
  const struct {
    std::uint16_t id, rank, lv;
    std::uint32_t exp;
  } cases[] = {{1, 3, 1, 101}, {1, 4, 1, 121}, {1, 5, 10, 160}, {2, 1, 50, 4}};
  for (const auto& one : cases)
    EXPECT_EQ(rules::materialExp(tables, {.inchip_id = one.id, .get_rank = one.rank, .lv = one.lv}), one.exp);
  EXPECT_EQ(rules::feedingPrice(tables, {.inchip_id = 1, .lv = 12}, 3), 7200u);
}

TEST(Chips, GrowUpToTheirCapAndSaveDownToNothing) {
  gdTable tables;
  tables.Find("Inchip")->AddParams(R"([{"inchip_id":1,"lv_max":3,"btl_power":20,"turn":3,"need_mop":1}])");
  tables.Find("Lv")->AddParams(R"([{"lv_id":1,"lv":1},{"lv_id":2,"lv":2,"total_exp":10},
                                  {"lv_id":3,"lv":3,"total_exp":20},{"lv_id":4,"lv":4,"total_exp":30}])");
  tables.Find("LvParamSkillBlock")
      ->AddParams(R"([{"lv_param_skillblock_id":1,"lv_upper":9,"inc_btl_pow":4,"turn":2,"need_mop":1}])");
  // The fourth level has a row, so it is lv_max that stops the chip at 3 and cuts its exp to 20.
  // Power goes 20, 24, 28; turn goes 3, 1, 0 without falling below zero.
  auto chip = rules::newInchip(tables, 1);
  rules::addExp(tables, chip, 500);
  EXPECT_EQ(std::tie(chip.lv, chip.exp, chip.btl_power, chip.turn, chip.need_mop),
            std::tuple(3, 20u, 28u, 0, 0u));
}

TEST(ChipStrip, TakesAChipOnceInTheFirstOpenSlotOfItsType) {
  ChipStrip strip{{{3}, {5, false}, {ChipStrip::AnyType}, {3}}};
  // The slot of type 5 is closed, so chip 11 lands in the one for any type and leaves chip 12
  // nowhere to go.
  EXPECT_TRUE(strip.Set(11, 5));
  EXPECT_FALSE(strip.Set(12, 5));
  EXPECT_TRUE(strip.Set(13, 3));
  EXPECT_FALSE(strip.Set(13, 3));
  EXPECT_THAT(contentsOf(strip), ElementsAre(13, 0, 11, 0));
  EXPECT_THAT(strip.GetChips(), ElementsAre(13, 11));
}

TEST(ChipStrip, ClosesGapsWithinAType) {
  ChipStrip strip{{{1, false}, {1, true, 11}, {2, true, 12}, {1, true, 13}, {2}, {1, true, 14}}};
  strip.Remove(11);
  // Chip 13 fills the gap of 11, and 14 then fills the gap of 13. The closed first slot stays
  // empty, and 12 is of another type.
  EXPECT_THAT(contentsOf(strip), ElementsAre(0, 13, 12, 14, 0, 0));

  ChipStrip withGap{{{1}, {1, true, 11}}};
  withGap.Remove(99);
  EXPECT_THAT(contentsOf(withGap), ElementsAre(0, 11)) << "nothing was taken out";
}

}  // namespace
