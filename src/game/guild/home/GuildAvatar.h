#pragma once
#include "data/gdGuild.h"
#include "ui/UIBase.h"

// A member who stands in the guild's home, on an object with a puppet.
class GuildAvatar : public UIBase {
 public:
  void SetGuildAvatarData(const gdGuildPlayer& member);
};
