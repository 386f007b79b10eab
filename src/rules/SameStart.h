#pragma once
#include <tuple>

#include "protocol/MissionStart.h"

namespace rules {

// Two starts that differ at most in the battle master that the device held are one, which is paid once.
inline bool isSameStart(const MissionStartRequestBody& a, const MissionStartRequestBody& b) {
  const auto choices = [](const MissionStartRequestBody& start) {
    return std::tie(start.mission_area_id, start.mission_stage_id, start.mission_id, start.difficulty,
                    start.party_id, start.mission_stage_campaign_id, start.consume_type);
  };
  return choices(a) == choices(b);
}

}  // namespace rules
