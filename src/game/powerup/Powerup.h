#pragma once
#include <functional>
#include <optional>

#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"

// The show of a power-up, whatever grows: the materials fly in while the server is asked, then come a flash,
// the mark of success and the gauge. The result window follows once the screen is back.
//
//   const auto before = level();
//   const bool hasGrown = co_await PlayPowerup({.materials = icons, .request = ask, .level = level, …});
//   refresh();
//   if (hasGrown) UIPowerupWnd::Open(name, {}, before, level())->SetTabs(tabs);

struct PowerupLevel {
  int lv_type = 0;  // the curve
  int lv = 0, lv_max = 0;
  std::uint64_t exp = 0;

  float gauge() const;  // full at the cap, and where the curve ends
};

struct Powerup {
  // The hidden child of a layout that is for this kind of thing, and what puts the thing's picture into it.
  struct Group {
    std::string name;
    std::function<void(Ref<SceneObject> group)> fill;
  };
  Group before;  // below "GameObject" of ui_kyouka, with the places "1" to "10"
  Group after;   // in ui_stronger, with the gauge at NAME_window/win_waku

  std::vector<std::uint32_t> materials;               // their pictures; without any there is no show
  std::function<Task<std::optional<int>>()> request;  // the degree of success; nothing when it has failed
  std::function<PowerupLevel()> level;                // as the store has it, before the request and after
  std::function<void(int cue)> voice;
  bool tapSkipsFlash = false;  // the materials and the full levels of the gauge it always skips
  bool tapSkipsLastLevel = true;
};

// Ends with the screen as it was. False: nothing has grown, and the player has been told of any error.
Task<bool> PlayPowerup(Powerup powerup);
