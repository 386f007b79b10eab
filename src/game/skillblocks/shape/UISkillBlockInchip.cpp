/*
 * Draws each slot of a block from three layers with the same index: the hole, the sprite of its
 * type and the chip's picture.
 */
#include "game/skillblocks/shape/UISkillBlockInchip.h"

#include "entities/gdSkillBlock.h"
#include "game/Screens.h"

UISkillBlockInchip::UISkillBlockInchip() {
  chips_.bind(this, "icon_chip_{0:D2}");
  holes_.bind(this, "icon_chip_none_{0:D2}");
  types_.bind(this, "icon_chip_none_{0:D2}/type");
}

void UISkillBlockInchip::Init(const gdSkillBlock& block) {
  for (std::size_t i = 0; const gdSkillBlockInchipSlot& slot : block.Inchips(gdUserData::Belongings())) {
    const gdInchip* chip = slot.isVoid() ? nullptr : slot.Inchip(gdUserData::Belongings());
    holes_[i]->object()->setActive(!slot.isVoid());
    // A slot that exists but isn't open yet is dimmed to 70/255; a void one is hidden altogether.
    holes_[i]->setAlpha(slot.isOpen() ? 1 : 70 / 255.f);
    if (!slot.isVoid()) types_[i]->setSpriteName(formatText("aura_chip00_{0:D2}", slot.slot_type));
    chips_[i]->object()->setActive(chip);
    ShowPicture(chips_[i++], chip ? column(chip->Master(), &Table::M_InchipRow::icon) : 0);
  }
}

// A fresh block with just its id has no awakenings or chips, so the drawing above serves table
// rows too.
void UISkillBlockInchip::Init(const Table::M_SkillBlockRow& block) {
  gdSkillBlock bare;
  bare.skillblock_id = block.skillblock_id;
  Init(bare);
}
