/*
 * Uses up one item and adds its worth to stamina, battle points or one of two holder limits, by
 * the item's category. Each gain passes through gainOf, which cuts it to the room left or refuses
 * the request.
 */
#include "protocol/Inventory.h"
#include "rules/Recovery.h"
#include "server/BattlePoints.h"
#include "server/Stamina.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_Item.h"

namespace server {
namespace {

constexpr std::uint32_t mostHolders = 500;

// So much of an item's worth counts. One that would be used up for nothing stays in the bag.
std::uint32_t gainOf(const Table::M_ItemRow& item, std::uint32_t now, std::uint32_t most) {
  // Being below the limit also keeps the subtraction from wrapping. At 495 of 500, an item worth
  // 30 counts for 5.
  require(now < most, eStatusCodeTable::SC_ExceedItemLimit);
  return std::min(item.param, most - now);
}

}  // namespace

ANSWER(ItemUse) {
  using Category = Table::eM_ItemCategory;
  const auto& item = known(call.tables.Item, sent.item_id);
  require(isOn(item.use_op_date, item.use_ed_date, call.now));
  // Spent before the gain is known; a refusal further down still leaves the item with the player.
  spend(owned(call.player.u_item, sent.item_id).num, 1);
  auto& status = call.player.u_status;
  switch (item.category) {
    case Category::eCat05:
      return addStamina(status, gainOf(item, status.stamina + status.stamina_over, rules::mostStamina),
                        call.now);
    case Category::eCat09:
      return addBp(call, gainOf(item, status.bp + status.bp_over, rules::mostBp));
    case Category::eCat06:
      status.equip_max += gainOf(item, status.equip_max, mostHolders);
      return;
    case Category::eCat07:
      status.inchip_max += gainOf(item, status.inchip_max, mostHolders);
      return;
    default:
      require(false);
  }
}

}  // namespace server
