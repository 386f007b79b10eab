#pragma once
#include <functional>

#include "app/bsSingleton.h"
#include "engine/base/Bytes.h"

namespace Table {
class AnyTable;
#define TABLE(property, type) struct type;
#include "tables/all.inc"
#undef TABLE
}  // namespace Table

// All master tables: `gdTable::Instance()->Unit.Item(unit_id)`, with "tables/rows/M_Unit.h" for the class.
class gdTable : public bsSingleton<gdTable> {
  struct Tables;
  const std::unique_ptr<Tables> tables_;

 public:
  gdTable();
  ~gdTable();

#define TABLE(property, type) Table::type& property;
#include "tables/all.inc"
#undef TABLE

  // A file that came with the game, or nothing. Whoever starts the game sets it.
  static inline std::function<std::optional<Bytes>(const std::string& path)> BuiltIn;

  // All tables from the game's own files. Throws std::runtime_error when one is missing or broken.
  void CreateRegident();
  // Those of which the server sent newer ones, from the copies on the device. A copy that can't be used is
  // deleted and the table stays as it is; the answer is false then, and the server has to send everything
  // again.
  bool CreateDownload();
  void DeleteDownloadAll();

  // Where a table's file is: among the game's own, or the copy on the device.
  static std::string GetPath(const std::string& name, bool is_local);

  struct Entry {
    const char *property, *type;
    Table::AnyTable& table;
  };
  const std::vector<Entry>& All() const { return all_; }
  Table::AnyTable* Find(std::string_view property) const;  // null when there is none of this name

  // The text of an eStringTable id; empty when there is none.
  static const std::string& GetString(std::int32_t id);
  static const std::string& GetWebViewURL(const auto& row) { return row.url_android; }

 private:
  const std::vector<Entry> all_;
};
