#pragma once
// What nearly every window of the battle is written with.

#include "game/Screens.h"
#include "game/avatars/UIAvatarUtility.h"
#include "game/battle/core/scene/BattleVariables.h"
#include "game/battle/hud/Showing.h"
#include "game/battle/hud/windows/BattleDialog.h"
#include "game/battle/hud/windows/BattleWindow.h"
#include "game/battle/stage/characters/BattleCharacterManager.h"
#include "game/battle/stage/stack/BattleStackManager.h"
