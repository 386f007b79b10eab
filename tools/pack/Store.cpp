/*
 * Keeps contents under their hashes in files/, lists of a result's files in results/, and in jobs/
 * the names of the sources each job has read. A search goes from readings() to a key that the
 * caller builds, from there to result(), and then to the files by read() or pathOf(). Contents and
 * results are written as drafts and renamed, which lets several packers share the folder; readings
 * are appended, and claim() locks the very file they stand in.
 */
#include "tools/pack/Store.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <ctime>
#include <fstream>

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/data/Cipher.h"

namespace fs = std::filesystem;

namespace pack {

namespace {

constexpr std::time_t day = 24 * 60 * 60;

// Whole or not at all, but without waiting for the disk: what a power cut spoils has the wrong size.
void writeQuickly(const fs::path& file, std::string_view content) {
  // The process id keeps two packers that write the same file from sharing a draft.
  const fs::path draft = file.string() + "." + printNumber(::getpid());
  std::ofstream stream(draft, std::ios::binary);
  stream.write(content.data(), std::ssize(content));
  // Closed before the check, because a full disk may show only when the buffer is flushed.
  stream.close();
  if (!stream) throw std::runtime_error("cannot write " + draft.string());
  fs::rename(draft, file);
}

// For a missing file file_size() gives the largest number there is, which equals no real size.
bool hasSize(const fs::path& file, std::uintmax_t size) {
  std::error_code missing;
  return fs::file_size(file, missing) == size;
}

}  // namespace

std::string hashOf(ByteView content) { return toHex(sha1(content)); }

Store::Store(fs::path folder) : folder_(std::move(folder)) {
  for (const char* name : {"files", "results", "jobs"}) createFolders(folder_ / name);
}

// A relative XDG_CACHE_HOME is ignored. Without a HOME either, the store lies among the temporary
// files.
fs::path Store::usual() {
  const char *cache = std::getenv("XDG_CACHE_HOME"), *home = std::getenv("HOME");
  if (cache && *cache == '/') return fs::path(cache) / "adventure-pack";
  return (home && *home ? fs::path(home) / ".cache" : fs::temp_directory_path()) / "adventure-pack";
}

Kept Store::keep(ByteView content) {
  const Kept file{hashOf(content), content.size()};
  // The same content has the same name, so it is written once. A file with the wrong size is
  // replaced.
  if (!hasSize(pathOf(file), file.size)) writeQuickly(pathOf(file), textOf(content));
  return file;
}

Bytes Store::read(const Kept& file) const {
  auto content = readBytes(pathOf(file));
  if (!content) throw std::runtime_error(pathOf(file).string() + " was deleted during the packing");
  return std::move(*content);
}

// A line for each file, with hash, size and path, and a last one that shows the list to be whole.
std::optional<Files> Store::result(const std::string& key) const {
  std::vector<std::string> lines = split(readText(folder_ / "results" / key).value_or(""), "\n");
  // A missing, empty or cut-off list fails here, and the job counts as not done.
  if (lines.back() != "end") return {};
  lines.pop_back();
  Files files;
  for (const std::string& line : lines) {
    const auto cells = split(line, "\t");
    if (cells.size() != 3) return {};
    const Kept file{cells[0], parseNumber<std::uintmax_t>(cells[1]).value_or(0)};
    // One lost file makes the whole result void, so that the job runs again and brings it back.
    if (!hasSize(pathOf(file), file.size)) return {};
    files[cells[2]] = file;
  }
  return files;
}

void Store::keepResult(const std::string& key, const Files& files) {
  std::string text;
  for (const auto& [path, file] : files) text += formatText("{0}\t{1}\t{2}\n", file.hash, file.size, path);
  writeQuickly(folder_ / "results" / key, text + "end");
}

// The text "a\tb\t\n" gives one list, a and b: the last tab and the last newline each leave an
// empty piece, which is dropped. A job that read nothing has a bare newline, which gives one empty
// list.
std::vector<std::vector<std::string>> Store::readings(const std::string& job) const {
  std::vector<std::vector<std::string>> all;
  for (const std::string& line : split(readText(folder_ / "jobs" / job).value_or(""), "\n")) {
    all.push_back(split(line, "\t"));
    all.back().pop_back();  // each name ends with a tab
  }
  all.pop_back();
  return all;
}

void Store::keepReading(const std::string& job, const std::vector<std::string>& names) {
  if (std::ranges::count(readings(job), names)) return;
  std::string line;
  for (const std::string& name : names) line += name + '\t';
  std::ofstream(folder_ / "jobs" / job, std::ios::app) << line + '\n';
}

// The lock belongs to this descriptor, so readings() and keepReading() may open and close the same
// file meanwhile. It goes when the descriptor is closed, also by the death of the process.
Token Store::claim(const std::string& job) {
  const int file = ::open((folder_ / "jobs" / job).c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
  if (file < 0) throw std::runtime_error("cannot write into " + folder_.string());
  while (::flock(file, LOCK_EX) != 0 && errno == EINTR) continue;
  return Token([file] { ::close(file); });
}

fs::path Store::shelf(const std::string& name) {
  createFolders(folder_ / "shelves" / name);
  return folder_ / "shelves" / name;
}

void Store::tidy() {
  const std::time_t now = std::time(nullptr);
  struct stat about {};
  if (::stat((folder_ / "tidied").c_str(), &about) == 0 && now - about.st_mtime < day) return;
  // Stamped before the walk, so that a packer starting meanwhile doesn't walk too.
  writeQuickly(folder_ / "tidied", "");
  for (const auto& entry : fs::recursive_directory_iterator(folder_)) {
    const bool isLoose = ::stat(entry.path().c_str(), &about) == 0 && S_ISREG(about.st_mode) &&
                         about.st_nlink == 1;  // the others stand in some build
    // The time of writing counts as well, for files that were never read since.
    if (isLoose && now - std::max(about.st_atime, about.st_mtime) > 30 * day) removeFile(entry.path());
  }
}

}  // namespace pack
