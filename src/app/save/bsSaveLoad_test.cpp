/*
 * Tests saving and loading with files under the test device's folder. The tests change the file,
 * the installation's id or the queue between a save and a load, and then check what comes back.
 * The first ones cover bytes, directly and through the worker; later ones cover records, the file
 * format as openssl and gunzip see it, and a saving process that is killed. Tests that use the
 * worker have to finish SaveQueue before they look at its results, which LoadBytes and Delete do
 * by themselves.
 */
#include "app/save/bsSaveLoad.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <random>

#include "app/Device_test.h"
#include "app/device/UUID.h"
#include "app/save/SaveQueue.h"
#include "app/save/bsUtilityFile.h"
#include "engine/base/Files.h"
#include "engine/data/Cipher.h"

namespace {

// The destructor's body runs before its members are destroyed, so the queue ends while device is
// still there for the saves that it holds.
struct Saves : testing::Test {
  TestDevice device;
  ~Saves() { SaveQueue::DestroyInstance(); }
};

Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }

// What a command prints.
std::string run(const std::string& command) {
  std::string output;
  std::FILE* pipe = ::popen(command.c_str(), "r");
  // letter is an int so that EOF stays distinct from a byte of 0xFF.
  for (int letter; (letter = std::fgetc(pipe)) != EOF;) output += static_cast<char>(letter);
  // For a pipeline the shell reports the status of the last command only.
  EXPECT_EQ(::pclose(pipe), 0) << command;
  return output;
}

}  // namespace

