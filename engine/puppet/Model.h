#pragma once
#include <array>
#include <memory>

#include "engine/draw/Texture.h"
#include "engine/puppet/Rig.h"

namespace puppet {

// A texture as a rig sees it.
struct CellMap {
  TexturePtr texture;
  std::vector<std::optional<Cell>> cells;  // by the rig's numbers; empty for a plain picture

  CellMap() = default;
  CellMap(const Rig& rig, TexturePtr picture);
  const Cell* find(int cell, int otherwise) const;
};

// What a .puppet file holds: a rig, and the textures that it comes with.
struct Model {
  Rig rig;
  std::array<CellMap, slotCount> slots;

  static Result<Model> decode(ByteView file);
  // `pictures` are PNG files by slot. An empty one is none, and equal ones are stored once.
  static Bytes encode(const Rig& rig, const std::array<Bytes, slotCount>& pictures);
};

}  // namespace puppet
