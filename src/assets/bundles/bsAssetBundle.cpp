/*
 * Fetches bundles through a queue, keeps them on disk or in memory, and decodes assets from them.
 * A request becomes a Sequence, whose steps hand a Cargo along; `Update` starts sequences,
 * collects those that have ended and settles their Loaded, the shared state of one bundle in
 * memory. Background loads wait in `waiting_` until their bundles are settled, and then `take`
 * makes the asset. Names are looked up in the manifest, so `InitializeExt` has to succeed first,
 * and queued work advances only while `Update` is called.
 */
#include "assets/bundles/bsAssetBundle.h"

#include <unistd.h>

#include "app/device/Device.h"
#include "assets/bundles/Steps.h"
#include "assets/bundles/bsAssetEncryption.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/Workers.h"
#include "net/bsNetDefine.h"

using namespace bundles;

namespace {

// Every started sequence counts towards this, loads from the disk as well as downloads.
constexpr int DOWNLOAD_TASK_MAX = 5;
// Compared before a file is taken, so the last one may overshoot: of three files of 150,000 bytes,
// two are made in one frame and the third in the next.
constexpr std::size_t bytesInAFrame = 200'000;  // of files that become assets for those who can wait

// By bsAssetBundle::SEQ.
const std::vector<Task<> (*)(Cargo&)> steps[] = {
    {download, write},
    {download, write, create},
    {download, create},
    {read, create},
};

// An unknown bundle gets a cargo that already has an error. `work` then skips all its steps, and
// the failure is reported in the same way as any other.
Cargo cargoFor(const bsAssetBundle& bundles, const std::string& name) {
  const Manifest::Entry* entry = bundles.GetManifest().find(name);
  if (!entry) return {.name = name, .error = "it is not in the manifest"};
  return {.name = name,
          .hash = entry->hash,
          .url = bsAssetBundle::DownloadServerPath() + Manifest::fileOf(*entry),
          .size = bundles.GetManifest().sizeOf(*entry),
          .file = bundles.GetAssetBundleLocalPath(name)};
}

// The data folder may be any folder, so only what we could have written is ours.
bool isOurs(std::string_view file) {
  // A draft is judged by the name that it would get: 40 hexadecimal digits followed by ".part"
  // pass, but "notes.part" doesn't.
  if (file.ends_with(draftEnding)) file.remove_suffix(draftEnding.size());
  return file.size() == 40 && file.find_first_not_of("0123456789abcdef") == file.npos;
}

bool discard(const std::filesystem::path& file) { return ::unlink(file.c_str()) == 0; }

}  // namespace

// Shared by `loaded_`, the sequence that fills it and the loads that wait for it, so dropping it
// from the map doesn't take it from the others.
struct bsAssetBundle::Loaded {
  std::string name;
  int ReferencedCount = 1;
  bool isSettled = false;
  std::optional<Bundle> bundle;  // none when it has failed
  // Weak, so an asset lives only as long as someone uses it. The type is in the key because one
  // file may be decoded as different types.
  std::map<std::pair<std::string, std::type_index>, std::weak_ptr<const void>> taken;
};

// `work` keeps a reference to its sequence across frames, which is why these are in a list, where
// elements don't move. `task` is the last member and so is destroyed before the cargo that its
// steps refer to.
struct bsAssetBundle::Sequence {
  SEQ kind;
  Cargo cargo;
  std::shared_ptr<Loaded> loaded;  // for the kinds that end in memory
  bool isStarted = false, hasEnded = false;
  TaskScope task;

  bool isDownload() const { return kind != LOCAL_TO_MEMORY; }
  bool writes() const { return kind == DOWNLOAD_TO_LOCAL || kind == DOWNLOAD_TO_LOCAL_AND_MEMORY; }
};

class bsAssetBundle::Load final : public bsLoadHandler {
 public:
  Load(std::string file, const AssetType& wanted) : name(std::move(file)), type(wanted) {}
  // `take` empties `from` whether or not it gets an asset, so a failed load finishes too. After
  // that only the pictures begun up to then are waited for.
  bool IsFinish() const override { return from.empty() && Workers::isOver(lastPicture); }

  const std::string name;
  const AssetType type;
  std::vector<std::shared_ptr<Loaded>> from;  // its bundle, then those that that depends on
  AssetType::Asset asset;
  std::size_t size = 0;  // of the file that it took to make it
  int lastPicture = 0;   // of those that it comes with

 protected:
  std::any Asset() const override { return type.typed(asset); }
};

// Defined here because the header only declares Sequence, and destroying the list needs the whole
// type.
bsAssetBundle::bsAssetBundle() = default;
bsAssetBundle::~bsAssetBundle() { ValidData = false; }

// ---- the manifest

