/*
 * Reduces avatars from several sources to one small look, and turns a look into the resources that
 * draw it. The constructors prefer what is worn for its looks and replace unknown choices by
 * defaults. AvatarDress::of then goes from the equipment ids through the tables to textures and,
 * by the weapon's motion row, to the models. Zero means none throughout, and a lookup that fails
 * leaves its slot at 0 instead of stopping the rest.
 */
#include "assets/characters/AvatarLook.h"

#include "assets/bundles/gdResourceUtility.h"
#include "data/gdGuild.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "entities/gdAvatar.h"
#include "tables/gdTable.h"
#include "tables/rows/M_WeaponMotion.h"

namespace {

using Kind = Table::eM_EquipDetailType;
using Type = Table::eID_WeaponType;

// Ids of equipment that stand in where a look has no weapon or no outfit.
constexpr std::uint16_t bareHand = 1, plainBody = 9;

std::uint16_t either(std::uint16_t first, std::uint16_t second) { return first ? first : second; }

template <class Rows>
const typename Rows::Param* rowOf(const Rows& table, const char* name, std::uint32_t key) {
  // Callers leave out ids of 0 where these mean none, so that the log names real gaps in the
  // tables.
  const auto* row = table.Item(key);
  if (!row) Log::error(formatText("an avatar needs row {0} of {1}", key, name));
  return row;
}

const Table::M_EquipRow* pieceOf(std::uint16_t equip_id) {
  return equip_id ? rowOf(gdTable::Instance()->Equip, "M_Equip", equip_id) : nullptr;
}

std::uint32_t textureOf(const Table::M_EquipRow* piece) {
  if (!piece || piece->avatar_res == 0) return 0;
  const auto* set = rowOf(gdTable::Instance()->EquipResSet, "M_EquipResSet", piece->avatar_res);
  return set ? set->parts : 0;
}

// What the server tells of others may be newer than this device: what isn't known here is the default.
std::uint8_t offered(std::uint8_t choice, int count) { return choice < count ? choice : 0; }
std::uint16_t known(std::uint64_t equip_id) {
  // Looked up at full width before it is cut to 16 bits: 65537, if the table lacks it, becomes 0
  // and not 1, the bare hand.
  return gdTable::Instance()->Equip.Item(static_cast<std::int64_t>(equip_id))
             ? static_cast<std::uint16_t>(equip_id)
             : 0;
}

// An outfit with gloves or boots of its own covers a weapon that is worn there.
bool covers(int outfit, std::uint32_t weapon) {
  if (weapon == Type::eWeaponType_Kick) return outfit == Kind::BstatFoot || outfit == Kind::BstatDouble;
  if (weapon == Type::eWeaponType_Kenpo || weapon == Type::eWeaponType_Punch)
    return outfit == Kind::BstatHand || outfit == Kind::BstatDouble;
  return false;
}

}  // namespace

AvatarLook::AvatarLook(const bsNetResCommonAvatarIcon& icon)
    : body_type(icon.body),
      face(offered(icon.face, gdResourceUtility::faces)),
      eyes_color(offered(icon.eyes_color, gdResourceUtility::eyeColors)),
      hair(offered(icon.hair, gdResourceUtility::hairStyles)),
      hair_color(offered(icon.hair_color, gdResourceUtility::hairColors)),
      head(known(icon.equip_id2)),
      body(known(icon.equip_id3)) {}

AvatarLook::AvatarLook(const gdAvatar& avatar) : AvatarLook(iconOf(&avatar)) {
  const auto worn = avatar.equipment(), shown = avatar.appearance_equipment();
  const auto seen = [&](int place) {
    // A place may be empty in either set, and what is shown wins over what is worn.
    return either(shown[place] ? shown[place]->equip_id : 0, worn[place] ? worn[place]->equip_id : 0);
  };
  weapon = seen(gdEquipIndex::eWeapon);
  aura = seen(gdEquipIndex::eAccessory1);
}

AvatarLook::AvatarLook(const gdGuildPlayer& member) {
  const auto& info = member.avatar_info;
  *this = bsNetResCommonAvatarIcon{info.body,
                                   info.face,
                                   info.hair,
                                   info.hair_color,
                                   info.eyes_color,
                                   either(info.etc_equip_id2, info.equip_id2),
                                   either(info.etc_equip_id3, info.equip_id3)};
  weapon = known(info.equip_id1);
  aura = known(either(info.etc_equip_id4, info.equip_id4));
}

AvatarLook AvatarLook::forIcon() const {
  AvatarLook look = *this;
  // Looks that differ in weapon or aura alone become equal, and so do their texts.
  look.weapon = look.aura = 0;
  return look;
}

std::string AvatarLook::text() const {
  std::string all;
  for (const int number :
       std::initializer_list<int>{body_type, face, eyes_color, hair, hair_color, weapon, head, body, aura})
    all += std::to_string(number) + ' ';
  return all;
}

AvatarDress AvatarDress::of(const AvatarLook& look) {
  const auto *weapon = pieceOf(either(look.weapon, bareHand)), *head = pieceOf(look.head),
             *body = pieceOf(either(look.body, plainBody));
  AvatarDress dress{.isFemale = body && body->sex == 1};
  dress.textures[Body] = textureOf(body);
  // The place of the aura may hold an ornament instead, which isn't seen.
  if (const auto* aura = pieceOf(look.aura); aura && aura->type == Table::eM_EquipEquipType::eAura)
    dress.textures[Aura] = textureOf(aura);
  // Face 2 with eye color 3 gives 180000 + 2 * 4 + 3 = 180011.
  dress.textures[Face] = gdResourceUtility::GetAvatarFaceIrisResID(look.face, look.eyes_color);
  // A head piece that isn't worn on the face replaces the hair and leaves the Head slot empty. One
  // for the face goes into Head, over the chosen hair: style 1 in color 2 is 162001 + 2 * (8 + 2)
  // = 162021.
  if (head && head->detail_type != Kind::HstatFace) {
    dress.textures[Hair] = textureOf(head);
  } else {
    dress.textures[Hair] = gdResourceUtility::GetAvatarHairStyleColorResID(look.hair, look.hair_color);
    dress.textures[Head] = textureOf(head);
  }

  // Whoever carries a weapon that isn't known moves like one who has none.
  const auto* moving = weapon || look.weapon <= bareHand ? weapon : pieceOf(bareHand);
  const auto* motion =
      moving ? rowOf(gdTable::Instance()->WeaponMotion, "M_WeaponMotion", moving->weapon_motion_id) : nullptr;
  // The textures set so far remain; the models and the weapon's slot stay at 0.
  if (!motion) return dress;
  // The texture is that of the weapon itself, not of the bare hand that may lend its motion, so an
  // unknown weapon shows nothing.
  if (!body || !covers(body->detail_type, motion->weapon_type)) dress.textures[Weapon] = textureOf(weapon);
  // The fat body has its own set of models; the other body types share the second one.
  if (look.body_type == EBodyType::eFat)
    dress.templates = {motion->atk_motion_res1_l, motion->atk_motion_res2_l, motion->atk_motion_res3_l};
  else
    dress.templates = {motion->atk_motion_res1_s, motion->atk_motion_res2_s, motion->atk_motion_res3_s};
  return dress;
}
