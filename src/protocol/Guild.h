/*
 * Describes the calls that found, show, edit, leave, search and rank guilds. A call is a request
 * body, a result type and an ENDPOINT line that ties a path to the name which both types begin
 * with. The caller fills in the request; where a reply has data of its own, it lies in body, whose
 * type adds members to CommonBody. A new member must also be named in the RECORD line below it, as
 * a macro cannot find members by itself.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GuildRecords.h"

struct GuildCreateRequestBody {
  std::string name;
  std::uint8_t auto_auth_flg = 0, time_grp = 0, policy = 0;
  RECORD(GuildCreateRequestBody, name, auto_auth_flg, time_grp, policy)
};
struct GuildCreateResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::uint64_t guild_id = 0;
    RECORD_EXTENDS(BODY, CommonBody, guild_id)
  };
  BODY body;
};
ENDPOINT(GuildCreate, "api/guild/create.json")

struct GuildDetailRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildDetailRequestBody, guild_id)
};
struct GuildDetailResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // A guild that did not come is told apart from one whose fields are all zero, so test this
    // before reading it.
    std::optional<bsNetResCommonGuild> mg_gvg_guild;
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    OptionalList<bsNetResCommonGuildRole> mg_gvg_guild_role;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild, mg_gvg_guild_player, mg_gvg_guild_role)
  };
  BODY body;
};
ENDPOINT(GuildDetail, "api/guild/detail.json")

struct GuildEditRequestBody {
  // There is no mark for "leave this as it is": a member that is not set holds 0 or an empty
  // string. Fill in all of them from the present guild, even when only comment is to change.
  std::uint64_t guild_id = 0;
  std::string name;
  std::uint8_t auto_auth_flg = 0, time_grp = 0, policy = 0;
  std::string comment;
  RECORD(GuildEditRequestBody, guild_id, name, auto_auth_flg, time_grp, policy, comment)
};
struct GuildEditResultProtocol : BaseResultProtocol {
  // The players come back but not the guild, so the edited name, policy and comment have to be
  // taken from the request or from another GuildDetail.
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild_player)
  };
  BODY body;
};
ENDPOINT(GuildEdit, "api/guild/edit.json")

struct GuildExitRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildExitRequestBody, guild_id)
};
struct GuildExitResultProtocol : EmptyResult {};
ENDPOINT(GuildExit, "api/guild/exit.json")

struct GuildHomeRequestBody : NoFields {};
struct GuildHomeResultProtocol : BaseResultProtocol {
  struct Notice {
    std::uint64_t notice_no = 0;
    std::uint8_t notice_type = 0;
    std::string name;
    RECORD(Notice, notice_no, notice_type, name)
  };
  // Differs from Notice only in calling its text player_name instead of name. As RECORD_EXTENDS
  // and RECORD work with member names, one type cannot stand in for the other.
  struct NoticeGuild {
    std::uint64_t notice_no = 0;
    std::uint8_t notice_type = 0;
    std::string player_name;
    RECORD(NoticeGuild, notice_no, notice_type, player_name)
  };
  struct BODY : CommonBody {
    std::optional<bsNetResCommonGuild> mg_gvg_guild;
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    OptionalList<bsNetResCommonGuildBBSLog> mg_gvg_bbs_log;
    OptionalList<Notice> u_gvg_notice;
    OptionalList<NoticeGuild> mg_gvg_notice_guild;
    OptionalList<bsNetResCommonGuildRole> mg_gvg_guild_role;
    std::optional<bsNetResCommonUGuildRequest> u_gvg_guild_request;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild, mg_gvg_guild_player, mg_gvg_bbs_log, u_gvg_notice,
                   mg_gvg_notice_guild, mg_gvg_guild_role, u_gvg_guild_request)
  };
  BODY body;
};
ENDPOINT(GuildHome, "api/guild/home.json")

struct GuildSearchRequestBody {
  std::string name;
  std::uint8_t auto_auth_flg = 0, time_grp = 0, policy = 0;
  std::uint8_t player_num_grp = 0;  // which range of sizes
  std::uint16_t gvg_class_id = 0;
  // Empty unless the caller fills it, which excludes no guild.
  std::vector<std::uint64_t> exclude_guild_id_list;
  RECORD(GuildSearchRequestBody, name, auto_auth_flg, time_grp, policy, player_num_grp, gvg_class_id,
         exclude_guild_id_list)
};
struct GuildSearchResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuild> mg_gvg_guild;
    // These ids have the type that GuildPaging asks for, so a part of this list can be passed on
    // to fetch the records of those guilds.
    OptionalList<std::uint64_t> guild_id_list;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild, guild_id_list)
  };
  BODY body;
};
ENDPOINT(GuildSearch, "api/guild/search.json")

struct GuildPagingRequestBody {
  std::vector<std::uint64_t> guild_id_list;
  RECORD(GuildPagingRequestBody, guild_id_list)
};
struct GuildPagingResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonGuild> mg_gvg_guild;
    RECORD_EXTENDS(BODY, CommonBody, mg_gvg_guild)
  };
  BODY body;
};
ENDPOINT(GuildPaging, "api/guild/paging.json")

struct GuildRankingRequestBody {
  std::uint64_t guild_id = 0;
  // The classes rise with the number: 3 is E, 4 is D, 5 is C, 6 is B and 7 is A. The default 0 is
  // none of the listed values, so the caller has to choose one.
  std::uint8_t ranking_type = 0;  // 1 now, 2 last term, 3 to 7 class E to A
  RECORD(GuildRankingRequestBody, guild_id, ranking_type)
};
struct GuildRankingResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonClassRankingInfo> ranking_list;
    RECORD_EXTENDS(BODY, CommonBody, ranking_list)
  };
  BODY body;
};
ENDPOINT(GuildRanking, "api/guild/ranking.json")