bool bsAssetBundle::InitializeExt(ByteView container, const std::string& key) {
  const Result<Bytes> plain = bsAssetEncryption::DecryptAES(container, key);
  Result<Manifest> manifest = plain ? Manifest::read(*plain) : Failure{plain.error()};
  if (!manifest) {
    Log::warning("the manifest can't be read: " + manifest.error());
    return false;
  }
  // Sequences already in the queue keep the hash, address and path that were copied from the
  // former manifest.
  manifest_ = std::move(*manifest);
  return true;
}

std::string bsAssetBundle::RemapVariantName(std::string name) const {
  name = lowerCase(name);
  const std::size_t dot = name.rfind('.');
  // Only a name that is itself in the manifest is exchanged for a variant. Any other comes back
  // merely in lower case, and its lookup fails later.
  if (dot == name.npos || IsNonAssetFile(name) || !IsInManifest(name)) return name;
  for (const std::string& variant : Variants)
    if (const std::string other = name.substr(0, dot + 1) + variant; IsInManifest(other)) return other;
  return name;
}

bsAssetBundle::Names bsAssetBundle::dependenciesOf(const std::string& name) const {
  const Manifest::Entry* entry = manifest_.find(name);
  // The manifest lists indirect dependencies too, so one level is enough and nothing here
  // recurses.
  Names all = entry ? entry->dependencies : Names();
  for (std::string& other : all) other = RemapVariantName(other);
  return all;
}

// ---- the files

std::string bsAssetBundle::DownloadLocalPath() { return Device::get().dataFolder / ""; }
std::string bsAssetBundle::DownloadServerPath() { return bsNetDefine::DOWNLOAD() + "asset/android/"; }
bool bsAssetBundle::IsBinaryFile(std::string_view name) { return Bundle::isRaw(name); }
bool bsAssetBundle::IsNonAssetFile(std::string_view name) {
  return IsBinaryFile(name) || name.ends_with(".bbq") || name.ends_with(".png");
}

std::string bsAssetBundle::GetAssetBundleNameWithHash(const std::string& name) const {
  const Manifest::Entry* entry = manifest_.find(name);
  return entry ? Manifest::fileOf(*entry) : "";
}

std::string bsAssetBundle::GetAssetBundleLocalPath(const std::string& name) const {
  return IsInManifest(name) ? DownloadLocalPath() + GetAssetBundleNameWithHash(name) : "";
}

bool bsAssetBundle::IsAssetBundleExistLocal(const std::string& name) const {
  std::error_code unknown;
  return std::filesystem::is_regular_file(GetAssetBundleLocalPath(name), unknown);
}

bsAssetBundle::Names bsAssetBundle::GetAssetBundleNamesNotExistLocal() const {
  Names missing;
  for (const auto& entry : manifest_.bundles())
    if (!IsAssetBundleExistLocal(entry.name)) missing.push_back(entry.name);
  return missing;
}

std::uint64_t bsAssetBundle::DownloadSize(const Names& names) const {
  std::uint64_t sum = 0;
  for (const std::string& name : names)
    if (const auto* entry = manifest_.find(name)) sum += manifest_.sizeOf(*entry).value_or(0);
  return sum;
}

void bsAssetBundle::CleanupLocal() {
  // Without a manifest the set of current files would be empty, and every bundle on the device
  // would be deleted.
  if (manifest_.bundles().empty()) return;
  std::set<std::string> current;
  for (const auto& entry : manifest_.bundles()) current.insert(Manifest::fileOf(entry));
  clean(current);
}

void bsAssetBundle::CleanupAll() { clean({}); }

// `except` holds finished names only, so drafts are deleted even when their bundle is current.
void bsAssetBundle::clean(const std::set<std::string>& except) {
  for (const std::string& file : listFolder(DownloadLocalPath()))
    if (isOurs(file) && !except.contains(file)) discard(DownloadLocalPath() + file);
}

int bsAssetBundle::GetRemoveAssetBundleFileNum(const Names& names) const {
  return static_cast<int>(
      std::ranges::count_if(names, [&](auto& name) { return IsAssetBundleExistLocal(name); }));
}

int bsAssetBundle::RemoveAssetBundle(const Names& names) {
  // The predicate does the deleting, and the count is of the files that really went. An unknown
  // bundle has an empty path, which can't be unlinked, so it adds nothing.
  return static_cast<int>(
      std::ranges::count_if(names, [&](auto& name) { return discard(GetAssetBundleLocalPath(name)); }));
}

// ---- the queue

