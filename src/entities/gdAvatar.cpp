/*
 * Builds an avatar from its record in a reply and works out its values for battle and display. The
 * avatar stores only the numbers of its equipment; pieces() looks them up in the belongings it
 * shares, each time it is asked. strengthening() gathers the pieces whose values count, and the
 * sums for status, Qel, attack, defence and power run over it. Skills and battle power also take a
 * board, which may be null.
 */
#include "entities/gdAvatar.h"

#include "entities/LevelProgress.h"
#include "tables/gdTable.h"
#include "tables/ids/eStringTable.h"

namespace {

// The places are pointers to members of the record. A null one means that the record has no such
// field, and the number there stays 0.
gdAvatar::Set setOf(const bsNetResCommonAvatar& record, const bsNetResCommonAvatar::Piece (&places)[5]) {
  gdAvatar::Set set{};
  for (int i = 0; i < gdEquipIndex::MAX; ++i)
    if (places[i]) set[i] = record.*places[i];
  return set;
}

}  // namespace

gdAvatar::gdAvatar(const bsNetResCommonAvatar& r, std::shared_ptr<const gdBelongings> of)
    : avatar_no(r.avatar_no),
      avatar_qel_type_id(r.avatar_qel_type_id),
      avatar_config{r.name, r.voice, r.body, r.face, r.hair, r.hair_color, r.eyes_color},
      lv(r.lv),
      exp(r.exp),
      equipment_id(setOf(r, r.equip)),
      sub_equipment_id(setOf(r, r.sub_equip)),
      appearance_equipment_id(setOf(r, r.etc_equip)),
      pt_basic(r.pt_basic),
      pt_qel(r.pt_qel),
      basic_status(BasicStatus::of(r)),
      inc_basic_status{0,
                       0,
                       int(r.inc_pow),
                       int(r.inc_tou),
                       int(r.inc_spd),
                       int(r.inc_tec),
                       int(r.inc_sen),
                       int(r.inc_men)},
      inc_qel_status_lv(QelStatus::ofIncrements(r)),
      btl_power(r.btl_power),
      am_no_single(r.am_no_single),
      am_no_gvg(r.am_no_gvg),
      belongings(std::move(of)) {}

// The result keeps the order of the places, with null where a number finds nothing. The pointers
// lead into the belongings and are good only as long as the pieces stay there.
gdAvatar::Pieces gdAvatar::pieces(const Set& numbers) const {
  Pieces found{};
  for (int i = 0; i < gdEquipIndex::MAX; ++i) found[i] = things().Equipment.Equipment.find(numbers[i]);
  return found;
}

// Main and sub equipment count; the appearance set is left out, as it only changes the look.
std::vector<const gdEquipment*> gdAvatar::strengthening() const {
  std::vector<const gdEquipment*> all;
  for (const Set* set : {&equipment_id, &sub_equipment_id})
    for (const gdEquipment* piece : pieces(*set))
      if (piece) all.push_back(piece);
  return all;
}

const gdBelongings& gdAvatar::things() const {
  // One empty set serves all avatars without belongings, so callers get a valid reference and
  // their lookups find nothing.
  static const gdBelongings none;
  return belongings ? *belongings : none;
}

BasicStatus gdAvatar::getAdjusted() const {
  BasicStatus sum = basic_status;
  sum += inc_basic_status;
  for (const gdEquipment* piece : strengthening()) sum += piece->inc_basic_status();
  return sum;
}

QelStatus gdAvatar::getAdjusted_Qel() const {
  QelStatus sum = inc_qel_status_lv;
  for (const gdEquipment* piece : strengthening()) sum += piece->inc_qel_level();
  return sum;
}

std::uint32_t gdAvatar::getAtk() const {
  std::uint32_t sum = 0;
  for (const gdEquipment* piece : strengthening()) sum += piece->atk;
  return sum;
}

std::uint32_t gdAvatar::getDef() const {
  std::uint32_t sum = 0;
  for (const gdEquipment* piece : strengthening()) sum += piece->def;
  return sum;
}

// The turn is in hundredths and cut: a weapon of 250 gives 2. Row 1 steps in both when no weapon
// is worn and when the weapon has no row.
std::uint32_t gdAvatar::getTurn() const {
  const gdEquipment* weapon = equipment()[gdEquipIndex::eWeapon];
  const Table::M_EquipRow* row = weapon ? weapon->Master() : nullptr;
  if (!row) row = gdTable::Instance()->Equip.Item(1);  // bare hands
  return column(row, &Table::M_EquipRow::turn) / 100;
}

