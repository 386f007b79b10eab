/*
 * Checks the rules for growth, prices, missions and joining by plain function calls, without a
 * server. Tests that need rows put them as JSON into the fixture's tables first, then call the
 * rule; the others build a row or a list of steps in place. Several expected numbers show where a
 * fraction is dropped or a limit is reached.
 */
#include <gmock/gmock.h>

#include "rules/Growth.h"
#include "rules/Missions.h"
#include "rules/Prices.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"

using namespace testing;
using namespace Table;

namespace {

struct RulesTest : Test {
  void add(const char* property, const std::string& rows) {
    // AddParams is expected to answer with an empty text. A failed ASSERT leaves only this
    // function, so the test itself would go on.
    ASSERT_EQ(tables.Find(property)->AddParams("[" + rows + "]"), "") << property;
  }
  gdTable tables;
};

TEST_F(RulesTest, Feeding) {
  const M_ItemRow item{.growth_type = 2, .param = 333};
  // Food that suits the unit gives a fifth more: 333 * 1.2 = 399.6, of which 399 count. Type 2
  // suits attribute 2 but not 1, type 5 suits attribute 1 as well, and type 4 does not suit 4.
  const struct {
    std::uint8_t growth_type, atk_attr;
    std::uint32_t exp;
  } tastes[] = {{2, 2, 399}, {2, 1, 333}, {5, 1, 399}, {4, 4, 333}};
  for (const auto& one : tastes) {
    M_ItemRow food = item;
    food.growth_type = one.growth_type;
    EXPECT_EQ(rules::materialExp(food, 1, M_UnitRow{.atk_attr = one.atk_attr}), one.exp);
  }
  auto price = [](int lv, std::uint8_t rarity, std::uint32_t num) {
    return rules::feedingPrice({.rarity = rarity, .lv_max = 40, .awake_max = 2, .inc_lv_awake = 5}, lv, num);
  };
  // That is 300, 2800 and 800 for one item. Level 50 equals 40 + 2 * 5, the cap with both
  // awakenings.
  EXPECT_EQ(price(1, 3, 4), 1200u);
  EXPECT_EQ(price(50, 5, 2), 5600u);
  EXPECT_EQ(price(25, 4, 1), 800u);
}

TEST_F(RulesTest, EquipmentGrowsInWhatItHas) {
  add("Equip", R"({"equip_id":5,"atk":10,"lv_equip_type":1})");
  add("LvEquipParam",
      R"({"lv_equip_param_id":1,"lv_equip_type":1,"lv_lower":1,"lv_upper":2,"inc_atk":3,"inc_def":3},
                         {"lv_equip_param_id":2,"lv_equip_type":1,"lv_lower":3,"lv_upper":9,"inc_atk":4})");
  // The row is chosen by the level reached: level 2 adds 3, levels 3 and 4 add 4 each, which makes
  // 21. Defence stays 0 in spite of inc_def, as the piece has none of its own.
  const auto piece = rules::newEquipment(tables, 5, 4);
  EXPECT_EQ(piece.atk, 10u + 3 + 4 + 4);
  EXPECT_EQ(piece.def, 0u);
}

TEST_F(RulesTest, APieceGivenAtALevelGoesOnFromThereToItsCap) {
  add("Equip", R"({"equip_id":5,"atk":10,"inc_spd":-4,"lv_max":3,"lv_equip_type":1})");
  add("LvEquipParam",
      R"({"lv_equip_param_id":1,"lv_equip_type":1,"lv_lower":1,"lv_upper":9,"inc_atk":3,"inc_spd":1})");
  add("Lv",
      R"({"lv_id":902,"lv_type":16,"lv":2,"total_exp":100},{"lv_id":903,"lv_type":16,"lv":3,"total_exp":250},
               {"lv_id":904,"lv_type":16,"lv":4,"total_exp":400})");
  // At level 2 the piece starts with that level's 100 experience, so 149 more end at 249, one
  // short of level 3.
  auto piece = rules::newEquipment(tables, 5, 2);
  rules::addExp(tables, piece, 149);
  EXPECT_EQ(std::pair(+piece.lv, piece.exp), std::pair(2, 249u));
  // The cap of 3 comes from the piece, as the table has a level 4 at 400. Experience stops at 250,
  // attack is 10 + 3 + 3, and the negative speed stays as it is despite inc_spd.
  rules::addExp(tables, piece, 9000);
  EXPECT_EQ(std::tuple(+piece.lv, piece.exp, piece.atk, piece.inc_spd), std::tuple(3, 250u, 16u, -4));
}

TEST_F(RulesTest, APieceGainsMoreFromWhatSuitsIt) {
  // Types 0 and 3 gain a fifth more from their own growth type, but 4 doesn't. The fraction is
  // dropped after the number is multiplied in: five items give 35 * 1.2 = 42, where 8 each would
  // make 40.
  const struct {
    std::uint8_t piece, item;
    std::uint32_t num, exp;
  } cases[] = {{0, 0, 1, 8}, {0, 0, 2, 16}, {3, 3, 5, 42}, {0, 2, 5, 35}, {4, 4, 5, 35}, {1, 5, 5, 35}};
  for (const auto& [type, growth_type, num, exp] : cases) {
    Table::M_ItemRow item;
    item.growth_type = growth_type, item.param = 7;
    EXPECT_EQ(rules::materialExp(item, num, Table::M_EquipRow{.type = type}), exp) << +type << " " << num;
  }
  EXPECT_EQ(rules::feedingPrice(Table::M_EquipRow{.rarity = 3}, 10, 4), 6000u);
}

TEST_F(RulesTest, TheMapOpensStepByStep) {
  const std::string open = R"("disp_op_date":"2020-01-01 00:00:00","disp_ed_date":"2030-01-01 00:00:00",)";
  add("MissionArea", "{" + open + R"("mission_area_id":1},{)" + open + R"("mission_area_id":2})");
  add("MissionAreaCondition",
      R"({"mission_area_condition_id":1,"mission_area_id":2,"condition_identification":1,
                                  "condition_type":1,"condition_value":1},
                                 {"mission_area_condition_id":2,"mission_area_id":2,"condition_identification":2,
                                  "condition_type":4,"condition_value":10})");
  add("MissionStage", "{" + open +
                          R"("mission_stage_id":2,"mission_area_id":1,"stage_num":2,"last_stage_flag":1},
                       {)" +
                          open + R"("mission_stage_id":1,"mission_area_id":1,"stage_num":1})");
  add("Mission", "{" + open + R"("mission_id":1,"mission_stage_id":1,"mission_num":1,"last_mission_flag":1},
                  {)" +
                     open + R"("mission_id":2,"mission_stage_id":2,"mission_num":1,"last_mission_flag":1})");

