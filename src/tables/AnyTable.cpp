/*
 * Holds the rows of a table whose columns are known only through a schema, and finds them by a
 * whole-number key. Rows stay in the blocks into which they were read, which memory_ owns; places_
 * points at them, and index_, sorted by key, leads from a key to a place. Loading a binary file
 * replaces places and index together, while JSON rows are merged one by one.
 */
#include "tables/AnyTable.h"

#include <cstring>

#include "engine/base/Files.h"
#include "engine/data/Json.h"

namespace Table {

using TableFile::Reading;

AnyTable::AnyTable(const Schema& of, const Vector& vector) : schema(of), vector_(vector) {}
AnyTable::~AnyTable() = default;

Reading AnyTable::LoadBinary(ByteView file) {
  // Read into rows of their own, so a file that fails leaves the table as it was.
  Rows rows = newRows();
  const Reading reading = TableFile::read(file, schema.hash, vector_.type, rows.get());
  if (reading == Reading::OtherColumns && !readFailure_) readFailure_ = true;
  if (reading != Reading::Done) return reading;

  std::vector<const void*> places = each(rows);
  Index index(places.size());
  for (std::size_t i = 0; i < places.size(); ++i) index[i] = {keyOf(places[i]), i};
  const auto earlier = [](Entry a, Entry b) { return a.key < b.key; };
  if (!std::is_sorted(index.begin(), index.end(), earlier)) std::sort(index.begin(), index.end(), earlier);
  const auto same = [](Entry a, Entry b) { return a.key == b.key; };
  // After sorting, equal keys are neighbours. A file with a repeated key is refused, whereas in
  // add the later row wins.
  if (std::adjacent_find(index.begin(), index.end(), same) != index.end()) return Reading::Broken;

  // Earlier blocks are kept, so row pointers handed out before a reload still point at their old
  // rows.
  memory_.push_back(std::move(rows));
  places_ = std::move(places);
  free_.clear();
  index_ = std::move(index);
  readFailure_ = false;
  return Reading::Done;
}

void AnyTable::SaveBinary(const std::string& path) const {
  createFolders(std::filesystem::path(path).parent_path());
  writeFile(path, SaveBinary());
}

std::string AnyTable::AddParams(std::string_view json) {
  Rows rows = newRows();
  // An empty reason means success; otherwise no row is added.
  std::string reason = json::read(json, vector_.type, rows.get());
  if (reason.empty()) add(std::move(rows));
  return reason;
}

void AnyTable::add(Rows rows) {
  for (const void* row : each(rows)) {
    const std::int64_t key = keyOf(row);
    const auto entry = position(key);
    if (entry != index_.end() && entry->key == key) {
      places_[entry->place] = row;
    } else if (free_.empty()) {
      index_.insert(entry, {key, places_.size()});
      places_.push_back(row);
    } else {
      // Reuses a place that Remove left. With keys 5 and 9 at places 0 and 1, removing 5 frees
      // place 0, and a new key 7 gets it.
      index_.insert(entry, {key, free_.back()});
      places_[free_.back()] = row;
      free_.pop_back();
    }
  }
  memory_.push_back(std::move(rows));
}

void AnyTable::Remove(std::int64_t key) {
  const auto entry = position(key);
  if (entry == index_.end() || entry->key != key) return;
  // The place stays, empty, because erasing it would shift the places that other entries name.
  places_[entry->place] = nullptr;
  free_.push_back(entry->place);
  index_.erase(entry);
}

const void* AnyTable::find(std::int64_t key) const {
  const auto entry = position(key);
  return entry != index_.end() && entry->key == key ? places_[entry->place] : nullptr;
}

AnyTable::Index::const_iterator AnyTable::position(std::int64_t key) const {
  return std::lower_bound(index_.begin(), index_.end(), key,
                          [](Entry entry, std::int64_t k) { return entry.key < k; });
}

std::vector<const void*> AnyTable::each(const Rows& rows) const {
  const auto [first, count] = vector_.type.elements(rows.get());
  std::vector<const void*> all(count);
  for (std::size_t i = 0; i < count; ++i)
    all[i] = static_cast<const char*>(first) + i * vector_.type.element->size;
  return all;
}

// The first column is the key.
std::int64_t AnyTable::keyOf(const void* row) const {
  const records::Field& column = *columns().begin();
  // The zero matters only for its type, which tells how to read the column.
  return records::withNumber(column.type->kind, [value = column.of(row)](auto zero) {
    return static_cast<std::int64_t>(*static_cast<const decltype(zero)*>(value));
  });
}

}  // namespace Table
