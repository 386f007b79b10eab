/*
 * Turns the text of each table into the bytes that the game loads. listTables adds one job for
 * every table that gdTable knows, and a TableJob reads the rows, checks them and, only if nothing
 * is wrong, passes them as JSON to the table and stores its binary form. Mistakes are gathered
 * over all checks and thrown together, so one run shows as many as possible. The jobs share one
 * gdTable, but each fills only the table of its own type.
 */
#include "tools/pack/tables/Tables.h"

#include <set>

#include "gvg/SkillKinds.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"
#include "tools/pack/tables/Columns.h"
#include "tools/pack/tables/RowFile.h"

namespace {

std::string fileOf(std::string_view type) { return "tables/" + std::string(type) + ".txt"; }

// Null when no table has this type. listTables makes a mistake of that, while rowsOf dereferences
// the result, so the types it gets, also from references, have to exist.
Table::AnyTable* tableOf(const gdTable& tables, std::string_view type) {
  const auto found = std::ranges::find(tables.All(), type, &gdTable::Entry::type);
  return found == tables.All().end() ? nullptr : &found->table;
}

// It reads only its own rows and those that they refer to, so a change elsewhere leaves it alone.
class TableJob {
 public:
  TableJob(pack::Job& job, const gdTable& tables, const std::string& type)
      : job_(job), tables_(tables), file_(rowsOf(type)) {}

  void run() {
    for (const auto& [line, text] : file_.mistakes()) report(line, text);
    checkTargets();
    checkKinds();
    if (mistakes_.empty()) checkDates();  // a row with a mistake isn't read to its end
    if (!mistakes_.empty()) throw mistakes_;

    Table::AnyTable& table = *tableOf(tables_, file_.table);
    std::string rows;
    // The first row opens the array and the others follow a comma. Without rows the string stays
    // empty, AddParams is skipped and the table is saved as it is.
    for (const auto& row : file_.rows()) rows += (rows.empty() ? "[" : ",") + file_.json(row);
    const std::string mistake = rows.empty() ? "" : table.AddParams(rows + "]");
    if (!mistake.empty()) throw pack::Mistake{fileOf(file_.table), 0, mistake};
    job_.put(gdTable::GetPath(file_.table, true), table.SaveBinary());
  }

 private:
  // Parses each file at most once per job. A table without a file counts as one without rows.
  // Mistakes in a file that is only referred to aren't reported here, since run looks at those of
  // file_ alone; the job of that other table reports them.
  const RowFile& rowsOf(const std::string& type) {
    if (const auto known = files_.find(type); known != files_.end()) return known->second;
    const std::string text = job_.readIfThere(fileOf(type)).value_or("");
    return files_.try_emplace(type, type, tableOf(tables_, type)->columns(), text).first->second;
  }

  void report(int line, const std::string& text) { mistakes_.push_back({fileOf(file_.table), line, text}); }

  void checkTargets() {
    for (std::size_t i = 1; i < file_.columns.count; ++i) {
      const std::string column(file_.columns.fields[i].name());
      const std::vector<Reference> references = referencesOf(file_.table + '.' + column);
      for (const auto& row : file_.rows()) {
        // The first reference whose condition holds decides, and an empty condition holds for
        // every row. So a column can point to different tables: mate_id3 of M_Code means an item
        // only in rows whose mate_type3 is Item.
        const auto reference = std::find_if(references.begin(), references.end(), [&](auto& r) {
          return r.when.empty() || file_.number(row, r.when) == r.is;
        });
        // A 0 refers to nothing, and so does a cell that nobody filled. An empty target lets any
        // number pass.
        if (row[i].number == 0 || reference == references.end() || reference->target.empty()) continue;
        if (!numbersOf(reference->target).contains(row[i].number))
          report(row[i].line, column + ": there is no " + std::string(reference->target) + " " + row[i].text);
      }
    }
  }

  // Some kinds have a name, but no rule that plays them.
  void checkKinds() {
    if (file_.table != "M_EffectContent" && file_.table != "M_SkillTarget") return;
    for (std::size_t i = 1; i < file_.columns.count; ++i) {
      const std::string name(file_.columns.fields[i].name()), column = file_.table + '.' + name;
      auto isPlayed = [&](int kind) -> bool {
        if (column == "M_EffectContent.effect_type") return gvg::effectKind(kind).family;
        if (column == "M_SkillTarget.tgt_team") return gvg::teamKind(kind).side;
        return !column.starts_with("M_SkillTarget.tgt_type") || gvg::filterKind(kind).family;
      };
      for (const auto& row : file_.rows())
        if (!isPlayed(static_cast<int>(row[i].number)))
          report(std::max(row[0].line, row[i].line), name + ": battles have no rule for " + row[i].text);
    }
  }

  // Whatever lacks its date would never be seen.
  void checkDates() {
    for (std::size_t i = 0; i < file_.columns.count; ++i)
      if (const auto& column = file_.columns.fields[i]; column.type->kind == records::Kind::Written)
        for (const auto& row : file_.rows())
          if (row[i].line == 0) report(row[0].line, std::string(column.name()) + ": a date is missing");
  }

  // The set is stored before it is filled, so later calls find it under the same target.
  // "M_Item.item_id" is split at its dot into the table and the column.
  const std::set<double>& numbersOf(std::string_view target) {
    const auto [found, isNew] = numbers_.try_emplace(std::string(target));
    if (!isNew) return found->second;
    const std::size_t dot = target.find('.');
    const RowFile& file = rowsOf(std::string(target.substr(0, dot)));
    for (const auto& row : file.rows()) found->second.insert(file.number(row, target.substr(dot + 1)));
    return found->second;
  }

  pack::Job& job_;
  const gdTable& tables_;
  // This has to stand before file_, whose initializer already calls rowsOf and puts the first file
  // in here. A map doesn't move its elements when it grows, so file_ stays valid while other
  // tables are added.
  std::map<std::string, RowFile> files_;
  const RowFile& file_;
  std::map<std::string, std::set<double>> numbers_;
  std::vector<pack::Mistake> mistakes_;
};

}  // namespace

void listTables(pack::Maker& maker) {
  maker.countCode("src/tables");
  const auto tables = std::make_shared<gdTable>();
  // A misspelt file would otherwise be passed over, because the jobs below come from the known
  // tables and not from the files.
  for (const std::string& file : maker.files("tables", ".txt"))
    if (!tableOf(*tables, pack::stemOf(file))) throw pack::Mistake{file, 0, "there is no such table"};
  for (const gdTable::Entry& entry : tables->All())
    maker.add(entry.type,
              [tables, type = entry.type](pack::Job& job) { TableJob(job, *tables, type).run(); });
}
