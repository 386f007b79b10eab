#pragma once
#include "app/bsSingleton.h"
#include "data/gdMission.h"

// What the player has chosen on one screen for the next, by the ids of their rows; 0 for none.
struct gdOutGameTemp {
  std::uint16_t area = 0, stage = 0, mission = 0;
  std::uint8_t difficult = EMissionDifficult::eNormal;
  std::uint16_t ZindaId = 0;
};

// The state of the game outside of battles, and what the player may do there.
struct gdOutGame : bsSingleton<gdOutGame> {
  gdOutGameTemp Temp;
  bool IsNormalMission = true;  // or one of an event
  bool HomeOndemandAfter = false;
  bool NormalLogin = false, SpecialLogin = false, ComebackLogin = false;  // these bonuses have been shown

  static void InitMission(bool isNormalMission) { Instance()->IsNormalMission = isNormalMission; }

  // The player has what it takes now. Whoever gets a no tells the player why.
  static bool StaminaCheck(std::int64_t cost);
  static bool CheckBp();
  static bool IsEquipOver();   // no room for another piece of equipment
  static bool IsInChipOver();  // nor for a chip
  static bool CheckArenaOpen(std::uint32_t pvp_id);
  static std::vector<std::uint32_t> OpenArenas();  // in the order of their table
  static bool IsEventInSession();
};
