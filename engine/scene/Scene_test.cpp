/*
 * Drives a World by hand, one simulated frame after another, and compares what its components
 * report. Witness components write their hooks into a shared log, while other tests look at
 * references, positions or step counts. Between them the tests pin down hook order, destruction,
 * the exchange of scenes, look-up by path, parenting, tasks bound to a component, and what a
 * hidden tree costs.
 */
#include <gtest/gtest.h>

#include "engine/scene/World.h"

namespace {

struct Fixture : testing::Test {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  World world;
  static inline std::vector<std::string> log;

  // The log is static so that components can write to it without knowing the fixture. It therefore
  // outlives a test and has to be emptied before the next.
  Fixture() { log.clear(); }
  // Time moves before the clock reads it, and removeDestroyed comes last, so that what updates or
  // tasks destroy gets its last hooks in the same frame.
  void frame() {
    time.now += 1.0 / 30;
    clock.beginFrame();
    world.changeScene();
    world.runStarts();
    world.runUpdates();
    tasks.step();
    tasks.endOfFrame();
    world.removeDestroyed();
  }
};

struct Witness : Component {
  std::string mark() { return object() ? object()->name() : "gone"; }
  void wake() override { Fixture::log.push_back("wake " + mark()); }
  void start() override { Fixture::log.push_back("start " + mark()); }
  void update() override { Fixture::log.push_back("update " + mark()); }
  void disabled() override { Fixture::log.push_back("disabled"); }
  void destroyed() override { Fixture::log.push_back("destroyed"); }
};

using Log = std::vector<std::string>;

TEST_F(Fixture, HooksRunInTheirOrder) {
  auto parent = SceneObject::create("parent");
  auto child = SceneObject::create("child", parent);
  // With the parent inactive, neither add wakes anything. The child gets its component first, so
  // the order of starts (by creation) can be told from the order of wakes (from the top down).
  parent->setActive(false);
  child->add<Witness>();
  parent->add<Witness>();
  EXPECT_TRUE(log.empty());
  parent->setActive(true);
  EXPECT_EQ(log, (Log{"wake parent", "wake child"}));
  log.clear();
  frame();
  EXPECT_EQ(log,
            (Log{"start child", "start parent", "update child", "update parent"}));  // as they were created
  log.clear();
  // References empty at once, but the last hooks wait for removeDestroyed in the next frame.
  parent->destroy();
  EXPECT_FALSE(parent);
  EXPECT_FALSE(child);
  EXPECT_FALSE(world.find("parent"));
  EXPECT_TRUE(log.empty());
  frame();
  EXPECT_EQ(log, (Log{"disabled", "destroyed", "disabled", "destroyed"}));
}

TEST_F(Fixture, ComponentMayDestroyItsObjectAtOnceAndGoOn) {
  struct Suicide : Witness {
    std::string after;
    void update() override {
      Ref<SceneObject> self = object();
      // Unlike destroy, this runs the last hooks inside the call, so they stand in the log before
      // "absent". The write to a member afterwards needs the component's memory to outlast the
      // call.
      self->destroyAtOnce();
      after = "still here";
      Fixture::log.push_back(self ? "alive" : "absent");
    }
  };
  SceneObject::create("one")->add<Suicide>();
  frame();
  EXPECT_EQ(log, (Log{"wake one", "start one", "disabled", "destroyed", "absent"}));
  log.clear();
  frame();
  EXPECT_TRUE(log.empty());
}

TEST_F(Fixture, SceneIsExchangedBetweenFrames) {
  struct Finder : Witness {
    void wake() override {
      // This object is made before "late", so it finds the path only if waking waits until the
      // maker has returned.
      Fixture::log.push_back(World::get().find("/late/inner") ? "sees all" : "sees part");
    }
  };
  world.setSceneMaker([](const std::string& name) {
    auto first = SceneObject::create("first " + name);
    first->add<Finder>();
    SceneObject::create("inner", SceneObject::create("late"));
  });
  struct Opener : Component {
    // Puts an object into the scene while that scene is being cleared. It must go with the old
    // scene and not turn up in the new one.
    void disabled() override { SceneObject::create("opened too late"); }
  };
  auto survivor = SceneObject::create("survivor");
  survivor->surviveSceneChange();
  SceneObject::create("old")->add<Witness>();
  SceneObject::create("opener")->add<Opener>();
  // Only the name is noted here; "old" stands until changeScene runs in the next frame.
  world.loadScene("title");
  EXPECT_TRUE(world.find("old"));
  log.clear();
  frame();
  // Finder inherits the start and update of Witness, which log further lines, so only the first
  // three entries are compared.
  EXPECT_EQ(log[0], "disabled");
  EXPECT_EQ(log[1], "destroyed");
  EXPECT_EQ(log[2], "sees all");
  EXPECT_FALSE(world.find("old"));
  EXPECT_FALSE(world.find("opened too late"));
  EXPECT_TRUE(survivor);
  EXPECT_EQ(world.sceneName(), "title");
}

TEST_F(Fixture, LookUpTakesNamesAsTheyStand) {
  auto root = SceneObject::create("_gui2D");
  auto label = SceneObject::create("Label ", SceneObject::create("fukidasi_01", root));
  // An inactive object can still be reached by a path whose first name stands at the top.
  label->setActive(false);
  EXPECT_EQ(world.find("/_gui2D/fukidasi_01/Label "), label);
  // The trailing space belongs to the name, so leaving it out finds nothing.
  EXPECT_EQ(world.find("_gui2D/fukidasi_01/Label"), nullptr);
  // The two steps up lead from the label to fukidasi_01 and then to the root, from where the name
  // leads down again.
  EXPECT_EQ(label->find("../../fukidasi_01"), root->find("fukidasi_01"));
  EXPECT_EQ(label->find(""), label);
  EXPECT_EQ(world.find("fukidasi_01/Label "), label);  // starts at any active object
  EXPECT_EQ(root->findInChildren("Label "), label);
  EXPECT_EQ(root->findInChildren("_gui2D"), root);
  EXPECT_FALSE(root->find("absent")->find("further"));  // calls on the absent do nothing
}

TEST_F(Fixture, ParentingKeepsWhatItIsAsked) {
  auto a = SceneObject::create("a");
  a->setPosition({100, 50});
  a->setScale(2);
  a->setTurn(90);
  auto b = SceneObject::create("b");
  b->setPosition({10, 20, 3});
  b->setScale(3);
  b->setParent(a, Keep::Placement);
  EXPECT_NEAR(b->worldPosition().x, 10, 1e-4);
  EXPECT_NEAR(b->worldPosition().y, 20, 1e-4);
  // To look unchanged below a parent of scale 2 and turn 90, b gets the local scale 3 / 2 = 1.5
  // and the local turn 0 - 90 = -90.
  EXPECT_NEAR(b->scale().x, 1.5, 1e-5);
  EXPECT_NEAR(b->turn(), -90, 1e-3);
  b->setPosition({5, 0});
  b->setParent({}, Keep::LocalValues);
  EXPECT_EQ(b->position(), (Vec3{5, 0}));
  // Without a Keep, the local values are reset: position zero, scale one.
  b->setParent(a);
  EXPECT_EQ(b->position(), Vec3{});
  EXPECT_EQ(b->scale(), (Vec2{1, 1}));
  // b already stands below a, so this would close a ring.
  a->setParent(b);  // refused
  EXPECT_EQ(a->parent(), nullptr);
}

TEST_F(Fixture, TasksEndWithTheirComponent) {
  struct Worker : Component {};
  auto object = SceneObject::create("one");
  auto worker = object->add<Worker>();
  int steps = 0;
  auto running = worker->run([&]() -> Task<> {
    for (;;) {
      ++steps;
      co_await nextFrame();
    }
  });
  // The body runs up to its first co_await inside run, before any frame has passed.
  EXPECT_EQ(steps, 1);
  // Disabling the component doesn't hold up its task: two more frames make 1 + 2 = 3 steps.
  // Deactivating the object does cancel it, and activating it again doesn't bring it back.
  worker->setEnabled(false);
  frame();
  frame();
  EXPECT_EQ(steps, 3);
  object->setActive(false);
  EXPECT_TRUE(running.cancelled());
  object->setActive(true);
  frame();
  EXPECT_EQ(steps, 3);
}

TEST_F(Fixture, HiddenTreeIsNotVisited) {
  auto root = SceneObject::create("root");
  for (int i = 0; i < 10000; ++i) SceneObject::create("one", root)->add<Witness>();
  frame();
  // Components start and get their first update in the same frame, so all are counted already.
  EXPECT_EQ(world.updatesRun(), 10000);
  root->setActive(false);
  frame();
  EXPECT_EQ(world.updatesRun(), 0);
}

}  // namespace
