#pragma once
#include <cstdint>
#include <string>
#include <vector>

// What is told of one awakening.

enum class SynthesisType { SkillBlock, Unit };
enum class SynthesisMode {
  Skill,
  Unit,
  UnitBonus
};  // the last: it can't awaken further, and brings a reward

// The level, the new cap and the new count of awakenings, with what this one has added to them.
struct CSynthesisGrowth {
  int Lv = 0, MaxLv = 0, AddLv = 0, SynthesisCount = 0, MaxSynthesis = 0, AddSynthesis = 0;
};
struct CSynthesisSkillData : CSynthesisGrowth {
  std::string Name;
  int InchipCount = 0, MaxInchip = 0, AddInchip = 0;  // slots: open, in all, just opened
};
struct CSynthesisUnitData : CSynthesisGrowth {
  std::string Name1, Name2;
  std::string Characteristic, Learning;  // the ability gained and the block taught; empty for none
};
struct CSynthesisBonusData {
  std::string Name1, Name2;
  std::uint32_t Num = 0, GetIcon = 0;
};

struct CSynthesisData {
  SynthesisMode Mode = SynthesisMode::Skill;
  std::uint32_t IconResId = 0, BigIconResId = 0;
  std::uint16_t SkillBlockId = 0, UnitId = 0;
  struct CSynthesisCore {  // the one that the mode names is filled
    CSynthesisSkillData Skill;
    CSynthesisUnitData Unit;
    CSynthesisBonusData Bonus;
  } Core;

  // Those of the last reply, but for what the player doesn't hold.
  static std::vector<CSynthesisData> Awakened(SynthesisType type);
};