  std::map<std::pair<int, int>, bsNetResCommonMission> played;
  rules::MissionMap map{tables,
                        [&](std::uint16_t id, std::uint8_t difficulty) {
                          const auto at = played.find({id, difficulty});
                          return at == played.end() ? nullptr : &at->second;
                        },
                        9, DateTime::of(2026, 1, 1)};
  // What is open after so many cleared missions: the second stage, the first mission on the hard way, area 2.
  const bool after[][3] = {{false, false, false}, {true, true, false}, {true, true, true}};
  for (int cleared = 0; cleared < 3; ++cleared) {
    // The first pass clears nothing; the next ones add mission 1, then mission 2, both on
    // difficulty 1.
    if (cleared) played[{cleared, 1}] = {.clear_status = 2};
    EXPECT_EQ(map.isOpen(*tables.MissionStage.Item(2)), after[cleared][0]) << cleared;
    EXPECT_EQ(map.isOpen(*tables.Mission.Item(1), 2), after[cleared][1]) << cleared;
    EXPECT_EQ(map.isOpen(*tables.MissionArea.Item(2)), after[cleared][2]) << cleared;
  }
  map.player_rank = 10;
  EXPECT_FALSE(map.isOpen(*tables.MissionArea.Item(2))) << "it disappears at this rank";
  map.now = DateTime::of(2031, 1, 1);
  EXPECT_FALSE(map.isOpen(*tables.Mission.Item(1)));
}

