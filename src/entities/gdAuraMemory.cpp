/*
 * Keeps the boards of the avatars and answers questions about the blocks on them. A position holds
 * little more than a block's id: what is the same for everyone comes from the SkillBlock table,
 * and what a player has made of the block comes from the belongings passed in. The boards are
 * refilled from the avatars of a reply, and their blocks' powers are summed for an avatar by kind.
 */
#include "entities/gdAuraMemory.h"

#include "entities/gdAvatar.h"
#include "tables/gdTable.h"

using Row = Table::M_SkillBlockRow;
using Type = Table::eM_SkillBlockBlockType;

const Row* gdSkillBlockPosition::getSkillBlockParam() const {
  return gdTable::Instance()->SkillBlock.Item(skillblock_id);
}
bool gdSkillBlockPosition::isActiveBlock() const {
  return column(getSkillBlockParam(), &Row::type) == Type::eBlockType_Active;
}
bool gdSkillBlockPosition::isPassiveBlock() const {
  return column(getSkillBlockParam(), &Row::type) == Type::eBlockType_Passive;
}
std::uint32_t gdSkillBlockPosition::getSkillSetID() const {
  return column(getSkillBlockParam(), &Row::skillset_id);
}

// Null if these belongings lack the block; the callers below allow for that.
const gdSkillBlock* gdSkillBlockPosition::skillblock(const gdBelongings& of) const {
  return of.SkillBlock.SkillBlockList().find(skillblock_id);
}
std::string gdSkillBlockPosition::getName(const gdBelongings& of) const {
  return column(skillblock(of), &gdSkillBlock::name);
}
std::string gdSkillBlockPosition::getNameKana(const gdBelongings& of) const {
  return column(skillblock(of), &gdSkillBlock::name_kana);
}
int gdSkillBlockPosition::getAdjusted_Turn(const gdBelongings& of) const {
  const gdSkillBlock* block = skillblock(of);
  // Turns are kept in hundredths and cut to whole ones: 310 gives 3.
  return block ? static_cast<int>(block->Turn(of) / 100) : 0;
}
int gdSkillBlockPosition::getAdjusted_NeedMop(const gdBelongings& of) const {
  const gdSkillBlock* block = skillblock(of);
  return block ? static_cast<int>(block->NeedMop(of)) : 0;
}
int gdSkillBlockPosition::getUseCount(const gdBelongings& of) const {
  return column(skillblock(of), &gdSkillBlock::use_cnt);
}

const gdInchip* gdSkillBlockPosition::chip(int slot, const gdBelongings& of) const {
  const gdSkillBlock* block = skillblock(of);
  // The slot counts from 0 and isn't checked here, so it must be a valid index into chips().
  return block ? of.Inchip.QelInchip.find(block->chips()[slot]) : nullptr;
}
int gdSkillBlockPosition::getInChipID(int slot, const gdBelongings& of) const {
  const gdInchip* inchip = chip(slot, of);
  return inchip ? inchip->inchip_id : -1;
}

// Both the block and its power are looked up in the avatar's own things, so a board of someone
// else is valued by what they own.
int gdSkillBlockPosition::getAdjusted_BattlePower(const gdAvatar& avatar) const {
  const gdSkillBlock* block = skillblock(avatar.things());
  return block && block->IsEnable(avatar) ? static_cast<int>(block->Power(avatar.things())) : 0;
}

void gdAuraMemory::AddSkillBlock(std::uint16_t skillblock_id, std::uint8_t pos_x, std::uint8_t pos_y) {
  // Removing comes first so that a block never lies on the board twice. A block that is put down
  // again also moves to the end of the order.
  RemoveSkillBlock(skillblock_id);
  contents.push_back({skillblock_id, pos_x, pos_y});
}

void gdAuraMemory::RemoveSkillBlock(std::uint16_t skillblock_id) {
  std::erase_if(contents, [&](const gdSkillBlockPosition& position) {
    return position.skillblock_id == skillblock_id;
  });
}

// Blocks that the avatar lacks or can't use add 0 to the sum.
int gdAuraMemory::getActiveSkillBlock_battle_power(const gdAvatar& avatar) const {
  int sum = 0;
  for (const auto& position : contents)
    if (position.isActiveBlock()) sum += position.getAdjusted_BattlePower(avatar);
  return sum;
}
int gdAuraMemory::getPassiveSkillBlock_battle_power(const gdAvatar& avatar) const {
  int sum = 0;
  for (const auto& position : contents)
    if (position.isPassiveBlock()) sum += position.getAdjusted_BattlePower(avatar);
  return sum;
}

gdUserDataAuraMemory::gdUserDataAuraMemory() {
  // Avatars and boards are numbered from 1, while the array counts from 0.
  for (int avatar = 0; avatar < 3; ++avatar)
    for (int am = 0; am < 3; ++am) memories_[avatar][am] = {avatar + 1, am + 1, {}};
}

const gdAuraMemory* gdUserDataAuraMemory::Find(int avatar_no, int am_no) const {
  const bool there = 1 <= avatar_no && avatar_no <= 3 && 1 <= am_no && am_no <= 3;
  return there ? &memories_[avatar_no - 1][am_no - 1] : nullptr;
}

// The three boards are emptied before any block is placed, so blocks that the reply no longer
// names are gone, and an avatar without positions ends with empty boards. Positions with a board
// number outside 1 to 3 are skipped.
void gdUserDataAuraMemory::update(const bsNetResCommonAvatar& avatar) {
  for (int am = 1; am <= 3; ++am)
    if (gdAuraMemory* memory = find(avatar.avatar_no, am)) memory->contents.clear();
  for (const auto& p : avatar.u_skillblock_position)
    if (gdAuraMemory* memory = find(avatar.avatar_no, p.am_no))
      memory->AddSkillBlock(p.skillblock_id, p.pos_x, p.pos_y);
}

void gdUserDataAuraMemory::Update(const OptionalList<bsNetResCommonAvatar>& avatars) {
  // A reply without the list changes nothing; avatars that a list doesn't name keep their boards.
  if (!avatars) return;
  for (const auto& avatar : *avatars) update(avatar);
}
