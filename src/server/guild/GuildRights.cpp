/*
 * Registers a check for each guild endpoint listed below, to run ahead of its answer. Each check
 * catches up first and then asks for what its right demands: nothing, an avatar, or membership of
 * the named guild with enough rank. An answer with finer rules, such as who may delete which
 * posting, has to apply them itself.
 */
#include "protocol/Guild.h"
#include "protocol/GuildBBS.h"
#include "protocol/GuildBattle.h"
#include "protocol/GuildInvitation.h"
#include "protocol/GuildRoster.h"
#include "server/guild/Guilds.h"
#include "server/guild/TownLife.h"

// Who may ask for what. An answer to members can count on `ownGuild(call)` being the guild that was named.
namespace server {
namespace {

// From Members on the order counts, since admit compares with >=.
enum class GuildRight { Anybody, WithAvatar, Members, Officers, Leader };

void admitTo(const Call& call, GuildRight right, std::uint64_t guild_id) {
  using namespace eStatusCodeTable;
  // Refuses who has no guild before the ids are compared. As this guild was found by its member,
  // the find below can't give null.
  Guild& own = ownGuild(call);
  require(own.guild_id == guild_id, SC_GuildMismatch);
  const Guild::Member& member = *find(own.members, call.player.player_id);
  // The leader is an officer, too, and passes both lines.
  require(right != GuildRight::Officers || member.isOfficer(), SC_ForbiddenGuildOperation);
  require(right != GuildRight::Leader || member.isLeader(), SC_ForbiddenGuildOperation);
}

// Reads `guild_id` only from Members on, so a request without that field still compiles under a
// lower right.
template <GuildRight right>
void admit(const Call& call, const auto& sent) {
  // Comes first, so that the checks judge by the state that it leaves.
  catchUp(call);
  if constexpr (right == GuildRight::WithAvatar)
    require(!call.player.u_avatar.empty(), eStatusCodeTable::SC_ForbiddenGuildOperation);
  if constexpr (right >= GuildRight::Members) admitTo(call, right, sent.guild_id);
}

}  // namespace

#define RIGHT(endpoint, who) \
  BEFORE(endpoint) { admit<GuildRight::who>(call, sent); }

RIGHT(GuildHome, Anybody)
RIGHT(GuildDetail, Anybody)
RIGHT(GuildAvatarDetail, Anybody)
RIGHT(GuildSearch, Anybody)
RIGHT(GuildPaging, Anybody)
RIGHT(GuildSearchPlayer, Anybody)
RIGHT(GuildPagingPlayer, Anybody)
RIGHT(GuildTheInvitelist, Anybody)
RIGHT(GuildInviteDeny, Anybody)
RIGHT(GuildRequestCancel, Anybody)
RIGHT(GuildAvatar, Anybody)
RIGHT(GuildSpcard, Anybody)
RIGHT(GuildBtlExit, Anybody)

RIGHT(GuildCreate, WithAvatar)
RIGHT(GuildRequest, WithAvatar)
RIGHT(GuildInviteAccept, WithAvatar)

RIGHT(GuildBBS, Members)
RIGHT(GuildBBSPost, Members)
RIGHT(GuildBBSDelete, Members)  // what others wrote is for the officers
RIGHT(GuildHopePosition, Members)
RIGHT(GuildExit, Members)
RIGHT(GuildBtlStart, Members)
RIGHT(GuildBtl, Members)
RIGHT(GuildBtlLog, Members)
RIGHT(GuildRanking, Members)

RIGHT(GuildEdit, Officers)
RIGHT(GuildRole, Officers)
RIGHT(GuildPosition, Officers)
RIGHT(GuildRemove, Officers)
RIGHT(GuildInvite, Officers)
RIGHT(GuildInviteCancel, Officers)
RIGHT(GuildInvitelist, Officers)
RIGHT(GuildRequestlist, Officers)
RIGHT(GuildRequestAccept, Officers)
RIGHT(GuildRequestDeny, Officers)

RIGHT(GuildAdmin, Leader)

#undef RIGHT

}  // namespace server
