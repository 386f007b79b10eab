/*
 * Holds what a player owns, as flat records that many replies share: avatars, equipment, units,
 * cards, skill blocks, chips, items and parties. Things that exist as single pieces have a 64-bit
 * number besides the id of their kind, stackable things have an id and a count, and units and
 * skill blocks are known by id alone. Avatars and parties refer to the others by such numbers.
 * Numbered members such as equip1 to equip5 also have tables of member pointers, so that code can
 * loop over them by index.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

// Places one skill block at x and y within the aura memory am_no; an avatar's list holds the
// positions for its memories together, so filter by am_no first.
struct bsNetResCommonSkillBlockPosition {
  std::uint8_t am_no = 0;
  std::uint16_t skillblock_id = 0;
  std::uint8_t pos_x = 0, pos_y = 0;
  RECORD(bsNetResCommonSkillBlockPosition, am_no, skillblock_id, pos_x, pos_y)
};

struct bsNetResCommonAvatar {
  // Starts at 0, which is outside the range, so an unfilled record matches no real avatar.
  std::uint8_t avatar_no = 0;  // 1 to 3
  std::uint16_t avatar_qel_type_id = 0;
  std::string name;
  std::uint8_t voice = 0;
  std::uint16_t lv = 0;
  std::uint32_t exp = 0;
  std::uint8_t body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
  // Numbers of owned pieces, 0 for none: weapon, head, body, two accessories. The etc ones are for the looks.
  std::uint64_t equip1 = 0, equip2 = 0, equip3 = 0, equip4 = 0, equip5 = 0;
  // A second set with the same five places as equip1 to equip5.
  std::uint64_t sub_equip1 = 0, sub_equip2 = 0, sub_equip3 = 0, sub_equip4 = 0, sub_equip5 = 0;
  std::uint64_t etc_equip2 = 0, etc_equip3 = 0, etc_equip4 = 0;
  // Growth points not spent yet; the inc members were bought with them.
  std::uint64_t pt_basic = 0;
  // Growth points for the qel part are kept apart from pt_basic, in 32 bits instead of 64. The
  // eight values after it are the avatar's stats.
  std::uint32_t pt_qel = 0, hp = 0, mop = 0, pow = 0, tou = 0, spd = 0, tec = 0, sen = 0, men = 0;
  // There are increases for six of the eight stats: hp and mop have none here.
  std::uint32_t inc_pow = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0, inc_men = 0,
                inc_qel_enha_lv = 0, inc_qel_emit_lv = 0, inc_qel_trans_lv = 0, inc_qel_mani_lv = 0,
                inc_qel_conj_lv = 0, inc_qel_spec_lv = 0, btl_power = 0;
  // Two choices, so single play and GvG can use different memories; each is compared with am_no in
  // u_skillblock_position.
  std::uint8_t am_no_single = 0, am_no_gvg = 0;  // the aura memories in use
  std::vector<bsNetResCommonSkillBlockPosition> u_skillblock_position;
  // The order here follows the declarations. The pointer tables below are static and not part of
  // the record.
  RECORD(bsNetResCommonAvatar, avatar_no, avatar_qel_type_id, name, voice, lv, exp, body, face, hair,
         hair_color, eyes_color, equip1, equip2, equip3, equip4, equip5, sub_equip1, sub_equip2, sub_equip3,
         sub_equip4, sub_equip5, etc_equip2, etc_equip3, etc_equip4, pt_basic, pt_qel, hp, mop, pow, tou, spd,
         tec, sen, men, inc_pow, inc_tou, inc_spd, inc_tec, inc_sen, inc_men, inc_qel_enha_lv,
         inc_qel_emit_lv, inc_qel_trans_lv, inc_qel_mani_lv, inc_qel_conj_lv, inc_qel_spec_lv, btl_power,
         am_no_single, am_no_gvg, u_skillblock_position)

  // `avatar.*bsNetResCommonAvatar::equip[i]`
  using Piece = std::uint64_t bsNetResCommonAvatar::*;
  // Index i stands for place i + 1, so equip[0] is the weapon in equip1 and equip[2] the body
  // piece in equip3. The three tables have five entries each and share this index. In etc_equip
  // the entries 0 and 4 are null, and using a null member pointer is undefined, so test it before
  // applying it to an avatar.
  static constexpr Piece equip[] = {&bsNetResCommonAvatar::equip1, &bsNetResCommonAvatar::equip2,
                                    &bsNetResCommonAvatar::equip3, &bsNetResCommonAvatar::equip4,
                                    &bsNetResCommonAvatar::equip5};
  // The same index gives the matching place in both sets: sub_equip[1] belongs with equip[1].
  static constexpr Piece sub_equip[] = {&bsNetResCommonAvatar::sub_equip1, &bsNetResCommonAvatar::sub_equip2,
                                        &bsNetResCommonAvatar::sub_equip3, &bsNetResCommonAvatar::sub_equip4,
                                        &bsNetResCommonAvatar::sub_equip5};
  // There is none for the first and last place.
  static constexpr Piece etc_equip[] = {nullptr, &bsNetResCommonAvatar::etc_equip2,
                                        &bsNetResCommonAvatar::etc_equip3, &bsNetResCommonAvatar::etc_equip4,
                                        nullptr};
};

// The part of an avatar that a small picture needs. By the numbering of bsNetResCommonAvatar,
// places 2 and 3 are head and body, so there is no weapon here.
struct bsNetResCommonAvatarIcon {
  std::uint8_t body = 0, face = 0, hair = 0, hair_color = 0, eyes_color = 0;
  // These are 64 bits wide although named as ids, whereas equip_id in bsNetResCommonEquipment has
  // 16; narrowing them could lose digits.
  std::uint64_t equip_id2 = 0, equip_id3 = 0;
  RECORD(bsNetResCommonAvatarIcon, body, face, hair, hair_color, eyes_color, equip_id2, equip_id3)
};

// One owned piece. Two pieces of the same kind share equip_id and differ in equip_no, and equip_no
// is what an avatar's equip members hold.
struct bsNetResCommonEquipment {
  std::uint64_t equip_no = 0;
  std::uint16_t equip_id = 0, lv = 0;
  std::uint32_t exp = 0, btl_power = 0, charge_mop = 0, atk = 0, def = 0;
  // Signed, since a piece can also lower a value. The avatar's own increases are unsigned: a -5
  // turned into that type would be 4'294'967'291, so add with signed numbers.
  std::int32_t inc_hp = 0, inc_pow = 0, inc_mop = 0, inc_tou = 0, inc_spd = 0, inc_tec = 0, inc_sen = 0,
               inc_men = 0, inc_qel_enha_lv = 0, inc_qel_emit_lv = 0, inc_qel_trans_lv = 0,
               inc_qel_mani_lv = 0, inc_qel_conj_lv = 0, inc_qel_spec_lv = 0;
  bool is_favorite = false;
  RECORD(bsNetResCommonEquipment, equip_no, equip_id, lv, exp, btl_power, charge_mop, atk, def, inc_hp,
         inc_pow, inc_mop, inc_tou, inc_spd, inc_tec, inc_sen, inc_men, inc_qel_enha_lv, inc_qel_emit_lv,
         inc_qel_trans_lv, inc_qel_mani_lv, inc_qel_conj_lv, inc_qel_spec_lv, is_favorite)
};

// A unit has no number of its own, so unit_id is the key, and parties refer to it by that id.
struct bsNetResCommonUnit {
  std::uint16_t unit_id = 0;
  std::uint32_t friendly = 0;
  // The limit comes with each unit rather than from a fixed constant, so compare lv with this
  // record's own lv_max.
  std::uint16_t lv = 0, lv_max = 0;
  std::uint32_t exp = 0;
  // Also reported alone in bsNetResCommonAwakeUnit, where it has the same width.
  std::uint16_t awake_cnt = 0;
  std::uint8_t get_num = 0;
  std::uint32_t hp = 0, mop = 0, pow = 0, tou = 0, spd = 0, tec = 0, sen = 0, men = 0;
  DateTime in_date;
  RECORD(bsNetResCommonUnit, unit_id, friendly, lv, lv_max, exp, awake_cnt, get_num, hp, mop, pow, tou, spd,
         tec, sen, men, in_date)
};

// A stack of one kind of card, with no number for the single copies.
struct bsNetResCommonSpcard {
  std::uint16_t spcard_id = 0;
  std::uint32_t num = 0;  // how many the player has now
  RECORD(bsNetResCommonSpcard, spcard_id, num)
};

// Keyed by skillblock_id, like a unit by unit_id, but with its own name and reading. The slot
// table at its end maps index 0 to slot1 and index 9 to slot10, so loops run from 0 to 9.
struct bsNetResCommonSkillBlock {
  std::uint16_t skillblock_id = 0;
  std::string name, name_kana;
  std::uint16_t lv = 0, lv_max = 0;
  std::uint32_t exp = 0;
  std::uint16_t awake_cnt = 0;
  std::uint32_t btl_power = 0;
  std::uint16_t turn = 0;
  std::uint32_t need_mop = 0;
  std::uint16_t use_cnt = 0;
  // A count or code in eight bits that is independent of the ten slots below; all ten members
  // exist whatever it holds.
  std::uint8_t release_slot = 0;
  // Adding a slot means extending the declaration, the record's list and the pointer table
  // together, or loops and the field list will disagree.
  std::uint64_t slot1 = 0, slot2 = 0, slot3 = 0, slot4 = 0, slot5 = 0, slot6 = 0, slot7 = 0, slot8 = 0,
                slot9 = 0, slot10 = 0;
  DateTime in_date;
  RECORD(bsNetResCommonSkillBlock, skillblock_id, name, name_kana, lv, lv_max, exp, awake_cnt, btl_power,
         turn, need_mop, use_cnt, release_slot, slot1, slot2, slot3, slot4, slot5, slot6, slot7, slot8, slot9,
         slot10, in_date)

  static constexpr std::uint64_t bsNetResCommonSkillBlock::*slot[] = {
      &bsNetResCommonSkillBlock::slot1, &bsNetResCommonSkillBlock::slot2, &bsNetResCommonSkillBlock::slot3,
      &bsNetResCommonSkillBlock::slot4, &bsNetResCommonSkillBlock::slot5, &bsNetResCommonSkillBlock::slot6,
      &bsNetResCommonSkillBlock::slot7, &bsNetResCommonSkillBlock::slot8, &bsNetResCommonSkillBlock::slot9,
      &bsNetResCommonSkillBlock::slot10};
};

// One owned chip. As with equipment, the 64-bit inchip_no tells pieces apart and inchip_id tells
// their kind.
struct bsNetResCommonInchip {
  std::uint64_t inchip_no = 0;
  // The rank is stored for each piece, so two chips with the same inchip_id may differ in it.
  std::uint16_t inchip_id = 0, get_rank = 0, lv = 0;
  std::uint32_t exp = 0, btl_power = 0;
  std::uint16_t turn = 0;
  std::uint32_t need_mop = 0;
  bool is_favorite = false;
  DateTime in_date;
  RECORD(bsNetResCommonInchip, inchip_no, inchip_id, get_rank, lv, exp, btl_power, turn, need_mop,
         is_favorite, in_date)
};

// Same shape as the card and code records but a separate type, because the key's name is part of
// the record.
struct bsNetResCommonItem {
  std::uint16_t item_id = 0;
  std::uint32_t num = 0;  // how many the player has now
  RECORD(bsNetResCommonItem, item_id, num)
};

struct bsNetResCommonCode {
  std::uint16_t code_id = 0;
  std::uint32_t num = 0;  // how many the player has now
  RECORD(bsNetResCommonCode, code_id, num)
};

// One party: an avatar, up to four units and a card. Its unit_id table maps index 0 to unit_id1
// and index 3 to unit_id4.
struct bsNetResCommonUParty {
  // The avatar is named by its avatar_no, which runs from 1 to 3, so the default 0 names none.
  std::uint8_t party_id = 0, avatar_no = 0;
  // Four places for units; anything that loops over them must stop at index 3.
  std::uint16_t unit_id1 = 0, unit_id2 = 0, unit_id3 = 0, unit_id4 = 0, spcard_id = 0;
  RECORD(bsNetResCommonUParty, party_id, avatar_no, unit_id1, unit_id2, unit_id3, unit_id4, spcard_id)

  static constexpr std::uint16_t bsNetResCommonUParty::*unit_id[] = {
      &bsNetResCommonUParty::unit_id1, &bsNetResCommonUParty::unit_id2, &bsNetResCommonUParty::unit_id3,
      &bsNetResCommonUParty::unit_id4};
};

// Says which party is in use. It is a record of its own, so the choice can change without the
// party list being sent again.
struct bsNetResCommonUActiveParty {
  std::uint8_t party_id = 0;
  RECORD(bsNetResCommonUActiveParty, party_id)
};

// The GvG party has neither a party_id nor units, just an avatar and a card, so it cannot be
// handled as a bsNetResCommonUParty.
struct bsNetResCommonUPartyGvG {
  std::uint8_t avatar_no = 0;
  std::uint16_t spcard_id = 0;
  RECORD(bsNetResCommonUPartyGvG, avatar_no, spcard_id)
};

// Names a kind of equipment, not a piece: there is no equip_no, so it cannot be matched to one
// owned piece.
struct bsNetResCommonUEquipLibrary {
  std::uint16_t equip_id = 0;
  RECORD(bsNetResCommonUEquipLibrary, equip_id)
};

// The same for chips, by inchip_id and without inchip_no.
struct bsNetResCommonUInchipLibrary {
  std::uint16_t inchip_id = 0;
  RECORD(bsNetResCommonUInchipLibrary, inchip_id)
};

// Reports a unit's awakening on its own; level and stats have to be taken from the unit's full
// record.
struct bsNetResCommonAwakeUnit {
  std::uint16_t unit_id = 0, awake_cnt = 0;
  bool is_limit = false;
  RECORD(bsNetResCommonAwakeUnit, unit_id, awake_cnt, is_limit)
};

// Matches bsNetResCommonAwakeUnit apart from its key, so a template can treat both if the key is
// handled separately.
struct bsNetResCommonAwakeSkillBlock {
  std::uint16_t skillblock_id = 0, awake_cnt = 0;
  bool is_limit = false;
  RECORD(bsNetResCommonAwakeSkillBlock, skillblock_id, awake_cnt, is_limit)
};

// Links a unit to a skill block. The flag belongs to the pair, so both ids are needed to look it
// up.
struct bsNetResCommonGetSkillBlock {
  std::uint16_t unit_id = 0, skillblock_id = 0;
  bool is_get = false;
  RECORD(bsNetResCommonGetSkillBlock, unit_id, skillblock_id, is_get)
};
