#pragma once
#include "engine/layout/UIScrollViewEx.h"
#include "game/avatars/UIAvatarLeftSlot.h"
#include "ui/list/UIPager.h"

// The left half of the avatar home: the three slots side by side, and the buttons for the one in the middle.
//
//   left->OnSlot = [this](int slot_no) { UpdateChangedSlot(slot_no); };
//   left->FadeIn(slot_no);
class UIAvatarLeft : public UIBase {
 public:
  UIAvatarLeft();

  std::function<void(int slot_no)> OnSlot;  // it has come to rest in the middle
  std::function<void(int slot_no)> OnButtonNew;
  std::function<void()> OnButtonPowerup;
  std::function<void(bool isMission)> OnButtonEvent;

  void FadeIn(int slot_no);
  Ref<UIAvatarLeftSlot> Slot(int slot_no) const { return _slots[slot_no - 1]; }
  void SetBrowsing(bool on);               // off: the slot stays, and stands alone
  void UpdateChangedSlot(bool isMission);  // marks and buttons

  void OnAwake() override;
  void OnUpdate() override;

 private:
  bool isResting() const;
  PageMarks marks() const;
  const gdAvatar* GetActiveAvatar() const { return _slots[_pager->Page()]->GetActiveAvatar(); }
  void act(Ref<UICommonButton> button, std::function<void()> action);
  Task<> RoutineMakeTextures();

  Add<UIAvatarLeftSlot, 3> _slots;
  Get<UIScrollViewEx> _scroll;
  Add<UIPager> _pager;
  Get<SceneObject> _controls, _page;
  Add<UICommonButton> _buttonLeft, _buttonRight, _buttonPowerup, _buttonEquip, _buttonAuramemory,
      _buttonDetail, _btnMission, _btnGuild;
  bool _is_browsing = true;
};
