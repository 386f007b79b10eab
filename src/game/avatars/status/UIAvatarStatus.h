#pragma once
#include <optional>

#include "data/gdUserDataAvatar.h"
#include "game/status/UIStatusWindow.h"

class Slider;
class Sprite;

// What the first page of the status window says; null: of an empty slot.
UIStatus_Status::Values ValuesOf(const gdAvatar* avatar);

// The status window, filled from an avatar of which it keeps a copy. It stands on ui_avatar_top.
//
//   _status->UpdateInfo(gdUserData::Avatar().GetAvatar(1), true);
class UIAvatarStatus : public UIStatusWindow {
 public:
  UIAvatarStatus();

  // Whose avatar it is, when not the player's.
  struct Owner {
    std::uint64_t player_id = 0;
    bool isPrivate = false;
    std::string name;  // shown in place of the avatar's, unless it is empty
  };

  // Null: an empty slot. The flag chooses the memory for missions, else that for guild battles.
  void UpdateInfo(const gdAvatar* target, bool isMission) { UpdateInfo(target, isMission, {}); }
  void UpdateInfo(const gdAvatar* target, bool isMission, const Owner& owner);
  void ChangeMemory(bool isMission);
  const gdAuraMemory* Memory() const { return _target ? _target->getAuraMemory(isMission_) : nullptr; }
  Event<> memoryChanged;
  void SetVisibleBG(bool flag) { _bg->setActive(flag); }

  void OnAwake() override { SelectFirstTab(); }
  void OnUpdate() override { show(); }

 private:
  void show();
  void showHeader();
  void UpdateIcon();
  void fillPages();

  std::optional<gdAvatar> _target;
  Owner owner_;
  bool isMission_ = true;
  bool isStale_ = true;  // a hidden window is filled when it comes back

  Get<SceneObject> window_, _bg, _mission_icon, _guild_icon;
  Get<Sprite> _typeIcon;
  Get<Slider> _exp;
  Get<Label> _name, _level, _level_max, _power;
};
