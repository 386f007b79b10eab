/*
 * Reads the lines of the bundle list into rules, one for each pattern, and finds a file's place by
 * its bare name. The rules are tried in the order of the file and the first that fits wins, so a
 * narrow pattern has to stand above a wider one.
 */
#include "tools/pack/bundles/BundleRules.h"

#include "engine/base/Pattern.h"
#include "tables/ids/Values.h"
#include "tools/pack/Lines.h"

namespace {

using Attr = Table::eM_AssetbundleAttr;

// What stands in the name where the pattern has its brackets; nothing when it doesn't fit.
std::optional<std::string> matched(std::string_view name, std::string_view pattern) {
  // Without a pair of brackets the whole name is the part. Otherwise the name is cut in three, and
  // each piece must fit its piece of the pattern; among several ways the earliest start wins, then
  // the shortest part.
  const std::size_t open = pattern.find('('), close = pattern.find(')', open);
  if (close == pattern.npos) return fits(name, pattern) ? std::optional<std::string>(name) : std::nullopt;
  for (std::size_t from = 0; from <= name.size(); ++from) {
    if (!fits(name.substr(0, from), pattern.substr(0, open))) continue;
    for (std::size_t size = 0; from + size <= name.size(); ++size)
      if (fits(name.substr(from, size), pattern.substr(open + 1, close - open - 1)) &&
          fits(name.substr(from + size), pattern.substr(close + 1)))
        return std::string(name.substr(from, size));
  }
  return {};
}

}  // namespace

BundleRules::BundleRules(pack::Sources& sources) {
  // "both" downloads like "first"; it differs only in isAlsoBuiltIn, which is set below.
  const std::map<std::string, std::uint8_t> downloads{{"first", Attr::FIRST_DOWNLOAD},
                                                      {"both", Attr::FIRST_DOWNLOAD},
                                                      {"second", Attr::SECOND_DOWNLOAD},
                                                      {"demand", 0}};
  for (const auto& [number, cells] : pack::linesOf(sources, file, 3)) {
    const auto download = downloads.find(cells[0]);
    if (download == downloads.end())
      throw pack::Mistake{file, number, cells[0] + " is none of both, first, second and demand"};
    if (cells[1].empty()) throw pack::Mistake{file, number, "the bundle has no name"};
    for (const std::string& pattern : split(cells[2], " "))
      if (!pattern.empty())
        rules_.push_back({pattern, {cells[1], download->second, cells[0] == "both", number}});
  }
}

BundleRules::Place BundleRules::placeOf(const std::string& path) const {
  const std::string name = path.substr(path.rfind('/') + 1);
  for (const auto& [pattern, place] : rules_)
    if (const auto part = matched(name, pattern)) {
      Place found = place;
      // One rule can fill many bundles: with "ui_{}" and the part "Shop" the bundle is "ui_shop".
      found.bundle = lowerCase(replace(place.bundle, "{}", *part));
      return found;
    }
  throw pack::Mistake{file, 0, "no line gives a bundle to " + path};
}
