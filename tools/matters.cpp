// Tells what each way to grow is worth in battle: how many more turns good players take without it, after
// two, four and all five islands, and how often somebody falls.
//   matters [PLAYERS [BATTLES]]     so many players, and so many battles in each of six missions
#include <cstdio>
#include <iostream>

#include "engine/base/Format.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tools/simulator/Halt.h"

namespace {

using namespace simulator;
using server::Player;
using Avatar = bsNetResCommonAvatar;
using Change = Way::Change;
using Type = Table::eM_SkillBlockBlockType;
using Units = std::vector<std::uint16_t>;

constexpr int battlesToWeigh = 40;  // what a block, a chip or a card is worth

// Two ways to play that differ in one thing. If `with` isn't given, it is the usual way with
// nothing changed. The aim is only printed beside the result, not checked.
struct Row {
  const char *name, *aim;  // of the turns, in percent
  Way without, with{};
};

// Like the others below, gives back a function that is called later on a player. It holds its
// arguments by value, as this call is long over by then.
Change awaken(std::uint16_t count) {
  return [=](auto&, Player& player) {
    for (auto& unit : player.u_unit) unit.awake_cnt = count;
  };
}
Change lose(int category) {
  return [=](const gdTable& tables, Player& player) {
    std::erase_if(player.u_item,
                  [&](const auto& item) { return tables.Item.Item(item.item_id)->category == category; });
  };
}
Change losePassives() {
  return [](const gdTable& tables, Player& player) {
    std::erase_if(player.u_skill_block, [&](const auto& block) {
      return tables.SkillBlock.Item(block.skillblock_id)->type == Type::eBlockType_Passive;
    });
  };
}
// Takes the plans away, and every piece for power but the one in the first slot. The slot holds
// the number of a piece, not the id of its kind, hence equip_no. Pieces for other values stay.
Change keepFirstWeapon() {
  return [](const gdTable& tables, Player& player) {
    player.u_code.clear();
    std::erase_if(player.u_equip, [&](const auto& piece) {
      return piece.equip_no != player.u_avatar.front().equip1 &&
             tables.Equip.Item(piece.equip_id)->ref_param == Table::eM_EquipBasicParamType::ePower;
    });
  };
}
// The one change in the table that is made as `after`; the others are made as `before`.
Change takeOffSecondSet() {
  return [](auto&, Player& player) {
    for (const auto slot : Avatar::sub_equip) player.u_avatar.front().*slot = 0;
  };
}
// Takes the items of this category away first, the same that the row about feeding goes without.
// So teams are compared by who is in them, not by who was fed.
Change bringing(const Units& units) {
  return [=](const gdTable& tables, Player& player) {
    lose(Table::eM_ItemCategory::eCat03)(tables, player), bring(tables, player, units);
  };
}
Change exposing(const Units& units) {
  return
      [=](const gdTable& tables, Player& player) { bringing(units)(tables, player), expose(tables, player); };
}

// Each row is read as "how many more turns without". For the supporter that means: the team with
// 11 is `without`, the one with 14 in her place is `with`, and a positive figure speaks for the
// fighter.
std::vector<Row> rows() {
  using Kind = Table::eM_ItemCategory;
  const Units four{1, 2, 8, 14}, supported{1, 2, 8, 11};  // these everybody has soon
  const Units dear{7, 9, 10, 30};
  return {
      {"the right hand", "37-40", {.hand = Way::Worse}, {.hand = Way::Better}},
      {"all blocks but the first", ">10", {.before = [](auto&, Player& p) { p.u_skill_block.resize(1); }}},
      {"passive blocks", "5-15", {.before = losePassives()}},
      {"levels of the powers", "5-15", {.before = [](auto&, Player& p) { p.u_avatar.front().pt_qel = 0; }}},
      {"chips", "5-15", {.before = [](auto&, Player& p) { p.u_inchip.clear(); }}},
      {"two awakenings", "3-10", {.before = awaken(0)}, {.before = awaken(2)}},
      {"a forged weapon", "4-15", {.before = keepFirstWeapon()}},
      {"powering up", "4-15", {.before = lose(Kind::eCat10)}},
      {"the second set", "4-15", {.after = takeOffSecondSet()}},
      {"points for abilities", "4-15", {.before = [](auto&, Player& p) { p.u_avatar.front().pt_basic = 0; }}},
      {"feeding companions", "4-15", {.before = lose(Kind::eCat03)}},
      {"a fighter for a supporter", "<5", {.before = bringing(supported)}, {.before = bringing(four)}},
      {"four of five stars", "10-20", {.before = bringing(four)}, {.before = bringing(dear)}},
      {"what protects and heals", "", {.before = exposing(four)}, {.before = bringing(supported)}},
  };
}

// Leaves the player this block alone, even if he didn't have it. It gets as much experience as his
// best one had, so that all blocks are weighed alike: if the best has 500 and this one 120, 380
// are added. The player must have at least one block to begin with.
Change keepOneBlock(std::uint16_t skillblock_id) {
  return [=](const gdTable& tables, Player& player) {
    // Has to be read before the others are erased.
    const auto exp = std::ranges::max(player.u_skill_block, {}, &bsNetResCommonSkillBlock::exp).exp;
    std::erase_if(player.u_skill_block,
                  [&](const auto& block) { return block.skillblock_id != skillblock_id; });
    if (player.u_skill_block.empty()) player.u_skill_block = {rules::newSkillBlock(tables, skillblock_id)};
    rules::addExp(tables, player.u_skill_block.front(), exp - player.u_skill_block.front().exp);
    for (const auto value : {&Avatar::inc_qel_enha_lv, &Avatar::inc_qel_emit_lv, &Avatar::inc_qel_trans_lv,
                             &Avatar::inc_qel_mani_lv, &Avatar::inc_qel_conj_lv, &Avatar::inc_qel_spec_lv})
      player.u_avatar.front().*value = 20;  // enough for any block
  };
}
Change setOneKind(std::uint16_t inchip_id) {
  return [=](const gdTable& tables, Player& player) {
    // Twelve equal chips in place of all he had. Each then needs a number of its own, taken from
    // the player's counter.
    player.u_inchip.assign(12, rules::newInchip(tables, inchip_id));
    for (auto& chip : player.u_inchip) chip.inchip_no = ++player.last_no;
  };
}

// How many turns each block saves alone, and each kind of chip on all blocks.
Worth worthAt(Halt halt, const gdTable& tables) {
  // Holds the halt by reference, so that the worth set further down counts for the chips' battles.
  // The halt is this function's own copy, and the caller's stays as it is.
  const auto turns = [&](const Change& before) {
    return halt.play({.before = before}, battlesToWeigh).turns;
  };
  const double bare = turns([](auto&, Player& player) { player.u_skill_block.clear(); });
  // At least 0.01, so that nothing is worth zero or less. If it takes 12 turns bare and 11.2 with
  // a block, that one is worth 0.8; with 12.3 turns it would get 0.01.
  const auto saved = [&](double without, const Change& with) {
    return std::max(0.01, without - turns(with));
  };
  Worth worth;
  for (const auto& row : tables.SkillBlock)
    if (row.type == Type::eBlockType_Active || row.type == Type::eBlockType_Passive)
      worth.blocks[row.skillblock_id] = saved(bare, keepOneBlock(row.skillblock_id));
  // The blocks' worth has to be known before the chips are weighed, as those battles are played
  // with it.
  halt.worth = worth;
  // Another measure than for the blocks: here he has his blocks, but no chips.
  const double empty = turns([](auto&, Player& player) { player.u_inchip.clear(); });
  for (const auto& row : tables.Inchip)
    if (row.inchip_id) worth.chips[row.inchip_id] = saved(empty, setOneKind(row.inchip_id));
  return worth;
}

// With which battles are shortest.
int bestCard(Halt halt, const gdTable& tables) {
  // Sorted by turns, so the first is the best. If two cards take exactly as long, the later one in
  // the table is kept.
  std::map<double, int> cards;
  for (const auto& row : tables.SpCard) {
    halt.spcard_id = row.spcard_id;
    cards[halt.play({.isByHand = true, .hasCard = true}, battlesToWeigh).turns] = row.spcard_id;
  }
  return cards.begin()->second;
}

void print(const std::vector<Halt>& halts, const Row& row, int battles) {
  double sum = 0;
  std::string rest;
  std::printf("%-30s %6s ", row.name, row.aim);
  for (const Halt& halt : halts) {
    const Mean without = halt.play(row.without, battles), with = halt.play(row.with, battles);
    // In percent of the turns with it: 12 turns without and 10 with give +20. Below zero, the
    // battles are shorter without it.
    const double more = 100 * (without.turns / with.turns - 1);
    sum += more;
    std::printf("%+5.0f", more);
    char text[64];
    std::snprintf(text, sizeof text, "   %.2f %.0f | %.2f %.0f", without.falls, without.score, with.falls,
                  with.score);
    // Collected here, so that the falls and scores of all halts stand behind the mean.
    rest += text;
  }
  std::printf(" %+6.1f %s\n", sum / halts.size(), rest.c_str());
  // Shows each row as soon as it is calculated, also when the output goes to a file or a pipe.
  std::fflush(stdout);
}

}  // namespace

