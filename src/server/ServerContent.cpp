/*
 * Fills one record for each type that code asks for from the JSON members of the server's content.
 * `read` gathers the members of all files and `set` replaces some of them; both then have
 * `readParts` build every record anew. `check` runs the records' own tests against the tables.
 */
#include "server/ServerContent.h"

#include <stdexcept>

#include "app/Folders.h"
#include "engine/base/Files.h"

namespace server {
namespace {

[[noreturn]] void fail(const std::string& where, const std::string& reason) {
  throw std::runtime_error(where + ": " + reason);
}

json::Members membersOf(std::string_view text, const std::string& where) {
  auto members = json::members(text);
  if (!members) fail(where, members.error());
  return *std::move(members);
}

}  // namespace

std::vector<Content::Part>& Content::allParts() {
  // Made at the first call, so it exists for each `place` that registers itself during start-up,
  // whichever comes first.
  static std::vector<Part> all;
  return all;
}

Content Content::read(const std::filesystem::path& folder) {
  std::vector files{folder / "server.json"};
  for (const std::string& name : listFolder(folder / "server"))
    if (name.ends_with(".json")) files.push_back(folder / "server" / name);

  Content content;
  content.folder = folder;
  content.packed = Folders::packed();
  // A name in two files is an error, so the order of files never decides a value.
  for (const auto& file : files)
    for (auto& [name, value] : membersOf(readText(file).value_or(""), file))
      if (!content.members_.emplace(name, std::move(value)).second)
        fail(file, name + " is in another file too");
  content.readParts();
  return content;
}

Content Content::shipped() { return read(Folders::content()); }

void Content::set(std::string_view json) {
  // Replaces a member's whole value; nothing is merged into the old one.
  for (auto& [name, value] : membersOf(json, "the server's content")) members_[name] = std::move(value);
  readParts();
}

void Content::readParts() {
  // What no record has claimed by the end is still in here and is reported.
  json::Members left = members_;
  // Lets go of the old records, so a reference from `of` doesn't outlast a `set`.
  parts_.clear();
  for (const Part& part : allParts()) {
    const std::shared_ptr<void> value = part.shape.make();
    for (const records::Field& field : part.shape.type.record()) {
      const auto member = members_.find(field.name());
      // The field keeps the default that its record was made with.
      if (member == members_.end()) continue;
      const std::string reason = json::read(member->second, *field.type, field.of(value.get()));
      if (!reason.empty()) fail("the server's " + member->first, reason);
      left.erase(member->first);
    }
    // Pushed in the order of `allParts`, since `of` and `check` use the same index for both lists.
    parts_.push_back(value);
  }
  if (!left.empty()) fail("the server's " + left.begin()->first, "no feature reads it");
}

void Content::check(const gdTable& tables) const {
  for (std::size_t i = 0; i < parts_.size(); ++i) allParts()[i].check(parts_[i].get(), tables);
}

}  // namespace server
