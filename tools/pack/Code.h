#pragma once
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

namespace pack {

// The source files that the packer was built from. They are the same for every preset, which its machine code
// is not.
class Code {
 public:
  explicit Code(std::filesystem::path root) : root_(std::move(root)) {}

  // Of these files and folders below the root, all that they include, and the .cpp file beside each header.
  std::string hash(const std::vector<std::string>& paths);

 private:
  struct File {
    std::string hash;
    std::vector<std::string> needs;
  };
  const File& read(const std::string& path);
  void gather(const std::string& path, std::set<std::string>& all);

  std::filesystem::path root_;
  std::map<std::string, File> files_;
};

}  // namespace pack
