#pragma once
#include "entities/gdAvatar.h"
#include "protocol/GuildRoster.h"
#include "protocol/common/GuildRecords.h"

class gdTable;

// A player's avatar as the others see it, reckoned once for the store and the server:
//
//   member.avatar_info = infoOf(tables, avatarOf(reply.body));

// The first avatar of the reply, with the things that came along as its own.
gdAvatar avatarOf(const GuildAvatarDetailResultProtocol::BODY& detail);
// With its aura memory for guild battles.
bsNetResCommonGuildPlayer::AvatarInfo infoOf(const gdTable& tables, const gdAvatar& avatar);
