#pragma once
#include "engine/ui/Picture.h"
#include "rules/Chips.h"
#include "ui/widgets/UICommonButton_DragStart.h"

// Shows a strip of chips: each child of its object, a UI/chip_slot, is one of the slots.
class UIInChipList_Slot : public UIBase {
 public:
  using Inert = UIInChipList_Slot;

  // Each is told the number of the chip in the slot, or 0.
  struct Gestures {
    std::function<void(std::uint64_t)> onTap, onLongTap, onDragStart;
  };
  class Slot : public UIBase {
   public:
    using Inert = Slot;
    Slot();
    void Init(const Gestures& gestures);
    void Set(std::uint64_t inchip_no);

   private:
    Add<UICommonButton_DragStart> _btn;
    Get<Picture> _tex;
    std::uint64_t _data = 0;
  };

  void Init(const Gestures& gestures);
  std::size_t size() const { return _slots.size(); }
  void Show(const rules::ChipStrip& strip);

 private:
  std::vector<Ref<Slot>> _slots;
};
