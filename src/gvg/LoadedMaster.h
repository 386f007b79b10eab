#pragma once
#include <array>
#include <cstdint>
#include <unordered_map>
#include <unordered_set>
#include <vector>

// What the rules know of the master tables, with all ids followed. formats/MasterFile.h makes one.
namespace gvg {

struct Master {
  struct Effect {
    int kind = 0;
    int attribute = 0, attack = 0, defence = 0;  // how damage is reckoned
    int amount = 0, turns = 0, chance = 0, uses = 0;
  };
  struct Filter {
    int kind = 0, value = 0;
  };
  struct Line {
    int team = 0;
    std::vector<Filter> filters;
    int strikes = 1;
    std::vector<Effect> effects;
  };
  using SkillSet = std::vector<Line>;
  static constexpr int maxLines = 8;  // of a set

  struct Judgement {
    enum Kind {
      Always,
      OwnHPAtMost,
      OwnHPAbove,
      FromTurn,
      EveryTurns,
      FriendHPAtMost,
      FriendDown,
      AuraAtLeast
    };
    int kind = Always, value = 0;
    std::array<int, 5> weights{};  // of the attack, three skills, and waiting
  };
  struct Mission {
    enum Kind { Single, Guild, Arena } kind = Single;
    int turns = 0, waves = 0, background = 0, weather = 0;
  };
  struct UseLimit {
    int category = 0, uses = 0;
  };

  // By id. What a table lacks is an empty value: `master.skillSets[id]`.
  template <class Value>
  struct Table {
    std::unordered_map<int, Value> rows;
    const Value& operator[](int id) const {
      static const Value none{};
      const auto row = rows.find(id);
      return row == rows.end() ? none : row->second;
    }
  };

  Table<SkillSet> skillSets;
  Table<std::vector<Judgement>> judgements;  // by AI group
  Table<Mission> missions;
  Table<int> music;  // by wave
  Table<UseLimit> useLimits;
  std::unordered_set<int> longUnits, longWeapons, longSkills;  // those of the range `eRangeType_Long`
};

}  // namespace gvg
