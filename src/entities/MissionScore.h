#pragma once
#include <cstdint>
#include <span>

#include "gvg/Context.h"
#include "tables/rows/M_MissionAssessment.h"

// How well a mission was cleared, by the statistics of its battle:
//
//   const int score = missionScore(assessment, mission.turn, statisticsOfTheAvatar, party);
//   const std::uint8_t rank = clearRank(assessment, score);

// One of the party, the avatar first: the kind of its Qel, 1 to 18, and its ePlayerTotalHit.
struct QelHits {
  int qel_type = 0, hits = 0;
};

int missionScore(const Table::M_MissionAssessmentRow& assessment, int turnLimit, const btl::SAggregate& own,
                 std::span<const QelHits> party);

// An EMissionClearRank, from C to S.
std::uint8_t clearRank(const Table::M_MissionAssessmentRow& assessment, int score);
