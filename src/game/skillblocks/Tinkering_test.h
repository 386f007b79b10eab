#pragma once
#include "app/device/UUID.h"
#include "data/gdUserData.h"
#include "engine/base/Format.h"
#include "entities/gdSkillBlock.h"
#include "server/Rewards.h"
#include "tests/tools/Playing.h"

// A new player with these chips and no others, on a server where feeding always has the usual success:
//
//   Tinkering game({{101}, {103, 5}});
//   game.open(View::UIInChipSellView);
//   game.tap(game.cell(1));
struct Tinkering : Playing {
  struct Chip {
    std::uint16_t id = 0;
    std::uint8_t rank = 0;
    std::uint32_t num = 1;
  };
  explicit Tinkering(const std::vector<Chip>& chips, const Prepare& more = {})
      : Playing(R"({"growth": [{"success_degree": 1}]})") {
    server().change(server().addPlayer(UUID::Identifier(), "ナギ"), [&](server::Call& call) {
      Newcomer(call);
      for (const auto& [id, rank, num] : chips)
        give(call, {.type = RewardKind::eInchip, .value = id, .num = num, .param_rank = rank});
      for (const auto& chip : call.player.u_inchip) no.push_back(chip.inchip_no);
      if (more) more(call);
    });
    restartLoggedIn();
  }

  std::vector<std::uint64_t> no;  // the chips' numbers; the rest goes by their places in this list
  const gdInchip* chip(int index) const { return gdUserData::Inchip().QelInchip.find(no.at(index)); }
  std::string cell(int index) const { return formatText("grid/button_{0}", no.at(index)); }
  static std::string slot(int index) { return formatText("icon_pos/slot_{0:D2}", index); }
  static const gdSkillBlock& block(std::uint16_t id) { return *gdUserData::SkillBlock().GetSkillBlock(id); }

  // Agrees to a feeding and waits until the show is over, but for the tap that ends it.
  void feed() {
    tap("btn00_m");
    tap("btn_dialog_r");
    until([&] { return shows("ui_stronger/next"); }, 1500);
  }
};
