/*
 * Describes how the members of a guild are managed: leadership, roles, positions and removal, and
 * a look at one player's equipment. The calls that change something answer with EmptyResult, so
 * the caller must update its own roster or fetch the guild again. Roles and positions are sent as
 * lists, which lets one request change several members.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"

struct GuildAdminRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  std::uint8_t leader_role_type = 0;
  RECORD(GuildAdminRequestBody, guild_id, target_player_id, leader_role_type)
};
struct GuildAdminResultProtocol : EmptyResult {};
ENDPOINT(GuildAdmin, "api/guild/admin.json")

struct GuildRoleRequestBody {
  /* Pairs one player with one role. To give role 5 to players 10 and 11, role_list holds {10, 5}
     and {11, 5}. */
  struct Role {
    std::uint64_t player_id = 0, role_no = 0;
    RECORD(Role, player_id, role_no)
  };
  std::uint64_t guild_id = 0;
  std::vector<Role> role_list;
  RECORD(GuildRoleRequestBody, guild_id, role_list)
};
struct GuildRoleResultProtocol : EmptyResult {};
ENDPOINT(GuildRole, "api/guild/role.json")

struct GuildPositionRequestBody {
  /* Like Role, but the value is a single byte, so it ends at 255, where role_no has 64 bits. */
  struct Position {
    std::uint64_t player_id = 0;
    std::uint8_t position = 0;
    RECORD(Position, player_id, position)
  };
  std::uint64_t guild_id = 0;
  std::vector<Position> position_list;
  RECORD(GuildPositionRequestBody, guild_id, position_list)
};
struct GuildPositionResultProtocol : EmptyResult {};
ENDPOINT(GuildPosition, "api/guild/position.json")

struct GuildHopePositionRequestBody {
  /* Names no player, since it is the sender's own wish; GuildPosition is what assigns places to
     others. */
  std::uint64_t guild_id = 0;
  std::uint8_t hope_position = 0;
  RECORD(GuildHopePositionRequestBody, guild_id, hope_position)
};
struct GuildHopePositionResultProtocol : EmptyResult {};
ENDPOINT(GuildHopePosition, "api/guild/hopeposition.json")

struct GuildRemoveRequestBody {
  std::uint64_t guild_id = 0, target_player_id = 0;
  RECORD(GuildRemoveRequestBody, guild_id, target_player_id)
};
struct GuildRemoveResultProtocol : EmptyResult {};
ENDPOINT(GuildRemove, "api/guild/remove.json")

struct GuildAvatarDetailRequestBody {
  std::uint64_t target_player_id = 0;
  RECORD(GuildAvatarDetailRequestBody, target_player_id)
};
struct GuildAvatarDetailResultProtocol : BaseResultProtocol {
  /* The four lists are separate and each may be missing, so a player without any of one kind must
     not stop the others from being shown. */
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonAvatar> u_avatar;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    OptionalList<bsNetResCommonInchip> u_inchip;
    RECORD_EXTENDS(BODY, CommonBody, u_avatar, u_equip, u_skill_block, u_inchip)
  };
  BODY body;
};
ENDPOINT(GuildAvatarDetail, "api/guild/avatardetail.json")
