#include <benchmark/benchmark.h>

#include "app/Device_test.h"
#include "app/Folders.h"
#include "engine/base/Files.h"
#include "protocol/StatusCode.h"
#include "server/Dispatcher.h"
#include "server/account/AccountAnswers.h"

namespace {

// Somebody new in the world that the game is shipped with, without a wire or a disk to wait for.
struct Player {
  Player() {
    gdTable::BuiltIn = [](const std::string& path) { return readBytes(Folders::packed() / path); };
    content.set(R"({"skip_tutorial":true})");
    world.emplace(
        device.dataFolder, [](gdTable& tables) { tables.CreateRegident(); }, content, 1);
    game.emplace(*world, [] { return DateTime::of(2026, 1, 10, 12); });
    ask("player/regist", R"({"player_name":"ナギ"})");
    headers["cookie"] = ask("base/auth").cookie;
  }
  server::Reply ask(const std::string& path, const std::string& sent = "{}") {
    headers["x-request-id"] = keepsChanges ? std::to_string(++requests) : "";
    server::Reply reply = game->answer({"api/" + path + ".json", headers, sent});
    if (reply.status != eStatusCodeTable::SC_OK) throw std::runtime_error(path + " fails: " + reply.body);
    return reply;
  }

  TestDevice device;
  server::Content content = server::Content::shipped();
  std::optional<server::World> world;
  std::optional<server::Dispatcher> game;
  std::map<std::string, std::string, std::less<>> headers{{"x-uuid", "A"}};
  int requests = 0;
  bool keepsChanges = true;
};

// Among 5,000 more. The first search, which isn't counted, writes their faces, as in a world from before
// there were any.
void SearchForPlayers(benchmark::State& state) {
  Player player;
  player.world->database.run(R"(
    WITH RECURSIVE numbers(n) AS (SELECT 1 UNION ALL SELECT n + 1 FROM numbers WHERE n < 5000)
    INSERT INTO records SELECT kind, id + n, json, sum FROM records, numbers WHERE kind = 'player')");
  const auto search = [&] { player.ask("guild/searchplayer", R"({"guild_join":2})"); };
  search();
  for (auto _ : state) search();
}
BENCHMARK(SearchForPlayers)->Unit(benchmark::kMillisecond);

void Poll(benchmark::State& state) {
  Player player;
  for (auto _ : state) player.ask("base/interval");
}
BENCHMARK(Poll)->Unit(benchmark::kMicrosecond);

// With 1 it is kept what the change has brought, in case its reply gets lost.
void Change(benchmark::State& state) {
  Player player;
  player.keepsChanges = state.range(0) != 0;
  for (int number = 0; auto _ : state)
    player.ask("player/status", ++number % 2 ? R"({"time_grp":1})" : R"({"time_grp":2})");
}
BENCHMARK(Change)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
