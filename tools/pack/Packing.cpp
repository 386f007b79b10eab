/*
 * Works out which listed jobs have a kept result and runs the others, each in a forked process.
 * Listing gives a job its key; a round joins that key with the hashes of the sources an earlier
 * run read, and looks in the store for a result under the sum. A child puts its files into the
 * store and sends back nothing but its mistakes, so the parent learns of the files by looking the
 * result up again. What the first round leaves in `made` is what the later round can read, and
 * write() then links `made` into a folder.
 */
#include "tools/pack/Packing.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "tables/AnyTable.h"
#include "tables/gdTable.h"

namespace fs = std::filesystem;

namespace pack {

namespace {

// A job's sources have names: that of a file, or one of these before a made file's path or a listing.
constexpr std::string_view madeMark = "made:", listMark = "list:";

struct Enrolled {
  std::string folder;
  void (*list)(Maker&);
};
// Being a static inside a function, the map exists from the first call on, so enrol() also works
// while the statics of other files are still being set up.
std::map<std::string, Enrolled>& enrolled() {
  static std::map<std::string, Enrolled> all;
  return all;
}

std::string joined(const std::vector<std::string>& lines) {
  std::string text;
  for (const std::string& line : lines) text += line + '\n';
  return text;
}

// A target that already has the same bytes stays untouched. Otherwise the new file is set up
// beside it and renamed over it, so that a reader finds the old file or the new one, but no half.
void link(const fs::path& from, const fs::path& to) {
  std::error_code failed;
  if (fs::equivalent(from, to, failed) || (!failed && readBytes(from) == readBytes(to))) return;
  createFolders(to.parent_path());
  const fs::path draft = to.string() + ".new";
  // A draft left by a run that was stopped would make both the linking and the copying fail.
  removeFile(draft);
  fs::create_hard_link(from, draft, failed);
  if (failed) fs::copy_file(from, draft);  // the store lies on another disk
  fs::rename(draft, to);
}

// A job in a process of its own, which leaves its mistakes in a file in memory.
class Process {
 public:
  // The child doesn't return from this constructor: it works, writes its report and leaves by
  // _exit(), which skips the destructors and the flushing of buffers it has copied from the
  // parent. Its status is 0 only when the whole report was written.
  explicit Process(const std::function<std::string()>& work) : report_(::memfd_create("job", MFD_CLOEXEC)) {
    if (report_ < 0 || (id = ::fork()) < 0) throw std::system_error(errno, std::generic_category(), "a job");
    if (id != 0) return;
    const std::string report = work();
    ::_exit(::write(report_, report.data(), report.size()) == std::ssize(report) ? 0 : 1);
  }
  Process(const Process&) = delete;
  ~Process() { ::close(report_); }

  // The descriptor shares its offset with the child, whose writing has moved it to the end.
  // Opening the file anew through /proc reads from the start.
  std::string report() const { return readText("/proc/self/fd/" + printNumber(report_)).value_or(""); }

  pid_t id = 0;

 private:
  int report_;
};

}  // namespace

// Cuts the folder from its last "tools/pack" on: /src/tools/pack/scripts/X.cpp gives
// tools/pack/scripts. The path must contain that, or substr() throws. A name that is taken keeps
// its first maker, and the answer is false.
bool enrol(const char* name, const char* file, void (*list)(Maker&)) {
  const std::string folder = fs::path(file).parent_path();
  return enrolled().try_emplace(name, folder.substr(folder.rfind("tools/pack")), list).second;
}

void listMakers(Packing& packing, const std::set<std::string>& only) {
  for (const auto& [name, maker] : enrolled())
    if (only.empty() || only.contains(name)) packing.list(name, maker.folder, maker.list);
}

// ---- listing

struct Packing::Listed {
  std::string name;
  std::string key;  // of name, recipe and code; until the code is known, the recipe
  Work work;
};

// Collects the jobs of one maker. None reaches the Packing before handOver(), so a maker that
// throws halfway leaves no jobs behind.
class Packing::Listing final : public Maker {
 public:
  Listing(Packing& packing, std::string name) : packing_(packing), name_(std::move(name)) {}

