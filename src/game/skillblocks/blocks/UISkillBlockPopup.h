#pragma once
#include "tables/rows/M_SkillBlock.h"

struct gdAvatar;
struct gdBelongings;
struct gdSkillBlock;

// The window that tells what a skill block does.
struct UISkillBlockPopup {
  // The player's own. With an avatar it also shows by how much his Qel levels fall short.
  static void Open(const gdSkillBlock& block, const gdAvatar* avatar = nullptr);
  static void Open(const gdSkillBlock& block,
                   const gdBelongings& of);               // anybody's, whose chips are among these
  static void Open(const Table::M_SkillBlockRow& block);  // one that the player needn't own
};
