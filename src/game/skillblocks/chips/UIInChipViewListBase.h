#pragma once
#include "entities/gdInchip.h"
#include "game/skillblocks/chips/UIInChipDragObject.h"
#include "game/skillblocks/chips/UIInChipListBase.h"
#include "game/skillblocks/chips/UIInChipList_Slot.h"

// The strip belongs to the view, so that the player finds it again when he comes back.
class UIInChipViewListViewBase : public UIAuraViewListViewBase {
 public:
  rules::ChipStrip resumeSlotChips;
};

// A list of chips beside a strip, between which they go by taps and drags. Selling, feeding and setting chips
// into a block are this screen with four rules of their own: `IsListed`, `IsBlack`, `OnChangeSlot` and `Put`.
//
//   UIInChipSell() {
//     _slots.bind(this, "sell/icon_pos");
//     _slotArea.bind(this, "sell/subwin");
//   }
class UIInChipViewListBase : public UIInChipListBase {
 public:
  UIInChipViewListBase();
  rules::ChipStrip& strip() const { return view_->resumeSlotChips; }
  void Refresh();  // after the strip or the player's chips have changed

  void OnAwake() override;

 protected:
  virtual bool IsListed(const gdInchip& chip) const;  // those that aren't in the strip
  virtual bool IsBlack(const gdInchip& chip) const;   // those for which it has no room
  virtual void OnChangeSlot() = 0;
  virtual bool Put(const gdInchip& chip);  // one that was tapped or dropped; false: it stays in the list
  virtual Ref<Widget> DropArea() const { return _slotArea; }

  // Whether a chip may stay in the strip. Those that are to be sold or eaten have to be spare.
  virtual bool IsKept(const gdInchip& chip) const { return !chip.is_favorite && !IsUsedIcon(chip.inchip_no); }
  // A line for each reason to think twice about using up the strip's chips.
  std::string WarningText(bool (*isRankOfNote)(int rank)) const;

  // A slot's three gestures; `takeOut` empties it.
  UIInChipList_Slot::Gestures SlotGestures(std::function<void(std::uint64_t)> takeOut);

  Add<UIInChipList_Slot> _slots;
  Get<Widget> _slotArea;

 private:
  Items CreateDataList() override;
  void OnChangeButton(UIInChipList_Button& btn, AuraItem inchip_no) override;
  void OnTapButton(UIInChipList_Button& btn) override;
  void OnLongTapButton(UIInChipList_Button& btn) override { OpenPopup(btn._data); }
  bool OnDragStartButton(UIInChipList_Button& btn, Vec2 delta) override;

  void showStrip();
  void OpenPopup(std::uint64_t inchip_no);
  void lift(std::uint64_t inchip_no);
  void OnDragFinish(std::uint64_t inchip_no);

  Ref<UIInChipViewListViewBase> view_;
  Ref<UIInChipDragObject> _dragObj;
};
