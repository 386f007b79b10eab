#pragma once
#include <string>

// A turn of a guild battle's log with an entry of each kind: side 1 attacks, side 0 answers with a card, and
// then each side has a word at the turn's end. The damage is 100 more than the turn.
inline std::string turnLog(int turn) {
  const std::string damage = std::to_string(100 + turn);
  return R"({"p":[{"src":"ミナト","team":1,"type":0,"msg":[{"mid":5},{"mid":24,"n1":)" + damage +
         R"(,"tgt":"[ff0000]あか"}]},)"
         R"({"src":"[ff0000]あか","team":0,"type":0,"msg":[{"mid":7,"sp_card":2}]},)"
         R"({"src":"ミナト","team":1,"type":1,"msg":[{"mid":31,"n1":10,"tgt":"ミナト"}]},)"
         R"({"src":"ソラ","team":0,"type":1,"msg":[{"mid":269,"tgt":"ソラ"}]}],"turn":)" +
         std::to_string(turn) + "}";
}
