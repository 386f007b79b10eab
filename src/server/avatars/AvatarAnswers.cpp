/*
 * Makes, names, deletes, dresses and improves a player's avatars, and marks equipment as favorite.
 * New players and requests share create, which gets a weapon and a body from firstPiece. Avatars
 * hold only equip_no numbers, while the pieces lie in the player's u_equip; isWorn links the two
 * by searching the places of all avatars. Dressing moves an avatar's numbers into a rules::Outfit,
 * changes them there and writes them back, both ways through eachPlace. The two growth answers
 * hand their lists of values to grow.
 */
#include "server/avatars/AvatarAnswers.h"

#include "engine/base/Format.h"
#include "protocol/Avatar.h"
#include "protocol/Equip.h"
#include "rules/Growth.h"
#include "rules/Limits.h"
#include "rules/Outfit.h"
#include "rules/Prices.h"
#include "server/Texts.h"
#include "server/account/AccountAnswers.h"
#include "server/items/Library.h"
#include "tables/ids/Values.h"
#include "tables/ids/eDialogInputTable.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_Equip.h"

namespace server {
namespace {

using Avatar = bsNetResCommonAvatar;
using Kind = Table::eM_EquipEquipType;

constexpr int faceCount = 2 * Table::eU_AvatarFaceType::MAX;  // the table's names cover the first page only

// The check turns down an unknown id in the list. It doesn't look at first_avatar, which meets the
// rules of create when a player is made from it.
struct NewAvatars {
  std::vector<std::uint16_t> avatar_equips;  // that they may choose from
  AvatarCreateRequestBody first_avatar;      // of a player who skips the tutorial
  RECORD(NewAvatars, avatar_equips, first_avatar)

