#include "game/skillblocks/aura/UIAuraMemoryEditView.h"

#include "data/gdUserData.h"

bool UIAuraMemoryEditView::IsChange() const {
  const gdAuraMemory* target = gdUserData::AuraMemory().Find(buff.avatar_no, buff.am_no);
  return target && !std::ranges::is_permutation(target->contents, buff.contents, [](auto& a, auto& b) {
           return a.skillblock_id == b.skillblock_id && a.pos_x == b.pos_x && a.pos_y == b.pos_y;
         });
}

void UIAuraMemoryEditView::Discard() {
  if (const gdAuraMemory* target = gdUserData::AuraMemory().Find(buff.avatar_no, buff.am_no)) buff = *target;
}
