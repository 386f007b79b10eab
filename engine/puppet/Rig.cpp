/*
 * Works out track values at fractional frames, turns names into numbers, and checks whether a rig
 * can be played. mistake is the gate for the rest: Track::at relies on keys that are present and
 * sorted, which isSound tests. A clip and its mirrored twin share one Clip, and just their numbers
 * tell them apart.
 */
#include "engine/puppet/Rig.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Geometry.h"
#include "engine/motion/Curve.h"

namespace puppet {

namespace {

constexpr int longestClip = 100'000;

float eased(Ease ease, float time) {
  switch (ease) {
    case Ease::Soft:
      return along(Curve::EaseInOut, time);
    case Ease::In:
      return along(Curve::EaseIn, time);
    case Ease::Out:
      return along(Curve::EaseOut, time);
    case Ease::Linear:
      return time;
    case Ease::Back:
      // Starts at 0, ends at 1 and overshoots between: halfway it gives 1 + 0.25 * 0.35, about
      // 1.09.
      return 1 + (time - 1) * (time - 1) * (2.7f * (time - 1) + 1.7f);
    case Ease::Cut:
      // The value before holds until the key's own frame, where Track::at has moved on to that
      // key.
      break;
  }
  return 0;
}

template <class List, class Name = std::identity>
int numberIn(const List& list, std::string_view name, Name nameOf = {}) {
  const auto found = std::ranges::find(list, name, nameOf);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

bool isBelow(int number, std::size_t count) {
  return number >= 0 && static_cast<std::size_t>(number) < count;
}

bool isSound(const Rig& rig, const Track& track) {
  const auto isSoundKey = [&](const Key& key) {
    // Written as a negated comparison so that NaN is refused too. A cell key must be a Cut, since
    // a blend of two cell numbers would name an unrelated cell.
    if (!isBelow(key.frame, longestClip + 1) || !(std::abs(key.value) < 1e6f)) return false;
    return track.channel != Channel::Cell ||
           (key.ease == Ease::Cut && isBelow(static_cast<int>(key.value), rig.cells.size()));
  };
  return isBelow(track.part, rig.parts.size()) && track.channel < Channel::Count && !track.keys.empty() &&
         std::ranges::is_sorted(track.keys, {}, &Key::frame) && std::ranges::all_of(track.keys, isSoundKey);
}

}  // namespace

float Track::at(float frame) const {
  if (period > 0) frame = std::fmod(frame, static_cast<float>(period));
  const auto next = std::ranges::find_if(keys, [&](const Key& key) { return float(key.frame) > frame; });
  if (next == keys.begin()) return next->value;
  const Key& last = next[-1];
  if (next == keys.end()) return last.value;
  // The divisor is at least 1, because last is not after the frame and next is, even where two
  // keys share a frame. Linear keys of 0 at 0 and -20 at 10 give -10 at frame 5.
  const float time = (frame - float(last.frame)) / float(next->frame - last.frame);
  return mix(last.value, next->value, eased(next->ease, time));
}

int Rig::clipNumber(std::string_view label) const {
  const int own = numberIn(clips, label, &Clip::label);
  // A clip whose own label ends in "_re" comes before a twin. Among three clips the twin of number
  // 0 is 3, which clip() leads back to 0.
  if (own >= 0 || !label.ends_with("_re")) return own;
  const int twin = numberIn(clips, label.substr(0, label.size() - 3), &Clip::label);
  return twin < 0 ? -1 : twin + static_cast<int>(clips.size());
}

const Clip* Rig::clip(int number) const {
  return isBelow(number, 2 * clips.size()) ? &clips[number % clips.size()] : nullptr;
}

int Rig::partNumber(std::string_view name) const { return numberIn(parts, name, &Part::name); }

int Rig::cellNumber(std::string_view name) const { return numberIn(cells, name); }

std::string Rig::mistake() const {
  const auto areSound = [&](const std::vector<Track>& tracks) {
    return std::ranges::all_of(tracks, [&](const Track& track) { return isSound(*this, track); });
  };
  // A parent must have a lower number than its child, which rules out circles.
  for (std::size_t i = 0; i < parts.size(); ++i)
    if (const Part& part = parts[i]; (part.parent != -1 && !isBelow(part.parent, i)) ||
                                     !isBelow(part.slot, slotCount) || !isBelow(part.cell, cells.size()))
      return "the part \"" + part.name + "\" is broken";
  if (cellMaps.size() > slotCount) return "it has too many cell maps";
  if (!areSound(always)) return "its rest pose is broken";
  for (const Clip& clip : clips) {
    const auto isInside = [&](const auto& one) { return one.frame >= 0 && one.frame < clip.frames; };
    if (clip.frames < 1 || clip.frames > longestClip || !areSound(clip.tracks) ||
        !std::ranges::all_of(clip.data, isInside) || !std::ranges::all_of(clip.marks, isInside) ||
        !std::ranges::is_sorted(clip.data, {}, &KeyData::frame))
      return "the clip \"" + clip.label + "\" is broken";
  }
  return {};
}

}  // namespace puppet
