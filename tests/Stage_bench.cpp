// A busy frame of a battle, drawing included, beside one with nothing but its background.
#include <benchmark/benchmark.h>

#include "engine/draw/Canvas.h"
#include "engine/ui/LabelCount.h"
#include "engine/ui/Painter.h"
#include "game/battle/core/facade/CommandLock.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "tests/Duel.h"

using namespace btl;
using enum EBattleCommandID;

namespace {

constexpr int cast = 102;  // a skill block

// Ten stand in front with a mark each, and all 26 have a command that won't come due.
struct Crowd : Duel {
  Crowd() : Duel(13, 13) {
    for (SBattleAvatar& one : fighters) {
      one.param.bs.hp = one.param.bs_max.hp = 99'999;
      one.param.attackCmd.turn = 9'000, one.param.addCmdCount = 2;
      one.param.config.resset_id = static_cast<int>(one.id() % 10);
    }
    teach(2, cast, {TEAM(Both_AliveOnly), {}, 1, {gvg::effect(EFFECT(AddStatus_Hyposthenia), 10)}});
    teach(1, cast,
          {TEAM(Enemy_AliveOnly), {{FILTER(Attack_HP1), 5}}, 1, {gvg::effect(EFFECT(HPDamage_Fixed), 128)}});
    begin(EBattleMode::eGuildBattle);
    for (const SBattleAvatar& one : fighters) InGame::battle()->addBattleCommand(one.id(), eNormalAttack, 0);
    play(2, eSkill1);
    frames(150);
  }
};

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
  BattleData::TimerSpeed = 1000;
  for (auto _ : state) {
    if (CommandLock::LockNum() == 0) InGame::battle()->addBattleCommand(1, eSkill1, 0);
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
