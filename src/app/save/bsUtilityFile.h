#pragma once
#include <string>

struct bsUtilityFile {
  static void CreateDirectory(const std::string& path);  // the folder that holds this file
  // After the saves that are still under way. False when there was none.
  static bool DeleteFile(const std::string& path);
  static bool ExistFile(const std::string& path);
};
