/*
 * Keeps the records in use as objects in `held_`, each beside the JSON text it was last read from
 * or written as. Callers change the objects directly, and `writeChanges` finds what changed by
 * writing each one to text again and comparing. Queries that look into the table itself therefore
 * call `writeChanges` first. All of it runs in one database transaction, which the constructor
 * begins and the destructor rolls back unless `commit` has finished.
 */
#include "server/Transaction.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "server/Database.h"

namespace server {
namespace {

// A type of its own, so that `has` can turn this case into "none" while other errors still reach
// the caller.
struct Unreadable : std::runtime_error {
  using runtime_error::runtime_error;
};

std::string textOf(const Transaction::Held& held) { return json::write(held.shape->type, held.now.get()); }

std::string faceOf(const Transaction::Held& held) {
  return held.shape->face ? held.shape->face(held.now.get()) : "";
}
// Faces lie in the same table as their records, with the same id: "player" 7 has its face at
// "player face" 7.
std::string faceKind(std::string_view kind) { return std::string(kind) + " face"; }

std::uint64_t numberIn(const std::vector<std::string>& row) { return std::stoull(row.at(0)); }

}  // namespace

Transaction::Transaction(Database& database) : database_(database) { database_.run("BEGIN"); }

Transaction::~Transaction() {
  if (open_) database_.rollBack();
}

void Transaction::commit() {
  writeChanges();
  database_.commit();
  // Only now, so that a failure in either step above still ends in a rollback.
  open_ = false;
}

bool Transaction::hasChanged() {
  writeChanges();
  return std::exchange(changed_, false);
}

void Transaction::takeAsStored() {
  // With the present text as the baseline, `writeChanges` sees no difference. A later change
  // writes the whole record, including what was passed over here.
  for (auto& [key, held] : held_) held.text = textOf(held);
}

const Transaction::Held& Transaction::hold(std::string_view kind, const Shape& shape, std::uint64_t id,
                                           const void* unchanged) {
  if (const auto at = held_.find({kind, id}); at != held_.end()) {
    // Each type has its own shape, so another address means another type, and the cast in `get`
    // would be wrong.
    if (at->second.shape != &shape) throw std::logic_error("two records are called " + std::string(kind));
    return at->second;
  }
  auto rows = database_.run("SELECT json, sum FROM records WHERE kind = ? AND id = ?", {kind, id});
  Held held{.shape = &shape,
            .now = unchanged && rows.empty() ? shape.copy(unchanged) : shape.make(),
            .stored = !rows.empty()};
  held.text = held.stored ? std::move(rows[0][0]) : textOf(held);
  if (held.stored) {
    const std::string& sum = rows[0][1];
    const std::string reason = sum.empty() || sum == checkSumOf(held.text)
                                   ? json::read(held.text, shape.type, held.now.get())
                                   : "its check sum is wrong";
    // Thrown before the record enters `held_`, so `writeChanges` can't write over the stored row.
    if (!reason.empty())
      throw Unreadable("the record \"" + std::string(kind) + "\" " + std::to_string(id) +
                       " can't be read and is left as it is: " + reason);
  }
  if (held.stored) held.face = faceOf(held);
  held.before = shape.copy(held.now.get());
  // The key is only a view of `kind`, which must outlast the transaction, as `T::kind` does. Map
  // entries stay in place, and a later `hold` returns this same one.
  return held_[{kind, id}] = std::move(held);
}

bool Transaction::has(std::string_view kind, const Shape& shape, std::uint64_t id) try {
  const Held& held = hold(kind, shape, id);
  // A record that `get` made but nobody changed doesn't count as present.
  return held.stored || textOf(held) != held.text;
} catch (const Unreadable& error) {
  Log::error(error.what());
  return false;
}

// The record must be held and already blank, as the public `erase` leaves it. Taking the blank
// text as the baseline keeps `writeChanges` from storing it again, until somebody fills it anew.
void Transaction::erase(std::string_view kind, std::uint64_t id) {
  Held& held = held_.at({kind, id});
  for (const std::string& each : {std::string(kind), faceKind(kind)})
    database_.run("DELETE FROM records WHERE kind = ? AND id = ?", {each, id});
  held.text = textOf(held);
  changed_ |= std::exchange(held.stored, false);
  held.face.clear();
}

std::vector<std::uint64_t> Transaction::ids(std::string_view kind) {
  writeChanges();
  std::vector<std::uint64_t> all;
  for (const auto& row : database_.run("SELECT id FROM records WHERE kind = ? ORDER BY id", {kind}))
    all.push_back(numberIn(row));
  return all;
}

std::vector<void*> Transaction::all(std::string_view kind, const Shape& shape) {
  for (const auto& row : database_.run("SELECT id FROM records WHERE kind = ?", {kind}))
    has(kind, shape, numberIn(row));  // holds it, unless it can't be read
  std::vector<void*> records;
  // Keys sort by kind and then id, so the records of a kind lie together, beginning at the lowest
  // id.
  for (auto at = held_.lower_bound({kind, 0}); at != held_.end() && at->first.first == kind; ++at)
    records.push_back(at->second.now.get());
  return records;
}

std::vector<std::string> Transaction::faces(std::string_view kind, const Shape& shape) {
  writeChanges();
  const std::string own = faceKind(kind);
  // Records from before there were faces have none until somebody looks.
  for (const auto& row : database_.run(
           "SELECT id FROM records WHERE kind = ? AND id NOT IN (SELECT id FROM records WHERE kind = ?)",
           {kind, own}))
    if (const std::uint64_t id = numberIn(row); has(kind, shape, id))
      write(own, id, faceOf(hold(kind, shape, id)));
  std::vector<std::string> all;
  for (auto& row : database_.run("SELECT json FROM records WHERE kind = ?", {own}))
    all.push_back(std::move(row[0]));
  return all;
}

void Transaction::writeChanges() {
  for (auto& [key, held] : held_) {
    std::string text = textOf(held);
    if (text == held.text) continue;
    write(key.first, key.second, text);
    // A player who only spends an item gets a new record row, but the face, which shows no items,
    // isn't written again.
    if (std::string face = faceOf(held); face != held.face)
      write(faceKind(key.first), key.second, held.face = std::move(face));
    held.text = std::move(text);
    held.stored = changed_ = true;
  }
}

void Transaction::write(std::string_view kind, std::uint64_t id, std::string_view text) {
  database_.run("INSERT OR REPLACE INTO records VALUES (?, ?, ?, ?)", {kind, id, text, checkSumOf(text)});
}

std::uint64_t Transaction::newId() {
  // The counter is raised inside the transaction, so a rollback takes the number back together
  // with the records that used it.
  return numberIn(database_.run("UPDATE counter SET last_id = last_id + 1 RETURNING last_id").at(0));
}

void Transaction::setName(std::string_view kind, std::uint64_t id, std::string_view name) {
  if (name.empty())
    database_.run("DELETE FROM names WHERE kind = ? AND id = ?", {kind, id});
  else if (named(kind, name) != id)
    database_.run("INSERT OR REPLACE INTO names VALUES (?, ?, ?)", {kind, name, id});
}

std::uint64_t Transaction::named(std::string_view kind, std::string_view name) {
  const auto rows = database_.run("SELECT id FROM names WHERE kind = ? AND name = ?", {kind, name});
  return rows.empty() ? 0 : numberIn(rows[0]);
}

std::string Transaction::nameOf(std::string_view kind, std::uint64_t id) {
  const auto rows = database_.run("SELECT name FROM names WHERE kind = ? AND id = ?", {kind, id});
  return rows.empty() ? "" : rows[0][0];
}

}  // namespace server
