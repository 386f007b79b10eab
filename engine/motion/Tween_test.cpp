/*
 * Tests curves, tweens, springs and groups on a clock that is stepped by hand. `Motions` owns the
 * clock, the managers and one object, and its `frame` runs them in a fixed order; `Groups` adds a
 * `TweenGroups` on an object of its own and a log of ends. With frames of an eighth of a second
 * and a way of 8 in one second, a tween made by `tween` moves by 1 a frame, so most expectations
 * are whole numbers.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/motion/Spring.h"
#include "engine/motion/TweenGroups.h"
#include "engine/motion/TweenKinds.h"
#include "engine/motion/Tweens.h"
#include "engine/scene/World.h"
#include "engine/ui/Panel.h"

// Raised by the replaced `operator new` below and compared before and after a stretch of frames.
static int allocations = 0;
[[gnu::noinline]] void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
[[gnu::noinline]] void* operator new(std::size_t size, const std::nothrow_t&) noexcept {
  // Goes through the form above, so that these allocations are counted too.
  return operator new(size);
}
// The memory comes from `malloc`, so both forms of delete have to hand it to `free`.
[[gnu::noinline]] void operator delete(void* memory) noexcept { std::free(memory); }
[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

// Sets up what a moving object needs. `clock` is built on `time`, so `time` has to be declared
// before it.
struct Motions : testing::Test {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  World world;
  Tweens tweens;
  Ref<SceneObject> object = SceneObject::create("object");

  Motions() { frame(); }
  // An eighth has an exact binary form, so sums of frames carry no rounding error. Tasks step
  // before tweens: a task that waits for a group sees its end in the following frame at the
  // earliest.
  void frame(double seconds = 0.125) {
    time.now += seconds;
    clock.beginFrame();
    world.runStarts();
    world.runUpdates();
    tasks.step();
    tweens.step();
    world.removeDestroyed();
  }
  void frames(int count) {
    while (count-- > 0) frame();
  }

  // Moves x from 0 to 8 in a second: by one a frame.
  Ref<TweenPosition> tween(Ref<SceneObject> on, int group = 0) {
    auto one = on->add<TweenPosition>();
    one->to = {8, 0};
    one->group = group;
    return one;
  }
  float x() const { return object->position().x; }
};

// Checks each curve at its ends and at three places between them. EaseIn is the square, so a
// quarter gives 0.0625; EaseOut is its mirror image, 1 - 0.75 * 0.75 = 0.4375. BounceIn mirrors
// BounceOut in the same way, so its first quarter is 1 less the last of BounceOut.
TEST(Curves, KeepTheirEndsAndTheirCharacter) {
  struct {
    Curve curve;
    float quarter, half, threeQuarters;
  } const cases[] = {
      {Curve::Linear, 0.25f, 0.5f, 0.75f},
      {Curve::EaseIn, 0.0625f, 0.25f, 0.5625f},
      {Curve::EaseOut, 0.4375f, 0.75f, 0.9375f},
      {Curve::EaseInOut, 0.15625f, 0.5f, 0.84375f},
      {Curve::BounceOut, 0.47265625f, 0.765625f, 0.97265625f},
      {Curve::BounceIn, 1 - 0.97265625f, 1 - 0.765625f, 1 - 0.47265625f},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(namesOf(one.curve)[static_cast<std::size_t>(one.curve)]);
    EXPECT_EQ(along(one.curve, 0), 0);
    EXPECT_FLOAT_EQ(along(one.curve, 0.25f), one.quarter);
    EXPECT_FLOAT_EQ(along(one.curve, 0.5f), one.half);
    EXPECT_FLOAT_EQ(along(one.curve, 0.75f), one.threeQuarters);
    // Exact, because `TweenOf::apply` shows `to` itself only for a factor of exactly 1.
    EXPECT_EQ(along(one.curve, 1), 1);
  }
}

// With a duration of half a second a frame moves x by 2. The delay of 0.1875 takes the first frame
// and half of the second; the other half already moves x, hence 0, 0, 1, 3. A loop is back at 0 in
// the frame that would show 8, while a ping-pong shows 8 and then returns.
TEST_F(Motions, PlayAsTheirStyleSays) {
  struct {
    TweenStyle style;
    bool forward;
    float delay;
    std::vector<float> places;  // from the frame that plays it on
    int ends;
  } const cases[] = {
      {TweenStyle::Once, true, 0, {0, 2, 4, 6, 8, 8, 8}, 1},
      {TweenStyle::Once, false, 0, {8, 6, 4, 2, 0, 0, 0}, 1},
      {TweenStyle::Once, true, 0.1875f, {0, 0, 1, 3, 5, 7, 8}, 1},
      {TweenStyle::Loop, true, 0, {0, 2, 4, 6, 0, 2, 4}, 0},
      {TweenStyle::PingPong, true, 0, {0, 2, 4, 6, 8, 6, 4}, 0},
      {TweenStyle::PingPong, false, 0, {8, 6, 4, 2, 0, 2, 4}, 0},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(testing::PrintToString(one.places));
    auto moving = tween(object);
    moving->duration = 0.5f;
    moving->style = one.style;
    moving->delay = one.delay;
    int ends = 0;
    const Token whenEnded = moving->finished.subscribe([&] { ++ends; });
    moving->restart(one.forward);
    tweens.step();  // the frame in which it begins has brought it no time yet
    for (const float place : one.places) {
      EXPECT_FLOAT_EQ(x(), place);
      frame();
    }
    EXPECT_EQ(ends, one.ends);
    // Leaves x to the tween of the next case alone.
    object->remove(moving);
  }
}

// Turning round keeps the place: three frames forward and two back give 1. Switched off, the tween
// holds that place and still has its direction when it is switched on again.
TEST_F(Motions, TurnBackWhereTheyAre) {
  auto moving = tween(object);
  moving->play();
  frames(3);
  EXPECT_EQ(x(), 3);
  moving->play(false);
  frames(2);
  EXPECT_EQ(x(), 1);
  moving->setEnabled(false);
  frames(2);
  EXPECT_EQ(x(), 1);
  moving->setEnabled(true);
  frames(2);
  // The first of the two frames already reaches 0; the second shows that it goes no further.
  EXPECT_EQ(x(), 0);
  EXPECT_FALSE(moving->playing());
}

// A time scale of 0 holds back only the tween on game time. Once the scale is 1 again it moves by
// one a frame and doesn't make up for the four frozen frames.
TEST_F(Motions, GoOnWhileTheGameIsFrozenUnlessTheyFollowIt) {
  auto other = SceneObject::create("other");
  tween(object)->play();
  auto inGame = tween(other);
  inGame->gameTime = true;
  inGame->play();
  clock.setTimeScale(0);
  frames(4);
  EXPECT_EQ(x(), 4);
  EXPECT_EQ(other->position().x, 0);
  clock.setTimeScale(1);
  frames(2);
  EXPECT_EQ(other->position().x, 2);
}

// Hides an object that carries a single run and a loop. The single run jumps from 2 to its end at
// 8 and tells it once. The loop goes from 1 to 3 in two frames, waits there while hidden and goes
// on to 5.
TEST_F(Motions, HiddenOnesComeToTheirEndAndLoopsWait) {
  auto once = tween(object);
  auto blinking = object->add<TweenScale>();
  blinking->to = {9, 9};
  blinking->style = TweenStyle::Loop;
  blinking->autoplay = true;
  // `autoplay` was set after the component had been added, so `wake` is called by hand to act on
  // it.
  blinking->wake();
  int ends = 0;
  const Token whenEnded = once->finished.subscribe([&] { ++ends; });
  once->play();
  frames(2);
  object->setActive(false);
  frames(3);
  EXPECT_EQ(x(), 8);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(object->scale().x, 3);
  object->setActive(true);
  frames(2);
  EXPECT_EQ(object->scale().x, 5);
}

// Lets two calls of `tweenTo` take x over in turn, the first from a tween that was already
// playing. Each takeover starts from the place reached so far, and a movement that is cut short
// never calls its `done`.
TEST_F(Motions, LeadFromTheCodeToATarget) {
  auto byLayout = tween(object);
  byLayout->play();
  frames(2);
  int ends = 0;
  auto parent = SceneObject::create("parent");
  parent->setPosition({100, 0});
  // The local x stays 2, which is now 102 in the world.
  object->setParent(parent, Keep::LocalValues);
  // `world` can still be set after the call, because the start value is read only at the first
  // step. Halfway from 102 to 110 is 106 in the world, or 6 below the parent.
  tweenTo<TweenPosition>(object, {110, 0}, 0.5f, [&] { ++ends; })->world = true;
  frames(2);
  EXPECT_EQ(x(), 6);  // from 2 to 10
  // Cuts the first movement off halfway, so `ends` comes to 10 and not 11.
  tweenTo<TweenPosition>(object, {-1, 0}, 0, [&] {
    EXPECT_EQ(x(), -1);
    ends += 10;
  });
  EXPECT_EQ(x(), 6);  // not inside the call
  frame();
  EXPECT_EQ(x(), -1);
  // Long enough for any of the replaced tweens to show itself if it were still running.
  frames(10);
  EXPECT_EQ(x(), -1);
  EXPECT_EQ(ends, 10);
  EXPECT_FALSE(byLayout->playing());
}

// The copy takes over the progress along with the values: alpha is 0.5 after four frames, and two
// more bring the copy to 0.25 without the original.
TEST_F(Motions, CopiesGoOnByThemselves) {
  object->add<Panel>();
  auto fading = object->add<TweenAlpha>();
  fading->to = 0;
  fading->play();
  frames(4);
  auto copy = object->clone();
  object->destroy();
  frames(2);
  EXPECT_EQ(copy->get<Panel>()->alpha(), 0.25f);
}

// Counts the motions advanced instead of measuring time: none of 10,000 resting tweens, and
// exactly one after one is played.
TEST_F(Motions, IdleOnesCostNothing) {
  for (int i = 0; i < 10'000; ++i) tween(object);
  frame();
  EXPECT_EQ(tweens.moving.advanced(), 0);
  object->get<TweenPosition>()->play();
  frame();
  EXPECT_EQ(tweens.moving.advanced(), 1);
}

// Keeps three tweens, a spring and a group running and expects no allocation in ten steps. The far
// target and the duration of 100 seconds see to it that nothing ends meanwhile.
TEST_F(Motions, RunningOnesAllocateNothing) {
  object->add<Panel>();
  object->add<TweenAlpha>();
  object->add<TweenTurn>();
  object->add<Spring>()->begin({1e9f, 0});
  tween(object);
  auto groups = object->add<TweenGroups>();
  groups->collect(object);
  groups->each([](Tween& one) { one.duration = 100; });
  groups->play(0);
  // What starting them allocates falls into this frame, before the count is taken.
  frame();
  const int before = allocations;
  // Steps by hand and not with `frame`, so that the world and the tasks add nothing to the count.
  for (int i = 0; i < 10; ++i) {
    time.now += 1;
    clock.beginFrame();
    tweens.step();
  }
  // The three tweens and the spring; the group is in the other list.
  EXPECT_EQ(tweens.moving.advanced(), 4);
  EXPECT_EQ(allocations, before);
}

// Moves the target while the spring is under way and begins it anew in three frames running. It
// must still gain ground, then stop at the new target and tell that it has arrived.
TEST_F(Motions, SpringsReachATargetThatMoves) {
  auto spring = object->add<Spring>();
  bool there = false;
  const Token whenThere = spring->finished.subscribe([&] { there = true; });
  spring->begin({100, 0});
  frames(2);
  const float near = x();
  EXPECT_GT(near, 50);
  EXPECT_LT(near, 100);
  spring->target += {0, 50};
  for (int i = 0; i < 3; ++i) {
    spring->begin(spring->target);  // starting it anew doesn't hold it back
    frame();
  }
  EXPECT_GT(x(), near);
  frames(10);
  EXPECT_EQ(object->position(), Vec3(100, 50));
  EXPECT_TRUE(there);
  EXPECT_FALSE(spring->moving());
}

// The groups sit on an object of their own, so that a test can remove the tweens or the groups
// without touching the other.
struct Groups : Motions {
  Ref<TweenGroups> groups = SceneObject::create("panel")->add<TweenGroups>();
  std::vector<std::string> log;

  void logEnd(int group, std::string text) {
    // The text is captured by value, because the handler outlives this call.
    groups->ended(group).subscribe(groups, [this, text] { log.push_back(text); });
  }
  // How many frames after the one that plays it the group ends.
  int framesToEnd(int group = 0) {
    int ends = 0;
    const Token whenEnded = groups->ended(group).subscribe([&] { ++ends; });
    int count = 0;
    // The limit of 100 turns a group that never ends into a failed expectation instead of a hang.
    for (; ends == 0 && count < 100; ++count) frame();
    return count;
  }
};

// Plays group 0 with different contents and counts the frames to its end. The longest tween takes
// 2 frames of delay and 8 of movement, so 10; with nothing to wait for it is 1. Tweens step before
// groups, so an end is told in the very frame in which the last tween arrives.
TEST_F(Groups, EndInEveryCase) {
  const auto child = SceneObject::create("child", object);
  struct {
    std::string_view what;
    std::function<void()> prepare;
    int frames;
  } const cases[] = {
      {"no tweens", [] {}, 1},
      {"the longest decides",
       [&] {
         tween(object);
         tween(child)->delay = 0.25f;
       },
       10},
      {"a duration of 0", [&] { tween(object)->duration = 0; }, 1},
      {"a loop", [&] { tween(object)->style = TweenStyle::Loop; }, 1},
      {"hidden", [&] { tween(child), child->setActive(false); }, 1},
      {"another group", [&] { tween(object, 1); }, 1},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(one.what);
    child->setActive(true);
    one.prepare();
    const bool hides = !child->isActive();
    // `collect` passes over hidden objects, so a child that its case has hidden is shown while the
    // tweens are gathered and hidden again before they play.
    child->setActive(true);
    groups->collect(object);
    child->setActive(!hides);
    groups->play(0, TweenDirection::Forward, Rewind::Before);
    EXPECT_TRUE(groups->playing(0));
    EXPECT_EQ(framesToEnd(), one.frames);
    EXPECT_FALSE(groups->playing(0));
    // Leaves empty references in the group, which `each` skips and the next `collect` drops.
    for (auto& old : object->getAllInChildren<Tween>()) old->object()->remove(old);
  }
}

// A tween that is switched off still counts as playing and holds its group open: 20 frames pass
// without an end, though only 6 were left to go. Playing the group again switches it on, and being
// hidden then ends it.
TEST_F(Groups, EndWhenTheirTweensAreDestroyedButNotWhenTheyAreHalted) {
  const auto child = SceneObject::create("child", object);
  tween(child);
  groups->collect(object);
  logEnd(0, "end");
  groups->play(0);
  frames(2);
  groups->each(0, [](Tween& one) { one.setEnabled(false); });
  frames(20);
  EXPECT_TRUE(log.empty());
  child->setActive(false);
  groups->play(0);
  frames(2);
  EXPECT_EQ(log.size(), 1u);
  child->setActive(true);
  groups->play(0);
  child->destroy();
  frame();
  EXPECT_EQ(log.size(), 2u);
}

// The cases build on each other: each begins where the one before left x and with the direction it
// had. The first place is read right after `play`, the others a frame apart. A wait of 0.25 is
// over in the second frame, which shows the beginning; movement follows in the third.
TEST_F(Groups, PlayInEveryDirection) {
  tween(object);
  groups->collect(object);
  // Were the tween listed twice, a toggle would turn it round twice and so not at all.
  groups->collect(object);
  using enum TweenDirection;
  struct {
    TweenDirection direction;
    Rewind rewind;
    float wait;
    std::vector<float> places;
  } const cases[] = {
      {Forward, Rewind::Before, 0, {0, 1, 2}},
      {Forward, Rewind::None, 0, {2, 3, 4}},
      {Reverse, Rewind::None, 0, {4, 3, 2}},
      {Reverse, Rewind::After, 0, {8, 7, 6}},
      {Toggle, Rewind::None, 0, {6, 7, 8}},
      {Toggle, Rewind::None, 0, {8, 7, 6}},
      {Forward, Rewind::After, 0.25f, {6, 5, 0, 1, 2}},  // what runs goes on until then
      {Forward, Rewind::Before, 0.25f, {0, 0, 0, 1, 2}},
      {Toggle, Rewind::Before, 0.25f, {8, 8, 8, 7, 6}},
  };
  for (auto& one : cases) {
    SCOPED_TRACE(testing::PrintToString(one.places));
    EXPECT_TRUE(groups->play(0, one.direction, one.rewind, one.wait));
    std::vector<float> places;
    for (std::size_t i = 0; i < one.places.size(); ++i) {
      if (i > 0) frame();
      places.push_back(x());
    }
    EXPECT_EQ(places, one.places);
  }
}

// Covers handlers that change what is calling them. The first end of group 0 clears its remaining
// handlers and plays both groups; a frame later the end of group 1 destroys the owner, so
// "cleared" and "late" never reach the log.
TEST_F(Groups, HandlersMayPlayOnAndDestroyTheirOwner) {
  logEnd(0, "first");
  groups->ended(0).subscribe(groups, [&] {
    groups->ended(0).clear();
    groups->play(0);
    groups->play(1);
  });
  logEnd(0, "cleared");
  logEnd(1, "second");
  groups->ended(1).subscribe(groups, [&] {
    groups->object()->destroyAtOnce();
    log.push_back(groups ? "alive" : "destroyed");
  });
  logEnd(1, "late");
  bool waited = false;
  tasks.run([&]() -> Task<> {
    // Group 0 is playing again by the time the task looks, so here the wait is over only once the
    // groups are gone.
    co_await groups->end(0);
    waited = true;
  });
  EXPECT_FALSE(groups->play(0));
  // Still the frame of the call, so nothing may be told yet.
  tweens.step();
  EXPECT_TRUE(log.empty());
  frames(5);
  EXPECT_EQ(log, (std::vector<std::string>{"first", "second", "destroyed"}));
  EXPECT_TRUE(waited);
}

}  // namespace
