#include "server/Database.h"

#include <fcntl.h>
#include <sqlite3.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <fstream>
#include <random>
#include <stdexcept>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/data/Cipher.h"
#include "server/DatabaseLog.h"

namespace server {
namespace {

namespace fs = std::filesystem;

struct SqliteError : std::runtime_error {
  SqliteError(int what, const char* text) : runtime_error(text), code(what) {}
  int code;
};

// A full disk or a missing right says nothing against the database.
bool isDamage(int code, const fs::path& file) {
  if (code == SQLITE_READONLY)  // then its header claims it, unless one of the files is
    return std::ranges::all_of(std::array{"", "-wal", "-shm"}, [&](const char* end) {
      const fs::path one = file.string() + end;
      return !fs::exists(one) || ::access(one.c_str(), W_OK) == 0;
    });
  return code == SQLITE_CORRUPT || code == SQLITE_NOTADB || code == SQLITE_ERROR;
}

Token holdAlone(const fs::path& folder) {
  const auto unwritable = [&](const std::string& reason) {
    return std::runtime_error("the game server can't write in " + folder.string() + ": " + reason);
  };
  try {
    createFolders(folder);
  } catch (const fs::filesystem_error& error) {
    throw unwritable(error.code().message());
  }
  if (::access(folder.c_str(), W_OK) != 0) throw unwritable(std::strerror(errno));
  const int held = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (held < 0) throw unwritable(std::strerror(errno));
  Token token([held] { ::close(held); });
  if (::flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK)
    throw std::runtime_error("another game server uses " + folder.string());
  return token;
}

// A free name beside the file: "damaged-1.db"
std::string nameBeside(const fs::path& file, const std::string& what) {
  for (int number = 1;; ++number) {
    const std::string name = file.parent_path() / (what + "-" + std::to_string(number) + ".db");
    if (!fs::exists(name) && !fs::exists(name + "-wal")) return name;
  }
}

// Its log goes along, or SQLite would play that into the next database of the same name.
std::string setAside(const fs::path& file) {
  const std::string aside = nameBeside(file, "damaged");
  const bool there = fs::exists(file);
  for (const char* end : {"", "-wal", "-shm"})
    if (fs::exists(file.string() + end)) fs::rename(file.string() + end, aside + end);
  return there ? " It is kept as " + aside + "." : "";
}

// "world.copy.db"
fs::path copyOf(fs::path file) { return file.replace_extension("copy.db"); }

// SQLite would play it into a backup that was copied over a newer database.
void keepForeignLog(const fs::path& file) {
  const fs::path log = file.string() + "-wal";
  if (!isOfAnotherState(log, file, copyOf(file))) return;
  const std::string kept = nameBeside(file, "unread") + "-wal";
  fs::rename(log, kept);
  Log::warning("The log beside " + file.string() + " is of another state, and is kept as " + kept + ".");
}

std::runtime_error unusable(const fs::path& file, const SqliteError& error) {
  return std::runtime_error("the game server can't use " + file.string() + ": " + error.what());
}

constexpr std::string_view fallenBehind = "it has fallen behind its copy";

// As the head of the copy has it. Both places say the same, so that one wrong bit makes no copy newer.
// One that can't be read counts for none.
int startsOf(const fs::path& copy) {
  std::array<char, 72> head{};
  if (!std::ifstream(copy, std::ios::binary).read(head.data(), head.size())) return 0;
  const auto numberAt = [&](std::size_t at) {
    int number = 0;
    for (std::size_t end = at + 4; at < end; ++at) number = number << 8 | static_cast<std::uint8_t>(head[at]);
    return number;
  };
  return std::min(numberAt(60), numberAt(68));
}

// The highest id that was given, as far as it can be read.
std::uint64_t lastIdOf(const fs::path& file) {
  std::uint64_t id = 0;
  sqlite3* opened = nullptr;
  if (sqlite3_open_v2(file.c_str(), &opened, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK)
    sqlite3_exec(
        opened, "SELECT last_id FROM counter",
        [](void* to, int, char** row, char**) {
          *static_cast<std::uint64_t*>(to) = std::strtoull(row[0] ? row[0] : "", nullptr, 10);
          return 0;
        },
        &id, nullptr);
  sqlite3_close(opened);
  return id;
}

}  // namespace

std::string checkSumOf(std::string_view json) { return toHex(sha1(bytesOf(json))).substr(0, 16); }

void Database::Close::operator()(sqlite3* connection) const { sqlite3_close(connection); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const fs::path& folder) {
  if (folder.empty()) {
    open(":memory:", true);
    return;
  }
  alone_ = holdAlone(folder);
  const fs::path file = folder / "world.db", copy = copyOf(file);
  std::string damage = open(file, !fs::exists(copy), startsOf(copy));
  if (damage == fallenBehind) {
    // Unless it is the copy that is damaged.
    const std::string flaw = open(copy, false);
    close();
    if (!flaw.empty()) {
      Log::warning(copy.string() + " is damaged: " + flaw + "." + setAside(copy));
      damage = open(file, false);
    }
  }
  if (!damage.empty()) replace(file, copy, damage);
  try {
    countStart();
  } catch (const SqliteError& error) {
    throw unusable(file, error);
  }
  copyTo(copy);
}

void Database::close() {
  statements_.clear();
  connection_.reset();
}

// What is wrong with the file, or nothing. One that has seen fewer starts than it should is an older one.
std::string Database::open(const fs::path& file, bool mayBeNew, int fewestStarts) try {
  // SQLite would take it for a new one.
  if (!mayBeNew && (!fs::exists(file) || fs::is_empty(file))) return "nothing is left of it";
  keepForeignLog(file);
  sqlite3* opened = nullptr;
  const int code = sqlite3_open(file.c_str(), &opened);
  connection_.reset(opened);
  check(code);
  sqlite3_busy_timeout(opened, 1000);
  sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 1, nullptr);  // a damaged file stays as found

