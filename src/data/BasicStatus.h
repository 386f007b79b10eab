/*
 * Holds plain sums of status values that start at zero, are read from records or rows by their
 * column names, and are added up member by member. Any type with the right columns will do, since
 * the readers are templates.
 */
#pragma once
#include <cstdint>

// The basic values of avatars, units and equipment.
struct BasicStatus {
  std::int32_t HP = 0, MOP = 0, Power = 0, Toughness = 0, Speed = 0, Technique = 0, Sense = 0, Mental = 0;

  // Of any record or row with these columns: `BasicStatus::of(unit)`.
  static BasicStatus of(const auto& r) {
    // The values are matched by position, so this order must follow the declaration of the
    // members. Swapping two of them would still compile.
    return {number(r.hp),  number(r.mop), number(r.pow), number(r.tou),
            number(r.spd), number(r.tec), number(r.sen), number(r.men)};
  }
  // What a piece of equipment adds.
  static BasicStatus ofIncrements(const auto& r) {
    return {number(r.inc_hp),  number(r.inc_mop), number(r.inc_pow), number(r.inc_tou),
            number(r.inc_spd), number(r.inc_tec), number(r.inc_sen), number(r.inc_men)};
  }

  BasicStatus& operator+=(const BasicStatus& o) {
    HP += o.HP, MOP += o.MOP, Power += o.Power, Toughness += o.Toughness;
    Speed += o.Speed, Technique += o.Technique, Sense += o.Sense, Mental += o.Mental;
    return *this;
  }
  friend bool operator==(const BasicStatus&, const BasicStatus&) = default;

 private:
  // Braces refuse a narrowing conversion, so columns of other number types are cast first.
  static std::int32_t number(auto value) { return static_cast<std::int32_t>(value); }
};

// The levels of the six kinds of Qel.
struct QelStatus {
  std::int32_t Enhance = 0, Transmute = 0, Emit = 0, Conjure = 0, Manipulate = 0, Special = 0;

  static QelStatus ofIncrements(const auto& r) {
    // The order here also has to be that of the members: enha fills Enhance, trans fills
    // Transmute, and so on.
    return {number(r.inc_qel_enha_lv), number(r.inc_qel_trans_lv), number(r.inc_qel_emit_lv),
            number(r.inc_qel_conj_lv), number(r.inc_qel_mani_lv),  number(r.inc_qel_spec_lv)};
  }

  QelStatus& operator+=(const QelStatus& o) {
    Enhance += o.Enhance, Transmute += o.Transmute, Emit += o.Emit;
    Conjure += o.Conjure, Manipulate += o.Manipulate, Special += o.Special;
    return *this;
  }
  friend bool operator==(const QelStatus&, const QelStatus&) = default;

 private:
  static std::int32_t number(auto value) { return static_cast<std::int32_t>(value); }
};
