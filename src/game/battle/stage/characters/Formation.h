#pragma once
#include <array>
#include <cstdint>

#include "engine/scene/SceneObject.h"

namespace btl {

// Where the fighters stand, and who has which of the places in front. Side 0 is the right one. The places are
// numbered through both sides: 0 to 4 on the right, 5 to 9 on the left.
class Formation {
 public:
  static constexpr int FRONT_MEMBER = 5, places = 2 * FRONT_MEMBER;
  static constexpr std::int64_t nobody = -1;

  Formation() { frontAvatarIDs.fill(nobody); }
  void takeMarks(Ref<SceneObject> view);  // the scene's placeholders, which then go

  std::int64_t at(int place) const { return place >= 0 && place < places ? frontAvatarIDs[place] : nobody; }
  int placeOf(std::int64_t avatarID) const;    // -1: none
  int enter(std::int64_t avatarID, int side);  // its place, or the first free one; -1: none is
  void leave(std::int64_t avatarID);

  // Fewer than five stand closer to the middle of their side.
  void spread(int side, int members);
  Vec3 position(int place) const { return frontCharaPositions[place]; }
  Vec3 backPosition(int side) const { return backCharaPosition[side]; }

 private:
  std::array<std::int64_t, places> frontAvatarIDs;
  std::array<Vec3, places> marks_, frontCharaPositions;
  std::array<Vec3, 2> backCharaPosition;
};

}  // namespace btl