TEST_F(Saves, BytesComeBackUnlessDamaged) {
  const std::string path = device.path("Save/battle.dat");
  Bytes data;
  EXPECT_FALSE(bsSaveLoad::LoadBytes(data, path));
  EXPECT_FALSE(bsSaveLoad::SaveBytes({}, path)) << "nothing to save";
  const Bytes state(100'000, 7);
  ASSERT_TRUE(bsSaveLoad::SaveBytes(state, path));
  ASSERT_TRUE(bsSaveLoad::LoadBytes(data, path));
  EXPECT_EQ(data, state);

  const Bytes file = *readBytes(path);
  // The cipher's block has 16 bytes. So these are an empty file, less than one block, and whole
  // blocks of which the last is lost, together with the padding.
  for (const std::size_t size : {std::size_t{0}, std::size_t{15}, file.size() - 16}) {
    writeFile(path, ByteView(file).first(size));
    EXPECT_FALSE(bsSaveLoad::LoadBytes(data, path)) << size;
  }
  // The whole file is put back, so that only the changed id can explain the next failure.
  writeFile(path, ByteView(file));
  device.installId = "00000000-0000-4000-8000-000000000000";
  EXPECT_FALSE(bsSaveLoad::LoadBytes(data, path)) << "of another installation";
}

TEST_F(Saves, OnTheWorkerKeepTheirOrder) {
  const std::string path = device.path("Save/battle.dat");
  std::mt19937 random(1);
  Bytes data;
  for (int turn = 0; turn < 50; ++turn) {
    // The earlier ones take longer.
    Bytes state(static_cast<std::size_t>(100 * (50 - turn)), static_cast<std::uint8_t>(turn));
    // Random bytes hardly shrink under gzip, so the sizes really fall from 5000 bytes at turn 0 to
    // 100 at turn 49. The first byte stays the turn, which keeps the states distinct.
    for (std::size_t i = 1; i < state.size(); ++i) state[i] = static_cast<std::uint8_t>(random());
    bsSaveLoad::SaveBytesThread(state, path);
    // Loads only after turns 9, 19 and so on to 49, so that up to ten saves can pile up in the
    // queue before each check.
    if (turn % 10 != 9) continue;
    ASSERT_TRUE(bsSaveLoad::LoadBytes(data, path));
    EXPECT_EQ(data, state);
  }
  bsSaveLoad::SaveBytesThread(bytes("old"), path);
  // The direct save must wait for the queued one, or "old" could land on top of "new".
  EXPECT_TRUE(bsSaveLoad::SaveBytes(bytes("new"), path));
  ASSERT_TRUE(bsSaveLoad::LoadBytes(data, path));
  EXPECT_EQ(data, bytes("new"));

  // With the old file gone, only the queued save can make the path exist again. Nothing is waiting
  // here, because LoadBytes has just finished the queue.
  removeFile(path);
  bsSaveLoad::SaveBytesThread(bytes("last"), path);
  SaveQueue::DestroyInstance();  // the end of the game
  EXPECT_TRUE(std::filesystem::exists(path));
}

TEST_F(Saves, GoWithTheirFolderWhenItIsEmpty) {
  const std::string path = device.path("Save/battle.dat");
  bsSaveLoad::SaveBytesThread(bytes("late"), path);
  // True shows that the queued save was written before the deletion, since nothing else has made
  // this file. The second call finds none, so no save came in late.
  EXPECT_TRUE(bsSaveLoad::Delete(path));
  EXPECT_FALSE(bsSaveLoad::Delete(path));
  writeFile(path, "again");
  EXPECT_FALSE(bsUtilityFile::DeleteDirectory(path));
  EXPECT_TRUE(bsUtilityFile::DeleteFile(path));
  EXPECT_TRUE(bsUtilityFile::DeleteDirectory(path));
  EXPECT_FALSE(std::filesystem::exists(device.path("Save")));
}

TEST_F(Saves, AFailureOnTheWorkerIsLoggedAndTheNextSaveGoesOn) {
  // A plain file stands where the first save needs a folder, so that save can't succeed.
  writeFile(device.dataFolder / "file", "in the way");
  std::vector<std::string> errors;
  Log::setSink([&](Log::Level level, std::string_view text) {
    if (level == Log::Level::Error) errors.emplace_back(text);
  });
  bsSaveLoad::SaveBytesThread(bytes("lost"), device.path("file/battle.dat"));
  bsSaveLoad::SaveBytesThread(bytes("kept"), device.path("battle.dat"));
  // Both saves must be done before the sink is taken off; the sink writes to errors from the
  // worker and holds it by reference.
  SaveQueue::finish();
  Log::setSink(nullptr);
  EXPECT_THAT(errors, testing::ElementsAre(testing::HasSubstr("file")));
  EXPECT_TRUE(std::filesystem::exists(device.path("battle.dat")));
}

namespace {

// The defaults differ from the values that the test saves, so a record that was reset can be told
// from one that was loaded.
struct Choices {
  std::int32_t turn = 0;
  std::string name = "初期値";
  RECORD(Choices, turn, name)
};

}  // namespace

TEST_F(Saves, RecordsComeBackAlsoFromPlainJson) {
  const std::string path = device.path("System/Option.dat");
  Choices choices;
  EXPECT_FALSE(bsSaveLoad::Load(choices, path));
  ASSERT_TRUE(bsSaveLoad::Save(Choices{7, "月"}, path));
  ASSERT_TRUE(bsSaveLoad::Load(choices, path));
  EXPECT_EQ(choices.turn, 7);
  EXPECT_EQ(choices.name, "月");

  device.installId = "00000000-0000-4000-8000-000000000000";
  EXPECT_FALSE(bsSaveLoad::Load(choices, path)) << "of another installation";
  EXPECT_EQ(choices.name, "初期値");

  writeFile(path, R"({"turn":8,"name":"plain"})");
  ASSERT_TRUE(bsSaveLoad::Load(choices, path));
  EXPECT_EQ(choices.turn, 8);
  // The JSON breaks off inside a key. Load resets the record before it reads, so turn ends as 0
  // and not as the 8 of the load before.
  writeFile(path, R"({"turn":8,"na)");
  EXPECT_FALSE(bsSaveLoad::Load(choices, path));
  EXPECT_EQ(choices.turn, 0);
}

TEST_F(Saves, CommonToolsReadTheFiles) {
  ASSERT_TRUE(bsSaveLoad::Save(Choices{7, "name"}, device.path("record")));
  ASSERT_TRUE(bsSaveLoad::SaveBytes(bytes("the battle's state"), device.path("bytes")));
  // The key is 16 characters of the password from index 8 on, and the initial vector is the first
  // 16 characters of the identifier. openssl wants both in hexadecimal.
  const std::string decipher = "openssl enc -d -aes-128-cbc -K " +
                               toHex(bytesOf(bsAppSettings::SavePassword.substr(8, 16))) + " -iv " +
                               toHex(bytesOf(UUID::Identifier().substr(0, 16)));
  // Records are Base64 on a single line, which is what -a -A reads. Bytes lie in the file as the
  // cipher gives them and need gunzip afterwards.
  EXPECT_EQ(run(decipher + " -a -A -in " + device.path("record")), R"({"turn":7,"name":"name"})");
  EXPECT_EQ(run(decipher + " -in " + device.path("bytes") + " | gunzip"), "the battle's state");
}

// A process that does nothing but save, killed at 200 moments.
TEST_F(Saves, SurviveAKillAtAnyMoment) {
  const std::string path = device.path("System/Option.dat");
  std::mt19937 random(4);
  std::int32_t saved = 0;
  for (int kill = 0; kill < 200; ++kill) {
    int reports[2];
    ASSERT_EQ(::pipe(reports), 0);
    const pid_t saver = ::fork();
    ASSERT_GE(saver, 0);
    if (saver == 0) {
      // The child goes on from the last saved turn and reports a turn only after Save has
      // returned. So a reported turn is in the file, and the file is at most one turn ahead of the
      // reports.
      for (Choices choices{saved};;) {
        ++choices.turn;
        if (!bsSaveLoad::Save(choices, path)) ::_exit(1);
        if (::write(reports[1], &choices.turn, sizeof choices.turn) < 0) ::_exit(1);
      }
    }
    ::close(reports[1]);
    // Waiting for the first report makes sure that there is a file before the kill.
    ASSERT_EQ(::read(reports[0], &saved, sizeof saved), static_cast<ssize_t>(sizeof saved));
    ::usleep(random() % 2000);
    ::kill(saver, SIGKILL);
    ::waitpid(saver, nullptr, 0);
    // Reads the remaining reports and keeps the last. The loop ends because the child was the last
    // to hold the writing end, the parent having closed its own.
    while (::read(reports[0], &saved, sizeof saved) > 0) {
    }
    ::close(reports[0]);

    Choices choices;
    ASSERT_TRUE(bsSaveLoad::Load(choices, path)) << "kill " << kill;
    // If 41 was reported and the kill fell between saving 42 and reporting it, the file holds 42.
    // Anything lower than 41 would be a lost save.
    ASSERT_TRUE(choices.turn == saved || choices.turn == saved + 1) << choices.turn << " after " << saved;
    saved = choices.turn;
  }
}
