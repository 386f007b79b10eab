#pragma once
#include "protocol/common/OwnedRecords.h"
#include "tables/rows/M_Lv.h"

class gdTable;
namespace Table {
struct M_AwakeGetSkillBlockRow;
}

// What things are like when they are new, and how they grow. The server goes by it, and the client shows it
// beforehand: on a copy of the record, `addExp` tells what materials or a mission will bring.
namespace rules {

// Level 1 without a number, a place or a date of its own. The id has to be in its table.
bsNetResCommonUnit newUnit(const gdTable& tables, std::uint16_t unit_id);
bsNetResCommonSkillBlock newSkillBlock(const gdTable& tables, std::uint16_t skillblock_id);
bsNetResCommonInchip newInchip(const gdTable& tables, std::uint16_t inchip_id);
bsNetResCommonEquipment newEquipment(const gdTable& tables, std::uint16_t equip_id, int lv = 1);
bsNetResCommonAvatar newAvatar(const gdTable& tables, std::uint16_t avatar_qel_type_id);

// Levels follow from the experience, up to the highest that the thing can have now; each brings its values.
void addExp(const gdTable& tables, bsNetResCommonUnit& unit, std::uint64_t exp);
void addExp(const gdTable& tables, bsNetResCommonSkillBlock& block, std::uint64_t exp);
void addExp(const gdTable& tables, bsNetResCommonInchip& chip, std::uint64_t exp);
void addExp(const gdTable& tables, bsNetResCommonAvatar& avatar, std::uint64_t exp);
void addExp(const gdTable& tables, bsNetResCommonEquipment& piece, std::uint64_t exp);

// Gives a block, a chip or a piece of equipment the values that the tables have for its level by now; the
// rest stays as it is, and so does one that they don't know.
void renew(const gdTable& tables, bsNetResCommonSkillBlock& block);
void renew(const gdTable& tables, bsNetResCommonInchip& chip);
void renew(const gdTable& tables, bsNetResCommonEquipment& piece);
// Gives an avatar the points back that its stats would cost less by now.
void renew(const gdTable& tables, bsNetResCommonAvatar& avatar);
// Lifts a companion's experience to what its level costs by now.
void renew(const gdTable& tables, bsNetResCommonUnit& unit);

// One of an avatar's stats or Qel levels, bought with its points. Its battle power rises with it.
inline void addStep(bsNetResCommonAvatar& avatar, std::uint32_t bsNetResCommonAvatar::*value) {
  ++(avatar.*value);
  ++avatar.btl_power;
}

// The chance, from 0 to 1, that a cleared mission makes a companion teach this block: it grows with affinity.
double inspire(const Table::M_AwakeGetSkillBlockRow& block, std::uint32_t friendly,
               std::uint32_t friendly_max);

// The row of a curve (eID_LvType) for a level; null beyond its end.
const Table::M_LvRow* levelRow(const gdTable& tables, int lv_type, int lv);
// The level that so much experience leads to, from one that is reached and not beyond the highest.
int levelOf(const gdTable& tables, int lv_type, std::uint64_t exp, int lv, int lv_max);

}  // namespace rules
