/*
 * Reads whole files and replaces them by way of a draft: the content goes into a file beside the
 * target, is forced to the disk and then takes over the name. A lock on the draft makes writers of
 * the same target take turns, in one process or several. Descriptors close themselves on each way
 * out, and fail turns errno into the exception. The other functions handle folders and work out
 * paths, from a relative text or from the environment.
 */
#include "engine/base/Files.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>

#include "engine/base/Text.h"

using Path = std::filesystem::path;

namespace {

// Call it right after what failed: it reads errno, which another system call may change.
[[noreturn]] void fail(const char* what, const Path& file) {
  throw std::filesystem::filesystem_error(what, file, std::error_code(errno, std::generic_category()));
}

// Owns an open file and closes it once; a negative number means there is none. A move leaves -1
// behind, so the old holder closes nothing.
struct Descriptor {
  int number;
  explicit Descriptor(int opened) : number(opened) {}
  Descriptor(Descriptor&& other) noexcept : number(std::exchange(other.number, -1)) {}
  ~Descriptor() {
    if (number >= 0) ::close(number);
  }
};

template <class Content>
std::optional<Content> read(const Path& file) {
  const Descriptor source(::open(file.c_str(), O_RDONLY | O_CLOEXEC));
  if (source.number < 0) {
    // A path that leads through a plain file has no file at its end either, so that counts as
    // missing too.
    if (errno == ENOENT || errno == ENOTDIR) return {};
    fail("cannot open", file);
  }
  struct stat about {};
  if (::fstat(source.number, &about) != 0) fail("cannot read", file);
  // One byte more than it should have, to meet its end without another round.
  Content content(static_cast<std::size_t>(about.st_size) + 1, 0);
  // With 10 bytes there is room for 11: the first read takes 10, the next returns 0 and ends it.
  // The reported size is just a first guess; a file that turns out longer gets double the room. A
  // full buffer must grow before the next read, since a read into no room also returns 0 and would
  // pass for the end.
  for (std::size_t size = 0;;) {
    const ssize_t got = ::read(source.number, content.data() + size, content.size() - size);
    if (got < 0 && errno == EINTR) continue;
    if (got < 0) fail("cannot read", file);
    size += static_cast<std::size_t>(got);
    if (got == 0) {
      content.resize(size);
      return content;
    }
    if (size == content.size()) content.resize(size * 2);
  }
}

// Opens the draft for this writer alone. Another that saves the same file waits, then makes its own.
Descriptor openDraft(const Path& draft) {
  for (;;) {
    Descriptor target(::open(draft.c_str(), O_WRONLY | O_CREAT | O_CLOEXEC, 0666));
    if (target.number < 0) fail("cannot create", draft);
    while (::flock(target.number, LOCK_EX) != 0)
      if (errno != EINTR) fail("cannot lock", draft);
    struct stat mine {};
    struct stat named {};
    if (::fstat(target.number, &mine) != 0) fail("cannot read", draft);
    // While this writer waited for the lock, the one before may have renamed the draft to the real
    // file. The lock is then on that finished file, and writing would spoil it. The draft is ours
    // only if its name still leads to what we opened; otherwise open it again.
    if (::stat(draft.c_str(), &named) == 0 && named.st_ino == mine.st_ino) return target;
  }
}

void fill(const Descriptor& target, ByteView content, const Path& draft) {
  // A killed writer may have left a longer draft, whose tail would stay. It is cut here under the
  // lock, because cutting at open would empty a draft that another is still filling.
  if (::ftruncate(target.number, 0) != 0) fail("cannot write", draft);
  while (!content.empty()) {
    const ssize_t written = ::write(target.number, content.data(), content.size());
    if (written >= 0)
      content = content.subspan(static_cast<std::size_t>(written));
    else if (errno != EINTR)
      fail("cannot write", draft);
  }
  // Must come before the rename, or a power cut could leave the final name on content that never
  // reached the disk.
  if (::fsync(target.number) != 0) fail("cannot write", draft);
}

}  // namespace

std::optional<Bytes> readBytes(const Path& file) { return read<Bytes>(file); }
std::optional<std::string> readText(const Path& file) { return read<std::string>(file); }

void writeFile(const Path& file, ByteView content) {
  const Path draft = file.string() + ".new";
  // Kept until the function ends, so the rename or the removal of the draft happens under the
  // lock.
  const Descriptor target = openDraft(draft);
  try {
    fill(target, content, draft);
    if (::rename(draft.c_str(), file.c_str()) != 0) fail("cannot replace", file);
  } catch (...) {
    ::unlink(draft.c_str());
    throw;
  }
  // Until the folder is on the disk too, a power cut may bring back the old file: that's allowed, so a file
  // system that can't do this is no error.
  const Path parent = file.has_parent_path() ? file.parent_path() : ".";
  const Descriptor folder(::open(parent.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (folder.number >= 0) ::fsync(folder.number);
}

void writeFile(const Path& file, std::string_view content) { writeFile(file, bytesOf(content)); }

bool removeFile(const Path& file) {
  if (::unlink(file.c_str()) == 0) return true;
  if (errno != ENOENT && errno != ENOTDIR) fail("cannot remove", file);
  return false;
}

std::vector<std::string> listFolder(const Path& folder) {
  std::vector<std::string> names;
  if (!std::filesystem::exists(folder)) return names;
  for (const auto& entry : std::filesystem::directory_iterator(folder))
    names.push_back(entry.path().filename());
  std::ranges::sort(names);
  return names;
}

void createFolders(const Path& folder) {
  if (folder.empty() || std::filesystem::is_directory(folder)) return;
  createFolders(folder.parent_path());
  // Another process may have made the folder since the check above, so finding it there is no
  // failure.
  if (::mkdir(folder.c_str(), 0700) != 0 && errno != EEXIST) fail("cannot create", folder);
}

std::optional<Path> insideFolder(const Path& root, std::string_view relative) {
  const bool drive = relative.size() > 1 && relative[1] == ':';
  // An absolute path would take the place of the root when joined to it. The set is given with its
  // length, 2, since it would otherwise end before its null character.
  if (relative.starts_with('/') || drive ||
      relative.find_first_of(std::string_view("\\\0", 2)) != relative.npos)
    return {};
  const auto parts = split(relative, "/");
  // Whole parts are compared, so "..a" passes, while "a/../b" is refused although it would stay
  // inside.
  if (std::ranges::find(parts, "..") != parts.end()) return {};
  if (std::ranges::all_of(parts, [](auto& part) { return part.empty() || part == "."; }))
    return {};  // the root itself
  return root / relative;
}

Path dataFolder(std::string_view program) {
  const char* data = std::getenv("XDG_DATA_HOME");
  if (data && *data == '/') return Path(data) / program;  // a relative one counts as unset
  const char* home = std::getenv("HOME");
  // Without a home in the environment the user database is asked, and "/" is the last resort.
  if (!home || !*home) {
    const passwd* user = ::getpwuid(::getuid());
    home = user ? user->pw_dir : "/";
  }
  return Path(home) / ".local/share" / program;
}
