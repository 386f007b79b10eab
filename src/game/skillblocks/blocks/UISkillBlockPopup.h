#pragma once
#include "tables/rows/M_SkillBlock.h"

struct gdAvatar;
struct gdSkillBlock;

// The window that tells what a skill block does.
struct UISkillBlockPopup {
  // With an avatar the block is one of his, and it also shows by how much his Qel levels fall short.
  static void Open(const gdSkillBlock& block, const gdAvatar* avatar = nullptr);
  static void Open(const Table::M_SkillBlockRow& block);  // one that the player needn't own
};
