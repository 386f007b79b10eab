/*
 * Works out where each part of a rig stands at a moment, how it is coloured and in which order the
 * visible ones are listed. `take` starts from the rest values, applies the lasting tracks by age
 * and the clip's by frame, then hands placement, visibility and alpha down from parent to child.
 */
#include "engine/puppet/Pose.h"

#include <algorithm>

namespace puppet {

namespace {

Affine about(Vec2 joint, Vec2 shift, Vec2 scale, float degrees) {
  // Read from the right: the joint moves to the origin, is scaled and turned there, and lands at
  // `joint + shift` whatever the angle.
  return Affine::of(joint + shift, scale, degrees) * Affine{1, 0, 0, 1, -joint.x, -joint.y};
}

}  // namespace

void Pose::follow(const std::vector<Track>& tracks, float frame) {
  for (const Track& track : tracks) {
    float& value = parts_[track.part][track.channel];
    value = combined(track.channel, value, track.at(frame));
  }
}

void Pose::take(const Rig& rig, int clip, float frame, float age, std::span<const int> hidden) {
  using enum Channel;
  const int count = static_cast<int>(rig.parts.size());
  parts_.resize(count);
  shown_.reserve(count);
  shown_.clear();
  for (int i = 0; i < count; ++i) {
    for (int channel = 0; channel < static_cast<int>(Count); ++channel)
      parts_[i].values[channel] = atRest(rig.parts[i], static_cast<Channel>(channel));
    parts_[i][Depth] = static_cast<float>(rig.parts[i].depth);
  }
  follow(rig.always, age);
  const Clip* playing = rig.clip(clip);
  if (playing) follow(playing->tracks, frame);
  // After the tracks, so that none of them can show the part again.
  for (int part : hidden) parts_[part][Show] = 0;

  const float across = playing && rig.isMirrored(clip) ? -rig.zoom : rig.zoom;
  // Puts the rig's origin at 0 and flips y. With an origin of 10 and a zoom of 2, x = 13 becomes
  // 6, or -6 when mirrored.
  const Affine ground{across, 0, 0, -rig.zoom, -rig.originX * across, rig.originY * rig.zoom};
  for (int i = 0; i < count; ++i) {
    const Part& part = rig.parts[i];
    State& state = parts_[i];
    // Parents must come before their children in `parts`, as their finished state is read here.
    State* parent = part.parent < 0 ? nullptr : &parts_[part.parent];
    if (parent) {
      state[Show] *= (*parent)[Show];
      state[Alpha] *= (*parent)[Alpha];
    }
    const Vec2 joint{part.x, part.y};
    state.carried = (parent ? parent->carried : ground) *
                    about(joint, {state[X], state[Y]}, {state[ScaleX], state[ScaleY]}, state[Turn]);
    // `Wide` and `Tall` go into `placed` only, so children aren't stretched with the part.
    state.placed = {state.carried * about(joint, {}, {state[Wide], state[Tall]}, 0),
                    {state[Red], state[Green], state[Blue], std::min(state[Alpha], 1.f)},
                    static_cast<int>(state[Cell])};
    if (state[Show] == 0 || !(state[Alpha] > 0)) continue;
    const auto depthOf = [&](int one) { return parts_[one][Depth]; };
    // Equal depths keep the order of the rig.
    shown_.insert(std::ranges::upper_bound(shown_, state[Depth], {}, depthOf), i);
  }
}

}  // namespace puppet
