#pragma once
#include "tables/rows/M_SkillBlock.h"

// Tells what a skill block does. It has no window yet.
struct UISkillBlockPopup {
  static void Open(const Table::M_SkillBlockRow& /*block*/) {}
};
