/*
 * Measures how late guild battle turns reach their clients, and how long an ordinary request takes
 * meanwhile. The main thread leaps the server's clock to just before a turn and polls the clients
 * until they have it, while a second thread keeps asking for base/interval. The clock is shared
 * between threads and guarded by a mutex; each list of times has one writer and is reported after
 * the asking thread has been joined.
 */
#include <benchmark/benchmark.h>

#include <atomic>
#include <mutex>

#include "protocol/Home.h"
#include "server/GameServer.h"
#include "server/battle/LinkedClient_test.h"
#include "server/battle/RawLink_test.h"
#include "tables/gdTable.h"

namespace {

using namespace btl;
using namespace std::chrono_literals;
using Steady = std::chrono::steady_clock;

// Negative while `then` is still ahead, which LeapingClock relies on.
double millisecondsSince(Steady::time_point then) {
  return std::chrono::duration<double, std::milli>(Steady::now() - then).count();
}

// It stands until it is set. From then on it runs, so that the server has to wake by itself.
class LeapingClock {
 public:
  // `at` may lie ahead: with 20 seconds set for 100 ms from now, the clock reads 19.9 at once and
  // reaches 20 at that moment.
  void set(double seconds, Steady::time_point at) {
    const std::lock_guard guard(mutex_);
    seconds_ = seconds, at_ = at;
  }
  DateTime now() {
    const std::lock_guard guard(mutex_);
    return DateTime::of(2026, 1, 10, 12) +
           TimeSpan::seconds(at_ ? seconds_ + millisecondsSince(*at_) / 1000 : 0);
  }

 private:
  std::mutex mutex_;
  double seconds_ = 0;
  std::optional<Steady::time_point> at_;
};

// Needs at least one time. For an even number the upper of the two middle ones is the median: of
// 20 times, the eleventh.
void report(benchmark::State& state, const std::string& name, std::vector<double> times) {
  std::ranges::sort(times);
  state.counters[name + "_median_ms"] = times[times.size() / 2];
  state.counters[name + "_worst_ms"] = times.back();
}

// Battles of two scripted clients each, whose turns are all due at the same moment. With the second argument
// one of the clients asks for logs all the time and reads nothing.
void GuildBattleTurns(benchmark::State& state) {
  gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
  server::Content content = server::Content::shipped();
  content.set(R"({"skip_tutorial":true})");
  LeapingClock clock;
  GameServer server({.content = std::move(content), .now = [&] { return clock.now(); }, .seed = 1});

  std::vector<LinkedPlayer> players;
  while (std::ssize(players) < 2 * state.range(0))
    players.emplace_back(server.address(), "ナギ" + std::to_string(players.size()), [] { return 0.; })
        .foundGuild();
  std::optional<RawLink> deaf;
  std::vector<std::unique_ptr<LinkedClient>> clients;
  // With the second argument the first player becomes the deaf one. It is not among `clients`, so
  // nothing below waits for it.
  for (LinkedPlayer& player : players)
    if (state.range(1) && !deaf)
      deaf.emplace(player.startBattle().battle_url, "Host: localhost\r\n",
                   RawLink::framed(packetText(CPacket_c2s_enter{})));
    else
      clients.push_back(player.enterBattle());
  // Links are read only by this polling, so all clients are updated in each round, also those that
  // already hold.
  const auto until = [&](const auto& holds) {
    for (; !std::ranges::all_of(clients, holds); std::this_thread::yield())
      for (const auto& client : clients) client->link->update();
  };
  until([](const auto& client) { return client->count(CPacket_s2c_enter::type) > 0; });

  std::vector<double> delays, requests;
  std::atomic<bool> over = false;
  std::thread asker([&, bystander = LinkedPlayer(server.address(), "ソラ")]() mutable {
    for (; !over; std::this_thread::sleep_for(1ms)) {
      const Steady::time_point start = Steady::now();
      bystander.ask<BaseIntervalResultProtocol>("base/interval", NoFields{});
      requests.push_back(millisecondsSince(start));
    }
  });

  int turn = 0;
  for (auto _ : state) {
    const Steady::time_point due = Steady::now() + 100ms;
    // The first turn is set for second 20, the next for 30, and the last of 20 iterations for 210.
    clock.set(20 + 10 * turn++, due);
    server.load();  // wakes it to the leap
    if (deaf) deaf->write(RawLink::framed(packetText(CPacket_c2s_getBattleLog{}), 100));
    // A battle that finishes early also ends the wait, which would otherwise go on forever.
    until(
        [&](const auto& client) { return client->context().turn == turn || client->context().isFinished(); });
    // Counted from the due moment, not from the leap, so the 100 ms of lead are left out. Manual
    // time is in seconds.
    state.SetIterationTime(delays.emplace_back(millisecondsSince(due)) / 1000);
  }
  // The asker loops until this is set, so it must come before the join.
  over = true;
  asker.join();
  report(state, "turn", delays);
  report(state, "request", requests);
}
BENCHMARK(GuildBattleTurns)
    ->ArgsProduct({{1, 10}, {0, 1}})
    ->Iterations(20)
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond);

}  // namespace
