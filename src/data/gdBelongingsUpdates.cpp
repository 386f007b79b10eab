/*
 * Applies the replies about avatars, memories, blocks, units, equipment and chips to the player's
 * data. Where the reply brings the changed records, they are merged in, mostly through takeOver;
 * where it doesn't, the change is made from the values that were sent. Pieces that were used up or
 * sold are then removed by the numbers in the reply.
 */
#include "data/Received.h"
#include "data/TakeOver.h"
#include "protocol/Avatar.h"
#include "protocol/Equip.h"
#include "protocol/Inchip.h"
#include "protocol/Inventory.h"
#include "protocol/Unit.h"

// ---- avatars, their memories and blocks

RECEIVED(AvatarCreate, UpdateAvatarCreate) {
  // The avatar is added here, not updated as takeOver would do, so the three stores are filled one
  // by one.
  update(gdUserData::Equipment().Equipment, reply.body.u_equip);
  gdUserData::Avatar().Add(reply.body.u_avatar);
  gdUserData::AuraMemory().Update(reply.body.u_avatar);
}
// Only the request names the avatar, so its number is taken from there.
RECEIVED(AvatarDelete) { gdUserData::Avatar().Remove(sent.avatar_no); }
RECEIVED(AvatarName) {
  if (gdAvatar* avatar = gdUserData::Avatar().GetAvatar(sent.avatar_no))
    avatar->avatar_config.name = sent.name;
}
RECEIVED(AvatarEquip, UpdateAvatarEquip) { takeOver(reply.body); }
RECEIVED(AvatarQellvgrowth, UpdateAvatarQellvgrowth) { takeOver(reply.body); }
RECEIVED(AvatarStatusgrowth, UpdateAvatarStatusgrowth) { takeOver(reply.body); }

// The stored memory is changed from the request's own numbers.
RECEIVED(AmEdit) { gdUserData::AuraMemory().Update(sent.avatar_no, sent.am_no, sent.position); }
RECEIVED(AmSet) {
  if (gdAvatar* avatar = gdUserData::Avatar().GetAvatar(sent.avatar_no))
    avatar->SetAmNo(sent.type, sent.am_no);
}

RECEIVED(SkillblockEdit) { gdUserData::SkillBlock().SetChips(sent.skillblock_id, sent.slots()); }
RECEIVED(SkillblockName) { gdUserData::SkillBlock().SetName(sent.skillblock_id, sent.name, sent.name_kana); }

// ---- units, equipment and chips

RECEIVED(UnitGrowth, UpdateUnitGrowth) { takeOver(reply.body); }

RECEIVED(EquipCreate, UpdateEquipCreate) {
  takeOver(reply.body);
  // Removal comes last, so a piece that is in both u_equip and delete_list ends up gone.
  removeAll(gdUserData::Equipment().Equipment, reply.body.delete_list);
}
RECEIVED(EquipGrowth, UpdateEquipGrowth) { takeOver(reply.body); }
RECEIVED(EquipSale, UpdateEquipSale) {
  takeOver(reply.body);
  removeAll(gdUserData::Equipment().Equipment, reply.body.delete_list);
}
RECEIVED(EquipFavorite, UpdateEquipFavorite) {
  // A piece that is no longer stored is passed over. The request holds a number, and any value but
  // 0 marks a favorite.
  if (gdEquipment* piece = gdUserData::Equipment().Equipment.find(sent.equip_no))
    piece->is_favorite = sent.is_favorite != 0;
}

RECEIVED(InchipGrowth, UpdateInchipGrowth) {
  takeOver(reply.body);
  removeAll(gdUserData::Inchip().QelInchip, reply.body.delete_list);
}
RECEIVED(InchipSale, UpdateInchipSale) {
  takeOver(reply.body);
  removeAll(gdUserData::Inchip().QelInchip, reply.body.delete_list);
}
RECEIVED(InchiFavorite, UpdateInchiFavorite) {
  if (gdInchip* chip = gdUserData::Inchip().QelInchip.find(sent.inchip_no))
    chip->is_favorite = sent.is_favorite != 0;
}

// The kinds that the player ever had.
RECEIVED(LibraryList, UpdateLibraryList) {
  // A missing array keeps the old list, while an empty one clears it. The member pointer lets one
  // function read both kinds of id.
  auto take = [](std::vector<std::uint16_t>& list, const auto& records, auto id) {
    if (!records) return;
    list.clear();
    for (const auto& record : *records) list.push_back(record.*id);
  };
  take(gdUserData::Equipment().LibraryList, reply.body.u_equip_library,
       &bsNetResCommonUEquipLibrary::equip_id);
  take(gdUserData::Inchip().LibraryList, reply.body.u_inchip_library,
       &bsNetResCommonUInchipLibrary::inchip_id);
}
