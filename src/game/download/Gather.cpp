/*
 * Turns units, equipment, cards and whole user records into a list of resource ids. The table
 * methods look up one id and add the resources its rows name. The record methods take an avatar, a
 * guild player or an icon apart into equipment ids, and the store methods walk the user data and
 * hand each entry to one of the others. All paths end in AddResourceId, and an id without a table
 * row adds nothing on the way.
 */
#include <set>

#include "data/gdParty.h"
#include "data/gdShop.h"
#include "data/gdSpCard.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "data/gdUserDataGuild.h"
#include "data/gdUserDataUnit.h"
#include "game/download/gsDownload.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_CardPackList.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_EquipResSet.h"
#include "tables/rows/M_Sound.h"
#include "tables/rows/M_SpCard.h"
#include "tables/rows/M_Unit.h"
#include "tables/rows/M_UnitResSet.h"
#include "tables/rows/M_UnitReward.h"
#include "tables/rows/M_WeaponMotion.h"

namespace {

const gdTable& tables() { return *gdTable::Instance(); }

void add(gsDownload::Gather& gather, std::initializer_list<std::uint32_t> resources) {
  for (const std::uint32_t id : resources) gather.AddResourceId(id);
}

}  // namespace

// ---- by the tables

void gsDownload::Gather::AddResourceId(std::uint32_t resource_id) {
  // A 0 in a table column stands for no resource and is dropped here, so callers can pass whole
  // rows unchecked. Duplicates stay: two units with the same resource set add its ids twice.
  if (resource_id != 0) resource_ids.push_back(resource_id);
}

void gsDownload::Gather::AddUnit(std::uint16_t unit_id) {
  const auto* unit = tables().Unit.Item(unit_id);
  // Two lookups, from the unit to its resource set. If either row is missing, nothing is added,
  // not even the voice.
  const auto* set = unit ? tables().UnitResSet.Item(unit->unit_res_id) : nullptr;
  if (!set) return;
  add(*this,
      {set->icon, set->illust, set->cmd_icon_r, set->cmd_icon_l, set->model1, set->model2, set->model3});
  // The set's voice is the id of a sound row, not a resource id; that row names the two resources
  // to add.
  if (const auto* voice = tables().Sound.Item(set->voice)) add(*this, {voice->acb, voice->awb});
}

void gsDownload::Gather::AddEquip(std::uint16_t equip_id) {
  const auto* equip = tables().Equip.Item(equip_id);
  if (!equip) return;
  // Looks and weapon motion are independent: a piece without a resource set still goes on to its
  // motion, and one without a motion row ends after its looks.
  if (const auto* set = tables().EquipResSet.Item(equip->avatar_res)) add(*this, {set->icon, set->parts});
  const auto* row = tables().WeaponMotion.Item(equip->weapon_motion_id);
  if (!row) return;
  add(*this, {row->icon});
  // Four attack motions in four variants make 16 ids. Columns with 0 fall out in AddResourceId.
  add(*this,
      {row->atk_motion_res1_s, row->atk_motion_res2_s, row->atk_motion_res3_s, row->atk_motion_res4_s});
  add(*this,
      {row->atk_motion_res1_l, row->atk_motion_res2_l, row->atk_motion_res3_l, row->atk_motion_res4_l});
  add(*this,
      {row->atk_motion_res1_ws, row->atk_motion_res2_ws, row->atk_motion_res3_ws, row->atk_motion_res4_ws});
  add(*this,
      {row->atk_motion_res1_wl, row->atk_motion_res2_wl, row->atk_motion_res3_wl, row->atk_motion_res4_wl});
}

void gsDownload::Gather::AddSpcard(std::uint16_t spcard_id) {
  if (const auto* card = tables().SpCard.Item(spcard_id)) add(*this, {card->icon, card->card_res});
}

// Adds the unit and also the cards among its rewards, which Gather::AddUnit alone leaves out.
void gsDownload::UtilGatherAddUnit(Gather& gather, std::uint16_t unit_id) {
  if (unit_id == 0) return;
  gather.AddUnit(unit_id);
  std::set<std::uint16_t> cards;
  for (const auto& reward : tables().UnitReward)
    if (reward.unit_id == unit_id && reward.type == Table::eID_ResourceCategory::eSpCard &&
        cards.insert(reward.value).second)
      gather.AddSpcard(reward.value);
}