  std::optional<std::string> readIfThere(const std::string& file) override {
    return packing_.readIfThere(file);
  }
  std::vector<std::string> files(const std::string& folder, const std::string& extension) override {
    return packing_.files(folder, extension);
  }
  void add(std::string name, std::string recipe, Work work) override {
    first_.push_back({name_ + ": " + name, std::move(recipe), std::move(work)});
  }
  void addLater(std::string name, std::string recipe, Work work) override {
    later_.push_back({name_ + ": " + name, std::move(recipe), std::move(work)});
  }
  const gdTable& tables() override { return packing_.tables(); }
  void countCode(const std::string& path) override { code_.push_back(path); }

  // The code's hash has to wait until the maker has made its last call of countCode(); up to here
  // `key` still holds the bare recipe. One set of keys serves both rounds, so the same name with
  // the same recipe is refused across them too.
  void handOver() {
    const std::string ownCode = packing_.code.hash(code_);
    std::set<std::string> keys;
    for (auto [from, to] : {std::pair(&first_, &packing_.first_), std::pair(&later_, &packing_.later_)})
      for (Listed& job : *from) {
        job.key = hashOf(joined({ownCode, job.name, job.key}));
        if (!keys.insert(job.key).second) throw std::logic_error("two jobs are called " + job.name);
        to->push_back(std::move(job));
      }
  }

 private:
  Packing& packing_;
  std::string name_;
  std::vector<std::string> code_;
  std::vector<Listed> first_, later_;
};

// The content is listed once, so a file that appears later isn't found by this Packing. The
// sorting is needed by the binary search in readIfThere(), and gives files() a fixed order, on
// which the hash of a listing depends.
Packing::Packing(const Places& places) : store(places.store), code(places.code), content_(places.content) {
  for (const auto& entry : fs::recursive_directory_iterator(content_))
    if (entry.is_regular_file() && !entry.path().filename().string().starts_with('.'))
      files_.push_back(entry.path().lexically_relative(content_));
  std::ranges::sort(files_);
}
// Stands here because the header only declares Listed, and destroying the vectors of it needs the
// whole type.
Packing::~Packing() = default;

void Packing::list(const std::string& maker, const std::string& ownCode,
                   const std::function<void(Maker&)>& jobs) {
  check(maker, [&] {
    Listing listing(*this, maker);
    listing.countCode(ownCode);
    jobs(listing);
    listing.handOver();
  });
}

void Packing::check(const std::string& what, const std::function<void()>& step) {
  const auto note = [this](const Mistake& mistake) {
    const std::string line = mistake.line > 0 ? ":" + printNumber(mistake.line) : "";
    mistakes.push_back((content_ / mistake.file).string() + line + ": " + mistake.text);
  };
  try {
    step();
  } catch (const Mistake& mistake) {
    note(mistake);
  } catch (const std::vector<Mistake>& several) {
    std::ranges::for_each(several, note);
  } catch (const std::exception& error) {
    mistakes.push_back(what + ": " + error.what());
  } catch (...) {
    mistakes.push_back(what + ": it threw what is neither a Mistake nor an exception");
  }
}

// ---- sources

std::optional<std::string> Packing::readIfThere(const std::string& file) {
  // The path is normalised to match the list, so "a/../b.txt" finds "b.txt", while "../b.txt" is
  // not in the list and counts as missing.
  if (!std::ranges::binary_search(files_, fs::path(file).lexically_normal().string())) return {};
  return readText(content_ / file);
}

std::vector<std::string> Packing::files(const std::string& folder, const std::string& extension) {
  // The slash keeps "ui" from matching "ui2/x.png". An empty folder stands for the whole content.
  const std::string start = folder.empty() || folder.ends_with('/') ? folder : folder + '/';
  std::vector<std::string> found;
  for (const std::string& file : files_)
    if (file.starts_with(start) && file.ends_with(extension)) found.push_back(file);
  return found;
}

// Loaded at the first call and kept, so that call must come after the round that makes the tables.
// A table with no file in `made` isn't loaded.
gdTable& Packing::tables() {
  if (tables_) return *tables_;
  tables_ = std::make_unique<gdTable>();
  for (const auto& [property, type, table] : tables_->All())
    if (const auto file = made.find(gdTable::GetPath(type, true)); file != made.end())
      table.LoadBinary(store.read(file->second));
  return *tables_;
}

// Empty for what isn't there: that a job looked for it in vain has shaped its result too.
const std::string& Packing::hashOfSource(const std::string& name) {
  // Looked up each time instead of being remembered in hashes_, because `made` grows from round to
  // round.
  if (name.starts_with(madeMark)) {
    static const std::string none;
    const auto file = made.find(name.substr(madeMark.size()));
    return file == made.end() ? none : file->second.hash;
  }
  // The name is entered with an empty hash first, and a missing file simply keeps that.
  const auto [known, isNew] = hashes_.try_emplace(name);
  if (!isNew) return known->second;
  if (name.starts_with(listMark)) {
    const auto asked = split(name.substr(listMark.size()), "*");
    known->second = hashOf(joined(files(asked.front(), asked.back())));
  } else if (const auto text = readIfThere(name)) {
    known->second = hashOf(*text);
  }
  return known->second;
}

// The order of the sources counts. It stays the same because work() takes them from a sorted set
// and the store gives them back as they were kept.
std::string Packing::keyOf(const Listed& job, const std::vector<std::string>& sources) {
  std::string all = job.key;
  for (const std::string& name : sources) all += '\n' + name + '\t' + hashOfSource(name);
  return hashOf(all);
}

// Runs of one job may have read different files, so each kept list of names is tried with the
// hashes those sources have now. A job without any kept list has no result.
std::optional<Files> Packing::findResult(const Listed& job) {
  for (const auto& sources : store.readings(job.key))
    if (auto files = store.result(keyOf(job, sources))) return files;
  return {};
}

// ---- working

class Packing::Working final : public Job {
 public:
  explicit Working(Packing& packing) : packing_(packing) {}
  ~Working() {
    std::error_code ignored;
    if (!scratch_.empty()) fs::remove_all(scratch_, ignored);
  }

