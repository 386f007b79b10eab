/*
 * Times the loading of all tables and compares, for two of them, LoadBinary() with a loop that
 * names each column by hand. fileOf() has each table write its own file from invented rows, before
 * the clock starts. The loops by hand go through plainRows(), which finds the parts of the file
 * and lets a function of the benchmark take the columns of each row from a Plain. Each pair uses
 * the same number of rows, so its times can be compared directly.
 */
#include <benchmark/benchmark.h>

#include <concepts>
#include <cstring>

#include "engine/data/Json.h"
#include "tables/M_MissionTreasure.h"
#include "tables/M_Resource.h"
#include "tables/gdTable.h"

using namespace Table;

namespace {

// Rows with running keys and texts of the usual length.
Bytes fileOf(AnyTable& table, int rows) {
  std::string json;
  for (int key = 1; key <= rows; ++key) {
    std::string row;
    for (auto& column : table.columns()) {
      const bool text =
          column.type->kind == records::Kind::Text || column.type->kind == records::Kind::Written;
      // The first column counts up, as equal keys would replace rows and make the file smaller
      // than asked for.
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

// As many rows as a full game has, some 27,000.
void loadAll(benchmark::State& state) {
  // By the name of the property; a table that isn't listed gets 70 rows below.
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
  gdTable game;
  std::map<std::string, Bytes> files;
  for (auto& [property, type, table] : game.All()) {
    const auto rows = large.find(property);
    files[gdTable::GetPath(type, true)] = fileOf(table, rows == large.end() ? 70 : rows->second);
  }
  // Every request gets a copy of its file, so the time includes copying it.
  gdTable::BuiltIn = [&](const std::string& path) { return files[path]; };
  for (auto _ : state) gdTable().CreateRegident();
}
BENCHMARK(loadAll)->Unit(benchmark::kMillisecond);

// What a loop of its own would take for two tables, without keys to find the rows by.
struct Plain {
  // Both places move forward only, numbers and texts independently of each other.
  const std::uint8_t* at;
  const char* text;
  // Takes as many bytes as the member has. A column that is neither a whole number nor a string
  // doesn't compile, rather than being read wrongly.
  void operator()(std::integral auto& number) {
    std::memcpy(&number, at, sizeof number);
    at += sizeof number;
  }
  // Ends at a comma or at the null that plainRows() puts behind the file, so the last text needs
  // no case of its own.
  void operator()(std::string& out) {
    const char* end = text;
    while (*end && *end != ',') ++end;
    out.assign(text, end);
    text = end + 1;
  }
};

// Takes the file by value: each round pays for a copy, and the null can be added without changing
// the file that later rounds use.
template <class Row>
std::vector<Row> plainRows(Bytes file, auto readRow) {
  std::int32_t count, texts;
  std::memcpy(&count, file.data() + 32, 4);
  std::memcpy(&texts, file.data() + 40, 4);
  // Comes before any pointer into the file is made, since growing may move the bytes.
  file.push_back(0);
  Plain read{file.data() + 48, reinterpret_cast<const char*>(file.data()) + texts};
  std::vector<Row> rows(static_cast<std::size_t>(count));
  for (Row& row : rows) readRow(read, row);
  return rows;
}

void plainTreasure(benchmark::State& state) {
  M_MissionTreasure table;
  const Bytes file = fileOf(table, 6293);
  for (auto _ : state)
    benchmark::DoNotOptimize(
        plainRows<M_MissionTreasureRow>(file, [](Plain& read, M_MissionTreasureRow& row) {
          // The order has to be that of the columns in the file; the comma operator keeps it from
          // left to right. A new column in the table needs its place here too, or all later values
          // shift.
          read(row.mission_treasure_id), read(row.result_reward_grp_id), read(row.weight), read(row.type),
              read(row.value);
          read(row.num), read(row.param_lv), read(row.param_awake), read(row.param_friendly),
              read(row.param_rank);
          read(row.box_message);
        }));
}
void plainResource(benchmark::State& state) {
  M_Resource table;
  const Bytes file = fileOf(table, 2776);
  for (auto _ : state)
    benchmark::DoNotOptimize(plainRows<M_ResourceRow>(file, [](Plain& read, M_ResourceRow& row) {
      // Numbers and texts lie in different parts of the file, so the order counts only within each
      // kind: three numbers, then three texts.
      read(row.resource_id), read(row.assetbundle_id), read(row.preload);
      read(row.path), read(row.valiant), read(row.component);
    }));
}
// The counterpart of the loops by hand. The first table only makes the file; each round loads into
// a new one, so none has rows to replace.
template <class T, int rows>
void load(benchmark::State& state) {
  T table;
  const Bytes file = fileOf(table, rows);
  for (auto _ : state) T().LoadBinary(file);
}
// Each loop by hand stands just before the table it is compared with, and the results come out in
// that order.
BENCHMARK(plainTreasure);
BENCHMARK(load<M_MissionTreasure, 6293>);
BENCHMARK(plainResource);
BENCHMARK(load<M_Resource, 2776>);

}  // namespace
