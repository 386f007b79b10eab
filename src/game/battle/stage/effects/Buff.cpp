#include "game/battle/stage/effects/Buff.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "tables/ids/eM_Resource.h"

namespace btl {
namespace {

using Ailment = CAvatarBuffer::EStatusIcon_Bad;
using Change = CAvatarBuffer::EStatusIcon_Change;

// By ailment. The last two run against the order of the others.
constexpr std::uint32_t marks[] = {7005000, 7005010, 7005020, 7005030, 7005040,
                                   7005050, 7005060, 7005070, 7005090, 7005080};
constexpr Vec3 offset{0, 75, 0};

void keep(Ref<SceneObject>& mark, std::uint32_t res_id, bool isWanted) {
  if (mark && !isWanted) mark->destroy();
  if (mark || !isWanted) return;
  const auto parent = InGame::Variables->sspEffectParent;
  mark = BattleResource::LoadPrefab(res_id, true, parent);
  if (mark) mark->setLayerOfTree(parent->layer());
}

}  // namespace

void Buff::Setup(std::int64_t avatarID) {
  if (avatarID <= 0) return;
  avatarID_ = avatarID;
  motion_ = Motion::Normal;
}

void Buff::Update() {
  if (!InGame::IsPlayMode() || avatarID_ <= 0) return;
  if (const auto character = InGame::CM->GetCharacter(avatarID_))
    Show(InGame::CM->GetAvatar(avatarID_).buffer, character->object()->worldPosition(), character->IsSeen());
}

void Buff::Show(const CAvatarBuffer& buffer, Vec3 place, bool isSeen) {
  showAilments(buffer);
  showBomb(buffer);
  for (const auto& mark : effects_) {
    if (!mark) continue;
    mark->setWorldPosition(place + offset);
    mark->setActive(isSeen);
  }
}

void Buff::showAilments(const CAvatarBuffer& buffer) {
  motion_ = Motion::Normal;
  for (std::size_t i = 0; i < std::size(marks); ++i) {
    const auto ailment = static_cast<Ailment>(i);
    const bool has = std::ranges::count(buffer.status, ailment, &CAvatarBuffer::CBadStatus::id) > 0;
    keep(effects_[i], marks[i], has);
    if (has) motion_ = std::max(motion_, ailment == Ailment::eSleep ? Motion::Sleep : Motion::Weak);
  }
}

// A countdown brings the counter; a plain bomb only keeps one that is there.
void Buff::showBomb(const CAvatarBuffer& buffer) {
  const auto find = [&](Change icon) {
    const auto at = std::ranges::find(buffer.change, icon, &CAvatarBuffer::CStatus_Change::icon);
    return at == buffer.change.end() ? nullptr : &*at;
  };
  Ref<SceneObject>& counter = effects_.back();
  const auto* countdown = find(Change::eBombCountdown);
  keep(counter, Table::eM_Resource::bomb_counter, countdown || (counter && find(Change::eBomb)));
  if (counter && countdown && countdown->isCount())
    counter->getInChildren<Label>()->setText(printNumber(countdown->getCount()));
}

void Buff::RemoveAll() {
  for (const auto& mark : effects_)
    if (mark) mark->destroy();
}

}  // namespace btl
