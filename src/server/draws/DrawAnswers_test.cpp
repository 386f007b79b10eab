/*
 * Checks that a draw for newcomers opens and closes by the true days since the registration, even
 * if the clock is wrong then or at a later login. isOpen() sets the clock, logs in and asks for
 * the list; the content has just one draw, so an empty list means that it is closed. The second
 * test removes the stored arrival, to check players whose records lack it.
 */
#include "protocol/Account.h"
#include "protocol/Zinda.h"
#include "server/Server_test.h"
#include "server/account/PlayRecord.h"

namespace {

using namespace server;

// It is open for a newcomer's first seven days.
struct NewcomersDraw : ServerTest {
  NewcomersDraw() {
    tables = [](gdTable& tables) {
      TestWorld::fill(tables);
      tables.Find("Resource")->AddParams(R"([{"resource_id":1,"path":"banner.png"}])");
    };
    content.set(R"({"draws": [{
      "zinda_id": 1, "tab_type": 1, "banner": "banner", "single_flag": true, "consume_type": 1, "first_days": 7,
      "weights": [0, 1, 0, 0, 0], "pool": [2], "pickup_unit_id_list": [2], "steps": [{"price": 1}]}]})");
    restart();
  }
  // At a login so many days after the registration, with a clock that is wrong by so many.
  bool isOpen(int day, int wrongBy = 0) {
    // Counted from `begin` and not from the last `now`, so one login's error doesn't carry over to
    // the next.
    now = begin + TimeSpan::days(day + wrongBy);
    logIn(headers["x-uuid"]);
    post("base/date");
    return !send<ZindaListResultProtocol>("zinda/list", ZindaListRequestBody{}).m_zinda->empty();
  }
  const DateTime begin = now;
};

TEST_F(NewcomersDraw, IsNeitherLostNorGivenAgainByAWrongClock) {
  for (const int wrongBy : {-20'000, -700, -31, 0, 31, 400}) {
    SCOPED_TRACE(wrongBy);
    // The registration itself happens at the wrong time, while the days below count from the right
    // one.
    const DateTime registration = now = begin + TimeSpan::days(wrongBy);
    enter(std::to_string(wrongBy));
    EXPECT_TRUE(isOpen(1));
    EXPECT_TRUE(isOpen(2, wrongBy));
    EXPECT_TRUE(isOpen(3));
    EXPECT_LE(send<PlayerPlayResultProtocol>("player/play", PlayerPlayRequestBody{}).u_play_main->in_date,
              now)
        << "nobody's first day is still to come";
    EXPECT_FALSE(isOpen(12));
    EXPECT_FALSE(isOpen(13, wrongBy));
    EXPECT_FALSE(isOpen(14));
    EXPECT_FALSE(isOpen(400));
    // The stored date stays as it was registered, even when it lies ahead; only the reply above
    // must not show a day to come.
    change([&](Call& call) { EXPECT_EQ(call.own<PlayRecord>().u_play_main.in_date, registration); });
  }
}

// The arrival wasn't kept then, and the clock may be wrong when the new version first runs.
TEST_F(NewcomersDraw, StaysWithPlayersFromBefore) {
  enter("A");
  // Each date comes with whether the draw should be open. Dates that can't be right, in 1970 or
  // still to come, count as new.
  const std::pair<DateTime, bool> registrations[] = {{begin - TimeSpan::days(300), false},
                                                     {begin - TimeSpan::days(1), true},
                                                     {DateTime::of(1970, 1, 1), true},
                                                     {begin + TimeSpan::days(400), true}};
  for (const int wrongBy : {-20'000, 0, 60})
    for (const auto& [registration, isNew] : registrations) {
      SCOPED_TRACE(registration.text() + ", wrong by " + std::to_string(wrongBy));
      isOpen(0);
      change([&](Call& call) { call.own<PlayRecord>().u_play_main.in_date = registration; });
      world->database.run("UPDATE records SET json = json_remove(json, '$.arrival'), sum = ''");
      restart();
      // The first login without an arrival comes with the wrong clock, and the answers on the days
      // after must not depend on it.
      isOpen(0, wrongBy);
      EXPECT_EQ(isOpen(1), isNew);
      EXPECT_EQ(isOpen(2), isNew);
      EXPECT_EQ(isOpen(5), isNew);
      EXPECT_FALSE(isOpen(10));
    }
}

}  // namespace
