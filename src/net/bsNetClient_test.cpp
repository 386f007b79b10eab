/*
 * Drives bsNetClient through netSeq objects against a scripted server, a clock moved on by
 * frames() and a screen whose dialogs the test closes itself. A test sets server.answer and the
 * reaction to a status, queues requests, lets frames pass and compares the requests seen, the
 * statuses heard by callbacks and the results. The order matters: a request goes out only during
 * frames(), so whatever is queued before the first frame is in the queue together. The cases run
 * from plain order and cookies through recoveries, dialogs and clearing to a long run over a
 * failing network.
 */
#include "data/gdUserGeneral.h"
#include "engine/base/Random.h"
#include "engine/data/Gzip.h"
#include "engine/data/Json.h"
#include "net/Net_test.h"
#include "protocol/Account.h"
#include "protocol/Avatar.h"
#include "protocol/Guild.h"
#include "protocol/Home.h"
#include "protocol/Inventory.h"
#include "protocol/News.h"
#include "protocol/Session.h"

using namespace eStatusCodeTable;
using enum eStatusCodeTableBehaviorType;
using testing::ElementsAre;
using Answer = ScriptedHttp::Answer;

namespace {

using bsNetClientTest = NetTest;
// Thirty frames make a second, so this is two seconds.
constexpr int enough = 60;  // frames for a few requests

// The statuses with which requests ended, each once its callback has run.
struct Statuses : std::vector<int> {
  // The answer matters only when Close ends the request, where true makes the result SUCCESS. The
  // callback keeps a pointer to this object, which must outlive it.
  auto note(bool answer = false) {
    return [this, answer](const BaseResultProtocol& reply) {
      push_back(reply.StatusCode());
      return answer;
    };
  }
};

// Takes the first header whose name matches to the letter; "none" stands for a missing one, so
// that tests can compare it like a value.
std::string headerOf(const HttpRequest& request, const std::string& name) {
  for (auto& [own, value] : request.headers)
    if (own == name) return value;
  return "none";
}

}  // namespace

TEST_F(bsNetClientTest, SendsOneAfterTheOther) {
  int open = 0;
  server.answer = [&](auto&) {
    // Raised when a request reaches the server and lowered by its callback, so 2 would mean that
    // one was sent before the last had ended.
    EXPECT_EQ(++open, 1);
    return Answer{ScriptedHttp::json("{}"), 0.2};
  };
  auto closed = [&](const auto&) { return --open, true; };
  netSeqPlayer first({this, closed});
  netSeqNewsList second({this, closed});
  frames(2);
  EXPECT_EQ(screen.busy, netScreen::Busy::Waiting);
  // The first request is already under way, so the top means before the news but not before the
  // player.
  netSeqBaseDate third({this, closed}, true);
  EXPECT_EQ(first.Result(), netSequence::NONE);
  frames(enough);
  EXPECT_THAT(server.seen, ElementsAre("base/player.json", "base/date.json", "news/list.json"));
  EXPECT_EQ(second.Result(), netSequence::SUCCESS);
  EXPECT_EQ(screen.busy, netScreen::Busy::No);
}

TEST_F(bsNetClientTest, APollHoldsThePlayerUpOnlyWhenAnotherRequestWaitsForIt) {
  // The reply takes 0.2 seconds, six frames, so the poll is still open at both checks.
  server.answer = [](auto&) { return Answer{ScriptedHttp::json("{}"), 0.2}; };
  netSeqBaseInterval(nullptr);
  frames(2);
  EXPECT_EQ(screen.busy, netScreen::Busy::InBackground);
  netSeqNewsList(nullptr);
  frames(1);
  // The news hasn't been sent yet; being queued behind the poll is enough to change the indicator.
  EXPECT_THAT(server.seen, ElementsAre("base/interval.json"));
  EXPECT_EQ(screen.busy, netScreen::Busy::Waiting);
}