bool bsAssetBundle::request(const std::string& name, SEQ kind) {
  const bool isComing = std::ranges::any_of(
      sequences_, [&](const Sequence& other) { return other.writes() && other.cargo.name == name; });
  std::shared_ptr<Loaded> loaded;
  // A mere download has no Loaded and counts no reference. For the other kinds, `known` refers to
  // the slot in `loaded_`, which the lookup has just made if it was absent and which is filled
  // below.
  if (kind == DOWNLOAD_TO_LOCAL) {
    if (isComing) return false;
  } else if (std::shared_ptr<Loaded>& known = loaded_[name]) {
    ++known->ReferencedCount;
    return false;
  } else {
    loaded = known = std::make_shared<Loaded>(name);
    // The file is already on its way, so it isn't fetched twice: a DOWNLOAD_TO_MEMORY asked for
    // while a DOWNLOAD_TO_LOCAL is queued becomes a LOCAL_TO_MEMORY, which `mayStart` holds back
    // until the download is gone.
    if (isComing) kind = LOCAL_TO_MEMORY;
  }
  sequences_.emplace_back(kind, cargoFor(*this, name), loaded);
  return true;
}

void bsAssetBundle::LoadAssetBundle(const std::string& name, SEQ kind) {
  const std::string wanted = RemapVariantName(name);
  if (!request(wanted, kind)) return;
  for (const std::string& other : dependenciesOf(wanted)) request(other, kind);
}

void bsAssetBundle::RequestTaskDownloadToLocal(const Names& names) {
  for (const std::string& name : names) LoadAssetBundle(name, DOWNLOAD_TO_LOCAL);
}

void bsAssetBundle::CancelTasks() {
  // Settled before they are removed, as nothing else would settle them and the loads waiting for
  // them would never finish.
  for (const Sequence& sequence : sequences_)
    if (sequence.isDownload() && sequence.loaded && !sequence.loaded->isSettled)
      settle(*sequence.loaded, Failure{"it was cancelled"});
  sequences_.remove_if(std::mem_fn(&Sequence::isDownload));
  errors_.clear();
  doneNums_ = 0;
}

bool bsAssetBundle::IsAssetBundleRequestedTask(const std::string& name) const {
  return std::ranges::any_of(sequences_, [&](const Sequence& one) { return one.cargo.name == name; });
}

int bsAssetBundle::TaskNums() const {
  return static_cast<int>(std::ranges::count_if(sequences_, &Sequence::isDownload));
}

// A load follows the download of its bundle.
bool bsAssetBundle::mayStart(const Sequence& sequence) const {
  return sequence.isDownload() || std::ranges::none_of(sequences_, [&](const Sequence& other) {
           return other.isDownload() && other.cargo.name == sequence.cargo.name;
         });
}

Task<> bsAssetBundle::work(Sequence& sequence) {
  for (const auto step : steps[sequence.kind])
    if (sequence.cargo.error.empty()) co_await step(sequence.cargo);
  // Only a flag, because the sequence owns the task that runs this coroutine. `Update` removes it
  // from outside.
  sequence.hasEnded = true;
}

void bsAssetBundle::end(Sequence& sequence) {
  Cargo& cargo = sequence.cargo;
  if (sequence.isDownload()) {
    // Failed downloads count as done as well.
    ++doneNums_;
    if (!cargo.error.empty()) errors_[cargo.name] = cargo.error;
  }
  // `LoadAsset` may have settled it from the disk in the meantime; then that bundle stays and this
  // result is dropped.
  if (sequence.loaded && !sequence.loaded->isSettled)
    settle(*sequence.loaded, cargo.bundle ? Result<Bundle>(std::move(*cargo.bundle)) : Failure{cargo.error});
}

void bsAssetBundle::Update() {
  const auto dropEnded = [this] {
    sequences_.remove_if([this](Sequence& sequence) {
      if (sequence.hasEnded) end(sequence);
      return sequence.hasEnded;
    });
  };
  // Ended sequences go first, which frees their places and lets loads start that waited for a
  // download.
  dropEnded();
  auto running = std::ranges::count_if(sequences_, &Sequence::isStarted);
  for (Sequence& sequence : sequences_) {
    if (running >= DOWNLOAD_TASK_MAX) break;
    // Passes over a load that must wait, so it doesn't hold up those behind it.
    if (sequence.isStarted || !mayStart(sequence)) continue;
    sequence.isStarted = true;
    sequence.task.run(work(sequence));
    ++running;
  }
  // Catches sequences that ended within `run`, so they needn't wait for the next frame.
  dropEnded();

  std::size_t spent = 0;
  waiting_.remove_if([&](const std::weak_ptr<Load>& waiting) {
    const auto load = waiting.lock();
    if (!load) return true;
    // Settled includes failed, so a missing dependency doesn't block the load. An asset that is
    // still shared has size 0 and uses up nothing of the frame's allowance.
    if (spent >= bytesInAFrame || !std::ranges::all_of(load->from, &Loaded::isSettled)) return false;
    take(*load);
    load->lastPicture = Workers::lastBegun();
    spent += load->size;
    return true;
  });
}

