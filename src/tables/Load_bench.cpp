/*
 * Makes a file for each table out of invented rows and measures how long it takes to read them
 * all. fileOf() passes the rows through the table's own JSON reader and its own writer, so the
 * files have the real format. fullGame() does this once and keeps the files by class; loadAll()
 * then puts them under the paths that the game asks for and times only the loading.
 */
#include "tables/Load_bench.h"

#include <benchmark/benchmark.h>

#include "engine/data/Json.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"

namespace {

// Rows with running keys and texts of the usual length.
Bytes fileOf(Table::AnyTable& table, int rows) {
  std::string json;
  for (int key = 1; key <= rows; ++key) {
    std::string row;
    for (auto& column : table.columns()) {
      const bool text =
          column.type->kind == records::Kind::Text || column.type->kind == records::Kind::Written;
      // The first column is the key, and running keys keep rows from replacing one another. For
      // key 3 a text column gets "ui/icon_3" and a number column 7.
      const std::string value = row.empty() ? std::to_string(key)
                                : text      ? "\"ui/icon_" + std::to_string(key) + "\""
                                            : "7";
      row += (row.empty() ? "{" : ",") + json::quoted(column.name()) + ":" + value;
    }
    json += (json.empty() ? "[" : ",") + row + "}";
  }
  table.AddParams(json + "]");
  return table.SaveBinary();
}

void loadAll(benchmark::State& state) {
  std::map<std::string, Bytes> files;
  for (auto& [type, file] : fullGame()) files[gdTable::GetPath(type, true)] = file;
  // Each call hands out a copy of the file, and an empty one for a path that isn't in the map.
  gdTable::BuiltIn = [&](const std::string& path) { return files[path]; };
  for (auto _ : state) gdTable().CreateRegident();
}
BENCHMARK(loadAll)->Unit(benchmark::kMillisecond);

}  // namespace

const std::map<std::string, Bytes>& fullGame() {
  // Built by the first call and kept until the program ends, so a benchmark that must not measure
  // the building calls this before its loop.
  static const std::map<std::string, Bytes> files = [] {
    const std::map<std::string_view, int> large{{"String", 820},
                                                {"Resource", 2776},
                                                {"Assetbundle", 1954},
                                                {"LvEquipParam", 1683},
                                                {"Lv", 1188},
                                                {"Rank", 999},
                                                {"SkillSet", 630},
                                                {"LvParamSkillBlock", 495},
                                                {"LvParam", 471},
                                                {"SkillBlock", 423},
                                                {"MissionWave", 793},
                                                {"MissionEnemy", 838},
                                                {"MissionClearReward", 1556},
                                                {"EffectContent", 774},
                                                {"Quiz", 50},
                                                {"MissionTreasure", 6293}};
    std::map<std::string, Bytes> all;
    gdTable game;
    for (auto& [property, type, table] : game.All()) {
      const auto rows = large.find(property);
      // A table that isn't in the list above gets 70 rows. The file is a copy of the rows, so it
      // outlives the tables of this local game.
      all[type] = fileOf(table, rows == large.end() ? 70 : rows->second);
    }
    return all;
  }();
  return files;
}
