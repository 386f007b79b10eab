#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "app/Debug.h"

// Records that are found by their number and stand in the order in which they came: a newer record of the
// same number takes the place of the older. `Key` is the field of the number, or a function.
//
// The store owns them: a pointer or reference lasts until the next reply. Keep the number, not the record.
template <class T, auto Key>
class gdRecords {
 public:
  using Number = std::remove_cvref_t<std::invoke_result_t<decltype(Key), const T&>>;
  static Number numberOf(const T& record) { return std::invoke(Key, record); }

  // Null when there is none.
  const T* find(Number number) const { return at(number); }
  T* find(Number number) { return const_cast<T*>(at(number)); }
  bool contains(Number number) const { return places_.contains(number); }

  bool empty() const { return records_.empty(); }
  std::size_t size() const { return records_.size(); }
  auto begin() const { return records_.begin(); }
  auto end() const { return records_.end(); }
  auto begin() { return records_.begin(); }  // the numbers must stay as they are
  auto end() { return records_.end(); }
  const T& operator[](std::size_t index) const { return records_[index]; }

  void set(T record) {
    const auto [place, added] = places_.try_emplace(numberOf(record), records_.size());
    if (added)
      records_.push_back(std::move(record));
    else
      records_[place->second] = std::move(record);
  }
  // False when its number is there already; that record stays.
  bool add(T record) {
    if (!places_.try_emplace(numberOf(record), records_.size()).second) return false;
    records_.push_back(std::move(record));
    return true;
  }
  template <class Condition>
  void eraseIf(Condition condition) {
    if (std::erase_if(records_, condition)) index();
  }
  void erase(Number number) {
    if (contains(number)) eraseIf([&](const T& record) { return numberOf(record) == number; });
  }
  void clear() { *this = {}; }
  // Records that are equal in this order keep the one they had.
  template <class Less>
  void sort(Less less) {
    std::stable_sort(records_.begin(), records_.end(), less);
    index();
  }

 private:
  const T* at(Number number) const {
    const auto place = places_.find(number);
    return place == places_.end() ? nullptr : &records_[place->second];
  }
  void index() {
    places_.clear();
    for (const T& record : records_) places_.emplace(numberOf(record), places_.size());
  }

  std::vector<T> records_;
  std::unordered_map<Number, std::size_t> places_;
};

// As `find`, for numbers that should be there: the log tells of others.
template <class T, auto Key>
const T* lookUp(const gdRecords<T, Key>& store, typename gdRecords<T, Key>::Number number,
                std::string_view complaint) {
  const T* record = store.find(number);
  if (!record) Debug::LogWarning("#METHOD# " + std::string(complaint) + " : " + std::to_string(number));
  return record;
}

// A column of a row or record that may be missing.
template <class Row, class Owner, class Value>
Value column(const Row* row, Value Owner::*field) {
  return row ? row->*field : Value();
}

// How a store takes over what a reply brings. (The fifth way, values that were sent and hold now, needs no
// help.) An array that the reply lacks is none.

// Only new ones are added.
template <class T, auto Key, class R>
void add(gdRecords<T, Key>& store, const std::optional<std::vector<R>>& records, std::string_view name) {
  if (!records) return;
  for (const R& record : *records)
    if (!store.add(T{record}))
      Debug::LogError(std::string(name) + " already exists :" + std::to_string(store.numberOf(T{record})));
}

// Only what came is held from now on. The first record of a number stays; `name` tells of others in the log.
template <class T, auto Key, class R>
void refill(gdRecords<T, Key>& store, const std::optional<std::vector<R>>& records, std::string_view name) {
  store.clear();
  add(store, records, name);
}

// New records are added, and those of held numbers replaced.
template <class T, auto Key, class R>
void update(gdRecords<T, Key>& store, const std::optional<std::vector<R>>& records) {
  if (!records) return;
  for (const R& record : *records) store.set(T{record});
}

// Only those that are held already are replaced.
template <class T, auto Key, class R>
void updateHeld(gdRecords<T, Key>& store, const std::optional<std::vector<R>>& records) {
  if (!records) return;
  for (const R& record : *records)
    if (T made{record}; store.contains(store.numberOf(made))) store.set(std::move(made));
}

template <class T, auto Key>
void removeAll(gdRecords<T, Key>& store, const std::optional<std::vector<std::uint64_t>>& numbers) {
  if (!numbers) return;
  std::vector<std::uint64_t> sorted = *numbers;
  std::sort(sorted.begin(), sorted.end());
  store.eraseIf([&](const T& record) {
    return std::binary_search(sorted.begin(), sorted.end(), store.numberOf(record));
  });
}

// A list without numbers.
template <class T, class R>
void refill(std::vector<T>& list, const std::optional<std::vector<R>>& records) {
  list.clear();
  if (!records) return;
  for (const R& record : *records) list.push_back(T{record});
}