TEST_F(bsNetClientTest, TheSessionGoesWithEveryRequestThatNeedsIt) {
  std::vector<std::string> cookies, bodies;
  std::uint64_t lastId = 0;
  server.answer = [&](const HttpRequest& request) {
    cookies.push_back(headerOf(request, "Cookie"));
    bodies.push_back(*request.post);
    const auto id = std::stoull(headerOf(request, "X-Request-Id"));
    // exchange stores this id and hands back the one before, so each is compared with its
    // predecessor and the first with 0.
    EXPECT_GT(id, std::exchange(lastId, id));
    Answer answer = ScriptedHttp::json("{}");
    // Every reply offers another ssid, under a name in mixed case and among other pieces. Only the
    // one that answers the login may be kept.
    answer.headers.emplace_back("set-Cookie", "lang=ja; ssid=" + std::to_string(cookies.size()) + "; Path=/");
    return answer;
  };
  netSeqAuth login(nullptr);
  netSeqItemSale({12, 3}, nullptr);
  // The largest 64-bit number must come out digit by digit, and the quote and the backslash must
  // be escaped.
  netSeqTransferConfirm({~0ull, "a\"\\b"}, nullptr);
  netSeqGuildSearch({.auto_auth_flg = 2, .exclude_guild_id_list = {~0ull}}, nullptr);
  frames(enough);
  // The sale's reply offers ssid=2, yet the guild search still sends ssid=1. The transfer goes
  // without a cookie although there is one.
  EXPECT_THAT(cookies, ElementsAre("none", "ssid=1", "none", "ssid=1"));
  EXPECT_THAT(bodies,
              ElementsAre("{}", R"({"item_id":12,"num":3})",
                          R"({"public_id":18446744073709551615,"transfer_code":"a\"\\b"})",
                          R"({"name":"","auto_auth_flg":2,"time_grp":0,"policy":0,"player_num_grp":0,)"
                          R"("gvg_class_id":0,"exclude_guild_id_list":[18446744073709551615]})"));
}

TEST_F(bsNetClientTest, NamesThePlayerAfterTheLoginAndKeepsTheServersClock) {
  std::vector<std::string> players;
  server.answer = [&](const HttpRequest& sent) {
    players.push_back(headerOf(sent, "X-Player-Id"));
    return ScriptedHttp::json(players.size() == 1 ? R"({"player_id":42,"date":"2030-05-06 07:00:00"})"
                                                  : "{}");
  };
  netSeqAuth login(nullptr);
  // Its reply has no date and must leave the clock as the login set it.
  netSeqNewsList undated(nullptr);
  frames(enough);
  EXPECT_THAT(players, ElementsAre(testing::Ne("42"), "42"));
  EXPECT_NEAR((manager().ServerTime.GetDataTimeNow() - DateTime::of(2030, 5, 6, 7)).totalSeconds(), 0, 60);
}

TEST_F(bsNetClientTest, TellsOnceThatAnotherDayHasBegun) {
  EXPECT_FALSE(manager().UpdateLatestApiSuccessDate()) << "the server has said nothing";
  server.answer = [](auto&) { return ScriptedHttp::json(R"({"date":"2030-05-06 23:59:00"})"); };
  netSeqBaseDate date(nullptr);
  frames(enough);
  EXPECT_FALSE(manager().UpdateLatestApiSuccessDate());
  // The server's clock stood at 23:59:00 or a little later, so a minute more takes it past
  // midnight. The first question after that gets true, the second false again.
  time.now += 60;
  EXPECT_TRUE(manager().UpdateLatestApiSuccessDate());
  EXPECT_FALSE(manager().UpdateLatestApiSuccessDate());
}

TEST_F(bsNetClientTest, CanPutOffTheNextRequest) {
  manager().SetSendWait(2);
  netSeqNewsList first(nullptr), second(nullptr);
  // Two seconds are 60 frames. After 59 the client already counts as busy, but nothing has gone
  // out.
  frames(59);
  EXPECT_TRUE(manager().IsRequest());
  EXPECT_TRUE(server.seen.empty());
  frames(5);
  // Both have gone out within five frames, since the wait holds for the first one only.
  EXPECT_EQ(server.seen.size(), 2u);
}

