/*
 * Plays errands through requests to a test server and checks what is paid, refused and counted.
 * The fixture fills the tables with four errands and lets one player in; start(), collect() and
 * poll() then post for that player, whose state carries over from one call to the next within a
 * test. Time passes when a test sets now. The last test sends no requests and puts its own rows
 * straight to greatSuccessWeight().
 */
#include "server/errands/ErrandAnswers.h"

#include "protocol/Account.h"
#include "protocol/Home.h"
#include "protocol/Request.h"
#include "server/Server_test.h"
#include "tables/rows/M_RequestSuccess.h"

using namespace eStatusCodeTable;
using namespace testing;

namespace {

// Errand 1 takes an hour and goes very well for companion 2 half of the time, errand 2 is over, errand 3 is
// still to come, and errand 4 always goes very well.
struct Errands : ServerTest {
  Errands() {
    tables = [](gdTable& all) {
      TestWorld::fill(all);
      all.Find("Request")->AddParams(R"([
        {"request_id":1,"need_second":3600,"success_weight":50,"great_success_condition_grp_id":1,
         "reward_grp_id":1,"get_exp":100},
        {"request_id":2,"ed_date":"2026-01-01 00:00:00"},{"request_id":3,"op_date":"2027-01-01 00:00:00"},
        {"request_id":4,"great_success_weight":1,"reward_grp_id":1}])");
      // Errand 1 has no great weight of its own. Companion 2 meets this condition and brings 50
      // against a success_weight of 50, which makes half; companion 1 stays at 0.
      all.Find("RequestSuccess")->AddParams(R"([{"request_success_id":1,"great_success_condition_grp_id":1,
        "condition_type":0,"request_condition_judge_type":1,"value":2,"add_weight":50}])");
      // A plain success pays the rows of success_type 1, a great one those of type 2. Row 4
      // belongs to a group that none of these errands names, so it must not turn up.
      all.Find("RequestReward")->AddParams(R"([
        {"request_reward_id":1,"reward_grp_id":1,"success_type":1,"type":6,"value":101,"num":2},
        {"request_reward_id":2,"reward_grp_id":1,"success_type":1,"type":8,"num":30},
        {"request_reward_id":3,"reward_grp_id":1,"success_type":2,"type":9,"num":1},
        {"request_reward_id":4,"reward_grp_id":2,"success_type":1,"type":9,"num":1}])");
    };
    restart();
    enter("A");
  }
  int start(std::uint16_t errand, std::uint16_t unit) {
    return post("request/start", toJson(RequestStartRequestBody{errand, unit})).status;
  }
  auto collect(std::uint16_t errand) {
    return send<RequestResultResultProtocol>("request/result", RequestResultRequestBody{errand});
  }
  auto poll() { return send<BaseIntervalResultProtocol>("base/interval", BaseIntervalRequestBody{}); }
};

}  // namespace

TEST_F(Errands, PayOnceAndOnlyAtTheirEnd) {
  EXPECT_EQ(start(1, 1), SC_OK);
  EXPECT_EQ(start(1, 1), SC_NotOpenRequest) << "it has begun";
  // One second short of need_second. The next second makes it exactly 3600, and that already
  // counts as over.
  now = now + TimeSpan::seconds(3599);
  EXPECT_EQ(poll().request_count, 0);
  EXPECT_EQ(post("request/result", R"({"request_id":1})").status, SC_NotOverRequest);
  now = now + TimeSpan::seconds(1);
  EXPECT_EQ(poll().request_count, 1);

  const auto paid = collect(1);
  EXPECT_EQ(paid.success_degree, 1);
  EXPECT_EQ(toJson(paid.m_request_reward), R"([{"request_reward_id":1},{"request_reward_id":2}])");
  // A total: the errand pays 2, so 5 were there before.
  EXPECT_EQ(paid.u_item->at(0).num, 7u);
  EXPECT_EQ(paid.u_unit->at(0).lv, 2);
  EXPECT_EQ(poll().box_count, 1);
  EXPECT_EQ(player().u_status->dovin, 1000u);
  // Payment ends the errand, so a second try is refused just like one that comes too early.
  EXPECT_EQ(post("request/result", R"({"request_id":1})").status, SC_NotOverRequest);
}

TEST_F(Errands, TakeNoLongerWhenTheClockWasAhead) {
  const DateTime today = now;
  for (const char* request : {"base/date", "base/player"}) {
    // Needed in the second round, where errand 1 still runs from the first and start() would be
    // refused.
    post("request/cancel", R"({"request_id":1})");
    now = today + TimeSpan::days(5 * 365);
    post("base/date");
    ASSERT_EQ(start(1, 1), SC_OK);
    now = today;
    logIn("A");
    post(request);
    change([&](server::Call& call) {
      // The end was set five years ahead. Either request has to cut it to need_second from the
      // present time.
      EXPECT_EQ(call.player.u_request.at(0).ed_datetime, now + TimeSpan::hours(1)) << request;
    });
  }
  now = now + TimeSpan::hours(1);
  EXPECT_EQ(collect(1).success_degree, 1);

  // Begun at hour 5, the errand would end at hour 6. With the clock back at 2 the end becomes 3,
  // and collecting at 3 works only if it was cut.
  now = today + TimeSpan::hours(5);
  ASSERT_EQ(start(1, 1), SC_OK);
  now = today + TimeSpan::hours(2);
  EXPECT_EQ(post("base/interval").status, SC_NewDate) << "on the same day, too";
  post("base/date");
  now = now + TimeSpan::hours(1);
  EXPECT_EQ(collect(1).success_degree, 1);
}

