// A busy frame of a battle, drawing included, beside one with nothing but its background.
#include <benchmark/benchmark.h>

#include "engine/draw/Canvas.h"
#include "engine/ui/LabelCount.h"
#include "engine/ui/Painter.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "tests/tools/Crowd.h"

using namespace btl;

namespace {

void frame(bool drawn) {
  Engine::get().frame();
  if (!drawn) return;
  Canvas::get().begin({0, 0, 0, 1});
  Painter::get().draw();
  Canvas::get().end();
}

// One skill follows the other, so the mean is that over a whole skill with its five numbers.
void Skills(benchmark::State& state) {
  Crowd game;
  const int numbers = game.seen().numbers, skills = game.seen().skills;
  for (auto _ : state) {
    game.keepCasting();
    frame(state.range(0));
  }
  state.counters["numbers_a_skill"] = double(game.seen().numbers - numbers) / (game.seen().skills - skills);
  state.counters["commands"] = InGame::battle()->getBattleCmds().cmdSize;
}
BENCHMARK(Skills)->ArgName("drawn")->Arg(1)->Arg(0)->Iterations(1500)->Unit(benchmark::kMillisecond);

// Nobody acts, and the turn's time stands.
void Hud(benchmark::State& state) {
  Crowd game;
  const BattleVariables& scene = *InGame::Variables;
  if (!state.range(0)) {
    for (const auto& part : {scene.gaugeParent, scene.btlGvG, scene.btlCmnTop, scene.statusFooter})
      part->setActive(false);
    for (const auto& button : scene.commandButon) button->setActive(false);
  }
  frame(true);
  const long before = labelsLaidOut();
  for (auto _ : state) frame(state.range(1));
  state.counters["labels_laid_out"] = double(labelsLaidOut() - before);
}
BENCHMARK(Hud)
    ->ArgNames({"shown", "drawn"})
    ->ArgsProduct({{1, 0}, {1, 0}})
    ->Iterations(600)
    ->Unit(benchmark::kMillisecond);

void BackgroundOnly(benchmark::State& state) {
  Crowd game;
  InGame::Variables->spriteAnimView->setActive(false);
  InGame::Variables->guiCamera->object()->setActive(false);
  for (auto _ : state) frame(true);
}
BENCHMARK(BackgroundOnly)->Iterations(1500)->Unit(benchmark::kMillisecond);

}  // namespace
