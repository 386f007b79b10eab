/*
 * Answers three requests about the chips that sit in skill blocks: placing them in slots, marking
 * a favourite, and feeding chips to another for experience. A chip sits in one slot at most, so
 * placing it empties the slot that held it. A chip to be eaten goes through takeSpareChip, which
 * takes it from the player.
 */
#include "server/skillblocks/ChipAnswers.h"

#include "protocol/Avatar.h"
#include "protocol/Inchip.h"
#include "rules/Chips.h"
#include "rules/Growth.h"
#include "server/Feeding.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SkillBlock.h"

namespace server {
namespace {

// The slot of a block in which the chip sits, or null.
std::uint64_t* seatOf(Player& player, std::uint64_t inchip_no) {
  for (auto& block : player.u_skill_block)
    for (const auto slot : bsNetResCommonSkillBlock::slot)
      if (block.*slot == inchip_no) return &(block.*slot);
  return nullptr;
}

}  // namespace

bsNetResCommonInchip takeSpareChip(Player& player, std::uint64_t inchip_no) {
  // A copy, since the caller still reads the chip after its removal.
  const auto chip = owned(player.u_inchip, inchip_no);
  require(!chip.is_favorite && !seatOf(player, inchip_no));
  remove(player.u_inchip, inchip_no);
  return chip;
}

ANSWER(SkillblockEdit) {
  auto& block = owned(call.player.u_skill_block, sent.skillblock_id);
  const auto strip = rules::ChipStrip::of(known(call.tables.SkillBlock, sent.skillblock_id), block.awake_cnt);
  const auto chips = sent.slots();
  for (std::size_t i = 0; i < chips.size(); ++i) {
    // 0 empties a slot, even a locked one, without a check.
    if (const std::uint64_t no = chips[i]) {
      const auto& row = known(call.tables.Inchip, owned(call.player.u_inchip, no).inchip_id);
      require(strip.slots[i].takes(row.slot_type) && std::ranges::count(chips, no) == 1);
      // Frees the old seat before the new one is written. With chips 1 and 2 seated and 2, 1 sent,
      // the first step clears slot 2 and overwrites slot 1; the second then finds chip 1 seated
      // nowhere.
      if (auto* seat = seatOf(call.player, no)) *seat = 0;
    }
    block.*bsNetResCommonSkillBlock::slot[i] = chips[i];
  }
}

ANSWER(InchiFavorite) {
  require(sent.is_favorite <= 1);
  owned(call.player.u_inchip, sent.inchip_no).is_favorite = sent.is_favorite;
}

ANSWER(InchipGrowth) {
  const auto& materials = sent.inchip_no_list;
  require(!materials.empty() && materials.size() <= rules::mostChipMaterials);
  std::uint64_t exp = 0;
  for (const std::uint64_t no : materials) {
    // A number listed twice fails here, as its chip is already gone.
    const auto material = takeSpareChip(call.player, no);
    known(call.tables.Inchip, material.inchip_id);
    exp += rules::materialExp(call.tables, material);
  }

  auto& target = owned(call.player.u_inchip, sent.inchip_no);  // gone if it was among the materials
  require(target.lv < known(call.tables.Inchip, target.inchip_id).lv_max);
  // Priced before addExp changes the target.
  spend(call.player.u_status.dovin, rules::feedingPrice(call.tables, target, materials.size()));

  const Success success = drawSuccess(call);
  rules::addExp(call.tables, target, exp * success.percent / 100);
  body.success_degree = success.success_degree;
  body.delete_list = materials;
}

}  // namespace server
