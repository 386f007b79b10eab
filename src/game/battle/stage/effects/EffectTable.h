#pragma once
#include <cstdint>
#include <span>

#include "engine/base/Geometry.h"
#include "gvg/Statuses.h"

namespace btl {

// One effect of the stage: what is shown where, and what is heard.
struct EffectRow {
  std::uint32_t particle = 0;  // the resource on the stage
  std::uint32_t gui = 0;       // that in front of the HUD
  int sound = 0;               // of `BattleSE`
  Vec3 offset;
  float erase = 0;  // the seconds that `gui` stays after its end
  gvg::Cue cue = gvg::Cue::Named;

  std::uint32_t id() const { return gvg::idInLog(particle, gui, cue); }
};

std::span<const EffectRow> effectTable();
const EffectRow* effectRow(std::uint32_t id);  // nothing when there is none

}  // namespace btl
