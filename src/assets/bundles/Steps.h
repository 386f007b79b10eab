#pragma once
#include <filesystem>

#include "assets/bundles/Bundle.h"
#include "engine/task/Task.h"

// The steps in which one bundle is downloaded or loaded. None of them holds up a frame for a large file.
namespace bundles {

inline constexpr const char* RW_FILE_FORMAT = "RW_FILE_FORMAT";
inline constexpr const char* LOCAL_FILE_READ = "LOCAL_FILE_READ";
inline constexpr const char* LOCAL_FILE_WRITE = "LOCAL_FILE_WRITE";
inline constexpr std::string_view draftEnding = ".part";  // of a file that isn't whole yet

// What one step hands to the next.
struct Cargo {
  std::string name, hash;
  std::string url;
  std::optional<std::uint32_t> size;  // as the host has announced it
  std::filesystem::path file;

  Bytes bytes;  // enciphered
  std::optional<Bundle> bundle;
  std::string error;  // ends it
};

Task<> download(Cargo& cargo);
Task<> write(Cargo& cargo);
Task<> read(Cargo& cargo);
Task<> create(Cargo& cargo);

// What `read` does, within the call.
Result<Bundle> openBundle(const std::filesystem::path& file, const std::string& hash);

}  // namespace bundles
