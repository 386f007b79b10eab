/*
 * Builds the table of statuses from Statuses.inc and finds the one that a lasting effect brings;
 * the first row that covers its kind wins, so the order of the rows counts.
 */
#include "gvg/Statuses.h"

#include <algorithm>

namespace gvg {
namespace {

using A = Aspect;
using enum btl::EStatusIcon_Bad;
using enum btl::EStatusIcon_Change;

constexpr Status::Cause gain(Aspects aspects) { return {aspects, 1}; }
constexpr Status::Cause harm(Aspects aspects) { return {aspects, -1}; }
constexpr Status::Cause hand(Attribute attribute) { return {A::Hand | A::SkillHand, 1, attribute}; }

constexpr Status rows[] = {
#define STATUS(name, stage, words, sound, cue, ...) {Status::name, __VA_ARGS__},
#include "gvg/Statuses.inc"
#undef STATUS
};

}  // namespace

// All aspects of the kind must lie within the row's: gain(A::Power | A::Speed) covers Power alone,
// but not Power with Toughness.
bool Status::Cause::covers(const EffectKind& kind) const {
  return kind.sign == sign && !(kind.value & ~aspects) && (!hand || kind.scope == *hand);
}

std::span<const Status> statuses() { return rows; }

const Status* statusOf(const EffectKind& kind) {
  if (!kind.lasts()) return nullptr;
  return std::ranges::find_if(rows, [&](const Status& status) { return status.cause.covers(kind); });
}

}  // namespace gvg
