/*
 * Packs small trees of content and looks at which jobs ran, which mistakes were told and which
 * files came out. Tree holds the folders and the results of the last packing; Jobs lists small
 * jobs of its own, while Content writes a whole content folder and sends it through packAll.
 * Within a test the store lives on from one packing to the next, so the order of the steps
 * matters: what runs depends on what earlier steps have left there.
 */
#include "tools/pack/Pack.h"

#include <gmock/gmock.h>

#include "app/Device_test.h"
#include "assets/bundles/Bundle.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/draw/Image.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Resource.h"

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre, testing::IsEmpty, testing::StartsWith;
using Lines = std::vector<std::string>;

// A tree of its own, with a store that begins empty.
struct Tree : testing::Test {
  TestDevice device;
  const fs::path root = device.dataFolder, out = root / "out";
  Lines worked, mistakes;

  void write(const std::string& file, const std::string& text) {
    createFolders((root / file).parent_path());
    writeFile(root / file, text);
    // Code::read adds the time of the build to the hash of a file that is newer than the program.
    // With equal times the text alone decides.
    fs::last_write_time(root / file, fs::last_write_time("/proc/self/exe"));  // as if it were built from them
  }
  void note(pack::Packing& packing) {
    // After a packing with mistakes, out stays as the last good one left it.
    if (packing.mistakes.empty()) packing.write(out);
    worked = packing.worked;
    mistakes = packing.mistakes;
    for (std::string& line : mistakes) line = replace(line, device.path("content/"), "");
  }
};

// ---- the frame

struct Jobs : Tree {
  Jobs() {
    write("content/a.txt", "a");
    // Leads to src/lib/Used.h, since includes are also tried below src/, and through the header to
    // the Used.cpp beside it. Nothing leads to Unused.cpp.
    write("maker/Maker.cpp", "#include \"lib/Used.h\"");
    for (const char* file : {"src/lib/Used.h", "src/lib/Used.cpp", "src/lib/Unused.cpp"}) write(file, "");
  }
  Lines run(const std::function<void(pack::Maker&)>& jobs) {
    pack::Packing packing({root / "content", root, root / "store"});
    packing.list("m", "maker", jobs);
    packing.run();
    note(packing);
    return worked;
  }
};

TEST_F(Jobs, RunAgainOnlyWhenSomethingThatShapesThemHasChanged) {
  std::string recipe = "1";
  const auto jobs = [&](pack::Maker& maker) {
    maker.add("read", [](pack::Job& job) {
      job.put("a", trim(job.read("a.txt")) + job.readIfThere("b.txt").value_or(""));
    });
    maker.add("list", [](pack::Job& job) { job.put("n", std::to_string(job.files("many", ".svg").size())); });
    maker.add("told", recipe, [=](pack::Job& job) {
      job.put("told/" + recipe, job.run({"echo", recipe}).output);
    });
    maker.addLater("join", "", [](pack::Job& job) { job.put("joined", *job.made("a")); });
  };
  EXPECT_EQ(run(jobs).size(), 4u);
  // Each change comes on top of those before it. Going back from A to a runs nothing, as the first
  // result is still in the store. The blank in a.txt makes read run, but trim gives the same
  // output, so join has nothing new. b.txt counts although it wasn't there at first, since read
  // had asked for it. Used.cpp belongs to the maker's code and makes all four run, while a
  // _test.cpp file is left out of the hash.
  const struct {
    const char *file, *text;
    Lines worked;
  } changes[] = {
      {"content/other.txt", "x", {}},
      {"content/a.txt", "A", {"m: read", "m: join"}},
      {"content/a.txt", "a", {}},  // as in another work tree
      {"content/a.txt", "a ", {"m: read"}},
      {"content/b.txt", "b", {"m: read", "m: join"}},
      {"content/many/x.svg", "", {"m: list"}},
      {"src/lib/Unused.cpp", "changed", {}},
      {"maker/Maker_test.cpp", "new", {}},
      {"src/lib/Used.cpp", "changed", {"m: read", "m: list", "m: told", "m: join"}},
  };
  for (const auto& change : changes) {
    write(change.file, change.text);
    EXPECT_EQ(run(jobs), change.worked) << change.file << ": " << change.text;
  }
  recipe = "2";
  EXPECT_THAT(run(jobs), ElementsAre("m: told"));
  EXPECT_EQ(readText(out / "joined"), "ab");
  // told/1 from the earlier packings is gone, so writing also clears what is no longer made.
  EXPECT_THAT(listFolder(out / "told"), ElementsAre("2"));
  EXPECT_EQ(readText(out / "told/2"), "2\n");

  // The store has echo's output under the hash of its text. Emptied, the file mustn't be given out
  // as the result, so the job runs again.
  writeFile(root / "store/files" / pack::hashOf("2\n"), "");  // as a power cut may leave it
  EXPECT_THAT(run(jobs), ElementsAre("m: told"));
}

