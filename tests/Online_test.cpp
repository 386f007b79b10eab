/*
 * Runs the game's client in this process against a GameServer that the fixture owns, and pumps
 * frames by hand until replies have come. The constructor fills the tables, sets how two statuses
 * are handled and starts the server; send() then carries one request to its end and gives back its
 * status. The tests disturb the server between or during requests, by restarts, ended sessions,
 * published tables and injected faults, and check what the game makes of it.
 */
#include <atomic>
#include <thread>

#include "data/gdUserDataLocal.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Random.h"
#include "net/Net_test.h"
#include "protocol/Account.h"
#include "protocol/Box.h"
#include "protocol/Home.h"
#include "protocol/Master.h"
#include "protocol/News.h"
#include "protocol/Session.h"
#include "server/GameServer.h"
#include "server/World_test.h"
#include "tables/rows/M_Item.h"

using namespace eStatusCodeTable;
using namespace std::chrono_literals;
using enum eStatusCodeTableBehaviorType;

namespace {

// Time-outs come when the test says so, however busy the machine is.
struct SkippingTime : SystemTime {
  // Atomic, because a fault handler raises it while the game may be reading the clock.
  std::atomic<int> skipped = 0;
  double seconds() override { return SystemTime::seconds() + skipped; }
};

// A base of its own, listed before NetGame: bases are built in order, so the clock exists when
// NetGame's constructor receives it. As a member of OnlineTest it would be built too late.
struct WithSystemTime {
  SkippingTime time;
};

// The game against the server that comes with it.
struct OnlineTest : WithSystemTime, NetGame {
  OnlineTest() : NetGame(time) {
    TestWorld::fill(*gdTable::Instance());
    setBehavior(SC_Unauthorized, INTERNAL_AUTH);
    setBehavior(SC_RequiredPlayerInfo, TO_PLAYER_REGIST);
    bsSceneManager::Instance()->Current = bsScene::TITLE;
    start();
  }

  void start() {
    // emplace() destroys a server that is still there before it builds the next. Each uses the
    // same data folder, which is how a player outlives a restart.
    server.emplace(GameServer::Options{
        .data = device.dataFolder / "server", .content = TestWorld::content(), .tables = TestWorld::fill});
    for (auto& root : bsAppSettings::Server) root = server->address();
  }

  void step() {
    frame();
    std::this_thread::sleep_for(100us);
  }

