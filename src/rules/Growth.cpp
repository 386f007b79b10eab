/*
 * Creates units, blocks, chips, equipment and avatars at their starting values and raises them as
 * they gain experience. Each public addExp looks up its master row and hands the shared template a
 * curve, a cap and a step that applies the growth of one level. The step runs once for each level
 * gained, in rising order. The renew functions for blocks, chips and equipment rebuild values by
 * replaying those same steps from level 2, so both ways have to use the same growth rows. Adding
 * experience and creating records need an existing master row, while renew leaves a record alone
 * when its row is gone.
 */
#include "rules/Growth.h"

#include <algorithm>
#include <limits>

#include "rules/Prices.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_AvatarQelType.h"
#include "tables/rows/M_AwakeGetSkillBlock.h"
#include "tables/rows/M_Equip.h"
#include "tables/rows/M_Inchip.h"
#include "tables/rows/M_LvEquipParam.h"
#include "tables/rows/M_LvParam.h"
#include "tables/rows/M_LvParamSkillBlock.h"
#include "tables/rows/M_SkillBlock.h"
#include "tables/rows/M_Unit.h"

namespace rules {
namespace {

// The eight values that avatars and companions have in common.
void copyValues(auto& to, const auto& from) {
  to.hp = from.hp, to.mop = from.mop, to.pow = from.pow, to.tou = from.tou;
  to.spd = from.spd, to.tec = from.tec, to.sen = from.sen, to.men = from.men;
}
void growValues(auto& to, const Table::M_LvParamRow& by) {
  to.hp += by.inc_hp, to.mop += by.inc_mop, to.pow += by.inc_pow, to.tou += by.inc_tou;
  to.spd += by.inc_spd, to.tec += by.inc_tec, to.sen += by.inc_sen, to.men += by.inc_men;
}

// The first row of a kind whose levels have this one among them.
template <class Rows, class Type>
const typename Rows::Param* growth(const Rows& rows, Type Rows::Param::*type, int wanted, int lv) {
  // Both bounds are inclusive, and table order decides when ranges overlap. A level that no row
  // covers yields null, and the callers then leave the values as they are.
  for (const auto& row : rows)
    if (row.*type == wanted && row.lv_lower <= lv && lv <= row.lv_upper) return &row;
  return nullptr;
}

template <class Record, class Step>
void addExp(const gdTable& tables, Record& record, int lv_type, int lv_max, std::uint64_t gained, Step step) {
  // Summed in 64 bits, since a large gain on top of a 32-bit exp could wrap.
  std::uint64_t exp = record.exp + gained;
  // The level to reach is fixed before the loop. From level 1 to 3, step is called with 2 and then
  // 3, and record.lv already has the new level each time.
  for (const int lv = levelOf(tables, lv_type, exp, record.lv, lv_max); record.lv < lv;) step(++record.lv);
  // Nothing is saved up for levels that only an awakening opens.
  if (const auto* row = levelRow(tables, lv_type, record.lv); row && record.lv >= lv_max)
    exp = std::min<std::uint64_t>(exp, row->total_exp);
  // Caps the sum at 4294967295; a bare cast would wrap a huge total round to a small one.
  record.exp =
      static_cast<std::uint32_t>(std::min<std::uint64_t>(exp, std::numeric_limits<std::uint32_t>::max()));
}

// Blocks and chips grow alike.
void growSkill(const gdTable& tables, auto& record, const auto& row, int lv) {
  const auto* by = growth(tables.LvParamSkillBlock, &Table::M_LvParamSkillBlockRow::lv_param_skillblock_type,
                          row.lv_param_skillblock_type, lv);
  if (!by) return;
  record.btl_power += by->inc_btl_pow;
  // Takes away no more than is left, because the unsigned value would wrap: 1 less 2 must end at
  // 0.
  record.turn -= std::min(record.turn, by->turn);
  record.need_mop -= std::min(record.need_mop, by->need_mop);
}

void renewSkill(const gdTable& tables, auto& record, const auto& row) {
  record.btl_power = row.btl_power, record.turn = row.turn, record.need_mop = row.need_mop;
  // The row holds the values of level 1, so growth starts with 2. Starting from the record's
  // present values instead would add the growth twice.
  for (int lv = 2; lv <= record.lv; ++lv) growSkill(tables, record, row, lv);
}

// What the tables of equipment and of its growth call alike.
// clang-format off
#define EQUIPMENT_VALUES(each) \
  each(inc_hp) each(inc_mop) each(inc_pow) each(inc_tou) each(inc_spd) each(inc_tec) each(inc_sen) each(inc_men) \
  each(inc_qel_enha_lv) each(inc_qel_emit_lv) each(inc_qel_trans_lv) each(inc_qel_mani_lv) each(inc_qel_conj_lv) \
  each(inc_qel_spec_lv)
// clang-format on

// What a piece doesn't have to begin with never grows.
void grow(auto& value, std::uint32_t by) {
  // A piece with atk 0 keeps atk 0 at any level, even when the growth row has an increase for it.
  if (value > 0) value += by;
}

// Equipment shares one experience curve, while the other kinds name theirs in the lv_type of their
// row.
constexpr int pieceCurve = Table::eID_LvType::eLGCID_Equip;

void growPiece(const gdTable& tables, bsNetResCommonEquipment& piece, const Table::M_EquipRow& row, int lv) {
  const auto* by =
      growth(tables.LvEquipParam, &Table::M_LvEquipParamRow::lv_equip_type, row.lv_equip_type, lv);
  if (!by) return;
  grow(piece.btl_power, by->inc_btl_pow);
  grow(piece.charge_mop, by->inc_charge_mop);
  grow(piece.atk, by->inc_atk);
  grow(piece.def, by->inc_def);
#define GROW(value) grow(piece.value, by->value);
  EQUIPMENT_VALUES(GROW)
}

}  // namespace

// Null for a level beyond the curve, which is how levelOf notices its end.
const Table::M_LvRow* levelRow(const gdTable& tables, int lv_type, int lv) {
  for (const auto& row : tables.Lv)
    if (row.lv_type == lv_type && row.lv == lv) return &row;
  return nullptr;
}

// Climbs one level at a time and never goes below the lv passed in. Reaching total_exp exactly is
// enough: with 10 for level 2 and 20 for level 3, an exp of 10 gives 2 and 19 still gives 2. A
// level without a row ends the climb, even if later ones exist.
int levelOf(const gdTable& tables, int lv_type, std::uint64_t exp, int lv, int lv_max) {
  while (lv < lv_max) {
    const auto* next = levelRow(tables, lv_type, lv + 1);
    if (!next || exp < next->total_exp) break;
    ++lv;
  }
  return lv;
}

bsNetResCommonUnit newUnit(const gdTable& tables, std::uint16_t unit_id) {
  const auto& row = *tables.Unit.Item(unit_id);
  // The cap is copied into the unit, and addExp reads it from there and not from the row, so a
  // unit can have a cap of its own.
  bsNetResCommonUnit unit{.unit_id = unit_id, .lv = 1, .lv_max = row.lv_max};
  copyValues(unit, row);
  return unit;
}

bsNetResCommonSkillBlock newSkillBlock(const gdTable& tables, std::uint16_t skillblock_id) {
  const auto& row = *tables.SkillBlock.Item(skillblock_id);
  bsNetResCommonSkillBlock block{.skillblock_id = skillblock_id,
                                 .name = row.name,
                                 .name_kana = row.name_kana,
                                 .lv = 1,
                                 .lv_max = row.lv_max};
  renew(tables, block);
  return block;
}

bsNetResCommonInchip newInchip(const gdTable& tables, std::uint16_t inchip_id) {
  bsNetResCommonInchip chip{.inchip_id = inchip_id, .lv = 1};
  renew(tables, chip);
  return chip;
}

// Level, exp and name are kept, while power, turn and need_mop are rebuilt. The uses go back to
// the full limit, so calling this on a partly used block refills it.
void renew(const gdTable& tables, bsNetResCommonSkillBlock& block) {
  const auto* row = tables.SkillBlock.Item(block.skillblock_id);
  if (!row) return;
  renewSkill(tables, block, *row);
  block.use_cnt = row->limit_use_cnt;
}

void renew(const gdTable& tables, bsNetResCommonInchip& chip) {
  if (const auto* row = tables.Inchip.Item(chip.inchip_id)) renewSkill(tables, chip, *row);
}

bsNetResCommonEquipment newEquipment(const gdTable& tables, std::uint16_t equip_id, int lv) {
  bsNetResCommonEquipment piece{.equip_id = equip_id, .lv = static_cast<std::uint16_t>(lv)};
  renew(tables, piece);
  // Gives the piece the exp its level stands for. With 0, a piece made at level 10 would have to
  // earn the whole curve again before reaching 11.
  if (const auto* level = levelRow(tables, pieceCurve, lv)) piece.exp = level->total_exp;
  return piece;
}

// Overwrites the values with those of the row before growing them, so calling it twice gives the
// same piece. The level must be set beforehand, as newEquipment does.
void renew(const gdTable& tables, bsNetResCommonEquipment& piece) {
  const auto* row = tables.Equip.Item(piece.equip_id);
  if (!row) return;
  piece.btl_power = row->btl_power, piece.charge_mop = row->inc_charge_mop;
  piece.atk = row->atk, piece.def = row->def;
#define TAKE(value) piece.value = row->value;
  EQUIPMENT_VALUES(TAKE)
  for (int lv = 2; lv <= piece.lv; ++lv) growPiece(tables, piece, *row, lv);
}

bsNetResCommonAvatar newAvatar(const gdTable& tables, std::uint16_t avatar_qel_type_id) {
  const auto& row = *tables.AvatarQelType.Item(avatar_qel_type_id);
  bsNetResCommonAvatar avatar{.avatar_qel_type_id = avatar_qel_type_id,
                              .lv = 1,
                              .pt_basic = row.init_base_alc_pt,
                              .pt_qel = row.init_qel_alc_pt,
                              .btl_power = row.btl_power,
                              .am_no_single = 1,
                              .am_no_gvg = 1};
  copyValues(avatar, row);
  return avatar;
}

// Tops up basic points that the present tables grant but the avatar lacks. A new avatar is raised
// to the same level to see what it would own, then the price of the steps already bought is added
// up and compared. Points are never taken away, and its other values stay as they are.
void renew(const gdTable& tables, bsNetResCommonAvatar& avatar) {
  using Avatar = bsNetResCommonAvatar;
  const auto* type = tables.AvatarQelType.Item(avatar.avatar_qel_type_id);
  if (!type) return;
  // Begins at level 1 with exp 0, so gaining the level's total_exp brings it as far as the curve
  // and the cap allow.
  Avatar unspent = newAvatar(tables, avatar.avatar_qel_type_id);
  if (const auto* level = levelRow(tables, type->lv_type, avatar.lv))
    addExp(tables, unspent, level->total_exp);  // its own may open more levels by now
  // Each step is priced by itself: a value of 3 costs the prices of steps 3, 2 and 1 together.
  std::uint64_t spent = 0;
  for (const auto value : {&Avatar::inc_pow, &Avatar::inc_tou, &Avatar::inc_spd, &Avatar::inc_tec,
                           &Avatar::inc_sen, &Avatar::inc_men})
    for (int step = static_cast<int>(avatar.*value); step > 0; --step)
      spent += pointPrice(tables, type->base_alc_pt_type, step, Table::eM_AvatarQelTypePointType::eNormal);
  // With 30 granted, 12 spent and 10 left, the avatar gets 18; with 20 left it keeps them, as 30
  // isn't more than 32. The comparison also keeps the unsigned subtraction from going below zero.
  if (unspent.pt_basic > spent + avatar.pt_basic) avatar.pt_basic = unspent.pt_basic - spent;
}

// Lifts exp to the least its level needs and leaves a higher one alone. Unlike the renewals above,
// it doesn't rebuild the values.
void renew(const gdTable& tables, bsNetResCommonUnit& unit) {
  const auto* row = tables.Unit.Item(unit.unit_id);
  if (const auto* level = row ? levelRow(tables, row->lv_type, unit.lv) : nullptr)
    unit.exp = std::max(unit.exp, level->total_exp);
}

void addExp(const gdTable& tables, bsNetResCommonUnit& unit, std::uint64_t exp) {
  const auto& row = *tables.Unit.Item(unit.unit_id);
  addExp(tables, unit, row.lv_type, unit.lv_max, exp, [&](int lv) {
    if (const auto* by = growth(tables.LvParam, &Table::M_LvParamRow::lv_param_type, row.lv_param_type, lv))
      growValues(unit, *by);
  });
}

// The cap comes from the block itself, while chips, avatars and equipment take theirs from the
// master row.
void addExp(const gdTable& tables, bsNetResCommonSkillBlock& block, std::uint64_t exp) {
  const auto& row = *tables.SkillBlock.Item(block.skillblock_id);
  addExp(tables, block, row.lv_type, block.lv_max, exp, [&](int lv) { growSkill(tables, block, row, lv); });
}

void addExp(const gdTable& tables, bsNetResCommonInchip& chip, std::uint64_t exp) {
  const auto& row = *tables.Inchip.Item(chip.inchip_id);
  addExp(tables, chip, row.lv_type, row.lv_max, exp, [&](int lv) { growSkill(tables, chip, row, lv); });
}

void addExp(const gdTable& tables, bsNetResCommonAvatar& avatar, std::uint64_t exp) {
  const auto& row = *tables.AvatarQelType.Item(avatar.avatar_qel_type_id);
  addExp(tables, avatar, row.lv_type, row.lv_max, exp, [&](int lv) {
    const auto* by = growth(tables.LvParam, &Table::M_LvParamRow::lv_param_type, row.lv_param_type, lv);
    // The level still counts as gained; it just brings no values or points.
    if (!by) return;
    growValues(avatar, *by);
    avatar.btl_power += by->inc_btl_pow;
    avatar.pt_basic += by->pt_basic;
    avatar.pt_qel += by->pt_qel;
  });
}

void addExp(const gdTable& tables, bsNetResCommonEquipment& piece, std::uint64_t exp) {
  const auto& row = *tables.Equip.Item(piece.equip_id);
  addExp(tables, piece, pieceCurve, row.lv_max, exp, [&](int lv) { growPiece(tables, piece, row, lv); });
}

// Turns get_rate, in thousandths, into a chance that scales with affinity: a rate of 500 with
// friendly 50 of 200 gives 0.5 * 0.25 = 0.125. At or above the maximum the factor is 1, and since
// nothing is below a friendly_max of 0, that case never divides by it.
double inspire(const Table::M_AwakeGetSkillBlockRow& block, std::uint32_t friendly,
               std::uint32_t friendly_max) {
  const double affinity = friendly < friendly_max ? static_cast<double>(friendly) / friendly_max : 1;
  return block.get_rate / 1000.0 * affinity;
}

}  // namespace rules
