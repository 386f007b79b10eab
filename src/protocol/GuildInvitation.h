/*
 * Describes the two ways into a guild and the search for players to invite. An invitation starts
 * from the guild, is listed or cancelled there, and is accepted or denied by the player; a request
 * runs the other way. The fields show who acts: calls for the guild's side name a target_player_id
 * besides the guild_id, while the player's side gives a guild_id alone or nothing. GuildInvite and
 * GuildRequest can each end in acceptance at once, so their status has to be read.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GuildRecords.h"

struct GuildInviteRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  RECORD(GuildInviteRequestBody, guild_id, target_player_id)
};
struct GuildInviteResultProtocol : BaseResultProtocol {
  // A reply to an invitation can mean two things: 1, the player is now invited, or 2, the matter
  // is already settled by acceptance. The 0 that status starts with is neither.
  enum Status : std::uint8_t { StatusInvite = 1, StatusAccept = 2 };
  struct BODY : CommonBody {
    std::uint8_t status = 0;
    // The record type is the one that GuildRequestAccept also answers with, so both ways of
    // gaining a player can be handled alike.
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    RECORD_EXTENDS(BODY, CommonBody, status, mg_gvg_guild_player)
  };
  BODY body;
};
ENDPOINT(GuildInvite, "api/guild/invite.json")

struct GuildInviteCancelRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  RECORD(GuildInviteCancelRequestBody, guild_id, target_player_id)
};
// There is nothing to read back, so the caller has to drop the invitation from its own list or ask
// for GuildInvitelist again.
struct GuildInviteCancelResultProtocol : EmptyResult {};
ENDPOINT(GuildInviteCancel, "api/guild/invitecancel.json")

struct GuildInvitelistRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildInvitelistRequestBody, guild_id)
};
struct GuildInvitelistResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // The guild's view of its invitations. The player's view, in GuildTheInvitelist, has another
    // record type, so the two lists cannot share code that names the type.
    OptionalList<bsNetResCommonGuildInvitation> mg_gvg_guild_invitation;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_invitation)
  };
  BODY body;
};
ENDPOINT(GuildInvitelist, "api/guild/invitelist.json")

struct GuildTheInvitelistRequestBody : NoFields {};
struct GuildTheInvitelistResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuildTheInvitation> u_gvg_guild_the_invitation;
    RECORD_EXTENDS(BODY, CommonBody, u_gvg_guild_the_invitation)
  };
  BODY body;
};
ENDPOINT(GuildTheInvitelist, "api/guild/theinvitelist.json")

struct GuildInviteAcceptRequestBody {
  // One guild_id is enough here, as the player who accepts is the one who sends the request.
  // GuildInviteDeny is built the same way.
  std::uint64_t guild_id = 0;
  RECORD(GuildInviteAcceptRequestBody, guild_id)
};
struct GuildInviteAcceptResultProtocol : EmptyResult {};
ENDPOINT(GuildInviteAccept, "api/guild/inviteaccept.json")

struct GuildInviteDenyRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildInviteDenyRequestBody, guild_id)
};
struct GuildInviteDenyResultProtocol : EmptyResult {};
ENDPOINT(GuildInviteDeny, "api/guild/invitedeny.json")

struct GuildRequestRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildRequestRequestBody, guild_id)
};
struct GuildRequestResultProtocol : BaseResultProtocol {
  // Has the same numbers as GuildInviteResultProtocol::Status, but is a type of its own: 1 leaves
  // the request waiting, 2 means that the guild has taken the player in.
  enum Status : std::uint8_t { StatusRequest = 1, StatusAccept = 2 };
  struct BODY : CommonBody {
    std::uint8_t status = 0;
    // A single record and not a list. Test it before use, since it may be absent whatever status
    // says.
    std::optional<bsNetResCommonUGuildRequest> u_gvg_guild_request;
    RECORD_EXTENDS(BODY, CommonBody, status, u_gvg_guild_request)
  };
  BODY body;
};
ENDPOINT(GuildRequest, "api/guild/request.json")

struct GuildRequestCancelRequestBody : NoFields {};
struct GuildRequestCancelResultProtocol : EmptyResult {};
ENDPOINT(GuildRequestCancel, "api/guild/requestcancel.json")

struct GuildRequestlistRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildRequestlistRequestBody, guild_id)
};
struct GuildRequestlistResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Requests to join use the record type of the invitations in GuildInvitelist, so only the
    // member's name tells the two kinds apart.
    OptionalList<bsNetResCommonGuildInvitation> mg_gvg_guild_the_request;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_the_request)
  };
  BODY body;
};
ENDPOINT(GuildRequestlist, "api/guild/requestlist.json")

struct GuildRequestAcceptRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  RECORD(GuildRequestAcceptRequestBody, guild_id, target_player_id)
};
// Accepting answers with player records, while GuildRequestDeny answers with nothing of its own.
struct GuildRequestAcceptResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_player)
  };
  BODY body;
};
ENDPOINT(GuildRequestAccept, "api/guild/requestaccept.json")

struct GuildRequestDenyRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  RECORD(GuildRequestDenyRequestBody, guild_id, target_player_id)
};
struct GuildRequestDenyResultProtocol : EmptyResult {};
ENDPOINT(GuildRequestDeny, "api/guild/requestdeny.json")

struct GuildSearchPlayerRequestBody {
  std::uint64_t public_id = 0;
  std::string player_name;
  // The default is a real choice: left at 0, the search finds only players without a guild. To
  // look among all players set it to 2.
  std::uint8_t guild_join = 0;  // 0 without a guild, 1 with one, 2 either
  std::uint8_t time_grp = 0, player_rank_grp = 0;
  std::vector<std::uint64_t> exclude_player_id_list;
  RECORD(GuildSearchPlayerRequestBody, public_id, player_name, guild_join, time_grp, player_rank_grp,
         exclude_player_id_list)
};
struct GuildSearchPlayerResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    // Works with GuildPagingPlayer as guild_id_list does with GuildPaging: the ids can be passed
    // on in parts to fetch the players behind them.
    OptionalList<std::uint64_t> player_id_list;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_player, player_id_list)
  };
  BODY body;
};
ENDPOINT(GuildSearchPlayer, "api/guild/searchplayer.json")

struct GuildPagingPlayerRequestBody {
  std::vector<std::uint64_t> player_id_list;
  RECORD(GuildPagingPlayerRequestBody, player_id_list)
};
struct GuildPagingPlayerResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_player)
  };
  BODY body;
};
ENDPOINT(GuildPagingPlayer, "api/guild/pagingplayer.json")
