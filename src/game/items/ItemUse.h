#pragma once
#include <cstdint>

#include "engine/task/Task.h"

// Uses one of the player's items and opens the dialog that tells what it brought, without waiting for it.
Task<> ItemUse(std::uint16_t item_id);
