/*
 * Declares a guild's row, whose two panels share one place and are switched by filling the row
 * again with another panel number.
 */
#pragma once
#include "data/gdGuild.h"
#include "game/Screens.h"

// The row of a guild (ui_list_24). A tap leads to its details.
class UIGuildSearchList : public UIBase {
 public:
  UIGuildSearchList();

  // The values index guildStatusType, and Panels is their count, so a new panel goes before it.
  enum Panel { Strength, Style, Panels };

  void InitListButton(const gdGuild& guild, int panel);

 private:
  Get<Label> labelGuildName, labelMemberNum, labelWinNum, labelLoseNum, labelCombatPower, labelClassRank,
      labelGuildPoint, labelGuildApprovalSetting, labelGuildTimeZone, labelGuildPolicy;
  Get<Sprite> iconGuildClass, iconGuildClassFrame;
  Get<Picture> iconAvatarPlayer;
  Add<UICommonButton> buttonPanel, buttonDetail;
  Get<SceneObject, Panels> guildStatusType;
};