TEST_F(bsNetClientTest, TasksGetTheReplyAndThoseWhoHaveLeftHearNothing) {
  // Lets the failure reach the asker without a dialog that would have to be closed.
  setBehavior(SC_ExceedItemLimit, ERROR_THROUGH);
  server.answer = [](const HttpRequest& sent) {
    return sent.url.ends_with("auth.json") ? ScriptedHttp::json(R"({"player_id":42})")
                                           : ScriptedHttp::json("{}", 456);
  };
  std::vector<std::uint64_t> heard;
  const auto ask = [&]() -> Task<> {
    if (const auto reply = co_await netSeqAuth::Ask()) heard.push_back(reply->body.player_id);
    // A failed reply tests as false but still gives its status.
    if (const auto reply = co_await netSeqItemUse::Ask({1}); !reply) heard.push_back(reply.StatusCode());
  };
  tasks.run(ask);
  frames(enough);
  EXPECT_THAT(heard, ElementsAre(42, 456));

  heard.clear();
  // Cancelled as soon as it has started, so the task must not go on when a reply comes.
  tasks.run(ask).cancel();
  {
    // Dies at the end of the block, before any frame has passed, so the callback tied to it must
    // not run.
    struct : Living {
    } gone;
    netSeqAuth({&gone, [&](auto&) { return heard.push_back(0), true; }});
  }
  frames(enough);
  EXPECT_THAT(heard, testing::IsEmpty());
  EXPECT_EQ(gdUserData::General().PlayerId, 42u);
}

TEST_F(bsNetClientTest, TellsHowARequestEnded) {
  const Bytes packed = gzip(bytesOf(R"({"status_code":200,"u_item":[]})"));
  const std::string gzipped(textOf(packed));
  const HttpHeaders none, good{{"X-STATUS-CODE", "200"}},
      zipped{{"x-status-code", "200"}, {"Content-Encoding", "gzip"}};
  const HttpHeaders bad{{"x-status-code", "500"}};
  struct {
    Answer answer;
    // A body status other than 200 wins over the header: 409 in the body ends as 409 whether the
    // header says 200 or 500. A body with 200, or one that can't be read, leaves the header's 500
    // in force. Without a status header the end is 1005, or 1006 if the HTTP status is 502. A
    // reply after 61 seconds comes too late and gives 1008, one after 59 still counts.
    int status;
  } const cases[] = {
      {{"", 200, good, R"({"status_code":200})"}, 200},
      {{"", 200, good, R"({})"}, 200},
      {{"", 200, zipped, gzipped}, 200},
      {{"", 200, zipped, R"({"status_code":200})"}, 200},  // not packed after all
      {{"", 200, zipped, gzipped.substr(0, 30)}, 1005},    // cut off
      {{"", 200, good, ""}, 1005},
      {{"", 200, good, "<html>"}, 1005},
      {{"", 200, good, R"({"status_code":200,"u_item":[{"num":-1}]})"}, 1005},
      {{"", 200, good, R"({"status_code":409})"}, 409},
      {{"", 200, good, "null"}, 1005},
      {{"", 200, good, "[]"}, 1005},
      {{"", 200, bad, R"({"status_code":200})"}, 500},
      {{"", 200, bad, R"({"status_code":409,"u_item":7})"}, 409},
      {{"", 500, bad, "<html>"}, 500},
      {{"", 200, none, R"({"status_code":200})"}, 1005},
      {{"", 502, none, R"({"status_code":409})"}, 1006},
      {{"connection reset", 200, good, R"({"status_code":200})"}, 1006},
      {{{"", 200, good, "{}"}, 61}, 1008},
      {{{"", 200, good, "{}"}, 59}, 200},
  };
  for (auto& one : cases) {
    server.answer = [&](auto&) { return one.answer; };
    Statuses ended;
    netSeqItemUse({1}, {this, ended.note()});
    // Goes on for up to 62 seconds, longer than the time limit of 60, and stops as soon as a
    // callback has run or a dialog is open.
    for (int seconds = 0; seconds < 62 && screen.dialogs.empty() && ended.empty(); ++seconds) frames(30);
    // A failure that opens a dialog reaches the callback only when the dialog is closed.
    if (!screen.dialogs.empty()) screen.close();
    EXPECT_THAT(ended, ElementsAre(one.status)) << one.answer.body;
  }
}

