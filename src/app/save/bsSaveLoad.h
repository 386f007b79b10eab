#pragma once
#include <optional>
#include <string>

#include "engine/base/Bytes.h"
#include "engine/data/Json.h"

// The files that must last. They can be read back only by the installation that wrote them. A kill at any
// moment leaves the last file that was saved as a whole. What the file system refuses is thrown as
// std::filesystem::filesystem_error.
class bsSaveLoad {
 public:
  static std::string GetRootDirectory();    // callers add a path that starts with "/"
  static std::string GetMasterDirectory();  // for tables

  // Records: as JSON, enciphered, in Base64. Plain JSON is read too.
  template <class T>
  static bool Save(const T& data, const std::string& path) {
    return saveText(toJson(data), path);
  }
  // False when there is no file or none that can be read; the record then has its defaults.
  template <class T>
  static bool Load(T& data, const std::string& path) {
    data = T();
    const auto text = loadText(path);
    if (!text) return false;
    auto record = fromJson<T>(*text);
    if (!record) return reject(path, record.error());
    data = std::move(*record);
    return true;
  }

  // Bytes: packed with gzip, then enciphered.
  static bool SaveBytes(const Bytes& data, const std::string& path);
  static void SaveBytesThread(Bytes data, const std::string& path);  // returns at once; see SaveQueue
  // On false the data are as far unpacked as they could be.
  static bool LoadBytes(Bytes& data, const std::string& path);

  static bool Delete(const std::string& path);  // false when there was none

 private:
  static bool saveText(const std::string& json, const std::string& path);
  static std::optional<std::string> loadText(const std::string& path);
  static bool reject(const std::string& path, const std::string& reason);
};
