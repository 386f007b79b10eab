#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct bsNetResCommonBtlResult;

// What the records of a guild battle show:
//
//   const GvGRecordInfo shown = GvGRecordInfo::Of(result, player_id, guild_id);

struct GvGRecordScoreInfo {
  // The goals. No count exceeds its target.
  std::uint32_t CommandCount = 0, FrontCommandCount = 0, SkillCount = 0;
  std::uint32_t CommandTarget = 0, FrontCommandTarget = 0, SkillTarget = 0;
  std::uint32_t EnemyKilled = 0, Damage = 0, Recovery = 0, Support = 0, Hate = 0, SkillHit = 0,
                SpecialCardPoint = 0;
};

struct GvGRecordMvpInfo {
  enum MvpTypeEnum {
    MTE_Killer = 1,
    MTE_Attacker,
    MTE_Healer,
    MTE_Supporter,
    MTE_Blocker,
    MTE_Aggressor,
    MTE_Max
  };
  int Type = 0;
  std::string Name;
  bool My = false, Ally = false;
  std::uint32_t Score = 0;
  int Etc = 0;  // how many hold it
  bool NonePerson = false;
};

struct GvGRecordLadderInfo {
  std::string Name;
  bool My = false, Ally = false;
  std::uint32_t Score = 0, Rank = 0;
};

struct GvGRecordInfo {
  GvGRecordScoreInfo Score;
  std::vector<GvGRecordMvpInfo> Mvp;        // one of each type
  std::vector<GvGRecordLadderInfo> Ladder;  // by rank

  static GvGRecordInfo Of(const bsNetResCommonBtlResult& result, std::uint64_t player_id,
                          std::uint64_t guild_id);
};
