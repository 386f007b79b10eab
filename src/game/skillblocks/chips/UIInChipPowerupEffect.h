#pragma once
#include "engine/task/Task.h"
#include "entities/gdInchip.h"

// Feeds a chip: the server is asked during the show of all power-ups.
//
//   if (co_await UIInChipPowerupEffect::Open(before, materials)) UIInChipPowerupEffect::OpenResult(before);
struct UIInChipPowerupEffect {
  static Task<bool> Open(gdInchip target, std::vector<std::uint64_t> materials);  // whether it has grown
  static void OpenResult(const gdInchip& before);
};
