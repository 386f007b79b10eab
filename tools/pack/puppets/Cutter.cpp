/*
 * Turns the vector drawings of a figure into pixel pieces and uses them in two ways: packed into a
 * texture, or set together as a pose. Both go through piece(), which paints a cell at a given
 * fineness, crops it and keeps it for later calls. For poses, visit() picks the piece of each
 * shown part and works out where it lies; paint() draws it there and bounds() measures it. Layers
 * are known by their index in the figure, and the lists of drawings and cells follow the same
 * order.
 */
#include "tools/pack/puppets/Cutter.h"

#include <algorithm>

#include "engine/data/Json.h"
#include "engine/draw/Raster.h"

namespace pack::puppets {

namespace {

constexpr float texturePixels = 1.25f;  // for one unit of the game
// A layer without a slot serves slots 0 to 4; from 5 on, a layer must name the slot to serve it.
constexpr int firstSlotOnlyByName = 5;  // head pieces have the cells of the hair, which must not show twice

Rect rectOf(const Box& box) {
  return {float(box.left), float(box.top), float(box.width()), float(box.height())};
}

Box wholeOf(const Bitmap& bitmap) { return {0, 0, bitmap.width, bitmap.height}; }

// The root of the determinant is the scale whatever the turn or mirroring; for unequal scales such
// as 2 and 8 it gives 4.
float scaleOf(const Affine& place) { return std::sqrt(std::abs(place.xx * place.yy - place.xy * place.yx)); }

std::array<Vec2, 4> cornersOf(const Rect& area, const Affine& place) {
  return {place({area.x, area.y}), place({area.right(), area.y}), place({area.right(), area.top()}),
          place({area.x, area.top()})};
}

}  // namespace

// Right and bottom lie one past the last pixel: a lone pixel at (3, 5) gives 3, 5, 4, 6. The box
// starts inside out, so a clear bitmap leaves it empty.
Box inkOf(const Bitmap& bitmap) {
  Box ink{bitmap.width, bitmap.height, 0, 0};
  for (int y = 0; y < bitmap.height; ++y)
    for (int x = 0; x < bitmap.width; ++x)
      if (bitmap.row(y)[x] != 0)
        ink = {std::min(ink.left, x), std::min(ink.top, y), std::max(ink.right, x + 1), y + 1};
  return ink.empty() ? Box{} : ink;
}

// What sticks out of the target is cut off. The transform leads from target pixels back to those
// of the picture, hence the negative shift.
void put(Bitmap& target, const Bitmap& picture, int left, int top) {
  const Box area = Box{left, top, left + picture.width, top + picture.height} & wholeOf(target);
  if (!area.empty())
    paintBox(target, area, {&picture, wholeOf(picture), {1, 0, 0, 1, float(-left), float(-top)}});
}

// The figure is kept by reference and must outlive the cutter. Each layer adds one entry to both
// lists, even when it has no groups, or the indices would no longer match.
Cutter::Cutter(const Figure& figure, Sources& sources) : figure_(figure) {
  for (const Layer& layer : figure.layers) {
    const auto text = sources.readIfThere(layer.file);
    if (!text) layer.line->refuse("there is no drawing " + layer.file);
    const auto& drawing = drawings_.emplace_back(std::make_unique<Svg>(layer.file, *text, layer.palette));
    const auto groups = drawing->groups(layer.variant);
    if (groups.empty() && !layer.variant.empty())
      layer.line->refuse("the drawing has no group whose id begins with \"" + layer.variant + "\"");
    auto& cells = cells_.emplace_back(groups.begin(), groups.end());
    for (const std::string& dropped : layer.without) cells.erase(dropped);
  }
}

Cutter::Layers Cutter::layersOf(std::optional<int> slot) const {
  Layers layers;
  for (int i = 0; const Layer& layer : figure_.layers) {
    if (!slot || (layer.slot ? layer.slot == slot : slot < firstSlotOnlyByName)) layers.push_back(i);
    ++i;
  }
  return layers;
}

std::set<std::string> Cutter::cellsOf(const Layers& layers) const {
  std::set<std::string> cells;
  for (int layer : layers) cells.insert(cells_[layer].begin(), cells_[layer].end());
  return cells;
}

// Where drawings are stacked, one that lacks "face-blink" gives its "face": a prop stays on while eyes close.
void Cutter::paintCell(Bitmap& target, const Affine& place, const Layers& layers,
                       const std::string& cell) const {
  const auto& parts = figure_.rig.parts;
  const auto usualOf = [&](const puppet::Part& part) { return figure_.rig.cells[part.cell]; };
  // Cuts endings off until a part has the name as its usual cell: "face-blink-left" becomes
  // "face-blink", then "face". That part's joint is the point about which the layers are scaled
  // and turned; if none is found, it is the origin.
  std::string usual = cell;
  auto part = parts.end();
  while ((part = std::ranges::find(parts, usual, usualOf)) == parts.end() && usual.find('-') != usual.npos)
    usual.erase(usual.rfind('-'));
  const Vec2 joint = part == parts.end() ? Vec2{} : Vec2{part->x, part->y};
  for (int number : layers) {
    const Layer& layer = figure_.layers[number];
    const std::string& group = cells_[number].contains(cell) || part == parts.end() ? cell : usual;
    if (!cells_[number].contains(group)) continue;
    // Read from the right: the joint goes to the origin, the layer is scaled and turned, then it
    // goes back with the shift added.
    const Affine moved = Affine::of(joint + layer.shift, {layer.scale, layer.scale}, layer.turn) *
                         Affine{1, 0, 0, 1, -joint.x, -joint.y};
    drawings_[number]->paint(target, place * moved, layer.variant + group);
  }
}

// The library's own measures of a group are wrong, so a coarse picture of a wide field shows where it lies.
const Cutter::Piece& Cutter::piece(const Layers& layers, const std::string& cell, float fineness) {
  // The fineness is part of the key, so one cell may be kept in several sizes.
  const auto [known, isNew] = pieces_.try_emplace({layers, cell, fineness});
  Piece& made = known->second;
  if (!isNew) return made;
  // The field has 256 pixels a side and shows -1024 to 1024 units; ink outside it is not found.
  constexpr int coarse = 8, reach = 1024;
  Bitmap field(2 * reach / coarse, 2 * reach / coarse);
  paintCell(field, {1.f / coarse, 0, 0, 1.f / coarse, reach / coarse, reach / coarse}, layers, cell);
  const Box rough = inkOf(field);
  // From an edge in the coarse field to a fine pixel: at fineness 2, edge 130 is 130 * 8 - 1024 =
  // 16 units, so pixel 32. The area takes in one more coarse pixel on each side, as a faint edge
  // may not show in the coarse picture.
  const auto fine = [&](int edge) {
    return static_cast<int>(std::floor(float(edge * coarse - reach) * fineness));
  };
  const Box area{fine(rough.left - 1), fine(rough.top - 1), fine(rough.right + 1) + 1,
                 fine(rough.bottom + 1) + 1};
  Bitmap whole(area.width(), area.height());
  paintCell(whole, {fineness, 0, 0, fineness, float(-area.left), float(-area.top)}, layers, cell);

  // A clear rim keeps the edges smooth when it is turned.
  const Box ink = inkOf(whole);
  made.pixels = Bitmap(ink.width() + 2, ink.height() + 2);
  put(made.pixels, whole, 1 - ink.left, 1 - ink.top);
  // The offset is in units of the game and counts the rim: area.left 40, ink.left 3 and fineness 2
  // give (40 + 3 - 1) / 2 = 21.
  made.cell = {cell,
               0,
               0,
               made.pixels.width,
               made.pixels.height,
               float(area.left + ink.left - 1) / fineness,
               float(area.top + ink.top - 1) / fineness,
               1 / fineness};
  return made;
}

Image Cutter::texture(const Layers& layers, const std::set<std::string>& names) {
  std::vector<const Piece*> pieces;
  int width = 1, area = 0;
  for (const std::string& cell : names) {
    const Piece& one = *pieces.emplace_back(&piece(layers, cell, texturePixels * figure_.rig.zoom));
    width = std::max(width, one.pixels.width);
    area += one.pixels.width * one.pixels.height;
  }
  // At least as wide as the widest piece, else about 15 percent over the side of a square of the
  // same area, which leaves room for gaps.
  width = std::max(width, static_cast<int>(std::sqrt(area) * 1.15));
  // Tallest first, so that the pieces in a row have similar heights and waste little. Equal
  // heights stay in the order of their names.
  std::ranges::stable_sort(pieces, std::greater(), [](const Piece* one) { return one->pixels.height; });

  std::vector<puppet::Cell> cells;
  int left = 0, top = 0, bottom = 0;
  for (const Piece* one : pieces) {
    puppet::Cell& cell = cells.emplace_back(one->cell);
    // A piece that doesn't fit starts a new row below the lowest edge so far: in a width of 100,
    // one of 30 can't follow at 80.
    if (left + cell.width > width) std::tie(left, top) = std::pair(0, bottom);
    cell.left = std::exchange(left, left + cell.width);
    cell.top = top;
    bottom = std::max(bottom, top + cell.height);
  }
  Bitmap sheet(width, std::max(bottom, 1));
  for (std::size_t i = 0; i < cells.size(); ++i) put(sheet, pieces[i]->pixels, cells[i].left, cells[i].top);
  Image image = sheet.image();
  image.notes = toJson(cells);
  return image;
}

// Calls the visitor for the shown parts in the order that the pose gives, with a transform from
// the piece's pixels to the target.
template <class Visitor>
void Cutter::visit(const puppet::Pose& pose, const View& view, float fineness, Visitor visitor) {
  const puppet::Rig& rig = figure_.rig;
  for (const int number : pose.shown()) {
    const puppet::Part& part = rig.parts[number];
    if (!view.only.empty() && !view.only.contains(part.name)) continue;
    const Layers layers = layersOf(part.slot);
    const auto cells = cellsOf(layers);
    // If the drawings lack the cell that the pose asks for, the part's usual one serves. A part
    // with neither is passed over.
    const std::string& cell =
        rig.cells[cells.contains(rig.cells[pose[number].cell]) ? pose[number].cell : part.cell];
    if (!cells.contains(cell)) continue;
    const Piece& one = piece(layers, cell, fineness);
    const float pixel = one.cell.pixel;
    visitor(part, pose[number].color, one.pixels,
            view.place * pose[number].place * Affine{pixel, 0, 0, pixel, one.cell.x, one.cell.y});
  }
}

void Cutter::paint(Bitmap& target, const puppet::Pose& pose, const View& view) {
  // Twice as fine as the target: each of its pixels is then the mean of four.
  const float fineness = std::min(2 * scaleOf(view.place) * figure_.rig.zoom, 8.f);
  visit(pose, view, fineness,
        [&](const puppet::Part& part, Color c, const Bitmap& pixels, const Affine& place) {
          // The inverse leads from a pixel of the target to its place in the piece. The colour is
          // multiplied by its alpha beforehand.
          const Paint paint{&pixels,         wholeOf(pixels),
                            place.inverse(), {c.r * c.a, c.g * c.a, c.b * c.a, c.a},
                            nullptr,         part.glows && view.glowing ? Blend::Add : Blend::Mix};
          paintShape(target, wholeOf(target), cornersOf(rectOf(wholeOf(pixels)), place), paint);
        });
}

Rect Cutter::bounds(const puppet::Pose& pose, View view) {
  constexpr float far = 1e9f;
  Vec2 least{far, far}, most{-far, -far};
  visit(pose, view, 1, [&](const puppet::Part&, Color, const Bitmap& pixels, const Affine& place) {
    for (int y = 0; y < pixels.height; ++y)
      for (int x = 0; x < pixels.width; ++x) {
        // The top byte is the alpha; nearly clear pixels would make the bounds too wide.
        if (pixels.row(y)[x] >> 24 < 16) continue;
        const Vec2 at = place({float(x) + 0.5f, float(y) + 0.5f});
        least = {std::min(least.x, at.x), std::min(least.y, at.y)};
        most = {std::max(most.x, at.x), std::max(most.y, at.y)};
      }
  });
  // The points are centres of pixels, so one unit is added on each side to take in their edges. If
  // nothing was seen, least is still above most.
  return least.x > most.x ? Rect{}
                          : Rect{least.x - 1, least.y - 1, most.x - least.x + 2, most.y - least.y + 2};
}

}  // namespace pack::puppets
