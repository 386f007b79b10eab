#pragma once
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Token.h"

namespace pack {

std::string hashOf(ByteView content);  // 40 hexadecimal digits
inline std::string hashOf(std::string_view text) { return hashOf(bytesOf(text)); }

struct Kept {
  std::string hash;
  std::uintmax_t size = 0;
};
using Files = std::map<std::string, Kept>;  // by their paths

// The results of all packings on this machine, whatever their preset and work tree. Any number of packers
// may use it at once, and it may be deleted at any time between them.
class Store {
 public:
  explicit Store(std::filesystem::path folder);
  static std::filesystem::path usual();  // among the user's caches

  Kept keep(ByteView content);
  std::filesystem::path pathOf(const Kept& file) const { return folder_ / "files" / file.hash; }
  Bytes read(const Kept& file) const;

  // Nothing when there is no such result, or one of its files is gone.
  std::optional<Files> result(const std::string& key) const;
  void keepResult(const std::string& key, const Files& files);

  // What a job has read in the runs that are kept: a list of names for each that read other files.
  std::vector<std::vector<std::string>> readings(const std::string& job) const;
  void keepReading(const std::string& job, const std::vector<std::string>& names);
  // Waits while another packer runs this job.
  Token claim(const std::string& job);

  std::filesystem::path shelf(const std::string& name);  // a folder for what the game makes itself
  void tidy();                                           // drops what nobody has used for a month

 private:
  std::filesystem::path folder_;
};

}  // namespace pack
