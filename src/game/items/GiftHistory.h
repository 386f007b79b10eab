#pragma once
#include "engine/task/Task.h"

// Asks which gifts the player has received, and opens the window that lists the last of them.
Task<> SeqConnectGiftBoxHistory();
