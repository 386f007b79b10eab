/*
 * Holds mission progress, waves and running requests as small flat records that the session and
 * request replies put into lists.
 */
#pragma once
#include "engine/base/DateTime.h"
#include "engine/data/Record.h"

struct bsNetResCommonMission {
  std::uint16_t mission_id = 0;
  std::uint8_t difficulty = 0, clear_status = 0;
  /* Plays and clears are counted apart, so 10 plays with 7 clears leaves 3 that were not cleared. */
  std::uint32_t play_cnt = 0, clear_cnt = 0, max_clear_rank = 0;
  RECORD(bsNetResCommonMission, mission_id, difficulty, clear_status, play_cnt, clear_cnt, max_clear_rank)
};

struct bsNetResCommonWave {
  std::uint32_t mission_wave_id = 0;
  RECORD(bsNetResCommonWave, mission_wave_id)
};

struct bsNetResCommonRequest {
  std::uint16_t request_id = 0, unit_id = 0;
  /* An end time rather than a remaining time, so what is left depends on the clock it is compared
     with. */
  DateTime ed_datetime;
  RECORD(bsNetResCommonRequest, request_id, unit_id, ed_datetime)
};
