/*
 * Answers a player's requests about avatars: making, renaming and deleting them, dressing them,
 * and raising their values with points. The answers work straight on call.player, whose u_avatar
 * holds the avatars and u_equip the pieces; an avatar refers to a piece by its equip_no, and 0
 * stands for an empty place. Requests are checked against the player and the tables with require,
 * known and owned. Both growth answers list their values and leave limits and payment to grow.
 */
#include "net/records/Avatar.h"

#include "engine/base/Format.h"
#include "rules/Growth.h"
#include "rules/Prices.h"
#include "server/Call.h"
#include "tables/M_AvatarQelType.h"
#include "tables/M_Equip.h"
#include "tables/StringTable.h"
#include "tables/ids/Values.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/ids/eStringTable.h"

namespace server {
namespace {

using Avatar = bsNetResCommonAvatar;
using Kind = Table::eM_EquipEquipType;

Avatar& avatarOf(Call& call, std::uint8_t avatar_no) {
  return owned(call.player.u_avatar, &Avatar::avatar_no, avatar_no);
}

// The places of the main, the second and the fashion set, and what fits there.
constexpr auto& sets(int division) {
  // The entries are pointers to members, so one table serves every avatar through avatar.*place. A
  // null entry is a slot that the set lacks, and whoever walks a set must skip it.
  constexpr static Avatar::Piece all[][5] = {
      {Avatar::equip[0], Avatar::equip[1], Avatar::equip[2], Avatar::equip[3], Avatar::equip[4]},
      {Avatar::sub_equip[0], Avatar::sub_equip[1], Avatar::sub_equip[2], Avatar::sub_equip[3],
       Avatar::sub_equip[4]},
      {nullptr, Avatar::etc_equip[1], Avatar::etc_equip[2], Avatar::etc_equip[3], nullptr}};
  // Divisions count from 1 and aren't checked here, so callers must stay within 1 to 3; division 3
  // reads all[2], the fashion set.
  return all[division - 1];
}
// Rows and columns run as in sets. In the fourth slot the fashion row takes an aura, the others an
// accessory. Its first and last entries are never compared, since AvatarEquip skips those null
// places first.
constexpr std::uint8_t kinds[][5] = {
    {Kind::eWeapon, Kind::eHead, Kind::eBody, Kind::eAccessory, Kind::eAccessory},
    {Kind::eWeapon, Kind::eHead, Kind::eBody, Kind::eAccessory, Kind::eAccessory},
    {Kind::eWeapon, Kind::eHead, Kind::eBody, Kind::eAura, Kind::eAccessory}};

// Adds a piece to the player's equipment and returns its number for the avatar to hold. The id
// must be on the server's list for avatars and of the kind that the place takes.
std::uint64_t newPiece(Call& call, std::uint16_t equip_id, std::uint8_t kind) {
  require(std::ranges::count(call.world.content.avatar_equips, equip_id) != 0);
  require(known(call.tables.Equip, equip_id).type == kind);
  auto& piece = call.player.u_equip.emplace_back(rules::newEquipment(call.tables, equip_id));
  // The counter is raised before use: with last_no at 41, piece and counter both become 42.
  return piece.equip_no = ++call.player.last_no;
}

// Points buy a value step by step, each at its own price.
struct Step {
  std::uint32_t Avatar::*value;
  std::uint32_t count;
  // Goes into the price of each step; eNoGrow bars the value from growing.
  int grade;
};
// The whole list is paid from the one pool that points names, in the order given. The limit most
// is for the value itself, not for the gain.
template <class Points>
void grow(const Call& call, Avatar& avatar, Points Avatar::*points, int alc_pt_type, std::uint32_t most,
          std::initializer_list<Step> steps) {
  for (const Step& step : steps) {
    std::uint32_t& value = avatar.*step.value;
    // A count of 0 passes even for eNoGrow, so a request can leave such a value alone. The count
    // is first compared by itself because the sum can wrap in 32 bits: 10 + 4294967286 gives 0,
    // which would pass as below 999.
    require(!step.count || (step.grade != Table::eM_AvatarQelTypePointType::eNoGrow && step.count <= most &&
                            value + step.count <= most));
    // Each step costs the price of the level it reaches: two steps from 3 pay for 4 and 5.
    for (std::uint32_t i = 0; i < step.count; ++i)
      spend(avatar.*points,
            rules::pointPrice(call.tables, alc_pt_type, static_cast<int>(++value), step.grade));
  }
}

}  // namespace

ANSWER(AvatarCreate) {
  require(sent.avatar_no >= 1 && sent.avatar_no <= 3);
  require(!find(call.player.u_avatar, &Avatar::avatar_no, sent.avatar_no), eStatusCodeTable::SC_Conflict);
  // Called for its check alone, before newAvatar builds on the type.
  known(call.tables.AvatarQelType, sent.avatar_qel_type_id);

  Avatar avatar = rules::newAvatar(call.tables, sent.avatar_qel_type_id);
  avatar.avatar_no = sent.avatar_no;
  avatar.name = formatText(known(call.tables.String, Table::eStringTable::AVATAR_NAME).strA, sent.avatar_no);
  avatar.voice = sent.voice;
  avatar.body = sent.body;
  avatar.face = sent.face;
  avatar.hair = sent.hair;
  avatar.hair_color = sent.hair_color;
  avatar.eyes_color = sent.eyes_color;
  // Weapon and body are the kinds that kinds gives for the first and third slot of the main set.
  avatar.equip1 = newPiece(call, sent.equip_id1, Kind::eWeapon);
  avatar.equip3 = newPiece(call, sent.equip_id3, Kind::eBody);
  call.player.u_avatar.push_back(std::move(avatar));
}

ANSWER(AvatarName) {
  checkName(call, sent.name, Table::eDialogInputTable::AVATARNAME);
  avatarOf(call, sent.avatar_no).name = sent.name;
}

// Neither the last one, nor one whom a party needs.
ANSWER(AvatarDelete) {
  Player& player = call.player;
  // The result is dropped; the call is there to refuse a number that the player doesn't have.
  avatarOf(call, sent.avatar_no);
  require(player.u_avatar.size() > 1 && player.u_party_gvg.avatar_no != sent.avatar_no &&
              !find(player.u_party, &bsNetResCommonUParty::avatar_no, sent.avatar_no),
          eStatusCodeTable::SC_ForbiddenDeleteAvatar);
  // Only the avatar goes; the pieces it wore stay in u_equip.
  std::erase_if(player.u_avatar, [&](const Avatar& avatar) { return avatar.avatar_no == sent.avatar_no; });
}

// A piece is worn once: it leaves the avatar's other sets, and no other avatar gives it away.
ANSWER(AvatarEquip) {
  require(sent.division >= 1 && sent.division <= 3);
  Avatar& avatar = avatarOf(call, sent.avatar_no);
  const std::uint64_t pieces[] = {sent.equip1, sent.equip2, sent.equip3, sent.equip4, sent.equip5};
  // Slots are settled one after another, so a piece named twice ends in the later one: the same
  // accessory sent for slots 4 and 5 is put in 4, then taken off again for 5.
  for (int slot = 0; slot < 5; ++slot) {
    const auto place = sets(sent.division)[slot];
    if (!place) continue;
    // A 0 skips the checks and just empties the place below.
    if (const std::uint64_t piece = pieces[slot]) {
      const auto& row = known(call.tables.Equip,
                              owned(call.player.u_equip, &bsNetResCommonEquipment::equip_no, piece).equip_id);
      require(row.type == kinds[sent.division - 1][slot]);
      // Worn by this avatar, the piece is taken off wherever it was, even from the very place it
      // returns to below.
      for (Avatar& other : call.player.u_avatar)
        for (int division = 1; division <= 3; ++division)
          for (const auto worn : sets(division))
            if (worn && other.*worn == piece) {
              require(&other == &avatar);
              avatar.*worn = 0;
            }
    }
    avatar.*place = pieces[slot];
  }
}

ANSWER(AvatarStatusgrowth) {
  Avatar& avatar = avatarOf(call, sent.avatar_no);
  constexpr int grade = Table::eM_AvatarQelTypePointType::eNormal;
  // The six values share pt_basic and the price table of the avatar's type, up to 999 each.
  grow(call, avatar, &Avatar::pt_basic,
       known(call.tables.AvatarQelType, avatar.avatar_qel_type_id).base_alc_pt_type, 999,
       {{&Avatar::inc_pow, sent.inc_pow, grade},
        {&Avatar::inc_tou, sent.inc_tou, grade},
        {&Avatar::inc_spd, sent.inc_spd, grade},
        {&Avatar::inc_tec, sent.inc_tec, grade},
        {&Avatar::inc_sen, sent.inc_sen, grade},
        {&Avatar::inc_men, sent.inc_men, grade}});
}

ANSWER(AvatarQellvgrowth) {
  Avatar& avatar = avatarOf(call, sent.avatar_no);
  const auto& type = known(call.tables.AvatarQelType, avatar.avatar_qel_type_id);
  // Here the grade comes from the avatar's type and is set for each value, so a type can bar some
  // of them through eNoGrow. The pool is pt_qel and the ceiling 99.
  grow(call, avatar, &Avatar::pt_qel, type.qel_alc_pt_type, 99,
       {{&Avatar::inc_qel_enha_lv, sent.inc_qel_enha_lv, type.qel_enha_sp},
        {&Avatar::inc_qel_emit_lv, sent.inc_qel_emit_lv, type.qel_emit_sp},
        {&Avatar::inc_qel_trans_lv, sent.inc_qel_trans_lv, type.qel_trans_sp},
        {&Avatar::inc_qel_mani_lv, sent.inc_qel_mani_lv, type.qel_mani_sp},
        {&Avatar::inc_qel_conj_lv, sent.inc_qel_conj_lv, type.qel_conj_sp},
        {&Avatar::inc_qel_spec_lv, sent.inc_qel_spec_lv, type.qel_spec_sp}});
}

}  // namespace server