TEST_F(Errands, RefuseWhoCannotGoAndPayNothingForACallBack) {
  ASSERT_EQ(start(1, 1), SC_OK);
  // In order: no such errand, a companion the player lacks, an errand that is over, one still to
  // come, one already under way, and a companion who is away.
  const struct {
    std::uint16_t errand, unit;
    int status;
  } cases[] = {{9, 2, SC_BadRequest},     {4, 5, SC_BadRequest},     {2, 2, SC_ClosedRequest},
               {3, 2, SC_NotOpenRequest}, {1, 2, SC_NotOpenRequest}, {4, 1, SC_NotOpenRequest}};
  for (const auto& [errand, unit, status] : cases)
    EXPECT_EQ(start(errand, unit), status) << errand << " " << unit;
  EXPECT_EQ(player().u_request->size(), 1u);

  // A second before its end an errand can still be called back. Calling back one that isn't under
  // way is accepted too.
  now = now + TimeSpan::seconds(3599);
  for (const char* errand : {R"({"request_id":1})", R"({"request_id":9})"})
    EXPECT_EQ(post("request/cancel", errand).status, SC_OK);
  EXPECT_EQ(poll().box_count, 0);
  EXPECT_EQ(player().u_unit->at(0).exp, 0u);
  // Companion 1 is free again. Errand 4 has no need_second and is over at once, so it can be
  // collected but not called back.
  EXPECT_EQ(start(4, 1), SC_OK);
  EXPECT_EQ(post("request/cancel", R"({"request_id":4})").status, SC_ClosedRequest);
  EXPECT_EQ(toJson(collect(4).m_request_reward), R"([{"request_reward_id":3}])");
}

TEST_F(Errands, GoVeryWellAsOftenAsTheWeightsSay) {
  int great[3] = {};
  for (int round = 0; round < 60; ++round)
    for (const std::uint16_t unit : {1, 2}) {
      start(1, unit);
      // Ends the errand without moving the clock. It is at(0) because each one is collected before
      // the next starts.
      change([](server::Call& call) { call.player.u_request.at(0).ed_datetime = call.now; });
      great[unit] += collect(1).success_degree == 2;
    }
  EXPECT_EQ(great[1], 0);
  // 60 draws at one half give 30 with a deviation of about 3.9, so 12 allows for about three
  // deviations.
  EXPECT_NEAR(great[2], 30, 12);
  const auto play = *send<PlayerPlayResultProtocol>("player/play", PlayerPlayRequestBody{}).u_play_main;
  EXPECT_EQ(play.mission_request_clear, 120u);
  EXPECT_EQ(play.mission_request_great_success, static_cast<std::uint32_t>(great[2]));
}

// The companion's trait of kind k is 10 + k, so a condition that looks at another one doesn't hold.
TEST_F(Errands, KnowEveryKindOfCondition) {
  gdTable& all = world->tables;
  all.Find("Unit")->AddParams(R"([{"unit_id":10,"rarity":11,"qel_type":12,"same_chara_identifier":13,
                                   "atk_attr":14,"btl_type":15,"attr2":25}])");
  const bsNetResCommonUnit unit{.unit_id = 10,
                                .lv = 16,
                                .hp = 17,
                                .mop = 18,
                                .pow = 19,
                                .tou = 20,
                                .spd = 21,
                                .tec = 22,
                                .sen = 23,
                                .men = 24};
  const Table::M_RequestRow errand{.great_success_weight = 3, .great_success_condition_grp_id = 7};
  // Judge 1 wants the trait equal to the value, 2 at least the value, 3 at most. For kind 6 and
  // offset -1 the value is 15 against a level of 16, so only judge 2 holds.
  const struct {
    std::uint8_t judge;
    int offset;
    bool holds;
  } cases[] = {{1, 0, true},  {1, 1, false}, {1, -1, false}, {2, 0, true},  {2, -1, true},
               {2, 1, false}, {3, 0, true},  {3, 1, true},   {3, -1, false}};
  for (std::uint8_t kind = 0; kind < 16; ++kind)
    for (const auto& [judge, offset, holds] : cases) {
      // The id stays 2, so each row has to replace the one before; if they piled up, the weight
      // would pass 3 + 40. Group 7 keeps the fixture's own condition out.
      const Table::M_RequestSuccessRow row{2, 7, kind, judge, static_cast<std::uint32_t>(10 + kind + offset),
                                           40};
      all.Find("RequestSuccess")->AddParams("[" + toJson(row) + "]");
      EXPECT_EQ(server::greatSuccessWeight(all, errand, unit), holds ? 43u : 3u) << toJson(row);
    }
}
