/*
 * Describes the exchanges that create, delete, name, equip and strengthen an avatar, and those
 * that edit its am and the skill blocks. A request says what it changes by avatar_no, am_no or
 * skillblock_id, and the reply either brings the changed records or adds nothing of its own. Both
 * growth replies borrow the body of the equip reply, which ties their order in the file and their
 * contents to it.
 */
#pragma once
#include "protocol/Endpoint.h"
#include "protocol/Reply.h"
#include "protocol/common/OwnedRecords.h"

struct AvatarCreateRequestBody {
  // Keeps a question and its choice in one element, so the two cannot get out of step as they
  // could in parallel lists.
  struct Quiz {
    std::uint8_t quiz_id = 0, choice = 0;
    RECORD(Quiz, quiz_id, choice)
  };
  std::uint8_t avatar_no = 0, avatar_qel_type_id = 0, voice = 0, body = 0, face = 0, hair = 0, hair_color = 0,
               eyes_color = 0;
  // These ids have 16 bits, while AvatarEquip takes 64-bit numbers for its equipment. The two are
  // not interchangeable: 70000 stored here would become 4464.
  std::uint16_t equip_id1 = 0;  // the first weapon and armour
  std::uint16_t equip_id3 = 0;
  std::string avatar_icon;  // a PNG in Base64
  std::vector<Quiz> quiz_list;
  RECORD(AvatarCreateRequestBody, avatar_no, avatar_qel_type_id, voice, body, face, hair, hair_color,
         eyes_color, equip_id1, equip_id3, avatar_icon, quiz_list)
};
struct AvatarCreateResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonAvatar> u_avatar;
    OptionalList<bsNetResCommonEquipment> u_equip;
    RECORD_EXTENDS(BODY, CommonBody, u_avatar, u_equip)
  };
  BODY body;
};
ENDPOINT(AvatarCreate, "api/avatar/create.json")

struct AvatarDeleteRequestBody {
  std::uint8_t avatar_no = 0;
  RECORD(AvatarDeleteRequestBody, avatar_no)
};
struct AvatarDeleteResultProtocol : EmptyResult {};
ENDPOINT(AvatarDelete, "api/avatar/delete.json")

struct AvatarEquipRequestBody {
  std::uint8_t avatar_no = 0;
  // The default 0 is none of the three divisions, so the caller has to choose one.
  std::uint8_t division = 0;  // 1 main, 2 sub, 3 fashion
  std::uint64_t equip1 = 0, equip2 = 0, equip3 = 0, equip4 = 0, equip5 = 0;
  std::string avatar_icon;  // a PNG in Base64
  RECORD(AvatarEquipRequestBody, avatar_no, division, equip1, equip2, equip3, equip4, equip5, avatar_icon)
};
struct AvatarEquipResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonAvatar> u_avatar;
    RECORD_EXTENDS(BODY, CommonBody, u_avatar)
  };
  BODY body;
};
ENDPOINT(AvatarEquip, "api/avatar/equip.json")

struct AvatarNameRequestBody {
  std::uint8_t avatar_no = 0;
  std::string name;
  RECORD(AvatarNameRequestBody, avatar_no, name)
};
struct AvatarNameResultProtocol : EmptyResult {};
ENDPOINT(AvatarName, "api/avatar/name.json")

struct AvatarQellvgrowthRequestBody {
  std::uint8_t avatar_no = 0;
  // An increment, not the level to reach: to go from 7 to 10, send 3. The fields left at 0 ask for
  // no change, and being unsigned they cannot ask for a lower level.
  std::uint32_t inc_qel_enha_lv = 0;  // to add
  std::uint32_t inc_qel_emit_lv = 0, inc_qel_trans_lv = 0, inc_qel_mani_lv = 0, inc_qel_conj_lv = 0,
                inc_qel_spec_lv = 0;
  RECORD(AvatarQellvgrowthRequestBody, avatar_no, inc_qel_enha_lv, inc_qel_emit_lv, inc_qel_trans_lv,
         inc_qel_mani_lv, inc_qel_conj_lv, inc_qel_spec_lv)
};
// Names the BODY of AvatarEquipResultProtocol, so that struct must stay above this one, and a
// change to its members reaches both growth replies.
struct AvatarQellvgrowthResultProtocol : ResultOf<AvatarEquipResultProtocol::BODY> {};
ENDPOINT(AvatarQellvgrowth, "api/avatar/qellvgrowth.json")

