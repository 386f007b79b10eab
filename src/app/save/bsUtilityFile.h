#pragma once
#include "engine/base/Files.h"

// Files by their paths. A folder is named by a file in it, which needn't be there.
struct bsUtilityFile {
  static void CreateDirectory(const std::filesystem::path& path) { createFolders(path.parent_path()); }
  // False when there was none, or when something is still in it.
  static bool DeleteDirectory(const std::filesystem::path& path) {
    std::error_code isNeeded;
    return std::filesystem::remove(path.parent_path(), isNeeded);
  }
  static bool ExistFile(const std::filesystem::path& path) { return std::filesystem::exists(path); }
  static bool DeleteFile(const std::filesystem::path& path) { return removeFile(path); }
};
