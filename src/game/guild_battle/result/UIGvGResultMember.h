#pragma once
#include "game/guild_battle/result/GvGResultInfo.h"

// The members of one guild, in a window over the result. Each leads to their avatar.
void OpenGuildMember(const GvGResultGuildInfo& guild);
