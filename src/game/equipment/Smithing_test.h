/*
 * Prepares a player on the test server with exactly the given things and money, then restarts the
 * client logged in as that player. The helpers tap through the power-up, crafting and selection
 * screens, addressing pieces by their number. Tests get these numbers from no for the given
 * pieces, or from numberOf() for pieces made later.
 */
#pragma once
#include "app/device/UUID.h"
#include "data/gdUserData.h"
#include "data/gdUserGeneral.h"
#include "engine/base/Format.h"
#include "entities/gdEquipment.h"
#include "server/Rewards.h"
#include "tests/tools/Playing.h"

// A new player with these things and no other items, on a server where feeding always has the usual success:
//
//   Smithing game({Smithing::piece(105), Smithing::item(151, 3)}, 5000);
//   game.open(View::UIEquipmentSellView);
//   game.tap(game.cell(game.no[0]));
struct Smithing : Playing {
  using Thing = bsNetResCommonReward;
  static Thing piece(std::uint32_t id, std::uint32_t num = 1, std::uint8_t lv = 1) {
    return {.type = RewardKind::eEquip, .value = id, .num = num, .param_lv = lv};
  }
  static Thing item(std::uint32_t id, std::uint32_t num) { return {RewardKind::eItem, id, num}; }
  static Thing plan(std::uint32_t id, std::uint32_t num = 1) { return {RewardKind::eCode, id, num}; }

  // The order inside matters: Pauper() comes first, since money and plans are set on top of what
  // it leaves, and more runs last, so it can alter the given things.
  Smithing(const std::vector<Thing>& things, std::uint32_t money, const Prepare& more = {})
      : Playing(R"({"growth": [{"success_degree": 1}]})") {
    server().change(server().addPlayer(UUID::Identifier(), "ナギ"), [&](server::Call& call) {
      Pauper(call);
      call.player.u_status.dovin = money;
      call.player.u_code.clear();
      // Pieces given below get higher numbers than this, which tells them from pieces the player
      // already had.
      const std::uint64_t before = call.player.last_no;
      for (const Thing& thing : things) give(call, thing);
      for (const auto& one : call.player.u_equip)
        if (one.equip_no > before) no.push_back(one.equip_no);
      if (more) more(call);
    });
    // The player was changed on the server alone, so the client has to log in to load the result.
    restartLoggedIn();
  }

  std::vector<std::uint64_t> no;  // of the pieces that were given
  static std::string cell(std::uint64_t equip_no) { return formatText("item_grid/piece_{0}", equip_no); }
  static const gdEquipment* held(std::uint64_t equip_no) {
    return gdUserData::Equipment().Equipment.find(equip_no);
  }
  // The first piece of the kind in the store, or 0 if there is none. With several of a kind, use
  // no instead.
  static std::uint64_t numberOf(std::uint16_t equip_id) {
    for (const gdEquipment& one : gdUserData::Equipment().Equipment)
      if (one.equip_id == equip_id) return one.equip_no;
    return 0;
  }
  static std::uint32_t dovin() { return gdUserData::General().Dovin(); }

  void makeFavourite(std::uint64_t equip_no) {
    longTap(cell(equip_no));
    tap("btn_fav");
    back();
  }

  // ---- the power-up screen
  static constexpr const char* strengthen = "ui_equipment_strengthening_01(Clone)/btn_decide";
  void chooseTarget(std::uint64_t equip_no) {
    tap("item/bg_1");
    tap(cell(equip_no));
    tap("anchor_btn/btn_decide");
  }
  // Rows count from 0 and are padded to three digits: row 1 is icon_001.
  static std::string plus(int row) { return formatText("item_grid/icon_{0:D3}/btn_right", row); }
  void add(int row, int times) {
    while (times-- > 0) tap(plus(row));
  }

  // ---- the crafting screen
  static constexpr const char* make = "ui_equipment_making_02(Clone)/btn_decide";
  static std::string slot(int number) { return formatText("item_pos_{0}/icon", number); }
  // Opens the slot, picks the piece in the grid and confirms. The piece must be selectable there,
  // so not one that is worn.
  void choose(int number, std::uint64_t equip_no) {
    tap(slot(number));
    tap(cell(equip_no));
    tap("anchor_btn/btn_decide");
  }

  // Waits for the end of a show, and taps it away.
  void watch(const std::string& show) {
    // The "next" mark appears when the show can be tapped away. Two more frames pass before the
    // press.
    until([&] { return shows(show + "/next"); }, 1500);
    frames(2);
    press({100, 100});
  }
};
