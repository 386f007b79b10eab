#pragma once
#include <array>

#include "tables/ids/Values.h"
#include "tables/rows/M_Code.h"

// What a plan asks for, beside one copy of itself and its cost.
//
//   for (const rules::Material& material : rules::materialsOf(plan))
//     if (material.isItem()) take(material.id, material.num);
namespace rules {

struct Material {
  std::uint8_t type = 0;  // eM_CodeMateType
  std::uint16_t id = 0, num = 0;

  bool isItem() const { return type == Table::eM_CodeMateType::Item; }
  bool isPiece() const { return type == Table::eM_CodeMateType::Equip; }  // always one, whatever `num` says
};

inline std::array<Material, 6> materialsOf(const Table::M_CodeRow& plan) {
  return {{{plan.mate_type1, plan.mate_id1, plan.mate_num1},
           {plan.mate_type2, plan.mate_id2, plan.mate_num2},
           {plan.mate_type3, plan.mate_id3, plan.mate_num3},
           {plan.mate_type4, plan.mate_id4, plan.mate_num4},
           {plan.mate_type5, plan.mate_id5, plan.mate_num5},
           {plan.mate_type6, plan.mate_id6, plan.mate_num6}}};
}

}  // namespace rules
