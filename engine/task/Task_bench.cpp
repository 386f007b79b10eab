#include <benchmark/benchmark.h>

#include "engine/task/Task.h"

namespace {

// Many tasks that each wait for the next frame, over and over: what one frame costs.
void resumeNextFrame(benchmark::State& state) {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  std::int64_t resumed = 0;
  for (std::int64_t i = 0; i < state.range(0); ++i)
    tasks.run([&]() -> Task<> {
      for (;;) {
        co_await nextFrame();
        ++resumed;
      }
    });
  for (auto _ : state) {
    clock.beginFrame();
    tasks.step();
  }
  if (resumed != state.iterations() * state.range(0)) state.SkipWithError("not every task went on");
}
BENCHMARK(resumeNextFrame)->Arg(10'000)->Unit(benchmark::kMicrosecond);

// Tasks that ask each frame whether their time has come.
void pollConditions(benchmark::State& state) {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  for (std::int64_t i = 0; i < state.range(0); ++i) tasks.run([]() -> Task<> { co_await realSeconds(1); });
  for (auto _ : state) {
    clock.beginFrame();
    tasks.step();
  }
}
BENCHMARK(pollConditions)->Arg(10'000)->Unit(benchmark::kMicrosecond);

}  // namespace