// Only the two weapons are asked, not the other pieces.
std::uint32_t gdAvatar::getAdjusted_charge_mop() const {
  const gdEquipment *main = equipment()[gdEquipIndex::eWeapon], *sub = sub_equipment()[gdEquipIndex::eWeapon];
  return column(main, &gdEquipment::charge_mop) + column(sub, &gdEquipment::charge_mop);
}

int gdAvatar::getAdjusted_AtkAttr() const {
  const gdEquipment* weapon = equipment()[gdEquipIndex::eWeapon];
  return weapon ? column(weapon->Master(), &Table::M_EquipRow::atk_attr) : 0;
}

// Without a board the power is that of the avatar and its pieces. With one, active and passive
// blocks are added, and those that the avatar can't use count 0.
int gdAvatar::getAdjusted_battle_power(const gdAuraMemory* memory) const {
  std::uint32_t sum = btl_power;
  for (const gdEquipment* piece : strengthening()) sum += piece->btl_power;
  if (memory)
    sum += memory->getActiveSkillBlock_battle_power(*this) + memory->getPassiveSkillBlock_battle_power(*this);
  return static_cast<int>(sum);
}

std::string gdAvatarSkillSet::description() const {
  // A skill comes from a piece of equipment or from a block, and the piece goes first if it is
  // set.
  if (equip) return column(equip->Master(), &Table::M_EquipRow::skill_description);
  return block ? column(block->Master(), &Table::M_SkillBlockRow::description) : "";
}

// Blocks come before equipment, and each kind is ordered by its skill set id. That id is kept
// beside the skill only for sorting. A block must be owned and passive; a piece must have a row
// with a skill set and not be a weapon.
std::vector<gdAvatarSkillSet> gdAvatar::getPassiveSkillList(const gdAuraMemory* memory) const {
  std::vector<std::pair<std::uint32_t, gdAvatarSkillSet>> blocks, pieces;
  if (memory)
    for (const auto& position : memory->contents)
      if (const gdSkillBlock* block = position.skillblock(things()); block && position.isPassiveBlock())
        blocks.push_back({position.getSkillSetID(), {block, nullptr}});
  for (const gdEquipment* piece : equipment())
    if (const auto* row = piece ? piece->Master() : nullptr;
        row && row->type != Table::eM_EquipEquipType::eWeapon && row->skillset_id)
      pieces.push_back({row->skillset_id, {nullptr, piece}});

  std::vector<gdAvatarSkillSet> all;
  for (auto* kind : {&blocks, &pieces}) {
    // The sort is stable, so skills with the same id keep the order of the board or of the places.
    std::stable_sort(kind->begin(), kind->end(), [](auto& a, auto& b) { return a.first < b.first; });
    for (const auto& [skillset_id, skill] : *kind) all.push_back(skill);
  }
  return all;
}

float gdAvatar::ExpPercentage(std::uint32_t add) const {
  // The sum is formed in 64 bits, so a large addition can't wrap round.
  return levelProgress(Table::eID_LvType::eLGCID_Avatar, lv, std::uint64_t{exp} + add);
}

bsNetResCommonAvatarIcon iconOf(const gdAvatar* avatar) {
  if (!avatar) return {};
  const auto worn = avatar->equipment(), shown = avatar->appearance_equipment();
  // What is shown hides what is worn. An id of 0 means that nothing is shown there, and the worn
  // piece is used instead.
  auto kind = [&](int place) {
    const std::uint16_t equip_id = column(shown[place], &gdEquipment::equip_id);
    return equip_id ? equip_id : column(worn[place], &gdEquipment::equip_id);
  };
  const AvatarConfig& look = avatar->avatar_config;
  return {look.body_type,           look.face_id,       look.hair_id,
          look.hair_color_id,       look.eyes_color_id, kind(gdEquipIndex::eHead),
          kind(gdEquipIndex::eBody)};
}

const std::string& gdQelType::GetAvatarQelTypeName(int id) {
  using Ids = Table::eStringTable;
  using Types = Table::eID_QelType;
  // This must come before the range check, which would otherwise decide what name an unknown type
  // gets.
  if (id == Types::Unknown) return gdTable::GetString(Ids::QEL_UNKNOWN);
  if (id < Types::Enhancer_Pure || id > Types::Specialist_Co) return gdTable::GetString(Ids::QEL_NON);
  // The names must have consecutive ids in the order of the types. The fifth type is 4 after the
  // first, and 4 / 3 = 1 picks the second name.
  return gdTable::GetString(Ids::QEL_ENHANCE + (id - Types::Enhancer_Pure) / 3);  // three of each kind
}