  // The result is kept under what was really read, also when an editor saves the file meanwhile.
  std::optional<std::string> readIfThere(const std::string& file) override {
    auto text = packing_.readIfThere(file);
    // Noted even if the file is missing: when it appears later, its hash is no longer empty and
    // the job runs again.
    sources.insert(file);
    packing_.hashes_[file] = text ? hashOf(*text) : "";
    return text;
  }
  std::vector<std::string> files(const std::string& folder, const std::string& extension) override {
    sources.insert(std::string(listMark) + folder + '*' + extension);
    return packing_.files(folder, extension);
  }
  std::optional<Bytes> made(const std::string& path) override {
    // Finds what earlier rounds made; the files of the running round enter `made` only at its end.
    sources.insert(std::string(madeMark) + path);
    const auto file = packing_.made.find(path);
    return file == packing_.made.end() ? std::nullopt : std::optional(packing_.store.read(file->second));
  }
  void put(const std::string& path, ByteView content) override {
    // The store's lists separate their cells with tabs and their lines with newlines, so a path
    // with either couldn't be read back.
    if (!insideFolder("", path) || path.find_first_of("\t\n") != path.npos)
      throw std::runtime_error("no file can be called " + path);
    result[path] = packing_.store.keep(content);
  }
  // Made at the first call and shared by the later ones. The destructor deletes it while work() is
  // still running, as _exit() would not.
  fs::path scratch() override {
    if (!scratch_.empty()) return scratch_;
    std::string name = fs::temp_directory_path() / "packXXXXXX";
    if (!::mkdtemp(name.data())) throw std::system_error(errno, std::generic_category(), name);
    return scratch_ = name;
  }

  std::set<std::string> sources;
  Files result;

