#pragma once
#include "game/battle/core/prepare/BattlePrepare.h"
#include "protocol/Mission.h"
#include "tables/rows/M_MissionAssessment.h"

// What has come of a mission's battle. Whatever is missing of its statistics or rows, there is a result to
// send.
struct CCalcSingleResultScore {
  CCalcSingleResultScore() = default;
  explicit CCalcSingleResultScore(const btl::BattlePrepare::SingleBattleResult& battle);

  MissionResultRequestBody request;  // the server hears the rank, never the score
  bool MissionClear = false;
  int score = 0;
  const Table::M_MissionAssessmentRow* missionAssessment = nullptr;
  std::vector<std::uint32_t> wonWaves;

  std::uint32_t GetBgResourceId() const;
};
