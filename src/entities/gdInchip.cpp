/*
 * Answers questions about one chip from its table row, and finds its slot by asking the blocks
 * among the same belongings.
 */
#include "entities/gdInchip.h"

#include "entities/LevelProgress.h"
#include "entities/gdBelongings.h"
#include "tables/gdTable.h"

const Table::M_InchipRow* gdInchip::Master() const { return gdTable::Instance()->Inchip.Item(inchip_id); }

std::uint32_t gdInchip::SellPrice() const {
  return static_cast<std::uint32_t>(column(Master(), &Table::M_InchipRow::sell_price));
}

float gdInchip::ExpPercentage(std::uint32_t add) const {
  // Without a row lv_max is 0, so the chip counts as full.
  if (lv >= column(Master(), &Table::M_InchipRow::lv_max)) return 1;  // the curves go on beyond it
  // Widened before adding, so a large add can't wrap.
  return levelProgress(column(Master(), &Table::M_InchipRow::lv_type), lv, std::uint64_t{exp} + add);
}

std::optional<gdSkillBlockInchipSlot> gdInchip::EquipSlot(const gdBelongings& of) const {
  return of.SkillBlock.SlotOf(inchip_no, of);
}
