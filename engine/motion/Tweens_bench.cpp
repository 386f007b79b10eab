/*
 * Measures the step of all tweens on a clock moved by hand, so that a run doesn't depend on real
 * time.
 */
#include <benchmark/benchmark.h>

#include "engine/motion/TweenKinds.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/World.h"
#include "engine/ui/Panel.h"

// A frame's step with this many tweens under way among 10,000 that rest.
static void step(benchmark::State& state) {
  SteppedTime time;
  Clock clock(time);
  World world;
  Tweens tweens;
  for (int i = 0; i < 10'000; ++i) {
    auto object = SceneObject::create("object");
    object->add<Panel>();
    auto fading = object->add<TweenAlpha>();
    fading->to = 0;
    // A ping-pong never ends, so the number under way stays the same however many rounds are
    // measured.
    fading->style = TweenStyle::PingPong;
    fading->curve = Curve::EaseInOut;
    if (i < state.range(0)) fading->play();
  }
  // Keeps the first step after starting out of the measurement.
  tweens.step();
  for (auto _ : state) {
    time.now += 1.0 / 30;
    clock.beginFrame();
    tweens.step();
  }
}
BENCHMARK(step)->Arg(0)->Arg(200)->Arg(2000)->Unit(benchmark::kMicrosecond);
