#pragma once
#include <array>
#include <span>

#include "engine/base/Geometry.h"
#include "engine/puppet/Rig.h"

namespace puppet {

// Where all parts of a rig are at one moment. Kept between frames, it needs no new memory.
//
//   pose.take(rig, rig.clipNumber("win"), 20);
//   for (int part : pose.shown()) draw(pose[part]);
class Pose {
 public:
  struct Placed {
    Affine place;  // from the drawing to the puppet's own space, where the feet stand on 0 0 and y points up
    Color color;
    int cell = 0;
  };

  // Without a clip it is the rest pose. `age` is the frame of the tracks that run always. The parts in
  // `hidden` are left out with their children.
  void take(const Rig& rig, int clip, float frame, float age = 0, std::span<const int> hidden = {});

  std::span<const int> shown() const { return shown_; }  // from back to front
  const Placed& operator[](int part) const { return parts_[part].placed; }

 private:
  struct State {
    std::array<float, static_cast<int>(Channel::Count)> values;
    Affine carried;  // what its children get
    Placed placed;
    float& operator[](Channel channel) { return values[static_cast<int>(channel)]; }
  };
  void follow(const std::vector<Track>& tracks, float frame);

  std::vector<State> parts_;
  std::vector<int> shown_;
};

inline Rect areaOf(const Cell& cell) {
  return {cell.x, cell.y, static_cast<float>(cell.width) * cell.pixel,
          static_cast<float>(cell.height) * cell.pixel};
}

}  // namespace puppet
