/*
 * Adds jobs for paths that are either copied from the content or drawn by the rules of
 * pictures.xml. The rules are read once and shared by the drawing jobs; complaints logged while
 * reading them are collected and thrown together. A content file takes precedence over a rule.
 */
#include "tools/pack/pictures/Leftovers.h"

#include "assets/drawings/Drawings.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/content/MadePictures.h"

namespace {

constexpr const char* rulesFile = "pictures.xml";

std::shared_ptr<const MadePictures> readRules(pack::Maker& maker) {
  std::vector<pack::Mistake> mistakes;
  Log::setSink([&](Log::Level, std::string_view line) {  // "pictures.xml:12: …"
    // For "pictures.xml:12: bad", number is 13 and text is 15, which yields "12" and "bad".
    const std::size_t number = line.find(':') + 1, text = line.find(": ");
    mistakes.push_back({rulesFile, parseNumber<int>(line.substr(number, text - number)).value_or(0),
                        std::string(line.substr(text + 2))});
  });
  const auto rules = std::make_shared<MadePictures>(
      rulesFile, maker.readIfThere(rulesFile).value_or("<pictures/>"), gameDrawings);
  // The sink refers to the local list, so it must go before this function ends or throws.
  Log::setSink({});
  if (!mistakes.empty()) throw mistakes;
  return rules;
}

}  // namespace

void listLeftovers(pack::Maker& maker, const std::set<std::string>& paths) {
  maker.countCode("src/assets/drawings");
  const auto rules = readRules(maker);
  const std::vector<std::string> files = maker.files("", "");
  for (const std::string& path : paths) {
    // The search relies on the list of files being sorted.
    if (std::ranges::binary_search(files, path))
      maker.add(path, [path](pack::Job& job) { job.put(path, job.read(path)); });
    else if (const auto plan =
                 path.ends_with(".png") ? rules->planOfPicture(pack::stemOf(path)) : std::nullopt)
      maker.add(path, plan->text(), [=](pack::Job& job) { job.put(path, rules->draw(*plan).encode()); });
  }
}
