#pragma once
#include <cstdint>
#include <iterator>

#include "engine/base/Geometry.h"

namespace btl {

// Scatters the hits that follow each other on one fighter, so that their effects and numbers can be told
// apart.
class HitEffecter {
 public:
  static constexpr int HIT_EFF_FRAME = 5;

  // From the feet. A blow of a motion begins a new run.
  Vec3 CreateGetPos(bool isFirstCall, std::int64_t srcAvatarID) {
    frame = HIT_EFF_FRAME, attackAvatarID = srcAvatarID;
    if (isFirstCall) count = 0, attackCount = -1;
    return places[count++ % std::size(places)];
  }
  // Whether a damage needs an effect of its own: the first after a blow has had the blow's.
  bool CheckComboFrame(std::int64_t srcAvatarID) {
    return srcAvatarID == attackAvatarID && attackCount++ != -1;
  }
  void step() {
    if (frame > 0 && --frame == 0) count = 0, attackCount = 0;
  }

 private:
  static constexpr Vec3 places[] = {{0, 75},  {-50, 100}, {25, 125}, {-50, 50},
                                    {25, 75}, {-25, 100}, {50, 100}, {-25, 25}};
  int frame = 0, attackCount = 0;
  std::size_t count = 0;
  std::int64_t attackAvatarID = 0;
};

}  // namespace btl
