#pragma once
#include <cstdint>
#include <limits>
#include <utility>

// A server may send any number: values and their sums stop at the ends of their range.
constexpr std::int32_t clamped(auto value) {
  using Range = std::numeric_limits<std::int32_t>;
  if (std::cmp_greater(value, Range::max())) return Range::max();
  return std::cmp_less(value, Range::min()) ? Range::min() : static_cast<std::int32_t>(value);
}
constexpr void addClamped(std::int32_t& sum, std::int32_t more) { sum = clamped(std::int64_t{sum} + more); }

// The basic values of avatars, units and equipment.
struct BasicStatus {
  std::int32_t HP = 0, MOP = 0, Power = 0, Toughness = 0, Speed = 0, Technique = 0, Sense = 0, Mental = 0;

  // Of any record or row with these columns: `BasicStatus::of(unit)`.
  static BasicStatus of(const auto& r) {
    return {clamped(r.hp),  clamped(r.mop), clamped(r.pow), clamped(r.tou),
            clamped(r.spd), clamped(r.tec), clamped(r.sen), clamped(r.men)};
  }
  // What a piece of equipment adds.
  static BasicStatus ofIncrements(const auto& r) {
    return {clamped(r.inc_hp),  clamped(r.inc_mop), clamped(r.inc_pow), clamped(r.inc_tou),
            clamped(r.inc_spd), clamped(r.inc_tec), clamped(r.inc_sen), clamped(r.inc_men)};
  }

  BasicStatus& operator+=(const BasicStatus& o) {
    addClamped(HP, o.HP), addClamped(MOP, o.MOP), addClamped(Power, o.Power),
        addClamped(Toughness, o.Toughness);
    addClamped(Speed, o.Speed), addClamped(Technique, o.Technique), addClamped(Sense, o.Sense),
        addClamped(Mental, o.Mental);
    return *this;
  }
  friend bool operator==(const BasicStatus&, const BasicStatus&) = default;
};

// The levels of the six kinds of Qel.
struct QelStatus {
  std::int32_t Enhance = 0, Transmute = 0, Emit = 0, Conjure = 0, Manipulate = 0, Special = 0;

  static QelStatus ofIncrements(const auto& r) {
    return {clamped(r.inc_qel_enha_lv), clamped(r.inc_qel_trans_lv), clamped(r.inc_qel_emit_lv),
            clamped(r.inc_qel_conj_lv), clamped(r.inc_qel_mani_lv),  clamped(r.inc_qel_spec_lv)};
  }

  QelStatus& operator+=(const QelStatus& o) {
    addClamped(Enhance, o.Enhance), addClamped(Transmute, o.Transmute), addClamped(Emit, o.Emit);
    addClamped(Conjure, o.Conjure), addClamped(Manipulate, o.Manipulate), addClamped(Special, o.Special);
    return *this;
  }
  friend bool operator==(const QelStatus&, const QelStatus&) = default;
};
