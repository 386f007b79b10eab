#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/data/Record.h"
#include "engine/data/Result.h"

// The bundles that the asset host has. It travels in a container: two lengths of four bytes, a bundle with
// the list, and a table of the files' names and sizes.
class Manifest {
 public:
  struct Entry {
    std::string name;
    std::string hash;                       // of its file
    std::vector<std::string> dependencies;  // all, also those of those
    RECORD(Entry, name, hash, dependencies)
  };

  // Both of a container that isn't enciphered.
  static Result<Manifest> read(ByteView container);
  Bytes write() const;

  void add(Entry entry, std::uint32_t size);
  const std::vector<Entry>& bundles() const { return bundles_; }
  const Entry* find(const std::string& name) const;
  std::optional<std::uint32_t> sizeOf(const Entry& bundle) const;

  static constexpr std::size_t hashLength = 32;
  static std::string hashOf(ByteView file);  // the first hexadecimal digits of its SHA-1
  // Of a bundle's file, on the host and on the device: 40 hexadecimal digits.
  static std::string MakeAssetBundleHashName(const std::string& name, const std::string& hash);
  static std::string fileOf(const Entry& bundle) { return MakeAssetBundleHashName(bundle.name, bundle.hash); }

 private:
  std::vector<Entry> bundles_;
  std::map<std::string, std::uint32_t> sizes_;  // by the names of the files
};