TEST_F(Jobs, ThatFailAreAllToldOfAndNeverKept) {
  const auto jobs = [](pack::Maker& maker) {
    maker.add("line", [](pack::Job&) { throw pack::Mistake{"a.txt", 3, "no"}; });
    maker.add("missing", [](pack::Job& job) { job.read("../maker/Maker.cpp"); });
    maker.add("outside", [](pack::Job& job) { job.put("../x", "x"); });
    maker.add("crash", [](pack::Job&) { ::raise(SIGKILL); });
    for (const char* name : {"one", "two"}) maker.add(name, [](pack::Job& job) { job.put("x", "x"); });
  };
  // Jobs one and two succeed by themselves, so their results are kept and the second round runs
  // just the four that failed. That both put the same path is still told, though neither ran.
  for (const std::size_t running : {6, 4}) {
    EXPECT_EQ(run(jobs).size(), running);
    EXPECT_THAT(mistakes, ElementsAre("a.txt:3: no", "../maker/Maker.cpp: there is no such file",
                                      "m: outside: no file can be called ../x", "m: crash: it crashed",
                                      "x is made twice: by m: one, and by m: two"));
  }
}

// ---- pictures into bundles

std::string square(const std::string& color) {
  return "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 6 4'>\n<path d='M0 0h6v4h-6z' fill='" + color +
         "'/></svg>";
}

struct Content : Tree {
  Content() {
    // Two headings share the file. Under the first a row is just an id and the pattern gives its
    // path, so icon_c00100 becomes pics/icon_c00100.png; under the second a row brings its own
    // path.
    write("content/tables/M_Resource.txt",
          "resource_id | path = "
          "pics/{resource_id}.png\nicon_c00100\nicon_c00101\nicon_c00200\nicon_i00001\nbg_map_001\n"
          "resource_id | path\nsound_acf | sound/sound.acf\ndokidoki_quiz_bbq | nobody/makes.this");
    // The part in brackets fills the {}: icon_c00100 and icon_c00101 give unit_001, icon_c00200
    // gives unit_002. sound/sound.acf fits the last line too, but goes by the first.
    write("content/bundles.txt", "both | {} | *.acf\ndemand | unit_{} | icon_c(###)##*\nsecond | others | *");
    write("content/pictures.xml", "<pictures>\n<picture name='*' draw='tile' size='8'/></pictures>");
    write("content/emoji.txt", "icon_i00001 | 🍎 | #0000ff");
    write("content/UI/home.xml",
          "<layout><use layout='a' ground='pics/bg_map_001'/><picture texture='logo'/></layout>");
    write("content/art/icon_c00100.svg", square("red"));
    write("content/art/sprites/mark.svg", square("blue"));
    write("content/sound/sound.acf", "loud");
  }

  bool run(const fs::path& store = {}) {
    // The code is looked up from the working folder, not from the test's tree, so these tests have
    // to run at the root of the sources.
    pack::Packing packing({root / "content", ".", store.empty() ? root / "store" : store});
    pack::packAll(packing, {"svg", "emoji"});
    note(packing);
    return mistakes.empty();
  }
  // Tries the files in turn: each is decrypted, and one that doesn't open as a bundle is passed
  // over. A name that is found nowhere gives an empty picture.
  Image pictureInBundle(const std::string& name) const {
    for (const std::string& file : listFolder(out / "host"))
      if (const auto bundle = Bundle::open(*bsAssetEncryption::DecryptAES(*readBytes(out / "host" / file))))
        if (const auto png = bundle->read(Bundle::root + name)) return *Image::decode(*png);
    return {};
  }
};

TEST_F(Content, GoesIntoBundlesUnlessALayoutNamesIt) {
  ASSERT_TRUE(run()) << mistakes[0];
  gdTable tables;
  tables.Resource.LoadBinary(*readBytes(out / "Table/M_Resource.bytes"));
  tables.Assetbundle.LoadBinary(*readBytes(out / "Table/M_Assetbundle.bytes"));
  Lines places;
  for (const auto& row : tables.Resource) {
    const auto* bundle = tables.Assetbundle.Item(row.assetbundle_id);
    places.push_back((bundle ? bundle->url + " " + std::to_string(bundle->attr) : "none") +
                     (fs::exists(out / row.path) ? ", built in" : ""));
  }
  // In the order of the rows. bg_map_001 is in no bundle because the layout names it, the sound is
  // in both places as its line asks, and dokidoki_quiz_bbq, which nobody makes, is in neither.
  EXPECT_THAT(places, ElementsAre("unit_001 0", "unit_001 0", "unit_002 0", "others 2", "none, built in",
                                  "sound.acf 1, built in", "none"));
  EXPECT_TRUE(fs::exists(out / "logo.png"));
  EXPECT_EQ(Image::decode(*readBytes(out / "sprites/mark.png"))->pixels[2], 255);

  const Image drawn = pictureInBundle("pics/icon_c00100.png"),
              apple = pictureInBundle("pics/icon_i00001.png");
  EXPECT_EQ(std::pair(drawn.width, drawn.height), std::pair(6, 4));
  EXPECT_EQ(drawn.pixels.at(0), 255);
  // Row 70 and column 64 of a picture 128 wide with four bytes a pixel: (8960 + 64) * 4 = 36096.
  // Two bytes further on is the blue. The margin of 100 leaves room for the shades of the emoji.
  const std::size_t middle = (70 * 128 + 64) * 4, corner = (110 * 128 + 16) * 4;
  EXPECT_GT(apple.pixels.at(middle), apple.pixels.at(middle + 2) + 100) << "red";
  EXPECT_GT(apple.pixels.at(corner + 2), apple.pixels.at(corner) + 100) << "on blue";
}

