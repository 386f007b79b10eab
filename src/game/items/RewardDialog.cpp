#include "game/items/RewardDialog.h"

#include "app/bsDebug.h"
#include "game/Screens.h"
#include "game/cards/UISpCardDialog.h"
#include "game/skillblocks/blocks/UISkillBlockPopup.h"
#include "game/skillblocks/chips/UIInChipPopup.h"

void RewardCategory::DialogOpen(std::int32_t category, std::uint32_t key, std::uint32_t num) {
  const gdTable& tables = *gdTable::Instance();
  const auto id = static_cast<std::uint16_t>(key);
  if (category == RC_Block && tables.SkillBlock.Item(id))
    UISkillBlockPopup::Open(*tables.SkillBlock.Item(id));
  else if (category == RC_Chip && tables.Inchip.Item(id))
    UIInChipPopup::Open(*tables.Inchip.Item(id));
  else if (category == RC_SpecialCard && tables.SpCard.Item(id))
    UISpCardDialog::OpenReward(*tables.SpCard.Item(id), num);
  else
    bsDebug::Log(formatText("There is no matching Icon key!! Category = {0}, Key = {1}", category, key));
}
