/*
 * Answers requests for pages and files by the beginning of their path. Makers register through
 * `serve`, as the SERVES macro does from static initializers, and `pageOf` hands a visit to the
 * first maker that fits. A maker can leave the rest of the path to `fileOf`.
 */
#include "server/Site.h"

#include "engine/base/Files.h"

namespace server {
namespace {

// Of two that fit a path, the longer comes first.
auto& makers() {
  // A static inside the function exists by the first call, whichever file's initializer makes it.
  // In descending order "manual/a" stands before "manual/", as a text sorts after its own
  // beginning.
  static std::map<std::string_view, PageMaker, std::greater<>> all;
  return all;
}

std::string typeOf(const std::filesystem::path& file) {
  static const std::map<std::string, std::string> types = {{".html", "text/html; charset=utf-8"},
                                                           {".css", "text/css; charset=utf-8"},
                                                           {".txt", "text/plain; charset=utf-8"},
                                                           {".json", "application/json"},
                                                           {".png", "image/png"},
                                                           {".svg", "image/svg+xml"}};
  const auto at = types.find(file.extension());
  return at == types.end() ? "application/octet-stream" : at->second;
}

}  // namespace

std::optional<Page> fileOf(const std::filesystem::path& folder, std::string_view relative) {
  const auto file = insideFolder(folder, relative);
  std::error_code absent;
  if (!file || !std::filesystem::is_regular_file(*file, absent)) return {};
  auto body = readText(*file);
  if (!body) return {};
  return Page{*std::move(body), typeOf(*file)};
}

bool serve(std::string_view beginning, PageMaker maker) { return makers().emplace(beginning, maker).second; }

std::optional<Page> pageOf(Visit visit) {
  for (const auto& [beginning, maker] : makers())
    if (visit.rest.starts_with(beginning)) {
      visit.rest.erase(0, beginning.size());
      // The maker's answer is final: when it is empty, no shorter beginning is tried.
      return maker(visit);
    }
  return {};
}

}  // namespace server
