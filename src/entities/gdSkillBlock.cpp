/*
 * Works out what a skill block is worth with its chips, which slots it has and whether an avatar
 * can use it. The block stores just chip numbers, so the methods that count chips need the
 * belongings in which to find them; a number not held there adds nothing. Kinds, needs and texts
 * come from the block's table row, and a missing row reads as zeros and empty text.
 */
#include "entities/gdSkillBlock.h"

#include "entities/LevelProgress.h"
#include "entities/gdAvatar.h"
#include "tables/gdTable.h"
#include "tables/ids/eStringTable.h"

namespace {

using Row = Table::M_SkillBlockRow;

// Pointers to the two columns of one slot, so that ten separately named columns can be read in a
// loop.
struct SlotColumns {
  std::uint8_t Row::*type, Row::*release;
};
// The order matters: index i here must be the same slot as index i of the block's own slot fields.
constexpr SlotColumns slots[] = {{&Row::slot1, &Row::slot1_release}, {&Row::slot2, &Row::slot2_release},
                                 {&Row::slot3, &Row::slot3_release}, {&Row::slot4, &Row::slot4_release},
                                 {&Row::slot5, &Row::slot5_release}, {&Row::slot6, &Row::slot6_release},
                                 {&Row::slot7, &Row::slot7_release}, {&Row::slot8, &Row::slot8_release},
                                 {&Row::slot9, &Row::slot9_release}, {&Row::slot10, &Row::slot10_release}};

// Of the chips in the block.
std::int64_t sumOf(const gdSkillBlock& block, const gdBelongings& of, auto value) {
  // Signed and wide, since chips may also lower a value.
  std::int64_t sum = 0;
  for (const std::uint64_t number : block.chips())
    if (const gdInchip* chip = of.Inchip.QelInchip.find(number)) sum += chip->*value;
  return sum;
}

}  // namespace

const gdInchip* gdSkillBlockInchipSlot::Inchip(const gdBelongings& of) const {
  return of.Inchip.QelInchip.find(inchip_no);
}

const Row* gdSkillBlock::Master() const { return gdTable::Instance()->SkillBlock.Item(skillblock_id); }

const Table::M_SkillBlockShapeRow* gdSkillBlock::Shape() const {
  return gdTable::Instance()->SkillBlockShape.Item(column(Master(), &Row::skill_block_shape_id));
}

std::array<std::uint64_t, 10> gdSkillBlock::chips() const {
  std::array<std::uint64_t, 10> numbers;
  for (int i = 0; i < 10; ++i) numbers[i] = this->*slot[i];
  return numbers;
}

std::array<gdSkillBlockInchipSlot, 10> gdSkillBlock::Inchips(const gdBelongings& of) const {
  const Row* master = Master();
  std::array<gdSkillBlockInchipSlot, 10> all;
  // A chip that is no longer held is shown as 0, so the slot reads as unused even if the block
  // still carries the number.
  for (int i = 0; i < 10; ++i)
    all[i] = {skillblock_id,
              i,
              column(master, slots[i].type),
              column(master, slots[i].release),
              awake_cnt,
              of.Inchip.QelInchip.contains(this->*slot[i]) ? this->*slot[i] : 0};
  return all;
}

std::int64_t gdSkillBlock::Power(const gdBelongings& of) const {
  return btl_power + sumOf(*this, of, &gdInchip::btl_power);
}
std::int64_t gdSkillBlock::Turn(const gdBelongings& of) const {
  // Chips can't push it below 0: a turn of 100 with chips of -150 gives 0.
  return std::max<std::int64_t>(0, turn + sumOf(*this, of, &gdInchip::turn));
}
std::int64_t gdSkillBlock::NeedMop(const gdBelongings& of) const {
  return need_mop + sumOf(*this, of, &gdInchip::need_mop);
}

std::string gdSkillBlock::Description(const gdBelongings& of) const {
  std::string text = column(Master(), &Row::description), chipTexts;
  for (const std::uint64_t number : chips())
    if (const gdInchip* chip = of.Inchip.QelInchip.find(number))
      chipTexts += "\n" + column(chip->Master(), &Table::M_InchipRow::description);
  // The heading appears once a held chip is found, even if that chip's description is empty,
  // because its line break already counts as text.
  return chipTexts.empty() ? text : text + "\n＜インチップ＞" + chipTexts;
}

float gdSkillBlock::ExpPercentage(std::uint32_t add) const {
  // Checked first, so a full block shows 1 whatever its exp.
  if (lv >= lv_max) return 1;  // the curves go on beyond it
  return levelProgress(column(Master(), &Row::lv_type), lv, std::uint64_t{exp} + add);
}

bool gdSkillBlock::IsEnable(const gdAvatar& avatar) const { return IsEnable(avatar, Master()); }

// Takes the row from the caller, for one that reads other tables than the client's. The levels
// include what the equipment adds, so changing a piece can switch a block on or off.
bool gdSkillBlock::IsEnable(const gdAvatar& avatar, const Row* master) {
  if (!master) return false;
  const QelStatus qel = avatar.getAdjusted_Qel();
  // The sign is tested before the cast, as -1 would become 4294967295 and meet any need. A
  // negative level thus fails even a need of 0.
  auto reaches = [](std::int32_t level, std::uint32_t needed) {
    return level >= 0 && std::uint32_t(level) >= needed;
  };
  return reaches(qel.Enhance, master->qel_enha_need_lv) &&
         reaches(qel.Transmute, master->qel_trans_need_lv) && reaches(qel.Emit, master->qel_emit_need_lv) &&
         reaches(qel.Conjure, master->qel_conj_need_lv) &&
         reaches(qel.Manipulate, master->qel_mani_need_lv) && reaches(qel.Special, master->qel_spec_need_lv);
}

int gdSkillBlock::TargetPoint(int rarity) {
  static constexpr int points[] = {0, 10, 20, 30, 50, 60, 80, 100};
  // Rarities outside the table take its nearest end: -1 gives 0 and 9 gives 100.
  return points[std::clamp(rarity, 0, 7)];
}

Color gdSkillBlock::CommandTypeColor(int cmd_type) {
  switch (cmd_type) {
    case Table::eID_CommandType::eSkillAttack:
      return Color::bytes(238, 89, 89);
    case Table::eID_CommandType::eSkillRecover:
      return Color::bytes(60, 183, 77);
    case Table::eID_CommandType::eSkillSupport:
      return Color::bytes(228, 188, 0);
    case Table::eID_CommandType::eSkillCommand:
      return Color::bytes(69, 139, 255);
    case Table::eID_CommandType::eSkillSpecial:
      return Color::bytes(201, 104, 221);
    default:
      return {};
  }
}

const std::string& gdSkillBlock::CommandTypeString(int cmd_type) {
  using Ids = Table::eStringTable;
  // The range test and the sum below rely on consecutive ids, for the commands as well as for
  // their strings: eSkillAttack gives SKILLBLOCK_COMMAND_ATTACK itself, and the next command the
  // string after it. Types outside the range get the passive string.
  const bool active =
      cmd_type >= Table::eID_CommandType::eSkillAttack && cmd_type <= Table::eID_CommandType::eSkillSpecial;
  return gdTable::GetString(active ? Ids::SKILLBLOCK_COMMAND_ATTACK + cmd_type -
                                         Table::eID_CommandType::eSkillAttack
                                   : Ids::SKILLBLOCK_COMMAND_PASSIVE);
}
