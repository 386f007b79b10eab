/*
 * Turns rewards into changes of the player and of the play counters. `give` picks the case by the
 * reward's type, and `giveOrPost` sends to the gift box what `give` refuses for want of room. A
 * unit's awakening can bring a further reward, so `giveUnit` calls back into `giveOrPost` while
 * `give` is still running. Experience takes its own path: `addPlayerExp` climbs the ranks one by
 * one through `setRank`, which copies each rank's limits into the status.
 */
#include "server/Rewards.h"

#include "rules/Chips.h"
#include "rules/Growth.h"
#include "server/Stamina.h"
#include "server/account/PlayRecord.h"
#include "server/items/Library.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_Item.h"
#include "tables/rows/M_Rank.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitReward.h"
#include "tables/rows/StaminaRecoveryTable.h"

namespace server {
namespace {

using Kind = Table::eID_ResourceCategory;

// Handles a single copy; `give` calls it once for each. Three copies of a unit the player lacks
// add it with the first and, if `awake_max` allows, awaken it with the other two.
void giveUnit(Call& call, const bsNetResCommonReward& reward) {
  const auto id = static_cast<std::uint16_t>(reward.value);
  const auto& row = known(call.tables.Unit, id);
  auto* unit = find(call.player.u_unit, id);
  if (!unit) {
    unit = &call.player.u_unit.emplace_back(rules::newUnit(call.tables, id));
    unit->in_date = call.now;
    // Friendship and awakenings are capped by the unit's row, whatever the reward says.
    unit->friendly = std::min<std::uint32_t>(reward.param_friendly, row.friendly_max);
    unit->awake_cnt = std::min(reward.param_awake, row.awake_max);
    // Two awakenings at 5 levels each raise `lv_max` by 10. This comes before the experience is
    // added, so that `addExp` gets the unit with its raised cap.
    unit->lv_max += unit->awake_cnt * row.inc_lv_awake;
    // The reward names a level, but the unit gets that level's total experience. Without a row for
    // the level it stays as `newUnit` made it.
    if (const auto* level = rules::levelRow(call.tables, row.lv_type, reward.param_lv))
      rules::addExp(call.tables, *unit, level->total_exp);
    count(call, {"unit_get", row.rarity});
    count(call, &Play::unit_total_get);
    return;
  }
  // Who is there already awakens, and at the end of that brings something else.
  const bool full = unit->awake_cnt >= row.awake_max;
  // `full` was read before the count goes up. With an `awake_max` of 5, the copy that takes the
  // unit from 4 to 5 still counts as an awakening, and only the copy after it brings the gift.
  if (!full) {
    ++unit->awake_cnt;
    unit->lv_max += row.inc_lv_awake;
    count(call, {"unit_awake", row.rarity});
  }
  // Listed in both cases; `full` tells a copy that was turned into a gift from one that awakened
  // the unit.
  call.brought.awake_list.push_back({id, unit->awake_cnt, full});
  if (!full) return;
  // Only the first matching row is given. Without one, the surplus copy brings nothing more.
  for (const auto& gift : call.tables.UnitReward)
    if (gift.unit_id == id && gift.category == Table::eM_UnitRewardRewardCategory::eAwakeReward)
      return giveOrPost(call, rewardOf(gift), gift.box_message);
}

void giveSkillBlock(Call& call, std::uint16_t id) {
  const auto& row = known(call.tables.SkillBlock, id);
  const bool active = row.type == Table::eM_SkillBlockBlockType::eBlockType_Active;
  auto* block = find(call.player.u_skill_block, id);
  if (!block) {
    block = &call.player.u_skill_block.emplace_back(rules::newSkillBlock(call.tables, id));
    block->in_date = call.now;
    // The comparison's result serves as the amount, so a block adds 1 to the counter of its own
    // type and 0 to the other.
    count(call, &Play::a_block_get, active);
    count(call, &Play::p_block_get, row.type == Table::eM_SkillBlockBlockType::eBlockType_Passive);
  } else if (block->awake_cnt < row.awake_max) {
    // A block that is at `awake_max` already doesn't get here: a further copy changes neither its
    // count nor its level cap, and isn't listed.
    ++block->awake_cnt;
    block->lv_max += row.inc_lv_awake;
    count(call, &Play::a_block_awake, active);
    call.brought.awake_skillblock_list.push_back({id, block->awake_cnt, block->awake_cnt == row.awake_max});
  }
  using Strip = rules::ChipStrip;
  // Counted anew from the strip that belongs to the present `awake_cnt`, so this has to come after
  // the awakening above.
  block->release_slot = static_cast<std::uint8_t>(
      std::ranges::count_if(Strip::of(row, block->awake_cnt).slots, &Strip::Slot::IsEnable));
}

}  // namespace

bool give(Call& call, const bsNetResCommonReward& reward) {
  Player& player = call.player;
  auto& status = player.u_status;
  const auto id = static_cast<std::uint16_t>(reward.value);
  switch (reward.type) {
    case Kind::eUnit:
      for (std::uint32_t i = 0; i < reward.num; ++i) giveUnit(call, reward);
      return true;
    case Kind::eSkillBlock:
      for (std::uint32_t i = 0; i < reward.num; ++i) giveSkillBlock(call, id);
      return true;
    case Kind::eInchip:
      // All or nothing, and tested before anything changes: with 98 chips of at most 100, a reward
      // of 3 is refused whole, and `giveOrPost` can post it undivided.
      if (player.u_inchip.size() + reward.num > status.inchip_max) return false;
      known(call.tables.Inchip, id);
      collectInchip(call, id);
      for (std::uint32_t i = 0; i < reward.num; ++i) {
        auto& chip = player.u_inchip.emplace_back(rules::newInchip(call.tables, id));
        // Chips and equipment draw on one counter. From a `last_no` of 41, two chips become 42 and
        // 43, and the next piece of equipment 44.
        chip.inchip_no = ++player.last_no;
        chip.get_rank = reward.param_rank;
        chip.in_date = call.now;
      }
      count(call, &Play::inchip_get, reward.num);
      if (reward.param_rank == Table::eM_MissionClearRewardResultRank::eRankS)
        count(call, &Play::inchip_s_get, reward.num);
      return true;
    case Kind::eSpCard:
      count(call, {"spcard_get", known(call.tables.SpCard, id).rarity}, reward.num);
      addTo(player.u_spcard, id, reward.num);
      return true;
    case Kind::eEquip:
      if (player.u_equip.size() + reward.num > status.equip_max) return false;
      known(call.tables.Equip, id);
      collectEquipment(call, id);
      // A reward without a level has 0 in `param_lv`, which is raised to 1 here.
      for (std::uint32_t i = 0; i < reward.num; ++i)
        player.u_equip.emplace_back(rules::newEquipment(call.tables, id, std::max<int>(reward.param_lv, 1)))
            .equip_no = ++player.last_no;
      return true;
    case Kind::eItem:
      known(call.tables.Item, id);
      addTo(player.u_item, id, reward.num);
      return true;
    case Kind::eCode:
      known(call.tables.Code, id);
      addTo(player.u_code, id, reward.num);
      return true;
    case Kind::eDovin:
      // A reward of 0 passes even when the player is at the limit. The sum is made in 64 bits, so
      // it can't wrap at 32 and slip under the limit.
      if (reward.num != 0 && std::uint64_t{status.dovin} + reward.num > call.content<Limits>().dovin_max)
        return false;
      status.dovin += reward.num;
      count(call, &Play::get_dovin, reward.num);
      return true;
    case Kind::eDia:
      // `pay` lowers `free_dia` but leaves the two totals alone, so they keep growing with what
      // was received.
      status.free_dia += reward.num;
      status.total_free_dia += reward.num;
      status.total_dia += reward.num;
      count(call, &Play::get_dia, reward.num);
      return true;
    case Kind::eRovarCoin:
      status.rovar_coin += reward.num;
      count(call, &Play::get_rovar_coin, reward.num);
      return true;
    case Kind::eCardTicket:
      status.card_ticket += reward.num;
      count(call, &Play::get_card_ticket, reward.num);
      return true;
    default:
      require(false, eStatusCodeTable::SC_InternalServerError);
      return false;
  }
}

// Follows the cases of `give`, so a new kind of reward needs a case in both. It asks only whether
// the row exists, not whether the player has room.
bool canBeGiven(const gdTable& tables, const bsNetResCommonReward& reward) {
  switch (reward.type) {
    case Kind::eUnit:
      return tables.Unit.Item(reward.value);
    case Kind::eSkillBlock:
      return tables.SkillBlock.Item(reward.value);
    case Kind::eInchip:
      return tables.Inchip.Item(reward.value);
    case Kind::eSpCard:
      return tables.SpCard.Item(reward.value);
    case Kind::eEquip:
      return tables.Equip.Item(reward.value);
    case Kind::eItem:
      return tables.Item.Item(reward.value);
    case Kind::eCode:
      return tables.Code.Item(reward.value);
    default:
      // The currencies are tested as one range of numbers, which includes whatever is numbered
      // between the two ends.
      return reward.type >= Kind::eDovin && reward.type <= Kind::eCardTicket;
  }
}

void giveOrPost(Call& call, const bsNetResCommonReward& reward, const std::string& message) {
  if (!give(call, reward)) post(call, reward, message);
}

void setRank(Call& call, std::uint32_t player_rank) {
  const auto& row = known(call.tables.Rank, player_rank);
  auto& status = call.player.u_status;
  status.player_rank = player_rank;
  status.am_length = row.am_length;
  status.am_width = row.am_width;
  status.a_skillblock_max = row.a_skillblock_max;
  status.p_skillblock_max = row.p_skillblock_max;
  status.max_stamina = row.stamina_max;
  // The loop doesn't stop at a match, so the last normal row decides.
  for (const auto& step : call.tables.StaminaRecovery)
    if (step.type == Table::eStaminaRecoveryTableType::eType_Normal)
      status.stamina_recovery_time = step.recovery_time;
  // Comes last, because `addStamina` gets the status and must find the new maximum and recovery
  // time in it.
  addStamina(status, row.stamina_max, call.now);
}

void addPlayerExp(Call& call, std::uint32_t exp) {
  auto& status = call.player.u_status;
  status.player_exp += exp;
  // Experience is a running total that no rank resets, and one gain can pass several ranks. If
  // ranks 2 and 3 need 100 and 250, a player of rank 1 who reaches 300 goes through `setRank`
  // twice and gets stamina both times. At the last rank there is no next row, and experience just
  // goes on adding up.
  for (;;) {
    const auto* next = call.tables.Rank.Item(status.player_rank + 1);
    if (!next || status.player_exp < next->total_exp) return;
    setRank(call, status.player_rank + 1);
  }
}

// `carried` is the party's own card and not part of the pile. A pile of 2 drops to 1 and `carried`
// keeps its id, as the next card is of the same kind; with an empty or absent pile it becomes 0. A
// pile that reaches 0 stays in the list.
void playCard(Call& call, std::uint16_t& carried) {
  count(call, &Play::spcard_use);
  auto* pile = find(call.player.u_spcard, carried);
  if (pile && pile->num)
    --pile->num;
  else
    carried = 0;
}

}  // namespace server
