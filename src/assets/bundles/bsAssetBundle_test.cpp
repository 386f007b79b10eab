/*
 * Runs the bundle store against a scripted host, from the manifest through download, storing and
 * loading to unloading and clearing up. The fixture keeps a manifest and the files it lists;
 * offering a bundle adds to both, hands the new manifest to the store and enters rows in the
 * tables, so that a load by resource id finds it. Time moves by tick or by hand, and the tests
 * steer downloads by ticking, by spoiling answers and by the order of what was fetched. The last
 * two tests feed altered manifests and bundles to the readers.
 */
#include "assets/bundles/bsAssetBundle.h"

#include <sys/wait.h>

#include <cstring>
#include <random>

#include "assets/bundles/Bundle.h"
#include "assets/bundles/Download.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "assets/bundles/gdResource.h"
#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/base/Workers.h"
#include "engine/data/Cipher.h"
#include "net/Net_test.h"
#include "tables/rows/M_Assetbundle.h"
#include "tables/rows/M_Resource.h"

namespace {

using testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Key, testing::Pair;
using Words = const std::string;

Bytes bytes(std::string_view text) { return {text.begin(), text.end()}; }
// Takes the key of the settings, which is also what InitializeExt deciphers with when it is given
// none.
Bytes sealed(const Bytes& plain) { return *bsAssetEncryption::EncryptAES(plain); }

// The seed is fixed, so equal sizes give equal text, and a test can compare with a second call
// instead of keeping the first.
std::string noise(std::size_t size) {
  std::mt19937 chance(1);
  std::string text(size, 0);
  for (char& c : text) c = static_cast<char>(chance());
  return text;
}

// A host whose bundles hold one text each, which is the resource of the bundle's number.
struct Bundles : WithSteppedTime, NetGame {
  Manifest manifest;
  // The files by bundle name, as they are served before spoil changes the answer.
  std::map<std::string, Bytes> host;
  ScriptedHttp& http = *new ScriptedHttp;
  std::vector<std::string> fetched, errors;
  // Runs after the honest answer is made and the name is noted in fetched, so a count of fetched
  // includes the current try.
  std::function<void(const std::string& name, ScriptedHttp::Answer&)> spoil = [](auto&, auto&) {};

  Bundles() : NetGame(time) {
    Log::setSink([this](Log::Level level, std::string_view line) {
      if (level == Log::Level::Error) errors.emplace_back(line);
    });
    bsAssetBundle::CreateInstance();
    // The manager owns the scripted host from here on; the reference is kept to reach it from the
    // tests.
    manager().http.reset(&http);
    // The last part of the address is the file name that the manifest gives a bundle, which leads
    // back to its entry. The limit that a request sets must be the size in the manifest, and it is
    // checked before spoil can change the body.
    http.answer = [this](const HttpRequest& request) {
      const auto entry = std::ranges::find(manifest.bundles(), request.url.substr(request.url.rfind('/') + 1),
                                           Manifest::fileOf);
      ScriptedHttp::Answer answer{{.status = 200, .body = std::string(textOf(host[entry->name]))}};
      EXPECT_EQ(request.most, answer.body.size());
      fetched.push_back(entry->name);
      spoil(entry->name, answer);
      return answer;
    };
  }
  ~Bundles() {
    // Tasks that still run may use the singletons, so they have to end first.
    tasks.cancel();
    bsSingletons::destroyAll();
  }

  static bsAssetBundle& store() { return *bsAssetBundle::Instance(); }

  // Ids count up from 1 in the order of offering, because host has already grown by the new file
  // when its size is taken. Hash and size are read before the file is moved away. The store gets
  // the whole manifest again on each call, so a test can offer more after a download.
  std::uint32_t offerAsItIs(const std::string& name, Bytes file, std::vector<std::string> needs = {},
                            std::uint8_t attr = 0) {
    manifest.add({name, Manifest::hashOf(file), std::move(needs)}, file.size());
    host[name] = std::move(file);
    EXPECT_TRUE(store().InitializeExt(sealed(manifest.write())));
    const auto id = static_cast<std::uint32_t>(host.size());
    gdTable::Instance()->Assetbundle.AddParam({.assetbundle_id = id, .attr = attr, .url = name});
    gdTable::Instance()->Resource.AddParam({.resource_id = id, .assetbundle_id = id, .path = "a.png"});
    return id;
  }
  // The path must be the one in the resource row, "a.png", below the root that gdResource::load
  // puts in front of it.
  static Bytes archive(const std::string& text) {
    return Bundle::write({{Bundle::root + std::string("a.png"), bytes(text)}});
  }
  std::uint32_t offer(const std::string& name, const std::string& text = "text",
                      std::vector<std::string> needs = {}, std::uint8_t attr = 0) {
    return offerAsItIs(name, sealed(archive(text)), std::move(needs), attr);
  }

