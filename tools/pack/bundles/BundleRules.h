#pragma once
#include <cstdint>

#include "tools/pack/Job.h"

// content/bundles.txt: which bundle a file goes into, and when that is downloaded.
class BundleRules {
 public:
  static constexpr const char* file = "bundles.txt";

  struct Place {
    std::string bundle;
    std::uint8_t attr = 0;  // of eM_AssetbundleAttr
    bool isAlsoBuiltIn = false;
    int line = 0;
  };

  explicit BundleRules(pack::Sources& sources);
  Place placeOf(const std::string& path) const;  // one that no line fits is a mistake

 private:
  std::vector<std::pair<std::string, Place>> rules_;  // by pattern
};
