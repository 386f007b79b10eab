/*
 * Tests the answers to chip requests by posting them to a test server and looking at the player's
 * chips, blocks and dovin afterwards. The fixture gives player A the blocks and chips that the
 * tests share, and keeps the chips' numbers in the order of giving. Refused requests are held
 * against a text of all belongings. The last test changes the tables instead and expects the
 * stored numbers of blocks and chips to follow.
 */
#include "protocol/Avatar.h"
#include "protocol/Inchip.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;

namespace {

struct ChipAnswers : ServerTest {
  // Block 101 has two slots of type 1 and a locked one of type 2, block 102 one of type 1.
  ChipAnswers() {
    enter("A");
    change([&](server::Call& call) {
      // Room for the 24 chips given below.
      call.player.u_status.inchip_max = 30;
      give(call, {.type = 2, .value = 102, .num = 1});
      give(call, {.type = 3, .value = 101, .num = 15});
      give(call, {.type = 3, .value = 102, .num = 9});
      // chip[0] to chip[14] are of kind 101, chip[15] to chip[23] of kind 102. The tests pick
      // chips by these positions.
      for (const auto& one : call.player.u_inchip) chip.push_back(one.inchip_no);
    });
  }
  int edit(const SkillblockEditRequestBody& sent) { return post("skillblock/edit", toJson(sent)).status; }
  // One text of all that a chip request may change, so that a single comparison shows whether
  // anything did.
  std::string belongings() {
    const auto all = player();
    return toJson(all.u_inchip) + toJson(all.u_skill_block) + std::to_string(all.u_status->dovin);
  }
  std::vector<std::uint64_t> chip;
};

TEST_F(ChipAnswers, AChipLeavesTheSlotThatHeldIt) {
  // The second request swaps the two chips and the third moves chip[1] to block 102, which leaves
  // block 101 with an empty slot 1 and chip[0] in slot 2. The fourth repeats the third: the seat
  // that is cleared is then the one about to be filled, and the chip must still be there.
  EXPECT_EQ(edit({101, chip[0], chip[1]}), SC_OK);
  EXPECT_EQ(edit({101, chip[1], chip[0]}), SC_OK);
  EXPECT_EQ(edit({102, chip[1]}), SC_OK);
  EXPECT_EQ(edit({102, chip[1]}), SC_OK);
  const auto blocks = *player().u_skill_block;
  EXPECT_THAT((std::array{blocks[0].slot1, blocks[0].slot2, blocks[1].slot1}),
              ElementsAre(0, chip[0], chip[1]));
}

TEST_F(ChipAnswers, WhatNoScreenSendsChangesNothing) {
  const auto seated = chip[0], favourite = chip[1], capped = chip[2], a = chip[3], b = chip[4];
  edit({102, seated});
  post("inchip/favorite", toJson(InchiFavoriteRequestBody{favourite, 1}));
  // 1100 dovin is there so that the eleven materials further down, chip[4] to chip[14], are
  // refused for their number and not for their price. Level 3 is the highest for the capped chip.
  change([&](server::Call& call) {
    server::owned(call.player.u_inchip, capped).lv = 3;
    call.player.u_status.dovin = 1100;
  });
  const auto growth = [](std::uint64_t target, std::vector<std::uint64_t> materials) {
    return std::pair("inchip/growth", toJson(InchipGrowthRequestBody{target, materials}));
  };
  const auto sale = [](std::vector<std::uint64_t> chips) {
    return std::pair("inchip/sale", toJson(InchipSaleRequestBody{chips}));
  };
  const auto slots = [](SkillblockEditRequestBody sent) {
    return std::pair("skillblock/edit", toJson(sent));
  };
  const std::string before = belongings();
  // Some of these fail only after a part is done: growth(a, {b, seated}) has already taken b when
  // it meets the seated chip, and the edit with seated and chip[15] has already moved the first
  // when the second doesn't fit. Equal belongings show that such a part is undone as well.
  for (const auto& [path, sent] : {slots({103, a}),
                                   slots({101, 999}),
                                   slots({101, a, a}),
                                   slots({101, seated, chip[15]}),
                                   slots({101, 0, 0, chip[15]}),
                                   slots({101, 0, 0, 0, a}),
                                   growth(a, {}),
                                   growth(a, {a}),
                                   growth(a, {b, b}),
                                   growth(a, {b, seated}),
                                   growth(a, {favourite}),
                                   growth(a, {999}),
                                   growth(999, {a}),
                                   growth(capped, {a}),
                                   growth(a, {chip.begin() + 4, chip.begin() + 15}),
                                   sale({}),
                                   sale({a, a}),
                                   sale({chip.begin() + 3, chip.begin() + 24}),
                                   sale({a, seated}),
                                   sale({favourite}),
                                   std::pair("inchip/favorite", toJson(InchiFavoriteRequestBody{999, 1}))}) {
    EXPECT_EQ(post(path, sent).status, SC_BadRequest) << path << sent;
    EXPECT_EQ(belongings(), before) << path << sent;
  }
  // One material costs more than 99, so this growth is refused for its price alone.
  change([](server::Call& call) { call.player.u_status.dovin = 99; });
  EXPECT_EQ(post("inchip/growth", growth(a, {b}).second).status, SC_BadRequest) << "too dear";
  // chip[3] to chip[22] are twenty chips, the most that one sale takes; the list refused above had
  // one more.
  EXPECT_EQ(post("inchip/sale", sale({chip.begin() + 3, chip.begin() + 23}).second).status, SC_OK)
      << "twenty";
}

TEST_F(ChipAnswers, AGrowthOrASaleTakesItsChips) {
  const auto grown =
      send<InchipGrowthResultProtocol>("inchip/growth", InchipGrowthRequestBody{chip[0], {chip[1]}});
  EXPECT_THAT(*grown.delete_list, ElementsAre(chip[1]));
  EXPECT_EQ(grown.u_inchip->at(0).exp, 101u);
  EXPECT_EQ(grown.u_inchip->at(0).lv, 2);
  EXPECT_EQ(grown.u_status->dovin, 900u);
  const auto sold = send<InchipSaleResultProtocol>("inchip/sale", InchipSaleRequestBody{{chip[2], chip[3]}});
  EXPECT_THAT(*sold.delete_list, ElementsAre(chip[2], chip[3]));
  // The two chips bring 15 dovin each: 900 + 30.
  EXPECT_EQ(sold.u_status->dovin, 930u);
  // Of 24 chips one was eaten and two were sold.
  EXPECT_EQ(player().u_inchip->size(), 21u);
}

TEST_F(ChipAnswers, WhoNeverLogsInGetsTheNumbersOfNewerTablesToo) {
  // Name, level, experience and slots are the player's own and must survive. The 999s and 9s stand
  // for numbers of older tables and must be replaced.
  bsNetResCommonSkillBlock block{.skillblock_id = 101,
                                 .name = "とっておき",
                                 .lv = 3,
                                 .lv_max = 15,
                                 .exp = 70,
                                 .awake_cnt = 1,
                                 .btl_power = 999,
                                 .turn = 999,
                                 .need_mop = 9,
                                 .use_cnt = 9,
                                 .release_slot = 2,
                                 .slot1 = chip[0]};
  bsNetResCommonInchip its{
      .inchip_no = chip[0], .inchip_id = 101, .get_rank = 4, .lv = 2, .exp = 30, .turn = 999, .in_date = now};
  change([&](server::Call& call) {
    server::owned(call.player.u_skill_block, 101) = block;
    server::owned(call.player.u_inchip, chip[0]) = its;
    call.player.u_status.player_rank = 1, call.player.u_status.p_skillblock_max = 0;
  });
  // Captures block and its by reference, so each call compares with what they hold by then.
  const auto expectBoth = [&] {
    change([&](server::Call& call) {
      EXPECT_EQ(toJson(server::owned(call.player.u_skill_block, 101)), toJson(block));
      EXPECT_EQ(toJson(server::owned(call.player.u_inchip, chip[0])), toJson(its));
      EXPECT_GT(call.player.u_status.p_skillblock_max, 0) << "as many as the rank allows";
    });
  };

  // Takes effect with the restart below, which fills the tables anew.
  tables = [](gdTable& all) {
    TestWorld::fill(all);
    // Pairs the name m_inchip, under which rows are published below, with the table Inchip.
    all.Find("MasterInfo")->AddParams(R"([{"key":1,"server_name":"m_inchip","field_name":"Inchip"}])");
    all.Find("SkillBlock")->AddParams(R"([
      {"skillblock_id":101,"btl_power":100,"turn":300,"need_mop":20,"limit_use_cnt":4}])");
    all.Find("Inchip")->AddParams(R"([{"inchip_id":101,"btl_power":20,"turn":40,"need_mop":1}])");
    all.Find("LvParamSkillBlock")
        ->AddParams(R"([{"lv_param_skillblock_id":1,"lv_upper":9,"inc_btl_pow":4,"turn":15,"need_mop":2}])");
  };
  restart();
  // Level 3 is two steps above the first: 100 + 2 * 4 = 108, 300 - 2 * 15 = 270 and 20 - 2 * 2 =
  // 16. The uses come straight from limit_use_cnt.
  block.btl_power = 108, block.turn = 270, block.need_mop = 16, block.use_cnt = 4;
  // Level 2 is one step: 20 + 4 = 24 and 40 - 15 = 25. 1 - 2 would be below zero, so need_mop
  // stays at 0.
  its.btl_power = 24, its.turn = 25, its.need_mop = 0;
  expectBoth();

  // Published rows must reach the stored chip without a restart: 30 - 15 = 15 and 5 - 2 = 3, while
  // the power stays 24.
  world->publish(now, R"({"m_inchip":[{"inchip_id":101,"btl_power":20,"turn":30,"need_mop":5}]})");
  its.turn = 15, its.need_mop = 3;
  expectBoth();
}

}  // namespace
