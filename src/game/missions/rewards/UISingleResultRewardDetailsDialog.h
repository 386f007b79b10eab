#pragma once
#include "game/missions/rewards/ResultAwardInfo.h"

// Opens the window that tells what a reward is.
void openRewardDetails(const ResultAwardInfo& reward);
