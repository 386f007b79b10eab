#pragma once
#include "protocol/common/GuildRecords.h"
#include "protocol/common/MissionRecords.h"
#include "protocol/common/OwnedRecords.h"
#include "protocol/common/PlayerRecords.h"

namespace server {

// Who a player is, and the belongings that all features give and take. What only one feature needs is a
// record of that feature: `Call::own`.
struct Player {
  static constexpr const char* kind = "player";
  std::uint64_t player_id = 0;
  std::uint64_t public_id = 0;  // the one that players see
  DateTime last_login_date;
  std::string player_name;
  std::uint8_t tutorial_init = 0;
  std::uint64_t tutorial_scene = 0;
  std::uint8_t tutorial_step = 0;
  bsNetResCommonStatus u_status;
  std::vector<bsNetResCommonAvatar> u_avatar;
  std::vector<bsNetResCommonEquipment> u_equip;
  std::vector<bsNetResCommonUnit> u_unit;
  std::vector<bsNetResCommonUParty> u_party;
  bsNetResCommonUActiveParty u_active_party;
  bsNetResCommonUPartyGvG u_party_gvg;
  std::vector<bsNetResCommonSpcard> u_spcard;  // without those that a party has
  std::vector<bsNetResCommonSkillBlock> u_skill_block;
  std::vector<bsNetResCommonInchip> u_inchip;
  std::vector<bsNetResCommonItem> u_item;
  std::vector<bsNetResCommonCode> u_code;
  std::vector<bsNetResCommonRequest> u_request;
  std::uint64_t last_no = 0;  // the number that equipment, chips or a gift got last
  RECORD(Player, player_id, public_id, last_login_date, player_name, tutorial_init, tutorial_scene,
         tutorial_step, u_status, u_avatar, u_equip, u_unit, u_party, u_active_party, u_party_gvg, u_spcard,
         u_skill_block, u_inchip, u_item, u_code, u_request, last_no)

  struct Face {
    std::uint64_t player_id = 0, public_id = 0;
    DateTime last_login_date;
    std::string player_name;
    std::uint32_t player_rank = 0;
    std::uint8_t time_grp = 0;
    bool has_avatar = false;
    RECORD(Face, player_id, public_id, last_login_date, player_name, player_rank, time_grp, has_avatar)
  };
  Face face() const {
    return {player_id,         public_id,        last_login_date, player_name, u_status.player_rank,
            u_status.time_grp, !u_avatar.empty()};
  }
};

}  // namespace server
