#pragma once
#include "app/ClassWide.h"
#include "game/battle/core/facade/ICmd.h"
#include "gvg/MissionInfo.h"

namespace btl {

enum class EBattleMode {
  eSingleBattle,
  eGuildBattle,
  eTutorialSingleBattle,
  eTutorialGuildBattle,
  ePvPBattle
};

// What all parts of a battle need and none of them owns. It outlasts the battle.
//
//   if (BattleData::IsGvG() && BattleData::IsUserTeam(avatar.teamID)) …
struct BattleData {
  enum eSpeedMode { SLOW, NORMAL, FAST, STOP };

  static inline auto& BattleMode = ClassWide::ofPlayer(EBattleMode::eSingleBattle);
  static inline auto& MissionInfo = ClassWide::ofPlayer<SMissionInfo>();
  static inline auto& UserTeamID = ClassWide::ofPlayer(ETeamID::eBlue);
  static inline auto& RightTeamID = ClassWide::ofPlayer(ETeamID::eRed);
  static inline auto& UserAvatarID = ClassWide::ofPlayer<std::int64_t>();    // -1 until the stage has it
  static inline auto& ActiveAvatarID = ClassWide::ofPlayer<std::int64_t>();  // who gets the next command
  static inline auto& TargetAvatarID = ClassWide::ofPlayer<std::int64_t>();
  static inline float& TimerSpeed = ClassWide::ofPlayer(0.0f);
  static inline float& AnimSpeed = ClassWide::ofPlayer(0.0f);
  static inline auto& SpeedMode = ClassWide::ofPlayer(NORMAL);
  static inline auto& SavedSpeedMode = ClassWide::ofPlayer(NORMAL);  // the last choice in a mission
  static inline int& Turn = ClassWide::ofPlayer(0);                  // the one that is shown
  static inline bool& fStartTimer = ClassWide::ofPlayer(false);

  // The device keeps these with the record of a mission's start: `BattleData::IsAutoMode() = true;`
  static bool& IsAutoMode();
  static std::int32_t& ExitBattleNextViewId();

  static void Init() { UserAvatarID = -1, TimerSpeed = 1, Turn = 0; }

  static bool IsLocalSingle() { return BattleMode == EBattleMode::eSingleBattle; }
  static bool IsPvP() { return BattleMode == EBattleMode::ePvPBattle; }
  static bool IsTutorialSingle() { return BattleMode == EBattleMode::eTutorialSingleBattle; }
  static bool IsTutorialGvG() { return BattleMode == EBattleMode::eTutorialGuildBattle; }
  static bool IsTutorial() { return IsTutorialSingle() || IsTutorialGvG(); }
  static bool IsSingle() { return IsLocalSingle() || IsTutorialSingle() || IsPvP(); }
  static bool IsGvG() { return BattleMode == EBattleMode::eGuildBattle || IsTutorialGvG(); }

  static bool IsUserTeam(ETeamID team) { return team == UserTeamID; }
  static bool IsRightTeam(ETeamID team) { return team == RightTeamID; }
  static int GetTeamIdx(ETeamID team) { return IsRightTeam(team) ? 0 : 1; }
  static ETeamID OppositTeamID() { return otherThan(UserTeamID); }
  static ETeamID LeftTeamID() { return otherThan(RightTeamID); }

 private:
  static ETeamID otherThan(ETeamID team) { return team == ETeamID::eBlue ? ETeamID::eRed : ETeamID::eBlue; }
};

}  // namespace btl
