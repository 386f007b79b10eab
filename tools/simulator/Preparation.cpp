/*
 * Turns a player's belongings into a good line-up, by greedy steps that run one after the other in
 * prepared. Forging comes first and adds pieces, points are then spent and skill blocks laid,
 * chips go into the blocks that were laid, and the best equipment is put on. What is left over
 * feeds the worn pieces, the party and the seated chips. Forging and feeding pay from the same
 * u_status.dovin, so an earlier step can leave a later one without money. The steps hand their
 * results on through the Player, above all through its first avatar.
 */
#include <random>

#include "entities/gdAvatar.h"
#include "entities/gdSkillBlock.h"
#include "rules/AuraBoard.h"
#include "rules/Chips.h"
#include "rules/Growth.h"
#include "rules/Outfit.h"
#include "rules/Prices.h"
#include "rules/Recipes.h"
#include "server/Call.h"
#include "tables/gdTable.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tools/simulator/GoodPlayer.h"

namespace simulator {
namespace {

using Avatar = bsNetResCommonAvatar;
using server::Player;

// Whatever they have a plan and the materials for, once each.
void forge(const gdTable& tables, Player& player) {
  for (auto& code : player.u_code) {
    const auto& plan = *tables.Code.Item(code.code_id);
    const auto owns = [&](std::uint16_t equip_id) {
      return std::ranges::count(player.u_equip, equip_id, &bsNetResCommonEquipment::equip_id) != 0;
    };
    if (!code.num || plan.cost > player.u_status.dovin || owns(plan.gene_id)) continue;
    // Materials are taken from a copy, so a plan that turns out to lack one costs nothing. Taking
    // them at once also keeps two materials from counting the same stack or piece twice.
    Player after = player;
    bool isComplete = true;
    for (const auto& material : rules::materialsOf(plan)) {
      auto* item = material.isItem() ? server::find(after.u_item, material.id) : nullptr;
      const auto piece = std::ranges::find(after.u_equip, material.id, &bsNetResCommonEquipment::equip_id);
      // A stack must cover the whole amount by itself. Failing that, one owned piece is used up,
      // and failing that the plan is incomplete, unless the material has type 0 and so asks for
      // nothing.
      if (item && item->num >= material.num)
        item->num -= material.num;
      else if (material.isPiece() && piece != after.u_equip.end())
        after.u_equip.erase(piece);
      else
        isComplete &= !material.type;
    }
    if (!isComplete) continue;
    // Just these two lists are copied back. Assigning the whole of `after` would touch
    // player.u_code, which this loop is walking and `code` refers to.
    player.u_item = after.u_item, player.u_equip = after.u_equip;
    player.u_status.dovin -= plan.cost, --code.num;
    player.u_equip.push_back(rules::newEquipment(tables, plan.gene_id));
    // The number comes from the player's running counter, so it differs from those handed out
    // before. The avatar's slots refer to pieces by it.
    player.u_equip.back().equip_no = ++player.last_no;
  }
}

// A value of the avatar that points can raise, as a pointer to member, and the grade by which its
// price is looked up.
struct Step {
  std::uint32_t Avatar::*value;
  int grade;
};

// In turn, so that the values rise together.
template <class Points>
void spend(const gdTable& tables, Avatar& avatar, Points Avatar::*points, int prices,
           std::span<const Step> steps) {
  // Buys one step at a time for the lowest value, the first of them on a tie. From 3 and 5, the
  // first rises to 5, and then both rise by turns. It ends once that lowest value has no further
  // price or costs more than is left, even if another step were affordable.
  for (;;) {
    const Step next =
        *std::ranges::min_element(steps, {}, [&](const Step& step) { return avatar.*step.value; });
    const auto price = rules::pointPrice(tables, prices, avatar.*next.value + 1, next.grade);
    if (!price || price > avatar.*points) return;
    avatar.*points -= price;
    rules::addStep(avatar, next.value);
  }
}

// The best active blocks, and of some orders the one that brings the best passive ones onto the board as
// well. Returns what all of them are worth.
double lay(const gdTable& tables, Player& player, const Worth& worth) {
  using Row = Table::M_SkillBlockRow;
  const auto& status = player.u_status;
  // A measured worth wins over the estimate. Without one, a block counts with its btl_power,
  // doubled if it strikes: 100 becomes 200 for an attack.
  const auto worthOf = [&](const Row* row) {
    const auto measured = worth.blocks.find(row->skillblock_id);
    if (measured != worth.blocks.end()) return measured->second;
    const bool strikes = row->cmd_type == Table::eID_CommandType::eSkillAttack ||
                         row->cmd_type == Table::eID_CommandType::eSkillSpecial;
    return row->btl_power * (strikes ? 2. : 1.);
  };
  Avatar& avatar = player.u_avatar.front();
  // Built from the avatar as it is now, so the powers just bought by learn decide which blocks are
  // enabled.
  const gdAvatar owner(avatar);
  std::vector<const Row*> actives, passives;
  for (const auto& block : player.u_skill_block) {
    const Row* row = tables.SkillBlock.Item(block.skillblock_id);
    if (!gdSkillBlock::IsEnable(owner, row)) continue;
    if (row->type == Table::eM_SkillBlockBlockType::eBlockType_Active) actives.push_back(row);
    if (row->type == Table::eM_SkillBlockBlockType::eBlockType_Passive) passives.push_back(row);
  }
  std::ranges::sort(actives, std::greater(), worthOf);
  std::ranges::sort(passives, std::greater(), worthOf);

  // A fixed seed, so the same player gets the same board each time.
  std::mt19937 chance(1);
  // Below the 0 of an empty board, so that even this one replaces the positions the avatar had
  // before.
  double most = -1;
  // The shuffle comes after each try, so the first one goes by worth and the other 19 by chance.
  // The actives keep their order throughout.
  for (int tries = 0; tries < 20; ++tries, std::ranges::shuffle(passives, chance)) {
    rules::AuraBoard board(status.am_width, status.am_length);
    std::vector<bsNetResCommonSkillBlockPosition> laid;
    double sum = 0;
    const auto layAll = [&](const auto& rows, int room) {
      for (const Row* row : rows) {
        const auto shape = rules::BlockShape::of(tables, row->skillblock_id);
        const auto cell = board.firstFit(shape);
        // The check for a cell comes first, so a block that doesn't fit uses up no room and
        // smaller ones after it still get their chance.
        if (!cell || room-- <= 0) continue;
        board.set(row->skillblock_id, shape, *cell);
        laid.push_back(
            {avatar.am_no_single, row->skillblock_id, std::uint8_t(cell->x), std::uint8_t(cell->y)});
        sum += worthOf(row);
      }
    };
    // Actives first, on an empty board. The passives have to make do with the cells that remain.
    layAll(actives, status.a_skillblock_max), layAll(passives, status.p_skillblock_max);
    if (sum > most) most = sum, avatar.u_skillblock_position = laid;
  }
  return most;
}

// The one or two powers that open the best blocks.
void learn(const gdTable& tables, Player& player, const Worth& worth) {
  // Tries each pair of the six powers, including a power paired with itself, which puts all points
  // into one: 21 tries. `avatar` refers into the player, so lay sees each trial and leaves its
  // board there.
  Avatar& avatar = player.u_avatar.front();
  const Avatar before = avatar;
  const auto& type = *tables.AvatarQelType.Item(avatar.avatar_qel_type_id);
  const Step powers[] = {
      {&Avatar::inc_qel_enha_lv, type.qel_enha_sp},   {&Avatar::inc_qel_emit_lv, type.qel_emit_sp},
      {&Avatar::inc_qel_trans_lv, type.qel_trans_sp}, {&Avatar::inc_qel_mani_lv, type.qel_mani_sp},
      {&Avatar::inc_qel_conj_lv, type.qel_conj_sp},   {&Avatar::inc_qel_spec_lv, type.qel_spec_sp}};
  double most = -1;
  Avatar best;
  for (const Step& one : powers)
    for (const Step* other = powers; other <= &one; ++other) {
      // Each trial starts with the points unspent. Without this, the second pair would find none
      // left.
      avatar = before;
      spend(tables, avatar, &Avatar::pt_qel, type.qel_alc_pt_type, std::array{one, *other});
      // Keeps the whole avatar, because it holds the powers, the remaining points and the layout
      // that belongs to them.
      if (const double sum = lay(tables, player, worth); sum > most) most = sum, best = avatar;
    }
  avatar = best;
}

// The best pieces, and the next best in the second set. The weapon strikes with power, on which points go.
void dress(const gdTable& tables, Player& player) {
  // A copy from which pieces are removed as they are put on, so that none is worn twice. The
  // player's own list keeps its order.
  auto pieces = player.u_equip;
  std::ranges::stable_sort(pieces, std::greater(), &bsNetResCommonEquipment::btl_power);
  for (const int set : {0, 1})
    for (int slot = 0; slot < 5; ++slot) {
      const auto best = std::ranges::find_if(pieces, [&](const auto& piece) {
        const auto& row = *tables.Equip.Item(piece.equip_id);
        // The demand for power binds the first slot of the first set alone. In the other nine
        // places the type is enough.
        return row.type == rules::typeOfSlot(set, slot) &&
               (set || slot || row.ref_param == Table::eM_EquipBasicParamType::ePower);
      });
      // A slot for which no piece is left gets 0, which also takes off what was there.
      player.u_avatar.front().*(set ? Avatar::sub_equip : Avatar::equip)[slot] =
          best == pieces.end() ? 0 : best->equip_no;
      if (best != pieces.end()) pieces.erase(best);
    }
}

// Whether a plan that waits for its materials names it.
bool isPlanned(const gdTable& tables, const Player& player, std::uint32_t item_id) {
  return std::ranges::any_of(player.u_code, [&](const auto& code) {
    const auto materials = rules::materialsOf(*tables.Code.Item(code.code_id));
    // Plans of which none is left hold nothing back.
    return code.num &&
           std::ranges::any_of(materials, [&](const auto& one) { return one.isItem() && one.id == item_id; });
  });
}

// All that there is of a kind and isn't planned for, each to whoever has the lowest level of those who can
// grow.
void feed(const gdTable& tables, Player& player, int category, auto eaters, auto rowOf) {
  // Some eaters carry their own lv_max, and the others have it in their table row.
  const auto isGrown = [&](const auto* one) {
    if constexpr (requires { one->lv_max; }) return one->lv >= one->lv_max;
    return one->lv >= rowOf(*one)->lv_max;
  };
  for (auto& item : player.u_item) {
    const auto& food = *tables.Item.Item(item.item_id);
    if (food.category != category || isPlanned(tables, player, item.item_id)) continue;
    for (; item.num; --item.num) {
      // Looked at anew before each meal, since the last one may have brought an eater to its
      // highest level. Returning here or for want of money skips the decrement, so the item at
      // hand isn't lost.
      std::erase_if(eaters, isGrown);
      if (eaters.empty()) return;
      // The lowest level eats next, so the levels rise together: from 3, 5 and 5 it is the first
      // that eats.
      auto& eater = **std::ranges::min_element(eaters, {}, [](const auto* one) { return one->lv; });
      const auto& row = *rowOf(eater);
      const auto price = rules::feedingPrice(row, eater.lv, 1);
      if (price > player.u_status.dovin) return;
      player.u_status.dovin -= price;
      rules::addExp(tables, eater, rules::materialExp(food, 1, row));
    }
  }
}

// The best. Returns those that find no place.
std::vector<bsNetResCommonInchip> setChips(const gdTable& tables, Player& player, const Worth& worth) {
  const auto rowOf = [&](const auto& chip) { return tables.Inchip.Item(chip.inchip_id); };
  auto free = player.u_inchip;
  // Chips without a measured worth are ranked by their rarity, on the same scale as the measured
  // ones. The sort is stable, so equals stay in the player's order.
  std::ranges::stable_sort(free, std::greater(), [&](const auto& chip) {
    const auto measured = worth.chips.find(chip.inchip_id);
    return measured == worth.chips.end() ? rowOf(chip)->rarity : measured->second;
  });
  // Goes through the blocks in the order in which lay placed them, so the actives choose their
  // chips before the passives do.
  for (const auto& position : player.u_avatar.front().u_skillblock_position) {
    auto& block = *server::find(player.u_skill_block, position.skillblock_id);
    auto strip = rules::ChipStrip::of(*tables.SkillBlock.Item(block.skillblock_id), block.awake_cnt);
    // The predicate does the work: a chip that Set accepts is seated in the strip and leaves
    // `free` at once, so the next block can't take it too.
    std::erase_if(free, [&](const auto& chip) { return strip.Set(chip.inchip_no, rowOf(chip)->slot_type); });
    // Writes each slot of the strip back, and thereby replaces what an earlier arrangement had put
    // there.
    for (std::size_t i = 0; i < strip.slots.size(); ++i)
      block.*bsNetResCommonSkillBlock::slot[i] = strip.slots[i].inchip_no;
  }
  return free;
}

// What finds no place makes stronger what has one.
void feedChips(const gdTable& tables, Player& player, std::vector<bsNetResCommonInchip> free) {
  auto& chips = player.u_inchip;
  // Moves the seated chips to the front and the spares behind them. The blocks name chips by
  // inchip_no, so the new order breaks no link.
  const auto spares =
      std::ranges::partition(chips, [&](const auto& chip) { return !server::find(free, chip.inchip_no); });
  // Stays valid during the loop, since pop_back removes spares from the end and never moves the
  // chips in front.
  const std::span sitting(chips.begin(), spares.begin());
  for (; chips.size() > sitting.size(); chips.pop_back()) {
    const auto eater = std::ranges::min_element(sitting, {}, &bsNetResCommonInchip::lv);
    // Ends when no chip is seated, or when the one with the lowest level is at its highest. Spares
    // not eaten by then stay with the player.
    if (eater == sitting.end() || eater->lv >= tables.Inchip.Item(eater->inchip_id)->lv_max) return;
    const auto price = rules::feedingPrice(tables, *eater, 1);
    if (price > player.u_status.dovin) return;
    player.u_status.dovin -= price;
    rules::addExp(tables, *eater, rules::materialExp(tables, chips.back()));
  }
}

}  // namespace

// The basic points have one grade for all values and are a separate pool from the pt_qel that
// learn spends.
void spendPoints(const gdTable& tables, Avatar& avatar, Values values) {
  std::vector<Step> steps;
  for (const auto value : values) steps.push_back({value, Table::eM_AvatarQelTypePointType::eNormal});
  const int prices = tables.AvatarQelType.Item(avatar.avatar_qel_type_id)->base_alc_pt_type;
  spend(tables, avatar, &Avatar::pt_basic, prices, steps);
}

// Works on its own copy of the player and returns it, so the caller's stays as it was. The order
// matters: setChips needs the board from learn, and dress needs the pieces from forge.
Player prepared(const gdTable& tables, Player player, const Worth& worth) {
  Avatar& avatar = player.u_avatar.front();
  forge(tables, player);
  spendPoints(tables, avatar, {&Avatar::inc_pow, &Avatar::inc_tou});
  learn(tables, player, worth);
  const auto spareChips = setChips(tables, player, worth);
  dress(tables, player);

  using Kind = Table::eM_ItemCategory;
  // Pointers into player.u_equip, which stay valid because nothing is added to or removed from
  // that list from here on. The second set isn't fed.
  std::vector<bsNetResCommonEquipment*> worn;
  for (const auto slot : Avatar::equip)
    if (auto* piece = server::find(player.u_equip, avatar.*slot)) worn.push_back(piece);
  feed(tables, player, Kind::eCat10, worn,
       [&](const auto& piece) { return tables.Equip.Item(piece.equip_id); });
  std::vector<bsNetResCommonUnit*> party;
  for (const auto slot : bsNetResCommonUParty::unit_id)
    party.push_back(server::find(player.u_unit, player.u_party.front().*slot));
  feed(tables, player, Kind::eCat03, party, [&](const auto& unit) { return tables.Unit.Item(unit.unit_id); });
  feedChips(tables, player, spareChips);
  return player;
}

}  // namespace simulator
