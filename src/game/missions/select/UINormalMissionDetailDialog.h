#pragma once
#include "game/missions/tree/MissionTree.h"

// What a mission is about and what it pays, at one difficulty.
namespace UINormalMissionDetailDialog {
void Open(gdOutGameMissionDifficult target);
}
