#pragma once
#include "tables/AnyTable.h"

namespace Table {

// A table with its rows, which are found by their first column. docs/tables.md shows how to write one.
template <class TypeValue>
class BaseTable : public AnyTable {
 public:
  using Param = TypeValue;

  // Null when there is no such row.
  const Param* Item(std::int64_t key) const { return static_cast<const Param*>(find(key)); }
  std::int64_t KeyMax() const { return lastKey(); }

  using AnyTable::AddParams;
  void AddParams(std::vector<Param> rows) {
    Rows own = newRows();
    *static_cast<std::vector<Param>*>(own.get()) = std::move(rows);
    add(std::move(own));
  }
  void AddParam(const Param& row) { AddParams(std::vector<Param>{row}); }

  // All rows in their order: `for (const auto& row : table)`, or as a list that later changes leave alone.
  class Iterator;
  Iterator begin() const { return {places().data(), places().data() + places().size()}; }
  Iterator end() const { return {places().data() + places().size(), places().data() + places().size()}; }
  std::vector<const Param*> GetList() const {
    std::vector<const Param*> rows;
    for (const Param& row : *this) rows.push_back(&row);
    return rows;
  }

 protected:
  BaseTable(const char* hash, int width)
      : AnyTable({hash, width},
                 {records::typeOf<std::vector<Param>>, []() -> void* { return new std::vector<Param>; },
                  [](void* rows) { delete static_cast<std::vector<Param>*>(rows); }}) {}
};

template <class TypeValue>
class BaseTable<TypeValue>::Iterator {
 public:
  Iterator(const void* const* at, const void* const* end) : at_(at), end_(end) { skip(); }
  const Param& operator*() const { return *static_cast<const Param*>(*at_); }
  Iterator& operator++() {
    ++at_;
    skip();
    return *this;
  }
  bool operator==(const Iterator&) const = default;

 private:
  void skip() {
    while (at_ != end_ && !*at_) ++at_;
  }
  const void *const *at_, *const *end_;
};

}  // namespace Table