// ---- by records

void gsDownload::UtilGatherAddAvatar(Gather& gather, const gdAvatar* avatar) {
  // Null is allowed, so callers can pass on a lookup that found no avatar.
  if (!avatar) return;
  // Goes through all three sets an avatar wears. A slot may be empty and is then null.
  for (const auto& pieces : {avatar->equipment(), avatar->sub_equipment(), avatar->appearance_equipment()})
    for (const gdEquipment* piece : pieces)
      if (piece) gather.AddEquip(piece->equip_id);
}

void gsDownload::UtilGatherAddGuildPlayer(Gather& gather, const gdGuildPlayer* player) {
  if (!player) return;
  const auto& avatar = player->avatar_info;
  // This record holds plain ids rather than pieces, so there is no null to test; an id without an
  // equipment row drops out in AddEquip.
  for (const std::uint16_t id :
       {avatar.equip_id1, avatar.equip_id2, avatar.equip_id3, avatar.equip_id4, avatar.equip_id5,
        avatar.etc_equip_id2, avatar.etc_equip_id3, avatar.etc_equip_id4})
    gather.AddEquip(id);
}

void gsDownload::UtilGatherAddAvatarIcon(Gather& gather, const gdAvatarIcon* icon) {
  if (!icon) return;
  // For an icon only these two pieces are gathered, not the whole outfit.
  gather.AddEquip(icon->equip_id2);
  gather.AddEquip(icon->equip_id3);
}

// ---- by the stores

void gsDownload::UtilGatherAddUserDataParty(Gather& gather) {
  for (const gdParty& party : gdUserData::Party().PartyList) {
    UtilGatherAddAvatar(gather, gdUserData::Avatar().GetAvatar(party.avatar_no));
    // Party units are added without their reward cards, unlike the owned units in
    // UtilGatherAddUserDataUnit.
    for (const std::uint16_t unit_id : party.unit_id) gather.AddUnit(unit_id);
    gather.AddSpcard(party.spcard_id);
  }
}

void gsDownload::UtilGatherAddUserDataUnit(Gather& gather) {
  for (const gdUnit& unit : gdUserData::Unit().Character) UtilGatherAddUnit(gather, unit.unit_id);
}

void gsDownload::UtilGatherAddUserDataAvatar(Gather& gather) {
  for (const gdAvatar& avatar : gdUserData::Avatar().Character) UtilGatherAddAvatar(gather, &avatar);
}

void gsDownload::UtilGatherAddUserDataEquipment(Gather& gather) {
  // Takes all owned pieces, worn or not, so worn ones come up again if the avatars are gathered
  // too.
  for (const gdEquipment& piece : gdUserData::Equipment().Equipment) gather.AddEquip(piece.equip_id);
}

void gsDownload::UtilGatherAddUserDataSpCard(Gather& gather) {
  for (const gdSpCard& card : gdUserData::SpCard().SpCards) gather.AddSpcard(card.spcard_id);
}

void gsDownload::UtilGatherAddUserDataGuild(Gather& gather) {
  const gdUserDataGuild& guild = gdUserData::Guild();
  for (const auto& member : guild.Players) UtilGatherAddGuildPlayer(gather, &member);
  // The guild's own record serves as an avatar icon, and so do those of the guilds that invite the
  // player; members, invited players and applicants are gathered with their full equipment.
  UtilGatherAddAvatarIcon(gather, &guild.Guild);
  for (const auto& invited : guild.Invitation) UtilGatherAddGuildPlayer(gather, &invited);
  for (const auto& asking : guild.Request) UtilGatherAddGuildPlayer(gather, &asking);
  for (const auto& inviting : guild.TheInvitation) UtilGatherAddAvatarIcon(gather, &inviting);
}

void gsDownload::UtilGatherAddShopDataSpCard(Gather& gather) {
  // One set for all offers: two offers may share a pack group, and two groups may share a card,
  // yet each card is added once. The whole pack list is walked for each offer.
  std::set<std::uint16_t> cards;
  for (const gdMShopItem& offer : gdUserData::Shop().ItemCard.MShopItem)
    for (const auto& row : tables().CardPackList)
      if (row.card_pack_grp_id == offer.card_pack_grp_id && cards.insert(row.spcard_id).second)
        gather.AddSpcard(row.spcard_id);
}