  if (const std::string found = run("PRAGMA integrity_check(1)").at(0).at(0); found != "ok")
    throw SqliteError(SQLITE_CORRUPT, found.substr(found.rfind('\n') + 1).c_str());
  // SQLite takes a damaged log for a shorter one.
  if (starts() < fewestStarts) throw SqliteError(SQLITE_CORRUPT, fallenBehind.data());
  const bool hasLost = hasUnread(file);
  if (hasLost && isBehind(copyOf(file))) throw SqliteError(SQLITE_CORRUPT, fallenBehind.data());
  if (hasLost) keepUnread(file);
  run("PRAGMA journal_mode = WAL");
  run("PRAGMA synchronous = FULL");
  if (mayBeNew && run("SELECT name FROM sqlite_schema").empty()) create();
  run("SELECT kind, id, json, sum FROM records LIMIT 0");
  run("SELECT kind, name, id FROM names LIMIT 0");
  // Nobody knows which ids were given in what is lost.
  run("BEGIN");
  run(hasLost ? "UPDATE counter SET last_id = last_id + 1000000" : "UPDATE counter SET last_id = last_id");
  commit();
  sqlite3_db_config(opened, SQLITE_DBCONFIG_NO_CKPT_ON_CLOSE, 0, nullptr);
  return {};
} catch (const SqliteError& error) {
  close();
  if (!isDamage(error.code, file)) throw unusable(file, error);
  return error.what();
}

int Database::starts() {
  return std::max(std::stoi(run("PRAGMA user_version").at(0).at(0)),
                  std::stoi(run("PRAGMA application_id").at(0).at(0)));
}

// It also empties the log, so that the file alone holds all that its copy is about to.
void Database::countStart() {
  // Some are left out by chance, or two lives of one backup would have the same numbers.
  const std::string count = std::to_string(starts() + 1 + std::random_device()() % 1000);
  run("BEGIN");  // a disk may take long for each change
  run(("PRAGMA user_version = " + count).c_str());
  run(("PRAGMA application_id = " + count).c_str());
  run("COMMIT");
  run("PRAGMA wal_checkpoint(TRUNCATE)");
}

bool Database::hasUnread(const fs::path& file) {
  const auto log = readBytes(file.string() + "-wal");
  return log && holdsUnreadChanges(*log, std::stoul(run("PRAGMA page_size").at(0).at(0)));
}

// Whether the copy holds more than a database that has lost changes of its log. One from before the starts
// were counted shows it by its ids; one whose log was half written into it, by records that don't fit.
bool Database::isBehind(const fs::path& copy) {
  if (!fs::is_regular_file(copy)) return false;
  if (starts() == 0 &&
      lastIdOf(copy) > std::stoull(run("SELECT coalesce(max(last_id), 0) FROM counter").at(0).at(0)))
    return true;
  return std::ranges::any_of(run("SELECT json, sum FROM records WHERE sum <> ''"),
                             [](const auto& row) { return row[1] != checkSumOf(row[0]); });
}

// What the rest of a damaged log holds is gone from the world, but not for whoever can mend it. A copy of
// before the starts were counted may hold some of it; as each copy is a new file, a link keeps this one.
void Database::keepUnread(const fs::path& file) {
  const std::string told =
      "The log of " + file.string() + " is damaged, and the last changes in it are lost. ";
  const std::string kept = nameBeside(file, "unread");
  try {
    writeFile(kept + "-wal", *readBytes(file.string() + "-wal"));
    writeFile(kept, *readBytes(file));
    std::error_code none;
    fs::create_hard_link(copyOf(file), copyOf(kept), none);
    Log::warning(told + "It is kept as " + kept + "-wal.");
  } catch (const fs::filesystem_error& error) {
    std::error_code none;
    for (const char* end : {"", "-wal"}) fs::remove(kept + end, none);
    Log::warning(told + "It can't be kept: " + error.what());
  }
}

void Database::create() {
  run("BEGIN");
  run("CREATE TABLE records (kind TEXT, id INTEGER, json TEXT, sum TEXT, PRIMARY KEY (kind, id))");
  run("CREATE TABLE names (kind TEXT, name TEXT, id INTEGER, PRIMARY KEY (kind, name), UNIQUE (kind, id))");
  run("CREATE TABLE counter (last_id INTEGER UNIQUE)");  // by its index the check finds a wrong bit in it
  run("INSERT INTO counter VALUES (0)");
  run("COMMIT");
}

void Database::replace(const fs::path& file, const fs::path& copy, const std::string& damage) {
  std::string told = file.string() + " is damaged: " + damage + "." + setAside(file);
  if (const auto sound = readBytes(copy)) {
    writeFile(file, *sound);
    if (open(file, false).empty()) {
      // The copy doesn't know which ids were given after it was made.
      run("UPDATE counter SET last_id = last_id + 1000000");
      return Log::warning(told + " Its copy from the last start takes its place.");
    }
    told += " Its copy is damaged too." + setAside(file);
    removeFile(copy);
  }
  if (const std::string again = open(file, true); !again.empty())
    throw std::runtime_error(file.string() + ": " + again);
  Log::warning(told + " The world begins anew.");
}

void Database::copyTo(const fs::path& copy) try {
  sqlite3_int64 size = 0;
  const std::unique_ptr<unsigned char, void (*)(void*)> image(
      sqlite3_serialize(connection_.get(), "main", &size, 0), sqlite3_free);
  if (!image) throw std::runtime_error("it can't be read whole");
  writeFile(copy, ByteView(image.get(), static_cast<std::size_t>(size)));
} catch (const std::exception& error) {
  Log::warning("the game server goes on without a new copy of its database: " + std::string(error.what()));
}

void Database::check(int code) const {
  if (code != SQLITE_OK) throw SqliteError(code, sqlite3_errmsg(connection_.get()));
}

Database::Rows Database::run(const char* sql, std::initializer_list<Value> values) {
  auto& kept = statements_[sql];
  if (!kept) {
    sqlite3_stmt* prepared = nullptr;
    check(sqlite3_prepare_v2(connection_.get(), sql, -1, &prepared, nullptr));
    kept.reset(prepared);
  }
  sqlite3_stmt* const statement = kept.get();
  int place = 0;
  for (const Value& value : values)
    if (const auto* text = std::get_if<std::string_view>(&value))
      check(sqlite3_bind_text64(statement, ++place, text->empty() ? "" : text->data(), text->size(),
                                SQLITE_STATIC, SQLITE_UTF8));
    else
      check(sqlite3_bind_int64(statement, ++place, static_cast<sqlite3_int64>(std::get<0>(value))));

  Rows rows;
  while (sqlite3_step(statement) == SQLITE_ROW) {
    auto& row = rows.emplace_back();
    for (int column = 0; column < sqlite3_column_count(statement); ++column) {
      const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
      row.emplace_back(text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement, column)));
    }
  }
  check(sqlite3_reset(statement));
  return rows;
}

// The number of starts is written along, as it is: so each log begins with that of its file.
void Database::commit() {
  if (sqlite3_txn_state(connection_.get(), "main") == SQLITE_TXN_WRITE)
    run(("PRAGMA user_version = " + run("PRAGMA user_version").at(0).at(0)).c_str());
  run("COMMIT");
}

// It fails when SQLite has done it by itself already.
void Database::rollBack() noexcept { sqlite3_exec(connection_.get(), "ROLLBACK", nullptr, nullptr, nullptr); }

}  // namespace server
