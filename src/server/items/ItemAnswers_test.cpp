/*
 * Tests the use of items, the recovery of battle points and the history of gifts against a running
 * server. The fixture adds its own items and recovery steps to the tables, restarts the server so
 * that they apply, and then prepares player A. `change` alters the player directly, while the
 * requests show what a client would see.
 */
#include "protocol/Box.h"
#include "protocol/Inventory.h"
#include "server/BattlePoints.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using server::Call;

namespace {

// Two each of the items 5, 6, 7 and 9, which are of that category, and of 10, whose time is over.
struct ItemServerTest : ServerTest {
  ItemServerTest() {
    tables = [](gdTable& all) {
      TestWorld::fill(all);
      all.Find("Item")->AddParams(
          R"([{"item_id":5,"category":5,"param":30},{"item_id":6,"category":6,"param":5},
          {"item_id":7,"category":7,"param":5},{"item_id":9,"category":9,"param":3},
          {"item_id":10,"category":5,"param":30,"use_ed_date":"2026-01-02 00:00:00"}])");
      // The step is chosen by the point to be gained: points 1 and 2 take 100 seconds each, 3 and
      // above take 1000.
      all.Find("BpRecoveryStep")->AddParams(R"([
          {"bp_recovery_step_id":1,"bp_recovery_step_grp_id":1,"bp_lower":0,"bp_upper":2,"recovery_time":100},
          {"bp_recovery_step_id":2,"bp_recovery_step_grp_id":1,"bp_lower":3,"bp_upper":9,"recovery_time":1000}])");
    };
    restart();
    enter("A");
    change([](Call& call) {
      for (const std::uint32_t id : {5, 6, 7, 9, 10}) give(call, {.type = 6, .value = id, .num = 2});
      auto& status = call.player.u_status;
      status.bp = status.max_bp = 4, status.bp_recovery_step_grp_id = 1;
    });
  }
  int use(std::uint16_t item_id) { return post("item/use", toJson(ItemUseRequestBody{item_id})).status; }
  std::uint32_t held(std::uint16_t item_id) {
    auto items = *player().u_item;
    return server::owned(items, item_id).num;
  }
};

}  // namespace

TEST_F(ItemServerTest, ItemsCountUpToTheLimitAndThenStay) {
  change([](Call& call) {
    auto& status = call.player.u_status;
    // Leaves room for one point of stamina and one battle point, overflow included. The items are
    // worth 30 and 3, so all but one point of each is cut off.
    status.stamina_over = 998 - status.stamina, status.bp_over = 98 - status.bp;
    status.equip_max = 499, status.inchip_max = 495;
  });
  for (const std::uint16_t id : {5, 6, 7, 9}) {
    EXPECT_EQ(use(id), SC_OK) << id;
    EXPECT_EQ(use(id), SC_ExceedItemLimit) << id;
    // The first use took one of the two, and the refused one took nothing.
    EXPECT_EQ(held(id), 1u) << id;
  }
  const auto status = *player().u_status;
  // 30 + 969 = 999 is full stamina, and 4 + 95 = 99 below is the same for battle points. The gain
  // went to the overflow part.
  EXPECT_EQ(std::pair(status.stamina, status.stamina_over), std::pair(30u, std::uint16_t{969}));
  EXPECT_EQ(std::pair(status.bp, status.bp_over), std::pair(4u, std::uint16_t{95}));
  EXPECT_EQ(status.equip_max, 500);
  EXPECT_EQ(status.inchip_max, 500);
}

TEST_F(ItemServerTest, OtherItemsAreRefused) {
  // Item 101 is in the bag, 10 is past its last day of use, and 77 isn't among the items the
  // fixture adds.
  for (const std::uint16_t id : {101, 10, 77}) EXPECT_EQ(use(id), SC_BadRequest) << id;
  EXPECT_EQ(held(101), 5u);
  // Two are held, so the third use fails for want of an item.
  for (const int status : {SC_OK, SC_OK, SC_BadRequest}) EXPECT_EQ(use(6), status);
}

TEST_F(ItemServerTest, BattlePointsComeBackStepByStep) {
  const auto after = [&](int seconds) {
    now = now + TimeSpan::seconds(seconds);
    const auto status = *player().u_status;
    return std::array<std::uint32_t, 2>{status.bp + status.bp_over, status.bp_next_recovery_time};
  };
  using testing::ElementsAre;
  change([](Call& call) {
    EXPECT_FALSE(spendBp(call, 5));
    EXPECT_TRUE(spendBp(call, 4));
  });
  // All four points are missing: 2 * 100 + 2 * 1000 = 2200 seconds until the last one.
  EXPECT_EQ(player().u_status->bp_recovery_date, now + TimeSpan::seconds(2200));
  EXPECT_THAT(after(99), ElementsAre(0, 1));
  // 250 seconds have passed in all. Two points took 200, and 50 of the third's 1000 are gone.
  EXPECT_THAT(after(151), ElementsAre(2, 950));
  change([](Call& call) { spendBp(call, 1); });
  EXPECT_THAT(after(0), ElementsAre(1, 950)) << "the point on its way comes when it was due";
  // The point on its way arrives after 950 seconds, and the 50 left over count towards the next.
  EXPECT_THAT(after(1000), ElementsAre(2, 950));
  EXPECT_THAT(after(-3000), ElementsAre(2, 950)) << "a clock that is set back costs nothing";
  use(9);
  // 2 + 3 = 5 is above the maximum of 4, so no recovery is running.
  EXPECT_THAT(after(10), ElementsAre(5, 0));
  change([](Call& call) { spendBp(call, 2); });
  // Recovery began anew when spending brought the points below the maximum: 1000 - 400 = 600.
  EXPECT_THAT(after(400), ElementsAre(3, 600));
  EXPECT_THAT(after(9000), ElementsAre(4, 0));
}

TEST_F(ItemServerTest, TheHistoryHasTheLastTwentyGiftsOnce) {
  change([](Call& call) {
    // Qualified, because the fixture has a `post` of its own that sends requests.
    for (std::uint32_t num = 1; num <= 205; ++num) server::post(call, {.type = 10, .num = num}, "");
  });
  // Starts with a number that no gift has; below, each real one is added twice. Only the 205 gifts
  // themselves may be reported as received.
  BoxGetRequestBody request{0, {987'654}};
  const auto box = *send<BoxListResultProtocol>("box/list", BoxListRequestBody{}).u_box;
  for (const auto& gift : box)
    if (gift.type == 10) request.box_no_list.insert(request.box_no_list.end(), 2, gift.box_no);
  const auto received = [&] {
    return send<BoxGetResultProtocol>("box/get", request).get_box_no_list->size();
  };
  EXPECT_EQ(received(), 205u);

  const auto history = *send<BoxHistoryResultProtocol>("box/history", BoxHistoryRequestBody{}).u_box_history;
  ASSERT_EQ(history.size(), 20u);
  // The newest comes first, and 205 - 19 = 186 is the last of twenty.
  EXPECT_EQ(std::pair(history.front().num, history.back().num), std::pair(205u, 186u));
  EXPECT_EQ(received(), 0u);
  // The sum of 1 to 205 shows that each gift was paid out exactly once, despite doubled numbers
  // and a repeated request.
  EXPECT_EQ(player().u_status->rovar_coin, 205u * 206 / 2);
}
