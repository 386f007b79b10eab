#pragma once
#include <array>
#include <span>
#include <string_view>

#include "engine/ui/Label.h"
#include "entities/gdEquipment.h"

// The values of a piece, page by page in the order in which screens show them.
//
//   for (const auto value : PieceValues::Basic) nextLabel()->setText(std::to_string(value(piece)));
namespace PieceValues {

using Value = std::int64_t (*)(const gdEquipment& piece);
using Page = std::span<const Value>;

template <auto field>
constexpr Value of = [](const gdEquipment& piece) -> std::int64_t { return piece.*field; };

// Skill set 1 is the plain attack.
inline bool HasSpecialPower(const Table::M_EquipRow& row) { return row.skillset_id > 1; }

bool IsWeapon(const gdEquipment& piece);
inline std::int64_t AtkOrDef(const gdEquipment& piece) { return IsWeapon(piece) ? piece.atk : piece.def; }
std::string AtkOrDefCaption(const gdEquipment& piece);

using P = gdEquipment;
inline constexpr std::array Status{of<&P::btl_power>, of<&P::inc_hp>, of<&P::charge_mop>, &AtkOrDef,
                                   of<&P::inc_mop>};
inline constexpr std::array Basic{of<&P::inc_pow>, of<&P::inc_tou>, of<&P::inc_spd>,
                                  of<&P::inc_tec>, of<&P::inc_sen>, of<&P::inc_men>};
inline constexpr std::array Qel{of<&P::inc_qel_enha_lv>, of<&P::inc_qel_trans_lv>, of<&P::inc_qel_emit_lv>,
                                of<&P::inc_qel_conj_lv>, of<&P::inc_qel_mani_lv>,  of<&P::inc_qel_spec_lv>};

// The six of Basic or Qel on a page of UI/piece_six.
void ShowSix(Ref<SceneObject> page, Page values, const gdEquipment& piece);

}  // namespace PieceValues