 private:
  Packing& packing_;
  fs::path scratch_;
};

// In the job's own process. It gives its mistakes, a line each.
std::string Packing::work(const Listed& job) {
  // The forked process starts with a copy of the parent's mistakes, which must not be reported
  // again.
  mistakes.clear();
  check(job.name, [&] {
    // Held until the lambda ends. A packer that had to wait here then finds the other's result in
    // the next line. If the job throws, nothing is kept, and it runs again next time.
    const Token claim = store.claim(job.key);
    if (findResult(job)) return;  // another tree's packer was at it
    Working working(*this);
    job.work(working);
    const std::vector<std::string> sources(working.sources.begin(), working.sources.end());
    store.keepResult(keyOf(job, sources), working.result);
    store.keepReading(job.key, sources);
  });
  return joined(mistakes);
}

// Starts a process for each job without a result, no more at once than the machine has threads,
// then takes over the files in the order of the jobs, whichever ended first.
void Packing::runRound(std::vector<Listed> jobs) {
  std::vector<std::optional<Files>> results(jobs.size());
  std::vector<std::string> reports(jobs.size());
  std::map<std::size_t, Process> running;
  const auto awaitOne = [&] {
    int status = 0;
    const pid_t id = ::wait(&status);
    // After EINTR the id is -1, which matches no process, so this returns and the callers' loops
    // come back.
    if (id < 0 && errno != EINTR) throw std::system_error(errno, std::generic_category(), "a job");
    const auto ended = std::ranges::find(running, id, [](auto& one) { return one.second.id; });
    if (ended == running.end()) return;
    const std::size_t i = ended->first;
    reports[i] = status == 0 ? ended->second.report() : jobs[i].name + ": it crashed";
    // The child kept its result under the hashes of what it read. If a source has changed since,
    // or hashes_ still holds an older hash here, the keys differ and nothing is found.
    if (reports[i].empty() && !(results[i] = findResult(jobs[i])))
      reports[i] = jobs[i].name + ": its sources changed during the packing";
    running.erase(ended);
  };

  for (std::size_t i = 0; i < jobs.size(); ++i) {
    if ((results[i] = findResult(jobs[i]))) continue;
    while (running.size() >= std::max(std::thread::hardware_concurrency(), 1u)) awaitOne();
    worked.push_back(jobs[i].name);
    // Built in place, because a Process can be neither copied nor moved. In the child this call
    // doesn't return.
    running.try_emplace(i, [&] { return work(jobs[i]); });
  }
  while (!running.empty()) awaitOne();

  // Only now, so that no job sees what another of its round has made.
  for (std::size_t i = 0; i < jobs.size(); ++i) {
    if (results[i]) take(jobs[i], *results[i]);
    // Several jobs may stumble over the same mistake; it is noted once.
    for (const std::string& line : split(reports[i], "\n"))
      if (!line.empty() && !std::ranges::count(mistakes, line)) mistakes.push_back(line);
  }
}

void Packing::take(const Listed& job, const Files& files) {
  for (const auto& [path, file] : files) {
    if (made.emplace(path, file).second)
      makers_[path] = job.name;
    else
      mistakes.push_back(path + " is made twice: by " + makers_[path] + ", and by " + job.name);
  }
}

// The lists are emptied as they are taken, so the next run() does only what was listed since. Any
// mistake, even one from listing, holds back the later round, and its jobs stay listed.
bool Packing::run() {
  runRound(std::exchange(first_, {}));
  if (mistakes.empty()) runRound(std::exchange(later_, {}));
  return mistakes.empty();
}

// ---- writing

void Packing::write(const fs::path& folder) {
  const fs::path list = folder / "packed.txt";
  const std::string before = readText(list).value_or("");
  std::string now;
  for (const auto& [path, file] : made) {
    link(store.pathOf(file), folder / path);
    now += path + '\n';
  }
  if (now == before) return;
  for (const std::string& path : split(before, "\n"))
    if (const auto file = insideFolder(folder, path); file && !made.contains(path)) removeFile(*file);
  writeFile(list, now);
}

}  // namespace pack
