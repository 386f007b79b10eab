/*
 * Writes down one whole run, from the start-up scene to the end of the process, and compares it
 * line by line with the expected story. A Witness in each scene tells of its waking, start and
 * end, while an Ending tells when the task that holds it is dropped. The order of the lines is
 * what counts: it fixes when roots, scenes and tasks come and go relative to each other.
 */
#include <gmock/gmock.h>

#include "app/bs.h"
#include "app/bsApplication.h"
#include "app/scene/bsSceneManager.h"
#include "engine/content/Resources.h"
#include "engine/run/Driver.h"
#include "engine/scene/World.h"
#include "game/root/Game.h"

namespace {

std::vector<std::string> story;

// Ends with whoever owns the task, and says so.
struct Ending {
  const char* whose;
  ~Ending() { story.push_back(std::string("task of ") + whose + " ends"); }
};

// Never returns by itself, so the line of its Ending appears only when the owner drops the waiting
// coroutine.
Task<> goOn(const char* whose) {
  Ending ending{whose};
  for (;;) co_await nextFrame();
}

// Stands in each scene's content and tells what happens to it.
struct Witness : Component {
  // Kept from the moment of creation, since the world may name another scene by the time this one
  // is torn down.
  std::string scene = World::get().sceneName();
  void tell(const char* what) { story.push_back(scene + ": " + what); }

  void wake() override {
    tell(bs::isInitialized ? "wakes after the root" : "wakes before the root");
    run([] { return goOn("the scene"); });
  }
  void start() override { tell(World::get().find(bs::exe)->isActive() ? "starts, content runs" : "starts"); }
  void disabled() override { tell("disabled"); }
  void destroyed() override { tell(World::get().find("_witness") ? "destroyed late" : "destroyed"); }
};

int countRoots() {
  int count = 0;
  for (auto& root : World::get().roots()) count += root->name() == bs::sys;
  return count;
}

TEST(Life, GoesTheSameWayEachTime) {
  story.clear();
  {
    Driver client([](Engine& engine) {
      Game::start(engine);
      World::get().setSceneMaker([](const std::string& name) {
        Resources::get().makeScene(name);
        SceneObject::create("_witness")->add<Witness>();
        // Counted before the scene's own root wakes: 1 in the first scene, later 2, the survivor
        // and the newcomer that bsRoot::wake then destroys.
        story.push_back(name + ": made, roots: " + std::to_string(countRoots()));
      });
    });
    client.frames();
    const Ref<Component> root = bs::Instance;
    Tasks::get().run([] { return goOn("the process"); });
    // Begun in the first scene, but bound to this scope: it must outlast two scene changes and end
    // at cancel().
    TaskScope battle;
    battle.run([] { return goOn("a scope"); });

    client.until([] { return World::get().sceneName() == "title"; });
    battle.cancel();
    client.frames(5);
    story.push_back(bs::Instance == root && countRoots() == 1 ? "one root lives" : "the root has changed");

    auto app = bs::App;
    const Token paused = app->evPause.subscribe([] { story.push_back("paused"); });
    const Token resumed = app->evResume.subscribe([] { story.push_back("resumed"); });
    client.pause();
    client.frames(2);
    client.resume();
    client.frames(2);
    // The lines after this one are written while the Driver is destroyed at the closing brace,
    // which is why story has to outlive it.
    story.push_back("the end");
  }
  // The start-up scene comes twice, because startUp asks for START_UP while its sceneCount is 0
  // and for TITLE from 1 on.
  const std::vector<std::string> expected{
      "start up: made, roots: 1",
      "start up: wakes after the root",
      "start up: starts",
      "task of the scene ends",
      "start up: disabled",
      "start up: destroyed",
      "start up: made, roots: 2",
      "start up: wakes after the root",
      "start up: starts",
      "task of the scene ends",
      "start up: disabled",
      "start up: destroyed",
      "title: made, roots: 2",
      "title: wakes after the root",
      "title: starts",
      "task of a scope ends",
      "one root lives",
      "paused",
      "resumed",
      "the end",
      "task of the process ends",
      "task of the scene ends",
      "title: disabled",
      "title: destroyed",
  };
  EXPECT_EQ(story, expected);
}

}  // namespace