TEST_F(Content, ThatChangesCostsOnlyItsOwnWorkAndOneBundle) {
  ASSERT_TRUE(run());
  const Lines host = listFolder(out / "host"), cache = listFolder(out / "cache");
  ASSERT_TRUE(run(root / "another store"));
  EXPECT_EQ(listFolder(out / "host"), host) << "the same sources give the same bytes";
  ASSERT_TRUE(run());
  EXPECT_THAT(worked, IsEmpty());

  write("content/art/icon_c00100.svg", square("green"));
  write("content/tables/StringTable.txt", "key | strA\n1 | あ");
  ASSERT_TRUE(run());
  EXPECT_THAT(worked, ElementsAre("tables: StringTable", "svg: art/icon_c00100.svg", "bundles: unit_001"));
  Lines toFetch;
  // set_difference needs both lists sorted. A changed bundle shows as a new name in the cache, and
  // the new string table adds none, so one file is left to fetch.
  std::ranges::set_difference(listFolder(out / "cache"), cache, std::back_inserter(toFetch));
  EXPECT_EQ(toFetch.size(), 1u);
  EXPECT_EQ(listFolder(out / "host").size(), host.size());
}

TEST_F(Content, IsRefusedWithFileAndLine) {
  const struct {
    std::string file, text, mistake;
  } cases[] = {
      {"art/icon_c00100.svg", "<svg>\n<g></svg>", ":2: "},
      {"art/icon_c00100.svg", replace(square("red"), "h6", "h"), ":2: the path is broken"},
      {"art/icon_c00100.svg", "<svg xmlns='http://www.w3.org/2000/svg'/>", ":1: it needs a viewBox"},
      {"emoji.txt", "#\nicon_i00001 | あ | #0000ff", ":2: あ is not one emoji"},
      {"emoji.txt", "icon_i00001 | 🍎", ":1: a line has 3 cells"},
      {"pictures.xml", "<pictures>\n<picture name='*' draw='doodle' size='8'/></pictures>",
       ":2: there is no drawing"},
      {"bundles.txt", "soon | a | *", ":1: soon is none of"},
      {"bundles.txt", "first | a | *.png", ": no line gives a bundle to sound/sound.acf"},
      {"bundles.txt", "first | a | *.png\nsecond | a | *", ":2: a is in another download in line 1"},
      {"bundles.txt", "first | a.acb | *", ":1: a.acb is a raw file"},
  };
  for (const auto& [file, text, mistake] : cases) {
    // Kept to be put back after the case, so that the next one starts from content that packs and
    // shows no mistake but its own.
    const std::string sound = *readText(root / "content" / file);
    write("content/" + file, text);
    run();
    EXPECT_THAT(mistakes, ElementsAre(StartsWith(file + mistake)));
    write("content/" + file, sound);
  }
  EXPECT_FALSE(fs::exists(out));
}

// ---- stories

TEST_F(Tree, StoriesAndTheirRowsComeInPairsAndUseOnlyPicturesThatAreThereInTime) {
  const auto packed = [&] {
    pack::Packing packing({root / "content", ".", root / "store"});
    pack::packAll(packing, {"stories"});
    note(packing);
    return mistakes;
  };
  write("content/tables/M_Resource.txt",
        "resource_id | path\nadv_cut000_png | adv/adv_cut000.png\nmain_001_bbq | bbq/main_001.bbq.bytes");
  write("content/pictures.xml", "<pictures><picture name='*' draw='tile' size='8'/></pictures>");
  write("content/bundles.txt", "first | scripts | *.bytes\nsecond | others | *");
  write("content/stories/stray.txt", "");
  EXPECT_THAT(
      packed(),
      ElementsAre("stories/stray.txt: M_Resource has no row with the path bbq/stray.bbq.bytes",
                  "tables/M_Resource.txt:3: nobody has written the story for bbq/main_001.bbq.bytes"));

  fs::remove(root / "content/stories/stray.txt");
  write("content/stories/main_001.txt", "\nAdvOpenBG adv_cut000_png");
  EXPECT_THAT(packed(),
              ElementsAre(StartsWith("stories/main_001.txt:2: adv_cut000_png is downloaded later")));
  write("content/bundles.txt", "second | scripts | *.bytes\nfirst | others | *");
  EXPECT_THAT(packed(), IsEmpty());
}

}  // namespace
