#pragma once
#include "entities/gdAuraMemory.h"
#include "entities/gdEquipment.h"

// What avatars wear and use: the player's own things, or those of somebody whose avatar is looked at. Numbers
// of equipment, blocks and chips only mean something among the things they belong to.
struct gdBelongings {
  gdUserDataEquipment Equipment;
  gdUserDataInchip Inchip;
  gdUserDataSkillBlock SkillBlock;
  gdUserDataAuraMemory AuraMemory;
};
