#pragma once
#include "game/battle/core/facade/ICmd.h"
#include "tables/ids/eBattleSETable.h"

namespace btl {

// The battle's sounds, and what its fighters say (an `eID_UnitVoice`).
//
//   BattleSE::Play(BattleSE::eSE::CRITICAL);
struct BattleSE {
  using eSE = Table::eBattleSETable;

  static void Play(int se);
  static void PlayVoice(int voiceID, std::int64_t avatarID, float sec = 0);
  // One of those who are up and have a voice says it.
  static void PlayVoiceRandom(int voiceID);
  static void PlayVoiceTeamMember(int voiceID, ETeamID teamID, std::int64_t excludeAvatarID = 0);
};

}  // namespace btl
