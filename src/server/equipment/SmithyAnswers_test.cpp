/*
 * Sends growth, craft and sale requests to a test server and compares the replies and the player's
 * belongings with worked numbers. The fixture sets up its own tables and gives one player the
 * pieces, plans, items and money that the cases need, each amount chosen so that a refused case
 * fails for one particular reason. The tests share no state, as the fixture is built anew for
 * each.
 */
#include "protocol/Equip.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;

namespace {

struct SmithyAnswers : ServerTest {
  // Plan 1 takes two of piece 9 with an item between them, plan 2 nothing, plan 3 a weapon like the worn one.
  // Plan 4 makes an item, 5 is too dear, 6 takes more than there is, and 7 isn't owned.
  SmithyAnswers() {
    tables = [](gdTable& all) {
      TestWorld::fill(all);
      const auto add = [&](const char* table, const char* rows) {
        ASSERT_EQ(all.Find(table)->AddParams(rows), "");
      };
      add("Equip", R"([{"equip_id":20,"rarity":2,"lv_max":3,"atk":10,"lv_equip_type":1}])");
      add("LvEquipParam", R"([{"lv_equip_param_id":1,"lv_equip_type":1,"lv_upper":9,"inc_atk":3}])");
      add("Lv",
          R"([{"lv_id":902,"lv_type":16,"lv":2,"total_exp":100},{"lv_id":903,"lv_type":16,"lv":3,"total_exp":250}])");
      add("Item",
          R"([{"item_id":151,"category":10,"param":50},{"item_id":152,"category":10,"growth_type":1,"param":50}])");
      add("Code",
          R"([{"code_id":1,"gene_type":2,"gene_id":20,"cost":100,"mate_type1":2,"mate_id1":9,"mate_num1":1,
                       "mate_type2":1,"mate_id2":101,"mate_num2":2,"mate_type4":2,"mate_id4":9,"mate_num4":1},
                      {"code_id":2,"gene_type":2,"gene_id":20,"cost":10},
                      {"code_id":3,"gene_type":2,"gene_id":20,"mate_type1":2,"mate_id1":2,"mate_num1":1},
                      {"code_id":4,"gene_type":1,"gene_id":20},{"code_id":5,"gene_type":2,"gene_id":20,"cost":99999},
                      {"code_id":6,"gene_type":2,"gene_id":20,"mate_type1":1,"mate_id1":101,"mate_num1":6},
                      {"code_id":7,"gene_type":2,"gene_id":20}])");
    };
    // A single outcome takes chance out of the expected values: growth always yields 110 percent.
    content.set(R"({"growth":[{"percent":110}]})");
    restart();
    enter("A");
    change([&](server::Call& call) {
      call.player.u_status.equip_max = 9;
      // Enough for the ordinary cases, but not for plan 5, nor for feeding the sword 111 items at
      // once.
      call.player.u_status.dovin = 11'000;
      const auto piece = [&](std::uint32_t id, std::uint16_t lv = 1) {
        // The number is read from the back of the list, so this relies on give appending the new
        // piece.
        give(call, {.type = 5, .value = id, .num = 1, .param_lv = static_cast<std::uint8_t>(lv)});
        return call.player.u_equip.back().equip_no;
      };
      worn = call.player.u_avatar[0].equip1;
      // The favourite has to be made last, because the next line marks whatever stands at the
      // back.
      a = piece(9), b = piece(9), sword = piece(20), capped = piece(20, 3), favourite = piece(9);
      call.player.u_equip.back().is_favorite = true;
      // It stops at 6 so that plan 7 exists without being owned.
      for (std::uint32_t plan = 1; plan <= 6; ++plan) give(call, {.type = 7, .value = plan, .num = 3});
      // More than 100, so that a request for 100 of them fails by the limit for one entry and not
      // for lack of items. Of item 152 there are only 20, and a case below asks for 21.
      give(call, {.type = 6, .value = 151, .num = 120});
      give(call, {.type = 6, .value = 152, .num = 20});
    });
  }
  static std::pair<const char*, std::string> growth(EquipGrowthRequestBody sent) {
    return {"equip/growth", toJson(sent)};
  }
  static std::pair<const char*, std::string> craft(EquipCreateRequestBody sent) {
    return {"equip/create", toJson(sent)};
  }
  static std::pair<const char*, std::string> sale(EquipSaleRequestBody sent) {
    return {"equip/sale", toJson(sent)};
  }
  // All that a smithy request may change, as one text, so that a single comparison shows any
  // difference.
  std::string belongings() {
    const auto all = player();
    return toJson(all.u_equip) + toJson(all.u_item) + toJson(all.u_code) +
           std::to_string(all.u_status->dovin);
  }
  std::uint64_t worn = 0, a = 0, b = 0, sword = 0, capped = 0, favourite = 0;
};

