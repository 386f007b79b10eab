#include "app/Folders.h"
#include "engine/content/Content_test.h"

namespace {

using testing::IsEmpty;

// What the program ships: every layout can be read to the last attribute, and what it names is built in.
TEST(Content, HasNoMistakesInItsLayouts) {
  SteppedTime time;
  Clock clock{time};
  Canvas canvas(8, 8);
  World world;
  std::vector<std::string> lines;
  Log::setSink([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
  {
    Resources resources({Folders::content(), Folders::packed()});
    int count = 0;
    for (auto& entry : std::filesystem::recursive_directory_iterator("content/UI"))
      if (entry.path().extension() == ".xml") {
        const auto path = std::filesystem::relative(entry.path(), "content").replace_extension();
        count += resources.layout(path.string()) != nullptr;
      }
    EXPECT_GT(count, 0);
  }
  Log::setSink({});
  EXPECT_THAT(lines, IsEmpty());
}

}  // namespace
