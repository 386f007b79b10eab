#pragma once
#include "ui/UIBase.h"

// What developers can do with the mission map beside its own buttons:
//
//   map->get<UINormalMissionStageSelect_Debug>()->Debug_AreaIconFocus(12);
struct UINormalMissionStageSelect_Debug : UIBase {
  virtual void Debug_AreaIconFocus(std::uint16_t areaID) = 0;  // it glides there, and no list opens
};
