#include <gmock/gmock.h>

#include "engine/base/Files.h"

namespace {

namespace fs = std::filesystem;

const std::vector<std::string> rooms{"engine", "app",     "tables", "protocol", "rules",
                                     "gvg",    "data",    "net",    "server",   "assets",
                                     "ui",     "machine", "game",   "tools",    "tests"};

std::ptrdiff_t storeyOf(const fs::path& file) {
  const std::string room = file.begin()->string();
  return std::ranges::find(rooms, room == "entities" ? "data" : room) - rooms.begin();
}

}  // namespace

// The linker notices calls that go upwards, but not what a header brings along.
TEST(Rooms, UseOnlyThoseBelowThemAndNameNoTwoFilesAlike) {
  std::map<std::string, fs::path> named;
  for (const char* top : {"engine", "src", "tests", "tools"})
    for (const fs::path& file : fs::recursive_directory_iterator(top)) {
      if (file.extension() != ".h" && file.extension() != ".cpp") continue;
      EXPECT_TRUE(named.emplace(file.filename(), file).second) << file << " and " << named[file.filename()];
      const std::string stem = file.stem();
      if (stem.ends_with("_test") || stem.ends_with("_bench") || file == "src/main.cpp" ||
          file.parent_path() == "tools")  // programs
        continue;
      const auto own = storeyOf(top == std::string("src") ? file.lexically_relative(top) : file);
      ASSERT_LT(own, std::ssize(rooms)) << file << " lies in no room";
      const std::string text = *readText(file);
      for (std::size_t at = 0; (at = text.find("\n#include \"", at)) != text.npos;) {
        at = text.find('"', at) + 1;
        const std::string used = text.substr(at, text.find('"', at) - at);
        EXPECT_LE(storeyOf(used), own) << file << " includes " << used;
      }
    }
}
