/*
 * Runs the server's database through kills, damaged files, swapped backups and missing rights, and
 * checks who is still known afterwards. Many tests enter players, stop or kill the server, change
 * the bytes of world.db, its copy or its log, and start again. Which player must survive depends
 * on the starts between: a start empties the log into world.db and copies that, so whoever entered
 * before it is in both files, and whoever came later may be only in the log.
 */
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "server/Server_test.h"

using namespace eStatusCodeTable;
using namespace testing;
using server::Call;
using server::Transaction;
namespace fs = std::filesystem;

namespace {

struct DatabaseTest : ServerTest {
  DatabaseTest() {
    Log::setSink([this](Log::Level level, std::string_view line) {
      if (level >= Log::Level::Warning) said += std::string(line) + "\n";
    });
  }
  ~DatabaseTest() override { Log::setSink(nullptr); }

  int authOf(const std::string& uuid) {
    headers["x-uuid"] = uuid;
    return post("base/auth").status;
  }

  // What a kill leaves, and perhaps a damaged disk: the log is still there.
  void kill(const std::function<void(std::string& log)>& damage = {}) {
    // Both files are read while the server still runs, because a clean stop folds the log into the
    // database and removes it. Written back afterwards, they make the next start find the log as a
    // kill would leave it.
    const std::string world = *readText(file);
    std::string left = *readText(log);
    stop();
    if (damage) damage(left);
    writeFile(file, world);
    writeFile(log, left);
  }

