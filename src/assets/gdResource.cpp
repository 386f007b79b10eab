/*
 * Looks up rows of the resource table by path, file name or id, and prepares paths for the
 * loaders. The searches go through the table row by row and return pointers into it.
 */
#include "assets/gdResource.h"

#include <filesystem>

#include "engine/base/Log.h"
#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"

namespace {

template <class Condition>
const Table::M_ResourceRow* firstOf(Condition condition) {
  for (const auto& row : gdTable::Instance()->Resource)
    if (condition(std::string_view(row.path))) return &row;
  return nullptr;
}

}  // namespace

const Table::M_ResourceRow* gdResource::FindByPath(std::string_view path) {
  return firstOf([=](std::string_view of) { return of == path; });
}

const Table::M_ResourceRow* gdResource::FindByFileName(std::string_view name) {
  // Without a slash, rfind() gives npos, and npos + 1 wraps to 0: the whole path is the name.
  return firstOf([=](std::string_view path) { return path.substr(path.rfind('/') + 1) == name; });
}

std::string gdResource::withoutExtension(const std::string& path) {
  return std::filesystem::path(path).replace_extension();
}

std::string gdResource::pathOf(std::uint32_t res_id) {
  if (const auto* row = gdTable::Instance()->Resource.Item(res_id)) return row->path;
  // An id of 0 means no resource and passes quietly.
  if (res_id != 0) Log::warning("Invalid ResourceId.  res_id: " + std::to_string(res_id));
  return {};
}
