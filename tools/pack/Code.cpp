/*
 * Hashes source files together with all that they lead to, so that a change in any of them shows.
 * hash() collects paths through gather(), which follows the needs that read() finds in a file's
 * text, and then hashes the sorted list of paths and their hashes. read() keeps its findings in
 * files_, so a later change on disk goes unnoticed by the same Code.
 */
#include "tools/pack/Code.h"

#include "engine/base/Files.h"
#include "engine/base/Format.h"
#include "tools/pack/Store.h"

namespace fs = std::filesystem;

namespace pack {

namespace {

// What comes through these two stands in a job's sources and in its recipe.
bool shapesResults(const std::string& path) {
  if (path == "tools/pack/Job.h" || path == "src/tables/gdTable.h") return false;
  return !path.ends_with("_test.cpp") && !path.ends_with("_bench.cpp");
}

}  // namespace

const Code::File& Code::read(const std::string& path) {
  const auto [known, isNew] = files_.try_emplace(path);
  File& file = known->second;
  if (!isNew) return file;

  const std::string text = readText(root_ / path).value_or("");
  file.hash = hashOf(text);
  // A packer that is older than its code must not pass its results off as those of the new one.
  const auto built = fs::last_write_time("/proc/self/exe");
  if (fs::last_write_time(root_ / path) > built) file.hash += printNumber(built.time_since_epoch().count());

  const auto need = [&](const std::string& other) {
    if (fs::is_regular_file(root_ / other)) file.needs.push_back(other);
  };
  constexpr std::string_view include = "#include \"";
  for (std::size_t at = text.find(include); at != text.npos; at = text.find(include, at)) {
    at += include.size();
    const std::string name = text.substr(at, text.find_first_of("\"\n", at) - at);
    // Tried from the root and from src/; a name that is a file in neither place is left out.
    need(name);
    need("src/" + name);
  }
  if (path.ends_with(".h")) need(fs::path(path).replace_extension(".cpp"));
  return file;
}

// The set also stops circles: two headers that include each other are entered once each. The
// recursion adds to files_ while the needs of an earlier entry are being walked, which works
// because a std::map leaves its elements where they are.
void Code::gather(const std::string& path, std::set<std::string>& all) {
  if (!shapesResults(path) || !all.insert(path).second) return;
  for (const std::string& other : read(path).needs) gather(other, all);
}

std::string Code::hash(const std::vector<std::string>& paths) {
  std::set<std::string> all;
  for (const std::string& path : paths) {
    if (!fs::is_directory(root_ / path)) {
      gather(path, all);
      continue;
    }
    for (const auto& entry : fs::recursive_directory_iterator(root_ / path))
      if (const fs::path& file = entry.path(); file.extension() == ".h" || file.extension() == ".cpp")
        gather(file.lexically_relative(root_), all);
  }
  std::string list;
  for (const std::string& path : all) list += path + ' ' + files_[path].hash + '\n';
  return hashOf(list);
}

}  // namespace pack
