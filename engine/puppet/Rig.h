#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/data/Record.h"

// What a puppet is made of, but for its pictures: a tree of parts, and clips that move them. All places are
// those of the drawing, in which y points down and turns go clockwise. docs/art.md tells how one is written.
namespace puppet {

constexpr int framesPerSecond = 30;
constexpr int slotCount = 8;

struct Part {
  std::string name;
  int parent = -1;     // stands before it in the list
  float x = 0, y = 0;  // its joint
  int depth = 0;       // the higher is drawn over the lower
  int slot = 0;
  int cell = 0;  // the usual one, among the rig's names of cells
  bool hidden = false, glows = false;
  RECORD(Part, name, parent, x, y, depth, slot, cell, hidden, glows)
};

// The first ones are added to what other tracks say, from ScaleX on they are multiplied, and of the last two
// the last track counts.
enum class Channel : std::uint8_t {
  X,
  Y,
  Turn,
  Depth,
  ScaleX,
  ScaleY,
  Wide,
  Tall,
  Red,
  Green,
  Blue,
  Alpha,
  Cell,
  Show,
  Count
};

inline float combined(Channel channel, float before, float value) {
  return channel < Channel::ScaleX ? before + value : channel < Channel::Cell ? before * value : value;
}

// What a part has that no track moves.
inline float atRest(const Part& part, Channel channel) {
  if (channel == Channel::Cell) return static_cast<float>(part.cell);
  if (channel == Channel::Show) return part.hidden ? 0 : 1;
  return channel < Channel::ScaleX ? 0 : 1;
}

// How a value arrives at a key.
enum class Ease : std::uint8_t { Soft, In, Out, Linear, Back, Cut };

struct Key {
  int frame = 0;
  float value = 0;
  Ease ease = Ease::Soft;
  RECORD(Key, frame, value, ease)
};

struct Track {
  int part = 0;
  Channel channel = Channel::X;
  int period = 0;  // after so many frames it begins anew; 0: never
  std::vector<Key> keys;
  RECORD(Track, part, channel, period, keys)

  float at(float frame) const;
};

// What a clip tells the game when it passes a frame: a number or a text.
struct KeyData {
  int frame = 0;
  std::string part;
  std::optional<int> number;
  std::string text;
  RECORD(KeyData, frame, part, number, text)
};

struct Mark {
  std::string name;
  int frame = 0;
  RECORD(Mark, name, frame)
};

struct Clip {
  std::string label;
  int frames = 1;
  std::vector<Track> tracks;
  std::vector<KeyData> data;  // by frame
  std::vector<Mark> marks;
  RECORD(Clip, label, frames, tracks, data, marks)
};

struct Rig {
  float originX = 0, originY = 0, zoom = 1;
  std::vector<Part> parts;
  std::vector<std::string> cells;     // their names
  std::vector<std::string> cellMaps;  // the names of the slots, as far as they have one
  std::vector<Track> always;          // lie under every clip, and keep their own time
  std::vector<Clip> clips;
  RECORD(Rig, originX, originY, zoom, parts, cells, cellMaps, always, clips)

  // Clips are numbered in their order, and after them their mirrored twins, whose labels end in "_re".
  int clipNumber(std::string_view label) const;  // -1: none
  const Clip* clip(int number) const;
  bool isMirrored(int number) const { return number >= static_cast<int>(clips.size()); }
  int partNumber(std::string_view name) const;  // -1: none
  int cellNumber(std::string_view name) const;  // -1: none

  std::string mistake() const;  // why it can't be played; empty when it can
};

// The picture of one part within a texture. A texture has the list of its cells as JSON in its notes.
struct Cell {
  std::string name;
  int left = 0, top = 0, width = 0, height = 0;  // in the texture's pixels
  float x = 0, y = 0;                            // where its top left corner lies in the drawing
  float pixel = 1;                               // the side of one there
  RECORD(Cell, name, left, top, width, height, x, y, pixel)
};

}  // namespace puppet
