/*
 * Packs small sources in a test device's folder and looks at the sheets and mistakes that come
 * out. A test changes the map of sources as it needs and calls pack, which writes them all to
 * disk, runs a Packing and keeps in worked what it had to make. Packing twice into the same folder
 * uses the same store, whereas another folder has a store of its own, so nothing is taken over
 * from the first run.
 */
#include "tools/pack/sounds/Sounds.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "engine/base/Files.h"
#include "engine/sound/CueSheet.h"
#include "tools/pack/Packing.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const std::string tuneHead = "X:1\nT:SONG\nM:3/4\nL:1/4\nQ:1/4=120\nK:C\n";

struct PackingSounds : testing::Test {
  TestDevice device;
  std::map<std::string, std::string> sources = {
      {"configuration.json", "{}"},
      {"music/song.abc", tuneHead + "CEG|c2z|\n"},
      {"jingles.abc", ""},
      {"effects/sys.txt", "TICK 0.5\n  hiss 2000>500 0.1 times 2 scatter 0.5\n"},
      {"effects/com.txt", ""},
      {"speakers.txt", "ac0010 | unit | 79 | 0 | 120\nac0040 | unit | 53 | 5 | 240  # quicker\n"},
      {"voices/unit.txt", "601 | TitleCall | c4\n"},
  };
  std::vector<std::string> worked;

  // Packs into that folder, with a store of that name, and tells the mistakes.
  std::vector<std::string> pack(const std::string& folder = "out") {
    for (const auto& [file, text] : sources) {
      const std::filesystem::path path = device.path("content/sounds/" + file);
      createFolders(path.parent_path());
      writeFile(path, text);
    }
    pack::Packing packing({device.path("content"), ".", device.path(folder + "-store")});
    packing.list("sounds", "tools/pack/sounds", pack::listSounds);
    if (packing.run()) packing.write(device.path(folder));
    worked = packing.worked;
    for (std::string& line : packing.mistakes) line.erase(0, device.path("content/sounds/").size());
    return packing.mistakes;
  }
};

TEST_F(PackingSounds, TheSameSourcesGiveTheSameSheets) {
  ASSERT_THAT(pack("one"), IsEmpty());
  ASSERT_THAT(pack("two"), IsEmpty());
  for (const std::string file : {"/sound/sys.acb", "/sound/sys.awb", "/sound/ac0040.acb"})
    EXPECT_TRUE(readBytes(device.path("one" + file)).value() == readBytes(device.path("two" + file))) << file;

  const auto sheet = *CueSheet::open(device.path("one/sound/sys.acb"), device.path("one/sound/sys.awb"));
  // CEG and c2z are six quarters, which take 3 seconds at 120 a minute.
  EXPECT_EQ(sheet->find("SONG")->frames, 3u * soundRate);  // the rest at its end counts
  // The second comes from ac0040, whose 240 quarters a minute make the same phrase half as long.
  EXPECT_GT(sheet->find("ac0010_0601")->frames, sheet->find("ac0020_0601")->frames);
}

TEST_F(PackingSounds, ANewSpeakerLeavesAllOthersAlone) {
  ASSERT_THAT(pack(), IsEmpty());
  // The new line comes first and moves the others down by one, which must not count as a change to
  // them.
  sources["speakers.txt"].insert(0, "ac0130 | unit | 71 | -5 | 100\n");
  ASSERT_THAT(pack(), IsEmpty());
  EXPECT_THAT(worked, ElementsAre("sounds: ac0130"));
}

TEST_F(PackingSounds, MistakesAreRefusedWithTheirLine) {
  const struct {
    std::string file, text, mistake;
  } cases[] = {
      {"music/song.abc", tuneHead + "CEG|\nc2|CEG|\n", "music/song.abc:8: "},
      {"music/song.abc", tuneHead + "z3|\n", "music/song.abc:1: "},
      {"effects/com.txt", "A 1\n  gong 440 1\n", "effects/com.txt:2: there is no wave gong"},
      {"effects/com.txt", "A 1\n\n  sine 440>0 1\n", "effects/com.txt:3: 0 is out of range"},
      {"effects/com.txt", "A 1\n  sine 440 1\nA 1\n  sine 440 1\n", "effects/com.txt:3: A stands twice"},
      {"effects/com.txt", "# None\nA 1\n", "effects/com.txt:2: A is silent"},
      {"voices/unit.txt", "601 | A | c\n\n602 | B | c?\n", "voices/unit.txt:3: "},
      {"speakers.txt", "\nac0010 | unit | 128 | 0 | 120\n", "speakers.txt:2: 128 is out of range"},
  };
  for (const auto& [file, text, mistake] : cases) {
    // The sound text is put back afterwards, so that a case has no mistake but its own.
    const std::string sound = std::exchange(sources[file], text);
    EXPECT_THAT(pack(), testing::Contains(testing::StartsWith(mistake)));
    sources[file] = sound;
  }
}

}  // namespace