TEST_F(bsNetClientTest, LogsInAgainAndRepeats) {
  setBehavior(SC_Unauthorized, INTERNAL_AUTH);
  std::vector<std::string> bodies, ids, repeated;
  // The test shares the body with the request, so it can change it between two attempts.
  auto request = std::make_shared<AvatarNameRequestBody>(AvatarNameRequestBody{1, "old"});
  server.answer = [&](const HttpRequest& sent) {
    const bool login = sent.url.ends_with("auth.json");
    bodies.push_back(*sent.post);
    ids.push_back(headerOf(sent, "X-Request-Id"));
    repeated.push_back(headerOf(sent, "X-Repeats"));
    // The first body has been written by now, so "old" goes out once and the repeat must carry
    // "new".
    request->name = "new";
    // Only a login, or a request that brings a cookie, is accepted; the others get 435 until the
    // login has given them one.
    Answer answer = ScriptedHttp::json("{}", login || headerOf(sent, "Cookie") != "none" ? 200 : 435);
    if (login) answer.headers.emplace_back("Set-Cookie", "ssid=1");
    return answer;
  };
  Statuses ended;
  netSeqAvatarName rename(request, {this, ended.note()});
  netSeqNewsList list({this, ended.note()});
  frames(2);
  EXPECT_EQ(rename.Result(), netSequence::RETRY);
  frames(enough);
  // The recovery puts auth and player before the repeated rename. The date goes to the end of the
  // queue, behind the news that was there already.
  EXPECT_THAT(server.seen, ElementsAre("avatar/name.json", "base/auth.json", "base/player.json",
                                       "avatar/name.json", "news/list.json", "base/date.json"));
  EXPECT_EQ(bodies[0], R"({"avatar_no":1,"name":"old"})");
  EXPECT_EQ(bodies[3], R"({"avatar_no":1,"name":"new"})");
  // Only the second rename is a repeat, and it names the id of the first.
  EXPECT_THAT(repeated, ElementsAre("none", "none", "none", ids[0], "none", "none"));
  EXPECT_THAT(ended, ElementsAre(200, 200));
}

TEST_F(bsNetClientTest, GivesUpWhatDoesNotHelp) {
  struct {
    eStatusCodeTableBehaviorType behavior;
    // With the first three behaviors the recovery's own request fails too and isn't recovered
    // again: player and auth make 2. CHANGE_HOST queues nothing, so the player itself is sent once
    // and repeated twice, which makes 3.
    std::size_t sent;  // until the player hears of it
  } const cases[] = {{INTERNAL_AUTH, 2}, {DL_MASTER_TO_SCREEN, 2}, {DATE_UPDATE, 2}, {CHANGE_HOST, 3}};
  server.answer = [&](auto&) { return ScriptedHttp::json("{}", 435); };
  for (auto& one : cases) {
    setBehavior(435, one.behavior);
    server.seen.clear();
    screen.left.clear();
    Statuses ended;
    netSeqPlayer player({this, ended.note()});
    frames(enough);
    screen.close();
    EXPECT_EQ(server.seen.size(), one.sent);
    EXPECT_THAT(screen.left, ElementsAre(bsScene::TITLE));
    // In the first three cases it is the recovery's request that failed. The player still waits in
    // the queue and hears of it when closing the dialog clears that.
    EXPECT_EQ(ended.size(), 1u);
    frames(enough);
    EXPECT_EQ(server.seen.size(), one.sent) << "the queue is empty";
  }

  // A recovery that works can still be of no use.
  setBehavior(435, INTERNAL_AUTH);
  server.answer = [&](const HttpRequest& sent) {
    return ScriptedHttp::json("{}", sent.url.ends_with("list.json") ? 435 : 200);
  };
  server.seen.clear();
  netSeqNewsList list(nullptr);
  frames(enough);
  // The list goes out three times, with auth and player before each of the two repeats: 3 + 2 * 2.
  // The date queued behind it isn't reached.
  EXPECT_EQ(server.seen.size(), 7u);
  screen.close();
  EXPECT_EQ(list.Result(), netSequence::TITLE);
}

