#pragma once
#include "engine/task/Task.h"
#include "game/equipment/make/Recipe.h"

// The show in which a piece is made, and its request.
namespace UIEquipmentMakingEffect {

// Ends with the screen as it was. False: nothing was made, and the player has been told why.
Task<bool> Open(Recipe recipe);

}  // namespace UIEquipmentMakingEffect
