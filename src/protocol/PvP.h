/*
 * Describes the two calls around a PvP battle. The start call sends the chosen pvp_id and party_id
 * with the client's version data and gets addresses and a master hash back; the result call is
 * keyed by a pairkey string and brings the outcome with optional status and PvP records.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/PlayerRecords.h"

struct PvPStartRequestBody {
  std::uint32_t pvp_id = 0;
  std::uint8_t party_id = 0;
  std::uint64_t engine_version = 0;
  std::string master_hash;
  RECORD(PvPStartRequestBody, pvp_id, party_id, engine_version, master_hash)
};
struct PvPStartResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Plain strings have no absent state of their own, unlike the optional members of other
    // bodies.
    std::string master_url, master_hash, lobby_url;
    RECORD_EXTENDS(BODY, CommonBody, master_url, master_hash, lobby_url)
  };
  BODY body;
};
ENDPOINT(PvPStart, "api/pvp/start.json", Endpoint::Poll)  // the player may call the search off meanwhile

struct PvPResultRequestBody {
  std::string pairkey;
  RECORD(PvPResultRequestBody, pairkey)
};
struct PvPResultResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    // Starts at 0, so a default body cannot be told from one that holds a real 0.
    std::uint8_t battle_result = 0;
    std::optional<bsNetResCommonStatus> u_status;
    OptionalList<bsNetResCommonUPvP> u_pvp;
    RECORD_EXTENDS(BODY, CommonBody, battle_result, u_status, u_pvp)
  };
  BODY body;
};
ENDPOINT(PvPResult, "api/pvp/result.json")