  // The clock moves before the store does, so that timeouts and late answers are judged by the new
  // time.
  void tick() {
    time.now += 1. / 30;
    store().Update();
    frame();
  }
  // Gives up after 200 ticks, which are about 6.7 seconds of stepped time. The assertion leaves
  // this function and not the test, so a caller goes on with whatever state there is.
  void tickUntil(const std::function<bool()>& done) {
    for (int left = 200; !done(); tick()) ASSERT_GT(left--, 0);
  }
  // The coroutine writes to a local by reference, which holds because this doesn't return before
  // the task has finished, unless the ticks run out.
  bool run(const Download& download) {
    bool arrived = false;
    const Running running = tasks.run([&]() -> Task<> { arrived = co_await download.run(); });
    tickUntil([&] { return running.finished(); });
    return arrived;
  }
  // A load that fails finishes too, with a null asset, and "nothing" stands for that here.
  std::string textOfLoad(const gdResource::Handler& load) {
    tickUntil([&] { return load->IsFinish(); });
    const auto text = load->GetAsset<Words>();
    return text ? *text : "nothing";
  }
  static gdResource::Handler load(std::uint32_t id, bool atOnce,
                                  gdResource::SCOPE scope = gdResource::SCENE) {
    return atOnce ? gdResource::LoadDownload<Words>(id, scope)
                  : gdResource::LoadDownloadAsync<Words>(id, scope);
  }
  // Only what lies directly in the data folder, without its subfolders.
  std::vector<std::string> files() const {
    auto all = listFolder(device.dataFolder);
    std::erase_if(all, [&](auto& name) { return std::filesystem::is_directory(device.dataFolder / name); });
    return all;
  }
};

TEST_F(Bundles, ArriveFiveAtATimeWithWhatTheyDependOn) {
  for (const char* name : {"a", "b", "c", "d", "e", "f"}) offer(name, name, {"shared"});
  offer("shared");
  offer("unasked");
  store().RequestTaskDownloadToLocal({"a", "b", "a", "c", "d", "e", "f"});
  // Six names and the bundle they share: neither the second "a" nor the repeated dependency makes
  // another task.
  EXPECT_EQ(store().TaskNums(), 7);
  tick();
  // A dependency is queued right behind the first bundle that needs it, and takes one of the five
  // places. So "e" and "f" have to wait.
  EXPECT_THAT(fetched, ElementsAre("a", "shared", "b", "c", "d"));
  tickUntil([] { return store().TaskNums() == 0; });
  EXPECT_EQ(store().TaskDoneNums(), 7);
  EXPECT_THAT(store().GetAssetBundleNamesNotExistLocal(), ElementsAre("unasked"));

  // The local name is the SHA-1 of the bundle's name, a dot and its hash, so a changed bundle gets
  // another file.
  const std::string file = toHex(sha1(bytesOf("a." + Manifest::hashOf(host["a"]))));
  EXPECT_EQ(readBytes(device.dataFolder / file), host["a"]) << "it stays enciphered";
  // Id 2 is the second bundle offered, "b". Loading it brings in "shared", which goes again when
  // its user is unloaded.
  EXPECT_EQ(textOfLoad(load(2, false)), "b");
  EXPECT_TRUE(store().IsLoaded("shared"));
  gdResource::UnloadAssetBundles(gdResource::SCENE);
  EXPECT_FALSE(store().IsLoaded("shared"));
}

TEST_F(Bundles, ThatAreRawFilesLieOnTheDeviceAsTheyAre) {
  const std::uint32_t id = offer("voice.acb", noise(300'000));
  // A raw file comes from an archive of one file. With two in it the download fails and leaves
  // nothing on the device.
  offerAsItIs("two.acb", sealed(Bundle::write({{"a", bytes("a")}, {"b", bytes("b")}})));
  EXPECT_FALSE(gdResource::Exist(id));
  EXPECT_FALSE(run(Download::missing()));
  EXPECT_THAT(store().TaskErrors(), ElementsAre(Pair("two.acb", "RW_FILE_FORMAT")));
  EXPECT_TRUE(gdResource::Exist(id));
  EXPECT_TRUE(readText(gdResource::GetAssetPath(id)) == noise(300'000));
  EXPECT_EQ(files().size(), 1u);
  // A raw file has a row and lies there, yet gives no asset; asking for it must not remove it
  // either.
  EXPECT_EQ(textOfLoad(load(id, true)), "nothing");
  EXPECT_EQ(textOfLoad(load(99, false)), "nothing");
  EXPECT_TRUE(gdResource::Exist(id));
}

TEST_F(Bundles, LeaveNoFileWhenTheHostFailsAndAreTriedAgainAlone) {
  for (const char* name : {"cut", "long", "refused", "silent", "garbled.acb", "flaky", "good"}) offer(name);
  spoil = [this](const std::string& name, ScriptedHttp::Answer& answer) {
    if (name == "cut") answer.body.resize(64);
    if (name == "long") answer.body += "more";
    if (name == "refused") answer.status = 503;
    if (name == "silent") answer.after = 1000;
    // A raw file is deciphered as it arrives, so this damage shows during the download. For other
    // bundles it shows at the first load.
    if (name == "garbled.acb") answer.body[40] ^= 1;
    // The current try is already counted, so the first and second fail and the third succeeds.
    if (name == "flaky" && std::ranges::count(fetched, name) < 3) answer.error = "broken";
  };
  std::pair<int, int> shown;
  const Running running = tasks.run([&]() -> Task<> {
    EXPECT_FALSE(co_await Download::missing().run([&](int now, int max) { shown = {now, max}; }));
  });
  tickUntil([] { return store().TaskNums() == 1; });
  // By now only "silent" is left, whose answer would take 1000 seconds. This leap brings it to its
  // timeout.
  time.now += 300;
  tickUntil([&] { return running.finished(); });
  // Of the seven, "flaky" and "good" arrived.
  EXPECT_EQ(shown, std::pair(2, 7)) << "what has failed doesn't move the gauge";
  EXPECT_THAT(store().TaskErrors(),
              ElementsAre(Key("cut"), Pair("garbled.acb", "RW_FILE_FORMAT"), Key("long"),
                          Pair("refused", HasSubstr("503")), Pair("silent", "AssetBundle TimeOut Error")));
  // A broken transfer is tried three times, while one that timed out isn't tried again.
  EXPECT_EQ(std::ranges::count(fetched, "cut"), 3);
  EXPECT_EQ(std::ranges::count(fetched, "silent"), 1);
  EXPECT_EQ(files().size(), 2u);

  spoil = [](auto&, auto&) {};
  fetched.clear();
  EXPECT_TRUE(run(Download::missing()));
  // The two that arrived lie on the device, so a new run asks for the five others.
  EXPECT_THAT(fetched, ElementsAre("cut", "long", "refused", "silent", "garbled.acb"));
}

TEST_F(Bundles, ThatAreHalfWrittenNeverCountAsThere) {
  offer("large", noise(500'000));
  // The bundle is so large that one tick leaves its file unfinished: it is in the folder but
  // doesn't count as downloaded.
  const auto beginToWrite = [this] {
    store().RequestTaskDownloadToLocal({"large"});
    tick();
    return files().size() == 1;
  };
  ASSERT_TRUE(beginToWrite());
  store().CancelTasks();
  EXPECT_THAT(files(), IsEmpty());

  // The child dies by a signal that can't be caught, so no destructor or cleanup runs and its
  // unfinished file stays behind. The parent shares the folder and waits for the child before it
  // looks.
  const pid_t game = ::fork();
  if (game == 0) {
    beginToWrite();
    ::raise(SIGKILL);
  }
  ::waitpid(game, nullptr, 0);
  ASSERT_EQ(files().size(), 1u);
  EXPECT_EQ(Download::missing().count(), 1);
  store().CleanupLocal();
  EXPECT_THAT(files(), IsEmpty());
}

TEST_F(Bundles, OfOlderManifestsAreClearedAwayAndNothingElse) {
  offer("kept");
  run(Download::missing());
  // A local name is 40 lowercase hex digits. The first name here has that shape and counts as an
  // old bundle; the four others differ from it by capitals, an ending, one digit too many or by
  // everything.
  const std::string old(40, 'a'), foreign[] = {std::string(40, 'A'), old + ".txt", old + "a", "letter.part"};
  for (const std::string& name : foreign) writeFile(device.dataFolder / name, "mine");
  // Taken before the old file is written, so that equality afterwards means that this one file
  // went and nothing else.
  const auto before = files();
  writeFile(device.dataFolder / old, "");
  store().CleanupLocal();
  EXPECT_EQ(files(), before);
  store().CleanupAll();
  // The bundle that was kept goes as well now, and the four foreign files remain.
  EXPECT_EQ(files().size(), std::size(foreign));
}

TEST_F(Bundles, ThatAreDamagedGoAtTheirFirstLoad) {
  const std::uint32_t garbled = offer("garbled");
  Bytes plain = archive("some words");
  // Changed before enciphering, so the manifest's hash fits the file, and the damage can be found
  // only in the content of the bundle itself.
  plain[textOf(plain).find("some")] = 'S';
  const std::uint32_t wrongSum = offerAsItIs("wrong_sum", sealed(plain)), empty = offerAsItIs("empty", {});
  spoil = [](const std::string& name, ScriptedHttp::Answer& answer) {
    if (name == "garbled") answer.body[answer.body.size() - 70] ^= 1;
  };
  for (const bool atOnce : {true, false})
    for (const std::uint32_t id : {garbled, wrongSum, empty}) {
      // The failed load of the first round removed the file, so the second round can download it
      // again. That this succeeds shows that a download doesn't look into such a bundle.
      ASSERT_TRUE(run(Download::of({id})));
      errors.clear();
      EXPECT_EQ(textOfLoad(load(id, atOnce)), "nothing");
      EXPECT_THAT(errors, ElementsAre(HasSubstr("RW_FILE_FORMAT")));
      EXPECT_FALSE(gdResource::Exist(id));
      // The damaged file is gone by now, so the second load fails for another reason: there is
      // nothing to read.
      EXPECT_EQ(textOfLoad(load(id, atOnce)), "nothing");
      EXPECT_THAT(errors.back(), HasSubstr("LOCAL_FILE_READ"));
      // Errors of loading are kept apart from those of download tasks.
      EXPECT_THAT(store().TaskErrors(), IsEmpty());
    }
  spoil = [](auto&, auto&) {};
  run(Download::of({garbled}));
  EXPECT_EQ(textOfLoad(load(garbled, false)), "text");
}

TEST_F(Bundles, AreLoadedThroughACancelAndAfterTheirDownload) {
  const std::uint32_t there = offer("there", noise(400'000));
  run(Download::missing());
  const std::uint32_t coming = offer("coming", "late");
  spoil = [](auto&, ScriptedHttp::Answer& answer) { answer.after = 1; };

  // While this object lives, the load can't be done within the tick, so the cancel surely finds it
  // pending.
  std::optional<Workers> idle(0);  // who begin with nothing
  const auto first = load(there, false);
  tick();
  ASSERT_FALSE(first->IsFinish());
  store().CancelTasks();
  idle.reset();
  store().RequestTaskDownloadToLocal({"coming"});
  // An asynchronous load of a bundle that is still on its way waits for the download. One at once
  // gets nothing, and leaves the task running.
  const auto second = load(coming, false);
  EXPECT_EQ(textOfLoad(load(coming, true)), "nothing") << "who can't wait";
  EXPECT_EQ(store().TaskNums(), 1);
  EXPECT_EQ(textOfLoad(first).size(), 400'000u);
  EXPECT_EQ(textOfLoad(second), "late");
  EXPECT_EQ(store().TaskDoneNums(), 1);
}

TEST_F(Bundles, CanArriveInMemory) {
  const std::uint32_t kept = offer("kept", "one"), passing = offer("passing", "two");
  // The first bundle is stored and loaded, the second is loaded without leaving a file, so it
  // still counts as not there locally.
  store().LoadAssetBundle("kept", bsAssetBundle::DOWNLOAD_TO_LOCAL_AND_MEMORY);
  store().LoadAssetBundle("passing", bsAssetBundle::DOWNLOAD_TO_MEMORY);
  EXPECT_TRUE(store().IsAssetBundleRequestedTask("passing"));
  tickUntil([] { return store().TaskNums() == 0; });
  EXPECT_EQ(store().TaskDoneNums(), 2);
  EXPECT_EQ(textOfLoad(load(kept, true)) + textOfLoad(load(passing, true)), "onetwo");
  EXPECT_THAT(store().GetAssetBundleNamesNotExistLocal(), ElementsAre("passing"));

  // Out of memory and without a file, "passing" has to be fetched again. The two requests that
  // follow share one download, which makes two fetches in the whole test and not three.
  store().UnloadAssetBundle("passing", 2);
  store().RequestTaskDownloadToLocal({"passing"});
  store().LoadAssetBundle("passing", bsAssetBundle::DOWNLOAD_TO_LOCAL_AND_MEMORY);
  tickUntil([] { return store().IsLoaded("passing"); });
  EXPECT_EQ(std::ranges::count(fetched, "passing"), 2) << "not twice at once";
}

TEST_F(Bundles, ThatComeInVariantsAreLoadedInThePreferredOne) {
  const std::uint32_t fine = offer("town.hd", "fine", {"sky.hd"});
  offer("town.acb");
  offer("town.sd", "coarse", {"sky.hd"});
  offer("sky.hd");
  offer("sky.sd");
  run(Download::missing());
  EXPECT_EQ(textOfLoad(load(fine, false)), "fine");
  gdResource::UnloadAssetBundles(gdResource::SCENE);

  // The first variant in the list that exists is taken. There is no "tiny", so the row that names
  // "town.hd" leads to "town.sd", and its dependency "sky.hd" becomes "sky.sd".
  store().Variants = {"tiny", "sd", "hd"};
  EXPECT_EQ(textOfLoad(load(fine, false)), "coarse");
  EXPECT_TRUE(store().IsLoaded("sky.sd"));
  // The scope has counted the load under the name in the table, "town.hd", and giving that back
  // must release the variant that was loaded in its place.
  gdResource::UnloadAssetBundles(gdResource::SCENE);
  EXPECT_FALSE(store().IsLoaded("town.sd") || store().IsLoaded("sky.sd"));

  fetched.clear();
  store().RequestTaskDownloadToLocal({"town.acb"});
  tickUntil([] { return store().TaskNums() == 0; });
  EXPECT_THAT(fetched, ElementsAre("town.acb")) << "a file's ending is no variant";
}

TEST_F(Bundles, StayLoadedWhileAnotherScopeHasUsedThem) {
  const std::uint32_t alone = offer("alone"), shared = offer("shared");
  run(Download::missing());
  // With the one in the next line these are three uses of "alone" in SCENE, and the unload gives
  // back three at once. "shared" has one use in SCENE and one in RESIDENT, so one remains.
  const auto one = load(alone, true), pending = load(alone, false);
  EXPECT_EQ(one->GetAsset<Words>(), load(alone, true)->GetAsset<Words>());
  load(shared, true);
  load(shared, true, gdResource::RESIDENT);
  gdResource::UnloadAssetBundles(gdResource::SCENE);
  EXPECT_FALSE(store().IsLoaded("alone"));
  EXPECT_TRUE(store().IsLoaded("shared"));
  // A load that was under way keeps what it needs, even when its bundle is unloaded before it
  // finishes.
  EXPECT_EQ(textOfLoad(pending), "text");
}

TEST_F(Bundles, AreListedByTheirDownloadAndFetchedInTurn) {
  const std::uint32_t onDemand = offer("demand");
  // The attribute is a set of bits: missing(1) takes 1 and 3, and leaves out 0 and 2.
  offer("first", "1", {}, 1);
  offer("second", "2", {}, 2);
  offer("either", "3", {}, 3);
  // This bundle has rows but isn't in the manifest, so it can't be fetched. Ids 0 and 77 have no
  // row at all.
  gdTable::Instance()->Assetbundle.AddParam({.assetbundle_id = 9, .url = "withdrawn"});
  gdTable::Instance()->Resource.AddParam({.resource_id = 9, .assetbundle_id = 9});
  EXPECT_TRUE(Download::of({9, 0, 77}).empty());

  spoil = [](auto&, ScriptedHttp::Answer& answer) { answer.after = 0.5; };
  // Must outlive its task, which refers to it.
  const Download first = Download::missing(1);
  tasks.run([&]() -> Task<> { EXPECT_TRUE(co_await first.run()); });
  tick();
  // Started while the first download is under way, this one comes after both of its bundles, and
  // the repeated id is fetched once.
  EXPECT_TRUE(run(Download::of({onDemand, onDemand})));
  EXPECT_THAT(fetched, ElementsAre("first", "either", "demand"));
  EXPECT_THAT(store().GetAssetBundleNamesNotExistLocal(), ElementsAre("second"));

  store().RemoveAssetBundle({"demand"});
  // What has bit 1 is there already, so the count is the one id that was added by hand.
  EXPECT_EQ(Download::missing(1, {onDemand}).count(), 1);
  gsDebug::Instance()->UseForceOndemandDL = true;
  // Id 2, "first", lies on the device and is counted all the same while this flag is set.
  EXPECT_EQ(Download::of({1, 2}).count(), 2);
}

TEST_F(Bundles, KeepTheirManifestWhenAContainerIsBad) {
  offer("a");
  const Bytes good = manifest.write();
  // Overwrites four bytes of a sound container. Those at 0 are the length of the list, those at 4
  // the length in bytes of the records with the sizes.
  const auto with = [&](std::size_t at, std::int32_t number, const Bytes& more = {}) {
    Bytes container = good;
    std::memcpy(&container[at], &number, 4);
    container.insert(container.end(), more.begin(), more.end());
    return sealed(container);
  };
  // The container lists one bundle, so its last 24 bytes are the one record: a digest and a size.
  const Bytes record(good.end() - 24, good.end());
  const std::pair<const char*, Bytes> cases[] = {
      {"nothing", {}},
      {"no whole block", Bytes(33)},
      {"no list", with(0, 0)},
      {"a list that is cut", with(0, 40)},
      {"a list that is too long", with(0, 100'000)},
      {"a negative length", with(4, -24)},
      {"no sizes", with(4, 0)},
      {"a digest twice", with(4, 48, record)},
      {"another key", *bsAssetEncryption::EncryptAES(good, std::string(32, 'k'))},
  };
  for (const auto& [what, container] : cases) EXPECT_FALSE(store().InitializeExt(container)) << what;
  EXPECT_FALSE(store().InitializeExt(sealed(good), "short"));
  // After all these refusals the first manifest still answers, and a name that it doesn't know
  // adds nothing.
  EXPECT_EQ(store().DownloadSize({"a", "unknown"}), host["a"].size());

  // Index 8 is the case with another key, the last one; it must move along when cases are put
  // before it.
  EXPECT_TRUE(store().InitializeExt(cases[8].second, std::string(32, 'k')));
  // 47 bytes hold one whole record of 24, so the repeated digest behind it isn't read. 23 bytes
  // hold none: the manifest is accepted, but the size of "a" is unknown and counts as 0.
  EXPECT_TRUE(store().InitializeExt(with(4, 47, record)));
  EXPECT_TRUE(store().InitializeExt(with(4, 23)));
  EXPECT_EQ(store().DownloadSize({"a"}), 0u);
}

// Past the cipher and the hash, which would hide the readers from them.
TEST_F(Bundles, AndContainersBearAnyMutation) {
  offer("a", "text", {"b"});
  const std::map<std::string, Bytes> content{{"a.txt", Bytes(3000, 'a')}, {"b.png", bytes(noise(100))}};
  const Bytes sound[] = {manifest.write(), Bundle::write(content)};
  std::mt19937 chance(7);
  int refused = 0;
  // Even rounds change the manifest, odd ones the bundle, a thousand each. One to three bytes are
  // overwritten, and about one round in eight also cuts the end off, possibly down to nothing.
  for (int i = 0; i < 2000; ++i) {
    Bytes mutated = sound[i % 2];
    for (int changes = 1 + chance() % 3; changes > 0; --changes)
      mutated[chance() % mutated.size()] = chance();
    if (chance() % 8 == 0) mutated.resize(chance() % mutated.size());
    if (i % 2 == 0) {
      refused += !Manifest::read(mutated);
    } else if (const auto bundle = Bundle::open(mutated)) {
      // A changed bundle may still open, and a name in it may have changed. But a file that can be
      // read under a known name must be exactly the original.
      for (const std::string& name : bundle->names())
        if (const auto file = bundle->read(name); file && content.contains(name))
          ASSERT_EQ(*file, content.at(name)) << i;
    }
  }
  EXPECT_GT(refused, 500);
}

}  // namespace
