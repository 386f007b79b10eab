/*
 * Works out what chips are worth as material and keeps them in the slots of a strip. ChipStrip::of
 * derives the slots from a block and its awakenings; Set and Remove then change nothing but the
 * chip numbers. A number of 0 marks an empty slot throughout, and Remove relies on slot types to
 * decide which chips may move.
 */
#include "rules/Chips.h"

#include <algorithm>
#include <cmath>

#include "tables/gdTable.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_SkillBlock.h"

namespace rules {

std::uint32_t materialExp(const gdTable& tables, const bsNetResCommonInchip& material) {
  const double byRank = material.get_rank == 5 ? 1.5 : material.get_rank == 4 ? 1.2 : 1;
  const double exp = (byRank + material.lv * 0.01) * tables.Inchip.Item(material.inchip_id)->unique_exp;
  // The step through float drops the last digits of the double, so a value just beside a half
  // lands on it: 1.5 * 3 = 4.5 gives 4 in the default rounding mode.
  return static_cast<std::uint32_t>(std::nearbyint(static_cast<float>(exp)));  // halves go to the even side
}

std::uint64_t feedingPrice(const gdTable& tables, const bsNetResCommonInchip& target, std::size_t materials) {
  // The level is the target's. Three materials for a chip of level 12 and rarity 4 cost 3 * 12 * 4
  // * 50 = 7200; starting with 64 bits keeps the product from overflowing.
  return std::uint64_t{materials} * target.lv * tables.Inchip.Item(target.inchip_id)->rarity * 50;
}

ChipStrip ChipStrip::of(const Table::M_SkillBlockRow& block, int awake_cnt) {
  // Type 0 stays closed even when its release count is 0.
  const auto slot = [&](int type, int release) { return Slot{type, type != 0 && awake_cnt >= release}; };
  return {{slot(block.slot1, block.slot1_release), slot(block.slot2, block.slot2_release),
           slot(block.slot3, block.slot3_release), slot(block.slot4, block.slot4_release),
           slot(block.slot5, block.slot5_release), slot(block.slot6, block.slot6_release),
           slot(block.slot7, block.slot7_release), slot(block.slot8, block.slot8_release),
           slot(block.slot9, block.slot9_release), slot(block.slot10, block.slot10_release)}};
}

bool ChipStrip::takes(int chipType) const {
  return std::ranges::any_of(slots, [&](const Slot& slot) { return slot.takes(chipType); });
}

bool ChipStrip::holds(std::uint64_t inchip_no) const {
  // Without the first test, 0 would be found in any empty slot.
  return inchip_no && std::ranges::find(slots, inchip_no, &Slot::inchip_no) != slots.end();
}

std::vector<std::uint64_t> ChipStrip::GetChips() const {
  std::vector<std::uint64_t> chips;
  for (const Slot& slot : slots)
    if (slot.inchip_no) chips.push_back(slot.inchip_no);
  return chips;
}

bool ChipStrip::Set(std::uint64_t inchip_no, int chipType) {
  const auto slot = std::ranges::find_if(slots, [&](const Slot& one) { return one.takes(chipType); });
  if (slot == slots.end() || holds(inchip_no)) return false;
  slot->inchip_no = inchip_no;
  return true;
}

void ChipStrip::Remove(std::uint64_t inchip_no) {
  if (!holds(inchip_no)) return;
  std::ranges::find(slots, inchip_no, &Slot::inchip_no)->inchip_no = 0;
  for (auto gap = slots.begin(); gap != slots.end(); ++gap) {
    if (gap->inchip_no || !gap->IsEnable) continue;
    // The search may start at the gap itself, since an empty slot never matches. Each swap leaves
    // a new gap further on, which the loop reaches later.
    const auto next = std::find_if(gap, slots.end(), [&](const Slot& later) {
      return later.inchip_no && later.slot_type == gap->slot_type;
    });
    if (next != slots.end()) std::swap(gap->inchip_no, next->inchip_no);
  }
}

void ChipStrip::RemoveAll() {
  for (Slot& slot : slots) slot.inchip_no = 0;
}

}  // namespace rules
