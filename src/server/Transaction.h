#pragma once
#include "engine/data/Json.h"
#include "server/RecordShape.h"

namespace server {

class Database;

// The records of the database, by kind and id. All that is changed in them is written by `commit`, together;
// without it nothing is.
//
//   struct Guild {
//     static constexpr const char* kind = "guild";
//     std::string name;
//     RECORD(Guild, name)
//   };
//   store.get<Guild>(store.newId()).name = "…";
class Transaction {
 public:
  explicit Transaction(Database& database);
  Transaction(const Transaction&) = delete;
  ~Transaction();
  void commit();      // on the disk when it returns
  bool hasChanged();  // any record, since this was last asked
  // What has changed so far isn't written, unless its record changes further.
  void takeAsStored();

  // As it is stored, or else a new one, which is stored once it is changed. The reference lasts as long as
  // the transaction. A record that can't be read stays as it is, and this throws std::runtime_error.
  template <class T>
  T& get(std::uint64_t id) {
    return *static_cast<T*>(hold(T::kind, shapeOf<T>, id).now.get());
  }
  // The same for a record that is `unchanged` as long as none is stored.
  template <class T>
  T& get(std::uint64_t id, const T& unchanged) {
    return *static_cast<T*>(hold(T::kind, shapeOf<T>, id, &unchanged).now.get());
  }
  // Null when there is none, and with a line in the log when it can't be read.
  template <class T>
  T* find(std::uint64_t id) {
    return has(T::kind, shapeOf<T>, id) ? &get<T>(id) : nullptr;
  }
  // Takes the place of whatever is stored, even where that can't be read.
  template <class T>
  void replace(std::uint64_t id, const T& record) {
    write(T::kind, id, json::write(shapeOf<T>.type, &record));
  }
  template <class T>
  void erase(std::uint64_t id) {
    get<T>(id) = {};
    erase(T::kind, id);
  }
  template <class T>
  std::vector<std::uint64_t> ids() {
    return ids(T::kind);
  }
  // Those that are stored and can be read, and those that `get` gave out, of which some may be blank.
  template <class T>
  std::vector<T*> all() {
    std::vector<T*> records;
    for (void* record : all(T::kind, shapeOf<T>)) records.push_back(static_cast<T*>(record));
    return records;
  }
  // What all records of a kind show in a search. It is kept beside them, as whole ones take long to read.
  template <class T>
  auto faces() {
    std::vector<decltype(std::declval<T>().face())> read;
    for (const std::string& text : faces(T::kind, shapeOf<T>))
      if (auto face = fromJson<typename decltype(read)::value_type>(text)) read.push_back(*std::move(face));
    return read;
  }
  std::uint64_t newId();  // that no record of any kind ever had

  // Names lead to ids, also where the record can't be read. Within a kind, such as "device", a name has one
  // id and an id one name: giving it takes it from whoever had it.
  void setName(std::string_view kind, std::uint64_t id, std::string_view name);  // an empty one is none
  std::uint64_t named(std::string_view kind, std::string_view name);             // 0 for nobody
  std::string nameOf(std::string_view kind, std::uint64_t id);

  struct Held {
    const Shape* shape;
    std::shared_ptr<void> now;
    std::shared_ptr<const void> before;  // this transaction
    std::string text, face;              // as last read or written
    bool stored;
  };
  const Held& hold(std::string_view kind, const Shape& shape, std::uint64_t id,
                   const void* unchanged = nullptr);

 private:
  bool has(std::string_view kind, const Shape& shape, std::uint64_t id);
  void erase(std::string_view kind, std::uint64_t id);
  std::vector<std::uint64_t> ids(std::string_view kind);
  std::vector<void*> all(std::string_view kind, const Shape& shape);
  std::vector<std::string> faces(std::string_view kind, const Shape& shape);
  void writeChanges();
  void write(std::string_view kind, std::uint64_t id, std::string_view text);

  Database& database_;
  std::map<std::pair<std::string_view, std::uint64_t>, Held> held_;
  bool changed_ = false, open_ = true;
};

}  // namespace server
