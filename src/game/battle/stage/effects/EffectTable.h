#pragma once
#include <cstdint>
#include <span>

#include "engine/base/Geometry.h"

namespace btl {

// One effect of the stage: what is shown where, and what is heard.
struct EffectRow {
  // What the battle's log may ask for by the row's id.
  enum Cue {
    Named,   // nothing: it is an operation of BattleEffect
    OnNew,   // at once, when the thing is new
    Always,  // at once, whatever the reason
    Queued,  // when it is new, and after the fighter's earlier ones
  };

  std::uint32_t particle = 0;  // the resource on the stage
  std::uint32_t gui = 0;       // that in front of the HUD
  int sound = 0;               // of `BattleSE`
  Vec3 offset;
  float erase = 0;  // the seconds that `gui` stays after its end
  Cue cue = Named;

  std::uint32_t id() const { return cue == Queued || !gui ? particle : gui; }
};

std::span<const EffectRow> effectTable();
const EffectRow* effectRow(std::uint32_t id);  // nothing when there is none

}  // namespace btl
