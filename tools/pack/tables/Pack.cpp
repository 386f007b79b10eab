/*
 * Reads the row files of all tables, checks them against each other and writes the binary tables.
 * The constructor of Packing does the reading and checking and gathers what it finds in mistakes_;
 * packTables calls write only if that stayed empty. All files are read before the first check,
 * because a reference may point to any table. files_ has one entry for each table in the order of
 * tables_.All(), so write can walk both side by side.
 */
#include "tools/pack/tables/Pack.h"

#include <list>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "gvg/Kinds.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tools/pack/tables/Columns.h"
#include "tools/pack/tables/RowFile.h"

namespace {

class Packing {
 public:
  explicit Packing(const std::filesystem::path& folder) {
    if (!std::filesystem::is_directory(folder)) throw std::runtime_error(folder.string() + " is no folder");
    std::vector<std::string> names = listFolder(folder);
    std::erase_if(names, [](auto& name) { return !name.ends_with(".txt") || name.starts_with('.'); });
    for (const auto& [property, type, table] : tables_.All()) {
      const std::string name = std::string(type) + ".txt";
      // Each table strikes its file off the list, so what remains belongs to no table. A missing
      // file counts as an empty one.
      std::erase(names, name);
      files_.emplace_back(type, table.columns(), readText(folder / name).value_or(""));
    }
    for (const std::string& name : names) mistakes_.push_back(name + ": there is no such table");
    for (const RowFile& file : files_) {
      for (const auto& [line, text] : file.mistakes()) report(file, line, text);
      checkTargets(file);
      checkKinds(file);
    }
    if (mistakes_.empty())  // a row with a mistake isn't read to its end
      for (const RowFile& file : files_) checkDates(file);
  }

  const std::vector<std::string>& mistakes() const { return mistakes_; }

  void write(const std::filesystem::path& out) {
    auto file = files_.begin();
    for (const auto& [property, type, table] : tables_.All()) {
      std::string rows;
      for (const auto& row : file->rows()) rows += (rows.empty() ? "[" : ",") + file->json(row);
      // A table without rows skips AddParams but is saved all the same.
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
    for (std::size_t i = 1; i < file.columns.count; ++i) {
      const std::string column(file.columns.fields[i].name());
      const std::vector<Reference> references = referencesOf(file.table + '.' + column);
      for (const auto& row : file.rows()) {
        // The first reference whose condition holds decides alone; later ones aren't tried even if
        // the number is missing there.
        const auto reference = std::find_if(references.begin(), references.end(), [&](auto& r) {
          return r.when.empty() || file.number(row, r.when) == r.is;
        });
        // 0 stands for "none", and an empty target accepts everything.
        if (row[i].number == 0 || reference == references.end() || reference->target.empty()) continue;
        if (!numbersOf(reference->target).contains(row[i].number))
          report(file, row[i].line,
                 column + ": there is no " + std::string(reference->target) + " " + row[i].text);
      }
    }
  }

  // Some kinds have a name, but no rule that plays them.
  void checkKinds(const RowFile& file) {
    if (file.table != "M_EffectContent" && file.table != "M_SkillTarget") return;
    for (std::size_t i = 1; i < file.columns.count; ++i) {
      const std::string name(file.columns.fields[i].name()), column = file.table + '.' + name;
      auto isPlayed = [&](int kind) -> bool {
        if (column == "M_EffectContent.effect_type") return gvg::effectKind(kind).family;
        if (column == "M_SkillTarget.tgt_team") return gvg::teamKind(kind).side;
        // Columns other than the two above and the tgt_type ones count as played.
        return !column.starts_with("M_SkillTarget.tgt_type") || gvg::filterKind(kind).family;
      };
      for (const auto& row : file.rows())
        if (!isPlayed(static_cast<int>(row[i].number)))
          report(file, std::max(row[0].line, row[i].line),
                 name + ": battles have no rule for " + row[i].text);
    }
  }

  // Whatever lacks its date would never be seen.
  void checkDates(const RowFile& file) {
    for (std::size_t i = 0; i < file.columns.count; ++i)
      if (const auto& column = file.columns.fields[i]; column.type->kind == records::Kind::Written)
        for (const auto& row : file.rows())
          if (row[i].line == 0) report(file, row[0].line, std::string(column.name()) + ": a date is missing");
  }

  const std::set<double>& numbersOf(std::string_view target) {
    // Only the first question for a target walks through the rows. The dot in the comparison below
    // keeps M_Unit from taking a target in M_UnitReward.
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
  // Being a map, it leaves the sets that numbersOf has handed out in place when it grows.
  std::map<std::string, std::set<double>> numbers_;
  std::vector<std::string> mistakes_;
};

}  // namespace

std::vector<std::string> packTables(const std::filesystem::path& rows, const std::filesystem::path& out) {
  Packing packing(rows);
  if (packing.mistakes().empty()) packing.write(out);
  return packing.mistakes();
}
