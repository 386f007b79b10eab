#pragma once
#include <memory>

#include "tables/LangText.h"
#include "tables/TableFile.h"

namespace Table {

struct Schema {
  const char* hash;  // of the columns: 32 hexadecimal digits at the start of every file
  int width;         // of a row in the file, without its texts
};

// A master table, whatever its rows: what the start, the refresh and the packing tool do with all tables
// alike.
//
// Rows stand in the order in which they came. One that is replaced keeps its place; a new one takes the place
// that was freed last, or stands at the end. Rows stay in memory, and as they are, as long as the table.
class AnyTable {
 public:
  AnyTable(const AnyTable&) = delete;
  AnyTable& operator=(const AnyTable&) = delete;

  const Schema schema;
  const records::Record& columns() const { return vector_.type.element->record(); }

  int Count() const { return static_cast<int>(index_.size()); }
  bool IsReadFailure() const { return readFailure_.value_or(false); }  // its own file had other columns

  // Takes the rows of a file in place of its own, or stays as it is.
  TableFile::Reading LoadBinary(ByteView file);
  Bytes SaveBinary() const { return TableFile::write(schema.hash, columns(), places_); }
  void SaveBinary(const std::string& path) const;

  // An array of rows with the columns' names as members. Each replaces the row with its key, or is added.
  // When it can't be read nothing changes, and the reason is given.
  std::string AddParams(std::string_view json);
  void Remove(std::int64_t key);

 protected:
  // A vector of rows; of what type, only the table's class knows.
  struct Vector {
    const records::Type& type;
    void* (*create)();
    void (*destroy)(void* vector);
  };
  using Rows = std::unique_ptr<void, void (*)(void*)>;

  AnyTable(const Schema& schema, const Vector& vector);
  ~AnyTable();

  Rows newRows() const { return {vector_.create(), vector_.destroy}; }
  void add(Rows rows);
  const void* find(std::int64_t key) const;
  std::int64_t lastKey() const { return index_.empty() ? 0 : index_.back().key; }
  const std::vector<const void*>& places() const { return places_; }

 private:
  struct Entry {
    std::int64_t key;
    std::size_t place;
  };
  using Index = std::vector<Entry>;
  Index::const_iterator position(std::int64_t key) const;  // where it is, or would be
  std::vector<const void*> each(const Rows& rows) const;
  std::int64_t keyOf(const void* row) const;

  const Vector vector_;
  std::vector<Rows> memory_;
  std::vector<const void*> places_;  // null where a row was removed
  std::vector<std::size_t> free_;
  Index index_;                      // by key
  std::optional<bool> readFailure_;  // unset until a file was tried
};

}  // namespace Table
