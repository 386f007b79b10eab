/*
 * Builds a figure from the lines of its blocks: a rig with parts and clips, and the drawings laid
 * over each other. The constructor hands motion lines to Motions and part lines to Skeleton, and
 * reads the rest itself. Lines that refer to parts are settled only at the end, because later
 * lines may still add, replace or move parts. So the skeleton goes into the rig first, then the
 * motions are finished, and the face is looked up last.
 */
#include "tools/pack/puppets/Figure.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "tools/pack/puppets/Motions.h"

namespace pack::puppets {

namespace {

// The parts from back to front, while they still know their parents by name.
class Skeleton {
 public:
  void add(const Line& line) {
    Words words(line);
    Bone bone{&line, {words.word()}};
    bone.parent = words.word();
    bone.cell = bone.part.name;
    bone.part.x = words.number();
    bone.part.y = words.number();
    // A part named again replaces the earlier one wholly but takes its place in the order, unless
    // "behind" or "before" moves it. A new part goes to the front.
    auto place = std::ranges::find(bones_, bone.part.name, nameOf);
    if (place != bones_.end()) place = bones_.erase(place);
    while (!words.done()) {
      if (words.take("slot"))
        bone.part.slot = words.whole(0, puppet::slotCount - 1);
      else if (words.take("cell"))
        bone.cell = words.word();
      else if (words.take("hidden"))
        bone.part.hidden = true;
      else if (words.take("glow"))
        bone.part.glows = true;
      else if (words.take("behind"))
        place = find(words.word(), line);
      else if (words.take("before"))
        place = find(words.word(), line) + 1;
      else
        words.refuseNext();
    }
    // Inserting at another part's place puts this one behind it; one further on puts it in front.
    bones_.insert(place, bone);
  }

  void moveJoint(const Line& line) {
    Words words(line);
    puppet::Part& part = find(words.word(), line)->part;
    part.x = words.number();
    part.y = words.number();
  }

  void putInto(puppet::Rig& rig) {
    for (const Bone& bone : bones_) put(bone, rig, 0);
  }

 private:
  struct Bone {
    const Line* line;
    puppet::Part part;
    std::string parent, cell;
  };
  static const std::string& nameOf(const Bone& bone) { return bone.part.name; }

  std::vector<Bone>::iterator find(const std::string& name, const Line& asker) {
    const auto found = std::ranges::find(bones_, name, nameOf);
    if (found == bones_.end()) asker.refuse("there is no part \"" + name + "\"");
    return found;
  }

  // After its parent.
  int put(const Bone& bone, puppet::Rig& rig, std::size_t below) {
    // A child that came earlier may have entered this part already.
    if (const int known = rig.partNumber(bone.part.name); known >= 0) return known;
    // A chain of parents without a loop can't be longer than the number of parts. If two parts are
    // each other's parents, the fourth call has below at 3 and stops.
    if (below > bones_.size()) bone.line->refuse("the part is its own ancestor");
    puppet::Part part = bone.part;
    if (bone.parent != "-") part.parent = put(*find(bone.parent, *bone.line), rig, below + 1);
    // The rig lists parents first, so the order of drawing is kept as a number. For a hand behind
    // its parent body, the body is part 0 with depth 1 and the hand part 1 with depth 0. The bone
    // must be an element of the list itself, not a copy.
    part.depth = static_cast<int>(&bone - bones_.data());
    part.cell = enterCell(rig, bone.cell);
    rig.parts.push_back(part);
    return static_cast<int>(rig.parts.size()) - 1;
  }

  std::vector<Bone> bones_;
};

Layer layerOf(const Said& said) {
  Words words(*said.line);
  // "cat#red" reads cat.svg and uses the groups whose ids begin with "red."; without "#" there is
  // no prefix.
  const auto name = split(words.word(), "#");
  Layer layer{said.line, folder + "/" + name[0] + ".svg", name.size() > 1 ? name[1] + "." : "", said.slot};
  while (!words.done()) {
    if (words.take("slot"))
      layer.slot = words.whole(0, puppet::slotCount - 1);
    else if (words.take("at"))
      layer.shift = words.point();
    else if (words.take("scale"))
      layer.scale = words.number();
    else if (words.take("turn"))
      layer.turn = words.number();
    else
      words.refuseNext();
  }
  return layer;
}

// Where blocks are joined, each keeps the colours that it came with, unless a mere palette follows it.
Palette paletteOf(const std::vector<Said>& lines, std::optional<int> term = {}) {
  const auto draws = [&](int other) {
    return std::ranges::any_of(
        lines, [&](const Said& said) { return said.term == other && said.line->words[0] == "draw"; });
  };
  Palette palette;
  // The first round takes all colours, later lines over earlier ones. The second lays the term's
  // own over them again, then those of later terms that draw nothing. If terms 0 and 1 draw and 2
  // doesn't, a layer of term 0 ends with the colours of 0 and 2 on top.
  for (const bool own : {false, true})
    for (const Said& said : lines) {
      if (said.line->words[0] != "colors") continue;
      if (own && (!term || said.term < *term || (said.term > *term && draws(said.term)))) continue;
      for (Words words(*said.line); !words.done();) {
        const std::string& name = words.word();
        palette[name] = said.line->colorOf(words.word());
      }
    }
  return palette;
}

}  // namespace

bool isOrder(const Line& line) {
  return std::set<std::string_view>{"model", "models", "texture", "picture", "sprite"}.contains(
      line.words[0]);
}

Figure::Figure(const std::vector<Said>& lines) : palette(paletteOf(lines)) {
  Skeleton skeleton;
  Motions motions(rig);
  // If there are several face lines, the last one holds.
  const Line* faceLine = nullptr;
  for (const Said& said : lines) {
    const Line& line = *said.line;
    if (isOrder(line) || motions.take(line)) continue;
    if (!line.body.empty()) line.body[0].refuse("only clips, poses and pictures have indented lines");
    Words words(line, 0);
    if (words.take("part")) {
      skeleton.add(line);
    } else if (words.take("joint")) {
      skeleton.moveJoint(line);
    } else if (words.take("origin")) {
      rig.originX = words.number();
      rig.originY = words.number();
    } else if (words.take("zoom")) {
      // Zooms multiply, and the product is checked after each line: 0.5 twice gives 0.25.
      rig.zoom *= words.number();
      if (rig.zoom < 0.05f || rig.zoom > 20) line.refuse("the zoom must lie between 0.05 and 20");
    } else if (words.take("face")) {
      faceLine = &line;
    } else if (words.take("draw")) {
      layers.push_back(layerOf(said));
      layers.back().palette = paletteOf(lines, said.term);
    } else if (words.take("without")) {
      // This reaches only the layers drawn so far; those of later lines keep the cell.
      for (Layer& layer : layers) layer.without.insert(line.words.begin() + 1, line.words.end());
    } else if (!words.take("colors")) {
      words.refuseNext();
    }
  }
  // The motions look up parts by name and read their values at rest, so the parts must be in the
  // rig before finish().
  skeleton.putInto(rig);
  poses = motions.finish();
  if (faceLine) {
    Words words(*faceLine);
    face = {partOf(rig, words.word(), *faceLine), words.point(), words.number()};
    if (face->side < 1) faceLine->refuse("the face has no size");
  }
}

}  // namespace pack::puppets