  void check(const gdTable& tables) const {
    for (const std::uint16_t id : avatar_equips)
      if (!tables.Equip.Item(id))
        throw std::runtime_error("avatar_equips: there is no equipment " + std::to_string(id));
  }
};

Avatar& avatarOf(Call& call, std::uint8_t avatar_no) { return owned(call.player.u_avatar, avatar_no); }

// Calls `visit(place, number)` for each place in which an avatar can wear something.
void eachPlace(Avatar& avatar, rules::Outfit& outfit, auto visit) {
  for (int slot = 0; slot < std::ssize(outfit[0]); ++slot) {
    // The order must match the sets of Outfit, which is division - 1 in a request. An Outfit with
    // more than three sets would need more entries here.
    const Avatar::Piece places[] = {Avatar::equip[slot], Avatar::sub_equip[slot], Avatar::etc_equip[slot]};
    // A null place is one that the set lacks. It is skipped, so its number in the outfit is
    // neither filled from the avatar nor written back.
    for (int set = 0; set < std::ssize(outfit); ++set)
      if (places[set]) visit(avatar.*places[set], outfit[set][slot]);
  }
}

// What lies about already comes first, or whoever makes and deletes avatars would get more and more.
std::uint64_t firstPiece(Call& call, std::uint16_t equip_id, std::uint8_t kind) {
  // The id must be on the list and of the right kind even when the player already has such a
  // piece.
  require(std::ranges::count(call.content<NewAvatars>().avatar_equips, equip_id) != 0);
  require(known(call.tables.Equip, equip_id).type == kind);
  // The first match that no avatar wears is handed out as it is. That takes no room, so the limit
  // below matters only when a piece has to be made.
  for (const auto& piece : call.player.u_equip)
    if (piece.equip_id == equip_id && !isWorn(call.player, piece.equip_no)) return piece.equip_no;
  // With equip_max at 100, the hundredth piece is still made and the next one refused.
  require(call.player.u_equip.size() < call.player.u_status.equip_max, eStatusCodeTable::SC_ExceedEquipLimit);
  collectEquipment(call, equip_id);
  auto& piece = call.player.u_equip.emplace_back(rules::newEquipment(call.tables, equip_id));
  return piece.equip_no = ++call.player.last_no;
}

// Points buy a value step by step, each at its own price.
struct Step {
  std::uint32_t Avatar::*value;
  std::uint32_t count;
  int grade;
};
// The pool named by points pays for the whole list, and most is the highest level a value may
// reach, whatever it starts from.
template <class Points>
void grow(const Call& call, Avatar& avatar, Points Avatar::*points, int alc_pt_type, std::uint32_t most,
          std::initializer_list<Step> steps) {
  for (const Step& step : steps) {
    // A reference, not a copy: addStep changes the value through the avatar, and the price below
    // must be that of the level just reached.
    const std::uint32_t& value = avatar.*step.value;
    // A value that can't grow is still accepted with a count of 0. Testing the count alone against
    // most keeps the sum from wrapping: 5 + 4294967295 would come out as 4 and pass.
    require(!step.count || (step.grade != Table::eM_AvatarQelTypePointType::eNoGrow && step.count <= most &&
                            value + step.count <= most));
    for (std::uint32_t i = 0; i < step.count; ++i) {
      rules::addStep(avatar, step.value);
      spend(avatar.*points, rules::pointPrice(call.tables, alc_pt_type, static_cast<int>(value), step.grade));
    }
  }
}

// Serves both the request and ON_NEW_PLAYER, so a configured first avatar is held to the same
// rules as a player's own choice.
void create(Call& call, const AvatarCreateRequestBody& sent) {
  require(sent.avatar_no >= 1 && sent.avatar_no <= rules::mostAvatars);
  // A number is free again after a deletion, but two avatars can't share one, since avatarOf, the
  // parties and AvatarDelete go by it.
  require(!find(call.player.u_avatar, sent.avatar_no), eStatusCodeTable::SC_Conflict);
  known(call.tables.AvatarQelType, sent.avatar_qel_type_id);
  // The choices count from 0, so each must stay below its count; MAX itself is already refused.
  require(sent.voice < Table::eU_AvatarVoiceSet::MAX && sent.body < Table::eU_AvatarBodyType::MAX &&
          sent.face < faceCount && sent.hair < Table::eU_AvatarHairType::MAX &&
          sent.hair_color < Table::eU_AvatarHairColor::MAX &&
          sent.eyes_color < Table::eU_AvatarEyesColor::MAX);

  Avatar avatar = rules::newAvatar(call.tables, sent.avatar_qel_type_id);
  avatar.avatar_no = sent.avatar_no;
  avatar.name = say(call.tables, Text::AVATAR_NAME, sent.avatar_no);
  avatar.voice = sent.voice;
  avatar.body = sent.body;
  avatar.face = sent.face;
  avatar.hair = sent.hair;
  avatar.hair_color = sent.hair_color;
  avatar.eyes_color = sent.eyes_color;
  // The new avatar isn't in u_avatar yet, so isWorn doesn't see what is chosen here. The second
  // call still can't return the same piece, because the two ask for different kinds and an
  // equip_id has just one.
  avatar.equip1 = firstPiece(call, sent.equip_id1, Kind::eWeapon);
  avatar.equip3 = firstPiece(call, sent.equip_id3, Kind::eBody);
  call.player.u_avatar.push_back(std::move(avatar));
}

}  // namespace

// Passes over null places. Ask only for the number of a real piece: 0 would match any empty place.
bool isWorn(const Player& player, std::uint64_t equip_no) {
  return std::ranges::any_of(player.u_avatar, [&](const Avatar& avatar) {
    auto holds = [&](Avatar::Piece place) { return place && avatar.*place == equip_no; };
    return std::ranges::any_of(Avatar::equip, holds) || std::ranges::any_of(Avatar::sub_equip, holds) ||
           std::ranges::any_of(Avatar::etc_equip, holds);
  });
}

// With tutorial_init at 0, no avatar is made here.
ON_NEW_PLAYER {
  if (call.player.tutorial_init != 0) create(call, call.content<NewAvatars>().first_avatar);
}

ANSWER(AvatarCreate) { create(call, sent); }

ANSWER(AvatarName) {
  // The name is checked before the avatar is looked up, and it changes only when both succeed.
  checkName(call, sent.name, Table::eDialogInputTable::AVATARNAME);
  avatarOf(call, sent.avatar_no).name = sent.name;
}

// Neither the last one, nor one whom a party needs.
ANSWER(AvatarDelete) {
  Player& player = call.player;
  // Only refuses a number that the player doesn't have; the result isn't needed.
  avatarOf(call, sent.avatar_no);
  require(player.u_avatar.size() > 1 && player.u_party_gvg.avatar_no != sent.avatar_no &&
              !std::ranges::count(player.u_party, sent.avatar_no, &bsNetResCommonUParty::avatar_no),
          eStatusCodeTable::SC_ForbiddenDeleteAvatar);
  // The pieces it wore stay in u_equip. With no avatar holding them, isWorn no longer finds them,
  // and firstPiece can hand them to a new avatar.
  remove(player.u_avatar, sent.avatar_no);
}

ANSWER(AvatarEquip) {
  require(sent.division >= 1 && sent.division <= 3);
  Avatar& avatar = avatarOf(call, sent.avatar_no);
  const int set = sent.division - 1;
  const rules::EquipSet pieces{sent.equip1, sent.equip2, sent.equip3, sent.equip4, sent.equip5};

  // With this avatar undressed, what is still worn belongs to another, who doesn't give it away.
  rules::Outfit outfit{};
  // Otherwise, moving a piece from this avatar's first set to its second would be refused as
  // already worn. The old numbers wait in outfit, so that the sets not named in the request aren't
  // lost.
  eachPlace(avatar, outfit, [](auto& place, auto& no) { no = std::exchange(place, 0); });
  // A slot for which typeOfSlot gives nothing, or which is sent as 0, has no piece to check.
  for (int slot = 0; slot < std::ssize(pieces); ++slot)
    if (const auto type = rules::typeOfSlot(set, slot); type && pieces[slot]) {
      const auto& piece = owned(call.player.u_equip, pieces[slot]);
      require(known(call.tables.Equip, piece.equip_id).type == *type && !isWorn(call.player, piece.equip_no));
    }
  rules::putOn(outfit, set, pieces);
  // The places are still 0 from the undressing, so each must be written again, changed or not.
  eachPlace(avatar, outfit, [](auto& place, auto no) { place = no; });
}

// Any piece of the player's can be marked, worn or not; the mark is 0 or 1.
ANSWER(EquipFavorite) {
  require(sent.is_favorite <= 1);
  owned(call.player.u_equip, sent.equip_no).is_favorite = sent.is_favorite;
}

ANSWER(AvatarStatusgrowth) {
  Avatar& avatar = avatarOf(call, sent.avatar_no);
  constexpr int grade = Table::eM_AvatarQelTypePointType::eNormal;
  // One grade for all six values, so their prices differ only by the level reached. They share
  // pt_basic and stop at 999.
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
  // The avatar's type sets a grade for each value, so the same level can cost differently from one
  // to the next, or be barred by eNoGrow. They share pt_qel and stop at 99.
  grow(call, avatar, &Avatar::pt_qel, type.qel_alc_pt_type, 99,
       {{&Avatar::inc_qel_enha_lv, sent.inc_qel_enha_lv, type.qel_enha_sp},
        {&Avatar::inc_qel_emit_lv, sent.inc_qel_emit_lv, type.qel_emit_sp},
        {&Avatar::inc_qel_trans_lv, sent.inc_qel_trans_lv, type.qel_trans_sp},
        {&Avatar::inc_qel_mani_lv, sent.inc_qel_mani_lv, type.qel_mani_sp},
        {&Avatar::inc_qel_conj_lv, sent.inc_qel_conj_lv, type.qel_conj_sp},
        {&Avatar::inc_qel_spec_lv, sent.inc_qel_spec_lv, type.qel_spec_sp}});
}

}  // namespace server
