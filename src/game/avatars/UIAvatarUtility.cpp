#include "game/avatars/UIAvatarUtility.h"

#include "assets/sound/gsSound.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "engine/base/Random.h"
#include "ui/view/UIViewHolder.h"

namespace UIAvatarUtility {

int GetAvatarActiveSlotNo() {
  const auto holder = UIView::Holder();
  const auto* screen = holder ? dynamic_cast<const AvatarScreen*>(holder->Current().get()) : nullptr;
  return screen ? screen->GetAvatarActiveSlot() : 0;
}

const gdAvatar* GetActiveAvatar() { return gdUserData::Avatar().GetAvatar(GetAvatarActiveSlotNo()); }

bool IsUsed(int slot_no, std::uint64_t equip_no) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(slot_no);
  const auto isIn = [&](eEquip set) { return std::ranges::count(*GetEquipment(set, avatar), equip_no) > 0; };
  return avatar && equip_no != 0 && (isIn(MAIN) || isIn(SUB) || isIn(FASHION));
}

bool IsUsedAll(std::uint64_t equip_no) {
  return std::ranges::any_of(gdUserData::Avatar().Character,
                             [&](const gdAvatar& one) { return IsUsed(one.avatar_no, equip_no); });
}

void PlayActivePartyVoice(int cue_id) {
  const gdParty* party = gdUserData::Party().PartyList.find(1);
  if (!party) return;
  std::vector<std::uint16_t> speakers;
  for (const std::uint16_t id : party->unit_id)
    if (id != 0 && gsSound::CheckSheetExistsFromUnitId(id, cue_id)) speakers.push_back(id);
  if (!speakers.empty())
    gsSound::PlayUnitVoice(speakers[Random::get().below(static_cast<int>(speakers.size()))], cue_id, true);
  else if (const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(party->avatar_no))
    gsSound::PlayAvatarVoice(avatar->avatar_config.voice_set, cue_id);
}

}  // namespace UIAvatarUtility
