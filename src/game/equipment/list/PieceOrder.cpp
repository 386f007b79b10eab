/*
 * Filters and sorts a list of pieces by the player's settings. Arrange first drops pieces without
 * a master row or outside the filters, then sorts the rest by a tuple of key, kind and rarity.
 * That order matters, since the sort dereferences the master row unchecked. Filters are bit masks,
 * tested against flags computed from the master rows.
 */
#include <climits>

#include "game/equipment/detail/PieceValues.h"
#include "game/equipment/list/UIEquipmentSortDialog.h"
#include "tables/gdTable.h"
#include "tables/ids/Values.h"
#include "tables/rows/M_WeaponMotion.h"

namespace {

using PieceSort = UIEquipmentSortDialog;
using PieceRow = Table::M_EquipRow;

// The remainder keeps the shift defined: a rarity of 0 arrives as -1, wraps to 4294967295 and
// lands on bit 31.
constexpr std::uint32_t pieceFlag(unsigned bit) { return 1u << bit % 32; }
bool maskAdmits(std::uint32_t mask, std::uint32_t flags) { return mask == 0 || (mask & flags) != 0; }
bool isWeaponRow(const PieceRow& row) { return row.type == Table::eM_EquipEquipType::eWeapon; }

// Counts positive levels alone. A piece with just a -1 in one of them is filed under NON.
std::uint32_t raisedQelOf(const PieceRow& row) {
  const auto raised = [](int levels, PieceSort::eQel kind) { return levels > 0 ? pieceFlag(kind) : 0; };
  const std::uint32_t kinds =
      raised(row.inc_qel_enha_lv, PieceSort::ENHA) | raised(row.inc_qel_emit_lv, PieceSort::EMIT) |
      raised(row.inc_qel_trans_lv, PieceSort::TARNS) | raised(row.inc_qel_mani_lv, PieceSort::MANI) |
      raised(row.inc_qel_conj_lv, PieceSort::CONJ) | raised(row.inc_qel_spec_lv, PieceSort::SPEC);
  return kinds ? kinds : pieceFlag(PieceSort::NON);
}

// A list only goes by the groups that its dialog shows.
bool passesPieceFilter(const PieceSort::SortValues& values, PieceSort::eSortType type, const PieceRow& row) {
  const auto* motion = gdTable::Instance()->WeaponMotion.Item(row.weapon_motion_id);
  // A weapon without a motion row is dropped whatever the filters, since its weapon type is read
  // from that row below.
  if (isWeaponRow(row) && !motion) return false;
  if (!maskAdmits(values._rare, pieceFlag(row.rarity - 1)) ||
      !maskAdmits(values._speccial,
                  pieceFlag(PieceValues::HasSpecialPower(row) ? PieceSort::SKILL : PieceSort::NONE)))
    return false;

  const std::uint32_t weapon = isWeaponRow(row) ? pieceFlag(motion->weapon_type) : 0;
  const std::uint32_t protector = isWeaponRow(row) ? 0 : pieceFlag(row.type - 1);
  // The kind itself isn't checked: with empty masks, WEAPON lets a hat through, so the caller must
  // pass in the right pieces.
  switch (type) {
    case PieceSort::WEAPON:
      return maskAdmits(values._attribute, pieceFlag(row.atk_attr)) && maskAdmits(values._weapon, weapon);
    case PieceSort::ACCE:
      return maskAdmits(values._qel, raisedQelOf(row));
    case PieceSort::AURA:
    case PieceSort::OTHERS:
      return true;
    // With just a weapon bit set, a hat fails, because its weapon flag is 0 and the protector mask
    // is empty.
    default:  // the kinds of weapons and of what is worn are one group
      return !(values._weapon | values._protect) || (values._weapon & weapon) ||
             (values._protect & protector);
  }
}

// What decides among pieces that are equal in the key. The kinds run the same way in both directions.
enum class KindOrder { None, WeaponsFirst, WeaponsLast };
struct PieceKey {
  std::int64_t (*of)(const gdEquipment& piece);
  KindOrder kinds = KindOrder::None;
  bool thenRarity = false;
};
template <auto field>
std::int64_t pieceField(const gdEquipment& piece) {
  // Signed, so that negating it reverses the order even for unsigned fields.
  return static_cast<std::int64_t>(piece.*field);
}
std::int64_t pieceRarity(const gdEquipment& piece) { return piece.Master()->rarity; }

constexpr PieceKey pieceKeys[] = {{pieceField<&gdEquipment::equip_no>},  // by eSortMode
                                  {pieceField<&gdEquipment::is_favorite>},
                                  {pieceRarity, KindOrder::WeaponsFirst},
                                  {pieceField<&gdEquipment::lv>},
                                  {pieceField<&gdEquipment::btl_power>, KindOrder::WeaponsFirst, true},
                                  {pieceField<&gdEquipment::atk>, KindOrder::WeaponsLast, true},
                                  {pieceField<&gdEquipment::def>, KindOrder::WeaponsLast, true}};

// Compared after the key and before the rarity. With WeaponsLast a hat of type 1 gives (1, 0) and
// a sword (INT_MAX, its motion id); with None they tie.
std::pair<int, int> placeOfKind(const PieceRow& row, KindOrder order) {
  if (order == KindOrder::None) return {};
  if (!isWeaponRow(row)) return {row.type, 0};
  return {order == KindOrder::WeaponsFirst ? 0 : INT_MAX, row.weapon_motion_id};
}

}  // namespace

bool UIEquipmentSortDialog::IsFilter(const SortValues& values) {
  return values._weapon | values._protect | values._rare | values._speccial | values._attribute | values._qel;
}

void UIEquipmentSortDialog::Arrange(const SortValues& values, eSortType type,
                                    std::vector<gdEquipment>& pieces) {
  std::erase_if(pieces, [&](const gdEquipment& piece) {
    return !piece.Master() || !passesPieceFilter(values, type, *piece.Master());
  });
  const PieceKey& key = pieceKeys[values._sort_mode];
  const int sign = values._sort_base_mode == AS ? 1 : -1;
  // Descending negates key and rarity, so level 4 becomes -4 and precedes -1. Full ties keep their
  // incoming order in both directions.
  std::ranges::stable_sort(pieces, {}, [&](const gdEquipment& piece) {
    return std::tuple(sign * key.of(piece), placeOfKind(*piece.Master(), key.kinds),
                      key.thenRarity ? sign * pieceRarity(piece) : 0);
  });
}
