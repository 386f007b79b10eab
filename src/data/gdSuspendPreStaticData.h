#pragma once
#include "protocol/MissionStart.h"

// How a mission was started, from which its battle can be begun again.
struct gdSuspendPreStaticData {
  struct Response : MissionStartResultProtocol {
    RECORD_EXTENDS(Response, BaseResultProtocol, body)
  };
  bool IsNormalMission = true, IsAutoMode = false;
  std::int32_t ExitBattleNextViewId = 0;  // the view to open after the battle
  std::string MasterURL;
  MissionStartRequestBody request;
  Response response;
  RECORD(gdSuspendPreStaticData, IsNormalMission, IsAutoMode, ExitBattleNextViewId, MasterURL, request,
         response)
};
