#include "tools/pack/Pack.h"

#include <pugixml.hpp>

#include "tables/gdTable.h"
#include "tables/rows/M_Resource.h"
#include "tools/pack/bundles/Bundles.h"
#include "tools/pack/pictures/Leftovers.h"
#include "tools/pack/tables/Tables.h"

namespace pack {

namespace {

// The pictures and puppets that layouts name. A name may reach its widget through any attribute of a `use`,
// so all count where they are the path of a resource.
std::set<std::string> namedByLayouts(Packing& packing) {
  std::set<std::string> values, named;
  for (const std::string& file : packing.files("", ".xml")) {
    pugi::xml_document xml;
    xml.load_string(packing.read(file).c_str());
    for (const auto& found : xml.select_nodes("/layout//@*")) {
      const std::string_view attribute = found.attribute().name();
      const std::string value = found.attribute().value();
      if (attribute == "texture" && value.find('{') == value.npos) named.insert(value + ".png");
      if (attribute != "name" && attribute != "sprite") values.insert(value);
    }
  }
  for (const auto& row : packing.tables().Resource)
    if (values.contains(row.path.substr(0, row.path.rfind('.')))) named.insert(row.path);
  return named;
}

}  // namespace

bool packAll(Packing& packing, const std::set<std::string>& makers) {
  packing.list("tables", "tools/pack/tables", listTables);
  if (!packing.run()) return false;
  listMakers(packing, makers);
  if (!packing.run()) return false;
  std::erase_if(packing.made, [](const auto& file) { return file.first.starts_with("work/"); });

  const std::set<std::string> named = namedByLayouts(packing);
  std::set<std::string> wanted = named;
  for (const auto& row : packing.tables().Resource) wanted.insert(row.path);
  std::erase_if(wanted, [&](auto& path) { return path.ends_with(".xml") || packing.made.contains(path); });
  packing.list("pictures", "tools/pack/pictures", [&](Maker& maker) { listLeftovers(maker, wanted); });
  if (!packing.run()) return false;

  // Sprites are only known when a screen asks for them, so the game makes them, and keeps them there.
  const std::string drawings = packing.code.hash({"src/assets/drawings", "engine/content/MadePictures.h"});
  packing.made["kept.txt"] = packing.store.keep(bytesOf(packing.store.shelf(drawings).string()));

  packing.check("bundles", [&] { packBundles(packing, named); });
  return packing.mistakes.empty();
}

}  // namespace pack
