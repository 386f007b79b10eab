#pragma once
#include <cstdint>
#include <functional>

// The window that tells all about a piece of equipment. It doesn't open for one that isn't known.
//
//   UIEquipmentDetailDialog::Open(equip_no, [list] { list->ResetListData(); });
struct UIEquipmentDetailDialog {
  enum class Mode { View, Make };

  // One of the player's pieces, or one that this other player's avatar wears. In `Make` it also has the
  // button that decides for the piece: `cb_close` hears of that once the window has gone.
  static void Open(std::uint64_t equip_no, std::uint64_t player_id = 0, Mode mode = Mode::View,
                   std::function<void()> cb_close = {});
  static void OpenEffectPage(std::uint64_t equip_no, std::uint64_t player_id = 0);
  // The player's piece in a list, which hears when it has become a favourite or has ceased to be one. By then
  // the window is gone, and the list may be.
  static void Open(std::uint64_t equip_no, std::function<void()> cb_fav);
  // A kind of piece at level 1; the same as what a plan makes, with a switch to its highest level.
  static void OpenId(std::uint16_t equip_id);
  static void OpenCode(std::uint16_t equip_id);
};
