/*
 * Sorts the effects on a fighter into lists and flags for icons and texts. The lists are emptied
 * with clear, filled by one addEffect for each effect, and put in order by setup. One effect may
 * land in several lists, and buffers receives every id.
 */
#include "game/battle/core/facade/CAvatarBuffer.h"

#include <algorithm>
#include <utility>

#include "gvg/Statuses.h"
#include "tables/gdTable.h"
#include "tables/ids/Skills.h"

namespace btl {
namespace {

using gvg::Aspect, gvg::EffectKind;
using Effects = Table::eM_EffectEEffectID;

constexpr int regainsHP = Effects::eEffectID_HPRecover_Regenerate_Qel_Percentage,
              regainsAura = Effects::eEffectID_AuraRecover_Regenerate_Qel_Percentage;

// The texts stand in the order of their effects, but for the two regenerations.
std::string textOfEffect(int id) {
  // Effect 5, for example, has text 301.
  return gdTable::GetString(id == regainsHP ? 509 : id == regainsAura ? 510 : id + 296);
}

// What raises or lowers something. What strengthens cures has neither arrow nor text.
bool isUpOrDown(const EffectKind& kind) {
  // The comparison relies on the order of the families from Change to Taken. A tolerance counts
  // whatever its value is.
  const bool isValue = kind.family >= EffectKind::Change && kind.family <= EffectKind::Taken;
  return kind.family == EffectKind::Tolerance ||
         (isValue && !(kind.value & (Aspect::Healing | Aspect::AuraHealing)));
}

// Gives nothing if there is no status, or if its icon is of the other kind.
template <class Icon>
std::optional<Icon> iconOf(const gvg::Status* status) {
  const Icon* icon = status ? std::get_if<Icon>(&status->icon) : nullptr;
  return icon ? std::optional(*icon) : std::nullopt;
}

}  // namespace

std::string CAvatarBuffer::CBadStatus::label() const {
  // The icons of bad statuses must keep the order of the effects that bring them, for the number
  // is simply added to the first.
  return textOfEffect(Effects::eEffectID_AddStatus_DeadlyPoison + static_cast<int>(id));
}
std::string CAvatarBuffer::CStatus_Change::description() const { return textOfEffect(id); }
std::string CAvatarBuffer::CBuff_UpDown::description() const { return textOfEffect(id); }

// The lists keep their memory, for this happens in every frame.
void CAvatarBuffer::clear() {
  status.clear(), change.clear(), updowns.clear(), buffers.clear();
  isStatusUp = isStatusDown = isAddDouble = isAddBomb = isAddCountDown = false;
}

void CAvatarBuffer::addEffect(int id, int param0) {
  using enum EStatusIcon_Change;
  buffers.push_back(id);
  const EffectKind& kind = gvg::effectKind(id);
  const bool isUpDown = isUpOrDown(kind);
  if (isUpDown) (kind.sign > 0 ? isStatusUp : isStatusDown) = true;
  // A new hand, an aim and the two regenerations get a text here but raise no arrow.
  if (isUpDown || kind.family == EffectKind::NewHand || kind.family == EffectKind::Aim || id == regainsHP ||
      id == regainsAura)
    updowns.push_back({id});
  const gvg::Status* brought = gvg::statusOf(kind);
  if (const auto icon = iconOf<EStatusIcon_Bad>(brought)) status.push_back({*icon, param0});
  const auto icon = iconOf<EStatusIcon_Change>(brought);
  if (icon == eSpotlight || icon == eCaution) change.push_back({id, *icon});
  // exchange returns the old flag, so only the first of several such effects is listed, and a bomb
  // or countdown keeps the param0 of that first one. An effect without such an icon has an empty
  // optional, which equals none of these.
  if (icon == eDouble && !std::exchange(isAddDouble, true)) change.push_back({id, eDouble});
  if (icon == eBomb && !std::exchange(isAddBomb, true)) change.push_back({id, eBomb, param0});
  if (icon == eBombCountdown && !std::exchange(isAddCountDown, true))
    change.push_back({id, eBombCountdown, param0});
}

// Called after the last addEffect. The updowns are not sorted and stay in the order in which they
// came.
void CAvatarBuffer::setup() {
  std::ranges::sort(buffers);
  std::ranges::sort(status, {}, &CBadStatus::id);
  std::ranges::sort(change, {}, &CStatus_Change::id);
}

auto CAvatarBuffer::convertEBuffIDtoEStatusIcon_Bad(int id) -> std::optional<EStatusIcon_Bad> {
  return iconOf<EStatusIcon_Bad>(gvg::statusOf(gvg::effectKind(id)));
}

auto CAvatarBuffer::convertEBuffIDtoEStatusIcon_Change(int id) -> std::optional<EStatusIcon_Change> {
  const auto icon = iconOf<EStatusIcon_Change>(gvg::statusOf(gvg::effectKind(id)));
  // A caution is held back here, although addEffect does list it.
  return icon == EStatusIcon_Change::eCaution ? std::nullopt : icon;
}

}  // namespace btl
