/*
 * Turns a puppet into bytes and back: a line of JSON with the rig, the picture lengths and the
 * slots, then the pictures one after another. `encode` numbers the pictures as it stores them, and
 * `decode` cuts them out by their lengths in the same order. Each becomes a texture, shared if it
 * is still in use elsewhere, and a `CellMap` that matches the cells named in its notes to the
 * rig's numbers.
 */
#include "engine/puppet/Model.h"

#include <algorithm>
#include <unordered_map>

#include "engine/data/Json.h"
#include "engine/draw/LatePicture.h"

namespace puppet {

namespace {

// The first line of a file. The pictures follow it.
struct Head {
  Rig rig;
  std::vector<std::uint32_t> lengths;  // of the pictures
  // 0 marks a slot without a picture; `decode` counts from 1 and so never fills it.
  std::array<int, slotCount> slots{};  // which picture each shows, from 1
  RECORD(Head, rig, lengths, slots)
};

bool liesIn(const Cell& cell, const Texture& texture) {
  // Compares with the room that is left instead of adding, so large numbers can't overflow. At
  // left 90 in a texture 100 wide, a width of 10 still fits and 11 doesn't.
  return cell.left >= 0 && cell.top >= 0 && cell.width > 0 && cell.height > 0 &&
         cell.width <= texture.width() - cell.left && cell.height <= texture.height() - cell.top;
}

// Models that differ only in how they move come with the same picture, and share it.
Result<TexturePtr> textureOf(ByteView png) {
  // Weak, so that the table keeps no texture alive; one that is gone is read again.
  static std::unordered_map<std::size_t, std::weak_ptr<Texture>> all;
  auto& known = all[std::hash<std::string_view>()(textOf(png))];
  if (auto texture = known.lock()) return texture;
  auto picture = LatePicture::read({png.begin(), png.end()});
  if (!picture) return Failure{picture.error()};
  const TexturePtr texture = Texture::from(std::move(*picture));
  known = texture;
  return texture;
}

}  // namespace

CellMap::CellMap(const Rig& rig, TexturePtr picture) : texture(std::move(picture)) {
  if (!texture || texture->notes().empty()) return;
  cells.resize(rig.cells.size());
  // A cell that is unknown to the rig or reaches beyond the texture is left out, and `find` then
  // falls back to `otherwise`.
  if (const auto listed = fromJson<std::vector<Cell>>(texture->notes()))
    for (const Cell& cell : *listed)
      if (const int number = rig.cellNumber(cell.name); number >= 0 && liesIn(cell, *texture))
        cells[number] = cell;
}

const Cell* CellMap::find(int cell, int otherwise) const {
  // Null stands for a plain picture as well as for a cell that is missing along with its
  // substitute. Both numbers must be valid in the rig.
  if (cells.empty()) return nullptr;
  const auto& found = cells[cell] ? cells[cell] : cells[otherwise];
  return found ? &*found : nullptr;
}

Result<Model> Model::decode(ByteView file) {
  const std::size_t lineEnd = textOf(file).find('\n');
  if (lineEnd == std::string_view::npos) return Failure{"it is no puppet"};
  auto head = fromJson<Head>(textOf(file.first(lineEnd)));
  if (!head) return Failure{head.error()};
  if (std::string mistake = head->rig.mistake(); !mistake.empty()) return Failure{std::move(mistake)};

  Model model{std::move(head->rig)};
  ByteView rest = file.subspan(lineEnd + 1);
  for (int number = 1; std::uint32_t length : head->lengths) {
    // Checked before the cut, since `first` must not ask for more than there is.
    if (length > rest.size()) return Failure{"it is cut off"};
    const auto picture = textureOf(rest.first(length));
    if (!picture) return Failure{picture.error()};
    const CellMap map(model.rig, *picture);
    for (int slot = 0; slot < slotCount; ++slot)
      if (head->slots[slot] == number) model.slots[slot] = map;
    rest = rest.subspan(length);
    ++number;
  }
  return model;
}

Bytes Model::encode(const Rig& rig, const std::array<Bytes, slotCount>& pictures) {
  Head head{rig};
  Bytes stored;
  for (int slot = 0; slot < slotCount; ++slot) {
    const Bytes& picture = pictures[slot];
    if (picture.empty()) continue;
    // The search always succeeds, at the latest at the slot itself. An earlier hit means the
    // picture is already stored: equal ones in slots 0 and 1 both get number 1 and share one
    // length.
    if (const auto first = std::ranges::find(pictures, picture) - pictures.begin(); first < slot) {
      head.slots[slot] = head.slots[first];
      continue;
    }
    head.lengths.push_back(static_cast<std::uint32_t>(picture.size()));
    head.slots[slot] = static_cast<int>(head.lengths.size());
    stored.insert(stored.end(), picture.begin(), picture.end());
  }
  // Comes last because lengths and slots are known only now. `decode` ends the head at the first
  // line break, so the JSON must not contain one.
  const std::string line = toJson(head) + '\n';
  stored.insert(stored.begin(), line.begin(), line.end());
  return stored;
}

}  // namespace puppet
