#pragma once
#include "engine/ui/Widget.h"
#include "ui/UIBase.h"
#include "ui/widgets/UISkillBlockDragging.h"

// The icon of a chip under the finger that drags it.
class UIInChipDragObject : public UIBase {
 public:
  using Inert = UIInChipDragObject;

  std::uint64_t data() const { return data_; }  // 0 while nothing is dragged, and so when `dragEnd` is called
  void DragStart(std::uint64_t inchip_no, std::function<void()> dragEnd);
  bool IsDragArea(Ref<Widget> area) const;  // the finger is on it, or was lifted there

 private:
  std::uint64_t data_ = 0;
  Ref<UISkillBlockDragging> finger_;
};
