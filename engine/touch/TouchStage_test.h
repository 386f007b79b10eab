#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/scene/World.h"
#include "engine/touch/Input.h"
#include "engine/touch/TouchArea.h"
#include "engine/touch/TouchRouter.h"
#include "engine/ui/Painter.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Screen.h"

// For tests: all that a touch needs on its way, a camera that shows the 960 x 720 virtual pixels as many of
// the screen's, and a log of what happened.
struct TouchStage {
  SteppedTime time;
  Clock clock{time};
  Tasks tasks;
  Screen screen;
  Painter painter;
  Input input;
  TouchRouter router;
  World world;
  Ref<Camera> camera = addCamera(0);
  std::string log;

  void note(std::string_view event) { log += (log.empty() ? "" : ", ") + std::string(event); }
  std::string takeLog() { return std::exchange(log, {}); }

  Ref<Camera> addCamera(int order) {
    auto added = SceneObject::create("camera")->add<Camera>();
    added->order = order;
    return added;
  }
  // A widget; places are counted from the middle of the screen or of the parent.
  Ref<SceneObject> addBox(std::string name, Ref<SceneObject> parent, Vec2 place, Vec2 size, int depth = 0) {
    auto box = SceneObject::create(std::move(name), parent);
    box->setPosition(place);
    auto widget = box->add<Picture>();
    widget->setSize(size);
    widget->setDepth(depth);
    return box;
  }

  void frame(double seconds = 1. / 30) {
    time.now += seconds;
    clock.beginFrame();
    input.beginFrame();
    world.runStarts();
    world.runUpdates();
    router.dispatch();
    tasks.step();
    world.removeDestroyed();
  }

  // One frame for each of the steps: "down 10 20, move 5 0, wait 0.6, up". Places are counted from the
  // middle.
  void play(std::string_view steps) {
    for (const std::string& step : split(steps, ", ")) {
      const auto words = split(step, " ");
      const auto number = [&](std::size_t i) { return parseNumber<float>(words.at(i)).value(); };
      if (words[0] == "down") input.fingerDown(1, finger_ = Vec2{480 + number(1), 360 + number(2)});
      if (words[0] == "move") input.fingerMoved(1, finger_ += {number(1), number(2)});
      if (words[0] == "up") input.fingerUp(1, finger_);
      if (words[0] == "cancel") input.cancelFingers();
      frame(words[0] == "wait" ? number(1) : 1. / 30);
    }
  }
  void tap(Vec2 place) { play("down " + printNumber(place.x) + " " + printNumber(place.y) + ", up"); }

 private:
  Vec2 finger_;
};