struct AvatarStatusgrowthRequestBody {
  std::uint8_t avatar_no = 0;
  // Increments as well: inc_pow = 5 with the others at 0 asks for five more of that one value.
  std::uint32_t inc_pow = 0;  // to add
  std::uint32_t inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0, inc_men = 0;
  RECORD(AvatarStatusgrowthRequestBody, avatar_no, inc_pow, inc_tou, inc_spd, inc_tec, inc_sen, inc_men)
};
struct AvatarStatusgrowthResultProtocol : ResultOf<AvatarEquipResultProtocol::BODY> {};
ENDPOINT(AvatarStatusgrowth, "api/avatar/statusgrowth.json")

struct AmEditRequestBody {
  // Coordinates are single bytes, so each must lie between 0 and 255.
  struct Position {
    std::uint16_t skillblock_id = 0;
    std::uint8_t pos_x = 0, pos_y = 0;
    RECORD(Position, skillblock_id, pos_x, pos_y)
  };
  std::uint8_t avatar_no = 0, am_no = 0;
  std::vector<Position> position;
  RECORD(AmEditRequestBody, avatar_no, am_no, position)
};
using bsNetReqAmEdit = AmEditRequestBody;
struct AmEditResultProtocol : EmptyResult {};
ENDPOINT(AmEdit, "api/am/edit.json")

struct AmSetRequestBody {
  std::uint8_t avatar_no = 0;
  // Picks which use of the avatar gets am_no: type 2 with am_no 3 sets number 3 for guild battles
  // and says nothing about single play. The default 0 is neither use.
  std::uint8_t type = 0;  // 1 for single play, 2 for guild battles
  std::uint8_t am_no = 0;
  RECORD(AmSetRequestBody, avatar_no, type, am_no)
};
struct AmSetResultProtocol : EmptyResult {};
ENDPOINT(AmSet, "api/am/set.json")

struct SkillblockEditRequestBody {
  std::uint16_t skillblock_id = 0;
  std::uint64_t slot1 = 0, slot2 = 0, slot3 = 0, slot4 = 0, slot5 = 0, slot6 = 0, slot7 = 0, slot8 = 0,
                slot9 = 0, slot10 = 0;
  RECORD(SkillblockEditRequestBody, skillblock_id, slot1, slot2, slot3, slot4, slot5, slot6, slot7, slot8,
         slot9, slot10)
  std::array<std::uint64_t, 10> slots() const {
    // Gathers the separate members for code that goes by index: slots()[0] is slot1 and slots()[9]
    // is slot10. The array is a copy, so writing to it leaves the request as it was. An eleventh
    // slot would need a larger array too.
    return {slot1, slot2, slot3, slot4, slot5, slot6, slot7, slot8, slot9, slot10};
  }
};
struct SkillblockEditResultProtocol : BaseResultProtocol {
  struct BODY : CommonBody {
    OptionalList<bsNetResCommonSkillBlock> u_skill_block;
    RECORD_EXTENDS(BODY, CommonBody, u_skill_block)
  };
  BODY body;
};
ENDPOINT(SkillblockEdit, "api/skillblock/edit.json")

struct SkillblockNameRequestBody {
  std::uint16_t skillblock_id = 0;
  std::string name, name_kana;
  RECORD(SkillblockNameRequestBody, skillblock_id, name, name_kana)
};
struct SkillblockNameResultProtocol : EmptyResult {};
ENDPOINT(SkillblockName, "api/skillblock/name.json")
