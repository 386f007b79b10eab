/*
 * Checks the include lines of the source tree against the dependencies declared in CMakeLists.txt.
 * arrows() parses the declarations, addBelow() follows them to everything a room may reach, and
 * the test compares each quoted include with that set. Paths are relative, so it has to run from
 * the top of the source tree.
 */
#include <gmock/gmock.h>

#include <set>

#include "engine/base/Files.h"
#include "engine/base/Text.h"

// A file includes only what its room uses, by the `room(…)` and `program(…)` lines of CMakeLists.txt. The
// linker notices calls that go upwards, but not what a header brings along.
namespace {

namespace fs = std::filesystem;
using Names = std::set<std::string>;

// Includes are written without "src/", so "src/net" and "net" must become the same label.
std::string labelOf(const std::string& path) { return path.starts_with("src/") ? path.substr(4) : path; }

// The rooms that a room or a program's file uses, and those that its tests use besides.
struct Arrows {
  Names uses, forTests;
};

std::map<std::string, Arrows> arrows() {
  std::map<std::string, Arrows> all;
  const std::string text = *readText("CMakeLists.txt");
  // The line break in front ties each match to the start of a line, so a mention further along is
  // passed over.
  for (const std::string kind : {"\nroom(", "\nprogram(", "\n  program("})
    for (std::size_t at = 0; (at = text.find(kind, at)) != text.npos;) {
      at += kind.size();
      std::vector<std::string> words =
          split(replace(text.substr(at, text.find(')', at) - at), "\n", " "), " ");
      // A program's own name comes first; the file after it serves as its label.
      if (kind != "\nroom(") words.erase(words.begin());
      Arrows& own = all[labelOf(words.front())];
      // Words go to whichever list the last keyword chose. From "net USES engine TESTS_USE server"
      // engine lands in uses and server in forTests, while the label and anything after another
      // keyword is dropped.
      Names none, *list = &none;
      for (const std::string& word : words)
        if (std::ranges::all_of(word, [](char c) { return std::isupper(c) || c == '_'; }))
          list = word == "USES" ? &own.uses : word == "TESTS_USE" ? &own.forTests : &none;
        else
          list->insert(word);
    }
  return all;
}

void addBelow(const std::map<std::string, Arrows>& all, const std::string& room, Names& found) {
  // A room counts as below itself, and one already found isn't entered again, so a circle of rooms
  // ends too. at() throws for a name that has no line of its own.
  if (found.insert(room).second)
    for (const std::string& used : all.at(room).uses) addBelow(all, used, found);
}

}  // namespace

TEST(Rooms, UseOnlyWhatTheirLineNamesAndNameNoTwoFilesAlike) {
  const auto all = arrows();
  // Without this, a parser that finds next to nothing would be harder to tell from a wrong
  // include.
  ASSERT_GT(all.size(), 30u);
  // Climbs from the file itself to the nearest label, so a program's file is found before the
  // folder around it. The result is empty if nothing matches.
  const auto roomOf = [&](fs::path file) {
    while (!file.empty() && !all.contains(file)) file = file.parent_path();
    return file.string();
  };
  std::map<std::string, fs::path> named;
  for (const char* top : {"engine", "src", "tests", "tools"})
    for (const fs::path& file : fs::recursive_directory_iterator(top)) {
      if (file.extension() != ".h" && file.extension() != ".cpp") continue;
      EXPECT_TRUE(named.emplace(file.filename(), file).second) << file << " and " << named[file.filename()];
      const std::string room = roomOf(labelOf(file)), stem = file.stem();
      ASSERT_FALSE(room.empty()) << file << " lies in no room";
      Names below;
      addBelow(all, room, below);
      // What TESTS_USE names is open to tests and benches alone, with all that those rooms use in
      // turn.
      if (stem.ends_with("_test") || stem.ends_with("_bench"))
        for (const std::string& used : all.at(room).forTests) addBelow(all, used, below);

      // The added line break lets an include on the first line match as well.
      const std::string text = "\n" + *readText(file);
      for (std::size_t at = 0; (at = text.find("\n#include \"", at)) != text.npos;) {
        at = text.find('"', at) + 1;
        const std::string used = text.substr(at, text.find('"', at) - at);
        // A path that belongs to no room gives an empty name, which is never in the set, so it
        // fails here too.
        EXPECT_TRUE(below.contains(roomOf(used))) << file << " includes " << used;
      }
    }
}
