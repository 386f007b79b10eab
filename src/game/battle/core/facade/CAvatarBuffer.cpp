#include "game/battle/core/facade/CAvatarBuffer.h"

#include <algorithm>
#include <utility>

#include "tables/gdTable.h"

namespace btl {
namespace {

struct Range {
  int first, last;
  constexpr bool has(int id) const { return id >= first && id <= last; }
};
constexpr Range buffs{32, 93}, debuffs{94, 133}, changes{134, 147}, ailments{148, 157}, tolerances{159, 169},
    cautions{171, 202}, doubles{203, 210};
constexpr int spotlight = 170, bomb = 211, countDown = 212, regainsHP = 225, regainsAura = 245;

// The texts stand in the order of their effects, but for the two regenerations.
std::string textOfEffect(int id) {
  return gdTable::GetString(id == regainsHP ? 509 : id == regainsAura ? 510 : id + 296);
}

}  // namespace

std::string CAvatarBuffer::CBadStatus::label() const {
  return textOfEffect(ailments.first + static_cast<int>(id));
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
  const bool raises = buffs.has(id) || tolerances.has(id), lowers = debuffs.has(id);
  isStatusUp |= raises, isStatusDown |= lowers;
  if (raises || lowers || changes.has(id) || id == regainsHP || id == regainsAura) updowns.push_back({id});
  if (const auto icon = convertEBuffIDtoEStatusIcon_Bad(id)) status.push_back({*icon, param0});
  if (id == spotlight) change.push_back({id, eSpotlight});
  if (cautions.has(id)) change.push_back({id, eCaution});
  if (doubles.has(id) && !std::exchange(isAddDouble, true)) change.push_back({id, eDouble});
  if (id == bomb && !std::exchange(isAddBomb, true)) change.push_back({id, eBomb, param0});
  if (id == countDown && !std::exchange(isAddCountDown, true)) change.push_back({id, eBombCountdown, param0});
}

void CAvatarBuffer::setup() {
  std::ranges::sort(buffers);
  std::ranges::sort(status, {}, &CBadStatus::id);
  std::ranges::sort(change, {}, &CStatus_Change::id);
}

auto CAvatarBuffer::convertEBuffIDtoEStatusIcon_Bad(int id) -> std::optional<EStatusIcon_Bad> {
  if (!ailments.has(id)) return {};
  return EStatusIcon_Bad{id - ailments.first};
}

auto CAvatarBuffer::convertEBuffIDtoEStatusIcon_Change(int id) -> std::optional<EStatusIcon_Change> {
  using enum EStatusIcon_Change;
  if (doubles.has(id)) return eDouble;
  if (id == bomb) return eBomb;
  if (id == countDown) return eBombCountdown;
  if (id == spotlight) return eSpotlight;
  return {};
}

}  // namespace btl