TEST_F(SmithyAnswers, WhatNoScreenSendsChangesNothing) {
  // Taken once before the loop, so a change made by one case would show in all the later ones too.
  const std::string before = belongings();
  // Some cases fail only after something has been spent, and so show that this is undone. In the
  // one with 99 and 12 items, the first entry costs 9,900 at 100 each, and the remaining 1,100
  // can't pay the 1,200 for the second.
  for (const auto& [path, sent] : {growth({sword}),
                                   growth({999, {{151, 1}}}),
                                   growth({capped, {{151, 1}}}),
                                   growth({sword, {{151, 0}}}),
                                   growth({sword, {{151, 100}}}),
                                   growth({sword, {{151, 50}, {151, 50}}}),
                                   growth({sword, {{152, 21}}}),
                                   growth({sword, {{151, 1}, {101, 1}}}),
                                   growth({sword, {{151, 99}, {152, 12}}}),
                                   craft({1}),
                                   craft({1, {a}}),
                                   craft({1, {a, a}}),
                                   craft({1, {a, favourite}}),
                                   craft({1, {a, sword}}),
                                   craft({1, {a, 999}}),
                                   craft({2, {a}}),
                                   craft({3, {worn}}),
                                   craft({4}),
                                   craft({5}),
                                   craft({6}),
                                   craft({7}),
                                   craft({99}),
                                   sale({}),
                                   sale({{a, a}}),
                                   sale({{a, favourite}}),
                                   sale({{a, worn}})}) {
    EXPECT_EQ(post(path, sent).status, SC_BadRequest) << path << sent;
    EXPECT_EQ(belongings(), before) << path << sent;
  }
}

TEST_F(SmithyAnswers, EachGrowthIsPaidAtTheLevelBeforeIt) {
  const EquipGrowthRequestBody sent{sword, {{151, 2}, {152, 1}}};
  const auto first = send<EquipGrowthResultProtocol>("equip/growth", sent);
  // The three items are worth 170 together, and 170 * 110 / 100 is 187.
  EXPECT_EQ(first.u_equip->at(0).exp, 187u);
  // At 187 the sword has passed the 100 for level 2 but not the 250 for level 3, so one inc_atk of
  // 3 is added to its base of 10.
  EXPECT_EQ(first.u_equip->at(0).atk, 13u);
  EXPECT_EQ(first.u_status->dovin, 11'000u - 300);
  const auto second = send<EquipGrowthResultProtocol>("equip/growth", sent);
  // Another 187 would make 374, but lv_max is 3 and its total_exp is 250.
  EXPECT_EQ(second.u_equip->at(0).exp, 250u) << "the cap";
  // The same items cost 600 now, twice as much, since the sword is at level 2.
  EXPECT_EQ(second.u_status->dovin, 11'000u - 300 - 600);
}

TEST_F(SmithyAnswers, WhatIsOwnedGetsTheValuesOfNewerTables) {
  // The stored atk of 999 fits no table. After the restart it must be 13, from the base of 10 and
  // 3 for level 2, while the level, the exp and the favourite mark stay.
  bsNetResCommonEquipment piece{
      .equip_no = sword, .equip_id = 20, .lv = 2, .exp = 170, .atk = 999, .is_favorite = true};
  change([&](server::Call& call) { server::owned(call.player.u_equip, sword) = piece; });
  restart();
  piece.atk = 13;
  change([&](server::Call& call) {
    EXPECT_EQ(toJson(server::owned(call.player.u_equip, sword)), toJson(piece));
  });
}

TEST_F(SmithyAnswers, EachCraftUsesUpWhatItNeeds) {
  // The pieces are sent as b, a to show that either may fill either place, as both are of the same
  // kind, and that the reply keeps the order sent.
  const auto made = send<EquipCreateResultProtocol>("equip/create", EquipCreateRequestBody{1, {b, a}});
  EXPECT_THAT(*made.delete_list, ElementsAre(b, a));
  EXPECT_EQ(made.u_equip->at(0).equip_id, 20);
  EXPECT_EQ(made.u_item->at(0).num, 3u);
  EXPECT_EQ(made.u_code->at(0).num, 2u);
  // Plan 1 costs 100 of the 11,000. Each craft of plan 2 below takes 10 more.
  EXPECT_EQ(made.u_status->dovin, 10'900u);
  for (const unsigned dovin : {10'890u, 10'880u})
    EXPECT_EQ(send<EquipCreateResultProtocol>("equip/create", EquipCreateRequestBody{2}).u_status->dovin,
              dovin);
  // The first craft takes two pieces and gives one, and the other two give one each, so there is
  // one more than the 7 at the start.
  EXPECT_EQ(player().u_equip->size(), 8u);
}

TEST_F(SmithyAnswers, AFullBagHasRoomForWhatIsMadeOfItsPieces) {
  // The limit is set to the number of pieces owned, so there is no room left.
  change([](server::Call& call) { call.player.u_status.equip_max = call.player.u_equip.size(); });
  const std::string before = belongings();
  // Plan 2 uses up no piece and so frees no place. The plan and the money spent before the refusal
  // must come back.
  EXPECT_EQ(post("equip/create", craft({2}).second).status, SC_ExceedEquipLimit);
  EXPECT_EQ(belongings(), before);
  // Plan 1 removes two pieces before the new one is given, so it fits even in a full bag.
  EXPECT_EQ(post("equip/create", craft({1, {a, b}}).second).status, SC_OK);
}

}  // namespace
