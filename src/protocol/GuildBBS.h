/*
 * Describes reading a guild's message board, posting to it and deleting from it. Each reply brings
 * a latest_up_date, and the next post or deletion takes the date of the board that the player
 * holds, so keep it together with the entries. Only the reading is marked Endpoint::Poll.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GuildRecords.h"

struct GuildBBSRequestBody {
  std::uint64_t guild_id = 0;
  RECORD(GuildBBSRequestBody, guild_id)
};
struct GuildBBSResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    DateTime latest_up_date;
    OptionalList<bsNetResCommonGuildBBSLog> mg_gvg_bbs_log;
    RECORD_EXTENDS(BODY, CommonBody, latest_up_date, mg_gvg_bbs_log)
  };
  BODY body;
};
ENDPOINT(GuildBBS, "api/guild/bbs.json", Endpoint::Poll)

struct GuildBBSPostRequestBody {
  std::uint64_t guild_id = 0;
  std::uint8_t message_type = 0;  // 2 text, 3 fixed phrase, 4 stamp
  // A post of type 3 or 4 has no text, so this is the one member left to say which phrase or stamp
  // is meant.
  std::uint16_t fixed_message_id = 0;
  std::string post_message;  // of a text only
  DateTime latest_up_date;   // of the board as the player has it
  RECORD(GuildBBSPostRequestBody, guild_id, message_type, fixed_message_id, post_message, latest_up_date)
};
struct GuildBBSPostResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    DateTime latest_up_date;
    // Both are lists of whole log records, so what is to go from the board comes as entries and
    // not as bare numbers.
    OptionalList<bsNetResCommonGuildBBSLog> mg_gvg_bbs_log, delete_list;
    RECORD_EXTENDS(BODY, CommonBody, latest_up_date, mg_gvg_bbs_log, delete_list)
  };
  BODY body;
};
ENDPOINT(GuildBBSPost, "api/guild/bbspost.json")

struct GuildBBSDeleteRequestBody {
  std::uint64_t guild_id = 0, posting_no = 0;
  DateTime latest_up_date;  // of the board as the player has it
  RECORD(GuildBBSDeleteRequestBody, guild_id, posting_no, latest_up_date)
};
struct GuildBBSDeleteResultProtocol : ResultOf<GuildBBSPostResultProtocol::BODY> {};
ENDPOINT(GuildBBSDelete, "api/guild/bbsdelete.json")