int main(int count, char** words) try {
  const auto word = [&](int place, int usual) {
    return count > place ? parseNumber<int>(words[place]).value_or(0) : usual;
  };
  const int players = word(1, 10), battles = word(2, 40);
  if (count > 3 || players < 1 || battles < 1) {
    std::cerr << "matters [PLAYERS [BATTLES]]\n";
    return 2;
  }
  const Campaign campaign;
  const gdTable& tables = campaign.tables();
  auto halts = simulator::halts(campaign, players, {2, 4, 5});
  // Order matters: the cards are tried with the worth that was just found. Both functions get a
  // copy, and only their results are kept in the halt.
  for (Halt& halt : halts) halt.worth = worthAt(halt, tables), halt.spcard_id = bestCard(halt, tables);
  // The whole table is played twice, first on auto, then by hand. The rows about aiming and the
  // card appear only by hand, and the one that compares the two only on auto.
  for (const bool isByHand : {false, true}) {
    std::printf("\n%s:", isByHand ? "BY HAND" : "ON AUTO");
    for (const Halt& halt : halts) {
      const Mean mean = halt.play({.isByHand = isByHand}, battles);
      std::printf("  %.1f turns, %.2f falls, score %.0f", mean.turns, mean.falls, mean.score);
    }
    std::printf("\n%-29s %6s   %s\n", "more turns without", "aim",
                "after 2, 4, 5, and mean     falls and score without | with");
    const Way led{.isByHand = true};
    if (isByHand) {
      print(halts, {"aiming", "", {.isByHand = true, .aims = false}, led}, battles);
      print(halts, {"the special card", "4-15", led, {.isByHand = true, .hasCard = true}}, battles);
    } else {
      print(halts, {"playing by hand", "20-29", {}, led}, battles);
    }
    // Takes each row as a copy, because both of its ways are then set to the current manner of
    // playing. Thus a row never compares auto with playing by hand.
    for (Row row : rows()) {
      row.without.isByHand = row.with.isByHand = isByHand;
      print(halts, row, battles);
    }
  }
} catch (const std::exception& error) {
  std::cerr << error.what() << '\n';
  return 1;
}