TEST_F(bsNetClientTest, ClearingEndsAllThatWait) {
  server.answer = [&](auto&) { return Answer{ScriptedHttp::json("{}"), 0.5}; };
  Statuses ended;
  netSeqPlayer sent({this, ended.note()});
  // Answers true, and yet its result must be ERROR, since Drop pays no heed to the answer.
  netSeqNewsList waiting({this, ended.note(true)});
  bool later = false;
  // Queues a request from within the callback that the clearing runs. It must land in the new
  // queue and not be dropped with the old one.
  netSeqLibraryList again({this, [&](const LibraryListResultProtocol&) {
                             netSeqNewsList({this, [&](const NewsListResultProtocol& reply) {
                                               return later = reply.StatusCode() == 200;
                                             }});
                             return true;
                           }});
  // One frame sends the first request; the other two still wait when the queue is cleared.
  frames(1);
  netSequence::Maintenance();
  EXPECT_THAT(screen.left, ElementsAre(bsScene::MAINTENANCE));
  EXPECT_THAT(ended, ElementsAre(1006));
  EXPECT_EQ(waiting.Result(), netSequence::ERROR);
  // The request under way isn't touched by the clearing and gets its reply later.
  EXPECT_FALSE(sent.IsFinish());
  frames(enough);
  EXPECT_THAT(ended, ElementsAre(1006, 200));
  EXPECT_EQ(sent.Result(), netSequence::SUCCESS);
  EXPECT_TRUE(later) << "what was asked for because of it is sent";
}

TEST_F(bsNetClientTest, TheQueueWaitsForThePlayer) {
  setBehavior(500, GO_BACK);
  setBehavior(501, DISP_RETRY_DIALOG);
  int status = 501;
  server.answer = [&](auto&) { return ScriptedHttp::json("{}", status); };
  Statuses ended;
  netSeqPlayer player({this, ended.note()});
  netSeqNewsList news({this, ended.note()});
  frames(enough);
  // The failed player halts the queue, so the news hasn't been sent.
  EXPECT_EQ(server.seen.size(), 1u);
  for (int taps = 0; taps < 5; ++taps) {
    screen.close();
    frames(enough);
  }
  EXPECT_THAT(ended, ElementsAre()) << "as often as the player likes";

  manager().Clear();  // the dialog is still open
  // Only the news is ended, for it was waiting. The player belongs to the open dialog and ends
  // through that.
  EXPECT_THAT(ended, ElementsAre(1006));
  status = 200;
  // The tap asks for a retry, and Repeat puts the player back into the queue, which is empty by
  // now.
  screen.close();
  frames(enough);
  EXPECT_THAT(ended, ElementsAre(1006, 200));

  // A dialog that was closed by something else ends its own request.
  status = 500;
  netSeqPlayer failing({this, ended.note(true)});
  netSeqNewsList behind({this, ended.note()});
  frames(enough);
  status = 200;
  // Closed without a tap: only the request of this dialog ends, and the one behind it is sent.
  screen.close(false);
  frames(enough);
  EXPECT_EQ(failing.Result(), netSequence::ERROR);
  EXPECT_THAT(ended, ElementsAre(1006, 200, 500, 200));
}

TEST_F(bsNetClientTest, ABrokenCallbackEndsAlone) {
  netSeqPlayer broken({this, [](auto&) -> bool { throw AbsentError("the screen is gone"); }});
  netSeqNewsList next(nullptr);
  frames(enough);
  // The reply itself was good, so the result stays SUCCESS although the callback threw.
  EXPECT_EQ(broken.Result(), netSequence::SUCCESS);
  EXPECT_EQ(next.Result(), netSequence::SUCCESS);
}