  // The status with which such a request ends.
  template <class Sequence>
  int send(auto... values) {
    // Stays 0 if the callback isn't called, which no test takes for a success. Declared before the
    // sequence, so that it outlives the callback that refers to it.
    int status = 0;
    const Sequence sequence(values..., {this, [&](const BaseResultProtocol& reply) {
                                          status = reply.StatusCode();
                                          return true;
                                        }});
    // The bound keeps a request that never finishes from hanging the test: 20,000 steps sleep for
    // at least two seconds in all.
    for (int wait = 0; wait < 20'000 && !sequence.IsFinish(); ++wait) step();
    return status;
  }

  std::optional<GameServer> server;
};

}  // namespace

TEST_F(OnlineTest, StartsAndGoesOn) {
  EXPECT_EQ(send<netSeqMaster>(), 200);
  // The order matters: before the registration the same login must end with the status that asks
  // for it, and afterwards with 200.
  EXPECT_EQ(send<netSeqAuth>(), SC_RequiredPlayerInfo);
  EXPECT_EQ(send<netSeqRegist>(RegistRequestBody{"ナギ", clock.localTime()}), 200);
  EXPECT_EQ(send<netSeqAuth>(), 200);
  EXPECT_NE(gdUserData::General().PlayerId, 0u);
  EXPECT_EQ(send<netSeqPlayer>(), 200);
  EXPECT_EQ(gdUserData::General().PlayerName(), "ナギ");
  EXPECT_EQ(send<netSeqBaseDate>(), 200);
  EXPECT_NEAR((manager().ServerTime.GetDataTimeNow() - GameServer::japanTime()).totalSeconds(), 0, 5);

  // No login is sent by hand after the restart, nor after endSessions() below. One that is needed
  // has to come from the client itself, through INTERNAL_AUTH.
  server.reset();
  start();
  EXPECT_EQ(send<netSeqPlayerName>(PlayerNameRequestBody{"ソラ"}), 200);
  server->endSessions();
  EXPECT_EQ(send<netSeqPlayer>(), 200);
  EXPECT_EQ(gdUserData::General().PlayerName(), "ソラ");

  // Newer tables, while others wait their turn.
  server->publish(DateTime::of(2030, 1, 1), R"({"m_item":[{"item_id":7,"name":"新しい"}]})");
  bool known = false;
  // Queued ahead of the box list, so its callback has run when send() returns. It looks for the
  // new row at the moment of its own reply: the tables must be in place before a waiting request
  // is answered.
  netSeqNewsList({this, [&](const NewsListResultProtocol&) {
                    return known = gdTable::Instance()->Item.Item(7) != nullptr;
                  }});
  EXPECT_EQ(send<netSeqBoxList>(), 200);
  EXPECT_TRUE(known);
  EXPECT_EQ(gdUserData::Local().MasterUpdateInfo.update, DateTime::of(2030, 1, 1));
}

// Not even by the network library, when a connection breaks that was used before.
TEST_F(OnlineTest, SendsNothingTwiceByItself) {
  // A finished download first, so that the dropped request may go over a connection that has been
  // used.
  const auto download = manager().http->start({.url = server->address() + "battle/master.json"});
  while (!download->poll()) std::this_thread::sleep_for(1ms);
  std::atomic<int> seen = 0;
  server->setFaults([&](auto&) -> GameServer::Fault {
    ++seen;
    return {.reply = GameServer::Fault::Drop};
  });
  const netSeqMaster sequence(nullptr);
  // Waits for the dialog rather than for the end of the sequence, which stays open until the
  // player has answered. Up to then the server may have seen one request only.
  for (int wait = 0; wait < 20'000 && screen.dialogs.empty(); ++wait) step();
  screen.close();
  EXPECT_EQ(seen, 1);
}

TEST_F(OnlineTest, LosesNothingOverABadNetwork) {
  send<netSeqMaster>();
  send<netSeqRegist>(RegistRequestBody{"ナギ", clock.localTime()});
  send<netSeqAuth>();
  // These statuses open a dialog, and closing it in the loop below is what lets the request go on.
  for (int status : {530, 1005, 1006, 1008}) setBehavior(status, DISP_RETRY_DIALOG);

  // Neighbours in the queue have different paths, so a path that comes again is a repeat.
  std::mutex mutex;
  Random chance(7);
  std::vector<std::string> seen;
  bool good = true;
  server->setFaults([&](const std::string& path) -> GameServer::Fault {
    // One lock covers the random numbers, the list and the flag, as they have to change together
    // for each request.
    std::lock_guard guard(mutex);
    if (path.ends_with("auth.json") || path.ends_with("player.json")) return {};  // a login in between
    // A new path is allowed only once the one before had a good answer. Box, box, news leaves two
    // entries in the list, the second box being a repeat.
    const bool first = seen.empty() || seen.back() != path;
    if (first) {
      EXPECT_TRUE(good) << "the last answer to the one before";
      seen.push_back(path);
    }
    good = chance.below(3) != 0;
    using Fault = GameServer::Fault;
    if (good) return {};
    if (chance.below(20) == 0) {
      // Moves the game's clock past the time-out while the reply is held back for a moment only,
      // so either may come first.
      time.skipped += 61;
      good = true;  // the late reply may yet win the race against its time-out
      return {.delay = 100ms};
    }
    if (first && chance.below(5) == 0) return {.status = SC_Unauthorized};  // again and again is given up
    const Fault faults[] = {
        {.reply = Fault::Cut}, {.reply = Fault::Garbage}, {.reply = Fault::Drop}, {.status = 530}};
    return faults[chance.below(4)];
  });

  constexpr int count = 300;
  std::vector<int> ended(count);
  int open = count;
  auto hear = [&](int number, const BaseResultProtocol& reply) {
    // Counted by number as well as in total, since one reply heard twice would hide another that
    // was lost.
    --open;
    ++ended[number];
    EXPECT_EQ(reply.StatusCode(), 200);
    return true;
  };
  for (int number = 0; number < count; ++number)
    if (number % 2)
      netSeqNewsList({this, std::bind_front(hear, number)});
    else
      netSeqBoxList({this, std::bind_front(hear, number)});
  while (open > 0) {
    step();
    while (!screen.dialogs.empty()) screen.close();
  }
  EXPECT_THAT(ended, testing::Each(1));
  EXPECT_EQ(seen.size(), std::size_t{count});
}
