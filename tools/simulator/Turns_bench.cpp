/*
 * Measures how fast the battle engine plays turns and answers the questions asked around them.
 * Each benchmark builds a Battle before its timed loop, and askAI() then gives slot 0 a running
 * battle with commands queued. From there the loops differ: one executes turns, one also replays
 * their logs on slot 1, and one only queries an unchanging state.
 */
#include <benchmark/benchmark.h>

#include "tools/simulator/Campaign.h"

namespace {

using namespace simulator;

// The game's companions on auto against each other.
class Battle {
 public:
  explicit Battle(const benchmark::State& state) : engine(plan().master) {
    const Fighters all = campaign().startingParty(30, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 1, 2, 3});
    gvg::initialize(*start_, plan().mission);
    // Team 1 takes its size from the first argument and team 0 from the second, so {5, 3} is five
    // against three. The span skips the first fighter, so 13 a side needs at least 14 in the list.
    for (const int team : {1, 0})
      for (SBattleAvatar fighter : std::span(all).subspan(1, state.range(1 - team))) {
        fighter.param.team_id = team, fighter.param.isAutoMode = 1;
        gvg::addFighter(*start_, fighter);
      }
  }

  void askAI() {
    // True on the first call, when slot 0 is still empty, and after each finished battle. The new
    // seed keeps the next battle from repeating the last.
    if (engine.context(0).isFinished() || !engine.context(0).avatars.avatarSize) {
      ++start_->rSeed;
      engine.setContext(*start_), engine.applyPassives();
    }
    while (auto command = engine.askAI(1000, gvg::bothTeams, 0)) engine.addCommand(*command);
  }

  gvg::Engine engine;

 private:
  static const Campaign& campaign() {
    static const Campaign one;
    return one;
  }
  static Plan plan() { return campaign().plan(1, 1, {}, 1); }  // the guild battle

  const std::unique_ptr<SBattleContext> start_ = std::make_unique<SBattleContext>();
};

// As a server plays them.
void turns(benchmark::State& state) {
  Battle battle(state);
  for (auto _ : state) battle.askAI(), battle.engine.executeTurn();
  state.SetItemsProcessed(state.iterations());
}

// As the client plays them.
void turnsWithLogs(benchmark::State& state) {
  Battle battle(state);
  gvg::Engine& engine = battle.engine;
  for (auto _ : state) {
    // Slot 1 is copied after the commands are in but before the turn runs, so the logs carry it
    // over that same turn.
    battle.askAI(), engine.copy(1, 0), engine.executeTurn();
    for (int i = 0, count = engine.generateLogs().m_commandLogSize; i < count; ++i) engine.applyLogs(1, i, 1);
  }
  state.SetItemsProcessed(state.iterations());
}

// Both slots' client infos, the AI, and the hints of every fighter and command.
void questionsOfAFrame(benchmark::State& state) {
  Battle battle(state);
  gvg::Engine& engine = battle.engine;
  battle.askAI(), engine.copy(1, 0);
  const std::int64_t viewer = engine.context(1).fighters()[0].id();
  SBattleClientInfo26 infos;
  gvg::Engine::Selection list;
  for (auto _ : state) {
    // The command askAI returns is dropped, so every iteration meets the same state.
    engine.clientInfos(0, infos), engine.clientInfos(1, infos), engine.askAI(500);
    for (const SBattleAvatar& fighter : engine.context(1).fighters()) engine.avatarHint(fighter.id(), viewer);
    for (const SBattleCommand& command : engine.context(1).commands())
      engine.commandHint(viewer, command.id, list);
  }
}

BENCHMARK(turns)->Args({5, 3})->Args({13, 13});
BENCHMARK(turnsWithLogs)->Args({5, 3})->Args({13, 13});
BENCHMARK(questionsOfAFrame)->Args({5, 3})->Args({13, 13});

}  // namespace
