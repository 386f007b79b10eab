/*
 * Shares out the front places of the two sides and works out where each one stands. The marks
 * taken from the scene are the fixed base: spread mixes pairs of them into the current positions,
 * while enter and leave change who holds a place and move nothing. takeMarks has to come before
 * spread, which reads the marks.
 */
#include "game/battle/stage/characters/Formation.h"

#include <algorithm>

namespace btl {
namespace {

// For each number of members, each place lies half way between two marks.
constexpr int layouts[][Formation::FRONT_MEMBER][2] = {
    {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}},  // none, or all
    {{1, 1}, {0, 0}, {2, 2}, {3, 3}, {4, 4}},  // one
    {{0, 1}, {1, 2}, {2, 2}, {3, 3}, {4, 4}},  // two
    {{0, 1}, {1, 2}, {3, 4}, {3, 3}, {4, 4}},  // three
    {{1, 1}, {2, 2}, {3, 3}, {4, 4}, {4, 4}},  // four
};

}  // namespace

void Formation::takeMarks(Ref<SceneObject> view) {
  const auto take = [&](const std::string& path) {
    const auto mark = view->find(path);
    const Vec3 position = mark->position();
    mark->destroy();
    return position;
  };
  for (int side = 0; side < 2; ++side) {
    const std::string number = std::to_string(side);
    for (int i = 0; i < FRONT_MEMBER; ++i)
      marks_[side * FRONT_MEMBER + i] = take("characters" + number + "/chara" + std::to_string(i));
    backCharaPosition[side] = take("backpos" + number);
  }
  // Until a spread, each place stands on its own mark.
  frontCharaPositions = marks_;
}

int Formation::placeOf(std::int64_t avatarID) const {
  const auto found = std::ranges::find(frontAvatarIDs, avatarID);
  // A search for nobody would hit the first free place, hence this test.
  return avatarID == nobody || found == frontAvatarIDs.end()
             ? -1
             : static_cast<int>(found - frontAvatarIDs.begin());
}

int Formation::enter(std::int64_t avatarID, int side) {
  // Whoever already has a place keeps it, even one on the other side.
  if (const int place = placeOf(avatarID); place >= 0) return place;
  for (int place = side * FRONT_MEMBER; place < (side + 1) * FRONT_MEMBER; ++place)
    if (frontAvatarIDs[place] == nobody) {
      frontAvatarIDs[place] = avatarID;
      return place;
    }
  return -1;
}

void Formation::leave(std::int64_t avatarID) { std::ranges::replace(frontAvatarIDs, avatarID, nobody); }

void Formation::spread(int side, int members) {
  const int first = side * FRONT_MEMBER;
  // Two members on side 1: place 5 lies between marks 5 and 6, place 6 between 6 and 7.
  for (int place = first; const auto& [one, other] : layouts[members % FRONT_MEMBER])
    frontCharaPositions[place++] = mix(marks_[first + one], marks_[first + other], 0.5f);
}

}  // namespace btl
