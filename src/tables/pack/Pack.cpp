/*
 * Turns a folder of text files, one for each table, into the tables' binary files. Packing first
 * reads all files and only then checks the references between them, since a column may point into
 * a table that comes later. Mistakes in the rows are collected, and packTables writes only when
 * there are none.
 */
#include "tables/pack/Pack.h"

#include <list>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tables/pack/Columns.h"
#include "tables/pack/RowFile.h"

namespace {

class Packing {
 public:
  explicit Packing(const std::filesystem::path& folder) {
    std::vector<std::string> names = listFolder(folder);
    for (const auto& [property, type, table] : tables_.All()) {
      const std::string name = std::string(type) + ".txt";
      std::erase(names, name);
      // A table without a file is treated as one without rows.
      files_.emplace_back(type, table.columns(), readText(folder / name).value_or(""));
    }
    for (const std::string& name : names) mistakes_.push_back(name + ": there is no such table");
    for (const RowFile& file : files_) {
      for (const auto& [line, text] : file.mistakes()) report(file, line, text);
      checkTargets(file);
    }
  }

  const std::vector<std::string>& mistakes() const { return mistakes_; }

  void write(const std::filesystem::path& out) {
    auto file = files_.begin();
    for (const auto& [property, type, table] : tables_.All()) {
      std::string rows;
      for (const auto& row : file->rows()) rows += (rows.empty() ? "[" : ",") + file->json(row);
      // A table without rows skips AddParams but is still saved. A refusal throws, and the files
      // saved before it stay in the output folder.
      const std::string mistake = rows.empty() ? "" : table.AddParams(rows + "]");
      if (!mistake.empty()) throw std::runtime_error(file->table + mistake);
      table.SaveBinary(out / gdTable::GetPath(type, true));
      ++file;
    }
  }

 private:
  void report(const RowFile& file, int line, const std::string& text) {
    mistakes_.push_back(file.table + ".txt:" + printNumber(line) + ": " + text);
  }

  void checkTargets(const RowFile& file) {
    for (const auto& row : file.rows()) {
      const auto numberIn = [&](std::string_view column) { return file.number(row, column); };
      for (std::size_t i = 1; i < row.size(); ++i) {
        const double number = row[i].number;
        if (number == 0) continue;
        const std::string column(file.columns.fields[i].name());
        const std::string_view target = targetOf(file.table + '.' + column, numberIn);
        if (!target.empty() && !numbersOf(target).contains(number))
          report(file, row[i].line, column + ": there is no " + std::string(target) + " " + row[i].text);
      }
    }
  }

  // Collects a column's numbers on the first call and keeps them, so files_ has to be complete by
  // then. The dot in the comparison stops M_Unit from matching M_UnitReward. A target in no table
  // gives an empty set, and each number checked against it is reported.
  const std::set<double>& numbersOf(std::string_view target) {
    const auto [found, isNew] = numbers_.try_emplace(std::string(target));
    if (isNew)
      for (const RowFile& file : files_)
        if (target.starts_with(file.table + '.'))
          for (const auto& row : file.rows())
            found->second.insert(file.number(row, target.substr(file.table.size() + 1)));
    return found->second;
  }

  gdTable tables_;
  std::list<RowFile> files_;  // in the order of the tables
  std::map<std::string, std::set<double>> numbers_;
  std::vector<std::string> mistakes_;
};

}  // namespace

std::vector<std::string> packTables(const std::filesystem::path& rows, const std::filesystem::path& out) {
  Packing packing(rows);
  if (packing.mistakes().empty()) packing.write(out);
  return packing.mistakes();
}
