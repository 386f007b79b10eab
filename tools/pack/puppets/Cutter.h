#pragma once
#include "engine/puppet/Pose.h"
#include "tools/pack/puppets/Svg.h"

namespace pack::puppets {

// Cuts the drawings of a figure into cells, as finely as they are needed, and puts them together again.
class Cutter {
 public:
  Cutter(const Figure& figure, Sources& sources);

  // The drawings that serve a slot; without one, all of them.
  using Layers = std::vector<int>;
  Layers layersOf(std::optional<int> slot = {}) const;
  std::set<std::string> cellsOf(const Layers& layers) const;
  Image texture(const Layers& layers, const std::set<std::string>& cells);  // which its notes list

  struct View {
    Affine place;                // from the puppet's space to the target's pixels, which count from the top
    std::set<std::string> only;  // parts; none: all
    bool glowing = false;        // light can only be added where there is a ground
  };
  void paint(Bitmap& target, const puppet::Pose& pose, const View& view);
  Rect bounds(const puppet::Pose& pose, View view);  // of what that would paint

 private:
  struct Piece {
    Bitmap pixels;
    puppet::Cell cell;
  };
  const Piece& piece(const Layers& layers, const std::string& cell, float fineness);
  void paintCell(Bitmap& target, const Affine& place, const Layers& layers, const std::string& cell) const;
  template <class Visitor>
  void visit(const puppet::Pose& pose, const View& view, float fineness, Visitor visitor);

  const Figure& figure_;
  std::vector<std::unique_ptr<Svg>> drawings_;  // of each layer
  std::vector<std::set<std::string>> cells_;    // the same
  std::map<std::tuple<Layers, std::string, float>, Piece> pieces_;
};

Box inkOf(const Bitmap& bitmap);  // what isn't clear
void put(Bitmap& target, const Bitmap& picture, int left, int top);

}  // namespace pack::puppets
