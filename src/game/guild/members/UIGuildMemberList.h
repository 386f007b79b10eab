#pragma once
#include "data/gdGuild.h"
#include "game/Screens.h"

// The row of a player (ui_list_02). A tap opens the player's card.
class UIGuildMemberList : public UIBase {
 public:
  UIGuildMemberList();

  // The facts that it shows, one panel at a time.
  enum Panel { Power, Login, Position, Date, Affiliation, Panels };

  // `of` is the guild as whose member the player is listed, or null. The button then opens the card, too.
  void InitListButton(const gdGuildDetail* of, const gdGuildPlayer& player, int panel);
  void InitGeneralPurposeButton(int caption, UICommonButton::OnTap tap);
  void SetDate(DateTime date, bool isOfInvitation);  // else of a request to join

 private:
  void placeMarks();
  void showLastLogin(TimeSpan since);

  Get<Label> labelPlayerName, labelGuildName, labelbuttonName, labelLevel1, labelCombatPower1, labelLevel2,
      labelCombatPower2, labelGuildPost, labelLastLogin, labelAffiliationPeriod, labelLastLoginSignage,
      labelHopePlayer, labelDesignationLeader, labelRequestYear, labelRequestMonth, labelRequestDate;
  Get<Picture> iconAvatar;
  Add<UICommonButton> buttonPanel, buttonGeneralPurpose;
  Get<SceneObject> markerLeader, markerSubLeader, markerSelf, markerVanGuard, InviteDate, JoinDate;
  Get<SceneObject, Panels> playerStatusType;
};
