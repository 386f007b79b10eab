/*
 * Plays the same battles with altered players and compares the turns and falls that come back.
 * Each comparison has a margin, such as 0.95 or 1.03 times, so a tiny difference doesn't pass for
 * an effect.
 */
#include "tools/simulator/Halt.h"

#include <gtest/gtest.h>

namespace simulator {
namespace {

using server::Player;

// Each in a few battles; `build/release/matters` has the whole table.
TEST(Halt, WhatPlayersHaveGainedIsFeltInBattle) {
  const Campaign campaign;
  const auto all = halts(campaign, 4, {4, 5});
  const auto play = [](const Halt& halt, const Way::Change& before) {
    return halt.play({.before = before}, 16);
  };
  const auto bringing = [](std::vector<std::uint16_t> unit_ids) {
    // Captures by copy, as the returned function is called after the parameter unit_ids is gone.
    return [=](const gdTable& tables, Player& player) { bring(tables, player, unit_ids); };
  };
  const std::vector<std::uint16_t> first{1, 2, 8, 14}, dear{7, 9, 10, 30}, supported{1, 2, 8, 11};
  EXPECT_LT(play(all[0], bringing(dear)).turns, 0.95 * play(all[0], bringing(first)).turns);

  const double turns = play(all[1], {}).turns;
  EXPECT_GT(play(all[1], [](auto&, Player& player) { player.u_skill_block.resize(1); }).turns, 1.03 * turns);
  EXPECT_GT(play(all[1], [](auto&, Player& player) { player.u_inchip.clear(); }).turns, 1.03 * turns);

  // The units are brought before the player is exposed, so that expose works on the final party.
  const double falls = play(all[1], [&](const gdTable& tables, Player& player) {
                         bringing(first)(tables, player), expose(tables, player);
                       }).falls;
  EXPECT_GT(falls, 0.2);
  // With 0.4 falls above, the supported party has to stay below 0.3.
  EXPECT_LT(play(all[1], bringing(supported)).falls, 0.75 * falls);
}

}  // namespace
}  // namespace simulator
