#pragma once
#include <array>

#include "game/missions/result/CCalcSingleResultScore.h"
#include "game/missions/rewards/ResultAwardInfo.h"
#include "rules/Missions.h"

// A level as it was before the mission, and the bars that the gain runs through.
struct srUnitLevelInfo {
  std::uint32_t Level = 0;
  std::uint64_t Exp = 0;              // in the first bar
  std::vector<std::uint64_t> MaxExp;  // their lengths; a 0 at the end is the highest level
};

// The avatar, one of its skill blocks or a companion.
struct srUnitInfoBase {
  enum HiramekiTypeEnum { HTE_Non, HTE_Success, HTE_Failure };

  std::uint32_t Id = 0;
  std::string Name;
  srUnitLevelInfo Rank;

  // Of companions only.
  std::uint32_t Icon_res = 0, friendly = 0, friendly_max = 1;
  HiramekiTypeEnum HiramekiType = HTE_Non;
  std::uint32_t HiramekiIcon = 0;
  bool SystemBlock = false;  // what it has taught
};

// All that the result's pages show. It is made while the player's data are still as before the mission.
struct SingleResultData {
  SingleResultData() = default;
  SingleResultData(const btl::BattlePrepare::SingleBattleResult& battle,
                   const CCalcSingleResultScore& result);
  void addRewards();  // once the server's reply is in the player's data

  std::string AreaName;  // the mission's name
  std::uint32_t AssessedScore = 0, AssessedRank = 0;
  std::vector<std::uint32_t> rankScores;  // where B, A and S begin
  rules::MissionGains Got;

  srUnitInfoBase Player, Avatar;
  std::vector<srUnitInfoBase> Skill, Character;
  std::array<std::uint16_t, 4> party{};  // that fought

  std::vector<ResultAwardInfo2> AllAwardList;
  std::vector<ResultAwardInfo> ScoreRankAwardList;
};

// What a higher rank of the player has raised, with markup. Lines after the first begin with their break.
std::array<std::string, 5> rankUpLines(std::uint32_t from, std::uint32_t to);
