#pragma once
#include "data/gdGuild.h"
#include "game/Screens.h"

// The row of a guild (ui_list_24). A tap leads to its details.
class UIGuildSearchList : public UIBase {
 public:
  enum Panel { Strength, Style, Panels };

  void InitListButton(const gdGuild& guild, int panel);

  const Bindings& GetInitialData() const override;

 private:
  Ref<Label> labelGuildName, labelMemberNum, labelWinNum, labelLoseNum, labelCombatPower, labelClassRank,
      labelGuildPoint, labelGuildApprovalSetting, labelGuildTimeZone, labelGuildPolicy;
  Ref<Sprite> iconGuildClass, iconGuildClassFrame;
  Ref<Picture> iconAvatarPlayer;
  Ref<UICommonButton> buttonPanel, buttonDetail;
  std::array<Ref<SceneObject>, Panels> guildStatusType;
};
