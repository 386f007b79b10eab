#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/base/Bytes.h"
#include "engine/data/Result.h"

struct zip;

// Files in one: a zip archive, which may end with the cipher's padding.
class Bundle {
 public:
  // What stands before the path of a resource in the name of its file.
  static constexpr const char* root = "Assets/PROJ/Download/";
  // A raw file is the only one in its bundle. On the device it lies as it is, to be opened by its path.
  static bool isRaw(std::string_view name);

  static Result<Bundle> open(Bytes archive);
  // Of an archive that isn't in memory only what is needed is read. False when that fails.
  using Reader = std::function<bool(std::uint64_t at, std::span<std::uint8_t> to)>;
  static Result<Bundle> open(std::uint64_t size, Reader read);
  // The same files give the same bytes. There has to be one at least.
  static Bytes write(const std::map<std::string, Bytes>& files);

  std::vector<std::string> names() const;
  bool has(const std::string& name) const;
  Result<Bytes> read(const std::string& name) const;  // fails for one that is damaged

 private:
  explicit Bundle(zip* opened);

  std::unique_ptr<zip, void (*)(zip*)> zip_;
};
