#pragma once
#include <cstdint>

// The window that tells all about a piece of equipment. It has no layout yet.
struct UIEquipmentDetailDialog {
  // One of the player's pieces, or one that this other player's avatar wears.
  static void Open(std::uint64_t /*equip_no*/, std::uint64_t /*player_id*/ = 0) {}
  static void OpenEffectPage(std::uint64_t /*equip_no*/, std::uint64_t /*player_id*/ = 0) {}
  static void OpenId(std::uint16_t /*equip_id*/) {}  // as the table has it
};
