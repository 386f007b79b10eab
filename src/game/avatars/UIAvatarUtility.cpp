/*
 * Answers questions about the avatar that the current view works on, and about the player's
 * avatars in general. The first group of functions asks the view on top through AvatarScreen and
 * keeps no state here, so an answer holds only as long as that view stays. The others read the
 * player's data, the level table or the sound sheets directly.
 */
#include "game/avatars/UIAvatarUtility.h"

#include "assets/sound/gsSound.h"
#include "data/gdParty.h"
#include "data/gdUserData.h"
#include "data/gdUserDataAvatar.h"
#include "engine/base/Random.h"
#include "rules/Growth.h"
#include "tables/gdTable.h"
#include "ui/common/AvatarFigure.h"
#include "ui/view/UIViewHolder.h"

namespace UIAvatarUtility {

namespace {

// Falls back to a screen with the default answers when there is no holder, no current view, or a
// view of another kind, so callers need no check. The reference may be to a view: use it at once
// and don't keep it.
AvatarScreen& currentAvatarScreen() {
  static struct None final : AvatarScreen {
    int GetAvatarActiveSlot() const override { return 0; }
  } none;
  const auto holder = UIView::Holder();
  auto* screen = holder ? dynamic_cast<AvatarScreen*>(holder->Current().get()) : nullptr;
  return screen ? *screen : none;
}

const Table::M_LvRow* levelRow(int lv) {
  return rules::levelRow(*gdTable::Instance(), Table::eID_LvType::eLGCID_Avatar, lv);
}

}  // namespace

int GetAvatarActiveSlotNo() { return currentAvatarScreen().GetAvatarActiveSlot(); }
int GetAvatarActiveSlotIndexNo() { return currentAvatarScreen().GetAvatarActiveSlotIndex(); }
eEquip GetEquipMode() { return currentAvatarScreen().GetEquipMode(); }
bool IsMissionMode() { return currentAvatarScreen().IsMission(); }
void SetMissionMode(bool isMission) { currentAvatarScreen().SetMissionMode(isMission); }
const NewAvatar* GetNewAvatar() { return currentAvatarScreen().GetNewAvatar(); }

const gdAvatar* GetActiveAvatar() { return gdUserData::Avatar().GetAvatar(GetAvatarActiveSlotNo()); }

void LoadAvatars() {
  // The figure is dropped at once. It is built for the loading that this begins.
  for (const gdAvatar& avatar : gdUserData::Avatar().Character) AvatarFigure{avatar};
}

bool IsUsed(int slot_no, std::uint64_t equip_no) {
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(slot_no);
  const auto isIn = [&](eEquip set) { return std::ranges::count(*GetEquipment(set, avatar), equip_no) > 0; };
  // The avatar has to be tested first: without one GetEquipment gives null, which isIn would
  // dereference. 0 marks an empty place and would otherwise count as worn by anyone with a gap in
  // a set.
  return avatar && equip_no != 0 && (isIn(MAIN) || isIn(SUB) || isIn(FASHION));
}

bool IsUsedAll(std::uint64_t equip_no) {
  return std::ranges::any_of(gdUserData::Avatar().Character,
                             [&](const gdAvatar& one) { return IsUsed(one.avatar_no, equip_no); });
}

std::uint32_t GetTotalExp(int lv) { return column(levelRow(lv), &Table::M_LvRow::total_exp); }
std::uint32_t GetNextExp(int lv) { return column(levelRow(lv), &Table::M_LvRow::need_exp); }

void SetForcus(Ref<SceneObject> button, Ref<SceneObject> forcus) {
  // The marker itself moves and is not copied, so the button that had it before loses it.
  forcus->setParent(button);
  forcus->setActive(true);
}

std::uint32_t PlayActivePartyVoice(int cue_id) {
  const gdParty* party = gdUserData::Party().PartyList.find(1);
  if (!party) return 0;
  std::vector<std::uint16_t> speakers;
  // Empty places and companions without a sheet for this cue are sorted out before the draw, so
  // whoever is drawn has something to say. If one of three has the sheet, that one speaks each
  // time.
  for (const std::uint16_t id : party->unit_id)
    if (id != 0 && gsSound::CheckSheetExistsFromUnitId(id, cue_id)) speakers.push_back(id);
  if (!speakers.empty())
    return gsSound::PlayUnitVoice(speakers[Random::get().below(static_cast<int>(speakers.size()))], cue_id,
                                  true);
  const gdAvatar* avatar = gdUserData::Avatar().GetAvatar(party->avatar_no);
  return avatar ? gsSound::PlayAvatarVoice(avatar->avatar_config.voice_set, cue_id) : 0;
}

}  // namespace UIAvatarUtility
