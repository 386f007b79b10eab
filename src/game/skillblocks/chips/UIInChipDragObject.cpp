/*
 * Carries a chip's icon along with the finger from DragStart() until the finger is lifted, and
 * tells whether that finger is over a given area.
 */
#include "game/skillblocks/chips/UIInChipDragObject.h"

#include "game/skillblocks/chips/ChipFacts.h"

void UIInChipDragObject::DragStart(std::uint64_t inchip_no, std::function<void()> dragEnd) {
  data_ = inchip_no;
  SetActive(true);
  ChipFacts::showIcon(object()->getInChildren<Picture>(), inchip_no);
  finger_ = object()->add<UISkillBlockDragging>();
  const auto follow = [this](Vec2) { object()->setPosition(finger_->FingerIn(*object()->parent())); };
  finger_->Init(follow, follow, [this, dragEnd = std::move(dragEnd)](Vec2) {
    // Cleared before dragEnd, so that whatever it refreshes already sees no drag; the object is
    // hidden last.
    data_ = 0;
    dragEnd();
    SetActive(false);
  });
}

bool UIInChipDragObject::IsDragArea(Ref<Widget> area) const {
  return area && area->object()->isActiveInTree() &&
         area->localArea().contains(finger_->FingerIn(*area->object()));
}
