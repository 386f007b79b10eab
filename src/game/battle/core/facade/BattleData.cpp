/*
 * Hands out references into the local user data, so assigning to them changes the record itself.
 */
#include "game/battle/core/facade/BattleData.h"

#include "data/gdUserData.h"
#include "data/gdUserDataLocal.h"

namespace btl {

bool& BattleData::IsAutoMode() { return gdUserData::Local().IsAutoMode; }
std::int32_t& BattleData::ExitBattleNextViewId() { return gdUserData::Local().ExitBattleNextViewId; }

}  // namespace btl
