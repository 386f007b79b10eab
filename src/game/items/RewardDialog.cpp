/*
 * Picks the detail window for a reward by its category, after checking that the tables know its
 * id.
 */
#include "game/items/RewardDialog.h"

#include "app/Debug.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/equipment/detail/UIEquipmentDetailDialog.h"
#include "game/items/dialogs/UIItemDetailDialog.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "game/skillblocks/chips/UIInChipPopup.h"
#include "tables/rows/M_Code.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Item.h"

void RewardCategory::DialogOpen(std::int32_t category, std::uint32_t key, std::uint32_t num) {
  // Indexed by the distance from RC_Dovin, so the order follows those categories: the first opens
  // item 2, the second item 1. The key plays no part for them.
  constexpr std::uint16_t currencyItems[] = {2, 1, 3, 4};
  const gdTable& tables = *gdTable::Instance();
  const auto id = static_cast<std::uint16_t>(key);
  // The row is looked up before it is dereferenced. A known category whose id has no row matches
  // no branch and ends in the log message, with nothing opened.
  if (category == RC_Block && tables.SkillBlock.Item(id))
    UISkillBlockPopup::Open(*tables.SkillBlock.Item(id));
  else if (category == RC_Chip && tables.Inchip.Item(id))
    UIInChipPopup::Open(*tables.Inchip.Item(id));
  else if (category == RC_SpecialCard && tables.SpCard.Item(id))
    UISpCardDialog::OpenReward(*tables.SpCard.Item(id), num);
  else if (category == RC_Equip && tables.Equip.Item(id))
    UIEquipmentDetailDialog::OpenId(id);
  else if (category == RC_Item && tables.Item.Item(id))
    UIItemDetailDialog::OpenReward(id, num);
  else if (category == RC_Blueprint && tables.Code.Item(id))
    UIItemRecipeDialog::OpenReward(id, num);
  else if (category >= RC_Dovin && category <= RC_Ticket)
    UIItemDetailDialog::OpenReward(currencyItems[category - RC_Dovin], num);
  else
    Debug::Log(formatText("There is no matching Icon key!! Category = {0}, Key = {1}", category, key));
}