// ---- assets

// A bundle that has failed is forgotten, and a damaged file goes, so that it is fetched again.
void bsAssetBundle::settle(Loaded& loaded, Result<Bundle> bundle) {
  loaded.isSettled = true;
  loaded.bundle = bundle ? std::optional(std::move(*bundle)) : std::nullopt;
  if (bundle) return;
  if (manifest_.bundles().empty())
    Log::warning("Manifest is Null");
  else
    Log::error("Error(" + loaded.name + ")\n" + bundle.error());
  if (bundle.error() == RW_FILE_FORMAT) RemoveAssetBundle({loaded.name});
  // Compared by identity, not by name: a Loaded that `LoadAsset` made to fail alone isn't in the
  // map, and the entry of the same name must stay.
  std::erase_if(loaded_, [&](const auto& one) { return one.second.get() == &loaded; });
}

void bsAssetBundle::take(Load& load) {
  // Only the first is read from; the dependencies just had to be settled. Emptying `from` lets go
  // of them all, while this pointer keeps the bundle until the end of the call.
  const std::shared_ptr<Loaded> loaded = std::exchange(load.from, {}).front();
  if (!loaded->bundle) return;
  std::weak_ptr<const void>& shared = loaded->taken[{load.name, load.type.type}];
  if ((load.asset = shared.lock())) return;
  if (!loaded->bundle->has(load.name)) return Log::error("there is no " + load.name + " in " + loaded->name);

  const Result<Bytes> file = loaded->bundle->read(load.name);
  // What the bundle lists but can't deliver is taken for damage: the bundle is forgotten and its
  // file deleted.
  if (!file) return settle(*loaded, Failure{RW_FILE_FORMAT});
  load.size = file->size();
  const Result<AssetType::Asset> asset = load.type.decode(*file, load.name);
  if (!asset) return Log::error(load.name + ": " + asset.error());
  shared = load.asset = *asset;
}

bsAssetBundle::Handler bsAssetBundle::LoadAsset(const std::string& name, const std::string& asset,
                                                const AssetType& type) {
  const auto [known, isNew] = loaded_.try_emplace(RemapVariantName(name));
  // Starts at 0 because the next lines count this load, for new and known bundles alike.
  if (isNew) known->second = std::make_shared<Loaded>(known->first, 0);
  std::shared_ptr<Loaded> loaded = known->second;
  ++loaded->ReferencedCount;
  // Either new or still under way in the background. The file is read at once, within the call,
  // and if that succeeds the background loads get this bundle too.
  if (!loaded->isSettled) {
    const Cargo cargo = cargoFor(*this, loaded->name);
    Result<Bundle> bundle = cargo.error.empty() ? openBundle(cargo.file, cargo.hash) : Failure{cargo.error};
    // It fails alone: the loads in the background may be waiting for the download.
    if (!bundle && !isNew) loaded = std::make_shared<Loaded>(loaded->name);
    settle(*loaded, std::move(bundle));
  }

  const auto load = std::make_shared<Load>(asset, type);
  load->from = {loaded};
  take(*load);
  return load;
}

bsAssetBundle::Handler bsAssetBundle::LoadAssetAsync(const std::string& name, const std::string& asset,
                                                     const AssetType& type) {
  LoadAssetBundle(name, LOCAL_TO_MEMORY);
  const auto load = std::make_shared<Load>(asset, type);
  const std::string wanted = RemapVariantName(name);
  // The entry exists, since the request above has either found or made it. A dependency may be
  // absent, and is then not waited for.
  load->from = {loaded_.at(wanted)};
  for (const std::string& other : dependenciesOf(wanted))
    if (loaded_.contains(other)) load->from.push_back(loaded_[other]);
  // The queue holds it weakly, so a caller that drops the handler gives up the load.
  waiting_.push_back(load);
  return load;
}

// Loads that are under way hold their bundles until they have their assets.
void bsAssetBundle::UnloadAssetBundle(const std::string& name, int count) {
  const std::string wanted = RemapVariantName(name);
  Names names = dependenciesOf(wanted);
  names.push_back(wanted);
  std::erase_if(loaded_, [&](const auto& one) {
    // With three references, a count of 3 drops the bundle, while a count of 2 leaves it there
    // with all three. Each dependency is judged by its own references.
    return std::ranges::count(names, one.first) && one.second->ReferencedCount - count < 1;
  });
}

bool bsAssetBundle::IsLoaded(const std::string& name) const {
  const auto found = loaded_.find(RemapVariantName(name));
  // A bundle that is only requested has an entry but no contents yet, so it doesn't count as
  // loaded.
  return found != loaded_.end() && found->second->bundle;
}
