#pragma once
#include "entities/gdSkillBlock.h"
#include "protocol/Reply.h"

// A skill block on an aura memory: its id, and the cell of its top left corner.
struct gdSkillBlockPosition {
  std::uint16_t skillblock_id = 0;
  std::uint8_t pos_x = 0, pos_y = 0;

  const Table::M_SkillBlockRow* getSkillBlockParam() const;
  bool isActiveBlock() const;
  bool isPassiveBlock() const;
  std::uint32_t getSkillSetID() const;

  // The rest is asked of those to whom the block belongs.
  const gdSkillBlock* skillblock(const gdBelongings& of) const;
  std::string getName(const gdBelongings& of) const;
  std::string getNameKana(const gdBelongings& of) const;
  int getAdjusted_Turn(const gdBelongings& of) const;
  int getAdjusted_NeedMop(const gdBelongings& of) const;
  int getUseCount(const gdBelongings& of) const;
  int getInChipID(int slot, const gdBelongings& of) const;    // -1 for none
  int getAdjusted_BattlePower(const gdAvatar& avatar) const;  // 0 when the avatar can't use it

 private:
  const gdInchip* chip(int slot, const gdBelongings& of) const;
};

// A board of an avatar with the skill blocks that lie on it.
struct gdAuraMemory {
  int avatar_no = 0, am_no = 0;  // 1 to 3 each; 0 belongs to nobody
  std::vector<gdSkillBlockPosition> contents;

  void AddSkillBlock(std::uint16_t skillblock_id, std::uint8_t pos_x, std::uint8_t pos_y);
  void RemoveSkillBlock(std::uint16_t skillblock_id);
  int getActiveSkillBlock_battle_power(const gdAvatar& avatar) const;
  int getPassiveSkillBlock_battle_power(const gdAvatar& avatar) const;
};

// Three memories for each of three avatars; they are always there.
class gdUserDataAuraMemory {
 public:
  gdUserDataAuraMemory();
  const gdAuraMemory* Find(int avatar_no, int am_no) const;  // null for other numbers than 1 to 3
  // One memory, and all that belong to avatars. A block lies on a memory once, where it was put last.
  void Update(int avatar_no, int am_no, const auto& positions) {
    gdAuraMemory* memory = find(avatar_no, am_no);
    if (!memory) return;
    memory->contents.clear();
    for (const auto& p : positions) memory->AddSkillBlock(p.skillblock_id, p.pos_x, p.pos_y);
  }
  void Update(const OptionalList<bsNetResCommonAvatar>& avatars);

 private:
  gdAuraMemory* find(int avatar_no, int am_no) { return const_cast<gdAuraMemory*>(Find(avatar_no, am_no)); }
  void update(const bsNetResCommonAvatar& avatar);

  std::array<std::array<gdAuraMemory, 3>, 3> memories_;
};
