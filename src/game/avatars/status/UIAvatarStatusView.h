#pragma once
#include "game/avatars/status/UIAvatarStatus.h"
#include "game/units/party/PartyEdit.h"

// All about one avatar. Whoever opens the view says which one:
//
//   UIAvatarStatusView::SetMyAvatar(avatar, true);
//   Holder()->ChangeView(View::UIAvatarStatusView);
class UIAvatarStatusView : public UIPartyEditView {
 public:
  // The flag: the memory for missions is shown first.
  static void SetMyAvatar(const gdAvatar& avatar, bool isMissionPage);
  // The one whose detail the guild store has for this player. It can offer to invite them, or to take that
  // back.
  static void SetOtherAvatar(std::uint64_t player_id, bool isPrivate, bool isInvit, bool isInvitCancel,
                             const std::string& name);

  Task<> Load() override;
  void OnStart() override;

 private:
  struct Shown {
    std::optional<gdAvatar> target;
    UIAvatarStatus::Owner owner;
    bool isMission, isInvit, isInvitCancel;
  };
  static std::optional<Shown>& next;

  Task<> invite(Ref<UICommonButton> button);
  Task<> cancelInvitation(Ref<UICommonButton> button);

  std::optional<Shown> shown_;
};
