/*
 * Turns the children of one object into slots that show a strip of chips and pass tap, long tap
 * and drag on with the number of the chip they hold at that moment.
 */
#include "game/skillblocks/chips/UIInChipList_Slot.h"

#include "game/skillblocks/chips/ChipFacts.h"

UIInChipList_Slot::Slot::Slot() {
  _btn.bind(this, "");
  _tex.bind(this, "item");
}

void UIInChipList_Slot::Slot::Init(const Gestures& gestures) {
  _btn->SetButtonSe(-1);  // each gesture has a sound of its own
  _btn->SetCallback([this, tap = gestures.onTap] { tap(_data); });
  _btn->SetCallbackLongTap([this, longTap = gestures.onLongTap] { longTap(_data); });
  _btn->SetCallbackDragStart([this, drag = gestures.onDragStart](Vec2) {
    drag(_data);
    return true;
  });
}

void UIInChipList_Slot::Slot::Set(std::uint64_t inchip_no) {
  // The icon is drawn only when the number changes; a new slot starts at 0, so a first Set(0)
  // draws nothing.
  if (std::exchange(_data, inchip_no) != inchip_no) ChipFacts::showIcon(_tex, inchip_no);
}

void UIInChipList_Slot::Init(const Gestures& gestures) {
  for (int i = 0; i < object()->childCount(); ++i)
    _slots.emplace_back(object()->child(i)->add<Slot>())->Init(gestures);
}

void UIInChipList_Slot::Show(const rules::ChipStrip& strip) {
  // With 10 children and a strip of 8, the last two children are left as they are.
  for (std::size_t i = 0; i < std::min(size(), strip.slots.size()); ++i) {
    _slots[i]->SetActive(strip.slots[i].IsEnable);
    _slots[i]->Set(strip.slots[i].inchip_no);
  }
}
