/*
 * Sets up a new player with chosen pieces of equipment and lets tests name them by kind instead of
 * by their piece numbers. no() turns a kind into the number in the store, cell() into the path of
 * its grid cell, and listed() goes the other way, from the visible icons back to kinds.
 */
#pragma once
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "entities/gdEquipment.h"
#include "game/equipment/detail/UIEquipmentIcons.h"
#include "server/Rewards.h"
#include "tests/tools/Playing.h"

// A new player who also has one piece of each of these kinds.
//
//   Dressing game({105, 201});
//   game.open(View::UIEquipmentListView);
//   game.tap(game.cell(105));
struct Dressing : Playing {
  explicit Dressing(const std::vector<std::uint16_t>& equip_ids)
      : Playing([&](server::Call& call) {
          Newcomer(call);
          for (const auto id : equip_ids) give(call, {RewardKind::eEquip, id, 1});
        }) {}

  static std::uint64_t no(std::uint16_t equip_id) {
    for (const gdEquipment& piece : gdUserData::Equipment().Equipment)
      if (piece.equip_id == equip_id) return piece.equip_no;
    // Throws at once, so a missing piece does not turn into a path that no cell has.
    throw std::runtime_error(formatText("the player has no piece of the kind {0}", equip_id));
  }
  static std::string cell(std::uint16_t equip_id) { return formatText("item_grid/piece_{0}", no(equip_id)); }

  // The kinds in the grid, as one reads them.
  std::vector<int> listed() const {
    auto icons = find("item_grid")->getAllInChildren<UIEquipmentIconBase>();
    std::erase_if(icons, [](auto icon) { return !icon->object()->isActiveInTree(); });
    // Sorts by falling y, then by rising x: icons at (100, 0), (0, -100) and (0, 0) are read as
    // (0, 0), (100, 0), (0, -100).
    std::ranges::sort(icons, {}, [](auto icon) {
      return std::pair(-icon->object()->position().y, icon->object()->position().x);
    });
    std::vector<int> kinds;
    for (const auto icon : icons)
      kinds.push_back(gdUserData::Equipment().GetEquipment(icon->GetEquipNo())->equip_id);
    return kinds;
  }
};
