/*
 * Runs the file functions in a real temporary folder, which the fixture makes for each test and
 * removes afterwards. One test kills a writing process again and again and checks that a reader
 * finds whole files. The last two tests look at paths alone and touch no files.
 */
#include "engine/base/Files.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

using testing::ElementsAre;

namespace {

struct Files : testing::Test {
  std::filesystem::path folder;
  Files() {
    // mkdtemp writes the final name over the six X's, so it needs a string of its own that it can
    // change.
    std::string name = (std::filesystem::temp_directory_path() / "filesXXXXXX").string();
    folder = ::mkdtemp(name.data());
  }
  ~Files() override { std::filesystem::remove_all(folder); }
};

}  // namespace

TEST_F(Files, AreWrittenReadListedAndRemoved) {
  const auto deep = folder / "a/b";
  createFolders(deep);
  // Given with its length, or it would end at the null character. It is shorter than the text it
  // replaces, so a leftover tail would show.
  const std::string text("new\0text", 8);
  writeFile(deep / "2", "a longer old text");
  writeFile(deep / "2", text);
  writeFile(deep / "1", Bytes{1, 2});
  EXPECT_EQ(readText(deep / "2"), text);
  EXPECT_EQ(readBytes(deep / "1"), (Bytes{1, 2}));
  EXPECT_THAT(listFolder(deep), ElementsAre("1", "2"));
  EXPECT_TRUE(removeFile(deep / "1"));
  EXPECT_FALSE(removeFile(deep / "1"));
  EXPECT_FALSE(readBytes(deep / "1"));
  EXPECT_THAT(listFolder(folder / "none"), ElementsAre());
}

TEST_F(Files, WhatIsThereButFailsIsAnError) {
  // A folder can be opened but not read, so this is an error and not a missing file.
  EXPECT_THROW(readText(folder), std::filesystem::filesystem_error);
  EXPECT_THROW(writeFile(folder / "none/file", "text"), std::filesystem::filesystem_error);
  createFolders(folder / "taken");
  // The draft is written in full here and the rename onto a folder fails, which leaves the
  // clean-up to writeFile.
  EXPECT_THROW(writeFile(folder / "taken", "text"), std::filesystem::filesystem_error);
  EXPECT_THAT(listFolder(folder), ElementsAre("taken")) << "no draft stays behind";
}

// Two writers at once, killed in the middle, again and again: the file is always one that somebody wrote
// whole.
TEST_F(Files, AKillLeavesTheOldOrTheNewFile) {
  const auto file = folder / "save";
  constexpr std::size_t size = 300'000;
  writeFile(file, std::string(size, 'a'));
  for (int kill = 0; kill < 25; ++kill) {
    const pid_t writer = ::fork();
    if (writer == 0) {
      const auto writeOn = [&](char first) {
        // The letter changes with each round, a and b in one thread, c and d in the other, so
        // every save differs from the last. The loops have no end of their own: the kill stops
        // them.
        for (char c = first;; c = c == first ? c + 1 : first) writeFile(file, std::string(size, c));
      };
      std::thread(writeOn, 'a').detach();
      writeOn('c');
    }
    ::usleep(static_cast<useconds_t>(2000 + kill * 700));
    // The first look comes while the child still writes, the second, below, after its death. The
    // pause before it grows from 2 to 18.8 milliseconds, so the kills strike at different points
    // of a save.
    const auto seen = readText(file);
    ::kill(writer, SIGKILL);
    ::waitpid(writer, nullptr, 0);
    for (const auto& content : {seen, readText(file)}) {
      ASSERT_TRUE(content);
      ASSERT_EQ(content->size(), size);
      // A single letter from start to end shows that no two saves were mixed.
      ASSERT_EQ(content->find_first_not_of(content->front()), std::string::npos);
    }
  }
}

TEST(InsideFolder, LetsNoPathLeaveTheRoot) {
  // Dots at the edge of a name and a colon in third place are harmless, unlike ".." as a whole
  // part or a colon in second place.
  for (const std::string_view good : {"a", "a/b.txt", "./a", "..a/b..", "月/日", "ab:c"})
    EXPECT_EQ(insideFolder("/root", good), "/root/" + std::string(good));
  // The texts with a null character give their length; without it "a\0/../b" would shrink to "a",
  // which is allowed.
  for (const std::string_view bad :
       {std::string_view(""), std::string_view("."), std::string_view("./"), std::string_view("/etc/passwd"),
        std::string_view("//a"), std::string_view(".."), std::string_view("a/../../b"),
        std::string_view("a/.."), std::string_view("..\\b"), std::string_view("a\\b"),
        std::string_view("C:/a"), std::string_view("c:a"), std::string_view("a\0/../b", 7),
        std::string_view("a\0", 2)})
    EXPECT_FALSE(insideFolder("/root", bad)) << bad;
}

TEST(DataFolder, FollowsTheEnvironment) {
  const auto with = [](const char* data, const char* home) {
    // Copied into strings, because setenv may change what the pointers from getenv lead to.
    const std::string oldData = std::getenv("XDG_DATA_HOME") ? std::getenv("XDG_DATA_HOME") : "";
    const std::string oldHome = std::getenv("HOME") ? std::getenv("HOME") : "";
    ::setenv("XDG_DATA_HOME", data, 1);
    ::setenv("HOME", home, 1);
    const auto folder = dataFolder("game");
    oldData.empty() ? ::unsetenv("XDG_DATA_HOME") : ::setenv("XDG_DATA_HOME", oldData.c_str(), 1);
    ::setenv("HOME", oldHome.c_str(), 1);
    return folder;
  };
  EXPECT_EQ(with("/data", "/home/me"), "/data/game");
  EXPECT_EQ(with("", "/home/me"), "/home/me/.local/share/game");
  EXPECT_EQ(with("relative", "/home/me"), "/home/me/.local/share/game");
}
