/*
 * Describes how a session begins: authentication, registration of a new player and loading the
 * player's whole state. By their flags, auth and regist go out without the cookie and both mark a
 * new session, while auth is the one that gives the cookie; the player call has no flags. The
 * player reply gathers the owned records, parties, missions and requests in one body, and other
 * replies use the same record types for their partial results.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/GuildRecords.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

struct AuthRequestBody : NoFields {};
struct AuthResultProtocol : BaseResultProtocol {
  // A short summary for recognising a save, not the save's contents.
  struct SaveData {
    std::string player_name;
    std::uint32_t player_rank = 0;
    DateTime last_login_date;
    RECORD(SaveData, player_name, player_rank, last_login_date)
  };
  struct BODY : CommonBody {
    std::uint64_t player_id = 0;
    // Each save is optional by itself, so either, both or neither may be present and each needs
    // its own test.
    std::optional<SaveData> savedata_uuid, savedata_backupid;
    RECORD_EXTENDS(BODY, CommonBody, player_id, savedata_uuid, savedata_backupid)
  };
  BODY body;
};
// The flags are combined into one value, so a new one needs a bit of its own to stay
// distinguishable.
ENDPOINT(Auth, "api/base/auth.json", Endpoint::WithoutCookie | Endpoint::GivesCookie | Endpoint::NewSession)

struct RegistRequestBody {
  std::string player_name;
  DateTime regist_date;  // by the device's clock; it is sent as Japan's
  RECORD(RegistRequestBody, player_name, regist_date)
};
struct RegistResultProtocol : EmptyResult {};
ENDPOINT(Regist, "api/player/regist.json", Endpoint::WithoutCookie | Endpoint::NewSession)

struct PlayerRequestBody : NoFields {};
struct PlayerResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    std::string player_name;
    std::uint64_t public_id = 0;
    std::uint8_t tutorial_init = 0;
    std::uint64_t tutorial_scene = 0;
    std::uint8_t tutorial_step = 0;
    std::string transfer_code;
    // A single optional record rather than a list, so the body can hold one guild at most.
    std::optional<bsNetResCommonGuild> mg_gvg_guild;
    std::optional<bsNetResCommonStatus> u_status;
    // The owned things come as separate lists and refer to each other by number; an avatar, for
    // instance, names its pieces in u_equip by equip_no.
    OptionalList<bsNetResCommonAvatar> u_avatar;
    OptionalList<bsNetResCommonEquipment> u_equip;
    OptionalList<bsNetResCommonUnit> u_unit;
    OptionalList<bsNetResCommonUParty> u_party;
    std::optional<bsNetResCommonUActiveParty> u_active_party;
    std::optional<bsNetResCommonUPartyGvG> u_party_gvg;
    OptionalList<bsNetResCommonSpcard> u_spcard;
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    OptionalList<bsNetResCommonInchip> u_inchip;
    OptionalList<bsNetResCommonItem> u_item;
    OptionalList<bsNetResCommonCode> u_code;
    OptionalList<bsNetResCommonMission> u_mission;
    OptionalList<bsNetResCommonRequest> u_request;
    OptionalList<bsNetResCommonUPvP> u_pvp;
    // A new member has to be named here as well. Code that walks the record's fields, as the
    // benchmark's fill does, sees nothing that is missing from this list.
    RECORD_EXTENDS(BODY, CommonBody, player_name, public_id, tutorial_init, tutorial_scene, tutorial_step,
                   transfer_code, mg_gvg_guild, u_status, u_avatar, u_equip, u_unit, u_party, u_active_party,
                   u_party_gvg, u_spcard, u_skill_block, u_inchip, u_item, u_code, u_mission, u_request,
                   u_pvp)
  };
  BODY body;
};
ENDPOINT(Player, "api/base/player.json")