TEST_F(RulesTest, WhoMayJoin) {
  using Join = eM_MissionJoinConditionsJoinType;
  using Judge = eM_MissionJoinConditionsJudgeType;
  // The last numbers add up to 15 + 15 + 31 = 61, so a cost of at most 60 fails and 61 holds. The
  // 500 passed below is not less than 500, and a judge or type of 0 makes the condition fail.
  const rules::Member party[] = {{1201, 0, 3, 1, 15}, {7, 1, 4, 1, 15}, {8, 1, 4, 2, 31}};
  const struct {
    std::uint8_t type, judge;
    std::uint32_t value;
    bool holds;
  } cases[] = {{Join::eUnitID, Judge::eExclusion, 1201, false},
               {Join::eUnitID, Judge::eInclude, 1201, true},
               {Join::eUnitID, Judge::eInclude, 9, false},
               {Join::eRare, Judge::eGreaterEqual, 3, true},
               {Join::eAtkAttr, Judge::eOnly, 1, false},
               {Join::ePartyCost, Judge::eLessEqual, 60, false},
               {Join::ePartyCost, Judge::eLessEqual, 61, true},
               {Join::eSupporterNum, Judge::eGreater, 0, true},
               {Join::eBtlPow, Judge::eLess, 500, false},
               {Join::eBtlPow, 0, 500, false},
               {0, Judge::eEqual, 0, false}};
  for (const auto& one : cases)
    EXPECT_EQ(rules::holds({.join_condition_type = one.type,
                            .join_condition_judge_type = one.judge,
                            .judge_value = one.value},
                           party, 500),
              one.holds)
        << int{one.type} << " " << int{one.judge} << " " << one.value;
}

TEST_F(RulesTest, MoreStaminaPaysMore) {
  add("MissionWave", R"({"mission_wave_id":1,"get_player_exp":100,"get_dovin":101,"get_friendly":7})");
  const std::uint32_t thrice[] = {1, 1, 1}, once[] = {1};
  // A wave named three times pays three times, and a factor of 2 pays half as much again: 300 *
  // 1.5 = 450. Below, 101 * 1.5 = 151.5 counts as 151.
  EXPECT_EQ(rules::missionGains(tables, thrice, 2, nullptr).player_exp, 450u);
  const M_MissionStageCampaignRow campaign{.cost_cut = 3, .get_friendly_add = 2};
  const auto gains = rules::missionGains(tables, once, 2, &campaign);
  EXPECT_EQ(gains.dovin, 151u);
  EXPECT_EQ(gains.friendly, 14u);
  EXPECT_EQ(rules::staminaCost(13, 2, &campaign), 8u);
}

TEST(StepPrices, HoldOrRepeatAfterTheLast) {
  const rules::PriceSteps three{{1, 100}, {2, 150}, {3, 200}}, gap{{1, 100}, {3, 300}};
  // Type 1 starts over after the last step: with 2 bought, three more cost 200 + 100 + 150 = 450.
  // Types 0 and 2 stay at the last, 3 * 200 = 600. In `gap` step 2 has no price and costs nothing,
  // and without steps the next one is 0. The last case goes beyond 32 bits in bought plus count as
  // well as in the total.
  const struct {
    rules::PriceSteps steps;
    std::uint8_t price_type;
    std::uint32_t bought, count;
    std::uint64_t total;
    int next;
  } cases[] = {{three, 1, 2, 3, 450, 3}, {three, 0, 2, 3, 600, 3},
               {three, 1, 3, 1, 100, 1}, {three, 1, 4, 7, 1050, 2},
               {three, 2, 7, 1, 200, 3}, {three, 0, 0, 0, 0, 1},
               {gap, 0, 0, 2, 100, 1},   {gap, 0, 1, 1, 0, 2},
               {{}, 1, 5, 3, 0, 0},      {{{1, 65'535}}, 0, 0xffff'ffff, 100'000, 6'553'500'000, 1}};
  for (const auto& one : cases) {
    SCOPED_TRACE(&one - cases);
    EXPECT_EQ(rules::stepPrice(one.steps, one.price_type, one.bought, one.count), one.total);
    EXPECT_EQ(rules::nextStep(one.steps, one.price_type, one.bought), one.next);
  }
}

}  // namespace
