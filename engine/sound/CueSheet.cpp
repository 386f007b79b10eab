/*
 * Opens a sheet of cues, checks its list and reads pieces of recordings straight from the files;
 * the writer produces the same layout. Offsets count from the byte after the list's line in the
 * first file, or from the start of the second file for streamed cues. Reads name their own
 * position, so readers of one sheet don't disturb each other.
 */
#include "engine/sound/CueSheet.h"

#include <fcntl.h>
#include <unistd.h>

#include "engine/data/Json.h"

namespace {

constexpr std::size_t longestList = 1 << 20;
// Games wait for sounds to end, so a garbled length must not make one go on for a day.
constexpr std::uint32_t longestCue = 600 * soundRate;

// A failed read gives 0, just like the end of the file, and a read may give less than was asked.
std::size_t readAt(int file, std::size_t at, void* into, std::size_t size) {
  return static_cast<std::size_t>(std::max<ssize_t>(::pread(file, into, size, static_cast<off_t>(at)), 0));
}

// For a file that was not opened (-1) the seek fails and the size is 0, so a streamed cue with any
// bytes is refused where there is no second file.
std::size_t sizeOf(int file) {
  return static_cast<std::size_t>(std::max<off_t>(::lseek(file, 0, SEEK_END), 0));
}

}  // namespace

Result<std::shared_ptr<const CueSheet>> CueSheet::open(const std::filesystem::path& sheet,
                                                       const std::filesystem::path& stream) {
  // Ownership starts before the files are opened, so each early return closes them through the
  // destructor.
  const std::shared_ptr<CueSheet> opened(new CueSheet);
  if ((opened->sheet_ = ::open(sheet.c_str(), O_RDONLY | O_CLOEXEC)) < 0)
    return Failure{"can't open " + sheet.string()};
  if (!stream.empty() && (opened->stream_ = ::open(stream.c_str(), O_RDONLY | O_CLOEXEC)) < 0)
    return Failure{"can't open " + stream.string()};

  const std::string list = opened->readList();
  auto cues = fromJson<std::vector<Cue>>(list);
  if (!cues) return Failure{sheet.string() + " is no cue sheet: " + cues.error()};
  opened->cues_ = *std::move(cues);
  // The 1 is for the line end. After a list of 120 bytes the recordings begin at 121, and a cue
  // with offset 10 at 131.
  opened->recordings_ = list.size() + 1;

  const std::size_t inSheet = sizeOf(opened->sheet_) - opened->recordings_,
                    inStream = sizeOf(opened->stream_);
  // No length may be 0, because a looping voice divides by it. The sum is made in 64 bits so that
  // a large offset plus size can't wrap round to a small one and pass.
  for (const Cue& cue : opened->cues_)
    if (cue.frames == 0 || cue.frames > longestCue ||
        std::uint64_t{cue.offset} + cue.size > (cue.streamed ? inStream : inSheet))
      return Failure{sheet.string() + " has a broken cue"};
  return std::shared_ptr<const CueSheet>(opened);
}

CueSheet::~CueSheet() {
  for (const int file : {sheet_, stream_})
    if (file >= 0) ::close(file);
}

// Empty when the first line doesn't end.
std::string CueSheet::readList() {
  std::string list;
  for (char piece[4096]; list.size() < longestList;) {
    // Nothing collected so far held a line end, so the length of the list is also the position to
    // read from.
    const std::string_view text(piece, readAt(sheet_, list.size(), piece, sizeof piece));
    if (text.empty()) break;
    const std::size_t end = text.find('\n');
    list += text.substr(0, end);
    if (end != text.npos) return list;
  }
  return {};
}

// The pointer leads into cues_, which stays unchanged after open, so it holds as long as the sheet
// does. The mixer tells cues apart by this address.
const Cue* CueSheet::find(std::string_view name) const {
  const auto found = std::ranges::find(cues_, name, &Cue::name);
  return found == cues_.end() ? nullptr : &*found;
}

const Cue* CueSheet::find(int number) const {
  const auto found = std::ranges::find(cues_, number, &Cue::number);
  return found == cues_.end() ? nullptr : &*found;
}

std::size_t CueSheet::read(const Cue& cue, std::size_t from, std::span<std::uint8_t> into) const {
  if (from >= cue.size) return 0;
  // Limiting the size to what is left of the cue keeps a read from running on into the next
  // recording.
  return readAt(cue.streamed ? stream_ : sheet_, (cue.streamed ? 0 : recordings_) + cue.offset + from,
                into.data(), std::min(into.size(), cue.size - from));
}

void CueSheetWriter::add(Cue cue, ByteView recording) {
  Bytes& file = cue.streamed ? stream_ : recordings_;
  // Taken before the bytes are appended: recordings of 100 and 50 bytes in the same file get
  // offsets 0 and 100.
  cue.offset = static_cast<std::uint32_t>(file.size());
  cue.size = static_cast<std::uint32_t>(recording.size());
  file.insert(file.end(), recording.begin(), recording.end());
  cues_.push_back(std::move(cue));
}

Bytes CueSheetWriter::sheet() const {
  // The JSON must be a single line, since readList takes the first line end for the end of the
  // list.
  const std::string list = toJson(cues_) + '\n';
  Bytes file(list.begin(), list.end());
  file.insert(file.end(), recordings_.begin(), recordings_.end());
  return file;
}
