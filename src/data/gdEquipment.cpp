/*
 * Looks up the master rows behind a piece of equipment and works out its values at a given level.
 * AtLevel starts from the master's values and adds one step for each level above the first, taken
 * from the band of levels that holds it.
 */
#include "data/gdEquipment.h"

#include "tables/M_LvEquipParam.h"
#include "tables/gdTable.h"

const Table::M_EquipRow* gdEquipment::Master() const { return gdTable::Instance()->Equip.Item(equip_id); }

const Table::M_EquipResSetRow* gdEquipment::ResourseSet() const {
  return gdTable::Instance()->EquipResSet.Item(column(Master(), &Table::M_EquipRow::avatar_res));
}

// An id of 0 means no skill set, so it matches no row, not even one whose own id is 0.
const Table::M_SkillSetRow* gdEquipment::SkillSet() const {
  const auto skillset_id = column(Master(), &Table::M_EquipRow::skillset_id);
  for (const auto& row : gdTable::Instance()->SkillSet)
    if (skillset_id && row.skillset_id == skillset_id) return &row;
  return nullptr;
}

namespace {

const Table::M_LvEquipParamRow* growth(std::uint8_t lv_equip_type, int lv) {
  // Both ends of a band belong to it. If bands overlap, the first row wins.
  for (const auto& row : gdTable::Instance()->LvEquipParam)
    if (row.lv_equip_type == lv_equip_type && row.lv_lower <= lv && lv <= row.lv_upper) return &row;
  return nullptr;
}

// A value that the piece doesn't have to begin with never grows.
void grow(auto& value, std::uint32_t step) {
  if (value > 0) value += step;
}

}  // namespace

// clang-format off
#define INCREMENTS(each) \
  each(inc_hp) each(inc_mop) each(inc_pow) each(inc_tou) each(inc_spd) each(inc_tec) each(inc_sen) each(inc_men) \
  each(inc_qel_enha_lv) each(inc_qel_trans_lv) each(inc_qel_emit_lv) each(inc_qel_conj_lv) each(inc_qel_mani_lv) \
  each(inc_qel_spec_lv)
// Both macros rely on the local names piece, master and step in AtLevel.
#define TAKE(name) piece.name = master->name;
#define GROW(name) grow(piece.name, step->name);
// clang-format on

gdEquipment gdEquipment::AtLevel(std::uint16_t equip_id, int lv) {
  gdEquipment piece;
  piece.equip_id = equip_id;
  piece.lv = static_cast<std::uint16_t>(lv);
  const auto* master = piece.Master();
  // An unknown id gives a piece with just its id and level set.
  if (!master) return piece;

  TAKE(btl_power) TAKE(atk) TAKE(def) INCREMENTS(TAKE) piece.charge_mop = master->inc_charge_mop;
  // Level 1 has the master's values. With atk 10 and a step of 2 in the band, level 3 passes
  // through i = 2 and 3 and gives 14.
  for (int i = 2; i <= lv; ++i) {
    const auto* step = growth(master->lv_equip_type, i);
    // A level outside the bands adds nothing, but later levels still count.
    if (!step) continue;
    grow(piece.btl_power, step->inc_btl_pow);
    grow(piece.charge_mop, step->inc_charge_mop);
    grow(piece.atk, step->inc_atk);
    grow(piece.def, step->inc_def);
    INCREMENTS(GROW)
  }
  return piece;
}

const gdEquipment* gdUserDataEquipment::GetEquipment(std::uint64_t equip_no) const {
  // 0 stands for an empty place and skips the lookup with its message.
  return equip_no ? lookUp(Equipment, equip_no, "装備key不正") : nullptr;
}
