/*
 * Checks how the player's general record counts points over time, tells of changes and keeps
 * tutorial progress. The tests feed it JSON statuses or replies, move the clock of the test data
 * and compare what the record then answers. The point tests depend on the status being stamped
 * with the time it came, since what has come back is worked out from there on each call.
 */
#include "data/gdUserGeneral.h"

#include <gmock/gmock.h>

#include "data/Data_test.h"
#include "protocol/Account.h"
#include "protocol/Session.h"
#include "tables/rows/M_BpRecoveryStep.h"

namespace {

struct General : testing::Test {
  TestData data;
  gdUserGeneral& general = gdUserData::General();

  void update(const std::string& status) { general.UpdateStatus(*fromJson<bsNetResCommonStatus>(status)); }
};

}  // namespace

TEST_F(General, PointsComeBackWithTime) {
  // The wait is that of the point to come, from the rows of the status's own group. In group 2,
  // points up to 3 take 100 seconds and point 4 takes 1000; there is no row for point 5, so
  // counting stops at 4 although the maximum is 9.
  gdTable::Instance()->BpRecoveryStep.AddParams(
      std::vector<Table::M_BpRecoveryStepRow>{{1, 1, 1, 9, 5}, {2, 2, 1, 3, 100}, {3, 2, 4, 4, 1000}});
  // With 300 seconds a point and 40 to the first, 700 seconds bring one point at 40 and two more
  // by 640. That makes 13, and 60 seconds of the next wait are gone, which leaves 240.
  struct {
    const char* status;
    double later;
    std::uint32_t now;
    double next;
  } const stamina[] =
      {
          {R"("stamina":10,"max_stamina":20,"stamina_recovery_time":300,"stamina_next_recovery_time":40)", 39,
           10, 1},
          {R"("stamina":10,"max_stamina":20,"stamina_recovery_time":300,"stamina_next_recovery_time":40)", 40,
           11, 300},
          {R"("stamina":10,"max_stamina":20,"stamina_recovery_time":300,"stamina_next_recovery_time":40)",
           700, 13, 240},
          {R"("stamina":19,"max_stamina":20,"stamina_recovery_time":300,"stamina_next_recovery_time":40)",
           1e6, 20, 0},
          {R"("stamina":20,"max_stamina":20,"stamina_over":15,"stamina_recovery_time":300)", 1e6, 35, 0},
          {R"("stamina":10,"max_stamina":20,"stamina_next_recovery_time":40)", 1e6, 11, 0},
      },
          bp[] = {
              {R"("bp":1,"max_bp":9,"bp_recovery_step_grp_id":2,"bp_next_recovery_time":10)", 9, 1, 1},
              {R"("bp":1,"max_bp":9,"bp_recovery_step_grp_id":2,"bp_next_recovery_time":10)", 115, 3, 995},
              {R"("bp":1,"max_bp":9,"bp_recovery_step_grp_id":2,"bp_next_recovery_time":10)", 1e6, 4, 0},
              {R"("bp":9,"max_bp":9,"bp_over":1,"bp_recovery_step_grp_id":2)", 5, 10, 0},
          };
  auto check = [&](const auto& cases, auto points) {
    for (const auto& c : cases) {
      update("{" + std::string(c.status) + "}");
      // The clock is never set back between cases; each update starts the count afresh.
      data.time.now += c.later;
      const gdUserGeneral::Points found = (general.*points)();
      EXPECT_EQ(found.now, c.now) << c.status << c.later;
      EXPECT_EQ(found.next, c.next) << c.status << c.later;
    }
  };
  check(stamina, &gdUserGeneral::StaminaNow);
  check(bp, &gdUserGeneral::BpNow);

  update(R"({"stamina":10,"max_stamina":20,"stamina_recovery_time":300,"stamina_next_recovery_time":40})");
  EXPECT_FALSE(gdOutGame::StaminaCheck(11));
  data.time.now += 40;
  EXPECT_TRUE(gdOutGame::StaminaCheck(11));
}

// The listeners are added in another order than the expected one, so the order told must come from
// the update itself.
TEST_F(General, ChangesAreToldInOrderAndWhenAllIsThere) {
  std::vector<std::string> told;
  std::vector<Token> tokens;
  auto listen = [&](Event<>& event, const char* name) {
    tokens.push_back(event.subscribe([&told, name, this] {
      told.push_back(name);
      // Even the first listener must find the new stamina, so the whole status has to be stored
      // before any event is raised.
      EXPECT_EQ(general.StaminaNow().now, 5u);
    }));
  };
  listen(general.onStaminaChanged, "stamina");
  listen(general.onStaminaMaxChanged, "most stamina");
  listen(general.onExpChanged, "experience");
  listen(general.onRankChanged, "rank");
  listen(general.onEventPtChanged, "points");
  listen(general.onEventPtMaxChanged, "most points");
  update(R"({"stamina":5,"max_stamina":6})");
  EXPECT_THAT(told,
              testing::ElementsAre("rank", "experience", "most stamina", "stamina", "most points", "points"));
}

TEST_F(General, AReplyNeverTakesBackNewerTutorialSteps) {
  general.SetTutorialInit(4);
  general.SetTutorialScene(0b1);
  EXPECT_FALSE(general.IsTutorialReported());
  // A report is under way while the player goes on.
  general.SetTutorialScene(0b11);
  // The reply confirms scene 0b1 while 0b11 is set here: the newer value stays and still counts as
  // unreported.
  received<PlayerTutorialExchange>("{}", {4, 0b1, 0});
  EXPECT_EQ(general.TutorialScene(), 0b11u);
  EXPECT_FALSE(general.IsTutorialReported());
  received<PlayerTutorialExchange>("{}", {4, 0b11, 0});
  EXPECT_TRUE(general.IsTutorialReported());

  // It is taken a step back and comes on again while the report of the first is under way.
  general.SetTutorialInit(3);
  // Now 4 equals what the server last confirmed, yet the mark of a newer value must stay. Without
  // it the late reply with 3 would overwrite the 4.
  general.SetTutorialInit(4);
  received<PlayerTutorialExchange>("{}", {3, 0b11, 0});
  EXPECT_EQ(general.TutorialInit(), 4);
  EXPECT_FALSE(general.IsTutorialReported());
  received<PlayerTutorialExchange>("{}", {4, 0b11, 0});

  general.SetTutorialInit(5);
  // Only the init step was set here since the last match, so it keeps 5, while the scenes take the
  // 7 of the reply.
  received<PlayerExchange>(R"({"tutorial_init":4,"tutorial_scene":7})");
  EXPECT_EQ(general.TutorialInit(), 5);
  EXPECT_EQ(general.TutorialScene(), 7u);
  // With another public id, the newer 5 no longer protects itself and the 1 is taken.
  received<PlayerExchange>(R"({"public_id":9,"tutorial_init":1})");
  EXPECT_EQ(general.TutorialInit(), 1) << "of another player";
}
