#pragma once
#include <filesystem>
#include <variant>

#include "engine/base/Token.h"

struct sqlite3;
struct sqlite3_stmt;

namespace server {

// That of a record's JSON, in its row. One wrong bit in a member's name would still be JSON, and the member
// would count as missing. Whoever edits a record by hand empties its sum.
std::string checkSumOf(std::string_view json);

// The SQLite file with all that the server keeps; answers reach it through a `Transaction`.
//
// At each start a sound database is copied beside itself. A damaged one is set aside, and the copy takes its
// place. Every start is counted, so that a database that has fallen behind its copy is known for damaged.
class Database {
 public:
  // Without a folder it lives in memory. Throws std::runtime_error when the folder can't be written or
  // another server uses it.
  explicit Database(const std::filesystem::path& folder);

  using Value = std::variant<std::uint64_t, std::string_view>;
  using Rows = std::vector<std::vector<std::string>>;
  // One statement, with a value for each "?". Throws std::runtime_error.
  Rows run(const char* sql, std::initializer_list<Value> values = {});
  void commit();  // what "BEGIN" has begun
  void rollBack() noexcept;

 private:
  std::string open(const std::filesystem::path& file, bool mayBeNew, int fewestStarts = 0);
  void close();
  void create();
  bool hasUnread(const std::filesystem::path& file);
  bool isBehind(const std::filesystem::path& copy);
  void keepUnread(const std::filesystem::path& file);
  int starts();  // so far
  void countStart();
  void replace(const std::filesystem::path& file, const std::filesystem::path& copy,
               const std::string& damage);
  void copyTo(const std::filesystem::path& copy);
  void check(int code) const;

  struct Close {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
  };
  Token alone_;
  std::unique_ptr<sqlite3, Close> connection_;
  std::map<std::string, std::unique_ptr<sqlite3_stmt, Close>, std::less<>> statements_;
};

}  // namespace server
