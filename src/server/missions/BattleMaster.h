#pragma once
#include <string>

class gdTable;

namespace server {

// The tables that the rules of a battle need, in one file with its hash.
struct BattleMaster {
  static constexpr const char* path = "battle/master.json";
  static BattleMaster of(const gdTable& tables);
  std::string master, hash;
};

}  // namespace server
