#pragma once
#include "entities/gdGuildAvatar.h"
#include "server/guild/Guilds.h"

// What others get to see of guilds and players:
//
//   body.mg_gvg_guild = recordOf(call, guild);
//   body.mg_gvg_guild_player = membersOf(call, guild);
namespace server {

// The avatar for guild battles with all that it wears and has on its board for them. The player needs one.
GuildAvatarDetailResultProtocol::BODY avatarDetailOf(const Player& player);
// The same for any of their avatars, with this board as its only one.
GuildAvatarDetailResultProtocol::BODY avatarDetailOf(const Player& player, const bsNetResCommonAvatar& chosen,
                                                     std::uint8_t am_no);
inline gdAvatar guildAvatarOf(const Player& player) { return avatarOf(avatarDetailOf(player)); }

std::uint32_t powerOf(const Call& call, const Player& player);
std::uint32_t powerOf(const Call& call, const Guild& guild);

// The guilds of a class by points, then by power.
std::vector<Guild*> rankingOf(const Call& call, std::uint16_t gvg_class_id);
// What a place, from 1, among so many guilds of a class would mean at the end of a term.
enum class Prediction : std::uint8_t { Up = 1, Stay = 2, Down = 3 };
Prediction predictionOf(const gdTable& tables, std::uint16_t gvg_class_id, std::size_t place,
                        std::size_t guilds);

bsNetResCommonAvatarIcon emblemOf(const Call& call, const Guild& guild);  // its leader's face
bsNetResCommonGuild recordOf(const Call& call, const Guild& guild);
// As a member or guest of this guild, or with null of none.
bsNetResCommonGuildPlayer recordOf(const Call& call, const Player& player, const Guild* guild);
bsNetResCommonGuildPlayer playerRecordOf(const Call& call, std::uint64_t player_id);
std::vector<bsNetResCommonGuildPlayer> membersOf(const Call& call, const Guild& guild);
std::vector<bsNetResCommonGuildRole> guildPosts();

}  // namespace server
