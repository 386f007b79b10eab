#pragma once
#include "game/avatars/UIAvatarUtility.h"
#include "game/avatars/make/NewAvatar.h"
#include "ui/view/UIView.h"

class UIAvatarLeft;
class UIAvatarMake;
class UIAvatarPowerup;
class UIAvatarTop;
class UIAvatarTopDelete;
class UIAvatarTopNameChange;

// The avatar home, where the player looks at the three slots, and makes, names, grows and deletes avatars.
// The screens that it opens ask it which one they work on:
//
//   if (const auto home = Holder()->PeekBackStackHistory<UIAvatarView>()) show(home->GetAvatarActiveSlot());
class UIAvatarView : public UIView, public UIAvatarUtility::AvatarScreen {
 public:
  enum class State { Top, Quiz, Divination, Making, Sending, Growth, Sliding };

  State state() const { return _state; }
  int GetAvatarActiveSlot() const override { return _active_slot; }
  bool IsMission() const override { return is_mission; }
  void SetMissionMode(bool isMission) override;
  const NewAvatar* GetNewAvatar() const override { return isCreating() ? &_new_avatar : nullptr; }

  // From the window of growth right to a new avatar in this slot, which has to be empty.
  Task<> UpdatePowerup2MakeCloseTop(int slot);

 private:
  void OnAwake() override;
  Task<> Load() override;
  void OnStart() override;
  void RestoreView(const RestoreData* data) override;
  std::unique_ptr<RestoreData> GetSaveData() override;
  void OnDestroy() override { _held.clear(); }
  BackMode BackButtonMode() const override { return BackMode::Original; }
  void OnBackButtonMethod() override;

  bool isCreating() const;
  void enter(State state);
  void UpdateChangedSlot(int slot);
  void UpdateDeleteMaking(int slot);
  void wireControls();
  Task<> OnButtonNew(int slot);

  Task<> UpdateTop2MakeCloseTop(int slot);
  Task<> UpdateTop2MakeOpenAdv(int slot);
  Task<> UpdateTop2MakeOpenMake();
  void UpdateTop2MakeOpenMakeAfter();
  Task<> StartMaking();
  Task<> OnTapMakingCancel();
  Task<> UpdateMake2TopCloseMake();
  void UpdateMake2TopOpenTop();

  Task<> UpdateTop2PowerupCloseTop();
  void UpdatePowerup2TopPlayWin();
  Task<> UpdatePowerup2TopClosePowerup();

  Ref<UIAvatarTop> _ui_avatar_top;
  Ref<UIAvatarTopNameChange> _name_change;
  Ref<UIAvatarTopDelete> _delete;
  Ref<UIAvatarLeft> _ui_avatar_left;
  Ref<UIAvatarMake> _ui_avatar_make;
  Ref<UIAvatarPowerup> _ui_avatar_pup;
  State _state = State::Top;
  std::vector<Token> _held;  // by the state
  int _active_slot = 1;
  bool is_mission = true;
  NewAvatar _new_avatar;
};
