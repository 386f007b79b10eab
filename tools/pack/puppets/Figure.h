#pragma once
#include <set>

#include "engine/puppet/Rig.h"
#include "tools/pack/puppets/Script.h"

namespace pack::puppets {

using Palette = std::map<std::string, Color>;

// One `draw` line.
struct Layer {
  const Line* line = nullptr;
  std::string file;     // below content/
  std::string variant;  // what the ids of its groups begin with
  std::optional<int> slot;
  Vec2 shift;
  float scale = 1, turn = 0;  // about the joint of each group's part
  std::set<std::string> without;
  Palette palette;
};

// All that the lines of a block say, but for what is to be made.
struct Figure {
  struct Face {
    int part = 0;
    Vec2 middle;
    float side = 0;
  };

  puppet::Rig rig;              // with all its clips
  std::set<std::string> poses;  // the labels of clips that only serve others
  std::vector<Layer> layers;    // from back to front
  Palette palette;
  std::optional<Face> face;

  explicit Figure(const std::vector<Said>& lines);
};

bool isOrder(const Line& line);  // one that says what is to be made

}  // namespace pack::puppets