TEST_F(bsNetClientTest, WhatCannotBeSentHaltsNobody) {
  // Throwing here stands for a request that can't even be started; Send turns it into a failed
  // reply with 1009.
  server.answer = [](auto&) -> Answer { throw std::runtime_error("no room"); };
  Statuses ended;
  netSeqPlayer unsent({this, ended.note()});
  frames(3);
  screen.close();
  server.answer = [](auto&) { return ScriptedHttp::json("{}"); };
  netSeqNewsList next({this, ended.note()});
  frames(3);
  EXPECT_THAT(ended, ElementsAre(1009, 200));
}

// Every callback runs once, and hears of a success only where there was one.
TEST_F(bsNetClientTest, LosesNothingOverABadNetwork) {
  for (int status : {1005, 1006, 1008}) setBehavior(status, DISP_RETRY_DIALOG);
  setBehavior(435, INTERNAL_AUTH);
  setBehavior(500, GO_BACK);  // those behind it end too
  // Shorter than the 0.2 seconds of a late answer below, so each of those runs out of time.
  bsNetClient::WWW_TIMEOUT_SEC = 0.05;

  Random chance(5);
  constexpr int count = 1000;
  // Unsent must stay 0, because the vector starts with it and the server tests for it. The values
  // also serve as indexes into expected.
  enum { Unsent, Good, Bad, Refused };
  std::vector<int> last(count, Unsent), ended(count), order;
  server.answer = [&](const HttpRequest& request) {
    if (!request.url.ends_with("sale.json")) return ScriptedHttp::json("{}");
    const int number = fromJson<ItemSaleRequestBody>(*request.post)->item_id;
    // Notes a number at its first arrival only; repeats don't count for the order.
    if (!last[number]) order.push_back(number);
    Answer answer =
        ScriptedHttp::json(R"({"status_code":200,"u_item":[{"item_id":)" + std::to_string(number) + "}]}");
    // Two of three answers are good. The bad ones are spread over six kinds, of which only the
    // last is final; the others lead to another attempt.
    last[number] = chance.below(3) ? Good : Bad;
    if (last[number] == Good) return answer;
    switch (chance.below(6)) {
      case 0:
        answer.after = 0.2;
        break;
      case 1:
        answer.body.resize(answer.body.size() / 2);
        break;
      case 2:
        answer.body = "\x1F\x8B garbage";
        break;
      case 3:
        // Rewrites the status header, which must be the first one that the helper sets, and so
        // sends the client through a login.
        answer.headers[0].second = "435";
        break;
      case 4:
        answer.error = "connection reset";
        break;
      case 5:
        answer = ScriptedHttp::json("{}", 500);
        last[number] = Refused;
    }
    return answer;
  };

  std::vector<netSeqItemSale> all;
  int open = 0;
  auto hear = [&](int number, const ItemSaleResultProtocol& reply) {
    --open;
    ++ended[number];
    // An unsent request can only end by clearing, with 1006. The -1 matches no reply: a request
    // whose last answer was bad must be repeated before its callback runs.
    const int expected[] = {1006, 200, -1, 500};
    EXPECT_EQ(reply.StatusCode(), expected[last[number]]) << number;
    return true;
  };
  // Runs until all have been queued and heard; the limit only ends a run in which a callback is
  // lost.
  for (int wait = 0; wait < 100'000 && (all.size() < count || open); ++wait) {
    // Up to five are open at a time, so a refused one has others behind it that end with it.
    for (; open < 5 && all.size() < count; ++open) {
      const auto number = static_cast<std::uint16_t>(all.size());
      all.push_back(netSeqItemSale({number, 1}, {this, std::bind_front(hear, number)}));
    }
    frames(1);
    while (!screen.dialogs.empty()) screen.close();
  }
  // The limit is shared by all clients, so it must be put back for the tests that follow.
  bsNetClient::WWW_TIMEOUT_SEC = 60;
  EXPECT_THAT(ended, testing::Each(1));
  // Repeats go before whatever waits behind them, so no number may reach the server ahead of a
  // smaller one.
  EXPECT_TRUE(std::ranges::is_sorted(order));
  // Each refusal takes along those that wait, so not all 1000 arrive. The bound makes sure that
  // the run didn't pass by dropping most of them.
  EXPECT_GT(order.size(), 700u);
}
