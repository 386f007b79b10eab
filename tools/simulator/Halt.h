#pragma once
#include "tools/simulator/GoodPlayer.h"
#include "tools/simulator/Traveller.h"

namespace simulator {

// How a battle is gone about.
struct Way {
  using Change = std::function<void(const gdTable&, server::Player&)>;
  Change before{}, after{};                // they have prepared: what they have, and what they wear
  enum { Own, Better, Worse } hand = Own;  // of the party against most of the foes
  bool isByHand = false, aims = true, hasCard = false;
};

struct Mean {
  double turns = 0, falls = 0, score = 0;
};

// Good players after some of the islands, who haven't spent anything yet, and what they can play next:
//
//   const Halt halt = halts(campaign, 10, {2}).front();
//   const auto noChips = [](auto&, server::Player& player) { player.u_inchip.clear(); };
//   halt.play({.before = noChips}, 40).turns / halt.play({}, 40).turns
struct Halt {
  std::size_t islands;
  std::vector<server::Player> players{};
  std::vector<std::pair<int, int>> missions{};  // and their difficulties
  Worth worth{};
  int spcard_id = 1;  // the card that they may take along

  Mean play(const Way& way, int battles) const;  // so many of each mission

  const Campaign* campaign = nullptr;
  std::shared_ptr<Traveller> host{};  // who knows the rules by which fighters are made
};
std::vector<Halt> halts(const Campaign& campaign, int players, std::initializer_list<std::size_t> islands);

// As a good player does, who spends nothing yet: that can be tried in several ways later.
void win(const Campaign& campaign, Traveller& traveller, std::uint16_t mission_id);

// Changes: the party has these companions, all of the level that the first one had.
void bring(const gdTable& tables, server::Player& player, std::span<const std::uint16_t> unit_ids);
// Nothing that heals or protects lies on the board, and all points make stronger instead of tougher.
void expose(const gdTable& tables, server::Player& player);

}  // namespace simulator
