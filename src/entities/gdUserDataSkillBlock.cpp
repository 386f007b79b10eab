/*
 * Keeps the player's skill blocks and finds the slot that holds a chip. places_ is an index over
 * the blocks, built at the first question and dropped when blocks or chips change; SetName leaves
 * it, as it holds no names.
 */
#include "entities/gdSkillBlock.h"

const gdSkillBlock* gdUserDataSkillBlock::GetSkillBlock(std::uint16_t skillblock_id) const {
  return lookUp(blocks_, skillblock_id, "スキルブロックID不正");
}

const gdUserDataSkillBlock::Place* gdUserDataSkillBlock::placeOf(std::uint64_t inchip_no) const {
  if (!places_) {
    places_.emplace();
    for (const gdSkillBlock& block : blocks_) {
      // A number met twice keeps its first place, yet Idx counts on, as the argument is evaluated
      // either way.
      int Idx = 0;
      for (const std::uint64_t number : block.chips())
        places_->try_emplace(number, Place{block.skillblock_id, Idx++});
    }
  }
  // Empty slots enter 0 in the index too, so a search for 0 has to be turned away.
  const auto place = places_->find(inchip_no);
  return inchip_no == 0 || place == places_->end() ? nullptr : &place->second;
}

std::optional<gdSkillBlockInchipSlot> gdUserDataSkillBlock::SlotOf(std::uint64_t inchip_no,
                                                                   const gdBelongings& of) const {
  const Place* place = placeOf(inchip_no);
  if (!place) return {};
  return blocks_.find(place->skillblock_id)->Inchips(of)[place->Idx];
}

void gdUserDataSkillBlock::Reset(const std::optional<std::vector<bsNetResCommonSkillBlock>>& records) {
  refill(blocks_, records, "skillblock_id");
  places_.reset();
}

void gdUserDataSkillBlock::Add(const std::optional<std::vector<bsNetResCommonSkillBlock>>& records) {
  update(blocks_, records);
  places_.reset();
}

void gdUserDataSkillBlock::SetName(std::uint16_t skillblock_id, const std::string& name,
                                   const std::string& name_kana) {
  gdSkillBlock* block = blocks_.find(skillblock_id);
  if (!block) return;
  block->name = name;
  block->name_kana = name_kana;
}

void gdUserDataSkillBlock::SetChips(std::uint16_t skillblock_id,
                                    const std::array<std::uint64_t, 10>& inchip_nos) {
  // Old places are emptied before new ones are written. If chips 7 and 8 swap slots in one block,
  // the other order would wipe both.
  for (const std::uint64_t number : inchip_nos)
    if (const Place* old = placeOf(number))
      blocks_.find(old->skillblock_id)->*gdSkillBlock::slot[old->Idx] = 0;
  if (gdSkillBlock* block = blocks_.find(skillblock_id))
    for (int i = 0; i < 10; ++i) block->*gdSkillBlock::slot[i] = inchip_nos[i];
  places_.reset();
}
