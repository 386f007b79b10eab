#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/data/Record.h"

namespace btl {

// What has happened in a guild battle, turn by turn, as far as it is known here.
//
//   log.AddJSON(R"({"p":[{"src":"ミナト","team":1,"type":0,"msg":[{"mid":5}]}],"turn":1})");
//   LogData::GetText(log.GetLogData(1, 10)[0]->p[0]);  // "ミナトの攻撃！"
class LogData {
 public:
  static constexpr int MAXLOG = 999;

  struct BattleLog_Msg {
    std::int32_t mid = -1, n1 = -1;  // the first is a row of M_GVGBtlLogTxt
    std::string tgt, s1;
    std::int32_t sp_card = -1;
    RECORD(BattleLog_Msg, mid, n1, tgt, s1, sp_card)
  };
  struct BattleLog_P {
    std::string src;
    std::int32_t team = -1;
    std::int32_t type = 0;  // 0: an action; else what comes of itself
    std::vector<BattleLog_Msg> msg;
    RECORD(BattleLog_P, src, team, type, msg)
  };
  struct BattleLog_Top {
    std::vector<BattleLog_P> p;
    std::int32_t turn = 0;
    RECORD(BattleLog_Top, p, turn)
  };

  // What can't be read, and a turn that no battle has, is dropped.
  void AddJSON(std::string_view json);                   // the newest turn
  void AddJSONs(const std::vector<std::string>& jsons);  // earlier ones

  int MaxTurn() const { return maxTurn; }
  bool CheckLogData(int turnStart, int turnNum) const;  // all of these are known
  // Those that are known. A window that reaches the first known turn from below begins there.
  std::vector<const BattleLog_Top*> GetLogData(int turnStart, int turnNum) const;

  static std::string GetText(const BattleLog_P& entry);  // a line for each message that the table has

 private:
  std::optional<int> store(std::string_view json);

  std::map<int, BattleLog_Top> logDatas;
  int minTurn = 0, maxTurn = 0;
};

}  // namespace btl
