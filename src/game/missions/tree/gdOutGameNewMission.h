#pragma once
#include <cstdint>

// What is new among the missions: for the marks on home, and for where the result leads.
//
//   if (gdOutGameNewMission::CheckNewArea(mission_id, stage_id)) showTheMap();
//
// It goes by counts and numbers alone, so it can differ from the tree: a stage is cleared when all its
// missions are, only areas have display windows, and both ends belong to those. What lies in an area outside
// its window is unknown here, and every answer about it is no.
struct gdOutGameNewMission {
  static bool CheckNewMission(bool bEvent);  // an unlocked one was never played

  static bool CheckClearedMission(std::uint16_t missionId);  // more than once at one difficulty
  static bool CheckStageLastMission(std::uint16_t missionId);
  static bool CheckAreaLastStage(std::uint16_t stageId);
  static bool CheckStageNewNextMission(std::uint16_t missionId);  // its first clear has unlocked the next one
  static bool CheckNewStage(std::uint16_t missionId, std::uint16_t stageId) {
    return CheckStageLastMission(missionId) && !CheckAreaLastStage(stageId);
  }
  static bool CheckNewArea(std::uint16_t missionId, std::uint16_t stageId) {
    return CheckStageLastMission(missionId) && CheckAreaLastStage(stageId);
  }
};
