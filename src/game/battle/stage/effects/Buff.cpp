/*
 * Keeps the marks on a fighter equal to the battle's record of it. `Update` looks up the fighter
 * and passes its buffer, position and visibility to `Show`, which first creates or destroys marks
 * and then places those that exist. The ailments also decide the motion that `GetMotion` returns.
 */
#include "game/battle/stage/effects/Buff.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/battle/core/scene/BattleResource.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/core/scene/InGame.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "gvg/Statuses.h"

namespace btl {
namespace {

using Ailment = CAvatarBuffer::EStatusIcon_Bad;
using Change = CAvatarBuffer::EStatusIcon_Change;

constexpr Vec3 offset{0, 75, 0};

// Safe to repeat each frame: a mark that is there and wanted is left alone, so it isn't loaded
// again, and one whose reference has become empty is loaded anew.
void keep(Ref<SceneObject>& mark, std::uint32_t res_id, bool isWanted) {
  if (mark && !isWanted) mark->destroy();
  if (mark || !isWanted) return;
  const auto parent = InGame::Variables->sspEffectParent;
  mark = BattleResource::LoadPrefab(res_id, true, parent);
  // The whole tree takes the parent's layer.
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
  // Starts from `Normal` each time, so the motion falls back once the last ailment is gone.
  motion_ = Motion::Normal;
  for (const gvg::Status& status : gvg::statuses())
    if (const auto* ailment = std::get_if<Ailment>(&status.icon)) {
      const bool has = std::ranges::count(buffer.status, *ailment, &CAvatarBuffer::CBadStatus::id) > 0;
      keep(effects_[static_cast<std::size_t>(*ailment)], status.mark, has);
      // `Motion` is ordered by strength, so sleep wins over the others in whatever order they
      // come.
      if (has) motion_ = std::max(motion_, *ailment == Ailment::eSleep ? Motion::Sleep : Motion::Weak);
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
  // The slot is read before `keep` changes it: a plain bomb alone never creates a counter, but one
  // left by a countdown stays, with its last number.
  keep(counter, Table::eM_Resource::bomb_counter, countdown || (counter && find(Change::eBomb)));
  if (counter && countdown && countdown->isCount())
    counter->getInChildren<Label>()->setText(printNumber(countdown->getCount()));
}

void Buff::RemoveAll() {
  for (const auto& mark : effects_)
    if (mark) mark->destroy();
}

}  // namespace btl
