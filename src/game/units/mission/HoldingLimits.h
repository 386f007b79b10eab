#pragma once

// Whoever is about to win things asks first whether there is room for them. With true there is none, and a
// dialog offers the way to where they are sold.
//
//   if (EquipOverDialog() || InChipOverDialog()) return;
bool EquipOverDialog();
bool InChipOverDialog();
