/*
 * Drives a client of two buttons as a player would, then pins down the order of work within a
 * frame and at the end of a run. The fixture's game and the client share one log: callbacks write
 * to it while the driver passes frames, and the tests read it afterwards. The engine tests let
 * hooks, tasks and destructors add words to a string, so that its text is the order to be checked.
 */
#include "engine/run/Driver.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/draw/Canvas.h"
#include "engine/motion/Tween.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "engine/touch/UIButtonEx.h"
#include "engine/ui/Camera.h"
#include "engine/ui/Picture.h"

namespace {

using testing::HasSubstr;

// Two buttons under a panel, and what happened.
struct SmallClient {
  std::string log;
  Ref<UIButtonEx> ok, cancel;

  void operator()(Engine&) {
    SceneObject::create("camera")->add<Camera>();
    auto holder = SceneObject::create("Holder");
    ok = addButton("btn_r", SceneObject::create("dialog", holder), {100, 50});
    cancel = addButton("btn_l", holder->find("dialog"), {-100, 50});
    ok->click.subscribe(ok.get(), [this] { log += "ok "; });
    ok->longTap.subscribe(ok.get(), [this] { log += "long "; });
  }

  static Ref<UIButtonEx> addButton(const char* name, Ref<SceneObject> parent, Vec2 place) {
    auto object = SceneObject::create(name, parent);
    object->setPosition(place);
    object->add<Picture>()->setSize({80, 40});
    return object->add<UIButtonEx>();
  }
};

struct DriverTest : testing::Test {
  SmallClient game;
  // Declared after the game, so it ends first, while what its callbacks point to still stands.
  // std::ref lets it fill this game, not a copy.
  Driver client{std::ref(game)};

  // Gives the message of a std::runtime_error, or "none", which contains none of the texts looked
  // for below. Other exceptions pass through.
  std::string failure(const std::function<void()>& action) {
    try {
      action();
    } catch (const std::runtime_error& error) {
      return error.what();
    }
    return "none";
  }
};

TEST_F(DriverTest, TapsWhatAPlayerCouldTap) {
  client.tap("Holder/dialog/btn_r");
  client.longTap("Holder/…/btn_r");
  EXPECT_EQ(game.log, "ok long ");

  // A cover that goes after a second.
  auto cover = SmallClient::addButton("cover", World::get().find("Holder"), {100, 50})->object();
  // In front of btn_r, whose place and size it shares; btn_l, 200 to the left, stays free.
  cover->get<Picture>()->setDepth(1);
  Tasks::get().run([cover]() -> Task<> {
    co_await seconds(1);
    cover->destroy();
  });
  EXPECT_FALSE(client.reaches("Holder/…/btn_r"));
  EXPECT_TRUE(client.reaches("Holder/…/btn_l"));
  client.tap("Holder/…/btn_r");
  EXPECT_FALSE(cover);
  EXPECT_EQ(game.log, "ok long ok ");

  game.ok->object()->setActive(false);
  EXPECT_THAT(failure([&] { client.tap("Holder/dialog/btn_r"); }), HasSubstr("it is hidden"));
}

TEST_F(DriverTest, SaysWhatItWaitedForInVain) {
  const std::string text = failure([&] { client.until([&] { return game.log == "never"; }, 10); });
  EXPECT_THAT(text, HasSubstr("game.log == \"never\""));
  // The path is what follows the last space, so it must not contain one itself.
  const std::string picture = text.substr(text.rfind(' ') + 1);
  EXPECT_TRUE(readBytes(picture)) << picture;

  Tasks::get().run([]() -> Task<> {
    // Moves the throw out of run and into a frame, so that it has to come out of frames.
    co_await nextFrame();
    throw std::runtime_error("broken");
  });
  EXPECT_THAT(failure([&] { client.frames(2); }), HasSubstr("broken"));
  removeFile(picture);
}

// Everything that can happen in a frame happens in one.
TEST(Engine, RunsThePhasesOfAFrameInTheirOrder) {
  // Static, because local types and lambdas without captures can't use an ordinary local variable.
  static std::string log;
  struct Witness : Picture {
    void start() override { log += "start "; }
    void update() override { log += "update "; }
    void draw(Canvas&, const Affine&, float) override { log += "draw "; }
    void destroyed() override { log += "destroyed "; }
  };
  struct Move : Tween {
    void apply(float) override { log += "tween "; }
  };
  SteppedTime time;
  EngineOptions options;
  options.headless = true;
  options.time = &time;
  Engine engine(options);
  SmallClient game;
  game(engine);
  game.ok->click.subscribe(game.ok.get(), [] {
    log += "click ";
    World::get().find("witness")->destroy();
  });
  engine.frame();
  auto witness = SceneObject::create("witness");
  witness->add<Move>()->play();
  witness->add<Witness>();
  Tasks::get().run([]() -> Task<> {
    co_await nextFrame();
    log += "task ";
    co_await endOfFrame();
    log += "end ";
  });
  // The middle of ok: 480 + 100 and 360 + 50 on a screen of 960 by 720, y up.
  Input::get().fingerDown(1, {580, 410});
  log.clear();
  engine.frame();
  EXPECT_EQ(log, "start update task tween draw end ");
  Input::get().fingerUp(1, {580, 410});
  log.clear();
  engine.frame();
  // Touches are dispatched after the updates but before tweens and drawing, so the witness that
  // the click destroys gets neither. The task had already ended.
  EXPECT_EQ(log, "update click destroyed ");
}

// What the game keeps for the whole run is there for the last hooks and tasks of its scene.
TEST(Engine, EndsInTheReverseOrder) {
  struct Games : Manager<Games> {
    std::string& log;
    explicit Games(std::string& text) : log(text) {}
    ~Games() { log += Canvas::exists() ? "game " : "game too late "; }
  };
  struct Last : Component {
    void destroyed() override { Games::get().log += "scene "; }
  };
  std::string log;
  {
    Driver client([&](Engine& engine) {
      engine.keep(std::make_shared<Games>(log));
      SceneObject::create("last")->add<Last>();
      Tasks::get().run([]() -> Task<> {
        // The loop below never ends, so this speaks only when the task is cancelled, and the world
        // must still be there then.
        const Token held([] { Games::get().log += World::get().find("last") ? "task " : "task too late "; });
        for (;;) co_await nextFrame();
      });
    });
    client.frames(2);
  }
  // Tasks are cancelled before any manager goes. Then the members go from the last one back: the
  // world, what keep was given, and later the canvas.
  EXPECT_EQ(log, "task scene game ");
}

}  // namespace
