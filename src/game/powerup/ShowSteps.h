#pragma once
#include <functional>

#include "engine/task/Task.h"
#include "game/powerup/UIEquipmentEffectBase.h"
#include "ui/widgets/UITweenManager.h"

// The two halves of a show in which materials become something, whether it grows or is made.
//
//   if (!co_await PlayGathering({.layout = Resource::ui_sakusei, .request = ask, …})) co_return;
//   const Unveiling after(Resource::ui_equipment_making);
//   co_await after.play(Fade);
//   co_await after.tapped();

// The materials fly in one after the other while the server is asked; then the screen turns white.
struct Gathering {
  std::uint32_t layout = 0;  // with a hidden "white_out"
  std::string group;         // what is seen of it until then, with the places "1", "2" … hidden below
  std::function<void(Ref<SceneObject> group)> fill;
  int jingle = 0;

  std::vector<int> places;               // in the order in which they set off
  std::vector<std::uint32_t> materials;  // the picture on each of them
  double firstDelay = 0, flash = 0;      // in seconds
  enum Skips { Nothing, Materials, Everything } tapSkips = Nothing;

  std::function<Task<bool>()> request;
};

// Ends when the flash is over and the server has agreed; a failure ends it at once, with false.
Task<bool> PlayGathering(Gathering gathering);

// What has come of it, shown in stages that are the groups of the layout's tweens.
class Unveiling : public FullScreen {
 public:
  explicit Unveiling(std::uint32_t layout);

  Task<> play(int stage) const;
  Task<> tapped() const;  // shows "next"

 private:
  Ref<UITweenManager> tweens_;
};