  const fs::path file = device.dataFolder / "world.db", copy = device.dataFolder / "world.copy.db",
                 log = device.dataFolder / "world.db-wal";
  std::string said;
};

struct Note {
  static constexpr const char* kind = "note";
  std::string text;
  RECORD(Note, text)
};

TEST_F(DatabaseTest, KeepsAllOfATransactionOrNothing) {
  const auto write = [&](const char* text, bool commit) {
    Transaction store(world->database);
    for (const std::uint64_t id : store.ids<Note>()) store.erase<Note>(id);
    const std::uint64_t first = store.newId(), second = store.newId();
    store.get<Note>(first).text = store.get<Note>(second).text = text;
    store.setName("title", second, text);
    store.get<Note>(99);  // only looked at
    EXPECT_THAT(store.ids<Note>(), ElementsAre(first, second));
    if (commit) store.commit();
  };
  // These take the ids 1 and 2, then 3 and 4. The third call leaves without commit(), so its two
  // notes, its name and the erasing of 3 and 4 must all be undone.
  write("erased", true);
  write("kept", true);
  write("undone", false);
  restart();

  Transaction store(world->database);
  EXPECT_THAT(store.ids<Note>(), ElementsAre(3, 4)) << "the ids of those that were erased aren't given again";
  EXPECT_EQ(store.find<Note>(1), nullptr);
  EXPECT_THAT(store.find<Note>(3), Pointee(Field(&Note::text, "kept")));
  EXPECT_EQ(store.named("title", "kept"), 4u);
  EXPECT_EQ(store.named("title", "undone"), 0u);
}

TEST_F(DatabaseTest, AFullDiskFailsTheRequestAndNothingElse) {
  enter("A");
  world->database.run("PRAGMA max_page_count = 1");  // as large as it is
  // Several may still fit into free room of the pages that are there. The loop gives up at 20, and
  // then the missing message fails the test.
  int players = 1;
  const auto regist = [&] {
    headers["x-uuid"] = std::to_string(players);
    return post("player/regist", R"({"player_name":"ナギ"})").status;
  };
  while (players < 20 && regist() == SC_OK) ++players;
  EXPECT_THAT(said, HasSubstr("disk is full"));
  EXPECT_EQ(authOf(std::to_string(players)), SC_RequiredPlayerInfo);

  world->database.run("PRAGMA max_page_count = 100000");
  EXPECT_EQ(regist(), SC_OK);
  // If uuid 7 was the one that failed, 1 to 6 had got in before; with 7 now and A there are 8.
  change([&](Call& call) { EXPECT_THAT(call.store.ids<server::Player>(), SizeIs(players + 1)); });
}

TEST_F(DatabaseTest, AGarbledRecordStopsOnlyItsOwnPlayer) {
  // The first is no whole JSON and has no sum to betray it; the second is still JSON, and only the
  // sum kept from before shows the change.
  for (const char* garble :
       {"json = substr(json, 1, 99), sum = NULL", "json = replace(json, 'u_unit', 'u_unkt')"}) {
    enter(garble);
    const std::uint64_t id = player_id;
    const auto stored = [&] {
      return world->database.run("SELECT json, sum FROM records WHERE kind = 'player' AND id = ?", {id});
    };
    world->database.run(
        ("UPDATE records SET " + std::string(garble) + " WHERE kind = 'player' AND id = ?").c_str(), {id});
    const auto garbled = stored();
    EXPECT_EQ(post("player/name", R"({"player_name":"ソラ"})").status, SC_InternalServerError);
    restart();

    said.clear();
    EXPECT_EQ(authOf(garble), SC_InternalServerError) << "and not a new registration";
    EXPECT_EQ(post("player/regist", R"({"player_name":"ナギ"})").status, SC_InternalServerError);
    EXPECT_THAT(said, HasSubstr("\"player\" " + std::to_string(id) + " can't be read"));

    enter(std::string("beside ") + garble);
    EXPECT_GT(player_id, id);
    change([&](Call& call) { EXPECT_EQ(call.store.find<server::Player>(id), nullptr); });
    EXPECT_EQ(stored(), garbled);
  }
}

TEST_F(DatabaseTest, ADamagedOneIsSetAsideAndItsCopyTakesItsPlace) {
  const std::function<void(std::string&)> damages[] = {
      [](std::string& bytes) { bytes.replace(0, 6, "garble"); },
      [](std::string& bytes) { bytes[18] = 9; },  // a version that can only be read
      [](std::string& bytes) { bytes.replace(bytes.find("last_id"), 1, "m"); },
      [](std::string& bytes) { bytes.replace(bytes.find("devicefirst"), 1, "e"); },  // an index then differs
      [](std::string& bytes) { bytes.replace(4096, 100, 100, 'x'); },
      [](std::string& bytes) { bytes.resize(bytes.size() / 2); },
      [](std::string& bytes) { bytes.clear(); }};
  enter("first");
  restart();
  EXPECT_EQ(said, "");
  std::uint64_t highest = player_id;
  int number = 0;
  for (const auto& damage : damages) {
    SCOPED_TRACE(++number);
    enter("after the copy");
    // replace() moves the counter on by 1000000, so the new player can't get the id of the one
    // that was lost with the damaged file.
    EXPECT_GT(player_id, std::exchange(highest, player_id)) << "no id is given twice";
    stop();
    std::string bytes = *readText(file);
    damage(bytes);
    writeFile(file, bytes);

    said.clear();
    restart();
    const fs::path aside = device.dataFolder / ("damaged-" + std::to_string(number) + ".db");
    EXPECT_THAT(said,
                AllOf(HasSubstr(aside.string()), HasSubstr("copy from the last start takes its place")));
    EXPECT_TRUE(readText(aside) == bytes);
    EXPECT_EQ(authOf("after the copy"), SC_RequiredPlayerInfo);
    EXPECT_EQ(authOf("first"), SC_OK);
  }
}

TEST_F(DatabaseTest, ADamagedLogIsKeptAndTakesNothingFromBeforeTheStart) {
  enter("first");
  kill();
  restart();
  EXPECT_EQ(said, "") << "a kill alone harms nothing";
  enter("second");
  std::string whole;
  kill([&](const std::string& log) { whole = log; });
  restart();
  ASSERT_EQ(said, "");
  ASSERT_EQ(authOf("second"), SC_OK);

  int number = 0;
  // Of a log of 100000 bytes these hit bytes 0, 1000, 50000 and 99900: its head, where all of it
  // is lost, and then places early, midway and near the end.
  for (const double place : {0., 0.01, 0.5, 0.999}) {
    SCOPED_TRACE(place);
    enter("after " + std::to_string(place));
    std::string damaged;
    kill([&](std::string& log) {
      log[static_cast<std::size_t>(place * log.size())] ^= 4;
      damaged = log;
    });
    said.clear();
    restart();
    const std::string kept = device.dataFolder / ("unread-" + std::to_string(++number) + ".db-wal");
    EXPECT_THAT(said, HasSubstr(kept));
    EXPECT_TRUE(readText(kept) == damaged);
    EXPECT_EQ(authOf("first"), SC_OK);
    EXPECT_EQ(authOf("second"), SC_OK);
  }
}

TEST_F(DatabaseTest, AnOlderOneNeverReplacesItsCopy) {
  enter("first");
  stop();
  const std::string older = *readText(file);
  restart();
  enter("second");
  restart();
  stop();
  std::string newer = *readText(copy);
  writeFile(file, older);
  restart();
  EXPECT_THAT(said, HasSubstr("behind its copy"));
  EXPECT_EQ(authOf("second"), SC_OK);

  // Unless the copy is damaged itself.
  stop();
  // The head stays whole, so the copy still claims the higher count of starts. Only opening it
  // shows the damage, and then the older file is good enough.
  newer.replace(newer.size() / 2, 3000, 3000, 'x');
  writeFile(file, older);
  writeFile(copy, newer);
  said.clear();
  restart();
  EXPECT_THAT(said, AllOf(HasSubstr("world.copy.db is damaged"), HasSubstr("damaged-2.db")));
  EXPECT_TRUE(readText(device.dataFolder / "damaged-2.db") == newer);
  EXPECT_EQ(authOf("first"), SC_OK);
}

TEST_F(DatabaseTest, ABackupThatIsCopiedOverANewerOneIsTaken) {
  enter("first");
  stop();
  const std::string backup = *readText(file), itsCopy = *readText(copy);
  const std::function<void()> evenings[] = {
      [&] { enter("second"); },
      [&] {
        enter("second");
        world->database.run("PRAGMA wal_checkpoint");  // as SQLite does now and then: the log begins anew
        // After the checkpoint this overwrites the log from its start, so the number must come
        // along again with this small change.
        change([](Call& call) { call.store.newId(); });
      }};
  int number = 0;
  for (const auto& evening : evenings) {
    SCOPED_TRACE(++number);
    // This start raises the number, say from 40 to 57, before the evening's log begins. The log
    // then brings 57, which fits neither the backup nor the backup's copy.
    restart();
    evening();
    std::string newer;
    kill([&](const std::string& log) { newer = log; });
    writeFile(file, backup);
    writeFile(copy, itsCopy);
    said.clear();
    restart();
    const std::string kept = device.dataFolder / ("unread-" + std::to_string(number) + ".db-wal");
    EXPECT_THAT(said, HasSubstr(kept));
    EXPECT_TRUE(readText(kept) == newer);
    EXPECT_EQ(authOf("first"), SC_OK);
    EXPECT_EQ(authOf("second"), SC_RequiredPlayerInfo);
    stop();
  }
}

TEST_F(DatabaseTest, AWrongBitInItsNumberCostsNothingOfItsLog) {
  enter("first");
  restart();
  enter("second");
  kill();
  std::string database = *readText(file);
  // Bytes 60 to 63 hold the number, highest byte first, so this bit moves it by 1024. The log
  // still fits the copy's number and counts as the database's own.
  database[62] ^= 4;
  writeFile(file, database);
  restart();
  EXPECT_EQ(authOf("second"), SC_OK);
}

// Ends the process in place of one of the changes that SQLite makes to its files.
void endAtChange(int number) {
  // Static, since the functions below are handed to SQLite as plain pointers and can't capture
  // anything. Both count down the same number: 0 ends the process at the first change, 3 lets
  // three through.
  static int left;
  left = number;
  sqlite3_vfs* const system = sqlite3_vfs_find(nullptr);
  const auto write = +[](int to, const void* bytes, std::size_t size, off_t at) {
    if (left-- == 0) std::_Exit(1);
    return ::pwrite(to, bytes, size, at);
  };
  const auto cut = +[](int file, off_t size) {
    if (left-- == 0) std::_Exit(1);
    return ::ftruncate(file, size);
  };
  for (const char* name : {"pwrite", "pwrite64"})
    system->xSetSystemCall(system, name, reinterpret_cast<sqlite3_syscall_ptr>(write));
  system->xSetSystemCall(system, "ftruncate", reinterpret_cast<sqlite3_syscall_ptr>(cut));
}

TEST_F(DatabaseTest, KilledStartsLoseNothingOfALogWithoutNumber) {
  enter("A");
  restart();
  const auto name = [&] { return world->database.run("SELECT name FROM names").at(0).at(0); };
  world->database.run("UPDATE names SET name = 'B'");  // changes no page but its own, as such logs do
  kill();
  int starts = 0;
  // Child 0 ends at its first change, child 1 at its second, until one gets through. The files
  // aren't put back between, so each start must cope with what the last one left half done.
  for (bool ended = true; ended; ++starts) {
    const pid_t child = ::fork();
    if (child == 0) {
      endAtChange(starts);
      server::Database{device.dataFolder};
      std::_Exit(0);
    }
    int status = -1;
    ::waitpid(child, &status, 0);
    ended = status != 0;
  }
  // Had the hooks not worked, the first child would have ended well and starts would be 1.
  EXPECT_GT(starts, 10);
  restart();
  EXPECT_EQ(name(), "B");
  EXPECT_EQ(said, "");
}

// Its head says how many starts it has seen.
std::string uncounted(std::string database) {
  for (const int at : {60, 68}) database.replace(at, 4, 4, '\0');
  return database;
}

TEST_F(DatabaseTest, OneThatHasLostItsLogIsReplacedByACopyThatHoldsMore) {
  // The flipped bit is in the first bytes of the log, by which SQLite knows it, so SQLite skips
  // the whole log.
  const auto loseLog = [&] { kill([](std::string& log) { log[0] ^= 4; }); };
  enter("first");
  stop();
  const std::string older = uncounted(*readText(file));
  restart();
  enter("second");
  restart();
  enter("third");
  loseLog();
  // Both counts of starts are 0 now, so only the highest id given shows that the copy, which knows
  // the second player, holds more.
  writeFile(file, older);
  writeFile(copy, uncounted(*readText(copy)));
  restart();
  EXPECT_THAT(said, HasSubstr("behind its copy"));
  EXPECT_EQ(authOf("second"), SC_OK) << "the starts weren't counted yet";

  restart();
  world->database.run("UPDATE records SET json = replace(json, 'u_unit', 'u_unkt')");
  // Brings the changed records into the file itself, as a log half written into it would. Their
  // sums no longer fit, and that is what isBehind() finds.
  world->database.run("PRAGMA wal_checkpoint(TRUNCATE)");
  enter("third");
  loseLog();
  restart();
  EXPECT_EQ(authOf("second"), SC_OK) << "its records were half of the lost log";
}

TEST_F(DatabaseTest, WhatCannotBeKeptOrReadBesideItStopsNoStart) {
  enter("first");
  restart();
  enter("second");
  kill([](std::string& log) { log[0] ^= 4; });
  fs::remove(copy);
  fs::create_directories(copy / "in the way");
  // Lets the log be kept but not the database beside it, and keepUnread() must then remove the log
  // it has written.
  fs::create_directories(device.dataFolder / "unread-1.db.new");
  restart();
  EXPECT_THAT(said, AllOf(HasSubstr("can't be kept"), HasSubstr("without a new copy")));
  EXPECT_EQ(authOf("first"), SC_OK);
  EXPECT_FALSE(fs::exists(device.dataFolder / "unread-1.db-wal"));
}

TEST_F(DatabaseTest, AFileThatCannotBeWrittenIsNoDamage) {
  enter("A");
  kill();
  // The file must exist before its rights can be taken away; zeros make SQLite build it again from
  // the log.
  writeFile(device.dataFolder / "world.db-shm", std::string(32768, '\0'));
  for (const fs::path& one : {device.dataFolder, file, copy, log, device.dataFolder / "world.db-shm"})
    fs::permissions(one, fs::perms::all);
  for (const char* end : {"-shm", "-wal"}) {
    const std::string unwritable = file.string() + end;
    fs::permissions(unwritable, fs::perms::owner_read | fs::perms::group_read | fs::perms::others_read);
    const pid_t child = ::fork();
    if (child == 0) {
      // Root could write anyway. If the tests run as somebody else this fails, and the rights
      // already hold.
      static_cast<void>(::setuid(65534));  // the rights hold for everybody but root
      try {
        server::Database{device.dataFolder};
      } catch (const std::runtime_error& error) {
        // 0 is the expected refusal, 1 another error, and 2 below a start that should have failed.
        std::_Exit(std::string_view(error.what()).find("can't use") == std::string_view::npos ? 1 : 0);
      }
      std::_Exit(2);
    }
    int status = -1;
    ::waitpid(child, &status, 0);
    EXPECT_EQ(status, 0) << end;
    fs::permissions(unwritable, fs::perms::all);
  }
  restart();
  EXPECT_EQ(authOf("A"), SC_OK);
  EXPECT_THAT(listFolder(device.dataFolder), Each(Not(StartsWith("damaged"))));
}

TEST_F(DatabaseTest, NoWrongBitPassesForThePlayer) {
  enter("A");
  const std::string whole = toJson(player());
  stop();
  const std::string sound = *readText(file);
  std::mt19937 chance(1);
  for (int time = 0; time < 60; ++time) {
    std::size_t at;
    do at = chance() % sound.size();
    while (!sound[at] && chance() % 100);  // most of the file is empty
    std::string bytes = sound;
    bytes[at] ^= static_cast<char>(1 << chance() % 8);
    SCOPED_TRACE(at);
    writeFile(file, bytes);
    writeFile(copy, sound);

    said.clear();
    restart();
    // Three ends are fine: the bit did no harm, the copy took over, or the record is refused with
    // a warning. A player that differs from the one before is not.
    const server::Reply reply = authOf("A") == SC_OK ? post("base/player") : post("base/auth");
    if (reply.status == SC_OK)
      EXPECT_EQ(reply.body, whole);
    else
      EXPECT_THAT(said, HasSubstr("can't be read and is left as it is"));
    enter("B");
    // The id 1 is A's, so a wrong bit in the counter mustn't bring it back.
    EXPECT_GT(player_id, 1u);
    stop();
  }
}

TEST_F(DatabaseTest, StartsWhateverIsLeft) {
  enter("A");
  restart();
  stop();
  fs::remove(file);
  restart();
  EXPECT_EQ(authOf("A"), SC_OK);

  stop();
  writeFile(file, std::string(5000, 'd'));
  writeFile(copy, std::string(5000, 'c'));
  restart();
  EXPECT_THAT(said, HasSubstr("begins anew"));
  EXPECT_THAT(*readText(device.dataFolder / "damaged-1.db"), StartsWith("ddd"));
  // The copy was written over world.db and tried there before it was found damaged, so it is set
  // aside second.
  EXPECT_THAT(*readText(device.dataFolder / "damaged-2.db"), StartsWith("ccc"));
  enter("A");
}

TEST_F(DatabaseTest, SaysWhyItCannotHaveAFolder) {
  const auto reason = [](const fs::path& folder, const char* text) {
    EXPECT_THAT([&] { server::Database{folder}; }, ThrowsMessage<std::runtime_error>(HasSubstr(text)));
  };
  // The lock belongs to each opening of the folder, so it holds even within one process.
  reason(device.dataFolder, "another game server uses");
  reason(file / "below a file", "can't write in");
  fs::create_directories(device.dataFolder / "odd" / "world.db");
  reason(device.dataFolder / "odd", "can't use");
}

}  // namespace
