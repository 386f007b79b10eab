/*
 * Makes a game's network fail at random, yet the same way for the same seed. The server's
 * callbacks draw a fault for each request from a Line, which they share with an HTTP client
 * wrapped around the game's own. A delay drawn on the server's side is left in secondsLate, and
 * the wrapper then holds a reply back by the game's clock. Callbacks and wrapper each keep the
 * Line alive by a shared pointer.
 */
#include "tests/tools/FaultyNetwork.h"

#include <atomic>
#include <map>
#include <mutex>
#include <random>

#include "engine/base/Clock.h"
#include "net/bsNetworkManager.h"
#include "protocol/StatusCode.h"
#include "tests/tools/Playing.h"

namespace {

struct Mishap {
  GameServer::Fault fault;
  int secondsLate = 0;
};

// The order matters: the first mishapsOfFiles entries can happen to any request, those behind them
// only to paths below api/.
constexpr Mishap mishaps[] = {
    {{.reply = GameServer::Fault::Drop}},
    {{.reply = GameServer::Fault::Cut}},
    {{.reply = GameServer::Fault::Garbage}},
    {{.status = eStatusCodeTable::SC_InternalServerError}},
    {{.status = eStatusCodeTable::SC_ServiceUnavailable}},
    // The rest happens only to the game's own requests.
    {{.status = eStatusCodeTable::SC_Unauthorized}},
    {.secondsLate = 2},
    {.secondsLate = 8},
    {.secondsLate = 3600},  // the game has given up long before
};
constexpr int mishapsOfFiles = 5;
// On average: one request in 10, one message in 100.
constexpr int requestsToAFault = 10, messagesToABrokenLink = 100;

}  // namespace

// The server asks in its own threads.
struct FaultyNetwork::Line {
  const std::uint64_t seed;
  std::mutex mutex;
  std::map<std::string, int> seen;
  // Atomic, as the server's threads write them while the game reads; withheld is changed only by
  // the transfers on the game's side.
  std::atomic<int> requests, faults, spared, secondsLate;
  int withheld = 0;

  // Files are fetched side by side, so what happens to one must not depend on their order.
  std::mt19937_64 chanceFor(const std::string& name) {
    const std::lock_guard guard(mutex);
    // Seeded by the name and by how often it has come up: the third "link/" hashes "link/2". The
    // order among different names therefore plays no part. The values of std::hash depend on the
    // standard library, so a seed repeats only with the same one.
    return std::mt19937_64(seed ^ std::hash<std::string>()(name + std::to_string(seen[name]++)));
  }

  GameServer::Fault faultOf(const std::string& path) {
    // Comes before any counting, so spared requests do not shift what happens to later ones.
    if (spared) return {};
    ++requests;
    // All link addresses count as one name, whatever follows the prefix.
    auto chance = chanceFor(path.starts_with("link/") ? "link/" : path);
    // The first draw decides whether something happens, the second one what.
    if (chance() % requestsToAFault != 0) return {};
    ++faults;
    const Mishap& mishap =
        mishaps[chance() % (path.starts_with("api/") ? std::size(mishaps) : mishapsOfFiles)];
    if (mishap.secondsLate) secondsLate = mishap.secondsLate;
    return mishap.fault;
  }
};

// Replies are late by the game's clock: a server that slept would only hold up the frames.
class FaultyNetwork::SlowHttp : public Http {
 public:
  SlowHttp(std::unique_ptr<Http> real, std::shared_ptr<Line> line)
      : real_(std::move(real)), line_(std::move(line)) {}

  std::unique_ptr<HttpTransfer> start(HttpRequest request) override {
    // Only posts can be late; files pass straight through.
    if (!request.post) return real_->start(std::move(request));
    return std::make_unique<Transfer>(real_->start(std::move(request)), line_);
  }

 private:
  struct Transfer : HttpTransfer {
    const std::unique_ptr<HttpTransfer> real;
    const std::shared_ptr<Line> line;
    double arrival = 0;

    Transfer(std::unique_ptr<HttpTransfer> transfer, std::shared_ptr<Line> on)
        : real(std::move(transfer)), line(std::move(on)) {}
    // A transfer counts as withheld until it is destroyed, even if the game gives it up before the
    // reply is due.
    ~Transfer() override { line->withheld -= arrival > 0; }

    HttpReply* poll() override {
      HttpReply* reply = real->poll();
      if (!reply) return nullptr;
      // Reads and clears in one step, so a delay holds back one reply. With the clock at 100 and 8
      // seconds late, poll() yields nothing until 108.
      if (const int late = line->secondsLate.exchange(0)) {
        arrival = Clock::get().realTime() + late;
        ++line->withheld;
      }
      return Clock::get().realTime() >= arrival ? reply : nullptr;
    }
  };

  const std::unique_ptr<Http> real_;
  const std::shared_ptr<Line> line_;
};

FaultyNetwork::FaultyNetwork(Playing& game, std::uint64_t seed) : game_(game), line_(new Line{seed}) {
  // Holds the Line itself and not this object, so a call still running in a server thread outlives
  // the destructor.
  game.server().setFaults([line = line_](const std::string& path) { return line->faultOf(path); });
  game.server().setLinkFaults([line = line_](const std::string& type) {
    const bool breaks = line->chanceFor(type)() % messagesToABrokenLink == 0;
    return breaks ? server::LinkFault::Drop : server::LinkFault::None;
  });
  connect();
}

FaultyNetwork::~FaultyNetwork() {
  game_.server().setFaults({});
  game_.server().setLinkFaults({});
}

// Wraps whatever client the manager has now, so a new manager needs another call, and a second
// call on the same one would nest.
void FaultyNetwork::connect() {
  auto& http = bsNetworkManager::Instance()->http;
  http = std::make_unique<SlowHttp>(std::move(http), line_);
}

Token FaultyNetwork::spare() {
  // A counter and not a flag: when several tokens overlap, faults return only with the end of the
  // last.
  ++line_->spared;
  return Token([line = line_] { --line->spared; });
}

bool FaultyNetwork::withholdsReply() const { return line_->withheld > 0; }
int FaultyNetwork::requests() const { return line_->requests; }
int FaultyNetwork::faults() const { return line_->faults; }
