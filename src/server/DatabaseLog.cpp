/*
 * Tells from the raw bytes of SQLite's write-ahead log what SQLite itself passes over in silence.
 * One check adds up the log's running sum again and looks for finished changes from the first
 * frame on that doesn't fit. The other compares the number that the log brings with those in the
 * heads of the database and its copy. Neither writes anything.
 */
#include "server/DatabaseLog.h"

#include <array>
#include <cstring>
#include <fstream>

namespace server {
namespace {

// With pages of 4096 bytes the frames begin at 32, 4152, 8272 and so on.
constexpr std::size_t logHead = 32, frameHead = 24;

std::uint32_t wordAt(ByteView bytes, std::size_t at) {
  return std::uint32_t{bytes[at]} << 24 | bytes[at + 1] << 16 | bytes[at + 2] << 8 | bytes[at + 3];
}

// 0 behind the file's end
std::uint32_t wordIn(std::ifstream& file, std::size_t at) {
  std::array<std::uint8_t, 4> word{};
  file.seekg(static_cast<std::streamoff>(at)).read(reinterpret_cast<char*>(word.data()), word.size());
  return wordAt(word, 0);
}

// Goes on from frame to frame, over words in this machine's order.
struct CheckSum {
  std::uint32_t first = 0, second = 0;
  void add(ByteView bytes) {
    // Takes eight bytes at a time, so the length must be a multiple of eight, or memcpy would read
    // past the end.
    for (std::size_t at = 0; at < bytes.size(); at += 8) {
      std::uint32_t words[2];
      std::memcpy(words, &bytes[at], sizeof words);
      first += words[0] + second;
      second += words[1] + first;
    }
  }
  bool stands(ByteView in, std::size_t at) const {
    return first == wordAt(in, at) && second == wordAt(in, at + 4);
  }
};

}  // namespace

bool holdsUnreadChanges(ByteView log, std::size_t pageSize) {
  if (log.size() < logHead) return false;
  CheckSum sum;
  sum.add(log.first(24));
  const bool hasHead = sum.stands(log, 24);
  bool isRead = hasHead;
  const std::size_t frameSize = frameHead + pageSize;
  for (ByteView rest = log.subspan(logHead); rest.size() >= frameSize; rest = rest.subspan(frameSize)) {
    const ByteView frame = rest.first(frameSize);
    // Frames of an older log have other salts; one that is damaged there still has the second.
    const bool isOlder =
        hasHead && wordAt(frame, 8) != wordAt(log, 16) && wordAt(frame, 12) != wordAt(log, 20);
    sum.add(frame.first(8));
    sum.add(frame.subspan(frameHead));
    // One misfit is enough: the sum runs on from frame to frame, so nothing behind it counts as
    // read.
    isRead = isRead && !isOlder && sum.stands(frame, 16);
    const bool endsChange = wordAt(frame, 4) != 0;
    if (endsChange && !isOlder && !isRead) return true;
  }
  return false;
}

bool isOfAnotherState(const std::filesystem::path& log, const std::filesystem::path& database,
                      const std::filesystem::path& copy) {
  constexpr std::size_t version = 60;
  std::ifstream file(database, std::ios::binary), its(copy, std::ios::binary), frames(log, std::ios::binary);
  const std::uint32_t number = wordIn(file, version), numberOfCopy = wordIn(its, version);
  if (!number) return false;
  const std::size_t frameSize = frameHead + wordIn(frames, 8);
  bool hasNumber = false;
  for (std::size_t at = logHead; const std::uint32_t page = wordIn(frames, at); at += frameSize) {
    const std::uint32_t found = page == 1 ? wordIn(frames, at + frameHead + version) : 0;
    const bool endsChange = wordIn(frames, at + 4) != 0;
    hasNumber |= found != 0;
    // With 5 in the database and its copy, a log that brings only 9 is foreign, but one frame with
    // 5 makes it the database's own.
    if (found ? found == number || found == numberOfCopy : endsChange && !hasNumber) return false;
  }
  return hasNumber;
}

}  // namespace server
