/*
 * Describes preparing for a guild battle, joining it, leaving it and reading its outcome and log.
 * GuildBtlStart is the centre: its request gives the engine version and the hashes of the tables
 * and context, and its reply says by result_code whether to go on, then where the battle, tables
 * and context are to be found. The battle itself does not pass through these types; they hold only
 * the address for it. GuildBtl and GuildBtlLog ask about a battle by guild_id.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GuildRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct GuildAvatarRequestBody {
  std::uint8_t avatar_no = 0;
  RECORD(GuildAvatarRequestBody, avatar_no)
};
struct GuildAvatarResultProtocol : EmptyResult {};
ENDPOINT(GuildAvatar, "api/guild/avatar.json")

struct GuildSpcardRequestBody {
  std::uint16_t spcard_id = 0;
  RECORD(GuildSpcardRequestBody, spcard_id)
};
struct GuildSpcardResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, CommonBody, u_spcard)
  };
  BODY body;
};
ENDPOINT(GuildSpcard, "/api/guild/spcard.json")

struct GuildBtlStartRequestBody {
  std::uint64_t guild_id = 0, engine_version = 0;
  std::string master_hash, context_hash;
  RECORD(GuildBtlStartRequestBody, guild_id, engine_version, master_hash, context_hash)
};
struct GuildBtlStartResultProtocol : BaseResultProtocol {
  // The codes begin at 1, so the 0 that result_code starts with is none of them, and a body that
  // was not filled in is not taken for ResultCodeOK. The enum is unscoped, so its values compare
  // directly with the std::uint8_t member, which can also hold a number not listed here.
  enum ResultCode : std::uint8_t {
    ResultCodeOK = 1,
    ResultCodeFail = 2,
    ResultCodeDontStart = 3,
    ResultCodeClose = 4
  };
  struct BODY : CommonBody {
    std::uint8_t result_code = 0;
    std::string battle_url;  // empty when there is no battle to join
    std::string master_url;  // empty to go on with the tables of the last battle
    // Each hash belongs to the address of the same name: master_hash to master_url, context_hash
    // to context_url. The request has members of the same two names.
    std::string master_hash, context_url, context_hash;
    std::string context_key;  // empty for a context in the clear
    // Goes with context_key, so it has no use when that is empty.
    std::string context_iv;
    bool cpu_flag = false;
    std::optional<bsNetResCommonGuild> mg_gvg_guild;
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    RECORD_EXTENDS(BODY, CommonBody, result_code, battle_url, master_url, master_hash, context_url,
                   context_hash, context_key, context_iv, cpu_flag, mg_gvg_guild, mg_gvg_guild_player)
  };
  BODY body;
};
ENDPOINT(GuildBtlStart, "api/guild/btlstart.json")

struct GuildBtlRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildBtlRequestBody, guild_id)
};
struct GuildBtlResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Look at this before result_status: while it is 2 the battle is still being counted and the
    // outcome is not final.
    std::uint8_t status = 0;         // 1 final, 2 being counted
    // Two numbers stand for each outcome, so test for both: 3 or 4 is a victory, 5 or 6 a defeat.
    // A test for 3 alone would miss the wins that come as 4.
    std::uint8_t result_status = 0;  // 2 not held, 3 and 4 won, 5 and 6 lost, 7 no contest
    bool cpu_flag = false;
    std::optional<bsNetResCommonGuild> mg_gvg_guild;
    OptionalList<bsNetResCommonGuildPlayer> mg_gvg_guild_player;
    std::optional<bsNetResCommonBtlResult> btl_result;
    RECORD_EXTENDS(BODY, CommonBody, status, result_status, cpu_flag, mg_gvg_guild, mg_gvg_guild_player,
                   btl_result)
  };
  BODY body;
};
ENDPOINT(GuildBtl, "api/guild/btl.json")

struct GuildBtlExitRequestBody : NoFields {};
// Brings the player's status, party and special cards along, so what the player holds can be
// renewed on leaving without another call.
struct GuildBtlExitResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::optional<bsNetResCommonStatus> u_status;
    std::optional<bsNetResCommonUPartyGvG> u_party_gvg;
    OptionalList<bsNetResCommonSpcard> u_spcard;
    RECORD_EXTENDS(BODY, CommonBody, u_status, u_party_gvg, u_spcard)
  };
  BODY body;
};
ENDPOINT(GuildBtlExit, "api/guild/btlexit.json")

struct GuildBtlLogRequestBody {
  std::uint64_t guild_id = 0;
  std::uint16_t page = 0;
  RECORD(GuildBtlLogRequestBody, guild_id, page)
};
struct GuildBtlLogResultProtocol : BaseResultProtocol {
  struct GvGBtlLog {
    std::uint16_t turn = 0;
    // Stays a string inside the record, so it needs a parse of its own after the reply has been
    // read.
    std::string log;  // JSON
    RECORD(GvGBtlLog, turn, log)
  };
  struct BODY : CommonBody {
    std::uint16_t total_turn = 0;
    // The log names its sides as team 0 and team 1; compare these ids with the guild asked about
    // to learn which side it was on.
    std::uint64_t team0_guild_id = 0, team1_guild_id = 0;
    OptionalList<GvGBtlLog> mg_gvg_btl_log;
    RECORD_EXTENDS(BODY, CommonBody, total_turn, team0_guild_id, team1_guild_id, mg_gvg_btl_log)
  };
  BODY body;
};
ENDPOINT(GuildBtlLog, "api/guild/btllog.json")
