#pragma once
#include "protocol/Mission.h"

namespace server {

// What a player has. Members of replies that have a name from here come from here.
struct Player {
  std::uint64_t player_id = 0;
  std::uint64_t public_id = 0;       // the one that players see
  std::string uuid, backup_id;       // of the device, and of its backups
  std::string transfer_code, token;  // to move to another device
  DateTime last_login_date, last_bonus_date;
  std::string player_name;
  std::uint8_t tutorial_init = 0;
  std::uint64_t tutorial_scene = 0;
  std::uint8_t tutorial_step = 0;
  std::uint16_t loginbonus_id = 0, login_cnt = 0;
  bool login_flag = false;
  std::vector<bsNetResCommonULoginbonusSP> u_loginbonus_sp;
  std::vector<bsNetResCommonULoginbonusCB> u_loginbonus_cb;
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
  std::vector<bsNetResCommonMission> u_mission;
  std::vector<bsNetResCommonRequest> u_request;
  std::string box_hash;  // another one whenever the gift box changes
  std::uint16_t box_count = 0;
  std::vector<bsNetResCommonGiftBox> u_box;
  std::uint64_t last_no = 0;                       // the number that equipment, chips or a gift got last
  std::optional<MissionStartRequestBody> mission;  // that was started and has no result yet
  std::vector<bsNetResCommonWave> wave_list;
  std::optional<MissionResultRequestBody> result_of;  // the last result, and what it brought
  MissionResultResultProtocol::BODY result;
  RECORD(Player, player_id, public_id, uuid, backup_id, transfer_code, token, last_login_date,
         last_bonus_date, player_name, tutorial_init, tutorial_scene, tutorial_step, loginbonus_id, login_cnt,
         login_flag, u_loginbonus_sp, u_loginbonus_cb, u_status, u_avatar, u_equip, u_unit, u_party,
         u_active_party, u_party_gvg, u_spcard, u_skill_block, u_inchip, u_item, u_code, u_mission, u_request,
         box_hash, box_count, u_box, last_no, mission, wave_list, result_of, result)
};

}  // namespace server
